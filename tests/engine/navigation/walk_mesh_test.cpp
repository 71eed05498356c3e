#include "engine/navigation/walk_mesh.h"

#include <gtest/gtest.h>

#include <random>

#include "tests/support/log_recorder.h"

namespace engine {
namespace {

// The corners as "x,z" with one digit; empty when there is no way.
std::string Path(const WalkMesh& mesh, const Vector3& from, const Vector3& to, int areas = -1) {
    auto start = mesh.Nearest(from, {0.1f, 1, 0.1f}, areas), end = mesh.Nearest(to, {0.1f, 1, 0.1f}, areas);
    if (!start || !end) return "";
    std::string text;
    for (const Vector3& corner : mesh.FindPath(*start, *end, areas)) {
        text += fmt::format("{}{:g},{:g}", text.empty() ? "" : " ", corner.x, corner.z);
    }
    return text;
}

TEST(WalkMesh, LeadsAroundBlockedCells) {
    WalkMesh mesh({"........",  //
                   "...#....",  //
                   "........",  //
                   "######..",  //
                   "........"},
                  {}, 1);
    const struct {
        Vector3 from, to;
        const char* path;
    } cases[] = {
        {{0.5f, 0, 0.5f}, {7.5f, 0, 0.5f}, "0.5,0.5 7.5,0.5"},
        {{0.5f, 0, 1.25f}, {7.5f, 0, 1.25f}, "0.5,1.25 3,1 4,1 7.5,1.25"},
        {{0.5f, 0, 2.5f}, {0.5f, 0, 4.5f}, "0.5,2.5 6,3 6,4 0.5,4.5"},
        {{0.5f, 0, 2.5f}, {2.5f, 0, 3.5f}, ""},
    };
    for (const auto& c : cases) EXPECT_EQ(Path(mesh, c.from, c.to), c.path);
}

TEST(WalkMesh, KeepsToTheAreasOfTheMask) {
    WalkMesh mesh({"..3..", "..4..", "##4##", "....."}, {}, 1);
    const Vector3 left{0.5f, 0, 0.5f}, right{4.5f, 0, 0.5f}, below{2.5f, 0, 3.5f};
    EXPECT_EQ(Path(mesh, left, right), "0.5,0.5 4.5,0.5");
    EXPECT_EQ(Path(mesh, left, right, 1 << 0 | 1 << 4), "0.5,0.5 2,1 3,1 4.5,0.5");
    EXPECT_EQ(Path(mesh, left, right, 1 << 0), "");
    EXPECT_EQ(Path(mesh, left, below, 1 << 0 | 1 << 3), "");
    EXPECT_EQ(Path(mesh, left, right, 0), "");
}

// A floor, a ramp and another floor.
const Ground s_Floors{
    {{0, 0, 0}, {0, 0, 10}, {10, 0, 10}, {10, 0, 0}, {20, 5, 10}, {20, 5, 0}, {30, 5, 10}, {30, 5, 0}},
    {0, 1, 2, 0, 2, 3, 3, 2, 4, 3, 4, 5, 5, 4, 6, 5, 6, 7},
    {0, 0, 17, 17, 31, 31}};

TEST(WalkMesh, FollowsTheGroundsHeight) {
    WalkMesh mesh(s_Floors, 0.25f);
    for (const Vector3& point : {Vector3(3, 0, 5), Vector3(12, 1, 5), Vector3(17, 3.5f, 2), Vector3(29, 5, 9)}) {
        auto found = mesh.Nearest(point + Vector3(0, 0.3f, 0), {0.5f, 0.5f, 0.5f}, -1);
        ASSERT_TRUE(found) << point.x << " " << point.y;
        EXPECT_LT(Distance(found->Position, point), 0.02f) << found->Position.y;
    }
    EXPECT_EQ(mesh.Nearest({3, 2, 5}, {0.5f, 0.5f, 0.5f}, -1), std::nullopt);
    EXPECT_EQ(mesh.Nearest({3, 0, 5}, {0.5f, 0.5f, 0.5f}, 1 << 17 | 1 << 31), std::nullopt);

    auto start = mesh.Nearest({9, 0, 5}, {1, 1, 1}, -1);
    EXPECT_LT(Distance(mesh.Move(*start, {5, 0, 0}, -1).Position, {14, 2, 5}), 0.05f);
}

TEST(WalkMesh, FindsTheGroundBesideARoofThatIsNearer) {
    Ground ground = s_Floors;
    for (Vector3& vertex : ground.Vertices) vertex.y += 1.5f;
    // Below the ramp, whose slope is nearer than its foot.
    auto found = WalkMesh(ground, 0.25f).Nearest({15, 0, 5}, {8, 2, 8}, -1);
    ASSERT_TRUE(found);
    EXPECT_LE(found->Position.y, 2);
}

// Adds a floor between two corners that may rise along z.
void AddFloor(Ground& ground, const Vector3& near, const Vector3& far) {
    int first = int(ground.Vertices.size());
    ground.Vertices.insert(ground.Vertices.end(), {near, {near.x, far.y, far.z}, far, {far.x, near.y, near.z}});
    for (int vertex : {0, 1, 2, 0, 2, 3}) ground.Triangles.push_back(first + vertex);
    ground.Areas.insert(ground.Areas.end(), 2, 0);
}

// Adds a level square, whose lowest x and z are those of the corner.
void AddSquare(Ground& ground, const Vector3& corner, float size) {
    AddFloor(ground, corner, corner + Vector3(size, 0, size));
}

TEST(WalkMesh, TakesAMarshOfThousandsOfPuddles) {
    constexpr float half = 0.5f;
    constexpr int side = 128;
    Ground marsh;
    for (int z = 0; z < side; ++z) {
        for (int x = 0; x < side; ++x) {
            if (x % 2 == 0 || z % 2 == 0) AddSquare(marsh, {float(x) * half, 0, float(z) * half}, half);
        }
    }
    WalkMesh mesh(marsh, 0.25f);
    EXPECT_NE(Path(mesh, {0.25f, 0, 0.25f}, {60.25f, 0, 60.25f}), "");
    EXPECT_EQ(mesh.Nearest({0.75f, 0, 0.75f}, {0.1f, 1, 0.1f}, -1), std::nullopt);
    // A step over the edge of a tile.
    auto start = mesh.Nearest({0.25f, 0, 7.25f}, {0.1f, 1, 0.1f}, -1);
    EXPECT_LT(Distance(mesh.Move(*start, {0, 0, 2}, -1).Position, {0.25f, 0, 9.25f}), 0.05f);
}

// A net of paths, and a street behind the river. Their only bridge lies at the far end.
TEST(WalkMesh, LeadsAroundALongRiver) {
    constexpr int side = 430;
    Ground ground;
    for (int i = 0; i < side; i += 2) {
        AddFloor(ground, {0, 0, float(i)}, {side, 0, float(i + 1)});
        AddFloor(ground, {float(i), 0, 0}, {float(i + 1), 0, side});
    }
    AddFloor(ground, {0, 0, side}, {1, 0, side + 3});
    AddFloor(ground, {0, 0, side + 2}, {side, 0, side + 3});
    WalkMesh mesh(ground, 0.5f);
    EXPECT_NE(Path(mesh, {side - 1.5f, 0, side - 1.5f}, {side - 1.5f, 0, side + 2.5f}), "");
}

// Nine floors of planks above each other, with stairs from floor to floor along one side.
TEST(WalkMesh, LeadsToEachFloorOfATower) {
    constexpr float half = 0.5f, height = 3;
    constexpr int side = 16;
    Ground tower;
    for (float y = 0; y < 9 * height; y += height) {
        for (int i = 0; i < side * side; ++i) {
            int x = i % side, z = i / side;
            if (x % 2 == 0 || z == 0 || z == side - 1) AddSquare(tower, {float(x) * half, y, float(z) * half}, half);
        }
        AddSquare(tower, {8, y, 0}, 8);
        size_t stairs = tower.Vertices.size() - 4;
        tower.Vertices[stairs + 1].y = tower.Vertices[stairs + 2].y = y + height;
    }
    WalkMesh mesh(tower, 0.25f);
    for (float y = 0; y < 9 * height; y += height) {
        EXPECT_NE(Path(mesh, {0.25f, 0, 4}, {6.25f, y, 4}), "") << y;
        EXPECT_EQ(mesh.Nearest({0.75f, y, 4}, {0.1f, 1, 0.1f}, -1), std::nullopt) << y;
    }
}

TEST(WalkMesh, LeadsBelowABridge) {
    Ground ground;
    AddSquare(ground, {}, 30);
    for (auto [x, from, to] : {std::tuple(4.0f, 0.0f, 3.0f), {12.0f, 3.0f, 3.0f}, {20.0f, 3.0f, 0.0f}}) {
        AddSquare(ground, {x, from, 12}, 8);
        ground.Vertices.end()[-1].y = ground.Vertices.end()[-2].y = to;
    }
    WalkMesh mesh(ground, 0.25f);
    EXPECT_EQ(Path(mesh, {1, 0, 16}, {16, 3, 16}), "1,16 16,16");
    std::string below = Path(mesh, {1, 0, 16}, {16, 0, 16});
    EXPECT_GT(std::ranges::count(below, ','), 2) << "the way leads around the ramp: " << below;
}

// Each face goes round clockwise as seen from its front.
void AddBody(Ground& ground, const std::vector<Vector3>& corners, std::initializer_list<std::array<int, 4>> faces) {
    ground.Bodies.push_back(int(ground.Areas.size()));
    int first = int(ground.Vertices.size());
    ground.Vertices.insert(ground.Vertices.end(), corners.begin(), corners.end());
    for (const auto& [a, b, c, d] : faces) {
        for (int vertex : {a, b, c, a, c, d}) ground.Triangles.push_back(first + vertex);
        ground.Areas.insert(ground.Areas.end(), 2, 0);
    }
}

TEST(WalkMesh, HasNoGroundInsideOfSolids) {
    // The four sides, the top and the bottom of a block.
    using Face = std::array<int, 4>;
    constexpr Face west{0, 1, 5, 4}, north{1, 2, 6, 5}, east{2, 3, 7, 6}, south{3, 0, 4, 7}, top{4, 5, 6, 7},
        bottom{3, 2, 1, 0};
    auto block = [](float side, float height, float lean, float west = 10) {
        std::vector<Vector3> corners;
        for (float y : {0.0f, height}) {
            float x = west + lean * y;
            corners.insert(corners.end(), {{x, y, 10}, {x, y, 10 + side}, {x + side, y, 10 + side}, {x + side, y, 10}});
        }
        return corners;
    };
    const struct {
        const char* name;
        std::vector<Vector3> corners;
        std::initializer_list<Face> faces;
        Vector3 place;
        bool isGround;
    } cases[] = {
        {"a house", block(6, 4, 0), {west, north, east, south, top, bottom}, {13, 0, 13}, false},
        {"the roof of a house", block(6, 4, 0), {west, north, east, south, top, bottom}, {13, 4, 13}, true},
        {"a house without a floor", block(6, 4, 0), {west, north, east, south, top}, {13, 0, 13}, false},
        {"a yard", block(6, 4, 0), {west, north, east, south}, {13, 0, 13}, true},
        {"a shed without a wall", block(6, 4, 0), {north, east, south, top, bottom}, {13, 0, 13}, true},
        {"below a leaning beam", block(1, 6, 1), {west, north, east, south, top, bottom}, {15.5f, 0, 10.5f}, true},
        {"below a ramp", block(6, 4, 0), {{0, 1, 6, 7}}, {15, 0, 13}, true},
    };
    for (const auto& c : cases) {
        Ground ground;
        ground.Bodies.push_back(0);
        AddSquare(ground, {}, 30);
        AddBody(ground, c.corners, c.faces);
        EXPECT_EQ(WalkMesh(ground, 0.25f).Nearest(c.place, {0.5f, 0.5f, 0.5f}, -1).has_value(), c.isGround) << c.name;
    }

    // A village that is a single mesh: a house without a floor, and a step that leads onto a platform.
    Ground village;
    AddSquare(village, {}, 30);
    AddBody(village, block(6, 4, 0, 2), {west, north, east, south, top});
    AddBody(village, block(4, 0.4f, 0, 12), {west, north, east, south, top, bottom});
    AddBody(village, block(4, 0.8f, 0, 16), {west, north, east, south, top, bottom});
    village.Bodies = {0};
    WalkMesh mesh(village, 0.25f);
    for (const Vector3& inside : {Vector3(5, 0, 13), Vector3(18, 0, 12)})
        EXPECT_FALSE(mesh.Nearest(inside, {0.5f, 0.5f, 0.5f}, -1)) << inside.x;
    EXPECT_NE(Path(mesh, {10, 0, 12}, {18, 0.8f, 12}), "");

    // A rock with a sealed cave. Upside down, the faces of a block look inwards.
    Ground rock;
    AddSquare(rock, {}, 30);
    AddBody(rock, block(12, 8, 0), {west, north, east, south, top, bottom});
    std::vector<Vector3> cave = block(8, -4, 0, 12);
    for (Vector3& corner : cave) corner += Vector3(0, 6, 2);
    AddBody(rock, cave, {west, north, east, south, top, bottom});
    rock.Bodies = {0};
    WalkMesh hollow(rock, 0.25f);
    EXPECT_TRUE(hollow.Nearest({16, 2, 16}, {0.5f, 0.5f, 0.5f}, -1));
    EXPECT_FALSE(hollow.Nearest({16, 0, 16}, {0.5f, 0.5f, 0.5f}, -1));
}

// Tiles must meet on smooth ground and on ground full of holes.
TEST(WalkMesh, NoStepLeadsFartherThanItsLength) {
    constexpr int side = 48;
    for (unsigned puddles : {5, 20, 60, 200}) {
        std::mt19937 dice(puddles);
        Ground ground;
        for (int i = 0; i < side * side; ++i) {
            if (dice() % puddles) AddSquare(ground, {float(i % side), 0, float(i / side)}, 1);
        }
        WalkMesh mesh(ground, 0.5f);
        for (int i = 0; i < 4 * side * side; ++i) {
            Vector3 place(0.25f + 0.5f * float(i % (2 * side)), 0, 0.25f + 0.5f * float(i / (2 * side)));
            auto start = mesh.Nearest(place, {0.01f, 1, 0.01f}, -1);
            for (const Vector3& step : {Vector3::Forward, Vector3::Back, Vector3::Left, Vector3::Right}) {
                if (!start) break;
                Vector3 end = mesh.Move(*start, step * 0.4f, -1).Position;
                ASSERT_LT(Distance(place, end), 0.41f) << puddles << ": from " << place.x << " " << place.z;
            }
        }
    }
}

// Where a walk ends that is pushed straight on.
Vector3 Push(const WalkMesh& mesh, const Vector3& from, const Vector3& to) {
    auto place = mesh.Nearest(from, {0.1f, 0.3f, 0.1f}, -1);
    constexpr int steps = 40;
    for (int i = 0; i < steps && place; ++i) place = mesh.Move(*place, (to - from) / steps, -1);
    return place ? place->Position : Vector3();
}

// Gravestones in a row, each a cell farther to the right than the one before.
TEST(WalkMesh, NobodyWalksThroughAFreeWallWhereverItStands) {
    for (float cell : {0.25f, 0.5f}) {
        Ground ground;
        AddSquare(ground, {}, 200 * cell);
        auto placeOf = [&](int stone) { return Vector3(float(stone) + 55.5f, 0, float(stone) * 8 + 4) * cell; };
        constexpr int stones = 10;
        for (int i = 0; i < stones; ++i) {
            auto [x, y, z] = placeOf(i);
            AddBody(ground, {{x, 0, z - 2 * cell}, {x, 1, z - 2 * cell}, {x, 1, z + 2 * cell}, {x, 0, z + 2 * cell}},
                    {{0, 1, 2, 3}});
        }
        WalkMesh mesh(ground, cell);
        const Vector3 way = Vector3::Right * (4 * cell);
        for (int i = 0; i < stones; ++i)
            EXPECT_LT(Push(mesh, placeOf(i) - way, placeOf(i) + way).x, placeOf(i).x + cell) << cell << ", " << i;
    }
}

// Models have such faces inside, at the very edge of a kerb.
TEST(WalkMesh, WallsBarFromTheHeightOfAStepOn) {
    const struct {
        float bottom, top, lean;
        bool bars;
    } cases[] = {{0, 0.4f, 0, false}, {0.2f, 0.4f, 0, false}, {0, 0.7f, 0, true}, {0, 4, 1.8f, true}};
    for (const auto& [bottom, top, lean, bars] : cases) {
        for (float cell : {0.25f, 0.5f}) {
            Ground ground;
            AddSquare(ground, {}, 20);
            float far = 10 + lean;
            AddBody(ground, {{10, bottom, 6}, {10, bottom, 14}, {far, top, 14}, {far, top, 6}}, {{0, 1, 2, 3}});
            float end = Push(WalkMesh(ground, cell), {8, 0, 10}, {13, 0, 10}).x;
            EXPECT_NEAR(end, bars ? 10 : 13, 0.1f) << "from " << bottom << " to " << top << " in cells of " << cell;
        }
    }
}

TEST(WalkMesh, NothingUnseenStandsBesideRampsAndStairs) {
    Ground ground;
    AddSquare(ground, {}, 30);
    for (int step = 0; step < 16; ++step) {
        float z = 7 + 0.5f * float(step), y = 0.2f * float(step + 1);
        AddFloor(ground, {7, y, z}, {9, y, z + 0.5f});
    }
    AddFloor(ground, {20, 0, 7}, {22, 5, 15});
    WalkMesh mesh(ground, 0.25f);
    for (float x : {6.7f, 9.3f, 19.7f, 22.3f}) {
        Vector3 end(x, 0, 20);
        EXPECT_LT(Distance(Push(mesh, {x, 0, 3}, end), end), 0.1f) << "along " << x;
        for (float z = 7; z < 15; z += 0.25f)
            EXPECT_TRUE(mesh.Nearest({x, 0, z}, {0.01f, 0.5f, 0.01f}, -1)) << x << " " << z;
    }
    for (float z : {7.2f, 7.7f}) EXPECT_NEAR(Push(mesh, {5, 0, z}, {11, 0, z}).x, 11, 0.1f) << "across the stairs";
    EXPECT_NEAR(Push(mesh, {18, 0, 7.3f}, {24, 0, 7.3f}).x, 24, 0.1f) << "across the ramp";
}

TEST(WalkMesh, StairsMayLeadUpInAnyDirection) {
    constexpr float height = 0.2f, depth = 0.5f;
    for (float way : {1.0f, -1.0f}) {
        Ground ground;
        AddSquare(ground, {}, 30);
        for (int step = 0; step < 10; ++step) {
            float y = height * float(step), front = 15 + way * depth * float(step), back = front + way * depth;
            AddFloor(ground, {15 - way, y, front}, {15 + way, y + height, front});
            AddFloor(ground, {14, y + height, std::min(front, back)}, {16, y + height, std::max(front, back)});
        }
        WalkMesh mesh(ground, 0.25f);
        EXPECT_NEAR(Push(mesh, {15, 0, 15 - way}, {15, 0, 15 + way * 4.9f}).y, 10 * height, 0.1f) << way;
    }
}

TEST(WalkMesh, NobodyStepsFromARampOntoAFloorFarAboveOrBelow) {
    Ground ground;
    AddFloor(ground, {12, 0, 2}, {16, 6, 14});
    AddFloor(ground, {16, 3, 2}, {20, 3, 14});
    WalkMesh mesh(ground, 0.25f);
    for (float z = 2.1f; z < 14; z += 0.1f) {
        Vector3 edge(15.9f, (z - 2) / 2, z);
        float height = Push(mesh, edge, edge + Vector3(0.2f, 0, 0)).y;
        EXPECT_LT(std::abs(height - edge.y), 0.7f) << z;
    }
}

TEST(WalkMesh, WideGroundKeepsItsRampsAndDoors) {
    App app;
    Ground ground;
    AddSquare(ground, {}, 1000);
    // A wall with a door, and behind it a ramp of 30 degrees.
    for (auto [left, right] : {std::pair(490.0f, 500.3f), {501.3f, 510.0f}}) {
        for (int height = 1; height < 4; ++height)
            AddFloor(ground, {left, float(height), 500}, {right, float(height), 500.3f});
    }
    AddFloor(ground, {499, 0, 502}, {503, 4, 502 + 4 * std::sqrt(3.0f)});
    WalkMesh mesh(ground, 0.25f);
    Vector3 end(500.8f, 2, 502 + 2 * std::sqrt(3.0f));
    EXPECT_LT(Distance(Push(mesh, {500.8f, 0, 498}, end), end), 0.3f);
    EXPECT_LT(Push(mesh, {495, 0, 498}, {495, 0, 502}).z, 500.3f);
}

TEST(WalkMesh, MeasuresTooMuchGroundLessExactly) {
    App app;
    LogRecorder errors(LogKind::Error);
    Ground ground;
    for (int i = 0; i < 80; ++i) AddSquare(ground, {}, 125);
    WalkMesh mesh(ground, 0.25f);
    EXPECT_EQ(errors.Texts.size(), 1u);
    EXPECT_TRUE(mesh.Nearest({60, 0, 60}, {1, 1, 1}, -1));

    // What lies far away alone costs nothing.
    for (const Vector3& place : {Vector3(2000, 0, 0), Vector3(-5e5f, 0, 5e5f), Vector3(0, 1e5f, 0)}) {
        Ground meadow;
        AddSquare(meadow, {}, 20);
        AddSquare(meadow, place, 1);
        EXPECT_TRUE(WalkMesh(meadow, 0.25f).Nearest({18, 0, 18}, {0.1f, 0.1f, 0.1f}, -1)) << place.x;
    }
    EXPECT_EQ(errors.Texts.size(), 1u);

    // Many tiles, and many polygons in one of them.
    Ground islands;
    constexpr int side = 33;
    for (int i = 0; i < side * side; ++i)
        AddSquare(islands, {float(i % side) * 16 + 4, 0, float(i / side) * 16 + 4}, 4);
    for (int i = 0; i < 2500; ++i)
        AddSquare(islands, {float(i % 16), float(i / 256 + 1) * 3, float(i / 16 % 16)}, 0.5f);
    EXPECT_TRUE(WalkMesh(islands, 0.25f).Nearest({22, 0, 22}, {0.1f, 0.1f, 0.1f}, -1));
    EXPECT_EQ(errors.Texts.size(), 2u);
}

TEST(WalkMesh, SlidesAlongBorders) {
    WalkMesh mesh({"....", "..3.", "...."}, {}, 1);
    auto start = mesh.Nearest({1.5f, 0, 1.5f}, {1, 1, 1}, -1);
    EXPECT_EQ(mesh.Move(*start, {-5, 0, 0.5f}, -1).Position, Vector3(0, 0, 2));
    EXPECT_EQ(mesh.Move(*start, {0.75f, 0, 0.25f}, -1).Position, Vector3(2.25f, 0, 1.75f));
    EXPECT_EQ(mesh.Move(*start, {0.75f, 0, 0.25f}, ~(1 << 3)).Position, Vector3(2, 0, 1.75f));
}

TEST(WalkMesh, ComplainsAboutGroundThatItCannotTake) {
    Ground strips;
    for (int i = 0; i < 17; ++i) {
        float x = float(i * 2);
        int first = int(strips.Vertices.size());
        strips.Vertices.insert(strips.Vertices.end(), {{x, 0, 0}, {x, 0, 2}, {x + 2, 0, 2}});
        strips.Triangles.insert(strips.Triangles.end(), {first, first + 1, first + 2});
        strips.Areas.push_back(uint8_t(i));
    }
    EXPECT_THROW(WalkMesh(strips, 0.25f), std::runtime_error);
    strips.Areas[16] = 0;
    EXPECT_NO_THROW(WalkMesh(strips, 0.25f));
    Ground spots;
    AddSquare(spots, {}, 30);
    for (int i = 0; i < 17 * 64 * 64; i += 2) {
        int column = (i + i / 64 % 2) % 64, row = i / 64 % 64, floor = i / 64 / 64 + 1;
        AddSquare(spots, Vector3(float(column), float(floor) * 10, float(row)) / 4, 0.25f);
    }
    EXPECT_THROW(WalkMesh(spots, 0.25f), std::runtime_error);
    EXPECT_THROW(WalkMesh({"..", "..."}, {}, 1), std::runtime_error);
    EXPECT_THROW(WalkMesh({"##"}, {}, 1), std::runtime_error);
}

}  // namespace
}  // namespace engine
