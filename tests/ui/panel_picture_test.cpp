#include <cstdlib>

#include <gtest/gtest.h>

#include "engine/cameras/camera.h"
#include "engine/input/screen.h"
#include "engine/rendering/light.h"
#include "engine/rendering/png.h"
#include "engine/rendering/renderer.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/grid.h"
#include "engine/widgets/touch_events.h"
#include "engine/window/window.h"
#include "tables/records/model_res_info.h"
#include "tests/support/cameras.h"
#include "tests/support/panels.h"
#include "tests/ui/panel_ids.h"

using engine::Color32;
using engine::Ref;
using engine::SceneObject;

namespace {

constexpr int Width = 480, Height = 270;

class PanelPicture : public testing::Test, protected PanelShell {
 protected:
    PanelPicture() {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        App.SetLayers({"Default", "UI(2D)", "UI(3D)", "UI_NPC", "NotRender"});
        engine::Single<engine::Screen>().SetSize(Width, Height, false);
        engine::Single<engine::Window>().Open("test", engine::Window::Display::Any);
        // The picture's top fifth is a band for the title.
        std::vector<Color32> rows(50, {80, 50, 20});
        std::fill(rows.begin() + 40, rows.end(), Color32(160, 40, 40));
        auto frame = engine::EncodePng(1, 50, rows);
        engine::Single<engine::AssetStore>().SetBuiltIn(engine::AssetFiles::OfTexts(
            {{"Textures/Frame.png", {frame.begin(), frame.end()}}, {"scene_UI.scene", R"({"objects": [
                {"name": "Camera", "tag": "Camera3D", "components": [{"class": "Camera", "LayerMask": 12}]}]})"}}));

        auto world = SceneObject::Create("Main Camera");
        world->Tag = "MainCamera";
        world->Add<engine::Camera>()->BackgroundColor = engine::Color::Blue;
        world->Get<engine::Camera>()->SetLayerMask(1);
        AddWidgetCamera(SceneObject::Create("UI Camera"), 1)->Depth = 2;
        Scene->SetMainCamera();
        auto sun = SceneObject::Create("Sun")->Add<engine::Light>();
        sun->Placement().SetLocalEulerAngles({20, 0, 0});
    }

    void InstallPanel() {
        AddPanels({{Pet, "Pet"}});
        Install({"AllPrefabs/UI/Pet", "AllPrefabs/Npc/Cat"});
        WriteBundle(AssetPath::GetAssetBundleName("AllPrefabs/UI/Pet"), "Pet.prefab", R"json({
            "name": "Pet", "layer": "UI(2D)", "components": [{"class": "Panel"}], "children": [
                {"name": "Frame", "layer": "UI(2D)", "position": [-480, 0, 0], "components": [
                    {"class": "Picture", "Texture": "Textures/Frame", "Width": 800, "Height": 900},
                    {"class": "BoxCollider", "Size": [800, 900, 0]}]},
                {"name": "Title", "layer": "UI(2D)", "position": [-480, 360, 0], "components": [
                    {"class": "Label", "Text": "Pets", "FontSize": 120, "Width": 700, "Height": 130, "Depth": 1}]},
                {"name": "List", "layer": "UI(2D)", "position": [-480, 160, 0], "components": [
                    {"class": "Grid", "MaxPerLine": 1, "CellWidth": 640, "CellHeight": 150}], "children": [
                    {"name": "1", "layer": "UI(2D)", "components": [
                        {"class": "Label", "Text": "Cat", "FontSize": 90, "Width": 600, "Height": 100, "Depth": 1}]},
                    {"name": "2", "layer": "UI(2D)", "components": [
                        {"class": "Label", "Text": "Dog", "FontSize": 90, "Width": 600, "Height": 100, "Depth": 1}]}]}]
    })json");
        AddRow(CModelResInfo{.ModelID = 2, .ResourceName = "Cat"});
        AddRow(CUI3dResInfo{.keyID = 1,
                            .modelID = 2,
                            .panelID = Pet,
                            .posX = 2,
                            .rotX = -20,
                            .rotY = 65,
                            .sclX = 1,
                            .sclY = 1,
                            .sclZ = 1});
        CCreatePanelPara& row = PanelRow(Pet);
        row.IsCreateSceneUI = 1;
        row.PosZ = -5;
        row.FieldOfView = 60;
        row.CameraDepth = 1;
    }

    // Gives the pool's empty model a cube for a body.
    static void GiveBody(SceneObject& model) {
        auto body = model.Add<engine::MeshRenderer>();
        body->Mesh = new engine::Mesh;
        engine::Mesh& mesh = *body->Mesh;
        mesh.SubMeshes.resize(1);
        const engine::Vector3 axes[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
        for (int face = 0; face < 6; ++face) {
            float side = face < 3 ? 1 : -1;
            engine::Vector3 normal = axes[face % 3] * side, u = axes[(face + 1) % 3] * side, v = axes[(face + 2) % 3];
            for (int corner : {0, 1, 2, 2, 1, 3}) mesh.SubMeshes[0].push_back(face * 4 + corner);
            mesh.Vertices.insert(mesh.Vertices.end(), {normal - u - v, normal + u - v, normal - u + v, normal + u + v});
            mesh.Normals.insert(mesh.Normals.end(), 4, normal);
        }
        body->SetMaterial(new engine::Material(engine::Shader::Find("Engine/Surface")));
        body->OwnMaterial()->SetColor("_Color", engine::Color::Green);
    }
};

}  // namespace

TEST_F(PanelPicture, ShowsTextPictureListAndModel) {
    InstallPanel();
    Create(Pet);
    Panels->GetPanel(Pet)->GetInChildren<engine::Grid>()->Arrange();
    RunScript(
        "local buffer = ByteBuffer.New() buffer:WriteInt(116) buffer:WriteInt(2) "
        "Ioo.PanelManager:SetSceneUIdataByLua(buffer)");
    App.Step(20);
    GiveBody(*engine::FindActive("116Cat"));
    App.Step(2);

    auto& window = engine::Single<engine::Window>();
    // Saves the picture for people to look at.
    if (const char* file = getenv("PANEL_SCREENSHOT")) window.SaveScreenshot(file);
    auto pixels = window.Pixels();
    // The colour at a point, in units of the design, from the middle.
    auto at = [&](int x, int y) { return pixels[size_t(y / 4 + Height / 2) * Width + size_t(x / 4 + Width / 2)]; };
    EXPECT_EQ(at(-860, -400), Color32(80, 50, 20)) << "the picture";
    EXPECT_EQ(at(-860, 400), Color32(160, 40, 40)) << "its band, at the top";
    EXPECT_EQ(at(100, -500), Color32(0, 0, 255)) << "the world";
    Color32 left = at(240, -40), right = at(560, -40);
    for (Color32 face : {left, right}) EXPECT_TRUE(face.r == 0 && face.g > 40 && face.b == 0) << "the model";
    EXPECT_NE(left, right) << "two faces in different light";
    auto written = [&](int left, int right, int y) {
        int count = 0;
        for (int x = left; x < right; x += 4) count += at(x, y) == Color32(255, 255, 255);
        return count;
    };
    for (auto [y, text] : {std::pair(360, "the title"), {160, "the first of the list"}, {10, "the second"}})
        EXPECT_GT(written(-880, -80, y), 2) << text;
    EXPECT_EQ(written(-880, -80, -300), 0);
}

TEST_F(PanelPicture, ShowsNothingOfAPanelThatIsMadeHidden) {
    InstallPanel();
    engine::FindActive("UI Camera")->Add<engine::EventCamera>();
    auto& input = engine::Single<engine::Input>();
    Panels->CreatePanel(Pet, false);
    bool wasActive = false;
    for (int frame = 0; frame < 30; ++frame) {
        input.TouchDown(frame, {60, 35});
        App.Step();
        EXPECT_FALSE(engine::Single<engine::TouchEvents>().IsOverWidget()) << frame;
        input.TouchUp(frame);
        EXPECT_EQ(engine::Single<engine::Window>().Pixels()[35 * Width + 60], Color32(0, 0, 255)) << frame;
        wasActive |= Panels->GetPanel(Pet) && Panels->GetPanel(Pet)->Active();
    }
    EXPECT_TRUE(wasActive) << "its module has started";

    Create(Pet);
    input.TouchDown(99, {60, 35});
    App.Step();
    EXPECT_TRUE(engine::Single<engine::TouchEvents>().IsOverWidget());
    EXPECT_EQ(engine::Single<engine::Window>().Pixels()[35 * Width + 60], Color32(80, 50, 20));
}
