// What scripts make themselves, and hang into panels.
#include "tests/ui/hud/world_on_screen.h"

namespace {

struct ScriptedItems : WorldOnScreen {
    ScriptedItems() {
        // Neither template names a layer.
        Give("window", Show(R"({"components": [{"class": "Panel"}, {"class": "Grid", "CellWidth": 100}]})"));
        Give("item", MakeTemplate(R"({"components": [{"class": "BoxCollider", "Size": [80, 80, 0]}],
                                      "children": [{"name": "Text", "components": [{"class": "Label"}]}]})"));
        RunScript(std::string(ScriptVectors) + R"lua(
            function Fill(...)
                local list = window.Transform
                for i = list.ChildCount - 1, 0, -1 do list:Child(i).Host:Destroy() end
                for _, text in ipairs({...}) do
                    local made = item:Instantiate()
                    made.Transform.Parent = list
                    made.Transform.LocalScale = Vector3.New(1, 1, 1)
                    made:Find("Text"):GetComponent("Label").Text = text
                    EventListener.Of(made).Click = function() Record "click" (text) end
                end
                window:GetComponent("Grid"):Arrange()
            end
        )lua");
    }
    std::string Click(float x) {
        Tap({x, 0});
        return TakeCalls();
    }
};

}  // namespace

TEST_F(ScriptedItems, AreSeenAndTouchedHoweverOftenTheyAreMadeAnew) {
    for (int i = 0; i < 2; ++i) {
        RunScript("Fill('a', 'b')");
        Step();
        EXPECT_EQ(Click(0) + Click(100), "click(a)click(b)");
        EXPECT_EQ(RunScript("return window:GetComponent('Panel') == "
                            "window.Transform:Child(1).Host:Find('Text'):GetComponent('Label').Panel"),
                  "True");
    }
}
