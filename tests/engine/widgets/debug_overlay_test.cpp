/*
 * Lets one component describe its overlay in each frame and checks the items, the meshes made from
 * them and the answer of the button. Places are counted from the top of the screen, while meshes
 * and touches count from the bottom, so the numbers are converted with the height of 1080.
 */
#include "engine/widgets/debug_overlay.h"

#include <gtest/gtest.h>

#include "engine/objects/app.h"

namespace engine {

namespace {
class Tester final : public OverlayComponent {
 public:
    int Pressed = 0;

    void OnOverlay(DebugOverlay& overlay) override {
        overlay.Label("state");
        overlay.Gap(10);
        if (overlay.Button("go")) ++Pressed;
        overlay.Box("there", Rect{1000, 100, 300, 60});
    }
};
}  // namespace

TEST(DebugOverlay, ShowsWhatComponentsSayAndTellsOfPresses) {
    App app;
    Ref<Tester> tester = SceneObject::Create("tester")->Add<Tester>();
    DebugOverlay& overlay = Single<DebugOverlay>();
    app.Step();
    ASSERT_EQ(overlay.Items().size(), 3u);
    // The label and the gap take up the 50 units above the button. The gap makes no item.
    EXPECT_EQ(overlay.Items()[1].Place, (Rect{0, 50, 250, 40}));
    // Two grounds, and a rectangle for each letter.
    EXPECT_EQ(overlay.DrawCalls()[0].Mesh().Vertices.size(), 8u);
    // The upper left corner of the box: 1080 - 100 = 980.
    EXPECT_EQ(overlay.DrawCalls()[0].Mesh().Vertices[5], Vector3(1000, 980));
    // "state", "go" and "there" have 12 letters together.
    EXPECT_EQ(overlay.DrawCalls()[1].Mesh().Vertices.size(), 4u * 12);

    // The first point is 80 below the top, within the button's 50 to 90. The second is 180 below
    // and outside it.
    const Vector2 OnButton(20, 1000), Beside(20, 900);
    const std::pair<Vector2, Vector2> touches[] = {{OnButton, OnButton}, {OnButton, Beside}, {Beside, OnButton}};
    for (auto [start, end] : touches) {
        Single<Input>().TouchDown(1, start);
        app.Step();
        Single<Input>().TouchMove(1, end);
        Single<Input>().TouchUp(1);
        app.Step(3);
    }
    // A press counts if it both begins and ends on the button, and it is told once, though three
    // more frames follow.
    EXPECT_EQ(tester->Pressed, 1);

    tester->SetEnabled(false);
    app.Step();
    EXPECT_TRUE(overlay.Items().empty() && overlay.DrawCalls()[1].Mesh().Vertices.empty());
}

}  // namespace engine
