#pragma once

#include "engine/base/enum_names.h"

// What a character is doing.
NAMED_ENUM(MotionType, None, Walk, TypeRun_1, Run_2, Sprint, Roll, Attack, AttackEnd, Block, Injury, TypeCollect, Giddy,
           Knockdown, Fly, Fly01, Fly02, Fly03, FlyIdle01, Death, TypeIdle, TypeFightHitStraight, TypeFightHitRetreat,
           TypeFightHitFlight, TypeFightHitFlySky, TypeFightReachTarget, TypeFightGrabMove, TypeFightToStand,
           TypePeaceIdle, TypePeaceRun, TypePeaceFly_1, TypePeaceFly_2, TypePeaceFly_3, TypePeaceFlyIdle,
           TypePeaceRideIdle, TypePeaceRideRun, TypeFlyPrepare);
