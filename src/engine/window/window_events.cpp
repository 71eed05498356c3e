#include "engine/window/window_events.h"

#include <SDL.h>

#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/widgets/text_input.h"

namespace engine {

namespace {

constexpr int64_t None = -1;

// From shares of the window, y down, to pixels of the screen, y up.
Vector2 ToScreen(float x, float y) {
    const Screen& screen = Single<Screen>();
    return {x * float(screen.Width), (1 - y) * float(screen.Height)};
}

Vector2 MousePosition(SDL_Window& window, int x, int y) {
    int width, height;
    SDL_GetWindowSize(&window, &width, &height);
    return ToScreen(float(x) / float(width), float(y) / float(height));
}

// The keys that steer count by their place on the keyboard, whatever letters they have there.
constexpr std::pair<SDL_Scancode, StickFinger::Way> StickKeys[] = {{SDL_SCANCODE_W, StickFinger::Way::Up},
                                                                   {SDL_SCANCODE_A, StickFinger::Way::Left},
                                                                   {SDL_SCANCODE_S, StickFinger::Way::Down},
                                                                   {SDL_SCANCODE_D, StickFinger::Way::Right}};

// Whether the key at this place stands for the letter. Where no key has the letter, as on a Russian keyboard, or where
// that key steers, as Z does on a French one, the key in the letter's usual place stands for it.
bool StandsFor(SDL_Scancode place, SDL_Keycode letter, SDL_Scancode usualPlace) {
    SDL_Scancode own = SDL_GetScancodeFromKey(letter);
    bool steers = std::ranges::any_of(StickKeys, [&](const auto& key) { return key.first == own; });
    return place == (own == SDL_SCANCODE_UNKNOWN || steers ? usualPlace : own);
}

std::optional<Key> MeaningOf(const SDL_Keysym& pressed) {
    constexpr std::pair<SDL_Keycode, Key> keys[] = {
        {SDLK_ESCAPE, Key::Back},  {SDLK_AC_BACK, Key::Back},   {SDLK_F2, Key::F2}, {SDLK_F5, Key::F5},
        {SDLK_RETURN, Key::Enter}, {SDLK_KP_ENTER, Key::Enter}, {SDLK_UP, Key::Up}, {SDLK_DOWN, Key::Down}};
    for (auto [code, key] : keys) {
        if (code == pressed.sym) return key;
    }
    if (StandsFor(pressed.scancode, SDLK_z, SDL_SCANCODE_Z)) return Key::Z;
    if (StandsFor(pressed.scancode, SDLK_x, SDL_SCANCODE_X)) return Key::X;
    return {};
}

void TakeMouse(const SDL_Event& event, SDL_Window& window) {
    Input& input = Single<Input>();
    bool down = event.type == SDL_MOUSEBUTTONDOWN;
    if (event.type == SDL_MOUSEMOTION) return input.MouseMove(MousePosition(window, event.motion.x, event.motion.y));
    if (event.button.button == SDL_BUTTON_LEFT) {
        input.MouseButton(down, MousePosition(window, event.button.x, event.button.y));
    } else if (event.button.button == SDL_BUTTON_MIDDLE) {
        down ? input.KeyDown(Key::MiddleButton) : input.KeyUp(Key::MiddleButton);
    }
}

// While nobody writes, an input method would take the letters that are keys.
void FollowWriting() {
    bool writes = TextInput::IsWriting();
    if (writes == bool(SDL_IsTextInputActive())) return;
    writes ? SDL_StartTextInput() : SDL_StopTextInput();
}

}  // namespace

bool WindowEvents::Take(SDL_Window& window) {
    FollowWriting();
    SDL_PumpEvents();
    FollowSize(window);
    SDL_Event event;
    while (SDL_PollEvent(&event)) Take(event, window);
    return m_Hidden;
}

// In a window of another size the mouse is at another place, though nobody has dragged it there.
void WindowEvents::FollowSize(SDL_Window& window) {
    std::tuple<int, int, bool> size(0, 0, Single<Screen>().FullScreen);
    SDL_GetWindowSize(&window, &std::get<0>(size), &std::get<1>(size));
    if (std::exchange(m_Size, size) != size) Single<Input>().TouchCancel(Input::MouseFinger);
}

void WindowEvents::Take(const SDL_Event& event, SDL_Window& window) {
    switch (event.type) {
        case SDL_QUIT:
            App::Get().Quit();
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            TakeKey(event.key);
            break;
        case SDL_TEXTINPUT:
            if (m_Writes) Single<Input>().TypeText(event.text.text);
            break;
        case SDL_MOUSEWHEEL:
            Single<Input>().TurnWheel(event.wheel.preciseY);
            break;
        case SDL_MOUSEMOTION:
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            // The mouse that SDL makes of a finger would be a second touch. `which` lies at the same place in all mouse
            // events.
            if (event.button.which != SDL_TOUCH_MOUSEID) TakeMouse(event, window);
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            TakeFinger(event.tfinger);
            break;
        case SDL_WINDOWEVENT:
            // The button may be let go over the other window.
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Single<Input>().TouchCancel(Input::MouseFinger);
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) m_Hidden = true;
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) m_Hidden = false;
            // In full screen the game chooses how fine its picture is, and the window stretches it.
            if (event.window.event == SDL_WINDOWEVENT_RESIZED && !Single<Screen>().FullScreen) {
                Single<Screen>().SetSize(event.window.data1, event.window.data2, false);
            }
            break;
        case SDL_APP_DIDENTERBACKGROUND:
            m_Hidden = true;
            break;
        case SDL_APP_WILLENTERFOREGROUND:
            m_Hidden = false;
            break;
    }
}

void WindowEvents::TakeKey(const SDL_KeyboardEvent& event) {
    Input& input = Single<Input>();
    bool down = event.type == SDL_KEYDOWN;
    // A key that is held down repeats; only text cares for that.
    if (down && event.keysym.sym == SDLK_BACKSPACE) input.TypeText("\b");
    if (event.repeat) return;
    // What was held before the text began, as by a player who runs, is no part of it.
    m_Writes = !down || TextInput::IsWriting();
    if (auto key = MeaningOf(event.keysym)) down ? input.KeyDown(*key) : input.KeyUp(*key);
    for (auto [place, way] : StickKeys) {
        if (place == event.keysym.scancode) m_Stick.Hold(way, down);
    }
}

void WindowEvents::TakeFinger(const SDL_TouchFingerEvent& event) {
    Input& input = Single<Input>();
    int finger = FingerNumber(event.fingerId);
    Vector2 place = ToScreen(event.x, event.y);
    if (event.type == SDL_FINGERDOWN) return input.TouchDown(finger, place);
    if (event.type == SDL_FINGERMOTION) return input.TouchMove(finger, place);
    input.TouchUp(finger);
    m_Fingers[size_t(finger)] = None;
}

int WindowEvents::FingerNumber(int64_t finger) {
    auto found = std::find(m_Fingers.begin(), m_Fingers.end(), finger);
    if (found == m_Fingers.end()) found = std::find(m_Fingers.begin(), m_Fingers.end(), None);
    if (found == m_Fingers.end()) found = m_Fingers.insert(found, None);
    *found = finger;
    return int(found - m_Fingers.begin());
}

}  // namespace engine
