/*
 * Works toggles, text inputs, text lists, sprite animations and a draggable model through
 * simulated touches, keys and frames. Input is handed in first and takes effect in a step, so the
 * order of typing, pressing and stepping matters throughout. Text inputs get the most attention:
 * they take text only while selected, which a click on them begins and a click elsewhere ends, and
 * meanwhile they keep most keys from the rest of the program.
 */
#include "engine/rendering/texture.h"
#include "engine/widgets/drag_spin.h"
#include "engine/widgets/sprite_animation.h"
#include "engine/widgets/text_input.h"
#include "engine/widgets/text_list.h"
#include "engine/widgets/toggle.h"
#include "tests/engine/widgets/widget_stage.h"

namespace engine {

using ControlsTest = WidgetStage;

TEST_F(ControlsTest, TogglesSwitchWithAClick) {
    Ref<Toggle> toggle = AddWidget("toggle", {}, 50, 50)->Host().Add<Toggle>();
    toggle->Mark = SceneObject::Create("mark", &toggle->Placement());
    toggle->SetValue(true);
    EXPECT_TRUE(toggle->Mark->Active());
    int changes = 0;
    toggle->Changed.Add([&] { ++changes; });
    // Writing the value it already has is no change.
    toggle->SetValue(true);
    EXPECT_EQ(changes, 0);
    Click({});
    EXPECT_FALSE(toggle->Value() || toggle->Mark->Active());
    toggle->SetEnabled(false);
    Click({});
    // Just the click on the enabled toggle has counted.
    EXPECT_EQ(changes, 1);
}

TEST_F(ControlsTest, TextInputsShowABlinkingCaretBehindTheirTextWhileSelected) {
    Ref<Label> label = AddWidget<Label>("field", {}, 100, 50);
    Ref<TextInput> field = label->Host().Add<TextInput>();
    field->Shown = label;
    // A letter and the caret are rectangles of four corners each. A panel with nothing to show has
    // no draw call at all, which counts as no corners.
    auto corners = [&] {
        return panel->DrawCalls().empty() ? std::vector<Vector3>() : panel->DrawCalls()[0]->Mesh().Vertices;
    };
    Click({});
    EXPECT_EQ(corners().size(), 4u) << "in the empty field";
    input.TypeText("ab");
    app.Step();
    // Two letters and the caret, whose corners come last.
    ASSERT_EQ(corners().size(), 12u);
    EXPECT_EQ(corners()[8], corners()[7]) << "where the last letter ends";
    // The caret is drawn without becoming part of the label's text.
    EXPECT_EQ(label->Text(), "ab");
    // After 0.7 seconds the caret is hidden, and after 0.5 more it shows again.
    app.Step(7, 0.1f);
    EXPECT_EQ(corners().size(), 8u) << "between two blinks";
    app.Step(5, 0.1f);
    EXPECT_EQ(corners().size(), 12u);
    Click({500, 0});
    EXPECT_EQ(corners().size(), 8u) << "after a click beside it";
}

TEST_F(ControlsTest, TextInputsTakeWhatIsWrittenWhileSelected) {
    Ref<TextInput> field = AddWidget<Label>("field", {}, 100, 50)->Host().Add<TextInput>();
    field->Shown = field->Host().Get<Label>();
    std::string heard;
    field->Changed.Add([&] { heard += field->Text() + ";"; });
    field->Submitted.Add([&] { heard += "submit;"; });
    // Types the text, presses Enter and gives what the handlers heard in that step.
    auto write = [&](const char* text) {
        input.TypeText(text);
        input.KeyDown(Key::Enter);
        app.Step();
        return std::exchange(heard, "");
    };
    EXPECT_EQ(write("lost"), "");
    Click({});
    // Each \b takes away one whole letter, also one of several bytes. The handlers hear of the
    // result once and not of each letter.
    EXPECT_EQ(write("a剑b\b\b"), "a;submit;");
    EXPECT_EQ(field->Shown->Text(), "a");
    // The second \b finds the text empty and does nothing.
    EXPECT_EQ(write("\b\b"), ";submit;");
    // The text is the same as before the step, so there is no change to tell of.
    EXPECT_EQ(write("x\b"), "submit;");
    Click({500, 0});
    EXPECT_EQ(write("lost"), "");
}

// Stands for a component that acts on Enter in its own update, whatever its turn among the others.
class Reader : public Component {
 public:
    std::string Read;
    Ref<TextInput> Field;
    void Update() override {
        if (Single<Input>().WentDown(Key::Enter)) Read += Field->Text() + ";";
    }
};

TEST_F(ControlsTest, TextInputsHaveWhatWasWrittenBeforeEnterWhenAnyUpdateSeesTheKey) {
    // The reader is made before the field, so the text may not depend on the field being updated
    // first.
    Ref<Reader> reader = SceneObject::Create("reader")->Add<Reader>();
    reader->Field = AddWidget<Label>("field", {}, 100, 50)->Host().Add<TextInput>();
    Click({});
    // Both rounds are handed in before any step. Each Enter still gets a frame of its own, in
    // which the field has just the text typed before that key.
    for (const char* text : {"ab", "cd"}) {
        input.TypeText(text);
        input.KeyDown(Key::Enter);
    }
    app.Step(3);
    EXPECT_EQ(reader->Read, "ab;abcd;");
}

TEST_F(ControlsTest, KeysDoNothingElseWhileATextIsBeingWritten) {
    AddWidget<Label>("field", {}, 100, 50)->Host().Add<TextInput>();
    // Down and up fall into the same step, and both have to be seen in it.
    auto acts = [&](Key key) {
        input.KeyDown(key);
        input.KeyUp(key);
        app.Step();
        return input.WentDown(key) && input.WentUp(key);
    };
    EXPECT_TRUE(acts(Key::Z));
    Click({});
    // F5 writes no letter and is held back all the same.
    for (Key key : {Key::Z, Key::X, Key::F5}) EXPECT_FALSE(acts(key)) << key;
    for (Key key : {Key::Enter, Key::Back}) EXPECT_TRUE(acts(key)) << key;
    // This press belongs to the text, so its release is kept back too, even though the field is no
    // longer selected by then.
    input.KeyDown(Key::X);
    Click({500, 0});
    input.KeyUp(Key::X);
    app.Step();
    EXPECT_FALSE(input.WentUp(Key::X)) << "the last letter";
    EXPECT_TRUE(acts(Key::X));
}

TEST_F(ControlsTest, TextListsShowTheNewestLinesThatFit) {
    // The label has room for three lines of ten letters.
    Ref<Label> label = AddWidget<Label>("chat", {}, 100, 60);
    label->SetFontSize(20);
    label->SetOverflow(Overflow::Clamp);
    Ref<TextList> list = label->Host().Add<TextList>();
    list->Shown = label;
    const struct {
        // The newest line stays whole even if it alone is too long. In the fourth case "longer
        // than one" breaks into two lines, which leaves room for "three" and nothing older.
        const char *line, *shown;
    } cases[] = {
        {"one", "one"},
        {"", "one\n"},
        {"three", "one\n\nthree"},
        {"longer than one", "three\nlonger than one"},
        {"much longer than three whole lines can be", "much longer than three whole lines can be"},
    };
    for (const auto& c : cases) {
        list->Add(c.line);
        EXPECT_EQ(label->Text(), c.shown);
    }
}

TEST_F(ControlsTest, SpriteAnimationsPlayTheirPictures) {
    Ref<Atlas> atlas = SceneObject::Create("atlas")->Add<Atlas>();
    atlas->Texture = new Texture(100, 100);
    // Out of order and with a stranger among them: the animation has to pick the names with its
    // prefix and sort them.
    for (const char* name : {"run3", "stand", "run1", "run2"}) atlas->Sprites.push_back({name, 0, 0, 30, 10, {}, {}});
    Ref<Sprite> sprite = AddWidget<Sprite>("sprite", {}, 1, 1);
    sprite->SetAtlas(atlas);
    Ref<SpriteAnimation> animation = sprite->Host().Add<SpriteAnimation>();
    animation->NamePrefix = "run";
    animation->FrameRate = 10;
    EXPECT_EQ(animation->FrameCount(), 3);
    auto play = [&](int frames) {
        app.Step(frames, 0.1f);
        return sprite->SpriteName();
    };
    // At ten pictures a second each frame of 0.1 seconds goes on by one.
    EXPECT_EQ(play(1), "run2");
    // The sprite takes the size of the picture it shows.
    EXPECT_EQ(sprite->Width(), 30);
    // By way of run3 and round to the beginning.
    EXPECT_EQ(play(2), "run1");
    animation->Pause();
    EXPECT_EQ(play(1), "run1");
    animation->Loop = false;
    animation->Play();
    // Without the loop it stays on the last picture, although five frames would go past it.
    EXPECT_EQ(play(5), "run3");
    EXPECT_FALSE(animation->IsPlaying());
    animation->ResetToBeginning();
    EXPECT_EQ(sprite->SpriteName(), "run1");
}

TEST_F(ControlsTest, AModelTurnsWithTheFinger) {
    Ref<DragSpin> spin = AddWidget("model", {}, 50, 50)->Host().Add<DragSpin>();
    Press({});
    MoveTo({100, 30});
    // The model's back, which shows, has gone to the right.
    EXPECT_LT(spin->Placement().Forward().x, -0.5f);
    // The upward part of the movement must not tilt the model.
    EXPECT_NEAR(spin->Placement().Up().y, 1, 1e-5f);

    // On a coarse picture the same way of the finger turns the model as far.
    Release();
    Vector3 facing = spin->Placement().Forward();
    spin->Placement().SetRotation({});
    Screen& screen = Single<Screen>();
    screen.FullScreen = true;
    // The display has twice as many rows as the picture, so 50 units in the picture are as long a
    // way for the finger as 100 were before.
    screen.DisplayHeight = 2 * screen.Height;
    Press({});
    MoveTo({50, 15});
    EXPECT_LT(Distance(spin->Placement().Forward(), facing), 1e-3f);
}

}  // namespace engine
