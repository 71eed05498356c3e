#include "engine/input/input.h"

#include "engine/widgets/text_input.h"

namespace engine {

namespace {

// The keys that were pressed as letters, and are still held.
struct WrittenKeys {
    uint32_t Held = 0;
};

}  // namespace

bool Input::Acts(Key key) {
    bool isNoLetter = key == Key::Enter || key == Key::Up || key == Key::Down || key == Key::Back;
    return isNoLetter || key == Key::MiddleButton || !TextInput::IsWriting();
}

void Input::Report(int finger, TouchPhase phase, Vector2 position) {
    if (phase == TouchPhase::Began) m_UsesMouse = false;
    m_Reports.push_back({finger, position, phase});
}

void Input::MouseMove(Vector2 position) {
    m_Mouse = position;
    m_UsesMouse = true;
    m_Reports.push_back({MouseFinger, position, TouchPhase::Moved});
}

void Input::MouseButton(bool down, Vector2 position) {
    MouseMove(position);
    m_Reports.push_back({MouseFinger, position, down ? TouchPhase::Began : TouchPhase::Ended});
}

Input::Keys& Input::NextLine() {
    if (m_NextKeys.back().Down >> Key::Enter & 1) m_NextKeys.emplace_back();
    return m_NextKeys.back();
}

void Input::OnInput() {
    m_Keys = m_NextKeys.front();
    m_NextKeys.pop_front();
    if (m_NextKeys.empty()) m_NextKeys.emplace_back();
    // The last letter of a text may be let go after the text is sent.
    uint32_t& letters = Single<WrittenKeys>().Held;
    for (int key = 0; key <= Key::MiddleButton; ++key) {
        uint32_t bit = 1u << key;
        if (m_Keys.Down & bit) letters = Acts(Key(key)) ? letters & ~bit : letters | bit;
    }
    m_Keys.Up &= ~std::exchange(letters, letters & ~m_Keys.Up);
    std::erase_if(m_Touches, [](const Touch& touch) { return touch.Over(); });
    for (Touch& touch : m_Touches) touch.Phase = TouchPhase::Stationary;

    std::vector<Touch> later;
    for (const Touch& report : std::exchange(m_Reports, {})) {
        bool waits = std::any_of(later.begin(), later.end(),
                                 [&](const Touch& earlier) { return earlier.FingerId == report.FingerId; });
        if (waits || !Take(report)) later.push_back(report);
    }
    m_Reports = std::move(later);

    if (!m_Touches.empty())
        m_Pointer = m_Touches.front().Position;
    else if (m_UsesMouse)
        m_Pointer = m_Mouse;
}

bool Input::Take(const Touch& report) {
    auto touch = std::find_if(m_Touches.begin(), m_Touches.end(),
                              [&](const Touch& one) { return one.FingerId == report.FingerId; });
    if (touch == m_Touches.end()) {
        if (report.Phase == TouchPhase::Began) m_Touches.push_back(report);
        return true;
    }
    if (touch->Phase == TouchPhase::Began || touch->Over()) return false;
    if (report.Over()) {
        touch->Phase = report.Phase;
    } else if (!(touch->Position == report.Position)) {
        touch->Position = report.Position;
        touch->Phase = TouchPhase::Moved;
    }
    return true;
}

}  // namespace engine
