// Additions to a model's clips: their speeds, and the events in the course of them.
#pragma once

#include <memory>
#include <string>
#include <unordered_set>
#include <vector>

#include "effects/particle_info.h"
#include "engine/assets/asset.h"
#include "engine/maths/vectors.h"

class Agent;
class CAnimatorExecuteEventObject;
struct SSkillDate;
namespace engine {
class Clip;
class ParticleSystem;
}  // namespace engine

// Files have this kind of trigger, but every event fires at its frame.
NAMED_ENUM(CAnimatorTriggerEventType, FireOnFrame, FireOnEnter, FireOnExit);
// What an event has the owner of the clip do. Between the break points its attacks cannot be interrupted.
NAMED_ENUM(CAnimatorExecuteType, ShowWeaponTrail, HideWeaponTrail, PlayEffect, EnterBreakPoint, LeaveBreakPoint,
           BulletShootPoint, PlaySound, TypeShakeCamera, TypeTimeScale, TypeTargetVisible, TypeOnLoginEvent,
           TypeCameraVisible);

// Models share their extensions, so an effect or a sound may be meant for just one of them.
struct ModelRestriction {
    bool IsResourceEffect(int modelId) const {
        return !IsModelResourceEffect || (ModelResourceID != 0 && modelId == ModelResourceID);
    }

    bool IsModelResourceEffect = false;
    int ModelResourceID = 0;
};

// One effect of an event.
struct CAnimatorEffectEvent : ModelRestriction {
    // The effect's own id, or the id that the player's skill has in the same place. Other owners have no say.
    int GetEffectID(int index, const engine::Ref<Agent>& owner) const;
    int GetEffectID(int index, const std::shared_ptr<SSkillDate>& skill) const;

    // Only tools of the authors read these.
    engine::Ref<engine::ParticleSystem> EffectPrefab;
    std::string EffectPrefabName;
    engine::Vector3 PosOffset;

    // An id below 1 stands for no effect.
    int EffectId = 0;
    // Whether the skill says which effect it is.
    bool SubSkillAffectEffect = false;
    ENUM_SING_PLACE EffectPlace = ENUM_SING_PLACE::SING_PLACE_BIP;
    ENUM_ASS_OBJ_TYPE BIsAssType = ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_NONE;
    float EffectTime = 0;       // in seconds
    engine::Vector3 DirOffset;  // in degrees
    // The effect ends with the clip.
    bool IsDeathFollowAnmi = true;
    // The effect stands at the point that the player chose for the skill.
    bool IsManualPoint = false;
    // The effect stays behind in the world when the clip is left.
    bool IsCancelRelevacneFollowAnmiFinish = false;
};

// One sound of an event.
struct CAnimatorAudioEvent : ModelRestriction {
    // The sound's own id, or that of the skill, as for effects.
    int GetAudioID(int index, const engine::Ref<Agent>& owner) const;

    int AudioId = 0;
    bool SubSkillAffectAudio = false;
};

// Something that happens at a frame of a clip.
class CAnimatorBaseEvent {
 public:
    CAnimatorTriggerEventType FireType = CAnimatorTriggerEventType::FireOnFrame;
    float FireTime = 0;  // in frames
    CAnimatorExecuteType EventType = CAnimatorExecuteType::ShowWeaponTrail;
    std::vector<CAnimatorEffectEvent> EffectDataList;
    // A kind of the shake table, not a row.
    int ShakeCameraID = 0;
    float TimeScaleValue = 1;
    bool TargetVisible = false;
    bool CameraVisible = false;
    // Comes with a change of the camera; empty for the scene's own sky.
    std::string SkyMaterialPath;
    std::vector<CAnimatorAudioEvent> AudioDataList;

    engine::Ref<CAnimatorExecuteEventObject> RuntimeObject;
};

// The object that the handler of a clip event is given.
class CAnimatorExecuteEventObject final : public engine::Asset {
 public:
    // Null, and reported, for anything else.
    static engine::Ref<CAnimatorExecuteEventObject> From(const engine::Ref<engine::Object>& eventObject);

    std::shared_ptr<CAnimatorBaseEvent> AnimEvent;
    std::string AnimName;
};

// The additions to one clip.
struct CAnimatorExtendData {
    using Clips = std::unordered_set<engine::Ref<engine::Clip>>;
    // Has the clip call the handler for each event. Clips are shared, so a clip that is in the set is left alone.
    void InstallOnce(const engine::Ref<engine::Clip>& clip, const std::string& handler, Clips& installed) const;

    std::string AnimName;
    float Speed = 1;
    bool SkinnedMeshRemoveRootBone = false;
    std::vector<std::shared_ptr<CAnimatorBaseEvent>> EventList;
};

// The additions to the clips of a family of models.
class CAnimatorExtend final : public engine::Asset {
 public:
    // Makes the objects that the handlers of the events are given.
    void InitAnimation();
    bool IsInitFinish() const { return m_bInitFinish; }
    void DestroyRuntimeObjects();

    std::vector<CAnimatorExtendData> ExtensionDataList;

 private:
    bool m_bInitFinish = false;
};
