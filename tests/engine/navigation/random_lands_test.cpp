#include <gtest/gtest.h>

#include <random>

#include "engine/navigation/navigation_agent.h"
#include "engine/objects/app.h"
#include "engine/physics/collider.h"
#include "engine/rendering/mesh.h"

namespace engine {
namespace {

// A meadow with four buildings: each may be anything that has floors above each other, of any size, turned anywhere.
class Land {
 public:
    explicit Land(unsigned seed) : m_Dice(seed) {
        m_Mesh->SubMeshes.resize(1);
        constexpr float width = 24;
        Floor(-width, -width, width, width, 0, 0);
        for (Vector3 middle : {Vector3(-1, 0, -1), Vector3(-1, 0, 1), Vector3(1, 0, 1), Vector3(1, 0, -1)}) {
            m_Middle = middle * (width / 2);
            Places.push_back(m_Middle * 1.95f);
            m_Turn = Quaternion::Euler({0, m_Dice() % 2 ? Between(0, 360) : 90 * float(m_Dice() % 4), 0});
            m_IsMassive = m_Dice() % 2;
            static constexpr void (Land::*buildings[])() = {
                &Land::BuildPlatform, &Land::BuildTurningStairs, &Land::BuildSpiralStairs, &Land::BuildTerraces,
                &Land::BuildBridge,   &Land::BuildCave,          &Land::BuildHouse,        &Land::BuildGraveyard,
            };
            (this->*buildings[m_Dice() % std::size(buildings)])();
        }
        Ref<SceneObject> object = SceneObject::Create("land");
        object->Add<MeshCollider>()->SetSource(m_Mesh);
        object->Add<NavigationMesh>();
    }

    const Vector3& AnyPlace() { return Places[m_Dice() % Places.size()]; }

    // Anybody can walk from each of them to each other.
    std::vector<Vector3> Places;
    // Nothing stands between the two ends.
    std::vector<std::pair<Vector3, Vector3>> Lines;
    // A wall does.
    std::vector<std::pair<Vector3, Vector3>> BarredLines;

 private:
    float Between(float least, float most) { return least + (most - least) * float(m_Dice() % 1001) / 1000; }
    Vector3 At(float x, float y, float z) const { return m_Middle + m_Turn * Vector3(x, y, z); }

    // The top goes round clockwise as seen from above.
    void AddBlock(const std::array<Vector3, 4>& top, float thickness) {
        auto first = uint32_t(m_Mesh->Vertices.size());
        for (const Vector3& corner : top) m_Mesh->Vertices.push_back(corner);
        for (const Vector3& corner : top) m_Mesh->Vertices.push_back(corner - Vector3::Up * thickness);
        constexpr std::array<uint32_t, 4> faces[] = {{0, 1, 2, 3}, {7, 6, 5, 4}, {4, 5, 1, 0},
                                                     {5, 6, 2, 1}, {6, 7, 3, 2}, {7, 4, 0, 3}};
        for (const auto& [a, b, c, d] : faces) {
            for (uint32_t corner : {a, b, c, a, c, d}) m_Mesh->SubMeshes[0].push_back(first + corner);
        }
    }
    void Box(float left, float near, float right, float far, float bottom, float top) {
        AddBlock({At(left, top, near), At(left, top, far), At(right, top, far), At(right, top, near)}, top - bottom);
    }
    // The heights are those of the near and the far side.
    void Floor(float left, float near, float right, float far, float from, float to) {
        AddBlock({At(left, from, near), At(left, to, far), At(right, to, far), At(right, from, near)}, 0.2f);
    }
    // A ramp or stairs.
    void Rise(float left, float near, float right, float far, float from, float to) {
        if (m_Dice() % 2) return Floor(left, near, right, far, from, to);
        int steps = int(std::ceil(std::abs(to - from) / Between(0.15f, 0.25f)));
        float depth = (far - near) / float(steps), height = (to - from) / float(steps);
        for (int i = 0; i < steps; ++i) {
            float z = near + float(i) * depth, y = from + float(height > 0 ? i + 1 : i) * height;
            Box(left, z, right, z + depth, m_IsMassive ? -0.1f : y - 0.2f, y);
        }
    }

    void BuildPlatform() {
        float height = Between(1, 4), side = Between(0.75f, 1.5f), length = height * Between(1.3f, 2.2f);
        Rise(-side, -length, side, 0, 0, height);
        Box(-3, 0, 3, 4, m_IsMassive ? -0.1f : height - 0.2f, height);
        Places.push_back(At(0, height, 2));
        for (float x : {-side - 0.6f, side + 0.6f}) Lines.emplace_back(At(x, 0, -length - 1), At(x, 0, -0.7f));
        Lines.emplace_back(At(-2.7f, height, 0.4f), At(2.7f, height, 0.4f));
    }

    void BuildTurningStairs() {
        float height = Between(2, 5), side = Between(1.2f, 2), length = height / 2 * Between(1.3f, 2.2f);
        Rise(-side, -length, 0, 0, 0, height / 2);
        Floor(-side, 0, side, side, height / 2, height / 2);
        Rise(0, -length, side, 0, height, height / 2);
        Floor(0, -length - 3, 5, -length, height, height);
        Places.push_back(At(side / 2, height, -length - 1.5f));
        Places.push_back(At(0, height / 2, side / 2));
    }

    void BuildSpiralStairs() {
        constexpr int round = 16;
        int steps = int(m_Dice() % 30) + 8;
        float rise = Between(0.17f, 0.24f), inner = Between(0.8f, 1.2f), outer = inner + Between(1.5f, 2.5f);
        auto corner = [&](float radius, int step) {
            float angle = float(step) * 360 / round * DegreesToRadians;
            return At(radius * std::sin(angle), float(steps) * rise, radius * std::cos(angle));
        };
        AddBlock(
            {corner(outer, steps - 3), corner(outer + 3, steps - 3), corner(outer + 3, steps), corner(outer, steps)},
            0.2f);
        Places.push_back((corner(outer + 3, steps - 3) + corner(outer, steps)) / 2);
        for (int i = 0; i < steps; ++i) {
            Vector3 down = Vector3::Up * (float(steps - 1 - i) * rise);
            std::array<Vector3, 4> step{corner(inner, i) - down, corner(outer, i) - down, corner(outer, i + 1) - down,
                                        corner(inner, i + 1) - down};
            AddBlock(step, 0.2f);
            if (i % 8 == 4) Places.push_back((step[0] + step[2]) / 2);
        }
    }

    void BuildTerraces() {
        float height = 0, z = -6;
        for (int i = 0; i < 3; ++i, z += 4) {
            float rise = Between(0.7f, 1.5f), x = Between(-4, 2), length = rise * Between(1.3f, 2);
            Rise(x, z - length, x + 2, z, height, height + rise);
            height += rise;
            Box(-5, z, 5, z + 4, -0.1f, height);
            Places.push_back(At(Between(-4.5f, 4.5f), height, z + 0.5f));
        }
    }

    void BuildBridge() {
        float height = Between(2.5f, 3.5f), side = Between(0.75f, 1.5f), length = height * Between(1.3f, 2.2f);
        Rise(-side, -2 - length, side, -2, 0, height);
        Floor(-side, -2, side, 2, height, height);
        Rise(-side, 2, side, 2 + length, height, 0);
        Places.push_back(At(0, height, 0));
        Places.push_back(At(0, 0, 0));
        for (float x : {-side - 0.6f, side + 0.6f}) Lines.emplace_back(At(x, 0, -length - 3), At(x, 0, length + 3));
        Lines.emplace_back(At(-4, 0, 0), At(4, 0, 0));
    }

    void BuildCave() {
        float height = Between(2.4f, 3), top = height + Between(0.2f, 1), length = top * Between(1.3f, 1.7f);
        Box(-5, -5, -2, 3, -0.1f, height);
        Box(2, -5, 5, 3, -0.1f, height);
        Box(-2, 2, 2, 3, -0.1f, height);
        Box(-5, -5, 5, 3, height, top);
        Rise(-1, 3, 1, 3 + length, top, 0);
        Places.push_back(At(0, 0, 0));
        Places.push_back(At(0, top, 0));
        Lines.emplace_back(At(0, 0, -7), At(0, 0, 1.5f));
    }

    // Two floors, with the stairs inside.
    void BuildHouse() {
        constexpr float wall = 0.3f, storey = 3, roof = 2 * storey;
        float door = Between(0.5f, 1), stairs = Between(1.2f, 1.8f) - 4;
        Box(-4, -4, -door, -4 + wall, -0.1f, roof);
        Box(door, -4, 4, -4 + wall, -0.1f, roof);
        Box(-door, -4, door, -4 + wall, 2.3f, roof);
        Box(-4, 4 - wall, 4, 4, -0.1f, roof);
        for (float x : {-4.0f, 4 - wall}) Box(x, -4 + wall, x + wall, 4 - wall, -0.1f, roof);
        Box(-4, -4, 4, 4, roof, roof + 0.2f);
        Rise(-4 + wall, -3, stairs, 2.5f, 0, storey);
        Floor(-4 + wall, 2.5f, stairs, 4 - wall, storey, storey);
        Floor(stairs, -4 + wall, 4 - wall, 4 - wall, storey, storey);
        Places.push_back(At(2, 0, 2));
        Places.push_back(At(2, storey, -2));
        Lines.emplace_back(At(0, 0, -6), At(0, 0, 3));
    }

    // A fence with a gate, and gravestones behind it.
    void BuildGraveyard() {
        float stone = Between(0.05f, 0.2f), height = Between(0.7f, 2), gate = Between(0.7f, 1.2f);
        Box(-4, -4, -gate, -4 + stone, -0.1f, height);
        Box(gate, -4, 4, -4 + stone, -0.1f, height);
        Box(-4, 4 - stone, 4, 4, -0.1f, height);
        for (float x : {-4.0f, 4 - stone}) Box(x, -4, x + stone, 4, -0.1f, height);
        for (float x : {-2.4f, 0.0f, 2.4f}) {
            for (float row : {-1.5f, 0.3f, 2.1f}) {
                float side = Between(0.4f, 0.6f), z = row + Between(0, 0.7f);
                Box(x - side, z, x + side, z + stone, -0.1f, height);
                BarredLines.emplace_back(At(x, 0, z - 0.7f), At(x, 0, z + 1));
            }
        }
        for (float x : {-1.0f, 1.0f}) BarredLines.emplace_back(At(3.5f * x, 0, -3), At(5 * x, 0, -3));
        Places.push_back(At(0, 0, -3));
        Lines.emplace_back(At(0, 0, -6), At(0, 0, -3));
    }

    std::mt19937 m_Dice;
    Ref<Mesh> m_Mesh = new Mesh;
    Vector3 m_Middle;
    Quaternion m_Turn;
    bool m_IsMassive = false;
};

std::string Text(const Vector3& place) {
    return fmt::format("({:.2f}, {:.2f}, {:.2f})", place.x, place.y, place.z);
}

// Actors are sent from corner to corner, or straight to the end.
class Walker {
 public:
    Walker(const Vector3& from, const Vector3& to, bool byCorners) : m_From(from), m_To(to) {
        Ref<SceneObject> object = SceneObject::Create("walker");
        object->Placement().SetPosition(from);
        m_Agent = object->Add<NavigationAgent>();
        m_Agent->Speed = 12;
        m_Agent->Acceleration = 10000;
        m_Agent->AutoBraking = false;
        m_Corners = byCorners ? m_Agent->FindPath(to) : std::vector<Vector3>{from, to};
    }
    void GoOn() {
        if (m_Agent->RemainingDistance() == 0 && m_Next < m_Corners.size())
            m_Agent->SetDestination(m_Corners[m_Next++]);
    }
    // A straight way with the joystick.
    void Push() {
        constexpr int steps = 50;
        for (int i = 0; i < steps; ++i) m_Agent->Move((m_To - m_From) / steps);
    }
    bool HasArrived() const {
        // Stairs are smooth for those who walk on them.
        constexpr float step = 0.5f;
        return Distance(m_Agent->Placement().Position(), m_To) < step;
    }
    std::string Complaint() const {
        if (HasArrived()) return "";
        Vector3 end = m_Agent->Placement().Position();
        return fmt::format("the way from {} to {} ends at {}\n", Text(m_From), Text(m_To), Text(end));
    }

 private:
    Vector3 m_From, m_To;
    Ref<NavigationAgent> m_Agent;
    std::vector<Vector3> m_Corners;
    size_t m_Next = 1;
};

TEST(RandomLands, EveryWayThatAPersonSeesIsWalkedToItsEnd) {
    constexpr unsigned lands = 25;
    for (unsigned seed = 0; seed < lands; ++seed) {
        App app;
        Land land(seed);
        std::vector<Walker> walkers;
        for (const Vector3& from : land.Places) {
            for (bool byCorners : {false, true}) walkers.emplace_back(from, land.AnyPlace(), byCorners);
        }
        constexpr int longest = 400;
        for (int frame = 0; frame < longest; ++frame) {
            for (Walker& walker : walkers) walker.GoOn();
            app.Step();
        }
        for (const auto& [from, to] : land.Lines) walkers.emplace_back(from, to, false).Push();
        std::string complaints;
        for (const Walker& walker : walkers) complaints += walker.Complaint();
        for (const auto& [from, to] : land.BarredLines) {
            Walker walker(from, to, false);
            walker.Push();
            if (walker.HasArrived())
                complaints += fmt::format("a wall lets through from {} to {}\n", Text(from), Text(to));
        }
        EXPECT_EQ(complaints, "") << "in land " << seed;
    }
}

}  // namespace
}  // namespace engine
