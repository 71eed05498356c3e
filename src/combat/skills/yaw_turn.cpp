#include "combat/skills/yaw_turn.h"

#include <algorithm>
#include <limits>

YawTurn::YawTurn(const engine::Vector3& start, const engine::Vector3& target) : Current(start), Target(target) {
    float difference = Target.y - Current.y;
    if (std::abs(difference) < 180) return;
    float shortWay = 360 - std::abs(difference);
    if (difference < 0)
        Current.y = Target.y - shortWay;
    else
        Target.y = Current.y - shortWay;
}

int YawTurn::CountSteps(float speed) const {
    double steps = std::ceil(std::abs(Target.y - Current.y) / std::abs(speed));
    return steps < std::numeric_limits<int>::max() ? int(steps) : 0;
}

float YawTurn::Step(float speed) {
    float advance = std::clamp(Target.y - Current.y, -std::abs(speed), std::abs(speed));
    Current.y += advance;
    return advance;
}
