#pragma once

#include "engine/maths/vectors.h"

// A turn about the vertical axis that goes the short way, in steps of equal size. Actors and aim zones turn like this.
// All angles are Euler angles in degrees.
class YawTurn {
 public:
    static constexpr float StepSeconds = 1.0f / 30;

    YawTurn(const engine::Vector3& start, const engine::Vector3& target);

    // 0 at a speed of 0.
    int CountSteps(float speed) const;
    // Advances by the speed, or by what is left, and answers by how much, with its sign.
    float Step(float speed);

    // The yaws of both leave 0 to 360 where the way leads through 0.
    engine::Vector3 Current, Target;

    // Stands for no target: no turn has this one.
    static constexpr engine::Vector3 NoTarget{100000, 100000, 100000};
};
