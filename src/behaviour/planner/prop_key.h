#pragma once

#include "engine/base/enum_names.h"

// The facts that an actor's planner reasons about.
NAMED_ENUM(PropKey, Invalid = -1, Idling, InFightState, InBlock, InDodge, AtTargetPos, AttackTarget, AttackEnd,
           AttackMove, InAttackRange, PlayAnim, OrderType, EventType, Follow, Fly, InBorn, TypeCollect, Giddy,
           TypeFightHitStraight, TypeFightHitRetreat, TypeFightHitFlight, TypeFightHitFlySky, TypeFightReachTarget,
           TypeFightGrabMove, TypeFightToStand, TypeFlyPrepare, Count);

// What has happened to an actor, as the fact EventType says it.
NAMED_ENUM(GoapEventType, None, Injury, Died, HitBlocked, Knockdown, InInjury);
