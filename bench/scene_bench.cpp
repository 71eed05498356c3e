// The entry into a large scene: 3,000 things with colliders of their own on 1,000 x 1,000 units of hills. "longest" is
// the longest frame in milliseconds. The same files, shapes and ground through the libraries alone, in one thread, are
// the measure of the whole.
#include <DetourAlloc.h>
#include <DetourNavMeshBuilder.h>
#include <Recast.h>
#include <benchmark/benchmark.h>
#include <btBulletCollisionCommon.h>
#include <fmt/format.h>
#include <minizip/unzip.h>
#include <stb_image.h>

#include <chrono>
#include <cstdlib>
#include <nlohmann/json.hpp>

#include "assets/asset_manager.h"
#include "engine/input/screen.h"
#include "engine/rendering/png.h"
#include "engine/window/window.h"
#include "tests/support/bundles.h"

namespace {

using engine::Vector3;

constexpr int Kinds = 100, Things = 3000, PictureSide = 512;
constexpr float Width = 1000;

float HeightAt(float x, float z) {
    return 6 * std::sin(x / 40) * std::cos(z / 55);
}

// A grid of squares whose corners lie where the function says.
struct Grid {
    template <class Place>
    Grid(uint32_t columns, uint32_t rows, const Place& place) {
        for (uint32_t row = 0; row <= rows; ++row) {
            for (uint32_t column = 0; column <= columns; ++column) {
                float u = float(column) / float(columns), v = float(row) / float(rows);
                Points.push_back(place(u, v));
                Uv.insert(Uv.end(), {u, v});
                if (row == rows || column == columns) continue;
                uint32_t corner = row * (columns + 1) + column, above = corner + columns + 1;
                Corners.insert(Corners.end(), {corner, above, corner + 1, corner + 1, above, above + 1});
            }
        }
    }

    std::vector<Vector3> Points;
    std::vector<float> Uv;
    std::vector<uint32_t> Corners;
};

template <class T>
void Append(std::string& bytes, const T& list) {
    bytes.append(reinterpret_cast<const char*>(std::data(list)), std::size(list) * sizeof(*std::data(list)));
}

// The binary glTF file of a grid. Such files are mirrored along x.
std::string ModelFile(const Grid& grid) {
    std::string bytes;
    for (const Vector3& point : grid.Points) Append(bytes, std::array{-point.x, point.y, point.z});
    size_t points = bytes.size();
    Append(bytes, grid.Uv);
    size_t uv = bytes.size();
    for (size_t i = 0; i < grid.Corners.size(); i += 3)
        Append(bytes, std::array{grid.Corners[i], grid.Corners[i + 2], grid.Corners[i + 1]});

    nlohmann::json json = {
        {"asset", {{"version", "2.0"}}},
        {"scenes", {{{"nodes", {0}}}}},
        {"nodes", {{{"mesh", 0}}}},
        {"meshes", {{{"primitives", {{{"attributes", {{"POSITION", 0}, {"TEXCOORD_0", 1}}}, {"indices", 2}}}}}}},
        {"accessors",
         {{{"bufferView", 0}, {"componentType", 5126}, {"type", "VEC3"}, {"count", grid.Points.size()}},
          {{"bufferView", 1}, {"componentType", 5126}, {"type", "VEC2"}, {"count", grid.Points.size()}},
          {{"bufferView", 2}, {"componentType", 5125}, {"type", "SCALAR"}, {"count", grid.Corners.size()}}}},
        {"bufferViews",
         {{{"buffer", 0}, {"byteLength", points}},
          {{"buffer", 0}, {"byteOffset", points}, {"byteLength", uv - points}},
          {{"buffer", 0}, {"byteOffset", uv}, {"byteLength", bytes.size() - uv}}}},
        {"buffers", {{{"byteLength", bytes.size()}}}}};
    std::string text = json.dump();
    text.resize((text.size() + 3) / 4 * 4, ' ');
    std::string file = "glTF";
    Append(file, std::array{2u, uint32_t(28 + text.size() + bytes.size()), uint32_t(text.size())});
    file += "JSON" + text;
    Append(file, std::array{uint32_t(bytes.size())});
    return file + std::string("BIN\0", 4) + bytes;
}

// Each asset lies in a bundle of its own, as the packer makes them.
struct LargeWorld {
    struct Thing {
        size_t Shape;
        Vector3 Place;
    };

    LargeWorld() {
        auto hills = [](float u, float v) { return Vector3(u * Width, HeightAt(u * Width, v * Width), v * Width); };
        AddShape(Grid(250, 250, hills));
        for (int i = 0; i < Kinds; ++i) AddKind();
        Content.push_back({0, {}});
        for (int i = 0; i < Things; ++i) {
            float x = Dice.Range(5.0f, Width - 5), z = Dice.Range(5.0f, Width - 5);
            Content.push_back({size_t(i % Kinds + 1), {x, HeightAt(x, z) - 0.5f, z}});
        }

        auto& children = Scene["objects"][1]["children"];
        for (const Thing& thing : Content) {
            std::string shape = fmt::format("Large/Shape{}.glb", thing.Shape);
            std::string look = fmt::format("Large/Look{}.mat", std::max<size_t>(1, thing.Shape));
            children.push_back({{"name", "Thing"},
                                {"position", {thing.Place.x, thing.Place.y, thing.Place.z}},
                                {"components",
                                 {{{"class", "MeshRenderer"}, {"Mesh", shape}, {"Materials", {look}}},
                                  {{"class", "MeshCollider"}, {"Mesh", shape}}}}});
        }
        std::vector<std::string> dependencies;
        for (const auto& entry : Manifest->AllFiles) dependencies.push_back(entry->Name);
        WriteBundle("scene_large", "Scenes/large.scene", Scene.dump());
        AddEntry(*Manifest, "scene_large", dependencies);
    }

    std::shared_ptr<CAssetManifest> Manifest = std::make_shared<CAssetManifest>();
    std::vector<Grid> Shapes;
    std::vector<Thing> Content;

 private:
    void AddKind() {
        float radius = Dice.Range(1.0f, 3.0f), height = Dice.Range(2.0f, 9.0f);
        AddShape(Grid(16, 15, [&](float u, float v) {
            float angle = 2 * engine::Pi * u, reach = v < 1 ? radius * (1 - v / 4) : 0;
            return Vector3(reach * std::cos(angle), height * v, reach * std::sin(angle));
        }));
        std::vector<engine::Color32> pixels;
        for (int i = 0; i < PictureSide * PictureSide; ++i)
            pixels.emplace_back(uint8_t(i / 7), uint8_t(Dice.Range(0, 32)), uint8_t(i / PictureSide));
        std::vector<uint8_t> picture = engine::EncodePng(PictureSide, PictureSide, pixels);
        size_t kind = Shapes.size() - 1;
        Add(fmt::format("Skin{}", kind), ".png", {picture.begin(), picture.end()});
        Add(fmt::format("Look{}", kind), ".mat",
            fmt::format(R"({{"shader": "Engine/Surface", "properties": {{"_MainTex": "Large/Skin{}.png"}}}})", kind));
    }
    void AddShape(Grid shape) {
        Add(fmt::format("Shape{}", Shapes.size()), ".glb", ModelFile(shape));
        Shapes.push_back(std::move(shape));
    }
    void Add(const std::string& name, const std::string& suffix, const std::string& content) {
        std::string bundle = AssetPath::GetAssetBundleName("Large/" + name);
        WriteBundle(bundle, "Large/" + name + suffix, content);
        AddEntry(*Manifest, bundle);
    }

    engine::Random Dice;
    nlohmann::json Scene = nlohmann::json::parse(R"({"objects": [
        {"name": "Camera", "tag": "MainCamera", "position": [500, 30, 400],
            "components": [{"class": "Camera", "Far": 400}]},
        {"name": "Ground", "components": [{"class": "NavigationMesh", "CellSize": 0.5}], "children": []}]})");
};

void EnterALargeScene(benchmark::State& state, bool hasWindow) {
    using Time = std::chrono::steady_clock;
    engine::App app;
    if (hasWindow) {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        engine::Single<engine::Screen>().SetSize(640, 360, false);
        if (!engine::Single<engine::Window>().Open("bench", engine::Window::Display::Any))
            return state.SkipWithError("There is nothing to draw with");
    }
    LargeWorld world;
    auto assets = engine::SceneObject::Create("AssetManager")->Add<CAssetManager>();
    assets->SaveAssetData(world.Manifest, nullptr);
    app.Step(2);
    double longest = 0;
    int frames = 0;
    for (auto _ : state) {
        engine::Routine loading = assets->LoadSceneAsync("large", engine::SceneMode::Single);
        // The first frames in the new scene count, too.
        for (int after = 0; after < 3; after += !loading.Running(), ++frames) {
            Time::time_point begin = Time::now();
            app.Step();
            longest = std::max(longest, std::chrono::duration<double, std::milli>(Time::now() - begin).count());
        }
    }
    state.counters["longest"] = longest;
    state.counters["frames"] = frames;
}
BENCHMARK_CAPTURE(EnterALargeScene, WithoutAWindow, false)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);
BENCHMARK_CAPTURE(EnterALargeScene, WithAWindow, true)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

std::vector<uint8_t> ReadOnlyFile(const std::string& archive) {
    unzFile file = unzOpen64(archive.c_str());
    unz_file_info64 info{};
    unzGetCurrentFileInfo64(file, &info, nullptr, 0, nullptr, 0, nullptr, 0);
    std::vector<uint8_t> bytes(info.uncompressed_size);
    unzOpenCurrentFile(file);
    unzReadCurrentFile(file, bytes.data(), unsigned(bytes.size()));
    unzClose(file);
    return bytes;
}

void BuildTree(const Grid& shape) {
    btTriangleIndexVertexArray triangles(
        int(shape.Corners.size() / 3), reinterpret_cast<int*>(const_cast<uint32_t*>(shape.Corners.data())),
        3 * sizeof(int), int(shape.Points.size()), const_cast<float*>(&shape.Points[0].x), sizeof(Vector3));
    btBvhTriangleMeshShape tree(&triangles, true);
    benchmark::DoNotOptimize(tree.getOptimizedBvh());
}

// A square of the ground, from its triangles to what Detour keeps of it. False when a step fails.
bool BuildTile(const std::vector<Vector3>& vertices, const std::vector<int>& triangles, Vector3 from, Vector3 to,
               float cell) {
    constexpr float CellHeight = 0.1f;
    constexpr int Border = 3, Headroom = 20, Step = 5;
    rcContext context(false);
    int count = int(triangles.size() / 3), side = int(std::lround((to.x - from.x) / cell));
    std::vector<unsigned char> areas(static_cast<size_t>(count));
    rcMarkWalkableTriangles(&context, 60, &vertices[0].x, int(vertices.size()), triangles.data(), count, areas.data());
    rcHeightfield field;
    rcCompactHeightfield open;
    rcContourSet outlines;
    rcPolyMesh mesh;
    rcPolyMeshDetail heights;
    bool isBuilt = rcCreateHeightfield(&context, field, side, side, &from.x, &to.x, cell, CellHeight) &&
                   rcRasterizeTriangles(&context, &vertices[0].x, int(vertices.size()), triangles.data(), areas.data(),
                                        count, field, Step) &&
                   rcBuildCompactHeightfield(&context, Headroom, Step, field, open) &&
                   rcBuildRegionsMonotone(&context, open, Border, 8, 20) &&
                   rcBuildContours(&context, open, 1.3f, 0, outlines) && rcBuildPolyMesh(&context, outlines, 6, mesh) &&
                   rcBuildPolyMeshDetail(&context, mesh, open, cell * 4, CellHeight, heights);
    if (!isBuilt || mesh.npolys == 0) return false;
    std::fill_n(mesh.flags, mesh.npolys, 1);
    dtNavMeshCreateParams parts{};
    parts.verts = mesh.verts, parts.vertCount = mesh.nverts;
    parts.polys = mesh.polys, parts.polyFlags = mesh.flags, parts.polyAreas = mesh.areas;
    parts.polyCount = mesh.npolys, parts.nvp = mesh.nvp;
    parts.detailMeshes = heights.meshes, parts.detailVerts = heights.verts, parts.detailVertsCount = heights.nverts;
    parts.detailTris = heights.tris, parts.detailTriCount = heights.ntris;
    std::copy_n(mesh.bmin, 3, parts.bmin), std::copy_n(mesh.bmax, 3, parts.bmax);
    parts.cs = mesh.cs, parts.ch = mesh.ch, parts.walkableHeight = 2, parts.walkableClimb = 0.5f;
    parts.buildBvTree = true;
    unsigned char* bytes = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&parts, &bytes, &size)) return false;
    dtFree(bytes);
    return true;
}

int BuildGround(const LargeWorld& world) {
    constexpr float Cell = 0.5f, TileSide = 64 * Cell, Border = 3 * Cell;
    constexpr int Tiles = int(Width / TileSide) + 1;
    std::vector<Vector3> vertices;
    std::vector<std::vector<int>> tiles(Tiles * Tiles);
    for (const auto& thing : world.Content) {
        const Grid& shape = world.Shapes[thing.Shape];
        int first = int(vertices.size());
        for (const Vector3& point : shape.Points) vertices.push_back(point + thing.Place);
        for (size_t i = 0; i < shape.Corners.size(); i += 3) {
            int corners[] = {first + int(shape.Corners[i]), first + int(shape.Corners[i + 1]),
                             first + int(shape.Corners[i + 2])};
            auto [left, right] = std::minmax({vertices[corners[0]].x, vertices[corners[1]].x, vertices[corners[2]].x});
            auto [near, far] = std::minmax({vertices[corners[0]].z, vertices[corners[1]].z, vertices[corners[2]].z});
            auto tileAt = [](float place) { return std::clamp(int(place / TileSide), 0, Tiles - 1); };
            for (int row = tileAt(near - Border); row <= tileAt(far + Border); ++row) {
                for (int column = tileAt(left - Border); column <= tileAt(right + Border); ++column) {
                    auto& tile = tiles[size_t(row * Tiles + column)];
                    tile.insert(tile.end(), corners, corners + 3);
                }
            }
        }
    }
    int built = 0;
    for (int i = 0; i < Tiles * Tiles; ++i) {
        Vector3 from(float(i % Tiles) * TileSide - Border, -10, float(i / Tiles) * TileSide - Border);
        Vector3 to = from + Vector3(TileSide + 2 * Border, 30, TileSide + 2 * Border);
        built += !tiles[size_t(i)].empty() && BuildTile(vertices, tiles[size_t(i)], from, to, Cell);
    }
    return built;
}

void TheSameThroughTheLibraries(benchmark::State& state, bool hasWindow) {
    engine::App app;
    LargeWorld world;
    int tiles = 0;
    for (auto _ : state) {
        for (const auto& entry : world.Manifest->AllFiles) {
            std::vector<uint8_t> bytes = ReadOnlyFile(AssetPath::GetLocalFilePath(entry->Name));
            if (bytes[0] == '{') benchmark::DoNotOptimize(nlohmann::json::parse(bytes));
            if (!hasWindow || bytes[1] != 'P') continue;
            int width, height, channels;
            stbi_image_free(stbi_load_from_memory(bytes.data(), int(bytes.size()), &width, &height, &channels, 4));
        }
        for (const Grid& shape : world.Shapes) BuildTree(shape);
        tiles += BuildGround(world);
    }
    state.counters["tiles"] = tiles;
}
BENCHMARK_CAPTURE(TheSameThroughTheLibraries, WithoutAWindow, false)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK_CAPTURE(TheSameThroughTheLibraries, WithPictures, true)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
