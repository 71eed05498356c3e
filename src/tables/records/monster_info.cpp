/*
 * Turns a monster's raw cells into a flight time and into yes or no for each hit reaction, where
 * only a cell of exactly 1 means yes.
 */
#include "tables/records/monster_info.h"

#include "engine/objects/app.h"

float MonsterInfo::GetDeadHitFlyDistance() const {
    // Distances from 2 to 4 at speed 8 give 0.25 to 0.5 seconds.
    return engine::App::Get().Random.Range(FlyMin, FlyMax) / FlySpeed;
}

bool MonsterInfo::IsTriggerHitEffect(ENUM_HIT_EFFECT type) const {
    switch (type) {
        case ENUM_HIT_EFFECT::TYPE_HIT_STRAIGHT:
            return HitStraight == 1;
        case ENUM_HIT_EFFECT::TYPE_HIT_RETREAT:
            return HitRetreat == 1;
        case ENUM_HIT_EFFECT::TYPE_HIT_FLIGHT:
            return HitFlight == 1;
        case ENUM_HIT_EFFECT::TYPE_HIT_FLYSKY:
            return HitFlySky == 1;
        default:
            return false;
    }
}
