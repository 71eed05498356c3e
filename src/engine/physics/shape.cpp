#include "engine/physics/shape.h"

#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <btBulletCollisionCommon.h>

#include "engine/objects/transform.h"
#include "engine/physics/bullet.h"

namespace engine {

namespace {

// Shapes this near to each other touch.
constexpr float TouchDistance = 0.001f;

Vector3 FromBullet(const btVector3& v) {
    return {v.x(), v.y(), v.z()};
}

btTransform ToBullet(const glm::mat4& placement) {
    btTransform transform;
    transform.setFromOpenGLMatrix(&placement[0][0]);
    return transform;
}

// The vectors that lead from the middle of a box to its faces, added up without their signs.
Vector3 Reach(const glm::mat4& placement, const Vector3& extents) {
    return glm::abs(glm::vec3(placement[0])) * extents.x + glm::abs(glm::vec3(placement[1])) * extents.y +
           glm::abs(glm::vec3(placement[2])) * extents.z;
}

std::optional<float> MeetBox(const Vector3& origin, const Vector3& direction, const Vector3& extents) {
    float enter = -std::numeric_limits<float>::infinity(), leave = -enter;
    for (int axis = 0; axis < 3; ++axis) {
        float from = glm::vec3(origin)[axis], along = glm::vec3(direction)[axis], extent = glm::vec3(extents)[axis];
        if (along == 0) {
            if (std::abs(from) > extent) return std::nullopt;
            continue;
        }
        float one = (-extent - from) / along, other = (extent - from) / along;
        enter = std::max(enter, std::min(one, other));
        leave = std::min(leave, std::max(one, other));
    }
    if (enter < 0 || enter > leave) return std::nullopt;
    return enter;
}

// Computes in double precision, since far away the squares would swallow the radius.
std::optional<float> MeetCapsule(const glm::dvec3& origin, const glm::dvec3& direction, double halfLine,
                                 double radius) {
    auto fromLine = origin - glm::dvec3(0, glm::clamp(origin.y, -halfLine, halfLine), 0);
    if (glm::dot(fromLine, fromLine) < radius * radius) return std::nullopt;

    // First the endless cylinder; where the ray meets it beyond the line's ends, the sphere at that end decides.
    double a = direction.x * direction.x + direction.z * direction.z;
    double b = origin.x * direction.x + origin.z * direction.z;
    double c = origin.x * origin.x + origin.z * origin.z - radius * radius;
    double square = b * b - a * c;
    if (a == 0 ? c > 0 : square < 0) return std::nullopt;
    double way = a == 0 ? 0 : (-b - std::sqrt(square)) / a;
    double height = origin.y + way * direction.y;
    if (std::abs(height) > halfLine || a == 0) {
        glm::dvec3 fromEnd = origin - glm::dvec3(0, height > 0 ? halfLine : -halfLine, 0);
        b = glm::dot(fromEnd, direction);
        square = b * b - glm::dot(fromEnd, fromEnd) + radius * radius;
        if (square < 0) return std::nullopt;
        way = -b - std::sqrt(square);
    }
    if (way < 0) return std::nullopt;
    return float(way);
}

}  // namespace

struct TriangleMesh::Tree {
    // Bullet has 21 bits for the number of a triangle in its part.
    struct Parts : btTriangleIndexVertexArray {
        explicit Parts(const TriangleMesh& mesh) {
            constexpr size_t MostInAPart = 1 << 21;
            size_t count = mesh.Triangles.size() / 3;
            for (size_t first = 0; first < count; first += MostInAPart) {
                btIndexedMesh part;
                part.m_numTriangles = int(std::min(MostInAPart, count - first));
                part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(&mesh.Triangles[first * 3]);
                part.m_triangleIndexStride = 3 * sizeof(uint32_t);
                part.m_numVertices = int(mesh.Vertices.size());
                part.m_vertexBase = reinterpret_cast<const unsigned char*>(mesh.Vertices.data());
                part.m_vertexStride = sizeof(Vector3);
                addIndexedMesh(part);
            }
        }
    };

    explicit Tree(const TriangleMesh& mesh) : Arrays(mesh), Shape(&Arrays, true) {}

    Parts Arrays;
    btBvhTriangleMeshShape Shape;
};

TriangleMesh::TriangleMesh(std::vector<Vector3> vertices, std::vector<uint32_t> triangles)
    : Vertices(std::move(vertices)), Triangles(std::move(triangles)) {
    for (uint32_t vertex : Triangles) {
        if (vertex < Vertices.size()) continue;
        throw std::invalid_argument(
            fmt::format("A triangle has the vertex {}, but there are only {}", vertex, Vertices.size()));
    }
}

TriangleMesh::Tree* TriangleMesh::Search() const {
    std::call_once(m_Asked, [this] {
        if (Triangles.size() >= 3) m_Search = std::make_unique<Tree>(*this);
    });
    return m_Search.get();
}

TriangleMesh::~TriangleMesh() = default;

Bounds Shape::Box() const {
    Vector3 center = glm::vec3(Placement[3]);
    if (!Triangles) return {center, (Reach(Placement, Extents) + Vector3::One * Radius) * 2};
    if (!Triangles->Search()) return {center, {}};
    btVector3 min, max;
    Triangles->Search()->Shape.getAabb(btTransform::getIdentity(), min, max);
    Vector3 middle = FromBullet((min + max) / 2);
    return {glm::vec3(Placement * glm::vec4(glm::vec3(middle), 1)), Reach(Placement, FromBullet(max - min))};
}

std::optional<float> Shape::Meet(const Ray& ray, float length) const {
    std::optional<float> way;
    if (!Triangles) {
        glm::mat3 axes(Placement);
        glm::vec3 origin = (glm::vec3(ray.Origin) - glm::vec3(Placement[3])) * axes;
        glm::vec3 direction = glm::vec3(ray.Direction) * axes;
        way = Radius > 0 ? MeetCapsule(origin, direction, Extents.y, Radius) : MeetBox(origin, direction, Extents);
        return way && *way <= length ? way : std::nullopt;
    }

    struct First : btTriangleRaycastCallback {
        using btTriangleRaycastCallback::btTriangleRaycastCallback;
        btScalar reportHit(const btVector3&, btScalar fraction, int, int) override { return fraction; }
    };
    if (!Triangles->Search()) return std::nullopt;
    glm::mat4 toLocal = glm::inverse(Placement);
    btVector3 from = ToBullet(TransformPoint(toLocal, ray.Origin));
    btVector3 to = ToBullet(TransformPoint(toLocal, ray.At(length)));
    First first(from, to, btTriangleRaycastCallback::kF_FilterBackfaces);
    Triangles->Search()->Shape.performRaycast(&first, from, to);
    return first.m_hitFraction < 1 ? std::optional(first.m_hitFraction * length) : std::nullopt;
}

namespace {

// A convex body that is rounded by a radius.
struct Convex {
    const btConvexShape& Form;
    btTransform Placement;
    float Radius;
    Bounds Box;
};

bool Touch(const Convex& one, const Convex& other) {
    btGjkEpaSolver2::sResults results;
    bool apart = btGjkEpaSolver2::Distance(&one.Form, one.Placement, &other.Form, other.Placement,
                                           other.Placement.getOrigin() - one.Placement.getOrigin(), results);
    return !apart || results.distance <= one.Radius + other.Radius + TouchDistance;
}

// Gives the test each triangle near the box, until it answers true.
template <class Test>
bool AnyTriangle(const Shape& shape, const Bounds& near, const Test& test) {
    struct Visitor : btTriangleCallback {
        Visitor(const Shape& shape, const Test& test) : In(shape), Try(test) {}
        void processTriangle(btVector3* corners, int, int) override {
            if (Found) return;
            Vector3 world[3];
            for (int i = 0; i < 3; ++i) world[i] = TransformPoint(In.Placement, FromBullet(corners[i]));
            // The triangle is counted from its own corner, so that it stays exact far from the world's origin.
            btTriangleShape triangle(btVector3(0, 0, 0), ToBullet(world[1] - world[0]), ToBullet(world[2] - world[0]));
            Bounds box(world[0], {});
            box.Enclose(world[1]);
            box.Enclose(world[2]);
            Found = Try(Convex{triangle, btTransform(btQuaternion::getIdentity(), ToBullet(world[0])), 0, box});
        }
        const Shape& In;
        const Test& Try;
        bool Found = false;
    } visitor(shape, test);

    if (!shape.Triangles->Search()) return false;
    glm::mat4 toLocal = glm::inverse(shape.Placement);
    Vector3 center = TransformPoint(toLocal, near.Center);
    Vector3 reach = Reach(toLocal, near.Extents + Vector3::One * TouchDistance);
    shape.Triangles->Search()->Shape.processAllTriangles(&visitor, ToBullet(center - reach), ToBullet(center + reach));
    return visitor.Found;
}

// Calls the test with the shape's body, or with its triangles near the box until it answers true.
template <class Test>
bool AnyConvex(const Shape& shape, const Bounds& near, const Test& test) {
    if (shape.Triangles) return AnyTriangle(shape, near, test);
    btBoxShape box(ToBullet(shape.Extents));
    box.setMargin(0);
    return test(Convex{box, ToBullet(shape.Placement), shape.Radius, shape.Box()});
}

}  // namespace

bool Shape::Touches(const Shape& other) const {
    return AnyConvex(*this, other.Box(), [&](const Convex& mine) {
        return AnyConvex(other, mine.Box, [&](const Convex& theirs) { return Touch(mine, theirs); });
    });
}

}  // namespace engine
