#include "engine/window/stand_in_fingers.h"

#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/widgets/text_input.h"
#include "engine/widgets/touch_events.h"

namespace engine {

namespace {

// Numbers beyond those of the fingers that two hands have.
constexpr int StickFingerId = 10, FirstWheelFingerId = 11, SecondWheelFingerId = 12;

constexpr float FramesPerTurn = 3, MostWheelFrames = 9;
// In pixels: the way of each finger in a frame, and how near they come to each other.
constexpr float WheelStep = 6, LeastWheelReach = 2;
// As a share of the screen's height: farther than any knob goes.
constexpr float StickReach = 0.15f;

}  // namespace

void WheelFingers::Turn(float turns) {
    // A third finger would make another gesture of the wheel's two.
    bool taken = Single<TouchEvents>().Hovered() || !std::ranges::all_of(Single<Input>().Touches(), &Touch::Over);
    if (taken && !m_Down) return;
    m_Frames = std::clamp(m_Frames + turns * FramesPerTurn, -MostWheelFrames, MostWheelFrames);
}

void WheelFingers::Report() {
    bool moves = std::abs(m_Frames) >= 1;
    float way = m_Frames > 0 ? 1 : -1;
    if (m_Down && (!moves || m_Reach + way * WheelStep < LeastWheelReach)) {
        for (int finger : {FirstWheelFingerId, SecondWheelFingerId}) Single<Input>().TouchUp(finger);
        m_Down = false;
        return;
    }
    if (!moves) return;
    if (m_Down) {
        m_Frames -= way;
        m_Reach += way * WheelStep;
    } else {
        // The fingers begin as near to the pointer as their way allows, so that they do not come down on a widget
        // beside it.
        m_Middle = Single<Input>().MousePosition();
        m_Reach = LeastWheelReach + (way > 0 ? 0 : std::floor(-m_Frames) * WheelStep);
    }
    Place(!std::exchange(m_Down, true));
}

void WheelFingers::Place(bool beginning) const {
    Input& input = Single<Input>();
    for (auto [finger, side] : {std::pair(FirstWheelFingerId, -1.0f), std::pair(SecondWheelFingerId, 1.0f)}) {
        Vector2 place = m_Middle + Vector2(side * m_Reach, 0);
        beginning ? input.StandInDown(finger, place) : input.TouchMove(finger, place);
    }
}

void StickFinger::Report(const Place& stick) {
    auto along = [&](Way forth, Way back) { return float(m_Held[size_t(forth)]) - float(m_Held[size_t(back)]); };
    Vector2 way = Vector2(along(Way::Right, Way::Left), along(Way::Up, Way::Down)).Normalized();
    std::optional<Vector2> place = way != Vector2() && stick && !TextInput::IsWriting() ? stick() : std::nullopt;
    Input& input = Single<Input>();
    if (!place) {
        // A finger that is lifted would click a button that covers the stick.
        if (std::exchange(m_Down, false)) input.TouchCancel(StickFingerId);
    } else if (!std::exchange(m_Down, true)) {
        input.StandInDown(StickFingerId, *place);
    } else {
        input.TouchMove(StickFingerId, *place + way * (StickReach * float(Single<Screen>().Height)));
    }
}

}  // namespace engine
