#pragma once

#include "engine/base/ref.h"
#include "tables/kinds/change_type.h"
#include "tables/record.h"

namespace engine {
class SceneObject;
}

#define MODEL_RES_INFO_COLUMNS(column)                   \
    column(int, ModelID, "id")                           \
    column(std::string, ResourceName, "r+C:Pesource")    \
    column(float, ModelScale, "model_zoom")              \
    column(float, ModelRadius, "model_radius")           \
    column(float, ShadowSize, "shadow_size")             \
    column(float, HudOffy, "hud_offy")                   \
    column(uint8_t, ChangeType, "part")                  \
    column(std::string, PathChangeRes, "changePos")      \
    column(std::string, PathOriginalRes, "originalPos")  \
    column(std::string, AnimationName, "Animation_name") \
    column(std::string, TypeHead, "part1")               \
    column(std::string, TypeBody, "part2")               \
    column(std::string, TypeArm, "part3")                \
    column(int, TypeWingOpen, "part4")                   \
    column(std::string, TypeOther, "part5")              \
    column(int, TypeWingClose, "part6")                  \
    column(uint16_t, BornTime, "born_time")              \
    column(uint8_t, TimeHitStraight, "hit_time")         \
    column(uint8_t, TimeHitRetreat, "repel_time")        \
    column(uint8_t, TimeHitFlight, "fly_time")           \
    column(uint8_t, FlyTime1, "fly_time1")               \
    column(uint8_t, FloatingTime, "floating_time")       \
    column(uint8_t, FloatingTime1, "floating_time1")     \
    column(uint8_t, DeathStartFrame, "begin_frame")      \
    column(uint8_t, DeathEndFrame, "finish_frame")       \
    column(float, DeathMinDistance, "least_distance")    \
    column(float, DeathMaxdistance, "most_distance")     \
    column(float, ModelHud, "model_hud")                 \
    column(uint8_t, NPCDistance, "NPC_distance")         \
    column(uint8_t, IsShowTaskExclamation, "Display_rule")

// A model: its template, its measures and the slot that it fills on a character. Times are frames at 30 per second.
struct CModelResInfo {
    TABLE_RECORD(CModelResInfo, "modelres", MODEL_RES_INFO_COLUMNS)

    bool IsPlayerResource() const { return ModelID < 20000; }
    static bool IsNullResource(std::string_view name) { return name.empty() || name == "nul"; }
    bool IsNullAnimationFile() const { return IsNullResource(AnimationName); }
    EChangeType GetChangeType() const { return static_cast<EChangeType>(ChangeType); }

    // How far from the model someone who walks to it stops.
    float GetOffsetDistance(bool bNPC) const { return bNPC ? NPCDistance : ModelRadius; }
    // In seconds: the fade after a deadly knock, and the start and the length of the slide in death.
    float GetHitFlightTime() const { return FlyTime1 / 30.0f; }
    float GetStartTime() const { return DeathStartFrame / 30.0f; }
    float GetMoveTime() const { return (DeathEndFrame - DeathStartFrame) / 30.0f; }
    // How far the model slides in death; another distance each time.
    float GetDistance() const;

    using ObjectList = std::vector<engine::Ref<engine::SceneObject>>;
    // The child that PathChangeRes leads to.
    engine::Ref<engine::SceneObject> GetTargetObject(const engine::Ref<engine::SceneObject>& parent) const;
    // The list with those parts of the model added that its clips hide and show.
    ObjectList AddTargetVisibleList(ObjectList list, const engine::Ref<engine::SceneObject>& parent) const;
    static void ChangTargetListValue(const ObjectList& list, bool active);
};
