#include "engine/window/window_events.h"

#include <SDL.h>

#include "engine/input/input.h"
#include "engine/input/screen.h"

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

void TakeKey(const SDL_KeyboardEvent& event) {
    constexpr struct {
        SDL_Keycode Code;
        Key Meant;
    } keys[] = {{SDLK_ESCAPE, Key::Back}, {SDLK_AC_BACK, Key::Back}, {SDLK_F2, Key::F2},
                {SDLK_F5, Key::F5},       {SDLK_RETURN, Key::Enter}, {SDLK_KP_ENTER, Key::Enter},
                {SDLK_UP, Key::Up},       {SDLK_DOWN, Key::Down},    {SDLK_z, Key::Z},
                {SDLK_x, Key::X}};
    Input& input = Single<Input>();
    bool down = event.type == SDL_KEYDOWN;
    // A key that is held down repeats; only text cares for that.
    if (down && event.keysym.sym == SDLK_BACKSPACE) input.TypeText("\b");
    if (event.repeat) return;
    for (const auto& key : keys) {
        if (key.Code == event.keysym.sym) down ? input.KeyDown(key.Meant) : input.KeyUp(key.Meant);
    }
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

}  // namespace

bool WindowEvents::Take(SDL_Window& window) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) Take(event, window);
    return m_Hidden;
}

void WindowEvents::Take(const SDL_Event& event, SDL_Window& window) {
    switch (event.type) {
        case SDL_QUIT:
            App::Get().Quit();
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            TakeKey(event.key);
            TakeStickKey(event.key);
            break;
        case SDL_TEXTINPUT:
            Single<Input>().TypeText(event.text.text);
            break;
        case SDL_MOUSEWHEEL:
            Single<Input>().TurnWheel(event.wheel.preciseY);
            if (!m_ButtonDown) m_Wheel.Turn(event.wheel.preciseY);
            break;
        case SDL_MOUSEMOTION:
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            // The mouse that SDL makes of a finger would be a second touch. `which` lies at the same place in all mouse
            // events.
            if (event.button.which == SDL_TOUCH_MOUSEID) break;
            TakeMouse(event, window);
            if (event.type != SDL_MOUSEMOTION && event.button.button == SDL_BUTTON_LEFT)
                m_ButtonDown = event.type == SDL_MOUSEBUTTONDOWN;
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            TakeFinger(event.tfinger);
            break;
        case SDL_WINDOWEVENT:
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

void WindowEvents::MoveStandIns(const StickFinger::Place& stick) {
    m_Wheel.Report();
    m_Stick.Report(stick);
}

void WindowEvents::TakeStickKey(const SDL_KeyboardEvent& event) {
    // The keys count by their place on the keyboard, whatever letters they have there.
    using Way = StickFinger::Way;
    constexpr std::pair<SDL_Scancode, Way> keys[] = {{SDL_SCANCODE_W, Way::Up},
                                                     {SDL_SCANCODE_A, Way::Left},
                                                     {SDL_SCANCODE_S, Way::Down},
                                                     {SDL_SCANCODE_D, Way::Right}};
    for (auto [code, way] : keys) {
        if (code == event.keysym.scancode) m_Stick.Hold(way, event.type == SDL_KEYDOWN);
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
