#pragma once

#include <cstdint>
#include <string>

#include "world/object_kinds.h"

// What the servers say of any world object, and how strongly its goals pull it.
class BaseInitData {
 public:
    virtual ~BaseInitData() = default;

    // In MoveLayerMode: the object is in the air.
    static constexpr uint8_t FlightLayer = 0x10;
    bool IsFlyMove() const { return !(MoveLayerMode & FlightLayer); }
    // Both objects are in the same copy of the scene, or both in none.
    bool SharesPlaneWith(const BaseInitData& other) const {
        return PlaneID > 0 ? other.PlaneID == PlaneID : other.PlaneID < 1;
    }

    // Delays of the goal planner in seconds.
    float GoapGoToDelay = 0.1f;
    float GoapAttackTargetDelay = 0;
    float GoapLookAtTargetDelay = 0.5f;
    float GoapFollowDelay = 1;
    // How strongly each goal of the planner pulls.
    float GoapFlyPrepare = 20;
    float GoapMoveRelevancy = 30;
    float GoapFightToStand = 35;
    float GoapAttackMoveRelevancy = 40;
    float GoapAttackTargetAutoSkillRelevancy = 50;
    float GoapAttackTargetManualSkillRelevancy = 60;
    float GoapAttackEndRelevancy = 80;
    float GoapGotoRelevancy = 100;
    float GoapCollectRelevancy = 120;
    float GoapGiddyRelevancy = 130;
    float GoapReactToInjuryRelevancy = 140;
    float GoapAttackHitStraightRelevancy = 150;
    float GoapAttackHitRetreatRelevancy = 160;
    float GoapAttackHitFlightRelevancy = 170;
    float GoapAttackHitFlySkyRelevancy = 180;
    float GoapAttackReachTargetRelevancy = 190;
    float GoapFollowRelevancy = 200;
    float GoapAttackGrabMoveRelevancy = 210;
    float GoapReactToDeathRelevancy = 350;
    float GoapFlyRelevancy = 800;
    float GoapBornRelevancy = 1000;

    // The servers' id of the living object.
    int CRID = -1;
    // The copy of the scene that the object is in; none below 1.
    int PlaneID = 0;
    // The object's row in the table of its kind.
    int ExcelID = 0;
    ::BrObjType BrObjType = ::BrObjType::CtNone;
    std::string Name;
    uint8_t MoveLayerMode = 0;
};
