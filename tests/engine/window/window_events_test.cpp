/*
 * Checks how SDL events turn into touches, keys, text and the state of the window. The tests push
 * made-up events into SDL's queue, Frame lets the window take them and steps the app, and the
 * results are read from the input, the screen and the window. SDL counts y from the top and the
 * input from the bottom, so in a window 100 high an event at y = 25 is read as 75. Keys stay held
 * from frame to frame until their release is pushed, so the order of the events matters.
 */
#include <cstdlib>

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/widgets/text_input.h"
#include "engine/widgets/touch_events.h"
#include "engine/window/window.h"

namespace engine {
namespace {

class WindowInput : public ::testing::Test {
 protected:
    WindowInput() {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        m_Screen.SetSize(200, 100, false);
        m_Window.Open("test", Window::Display::Any);
        // Opening a window can queue events of its own. They are taken here, so that a test begins
        // with those it pushes itself.
        m_App.Step();
        m_Window.TakeEvents();
    }
    // The event starts zeroed, so whatever fill leaves alone reads as 0. SDL copies the event into
    // its queue, so a local one will do.
    static void Push(uint32_t type, const std::function<void(SDL_Event&)>& fill = {}) {
        SDL_Event event = {};
        event.type = type;
        if (fill) fill(event);
        SDL_PushEvent(&event);
    }
    static void PushKey(uint32_t type, SDL_Scancode place, int letter, bool repeats = false) {
        Push(type, [&](SDL_Event& event) {
            event.key.keysym.scancode = place;
            event.key.keysym.sym = letter;
            event.key.repeat = repeats;
        });
    }
    static void PushWindow(uint8_t what, int width = 0, int height = 0) {
        Push(SDL_WINDOWEVENT, [&](SDL_Event& event) {
            event.window.event = what;
            event.window.data1 = width;
            event.window.data2 = height;
        });
    }
    // SDL gives the place of a finger as fractions of the window, from 0 to 1, with y running
    // downwards.
    static void PushFinger(uint32_t type, int64_t finger, float x, float y) {
        Push(type, [&](SDL_Event& event) {
            event.tfinger.fingerId = finger;
            event.tfinger.x = x;
            event.tfinger.y = y;
        });
    }
    void Frame() {
        m_Window.TakeEvents();
        m_App.Step();
    }

    // Declared first, so it is built before the singletons below are looked up.
    App m_App;
    Screen& m_Screen = Single<Screen>();
    Window& m_Window = Single<Window>();
    Input& m_Input = Single<Input>();
};

TEST_F(WindowInput, DragsAFingerFromTheStickTheWayOfTheKeysButNotWhileTyping) {
    auto key = [&](uint32_t type, SDL_Scancode code) {
        Push(type, [&](SDL_Event& event) { event.key.keysym.scancode = code; });
        Frame();
    };
    key(SDL_KEYDOWN, SDL_SCANCODE_W);
    EXPECT_TRUE(m_Input.Touches().empty()) << "without a stick";
    const Vector2 stick(30, 20);
    m_Window.StickPlace = [&] { return stick; };
    // W is still held from the time without a stick, so its finger appears now. It lands on the
    // stick itself and is dragged away only in a later frame.
    Frame();
    ASSERT_EQ(m_Input.Touches().size(), 1u);
    EXPECT_EQ(m_Input.Touches()[0].Position, stick);

    m_Input.MouseButton(true, {150, 20});
    key(SDL_KEYDOWN, SDL_SCANCODE_D);
    ASSERT_EQ(m_Input.Touches().size(), 2u) << "the mouse is a finger of its own";
    EXPECT_EQ((m_Input.Touches()[0].Position - stick).Normalized(), Vector2(1, 1).Normalized());
    key(SDL_KEYUP, SDL_SCANCODE_W);
    EXPECT_EQ((m_Input.Touches()[0].Position - stick).Normalized(), Vector2(1, 0));

    Single<TouchEvents>().Select(&SceneObject::Create("field")->Add<TextInput>()->Host());
    Frame();
    EXPECT_EQ(m_Input.Touches()[0].Phase, TouchPhase::Cancelled) << "so that it clicks nothing";
    key(SDL_KEYDOWN, SDL_SCANCODE_S);
    // The touch that remains is the mouse's. The cancelled finger is gone, and S brings no new one
    // while the field is selected.
    EXPECT_EQ(m_Input.Touches().size(), 1u);
}

TEST_F(WindowInput, KeepsTheKeysFingerOnAStickThatMovesWithTheWindow) {
    Vector2 stick(30, 20);
    m_Window.StickPlace = [&] { return stick; };
    PushKey(SDL_KEYDOWN, SDL_SCANCODE_W, SDLK_w);
    Frame();
    // The first frame puts the finger down on the stick, the second drags it upwards.
    Frame();
    stick = {90, 60};
    Frame();
    // A finger left near the old place (30, 20) would now point to the left instead of straight
    // up.
    EXPECT_EQ((m_Input.Touches()[0].Position - stick).Normalized(), Vector2(0, 1));
}

TEST_F(WindowInput, FindsTheLettersOfAnyKeyboardBesideTheKeysThatSteer) {
    const struct {
        const char* keyboard;
        SDL_Scancode place;
        int letter;
        bool isZ;
    } cases[] = {{"French", SDL_SCANCODE_W, SDLK_z, false},
                 {"French", SDL_SCANCODE_Z, SDLK_w, true},
                 {"Russian", SDL_SCANCODE_Z, 0x44F, true}};
    // In these cases the place of the key decides: the one in the place of W is not Z although it
    // writes z, and the one in the place of Z is Z whatever it writes.
    for (const auto& c : cases) {
        PushKey(SDL_KEYDOWN, c.place, c.letter);
        Frame();
        EXPECT_EQ(m_Input.WentDown(Key::Z), c.isZ) << c.keyboard << " " << c.place;
        // No frame follows, so this release is taken together with the press of the next round,
        // just ahead of it.
        PushKey(SDL_KEYUP, c.place, c.letter);
    }
}

TEST_F(WindowInput, TakesTextOnlyWhileSomebodyWrites) {
    EXPECT_FALSE(SDL_IsTextInputActive()) << "an input method would take the keys";
    // W goes down before the field is selected, so its later repeats still belong to steering and
    // their text is dropped. Only after its release does a press of W, with its repeats, count as
    // writing.
    PushKey(SDL_KEYDOWN, SDL_SCANCODE_W, SDLK_w);
    Frame();
    Single<TouchEvents>().Select(&SceneObject::Create("field")->Add<TextInput>()->Host());
    Frame();
    EXPECT_TRUE(SDL_IsTextInputActive());

    auto written = [&](uint32_t type, bool repeats) {
        PushKey(type, SDL_SCANCODE_W, SDLK_w, repeats);
        Push(SDL_TEXTINPUT, [](SDL_Event& event) { event.text.text[0] = 'w'; });
        Frame();
        return m_Input.TypedText();
    };
    EXPECT_EQ(written(SDL_KEYDOWN, true), "") << "the player still runs";
    EXPECT_EQ(written(SDL_KEYUP, false), "w") << "an input method writes without keys";
    EXPECT_EQ(written(SDL_KEYDOWN, false), "w");
    EXPECT_EQ(written(SDL_KEYDOWN, true), "w");
}

TEST_F(WindowInput, LetsTheMouseGoWhenItsWindowChangesOrIsLeft) {
    // The order of the cases matters: the last one leaves the full screen that the one before it
    // entered.
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"another window has the focus", [] { PushWindow(SDL_WINDOWEVENT_FOCUS_LOST); }},
        {"full screen",
         [&] {
             Push(SDL_KEYDOWN, [](SDL_Event& event) { event.key.keysym.sym = SDLK_F5; });
             m_Screen.SetSize(640, 480, true);
         }},
        {"back", [&] { m_Screen.SetSize(200, 100, false); }}};
    for (const auto& [what, happen] : cases) {
        m_Input.MouseButton(true, {150, 20});
        Frame();
        ASSERT_EQ(m_Input.Touches().size(), 1u) << what;
        happen();
        // Followed, this motion would take the finger to (50, 100). The touch has to end at (150,
        // 20), where it was before the change.
        Push(SDL_MOUSEMOTION, [](SDL_Event& event) { event.motion.x = 50; });
        Frame();
        ASSERT_EQ(m_Input.Touches().size(), 1u) << what;
        EXPECT_EQ(m_Input.Touches()[0].Phase, TouchPhase::Cancelled) << what;
        EXPECT_EQ(m_Input.Touches()[0].Position, Vector2(150, 20)) << what;
        // One more frame clears the cancelled touch away, so that the next round again counts a
        // single one.
        Frame();
    }
}

TEST_F(WindowInput, GivesFingersTheLowestFreeNumberAndTheirPlaceOnTheScreen) {
    PushFinger(SDL_FINGERDOWN, 7001, 0.25f, 0.1f);
    PushFinger(SDL_FINGERDOWN, 7002, 0.5f, 0.5f);
    Frame();
    ASSERT_EQ(m_Input.Touches().size(), 2u);
    // A quarter of 200 is 50, and a tenth of 100 from the top is 90 from the bottom.
    EXPECT_EQ(m_Input.Touches()[0].Position, Vector2(50, 90));
    EXPECT_EQ(m_Input.Touches()[1].FingerId, 1);

    PushFinger(SDL_FINGERUP, 7001, 0.25f, 0.1f);
    Frame();
    PushFinger(SDL_FINGERDOWN, 7003, 0, 1);
    Frame();
    ASSERT_EQ(m_Input.Touches().size(), 2u);
    // The new finger takes the freed number 0 but stands behind finger 1, so a place in the list
    // says nothing about the number.
    EXPECT_EQ(m_Input.Touches()[1].FingerId, 0);
    EXPECT_EQ(m_Input.Touches()[1].Position, Vector2(0, 0));
}

TEST_F(WindowInput, HandsOnMouseKeysAndWheel) {
    Push(SDL_MOUSEBUTTONDOWN, [](SDL_Event& event) {
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = 150;
        event.button.y = 25;
    });
    Push(SDL_KEYDOWN, [](SDL_Event& event) { event.key.keysym.sym = SDLK_ESCAPE; });
    Push(SDL_MOUSEWHEEL, [](SDL_Event& event) { event.wheel.preciseY = 1; });
    Frame();
    EXPECT_EQ(m_Input.PointerPosition(), Vector2(150, 75));
    EXPECT_EQ(m_Input.Touches().size(), 1u);
    EXPECT_TRUE(m_Input.WentDown(Key::Back));
    EXPECT_EQ(m_Input.Wheel(), 1);
}

TEST_F(WindowInput, TakesTheWholeDisplayOnlyAtItsKey) {
    Push(SDL_KEYDOWN, [](SDL_Event& event) { event.key.keysym.sym = SDLK_UP; });
    // The key before this was not F5, so the wish is refused as a whole: the width stays 200 as
    // well.
    m_Screen.SetSize(640, 480, true);
    Frame();
    EXPECT_FALSE(m_Screen.FullScreen);
    EXPECT_EQ(m_Screen.Width, 200);

    Push(SDL_KEYDOWN, [](SDL_Event& event) { event.key.keysym.sym = SDLK_F5; });
    m_Screen.SetSize(640, 480, true);
    Frame();
    // From then on the game chooses how fine the picture is.
    m_Screen.SetSize(320, 240, true);
    Frame();
    EXPECT_TRUE(m_Screen.FullScreen);
    EXPECT_EQ(m_Screen.Width, 320);
}

TEST_F(WindowInput, TellsOfSizePauseAndTheWishToQuit) {
    PushWindow(SDL_WINDOWEVENT_RESIZED, 320, 240);
    Frame();
    EXPECT_EQ(m_Screen.Width, 320);
    EXPECT_EQ(m_Window.Pixels().size(), 320u * 240u);

    PushWindow(SDL_WINDOWEVENT_MINIMIZED);
    // Taking the events is enough to change the pause and the wish to quit; no step of the app is
    // needed.
    m_Window.TakeEvents();
    EXPECT_TRUE(m_Window.Paused());
    PushWindow(SDL_WINDOWEVENT_RESTORED);
    m_Window.TakeEvents();
    EXPECT_FALSE(m_Window.Paused());

    Push(SDL_QUIT);
    m_Window.TakeEvents();
    EXPECT_TRUE(m_App.QuitRequested());
}

}  // namespace
}  // namespace engine
