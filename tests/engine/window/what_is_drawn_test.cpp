#include "engine/animation/state_machine.h"
#include "engine/cameras/screen_effects.h"
#include "engine/particles/particle_system.h"
#include "engine/rendering/blob_shadow.h"
#include "engine/rendering/light.h"
#include "engine/rendering/png.h"
#include "engine/rendering/quality.h"
#include "engine/rendering/render_settings.h"
#include "engine/widgets/label.h"
#include "engine/widgets/picture.h"
#include "engine/window/gpu.h"
#include "tests/engine/window/whole_picture.h"
#include "tests/support/figures.h"

namespace engine {
namespace {

constexpr Color32 InRed(255, 0, 0), InGreen(0, 255, 0), InBlue(0, 0, 255), InWhite(255, 255, 255), InBlack(0, 0, 0);

// Drivers round in their own ways.
testing::AssertionResult Shows(Color32 found, Color32 expected) {
    if (std::abs(found.r - expected.r) < 4 && std::abs(found.g - expected.g) < 4 &&
        std::abs(found.b - expected.b) < 4) {
        return testing::AssertionSuccess();
    }
    return testing::AssertionFailure() << int(found.r) << ", " << int(found.g) << ", " << int(found.b);
}

// The main camera stands at the origin and looks along z.
class WhatIsDrawn : public WholePicture {
 protected:
    // The square faces the camera.
    static Ref<MeshRenderer> AddSquare(const Ref<Material>& material, const Vector3& place, float side,
                                       const Ref<Transform>& parent = nullptr) {
        Ref<MeshRenderer> renderer = SceneObject::Create("square", parent)->Add<MeshRenderer>();
        renderer->Placement().SetLocalPosition(place);
        renderer->Placement().SetLocalScale(Vector3::One * side);
        renderer->Mesh = new Mesh;
        renderer->Mesh->Vertices = {{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}};
        renderer->Mesh->Uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
        renderer->Mesh->SubMeshes = {{0, 1, 2, 0, 2, 3}};
        renderer->SetMaterial(material);
        return renderer;
    }
    static Ref<Material> MaterialOf(const std::string& shader, const ShaderProperties& properties = {}) {
        Ref<Material> material = new Material(Shader::Find(shader));
        for (const auto& [name, value] : properties) material->SetProperty(name, value);
        return material;
    }
    // One colour on the left, another on the right.
    static TextureSlot Halves(Color32 left, Color32 right, Vector2 offset = {}) {
        std::vector<Color32> row(32, right);
        std::fill_n(row.begin(), 16, left);
        Ref<Texture> texture = new Texture(32, 1);
        texture->SetPixels(row);
        return {texture, offset};
    }
    static void LightUp(float surroundings, float sun, const Vector3& angles) {
        RenderSettings& settings = Single<RenderSettings>();
        settings.AmbientSky = settings.AmbientEquator = settings.AmbientGround =
            Color(surroundings, surroundings, surroundings);
        Ref<Light> light = SceneObject::Create("sun")->Add<Light>();
        light->Color = Color(sun, sun, sun);
        light->Placement().SetEulerAngles(angles);
    }
    Ref<Panel> AddPanel(int depth) {
        Ref<Panel> panel = SceneObject::Create("panel", &m_Root->Placement())->Add<Panel>();
        panel->SetDepth(depth);
        return panel;
    }
    void AddPlate(const Ref<Panel>& panel, Color32 color, Vector2 place, int width, int height) {
        AddWidget<engine::Picture>(&panel->Placement(), place, width, height)->SetTexture(Halves(color, color).Texture);
    }

    const GpuTraffic& m_Traffic = Single<GpuTraffic>();
};

TEST_F(WhatIsDrawn, AFigureInTwoPosesOfAClip) {
    LightUp(0.5f, 0.6f, {40, 20, 0});
    m_Camera->BackgroundColor = Color::Green;
    Ref<SceneObject> figure = Instantiate(SampleFigure("Swordsman"), {0, -1, 2.5f}, Quaternion::Euler(0, 90, 0));
    const Vector3 head(0, 0.62f, 2.5f), headOnTheGround(-1.2f, -0.84f, 2.5f);
    figure->Get<StateMachine>()->Play("death");
    Draw();
    EXPECT_NE(At(head), InGreen);
    EXPECT_EQ(At(headOnTheGround), InGreen);
    m_App.Step(40);
    Draw();
    EXPECT_EQ(At(head), InGreen);
    EXPECT_NE(At(headOnTheGround), InGreen);
}

TEST_F(WhatIsDrawn, ACornerThatNoBonePullsStaysWithItsFigure) {
    Ref<MeshRenderer> square = AddSquare(MaterialOf("Engine/Surface"), {0, 0, 10}, 8);
    Ref<SkinnedRenderer> figure = square->Host().Add<SkinnedRenderer>();
    figure->SetMaterial(square->SharedMaterial());
    figure->Bones.assign(3, &figure->Placement());
    Ref<Mesh> mesh = figure->Mesh = std::exchange(square->Mesh, nullptr);
    mesh->BindPoses.assign(3, glm::mat4(1));
    mesh->Weights.assign(4, {{0, 1, 2}, {0.4f, 0.3f, 0.3f}});
    mesh->Weights[2] = {};
    Draw();
    EXPECT_EQ(At({3, 3, 10}), InWhite);
}

TEST_F(WhatIsDrawn, CostsOnlyTheBonesOfWhatIsSeen) {
    Ref<MeshRenderer> wall = AddSquare(MaterialOf("Engine/Surface"), {5, 0, 20}, 5);
    Ref<SceneObject> figure = Instantiate(SampleFigure("Swordsman"), {0, -1, -20}, {});
    Draw();
    Draw();
    EXPECT_EQ(std::tuple(m_Traffic.Draws, m_Traffic.Shapes, m_Traffic.Bones), std::tuple(1u, 0u, 0u))
        << "behind the camera";
    figure->Placement().SetPosition({0, -1, 3});
    Draw();
    Draw();
    EXPECT_EQ(std::tuple(m_Traffic.Draws, m_Traffic.Shapes, m_Traffic.Pictures), std::tuple(5u, 0u, 0u));
    EXPECT_GT(m_Traffic.Bones, 0u);
    EXPECT_LT(m_Traffic.Bones, 2000u);

    for (Vector3& vertex : wall->Mesh->Vertices) vertex.x -= 3;
    wall->Mesh->Upload();
    Draw();
    EXPECT_EQ(At({-10, 0, 20}), InWhite) << "a mesh that was written anew";
}

TEST_F(WhatIsDrawn, ANewLetterHandsOverOnlyItsOwnRectangle) {
    Ref<Label> label = AddWidget<Label>(&AddPanel(0)->Placement(), {}, 200, 40);
    label->SetFontSize(40);
    label->SetText("二");
    Draw();
    label->SetText("田");
    Draw();
    EXPECT_GT(m_Traffic.Pictures, 0u);
    EXPECT_LE(m_Traffic.Pictures, 40 * 40 * sizeof(Color32));
    EXPECT_GT(std::count(m_Pixels.begin(), m_Pixels.end(), InWhite), 100);
}

TEST_F(WhatIsDrawn, APictureInSeveralFilesIsHandedOverOnceUntilOneIsWritten) {
    Ref<Texture> textures[3];
    for (int i = 0; i < 3; ++i) {
        textures[i] = new Texture("red", EncodePng(1, 1, {{255, 0, 0}}));
        AddSquare(MaterialOf("Engine/Surface", {{"_MainTex", TextureSlot{textures[i]}}}), {float(4 * i - 4), 0, 10}, 2);
    }
    Draw();
    EXPECT_EQ(m_Traffic.Pictures, sizeof(Color32));

    DestroyNow(textures[0]);
    textures[1]->SetPixels({{0, 255, 0}});
    textures[1]->Upload();
    Draw();
    EXPECT_EQ(At({0, 0, 10}), InGreen);
    EXPECT_EQ(At({4, 0, 10}), InRed);
    EXPECT_EQ(m_Traffic.Pictures, sizeof(Color32)) << "only what was written";
}

TEST_F(WhatIsDrawn, AdditiveParticlesBrightenInOneDrawAndLeaveNoBox) {
    constexpr int side = 32;
    std::vector<Color32> glow;
    for (int i = 0; i < side * side; ++i) {
        float way = Vector2(float(i % side) - 15.5f, float(i / side) - 15.5f).Length() / 16;
        glow.push_back(Color(2 - 2 * way, 2 - 2 * way, 0));
    }
    Ref<Texture> texture = new Texture(side, side);
    texture->SetPixels(glow);
    Ref<ParticleSystem> system = SceneObject::Create("sparks")->Add<ParticleSystem>();
    system->Placement().SetPosition({0, 0, 10});
    // The particles face the camera however their object is turned.
    system->Placement().SetEulerAngles({80, 0, 0});
    system->SetMaterial(MaterialOf("Engine/Additive", {{"_MainTex", TextureSlot{texture, {}}}}));
    system->Stop();
    const Particle particles[] = {
        {{-4, 0}, {}, 1, 1, 6, Color::Red}, {{4, 0}, {}, 1, 1, 6, Color::Red}, {{4, 0}, {}, 1, 1, 6, {0, 1, 0, 0.5f}}};
    system->SetParticles(particles);
    Draw();
    EXPECT_TRUE(Shows(At({-4, 1, 10}), {255, 0, 255}));
    EXPECT_TRUE(Shows(At({4, 0, 10}), {255, 128, 255})) << "two above each other";
    EXPECT_TRUE(Shows(At({-6.8f, 2.8f, 10}), InBlue)) << "the black corner of the picture";
    EXPECT_EQ(m_Traffic.Draws, 1u);
}

TEST_F(WhatIsDrawn, ASectorOf90Degrees) {
    AddSquare(MaterialOf("Engine/Sector", {{"_Angle", 90.0f}}), {0, 0, 10}, 10);
    Draw();
    for (float degrees : {0.0f, 40.0f, -40.0f, 50.0f, -50.0f, 180.0f}) {
        Vector3 point = Quaternion::Euler(0, 0, degrees) * Vector3(0, 4, 10);
        EXPECT_EQ(At(point), std::abs(degrees) < 45 ? InWhite : InBlue) << degrees;
    }
    EXPECT_EQ(At({3.8f, 4.6f, 10}), InBlue) << "beyond its reach";
}

TEST_F(WhatIsDrawn, AnEffectClippedByAListAndCoveredByADialog) {
    m_Root->Placement().SetPosition({7, 3, 0});
    Ref<Panel> list = AddPanel(10);
    AddPlate(list, InWhite, {}, 200, 100);
    AddPlate(AddPanel(30), InGreen, {80, 0}, 100, 160);
    Ref<Material> material = MaterialOf(
        "Engine/Particle",
        {{"_TintColor", Vector4(1, 0, 0, 1)}, {"_Area", Vector4(-1, -0.5f, 1, 0.5f)}, {"_bClipState", 0.0f}});
    AddSquare(material, {0, 60}, 140, &list->Placement())->SortingOrder = 20;
    Draw();
    EXPECT_EQ(At(0, 30), InRed) << "over the list";
    EXPECT_EQ(At(0, -30), InWhite);
    EXPECT_EQ(At(0, 70), InBlue) << "beyond the list";
    EXPECT_EQ(At(50, 30), InGreen) << "below the dialog";

    material->SetFloat("_bClipState", 1.5f);
    material->SetVector("_AreaClip", {7, -100, 100, 100});
    Draw();
    EXPECT_EQ(At(10, 70), InRed);
    EXPECT_EQ(At(-10, 70), InBlue) << "beside the rectangle of the world";
}

TEST_F(WhatIsDrawn, ASolidEffectAmongThePanels) {
    Ref<Panel> below = AddPanel(10);
    AddPlate(below, InWhite, {}, 200, 100);
    AddPlate(AddPanel(30), InGreen, {50, 0}, 100, 100);
    AddSquare(MaterialOf("Engine/Cutout", {{"_Color", Vector4(1, 0, 0, 1)}}), {}, 80, &below->Placement())
        ->SortingOrder = 20;
    Draw();
    EXPECT_EQ(std::tuple(At(-60, 0), At(-20, 0), At(20, 0)), std::tuple(InWhite, InRed, InGreen));
}

TEST_F(WhatIsDrawn, ALineWithItsWidthsAndColours) {
    Ref<LineRenderer> line = SceneObject::Create("line")->Add<LineRenderer>();
    line->SetMaterial(MaterialOf("Engine/Particle"));
    line->Points = {{-8, 0, 10}, {0, 0, 10}, {8, 0, 10}};
    line->EndWidth = 4;
    line->StartColor = Color::Red;
    line->EndColor = Color::Green;
    Draw();
    EXPECT_TRUE(Shows(At({0, 0, 10}), {128, 128, 0}));
    EXPECT_GT(At({7, 1.5f, 10}).g, 200) << "its wide end";
    EXPECT_EQ(At({-7, 1.5f, 10}), InBlue) << "beside its narrow end";

    line->Points.resize(1);
    Draw();
    EXPECT_EQ(m_Traffic.Draws, 0u);
}

TEST_F(WhatIsDrawn, ShadowsAsTheQualitySays) {
    LightUp(0.4f, 0.6f / std::sin(45 * DegreesToRadians), {45, 90, 0});
    m_Camera->Placement().SetPosition({0, 4, 0});
    m_Camera->Placement().SetEulerAngles({45, 0, 0});
    Ref<MeshRenderer> ground = AddSquare(MaterialOf("Engine/Surface"), {0, 0, 4}, 30);
    ground->Placement().SetEulerAngles({90, 0, 0});
    ground->Mesh->Normals.assign(4, Vector3::Back);
    Ref<SceneObject> figure = Instantiate(SampleFigure("Rock"), {0, 0, 4}, Quaternion::Euler(0, 130, 0));
    const Vector3 shaded(1.5f, 0, 4), atItsFeet(0, 0, 3.3f);
    Draw();
    EXPECT_TRUE(Shows(At(shaded), {102, 102, 102}));
    EXPECT_TRUE(Shows(At({-2, 0, 4}), InWhite)) << "the ground does not shade itself";

    Single<Quality>().Shadows = ShadowQuality::Off;
    figure->Add<BlobShadow>()->Girth = 2.5f;
    Draw();
    EXPECT_TRUE(Shows(At(shaded), InWhite));
    EXPECT_LT(At(atItsFeet).r, 200) << "the blob";
    figure->Placement().SetPosition({0, 3, 4});
    figure->Get<BlobShadow>()->Height = 3;
    Draw();
    EXPECT_LT(At(atItsFeet).r, 200) << "under a flyer";

    RenderSettings& settings = Single<RenderSettings>();
    settings.Fog = true;
    settings.FogMode = FogMode::Linear;
    settings.FogEnd = 1;
    settings.FogColor = Color::White;
    Draw();
    EXPECT_TRUE(Shows(At(atItsFeet), InWhite)) << "the blob in thick fog";
}

TEST_F(WhatIsDrawn, ScreenEffectsChangeTheSceneButNotThePanels) {
    Ref<MeshRenderer> square =
        AddSquare(MaterialOf("Engine/Surface", {{"_Color", Vector4(1, 0, 0, 1)}}), {0, 0, 10}, 5);
    AddPlate(AddPanel(0), InGreen, {150, 0}, 40, 40);
    SceneObject& camera = m_Camera->Host();
    Ref<GreyScale> grey = camera.Add<GreyScale>();
    Draw();
    EXPECT_TRUE(Shows(At(0, 0), {76, 76, 76}));
    EXPECT_EQ(At(150, 0), InGreen);
    grey->SetEnabled(false);

    Ref<MotionBlur> blur = camera.Add<MotionBlur>();
    Draw();
    EXPECT_EQ(At(0, 0), InRed) << "nothing is left over in the first blurred frame";
    square->SetEnabled(false);
    Draw();
    EXPECT_TRUE(Shows(At(0, 0), {204, 0, 51}));
    blur->SetEnabled(false);

    // The square ends 43 pixels from the middle.
    square->SetEnabled(true);
    m_Camera->BackgroundColor = Color::Grey;
    Ref<Bloom> bloom = camera.Add<Bloom>();
    Draw();
    EXPECT_GT(At(46, 0).r, 135) << "bloom beside it";
    bloom->SetEnabled(false);
    camera.Add<Sharpening>();
    Draw();
    EXPECT_LT(At(43, 0).r, 120) << "the sharpened edge";
    EXPECT_TRUE(Shows(At(46, 0), {128, 128, 128}));
}

TEST_F(WhatIsDrawn, WhatThePropertiesOfASurfaceSay) {
    const TextureSlot redGreen = Halves(InRed, InGreen), blackWhite = Halves(InBlack, InWhite);
    const Vector4 dull(0.4f, 0.2f, 0, 1);
    const struct {
        const char* Shader;
        ShaderProperties Properties;
        Color32 Left, Right;
    } cases[] = {
        {"Engine/Particle", {{"_MainTex", Halves(InRed, InGreen, {0.5f, 0})}}, InGreen, InRed},
        {"Engine/Particle", {{"_Mask", blackWhite}}, InBlue, InWhite},
        {"Engine/Particle", {{"_Mask", Halves(InBlack, InWhite, {0.5f, 0})}}, InWhite, InBlue},
        {"Engine/Particle", {{"_DissolveSrc", blackWhite}}, InWhite, InWhite},
        {"Engine/Particle", {{"_DissolveSrc", blackWhite}, {"_Amount", 0.5f}}, InBlue, InWhite},
        {"Engine/Particle", {{"_MainTex", redGreen}, {"_Scale", 1000.0f}}, InRed, InGreen},
        {"Engine/Particle",
         {{"_MainTex", redGreen}, {"_Scale", 1000.0f}, {"_IsOpenScale", 1.5f}},
         {128, 128, 0},
         {128, 128, 0}},
        {"Engine/Marker", {{"_MainTex", redGreen}, {"_UseNormal", 1.0f}}, {76, 76, 76}, {150, 150, 150}},
        {"Engine/Cutout", {{"_MainTex", Halves({255, 0, 0, 100}, {255, 0, 0, 150})}}, InBlue, InRed},
        {"Engine/Creature", {{"_Color", dull}, {"_MainTexShininess", 2.0f}}, {204, 102, 0}, {204, 102, 0}},
        {"Engine/Character", {{"_Color", dull}, {"_EmissionColor", Vector4(1, 1, 1, 1)}}, {153, 76, 0}, {153, 76, 0}},
    };
    Ref<MeshRenderer> square = AddSquare(nullptr, {0, 0, 10}, 8);
    for (const auto& c : cases) {
        square->SetMaterial(MaterialOf(c.Shader, c.Properties));
        Draw();
        EXPECT_TRUE(Shows(At({-2, 0, 10}), c.Left)) << "case " << &c - cases;
        EXPECT_TRUE(Shows(At({2, 0, 10}), c.Right)) << "case " << &c - cases;
    }

    float halfTurnBy = App::Get().Clock.Now() + 1.0f / 30;
    square->SetMaterial(
        MaterialOf("Engine/Particle", {{"_MainTex", redGreen}, {"_Speed", Pi / halfTurnBy}, {"_IsOpenSpeed", 1.5f}}));
    Draw();
    EXPECT_EQ(At({-2, 0, 10}), InGreen) << "turned";
}

TEST_F(WhatIsDrawn, ACombinedMeshWithTheGlowAndCutOffOfItsVertices) {
    const Vector4 thin(0.4f, 0.4f, 0, 0.6f);
    for (float x : {-3.0f, 3.0f}) {
        Ref<Mesh> mesh = AddSquare(MaterialOf("Engine/Character_Combine", {{"_Color", thin}}), {x, 0, 10}, 4)->Mesh;
        mesh->Uv2.assign(4, {1, 0, 0, 1});
        mesh->Uv3.assign(4, {x < 0 ? 0.5f : 0.7f, 0});
    }
    Draw();
    EXPECT_TRUE(Shows(At({-3, 0, 10}), {153, 102, 0}));
    EXPECT_EQ(At({3, 0, 10}), InBlue);
}

TEST_F(WhatIsDrawn, SidesAndDepthsAsMaterialsSay) {
    Bundle& bundle = MakeBundle(
        {{"one.mat", R"({"shader": "Engine/Surface"})"},
         {"both.mat", R"({"shader": "Engine/Surface", "bothSides": true})"},
         {"veil.mat", R"({"shader": "Engine/Surface", "writesDepth": false, "queue": 1000})"},
         {"glow.mat", R"({"shader": "Engine/Surface", "blend": "Additive", "properties": {"_Color": [1, 0, 0]}})"}});
    AddSquare(bundle.Load<Material>("one"), {-8, 0, 10}, 3)->Placement().SetEulerAngles({0, 180, 0});
    AddSquare(bundle.Load<Material>("both"), {-4, 0, 10}, 3)->Placement().SetEulerAngles({0, 180, 0});
    AddSquare(bundle.Load<Material>("one"), {8, 0, 10}, 3)->Placement().SetLocalScale({-3, 3, 3});
    AddSquare(bundle.Load<Material>("veil"), {0, 0, 5}, 1);
    AddSquare(MaterialOf("Engine/Surface", {{"_Color", Vector4(0, 1, 0, 1)}}), {0, 0, 10}, 3);
    AddSquare(bundle.Load<Material>("glow"), {4, 0, 10}, 3);
    Draw();
    EXPECT_EQ(At({-8, 0, 10}), InBlue) << "a back";
    EXPECT_EQ(At({-4, 0, 10}), InWhite) << "a back that shows";
    EXPECT_EQ(At({8, 0, 10}), InWhite) << "a mirrored front";
    EXPECT_EQ(At(0, 0), InGreen) << "behind what writes no depth";
    EXPECT_EQ(At({4, 0, 10}), Color32(255, 0, 255));
}

TEST_F(WhatIsDrawn, AShapeWithoutDepthInItsLight) {
    LightUp(0.4f, 0.6f, {});
    Ref<MeshRenderer> wall = AddSquare(MaterialOf("Engine/Surface"), {0, 0, 10}, 4);
    wall->Mesh->Normals.assign(4, Vector3::Back);
    wall->Placement().SetLocalScale({4, 4, 0});
    Draw();
    EXPECT_TRUE(Shows(At(0, 0), InWhite));
}

TEST_F(WhatIsDrawn, TheSkyAndLightmapsAndBlackWithoutAMainCamera) {
    RenderSettings& settings = Single<RenderSettings>();
    settings.Skybox = MaterialOf("Engine/Skybox", {{"_MainTex", Halves(InRed, InGreen)}});
    settings.Lightmaps = {nullptr, Halves(InBlack, InBlue).Texture};
    Ref<MeshRenderer> wall = AddSquare(MaterialOf("Engine/Surface"), {0, 0, 10}, 4);
    wall->LightmapIndex = 1;
    wall->LightmapScaleOffset = {0.25f, 1, 0.6f, 0};
    Draw();
    EXPECT_EQ(std::tuple(At(-150, 0), At(-20, 0), At(150, 0)), std::tuple(InRed, InBlue, InGreen));

    m_Camera->Host().Tag = "Camera3D";
    m_Camera->Depth = 2;
    AddPlate(AddPanel(0), InWhite, {150, 0}, 40, 40);
    Draw();
    EXPECT_EQ(std::tuple(At(-150, 0), At(-20, 0), At(150, 0)), std::tuple(InBlack, InBlue, InWhite));
}

TEST_F(WhatIsDrawn, NoPictureWhoseTextureWasUnloaded) {
    Ref<engine::Picture> picture = AddWidget<engine::Picture>(&AddPanel(0)->Placement(), {}, 100, 100);
    picture->SetTexture(new Texture(8, 8));
    Draw();
    DestroyNow(picture->Texture());
    Draw();
    EXPECT_EQ(At(0, 0), InBlue);
}

TEST_F(WhatIsDrawn, WhatTheMaterialOfAPictureSays) {
    const TextureSlot redGreen = Halves(InRed, InGreen);
    const struct {
        const char* Shader;
        ShaderProperties Properties;
        Color32 Left, Right;
    } cases[] = {
        {"Engine/Widget", {{"_MainTex", redGreen}}, InRed, InGreen},
        {"Engine/Widget", {{"_MainTex", Halves(InRed, InGreen, {0.5f, 0})}}, InGreen, InRed},
        {"Engine/Map", {{"_MainTex", redGreen}, {"_Pos", Vector4(0.5f, 0, 0.5f, 1)}}, InBlue, InGreen},
        {"Engine/Map",
         {{"_MainTex", redGreen}, {"_Pos", Vector4(0.1f, 0, 0.9f, 1)}, {"_Mask", Halves(InWhite, {})}},
         InRed,
         InBlue},
        {"Engine/Scratch",
         {{"_MainTex", redGreen}, {"_AlphaTex", Halves({}, InWhite)}, {"_Ratio", Vector4(1, 1)}},
         InRed,
         InBlue},
        {"Engine/Scratch",
         {{"_MainTex", redGreen}, {"_AlphaTex", Halves({}, InWhite)}, {"_Ratio", Vector4(0.5f, 1)}},
         InRed,
         InGreen},
    };
    Ref<engine::Picture> picture = AddWidget<engine::Picture>(&AddPanel(0)->Placement(), {}, 200, 100);
    for (const auto& c : cases) {
        picture->SetMaterial(MaterialOf(c.Shader, c.Properties));
        Draw();
        EXPECT_TRUE(Shows(At(-50, 0), c.Left)) << "case " << &c - cases;
        EXPECT_TRUE(Shows(At(50, 0), c.Right)) << "case " << &c - cases;
    }
}

}  // namespace
}  // namespace engine
