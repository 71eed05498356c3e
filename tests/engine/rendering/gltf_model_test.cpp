#include <gtest/gtest.h>

#include "engine/base/codecs.h"
#include "engine/base/json.h"
#include "engine/rendering/png.h"
#include "engine/rendering/renderer.h"
#include "engine/rendering/texture.h"
#include "tests/support/content.h"
#include "tests/support/log_recorder.h"
#include "tests/support/peak_memory.h"

namespace engine {
namespace {

// Writes the numbers of a glTF file.
class GltfText {
 public:
    Json Content = Json::parse(R"({"asset": {"version": "2.0"}, "accessors": [], "bufferViews": []})");

    template <class T>
    int Add(const char* type, int component, size_t count, const std::vector<T>& numbers) {
        int index = int(Content["accessors"].size());
        size_t length = numbers.size() * sizeof(T);
        Content["bufferViews"].push_back({{"buffer", 0}, {"byteOffset", m_Bytes.size()}, {"byteLength", length}});
        Content["accessors"].push_back(
            {{"bufferView", index}, {"componentType", component}, {"type", type}, {"count", count}});
        m_Bytes.append(reinterpret_cast<const char*>(numbers.data()), length);
        return index;
    }
    std::string Text() {
        Content["buffers"] = {{{"uri", "data:application/octet-stream;base64," + EncodeBase64(m_Bytes)}}};
        return Content.dump();
    }

 private:
    std::string m_Bytes;
};

constexpr int Byte = 5121, Short = 5123, Float = 5126;

// A triangle that hangs on the second of two bones.
GltfText Flag() {
    GltfText gltf;
    Json attributes = {
        {"POSITION", gltf.Add<float>("VEC3", Float, 3, {1, 2, 3, 4, 5, 6, 7, 8, 9})},
        {"TEXCOORD_0", gltf.Add<float>("VEC2", Float, 3, {0, 0.25f, 1, 1, 0, 1})},
        {"JOINTS_0", gltf.Add<uint8_t>("VEC4", Byte, 3, {1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0})},
        {"WEIGHTS_0", gltf.Add<float>("VEC4", Float, 3, {1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0})},
    };
    int corners = gltf.Add<uint16_t>("SCALAR", Short, 3, {2, 1, 0});
    std::vector<float> matrices(32);
    for (size_t i : {0, 5, 10, 15, 16, 21, 26, 31}) matrices[i] = 1;
    matrices[28] = -5;  // the second bone stands at x = 5
    int atRest = gltf.Add<float>("MAT4", Float, 2, matrices);
    gltf.Content.update(Json::parse(R"({
        "scenes": [{"nodes": [0, 2]}],
        "nodes": [{"name": "Pole", "children": [1]}, {"name": "Top", "translation": [5, 1, 0]},
                  {"name": "Cloth", "mesh": 0, "skin": 0}],
        "materials": [{"name": "red", "pbrMetallicRoughness": {"baseColorFactor": [1, 0, 0, 1]}}]
    })"));
    gltf.Content["skins"] = {{{"joints", {0, 1}}, {"inverseBindMatrices", atRest}}};
    gltf.Content["meshes"] = {{{"primitives", {{{"attributes", attributes}, {"indices", corners}, {"material", 0}}}}}};
    return gltf;
}

TEST(GltfModel, BecomesATemplateWithItsBonesAndIsMirrored) {
    App app;
    Bundle& bundle = MakeBundle({{"models/Flag.gltf", Flag().Text()}});
    Ref<SceneObject> flag = bundle.Load<SceneObject>("flag");
    ASSERT_TRUE(flag);
    EXPECT_EQ(flag->Name, "Flag");
    Ref<SceneObject> top = flag->Find("Pole/Top");
    EXPECT_EQ(top->Placement().LocalPosition(), Vector3(-5, 1, 0));

    Ref<SkinnedRenderer> cloth = flag->Find("Cloth")->Get<SkinnedRenderer>();
    EXPECT_EQ(cloth->Bones, (std::vector<Ref<Transform>>{&flag->Find("Pole")->Placement(), &top->Placement()}));
    EXPECT_EQ(cloth->SharedMaterial()->GetColor("_Color"), Color::Red);
    const Mesh& mesh = *cloth->Mesh;
    EXPECT_EQ(mesh.Vertices, (std::vector<Vector3>{{-1, 2, 3}, {-4, 5, 6}, {-7, 8, 9}}));
    EXPECT_EQ(mesh.Uv[0], Vector2(0, 0.75f));
    EXPECT_EQ(mesh.SubMeshes, (std::vector<std::vector<uint32_t>>{{2, 0, 1}}));
    EXPECT_EQ(mesh.Weights[2].Bones[0], 1);
    EXPECT_EQ(TransformPoint(mesh.BindPoses[1], {-5, 0, 0}), Vector3());

    EXPECT_EQ(bundle.Load<Mesh>("flag")->Vertices, mesh.Vertices);
}

TEST(GltfModel, TakesItsPictureFromItsDataOrFromAFileBesideIt) {
    const std::vector<Color32> green{{0, 255, 0}};
    const std::vector<uint8_t> png = EncodePng(1, 1, green);
    const std::string bytes(png.begin(), png.end());
    GltfText flag = Flag();
    flag.Content["materials"][0]["pbrMetallicRoughness"]["baseColorTexture"] = {{"index", 0}};
    flag.Content["textures"] = {{{"source", 0}}};
    const Json images[] = {{{"bufferView", flag.Add("SCALAR", Byte, png.size(), png)}},
                           {{"uri", "data:image/png;base64," + EncodeBase64(bytes)}},
                           {{"uri", "red%20%E5%B8%83.png"}}};
    for (const Json& image : images) {
        App app;
        flag.Content["images"] = Json::array({image});
        auto model = MakeBundle({{"a/Flag.gltf", flag.Text()}, {"a/red 布.png", bytes}}).Load<SceneObject>("Flag");
        EXPECT_EQ(model->Find("Cloth")->Get<Renderer>()->SharedMaterial()->GetTexture("_MainTex")->Pixels(), green)
            << image.dump();
    }
}

TEST(GltfModel, ClothesLieOnTheModelItselfWhereverTheFileHasThem) {
    for (bool hasBadge : {false, true}) {
        App app;
        GltfText flag = Flag();
        flag.Content["scenes"] = {{{"nodes", {0}}}};
        flag.Content["nodes"][0]["children"] = {2, 1};
        // Modelling programs let clothes be called like a bone.
        flag.Content["nodes"][2]["name"] = "Top";
        if (hasBadge) flag.Content["nodes"][2]["children"] = {3};
        flag.Content["nodes"].push_back({{"name", "Badge"}});
        Ref<SceneObject> model = MakeBundle({{"Flag.gltf", flag.Text()}}).Load<SceneObject>("Flag");
        ASSERT_TRUE(model->Find("Top"));
        Ref<SkinnedRenderer> cloth = model->Find("Top")->Get<SkinnedRenderer>();
        ASSERT_TRUE(cloth);
        EXPECT_EQ(cloth->Bones[1], &model->Find("Pole/Top")->Placement());
        // What hangs on the clothes moves with the bones above them, as the clips say.
        EXPECT_EQ(bool(model->Find("Pole/Top/Badge")), hasBadge);
    }
}

TEST(GltfModel, LinkedCopiesShareTheirMesh) {
    App app;
    GltfText flag = Flag();
    flag.Content["scenes"][0]["nodes"] = {0, 2, 3, 4};
    flag.Content["nodes"].push_back({{"name", "Copy"}, {"mesh", 0}, {"skin", 0}});
    flag.Content["nodes"].push_back({{"name", "Stiff"}, {"mesh", 0}});
    Ref<SceneObject> model = MakeBundle({{"Flag.gltf", flag.Text()}}).Load<SceneObject>("Flag");
    Ref<Mesh> mesh = model->Find("Cloth")->Get<SkinnedRenderer>()->Mesh;
    EXPECT_EQ(model->Find("Copy")->Get<SkinnedRenderer>()->Mesh, mesh);
    EXPECT_NE(model->Find("Stiff")->Get<MeshRenderer>()->Mesh, mesh);
}

// The triangle of the flag on two nodes, without its bones.
GltfText TwoFlags() {
    GltfText flags = Flag();
    flags.Content["scenes"][0]["nodes"] = {0, 1};
    flags.Content["nodes"] = {{{"mesh", 0}, {"translation", {0, 1, 0}}}, {{"mesh", 0}, {"scale", {-1, 2, 1}}}};
    return flags;
}

TEST(GltfModel, ItsMeshIsAllThatItShowsInItsPlace) {
    App app;
    Ref<Mesh> mesh = MakeBundle({{"Flags.gltf", TwoFlags().Text()}}).Load<Mesh>("Flags");
    ASSERT_TRUE(mesh);
    EXPECT_EQ(mesh->Vertices,
              (std::vector<Vector3>{{-1, 3, 3}, {-4, 6, 6}, {-7, 9, 9}, {1, 4, 3}, {4, 10, 6}, {7, 16, 9}}));
    // The mirrored one would face the other way.
    EXPECT_EQ(mesh->SubMeshes, (std::vector<std::vector<uint32_t>>{{2, 0, 1}, {5, 4, 3}}));
}

TEST(GltfModel, TheMeshOfAFigureStandsWhereItsBonesHoldIt) {
    App app;
    GltfText flag = Flag();
    flag.Content["nodes"][0]["scale"] = {0.5f, 0.5f, 0.5f};
    Ref<Mesh> mesh = MakeBundle({{"Flag.gltf", flag.Text()}}).Load<Mesh>("Flag");
    EXPECT_EQ(mesh->Vertices[0], Vector3(-0.5f, 1, 1.5f));
    // Held by the same bones it is the same.
    EXPECT_EQ(TransformPoint(mesh->BindPoses[0], mesh->Vertices[0]), Vector3(-1, 2, 3));
}

TEST(GltfModel, TheMeshOfAFigureIsAsLargeAndUprightAsTheFigure) {
    const Json none = Json::object(), large = {{"scale", {100, 100, 100}}},
               lying = {{"rotation", {-0.70710678f, 0, 0, 0.70710678f}}},
               leaning = {{"rotation", {0, 0, 0.1736482f, 0.9848078f}}},
               bowing = {{"rotation", {0, 0, 0.5f, 0.8660254f}}};
    const struct {
        Json frame, pole, top;
        Vector3 vertex;
    } cases[] = {{none, large, none, {-100, 200, 300}},
                 {none, lying, none, {-1, 3, -2}},
                 {none, leaning, none, {-0.25566f, 2.22140f, 3}},
                 // Saved in a pose.
                 {none, leaning, leaning, {-1, 2, 3}},
                 {none, bowing, leaning, {-1, 2, 3}},
                 {lying, bowing, leaning, {-1, 3, -2}},
                 {large, bowing, leaning, {-100, 200, 300}}};
    for (const auto& [frame, pole, top, vertex] : cases) {
        App app;
        GltfText flag = Flag();
        Json& nodes = flag.Content["nodes"];
        nodes[0].update(pole);
        nodes[1].update(top);
        nodes.push_back({{"children", {0}}});
        nodes.back().update(frame);
        flag.Content["scenes"][0]["nodes"] = {2, 3};
        Ref<SceneObject> model = MakeBundle({{"Flag.gltf", flag.Text()}}).Load<SceneObject>("Flag");
        auto cloth = model->Find("Cloth")->Get<SkinnedRenderer>();
        EXPECT_LT(Distance(cloth->Mesh->Vertices[0], vertex), 1e-3f) << nodes.dump();
        EXPECT_LT(Distance(TransformPoint(cloth->Mesh->BindPoses[0], cloth->Mesh->Vertices[0]), {-1, 2, 3}), 1e-5f);
    }
}

TEST(GltfModel, ShowsColoursAsBrightAsTheyWereMixed) {
    constexpr float grey = 0.2158605f;  // the light of #808080
    const std::pair<Json, Color32> cases[] = {
        {{{"pbrMetallicRoughness", {{"baseColorFactor", {grey, 1, 0, 0.5f}}}}}, {128, 255, 0, 128}},
        {{{"pbrMetallicRoughness", {{"baseColorFactor", {0, 0, 0, 1}}}}, {"emissiveFactor", {1, grey, 0}}},
         {255, 128, 0}},
        {{{"pbrMetallicRoughness", {{"baseColorFactor", {0.8f, 0.8f, 0.8f, 1}}}}, {"emissiveFactor", {1, grey, 0}}},
         {255, 128, 0}},
        {{{"extensions", {{"KHR_materials_pbrSpecularGlossiness", {{"diffuseFactor", {grey, 1, 0, 0.5f}}}}}}},
         {128, 255, 0, 128}},
    };
    for (const auto& [material, color] : cases) {
        App app;
        GltfText flag = Flag();
        flag.Content["materials"] = {material};
        flag.Content["meshes"][0]["primitives"][0]["attributes"]["COLOR_0"] =
            flag.Add<float>("VEC3", Float, 3, {grey, 1, 0, grey, 1, 0, grey, 1, 0});
        Ref<SceneObject> model = MakeBundle({{"Flag.gltf", flag.Text()}}).Load<SceneObject>("Flag");
        auto cloth = model->Find("Cloth")->Get<SkinnedRenderer>();
        EXPECT_EQ(Color32(cloth->SharedMaterial()->GetColor("_Color")), color);
        EXPECT_EQ(cloth->Mesh->Colors[0], Color32(128, 255, 0));
    }
}

TEST(GltfModel, LaysItsPictureAsTheMaterialSays) {
    const struct {
        Json change;
        Vector2 spot;  // of the first vertex, which lies at (0.5, 0.25) from the upper left
    } cases[] = {
        {Json::object(), {0.5f, 0.75f}},
        {{{"scale", {10, 10}}, {"offset", {0, -9}}}, {5, 7.5f}},
        {{{"scale", {2, 4}}, {"rotation", 1.5707963f}}, {1, 2}},
        {{{"texCoord", 1}}, {3, -3}},
    };
    const Json::json_pointer pictures[] = {
        Json::json_pointer("/pbrMetallicRoughness/baseColorTexture"),
        Json::json_pointer("/extensions/KHR_materials_pbrSpecularGlossiness/diffuseTexture")};
    for (size_t i = 0; i < 2 * std::size(cases); ++i) {
        const auto& [change, spot] = cases[i / 2];
        App app;
        GltfText flag = Flag();
        Json& attributes = flag.Content["meshes"][0]["primitives"][0]["attributes"];
        attributes["TEXCOORD_0"] = flag.Add<float>("VEC2", Float, 3, {0.5f, 0.25f, 0, 0, 0, 0});
        attributes["TEXCOORD_1"] = flag.Add<float>("VEC2", Float, 3, {3, 4, 0, 0, 0, 0});
        flag.Content["images"] = {{{"uri", "tile.png"}}};
        flag.Content["textures"] = {{{"source", 0}}};
        flag.Content["materials"][0][pictures[i % 2]] = {{"index", 0},
                                                         {"extensions", {{"KHR_texture_transform", change}}}};
        const std::vector<uint8_t> png = EncodePng(1, 1, {{Color32()}});
        Bundle& bundle = MakeBundle({{"Flag.gltf", flag.Text()}, {"tile.png", std::string(png.begin(), png.end())}});
        Ref<Mesh> mesh = bundle.Load<Mesh>("Flag");
        EXPECT_LT(Distance(mesh->Uv[0], spot), 1e-5f) << change.dump();
        EXPECT_EQ(mesh->LightmapUv[0], Vector2(3, -3));
    }
}

TEST(GltfModel, TakesStripsAndFansButNeitherPointsNorLines) {
    const std::pair<int, std::vector<uint32_t>> cases[] = {
        {1, {}}, {4, {0, 2, 1}}, {5, {0, 2, 1, 2, 3, 1}}, {6, {0, 2, 1, 0, 3, 2}}};
    for (const auto& [mode, corners] : cases) {
        App app;
        GltfText flag = Flag();
        Json& primitive = flag.Content["meshes"][0]["primitives"][0];
        primitive = {{"mode", mode},
                     {"attributes", {{"POSITION", flag.Add<float>("VEC3", Float, 4, std::vector<float>(12))}}}};
        if (mode == 4) primitive["indices"] = flag.Add<uint16_t>("SCALAR", Short, 3, {0, 1, 2});
        Ref<Mesh> mesh = MakeBundle({{"Flag.gltf", flag.Text()}}).Load<Mesh>("Flag");
        EXPECT_EQ(mesh->SubMeshes, std::vector<std::vector<uint32_t>>(1, corners)) << mode;
    }
}

TEST(GltfModel, TheLogNamesWhatAPackedOneNeeds) {
    App app;
    LogRecorder log;
    GltfText flag = Flag();
    flag.Content["extensionsRequired"] = {"KHR_texture_transform", "KHR_draco_mesh_compression"};
    EXPECT_FALSE(MakeBundle({{"Flag.gltf", flag.Text()}}).Load<SceneObject>("Flag"));
    ASSERT_FALSE(log.Texts.empty());
    EXPECT_EQ(log.Texts[0],
              "Flag.gltf: The model needs KHR_draco_mesh_compression, which the client lacks: save it without");
}

TEST(GltfModel, ShowsWhatItCanAndTheLogNamesTheRest) {
    const Json webp = {{"extensions", {{"EXT_texture_webp", {{"source", 0}}}}}};
    const std::string bytes = "RIFF????WEBPVP8 ", unread = " cannot be read: expected PNG or JPEG, found WebP";
    const struct {
        const char* place;
        Json value;
        std::vector<std::string> log;
    } cases[] = {
        {"/textures/0", Json::object(), {"Flag.gltf: the client does not show its textures without a picture"}},
        {"/textures/0", webp, {"Picture \"a.webp\"" + unread}},
        {"/images/0",
         {{"name", "a"}, {"uri", "data:image/webp;base64," + EncodeBase64(bytes)}},
         {"Picture \"a\"" + unread}},
        {"/nodes/2/extensions/EXT_mesh_gpu_instancing",
         Json::object(),
         {"Flag.gltf: the client does not show its copies by EXT_mesh_gpu_instancing"}},
    };
    for (const auto& [place, value, log] : cases) {
        App app;
        LogRecorder recorder;
        GltfText flag = Flag();
        flag.Content["extensionsRequired"] = {"EXT_texture_webp", "EXT_mesh_gpu_instancing"};
        flag.Content["images"] = {{{"uri", "a.webp"}}};
        flag.Content["textures"] = {{{"source", 0}}};
        if (*place != '/' || place[1] != 'n')
            flag.Content["materials"][0]["pbrMetallicRoughness"]["baseColorTexture"] = {{"index", 0}};
        flag.Content[Json::json_pointer(place)] = value;
        auto model = MakeBundle({{"Flag.gltf", flag.Text()}, {"a.webp", bytes}}).Load<SceneObject>("Flag");
        ASSERT_TRUE(model) << place;
        EXPECT_EQ(model->Find("Cloth")->Get<Renderer>()->SharedMaterial()->GetColor("_Color"), Color::Red);
        EXPECT_EQ(recorder.Texts, log) << place;
    }
}

TEST(GltfModel, WithoutScenesShowsAllThatItHas) {
    App app;
    GltfText flag = Flag();
    flag.Content.erase("scenes");
    Ref<SceneObject> model = MakeBundle({{"Flag.gltf", flag.Text()}}).Load<SceneObject>("Flag");
    ASSERT_TRUE(model);
    EXPECT_TRUE(model->Find("Pole/Top") && model->Find("Cloth"));
    EXPECT_EQ(model->Placement().ChildCount(), 2);
}

TEST(GltfModel, SomeOfItsCornersMayStandElsewhereInTheFile) {
    for (bool hasOthers : {true, false}) {
        App app;
        GltfText flag = Flag();
        auto viewOf = [&](int accessor) { return flag.Content["accessors"][size_t(accessor)]["bufferView"]; };
        int numbers = flag.Add<uint16_t>("SCALAR", Short, 1, {2}),
            points = flag.Add<float>("VEC3", Float, 1, {7, 7, 7});
        Json& corners = flag.Content["accessors"][0];
        if (!hasOthers) corners.erase("bufferView");
        corners["sparse"] = {{"count", 1},
                             {"indices", {{"bufferView", viewOf(numbers)}, {"componentType", Short}}},
                             {"values", {{"bufferView", viewOf(points)}}}};
        Ref<Mesh> mesh = MakeBundle({{"Flag.gltf", flag.Text()}}).Load<Mesh>("Flag");
        ASSERT_TRUE(mesh);
        EXPECT_EQ(mesh->Vertices[0], hasOthers ? Vector3(-1, 2, 3) : Vector3());
        EXPECT_EQ(mesh->Vertices[2], Vector3(-7, 7, 7));
    }
}

TEST(GltfModel, TheLogTellsThatAFileIsEmpty) {
    App app;
    LogRecorder log;
    EXPECT_FALSE(MakeBundle({{"Flag.glb", ""}}).Load<SceneObject>("Flag"));
    EXPECT_EQ(log.Texts, std::vector<std::string>{"Flag.glb: expected a glTF file, found an empty one"});
}

TEST(GltfModel, IsMissingWhenItsNumbersLeadAstray) {
    const std::pair<const char*, Json> cases[] = {
        {"/accessors/0/count", 4},
        {"/accessors/4/count", 1000000000},
        {"/bufferViews/0/byteOffset", 100000},
        {"/bufferViews/1/buffer", 7},
        {"/accessors/0/type", "VEC2"},
        {"/skins/0/joints/1", 9},
        {"/nodes/1/children", {0}},
        {"/asset/version", "1.0"},
        {"/meshes/0/primitives/0/attributes/COLOR_0", 1},
        {"/accessors/0", {{"type", "VEC3"}, {"componentType", Float}, {"count", 200000000}, {"sparse", {}}}},
        {"/accessors/0/sparse",
         {{"count", 1},
          {"indices", {{"bufferView", 0}, {"byteOffset", 2}, {"componentType", Short}}},
          {"values", {{"bufferView", 0}}}}},
    };
    long before = PeakKilobytes();
    for (const auto& [place, value] : cases) {
        App app;
        GltfText flag = Flag();
        flag.Content[Json::json_pointer(place)] = value;
        EXPECT_FALSE(MakeBundle({{"Flag.gltf", flag.Text()}}).Load<SceneObject>("Flag")) << place;
    }
    EXPECT_LT(PeakKilobytes() - before, 1'000'000) << "for numbers that are not there";
}

TEST(GltfModel, ItsNodesMayBePlacedByAMatrixOfAnySize) {
    for (float size : {2.0f, 0.001f, -0.001f}) {
        App app;
        GltfText flag = Flag();
        flag.Content["nodes"][1].erase("translation");
        flag.Content["nodes"][1]["matrix"] = {0, size, 0, 0, -size, 0, 0, 0, 0, 0, size, 0, 5, 1, 0, 1};
        Ref<SceneObject> model = MakeBundle({{"Flag.gltf", flag.Text()}}).Load<SceneObject>("Flag");
        const Transform& top = model->Find("Pole/Top")->Placement();
        EXPECT_EQ(top.LocalPosition(), Vector3(-5, 1, 0));
        EXPECT_LT(Distance(TransformPoint(top.ToWorldMatrix(), {1 / size, 0, 0}), Vector3(-5, 0, 0)), 1e-4f) << size;
    }
}

TEST(GltfModel, AMatrixMayMakeANodeFlat) {
    for (const Vector3& size : {Vector3(0, 2, 3), Vector3(2, 0, 3), Vector3(2, 3, 0)}) {
        App app;
        GltfText flag = Flag();
        flag.Content["nodes"][1] = {{"matrix", {0, size.x, 0, 0, -size.y, 0, 0, 0, 0, 0, size.z, 0, 0, 0, 0, 1}}};
        Ref<SceneObject> model = MakeBundle({{"Flag.gltf", flag.Text()}}).Load<SceneObject>("Flag");
        const glm::mat4& placement = model->Find("Pole")->Placement().Child(0)->ToWorldMatrix();
        EXPECT_EQ(TransformPoint(placement, {1, 1, 1}), Vector3(size.y, -size.x, size.z));
    }
}

TEST(GltfModel, IsThereThoughAMeshThatItDoesNotShowIsDamaged) {
    App app;
    GltfText flag = Flag();
    flag.Content["meshes"].push_back({{"name", "Unused"}});
    EXPECT_TRUE(MakeBundle({{"Flag.gltf", flag.Text()}}).Load<SceneObject>("Flag"));
}

TEST(GltfModel, LeavesOutATriangleThatLacksACorner) {
    App app;
    GltfText flag = Flag();
    flag.Content["meshes"][0]["primitives"][0]["indices"] = flag.Add<uint16_t>("SCALAR", Short, 5, {2, 1, 0, 1, 2});
    EXPECT_EQ(MakeBundle({{"Flag.gltf", flag.Text()}}).Load<Mesh>("Flag")->SubMeshes[0].size(), 3u);
}

TEST(GltfModel, IsMissingWhenItsNodesAreNestedWithoutMeasure) {
    App app;
    GltfText chain;
    chain.Content["scenes"] = {{{"nodes", {0}}}};
    for (int node = 1; node < 30000; ++node) chain.Content["nodes"].push_back({{"children", {node}}});
    chain.Content["nodes"].push_back(Json::object());
    Bundle& bundle = MakeBundle({{"Chain.gltf", chain.Text()}});
    EXPECT_FALSE(bundle.Load<SceneObject>("Chain"));
    // Each path that a clip knows has the names of all nodes above.
    EXPECT_FALSE(bundle.Load<AssetGroup>("Chain"));
}

}  // namespace
}  // namespace engine
