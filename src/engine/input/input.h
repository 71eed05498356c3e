// Touches, keys and the pointer, sampled once for each frame.
#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/objects/app.h"

namespace engine {

NAMED_ENUM(TouchPhase, Began, Moved, Stationary, Ended, Cancelled);

// One finger in one frame.
struct Touch {
    int FingerId = 0;
    Vector2 Position;  // pixels, y up
    TouchPhase Phase = TouchPhase::Began;

    bool Over() const { return Phase == TouchPhase::Ended || Phase == TouchPhase::Cancelled; }
};

NAMED_ENUM(Key, Back, F2, F5, Enter, Up, Down, Z, X, MiddleButton);

// What the player did, as one frame sees it. The window reports to the second half of the class, and so do tests.
class Input final : public FrameService {
 public:
    // The id of the finger that the left mouse button is.
    static constexpr int MouseFinger = 0;

    // In the order in which the touches began. One that ends is still listed in its last frame.
    const std::vector<Touch>& Touches() const { return m_Touches; }
    // The place of the first touch; without one, where the pointer was last.
    Vector2 PointerPosition() const { return m_Pointer; }
    // Where the mouse was reported last, whatever the touches do.
    Vector2 MousePosition() const { return m_Mouse; }
    // While a text is being written, only the keys that edit the text or leave it do anything.
    bool WentDown(Key key) const { return m_Keys.Down >> key & 1 && Acts(key); }
    bool WentUp(Key key) const { return m_Keys.Up >> key & 1 && Acts(key); }
    // Turns of the mouse wheel, away from the player above 0.
    float Wheel() const { return m_Keys.Wheel; }
    // Written this frame; "\b" takes back the character before it.
    const std::string& TypedText() const { return m_Keys.Text; }
    // A mouse was used last, not a finger.
    bool UsesMouse() const { return m_UsesMouse; }

    // What is reported here counts from the next frame on. A finger has one phase in each frame: what it did beyond
    // that waits for the frame after.
    void TouchDown(int finger, Vector2 position) { Report(finger, TouchPhase::Began, position); }
    void TouchMove(int finger, Vector2 position) { Report(finger, TouchPhase::Moved, position); }
    void TouchUp(int finger) { Report(finger, TouchPhase::Ended, {}); }
    void TouchCancel(int finger) { Report(finger, TouchPhase::Cancelled, {}); }
    // A finger that keys stand for: the mouse stays in use.
    void StandInDown(int finger, Vector2 position) { m_Reports.push_back({finger, position, TouchPhase::Began}); }
    void MouseMove(Vector2 position);
    void MouseButton(bool down, Vector2 position);
    void KeyDown(Key key) { (key == Key::Enter ? NextLine() : m_NextKeys.back()).Down |= 1u << key; }
    void KeyUp(Key key) { m_NextKeys.back().Up |= 1u << key; }
    void TurnWheel(float turns) { m_NextKeys.back().Wheel += turns; }
    void TypeText(const std::string& text) { NextLine().Text += text; }

    void OnInput() override;

 private:
    struct Keys {
        uint32_t Down = 0, Up = 0;
        float Wheel = 0;
        std::string Text;
    };

    static bool Acts(Key key);
    // What is written after Enter is no part of the line that the key ends, and waits for the frame after.
    Keys& NextLine();
    void Report(int finger, TouchPhase phase, Vector2 position);
    // False when this frame's phase of the finger is settled already.
    bool Take(const Touch& report);

    std::vector<Touch> m_Touches, m_Reports;
    Vector2 m_Pointer, m_Mouse;
    Keys m_Keys;
    std::deque<Keys> m_NextKeys{1};  // of the next frames
    bool m_UsesMouse = false;
};

}  // namespace engine
