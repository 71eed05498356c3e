/*
 * Draws one frame with a mesh behind a clipped panel of widgets and then checks single pixels of
 * it. Draw steps the app and copies the window's pixels, and At reads only that copy, so the whole
 * scene has to stand before Draw is called.
 */
#include "tests/engine/window/whole_picture.h"
#include "engine/files/file.h"
#include "engine/widgets/label.h"
#include "engine/widgets/picture.h"

namespace engine {
namespace {

TEST_F(WholePicture, ShowsAMeshBelowAPanelWithAPictureAndChineseText) {
    Ref<MeshRenderer> wall = SceneObject::Create("wall")->Add<MeshRenderer>();
    wall->Placement().SetPosition({0, 0, 10});
    wall->Mesh = new Mesh;
    // The wall reaches only from x = -50 to 0, which leaves the right of the view to the blue
    // background.
    wall->Mesh->Vertices = {{-50, -50}, {-50, 50}, {0, 50}, {0, -50}};
    wall->Mesh->SubMeshes = {{0, 1, 2, 0, 2, 3}};
    wall->SetMaterial(new Material(Shader::Find("Engine/Surface")));
    wall->OwnMaterial()->SetColor("_Color", Color::Green);

    Ref<Panel> panel = SceneObject::Create("panel", &m_Root->Placement())->Add<Panel>();
    panel->SetClipping(Clipping::Hard);
    panel->SetBaseRegion({0, 0, 300, 160});
    Ref<Texture> red = new Texture(8, 8);
    red->SetPixels(std::vector<Color32>(64, {255, 0, 0}));
    // The panel shows x from -150 to 150 and this picture spans -200 to -100. So it is red at -120
    // but cut off at -170, where the green wall shows.
    Ref<Picture> picture = AddWidget<Picture>(&panel->Placement(), {-150, 50}, 100, 40);
    picture->SetTexture(red);
    Ref<Picture> grey = AddWidget<Picture>(&panel->Placement(), {0, 50}, 40, 40);
    grey->SetTexture(red);
    grey->SetSaturationAmount(0);

    Ref<Label> label = AddWidget<Label>(&panel->Placement(), {0, -30}, 280, 60);
    const char* font = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
    label->SetOutlineFont(new OutlineFont("font", File::ReadBytes(font)));
    label->SetFontSize(40);
    label->SetText("一一一一一一");
    Draw();

    EXPECT_EQ(At(-190, -90), Color32(0, 255, 0)) << "the mesh";
    EXPECT_EQ(At(190, -90), Color32(0, 0, 255)) << "the background";
    EXPECT_EQ(At(-120, 50), Color32(255, 0, 0)) << "the picture";
    EXPECT_EQ(At(-170, 50), Color32(0, 255, 0)) << "the picture where the panel cuts it off";
    EXPECT_EQ(At(0, 50).r, At(0, 50).b) << "the picture without saturation";
    // The character 一 is one stroke across the middle of the line.
    auto white = [&](int y) {
        int count = 0;
        for (int x = -120; x < 120; ++x) count += At(x, y) == Color32(255, 255, 255);
        return count;
    };
    // Six characters of size 40 take about 240 pixels, hence x from -120 to 120. The row of the
    // stroke depends on the font, so the fullest row counts.
    int widest = 0;
    for (int y = -50; y < -10; ++y) widest = std::max(widest, white(y));
    EXPECT_GT(widest, 180) << "the strokes of the text";
    EXPECT_EQ(white(-48), 0) << "below the strokes";
}

}  // namespace
}  // namespace engine
