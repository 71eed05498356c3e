// The client on screens of other shapes.
#include "engine/input/screen.h"
#include "engine/physics/collider.h"
#include "engine/widgets/label.h"
#include "engine/widgets/widget_root.h"
#include "tests/journey/journey.h"

namespace {

struct Shape {
    const char* Name;
    int Width, Height;
};

class ScreenOfAnotherShape : public Journey, public testing::WithParamInterface<Shape> {
 protected:
    void SetUp() override {
        auto& screen = engine::Single<engine::Screen>();
        screen.SetSize(GetParam().Width, GetParam().Height, false);
        // The quality begins with the display's own resolution.
        screen.DisplayWidth = screen.Width, screen.DisplayHeight = screen.Height;
        EnterWorld();
    }

    static std::string NameOf(const engine::Component& part) {
        auto parent = part.Placement().Parent();
        return parent->Name() + "/" + part.Host().Name;
    }
    // But for a map, of which a window is shown, and for what is put away far outside.
    static std::vector<std::string> CutOff(engine::SceneObject& panel) {
        constexpr float PutAway = 5000;
        std::vector<std::string> names;
        auto root = engine::WidgetRoot::Find();
        engine::Vector4 view = root->View();
        for (const auto& widget : panel.GetAllInChildren<engine::Widget>(false)) {
            auto label = engine::As<engine::Label>(widget);
            if (!widget->Enabled() || widget->Host().Name == "Map" || (label && label->Text().empty())) continue;
            engine::Corners corners = widget->CornersIn(&root->Placement());
            auto [low, high] = std::pair(corners[0], corners[2]);
            if (std::max(low.x, low.y) > PutAway) continue;
            if (low.x < view.x || low.y < view.y || high.x > view.z || high.y > view.w)
                names.push_back(NameOf(*widget));
        }
        return names;
    }
    static std::vector<std::string> Overlaps(engine::SceneObject& panel) {
        constexpr float Inner = 0.99f;
        std::vector<std::string> names;
        std::vector<std::pair<std::string, engine::Bounds>> buttons;
        for (const auto& button : panel.GetAllInChildren<engine::BoxCollider>(false)) {
            // The panel's own plate lies below all of them.
            if (button->Host().Name == "Background") continue;
            engine::Bounds box = button->WorldBounds();
            box.Extents = box.Extents * Inner;
            for (const auto& [name, other] : buttons) {
                if (box.Intersects(other)) names.push_back(name + " and " + NameOf(*button));
            }
            buttons.emplace_back(NameOf(*button), box);
        }
        EXPECT_GE(buttons.size(), 3u);
        return names;
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(, ScreenOfAnotherShape, testing::Values(Shape{"Narrow", 1024, 768}, Shape{"Wide", 2340, 1080}),
                         [](const auto& info) { return info.param.Name; });

TEST_P(ScreenOfAnotherShape, HoldsAllOfTheMainScreenAndTheBag) {
    Settle(1);
    auto expectAllInside = [](const std::string& anyPart) {
        engine::SceneObject& panel = Shown(anyPart)->Placement().Parent()->Host();
        EXPECT_EQ(CutOff(panel), std::vector<std::string>{});
        EXPECT_EQ(Overlaps(panel), std::vector<std::string>{});
    };
    expectAllInside("Main/Bag");
    Click("Main/Bag");
    Await("the bag is open", [this] { return Shown("BagPanel/Close") && Reads("Red coat"); });
    expectAllInside("BagPanel/Close");
}
