#include "engine/rendering/gltf_mesh.h"

#include <numeric>

#include "engine/base/json.h"

namespace engine {

namespace {

// Fills a list that other primitives have left empty, up to where this one begins.
template <class T, class Make>
void Append(std::vector<T>& list, size_t before, size_t count, const T& missing, const Make& make) {
    list.resize(before, missing);
    for (size_t i = 0; i < count; ++i) list.push_back(make(i));
}

// How the corners of a primitive are told; the kinds before these are points and lines.
enum Mode { Triangles = 4, Strip = 5, Fan = 6 };

int ModeOf(const Json& primitive) {
    return primitive.value("mode", int(Triangles));
}

// Each triangle of a strip or a fan has two corners of others.
std::vector<uint32_t> SpellOut(const std::vector<uint32_t>& corners, int mode) {
    std::vector<uint32_t> triangles;
    for (size_t i = 2; i < corners.size(); ++i) {
        size_t first = mode == Fan ? 0 : i - 2, second = i - 1;
        if (mode == Strip && i % 2 == 1) std::swap(first, second);
        triangles.insert(triangles.end(), {corners[first], corners[second], corners[i]});
    }
    return triangles;
}

// The corners of the triangles; this primitive has so many vertices behind those of others.
std::vector<uint32_t> ReadCorners(const GltfFile& file, const Json& primitive, size_t before, size_t count) {
    if (!HasTriangles(primitive)) return {};
    std::vector<uint32_t> corners(count);
    std::iota(corners.begin(), corners.end(), 0);
    if (auto indices = primitive.find("indices"); indices != primitive.end()) {
        corners = file.Integers(indices->get<int>(), 1);
    }
    for (uint32_t& corner : corners) {
        if (corner >= count) throw std::runtime_error("A glTF mesh has triangles without vertices");
        corner += uint32_t(before);
    }
    int mode = ModeOf(primitive);
    if (mode != Triangles) corners = SpellOut(corners, mode);
    // The vertices are mirrored.
    TurnRound(corners);
    return corners;
}

// How the material lays its picture on a primitive.
struct PictureLay {
    PictureLay(const GltfFile& file, const Json& primitive) {
        auto number = primitive.find("material");
        if (number == primitive.end()) return;
        const Json surface = GltfFile::SurfaceOf(file.List("materials").at(number->get<size_t>()));
        const Json picture = surface.value("baseColorTexture", Json::object());
        Change = picture.value(Json::json_pointer("/extensions/KHR_texture_transform"), Json::object());
        Set = Change.value("texCoord", picture.value("texCoord", 0));
    }

    int Set = 0;  // of texture coordinates
    Json Change = Json::object();
};

// Empty where the primitive has no such set. glTF counts from the top of a picture.
std::vector<Vector2> ReadSpots(const GltfFile& file, const Json& attributes, int set,
                               const Json& change = Json::object()) {
    auto accessor = attributes.find(fmt::format("TEXCOORD_{}", set));
    if (accessor == attributes.end()) return {};
    auto pair = [&](const char* name, float otherwise) {
        return change.value(name, std::vector<float>{otherwise, otherwise});
    };
    std::vector<float> scale = pair("scale", 1), offset = pair("offset", 0);
    float turn = change.value("rotation", 0.0f), sine = std::sin(turn), cosine = std::cos(turn);
    std::vector<float> numbers = file.Floats(accessor->get<int>(), 2);
    std::vector<Vector2> spots;
    for (size_t i = 0; i < numbers.size(); i += 2) {
        float x = numbers[i] * scale.at(0), y = numbers[i + 1] * scale.at(1);
        spots.push_back({offset.at(0) + cosine * x + sine * y, 1 - (offset.at(1) - sine * x + cosine * y)});
    }
    return spots;
}

void AppendPrimitive(const GltfFile& file, const Json& primitive, MeshData& mesh) {
    const Json& attributes = primitive.at("attributes");
    auto find = [&](const char* name, const auto& append) {
        if (auto found = attributes.find(name); found != attributes.end()) append(found->get<int>());
    };

    size_t before = mesh.Vertices.size();
    std::vector<Vector3> points = file.Points(attributes.at("POSITION").get<int>());
    size_t count = points.size();
    mesh.Vertices.insert(mesh.Vertices.end(), points.begin(), points.end());
    find("NORMAL", [&](int accessor) {
        std::vector<Vector3> normals = file.Points(accessor);
        Append(mesh.Normals, before, count, {}, [&](size_t i) { return normals.at(i); });
    });
    auto appendSpots = [&](std::vector<Vector2>& list, const std::vector<Vector2>& spots) {
        if (!spots.empty()) Append(list, before, count, {}, [&](size_t i) { return spots.at(i); });
    };
    PictureLay lay(file, primitive);
    appendSpots(mesh.Uv, ReadSpots(file, attributes, lay.Set, lay.Change));
    // Without coordinates of its own a lightmap lies as the picture does, but it does not repeat with that.
    int lightmapSet = attributes.contains("TEXCOORD_1") || lay.Change.empty() ? 1 : 0;
    appendSpots(mesh.LightmapUv, ReadSpots(file, attributes, lightmapSet));
    find("COLOR_0", [&](int accessor) {
        int width = file.Width(accessor);
        if (width < 3) throw std::runtime_error(fmt::format("expected colours of 3 or 4 numbers, found {}", width));
        std::vector<float> colors = file.Floats(accessor, width);
        Append(mesh.Colors, before, count, Color32(255, 255, 255), [&](size_t i) {
            const float* color = &colors.at(i * size_t(width));
            return Color32(GltfFile::Seen({color[0], color[1], color[2], width == 4 ? color[3] : 1}));
        });
    });
    find("JOINTS_0", [&](int accessor) {
        std::vector<uint32_t> bones = file.Integers(accessor, 4);
        std::vector<float> weights = file.Floats(attributes.at("WEIGHTS_0").get<int>(), 4);
        Append(mesh.Weights, before, count, {}, [&](size_t i) {
            BoneWeights pull;
            for (size_t j = 0; j < 4; ++j) {
                pull.Bones[j] = uint16_t(bones.at(4 * i + j));
                pull.Weights[j] = weights.at(4 * i + j);
            }
            return pull;
        });
    });

    mesh.SubMeshes.push_back(ReadCorners(file, primitive, before, count));
    // A damaged file may lack a corner of the last triangle. Colliders count on whole ones.
    mesh.SubMeshes.back().resize(mesh.SubMeshes.back().size() / 3 * 3);
}

}  // namespace

bool HasTriangles(const Json& primitive) {
    return ModeOf(primitive) >= Triangles;
}

Ref<Mesh> MakeMesh(const GltfFile& file, int mesh, std::optional<int> skin) {
    const Json& description = file.List("meshes").at(size_t(mesh));
    MeshData data;
    for (const Json& primitive : description.at("primitives")) AppendPrimitive(file, primitive, data);
    auto fill = [&](auto& list, const auto& missing) {
        if (!list.empty()) list.resize(data.Vertices.size(), missing);
    };
    fill(data.Normals, Vector3());
    fill(data.Colors, Color32(255, 255, 255));
    fill(data.Uv, Vector2());
    fill(data.LightmapUv, Vector2());
    fill(data.Weights, BoneWeights());
    if (skin) {
        const Json& bones = file.List("skins").at(size_t(*skin));
        auto matrices = bones.find("inverseBindMatrices");
        if (matrices != bones.end()) data.BindPoses = file.Matrices(matrices->get<int>());
        data.BindPoses.resize(bones.at("joints").size(), glm::mat4(1));
    }
    Ref<Mesh> made = new Mesh(std::move(data));
    made->Name = description.value("name", "");
    return made;
}

}  // namespace engine
