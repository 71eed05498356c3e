#include "engine/window/stick_finger.h"

#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/widgets/text_input.h"

namespace engine {

namespace {

// A number beyond those of the fingers that two hands have.
constexpr int StickFingerId = 10;
// As a share of the screen's height: farther than any knob goes.
constexpr float StickReach = 0.15f;

}  // namespace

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
