/*
 * Renders small scenes into an offscreen window and compares single pixels with colours worked out
 * by hand. The fixture sets the camera so that world x and y equal pixel x and y, counted from the
 * lower left corner. Tests place squares with Show, call Draw to step the app and copy the pixels,
 * and then look at that copy, so a change to the scene is seen only after another Draw.
 */
#include "engine/window/window.h"

#include <cstdlib>

#include <gtest/gtest.h>

#include "engine/cameras/camera.h"
#include "engine/input/screen.h"
#include "engine/rendering/light.h"
#include "engine/rendering/render_settings.h"
#include "engine/rendering/renderer.h"
#include "engine/rendering/texture.h"
#include "tests/support/content.h"
#include "tests/support/log_recorder.h"

namespace engine {
namespace {

class Picture : public ::testing::Test {
 protected:
    Picture() {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        Single<Screen>().SetSize(200, 100, false);
        Single<Window>().Open("test", Window::Display::Any);
        m_Camera->Orthographic = true;
        m_Camera->OrthographicSize = 50;  // a unit of the world is a pixel
        // Half the height is 50, so around (100, 50) the view covers x from 0 to 200 and y from 0
        // to 100. Things with a smaller z are nearer to the camera.
        m_Camera->Placement().SetPosition({100, 50, -100});
    }

    // The square is 40 pixels wide and high.
    static Ref<Mesh> Square() {
        Ref<Mesh> mesh = new Mesh;
        mesh->Vertices = {{-20, -20}, {-20, 20}, {20, 20}, {20, -20}};
        mesh->Uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
        mesh->SubMeshes = {{0, 1, 2, 0, 2, 3}};
        return mesh;
    }
    static Ref<Material> Plain(const Color& color, const char* shader = "Engine/Surface") {
        Ref<Material> material = new Material(Shader::Find(shader));
        material->SetColor("_Color", color);
        return material;
    }
    static void Show(const Ref<Mesh>& mesh, const Ref<Material>& material, const Vector3& place) {
        Ref<SceneObject> object = SceneObject::Create("shown");
        object->Placement().SetPosition(place);
        Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
        renderer->Mesh = mesh;
        renderer->SetMaterial(material);
    }
    void Draw() {
        m_App.Step();
        m_Pixels = Single<Window>().Pixels();
    }
    // Drivers round in their own ways.
    void ExpectColor(int x, int y, Color32 expected, const char* what) {
        Color32 found = m_Pixels[size_t(y) * 200 + size_t(x)];
        // A channel may be off by 2 at most, which lets a half come out as 127 or 128.
        EXPECT_TRUE(std::abs(found.r - expected.r) < 3 && std::abs(found.g - expected.g) < 3 &&
                    std::abs(found.b - expected.b) < 3)
            << what << " is " << int(found.r) << ", " << int(found.g) << ", " << int(found.b);
    }

    App m_App;
    Ref<Camera> m_Camera = SceneObject::Create("camera")->Add<Camera>();
    std::vector<Color32> m_Pixels;
};

TEST_F(Picture, ShowsTexturesColoursAndWhatIsMissing) {
    std::vector<Color32> rows(8, {0, 0, 255});
    // The first four rows are the lower half of the texture. On a square from y = 30 to 70 they
    // end at 50, so y = 40 is green and y = 60 blue.
    std::fill_n(rows.begin(), 4, Color32(0, 255, 0));
    Ref<Texture> texture = new Texture(1, 8);
    texture->SetPixels(rows);
    Ref<Material> textured = Plain(Color::White);
    textured->SetTexture("_MainTex", texture);
    Show(Square(), textured, {30, 50, 0});
    Show(Square(), Plain(Color::Red), {90, 50, 0});
    // This square spans y from 50 to 90 in front of the red one, which ends at 70. At y = 60 half
    // white over red gives (255, 128, 128), at y = 80 half white over black gives (128, 128, 128).
    Show(Square(), Plain({1, 1, 1, 0.5f}, "Custom/Alpha"), {90, 70, -10});
    LogRecorder log;
    Show(Square(), nullptr, {150, 50, 0});
    Show(Square(), MakeBundle({{"wall.mat", R"({"shader": "Custom/None"})"}}).Load<Material>("wall"), {190, 50, 0});
    Draw();
    // The second frame shows that the missing material is reported once and not in each frame. Its
    // message comes after that of the shader, which is written on loading, before anything is
    // drawn.
    Draw();
    ExpectColor(30, 40, {0, 255, 0}, "The lower half of the texture");
    ExpectColor(30, 60, {0, 0, 255}, "The upper half of the texture");
    ExpectColor(90, 40, {255, 0, 0}, "The plain square");
    ExpectColor(90, 60, {255, 128, 128}, "The plain square below a transparent one");
    ExpectColor(90, 80, {128, 128, 128}, "The transparent one above nothing");
    ExpectColor(150, 50, {255, 0, 255}, "The stand-in for a missing material");
    ExpectColor(190, 50, {255, 0, 255}, "The stand-in for a missing shader");
    EXPECT_EQ(log.Texts, (std::vector<std::string>{"wall.mat: there is no shader Custom/None",
                                                   "shown (MeshRenderer) has no material for part 0"}));
    ExpectColor(195, 95, {0, 0, 0}, "Nothing");

    texture->SetPixels(std::vector<Color32>(8, {255, 255, 0}));
    texture->Upload();
    Draw();
    ExpectColor(30, 40, {255, 255, 0}, "The repainted texture");
}

TEST_F(Picture, KeepsWhatIsBehindASeeThroughHouseInSight) {
    Show(Square(), Plain(Color::Red), {90, 50, 0});
    Ref<Mesh> farSide = Square();
    // Reversing the indices turns the winding round, so these triangles face away from the camera
    // like the far walls of a house.
    std::ranges::reverse(farSide->SubMeshes[0]);
    for (float wall : {-10.0f, -20.0f}) {
        Show(farSide, new Material(Shader::Find("Custom/Alpha")), {90, 50, wall});
        Show(Square(), new Material(Shader::Find("Custom/Alpha")), {90, 50, wall - 5});
    }
    Draw();
    // Red has no green of its own, so this channel tells how much white lies over it. Below 128
    // the red still outweighs the walls.
    EXPECT_LT(m_Pixels[50 * 200 + 90].g, 128) << "White walls cover the red square";
}

TEST_F(Picture, ShowsLightFogAndBones) {
    RenderSettings& settings = Single<RenderSettings>();
    settings.AmbientSky = settings.AmbientEquator = settings.AmbientGround = Color(0.2f, 0.2f, 0.2f);
    Ref<Mesh> facing = Square();
    facing->Normals.assign(4, Vector3::Back);
    // The light adds to the surroundings: red is 0.2 + 0.4 = 0.6, or 153, while green and blue
    // stay at 0.2, or 51.
    SceneObject::Create("sun")->Add<Light>()->Color = Color(0.4f, 0, 0);
    Show(facing, Plain(Color::White), {30, 50, 0});

    settings.Fog = true;
    settings.FogMode = FogMode::Linear;
    settings.FogColor = Color::Blue;
    settings.FogStart = 150;
    settings.FogEnd = 250;
    // The camera stands at z = -100, so this square is 200 away, half way between 150 and 250, and
    // mixes red and blue evenly. The other squares are 100 away, before the fog starts. Without
    // normals this one keeps its full red in spite of the dim light.
    Show(Square(), Plain(Color::Red), {100, 50, 100});

    Ref<SceneObject> bone = SceneObject::Create("bone");
    Ref<Mesh> body = Square();
    // Each of the four corners follows bone 0 with the full weight 1. As the bind pose is the
    // identity, the body appears where the bone is, though its own object is never moved.
    body->Weights.assign(4, {{0}, {1}});
    body->BindPoses.resize(1, glm::mat4(1));
    Ref<SkinnedRenderer> skin = SceneObject::Create("body")->Add<SkinnedRenderer>();
    skin->Mesh = body;
    skin->SetMaterial(Plain(Color::Green));
    skin->Bones = {&bone->Placement()};
    bone->Placement().SetPosition({170, 50, 0});
    Draw();
    ExpectColor(30, 50, {153, 51, 51}, "The square with light from its front");
    ExpectColor(100, 50, {128, 0, 128}, "The square half way into the fog");
    ExpectColor(170, 50, {0, 255, 0}, "The body where its bone is");
}

}  // namespace
}  // namespace engine
