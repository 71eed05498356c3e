#include "engine/window/passing_shapes.h"

#include "engine/maths/interpolation.h"

namespace engine {

namespace {

// `right` and `up` lead from the middle of the square to its right side and to its top.
void AddSquare(const Vector3& middle, const Vector3& right, const Vector3& up, Color32 color,
               std::vector<GpuVertex>& vertices) {
    for (Vector2 uv : {Vector2(0, 0), Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)}) {
        vertices.push_back({middle + right * (2 * uv.x - 1) + up * (2 * uv.y - 1), {}, uv, color, {}});
    }
}

float ScaleOf(const ParticleSystem& system) {
    return glm::length(system.Placement().ToWorldMatrix()[0]);
}

Vector3 PlaceOf(const Particle& particle, const ParticleSystem& system) {
    return system.WorldSpace ? particle.Position : system.Placement().ToWorld(particle.Position);
}

}  // namespace

void AddShape(const LineRenderer& line, const Transform& viewer, std::vector<GpuVertex>& vertices) {
    const std::vector<Vector3>& points = line.Points;
    auto vertexAt = [&](size_t i, float edge) -> GpuVertex {
        Vector3 along = points[std::min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0];
        Vector3 side = Cross(along, viewer.Position() - points[i]).Normalized();
        float share = float(i) / float(points.size() - 1);
        float width = Lerp(line.StartWidth, line.EndWidth, share);
        return {points[i] + side * (width * (edge - 0.5f)),
                {},
                {share, edge},
                Lerp(line.StartColor, line.EndColor, share),
                {}};
    };
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        vertices.insert(vertices.end(), {vertexAt(i, 0), vertexAt(i, 1), vertexAt(i + 1, 1), vertexAt(i + 1, 0)});
    }
}

void AddShape(const ParticleSystem& system, const Transform& viewer, std::vector<GpuVertex>& vertices) {
    float half = ScaleOf(system) / 2;
    Vector3 right = viewer.Right() * half, up = viewer.Up() * half;
    for (const Particle& particle : system.Particles()) {
        float size = system.SizeOf(particle);
        AddSquare(PlaceOf(particle, system), right * size, up * size, system.ColorOf(particle), vertices);
    }
}

void AddShape(const BlobShadow& shadow, std::vector<GpuVertex>& vertices) {
    // The shadow lies above the ground, which is seldom exactly where the feet are.
    constexpr float lift = 0.05f;
    constexpr Color32 dark(0, 0, 0, 128);
    float half = shadow.Girth / 2;
    AddSquare(shadow.Centre() + Vector3::Up * lift, Vector3::Right * half, Vector3::Forward * half, dark, vertices);
}

std::optional<Bounds> BoxOf(const LineRenderer& line) {
    if (line.Points.size() < 2) return {};
    Bounds box(line.Points.front(), {});
    for (const Vector3& point : line.Points) box.Enclose(point);
    box.Extents += Vector3::One * std::max(std::abs(line.StartWidth), std::abs(line.EndWidth));
    return box;
}

std::optional<Bounds> BoxOf(const ParticleSystem& system) {
    if (system.Particles().empty()) return {};
    Bounds box(PlaceOf(system.Particles().front(), system), {});
    float largest = 0;
    for (const Particle& particle : system.Particles()) {
        box.Enclose(PlaceOf(particle, system));
        largest = std::max(largest, std::abs(system.SizeOf(particle)));
    }
    box.Extents += Vector3::One * (largest * ScaleOf(system));
    return box;
}

}  // namespace engine
