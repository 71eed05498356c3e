// Vectors, rotations and colours: left-handed, y up, single precision.
#pragma once

#include <cmath>
#include <string_view>

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace engine {

inline constexpr float Pi = 3.14159265358979f;
inline constexpr float DegreesToRadians = Pi / 180.0f;
inline constexpr float RadiansToDegrees = 180.0f / Pi;

struct Vector2 {
    float x = 0, y = 0;

    constexpr Vector2() = default;
    constexpr Vector2(float x, float y) : x(x), y(y) {}

    float SquaredLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SquaredLength()); }
    // Zero for a vector that is too short to have a direction.
    Vector2 Normalized() const;

    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2& operator+=(Vector2 b) { return x += b.x, y += b.y, *this; }
    constexpr Vector2& operator-=(Vector2 b) { return x -= b.x, y -= b.y, *this; }
    constexpr Vector2& operator*=(float f) { return x *= f, y *= f, *this; }
    constexpr Vector2& operator/=(float f) { return x /= f, y /= f, *this; }
    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vector2 operator*(Vector2 a, float f) { return {a.x * f, a.y * f}; }
    friend constexpr Vector2 operator*(float f, Vector2 a) { return {a.x * f, a.y * f}; }
    friend constexpr Vector2 operator/(Vector2 a, float f) { return {a.x / f, a.y / f}; }
    // Equal means nearly equal, for all three kinds of vector.
    friend bool operator==(Vector2 a, Vector2 b) { return (a - b).SquaredLength() < 1e-10f; }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    static const Vector3 Zero, One, Up, Down, Forward, Back, Right, Left;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 v) : x(v.x), y(v.y) {}
    constexpr Vector3(const glm::vec3& v) : x(v.x), y(v.y), z(v.z) {}
    constexpr operator glm::vec3() const { return {x, y, z}; }
    constexpr explicit operator Vector2() const { return {x, y}; }

    float SquaredLength() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(SquaredLength()); }
    Vector3 Normalized() const;

    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3& operator+=(const Vector3& b) { return x += b.x, y += b.y, z += b.z, *this; }
    constexpr Vector3& operator-=(const Vector3& b) { return x -= b.x, y -= b.y, z -= b.z, *this; }
    constexpr Vector3& operator*=(float f) { return x *= f, y *= f, z *= f, *this; }
    constexpr Vector3& operator/=(float f) { return x /= f, y /= f, z /= f, *this; }
    friend constexpr Vector3 operator+(const Vector3& a, const Vector3& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vector3 operator-(const Vector3& a, const Vector3& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vector3 operator*(const Vector3& a, float f) { return {a.x * f, a.y * f, a.z * f}; }
    friend constexpr Vector3 operator*(float f, const Vector3& a) { return {a.x * f, a.y * f, a.z * f}; }
    friend constexpr Vector3 operator/(const Vector3& a, float f) { return {a.x / f, a.y / f, a.z / f}; }
    friend bool operator==(const Vector3& a, const Vector3& b) { return (a - b).SquaredLength() < 1e-10f; }
};

inline constexpr Vector3 Vector3::Zero{0, 0, 0}, Vector3::One{1, 1, 1};
inline constexpr Vector3 Vector3::Up{0, 1, 0}, Vector3::Down{0, -1, 0};
inline constexpr Vector3 Vector3::Forward{0, 0, 1}, Vector3::Back{0, 0, -1};
inline constexpr Vector3 Vector3::Right{1, 0, 0}, Vector3::Left{-1, 0, 0};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;

    constexpr Vector4() = default;
    constexpr Vector4(float x, float y, float z = 0, float w = 0) : x(x), y(y), z(z), w(w) {}

    float SquaredLength() const { return x * x + y * y + z * z + w * w; }
    float Length() const { return std::sqrt(SquaredLength()); }
    friend constexpr Vector4 operator+(const Vector4& a, const Vector4& b) {
        return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w};
    }
    friend constexpr Vector4 operator-(const Vector4& a, const Vector4& b) {
        return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w};
    }
    friend constexpr Vector4 operator*(const Vector4& a, float f) { return {a.x * f, a.y * f, a.z * f, a.w * f}; }
    friend bool operator==(const Vector4& a, const Vector4& b) { return (a - b).SquaredLength() < 1e-10f; }
};

// A rotation. Euler angles are in degrees, applied z, then x, then y about fixed axes.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    constexpr Quaternion() = default;
    constexpr Quaternion(float x, float y, float z, float w) : x(x), y(y), z(z), w(w) {}
    Quaternion(const glm::quat& q) : x(q.x), y(q.y), z(q.z), w(q.w) {}
    operator glm::quat() const { return {w, x, y, z}; }

    static Quaternion Euler(const Vector3& degrees);
    static Quaternion Euler(float x, float y, float z) { return Euler({x, y, z}); }
    // No rotation for a zero axis.
    static Quaternion AngleAxis(float degrees, const Vector3& axis);
    // About the vertical axis.
    static Quaternion Yaw(float radians) { return {0, std::sin(radians * 0.5f), 0, std::cos(radians * 0.5f)}; }
    // The rotation whose forward is the direction; none for a zero direction.
    static Quaternion LookRotation(const Vector3& direction, const Vector3& up = Vector3::Up);
    // The rotation that a matrix holds beside its scale, which may be 0 along one axis.
    static Quaternion OfAxes(const glm::mat3& axes);

    // In 0 to 360.
    Vector3 EulerAngles() const;
    // The rotation must have length 1.
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }

    friend Quaternion operator*(const Quaternion& a, const Quaternion& b) { return glm::quat(a) * glm::quat(b); }
    friend Vector3 operator*(const Quaternion& q, const Vector3& v) { return glm::quat(q) * glm::vec3(v); }
    // Equal rotations: each can be written with either sign.
    friend bool operator==(const Quaternion& a, const Quaternion& b) {
        return std::abs(a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w) > 1.0f - 1e-6f;
    }
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static const Color White, Black, Clear, Red, Green, Blue, Grey, Yellow;

    constexpr Color() = default;
    constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
    // "RRGGBB", or "RRGGBBAA" with alpha. What is no hexadecimal digit counts as F; further text is left alone.
    static Color FromHex(std::string_view digits, bool withAlpha = false);

    friend constexpr Color operator*(const Color& c, const Color& d) {
        return {c.r * d.r, c.g * d.g, c.b * d.b, c.a * d.a};
    }
    friend constexpr Color operator*(const Color& c, float f) { return {c.r * f, c.g * f, c.b * f, c.a * f}; }
    friend constexpr Color operator+(const Color& c, const Color& d) {
        return {c.r + d.r, c.g + d.g, c.b + d.b, c.a + d.a};
    }
    friend constexpr Color operator-(const Color& c, const Color& d) {
        return {c.r - d.r, c.g - d.g, c.b - d.b, c.a - d.a};
    }
    friend bool operator==(const Color& c, const Color& d) {
        return (Vector4(c.r, c.g, c.b, c.a) - Vector4(d.r, d.g, d.b, d.a)).SquaredLength() < 1e-10f;
    }
};

inline constexpr Color Color::White{1, 1, 1}, Color::Black{0, 0, 0}, Color::Clear{0, 0, 0, 0};
inline constexpr Color Color::Red{1, 0, 0}, Color::Green{0, 1, 0}, Color::Blue{0, 0, 1};
inline constexpr Color Color::Grey{0.5f, 0.5f, 0.5f}, Color::Yellow{1, 0.92f, 0.016f};

inline Vector2 Vector2::Normalized() const {
    float length = Length();
    return length > 1e-5f ? *this / length : Vector2();
}

inline Vector3 Vector3::Normalized() const {
    float length = Length();
    return length > 1e-5f ? *this / length : Vector3();
}

inline constexpr float Dot(Vector2 a, Vector2 b) {
    return a.x * b.x + a.y * b.y;
}
inline constexpr float Dot(const Vector3& a, const Vector3& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(const Vector3& a, const Vector3& b) {
    return (a - b).Length();
}
inline float Distance(Vector2 a, Vector2 b) {
    return (a - b).Length();
}
// In degrees, 0 to 180; 0 when one of the vectors is zero.
float Angle(const Vector3& a, const Vector3& b);
// The vector, cut to a length.
Vector2 ClampLength(Vector2 vector, float length);
Vector3 ClampLength(const Vector3& vector, float length);

}  // namespace engine
