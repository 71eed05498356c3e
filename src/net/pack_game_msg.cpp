/*
 * Turns coordinates and angles into steps of fixed size; adding 0.5 before the conversion rounds
 * positive values to the nearest step.
 */
#include "net/pack_game_msg.h"

#include <stdexcept>

#include "core/logger.h"
#include "engine/base/integers.h"

static constexpr int ExactSteps = 23040;

uint16_t PositionPacking::PackMsgPosValue(float fPos) {
    // 12.34 becomes 247, which unpacks to 12.35.
    return uint16_t(engine::ToInt32(fPos * MSG_POS_PRECISION_INV + 0.5f));
}

uint16_t PackGameMsg::PackMsgPosValue(float fPos) {
    // The largest coordinate that fits is 3276.75.
    if (fPos * MSG_POS_PRECISION_INV > 65535) {
        Logger::LogError("严重错误！！！！！！！！！！！数据类型越界");
        return 0;
    }
    return PositionPacking::PackMsgPosValue(fPos);
}

uint16_t PackGameMsg::WriteExactDir(float fDir) {
    int steps = engine::ToInt32(fDir * 3666.9297f + 0.5f) % ExactSteps;
    // The remainder keeps its sign, so -100 steps become 22940.
    return uint16_t(steps < 0 ? steps + ExactSteps : steps);
}

uint8_t PackGameMsg::WriteDir256(float fValue) {
    int steps = engine::RoundToInt32(fValue * OU_2PI_R * 256);
    if (steps >= 0 && steps <= 255) return uint8_t(steps);
    throw std::out_of_range(fmt::format("Expected an angle from 0 to below a turn, found {}", fValue));
}
