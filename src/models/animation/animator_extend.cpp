/*
 * Turns the authored events of an extension into events of the engine's clips, and picks the ids
 * of their effects and sounds. InitAnimation gives each event a runtime object that points back to
 * it, and InstallOnce hangs that object on the clip. InitAnimation therefore has to come first, or
 * the clip would carry null objects. A handler gets the object back and turns it into the event
 * with From.
 */
#include "models/animation/animator_extend.h"

#include "actors/agent.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "core/logger.h"
#include "engine/animation/clip.h"
#include "tables/records/skill_date.h"

using engine::Ref;

// The skill that a player uses; null for all other actors, and without a skill.
static std::shared_ptr<SSkillDate> SkillRowOfPlayer(const Ref<Agent>& owner) {
    if (!owner || !owner->IsPlayer()) return nullptr;
    auto skill = owner->AttackManager->Skill;
    return skill ? skill->SkillDate : nullptr;
}

int CAnimatorEffectEvent::GetEffectID(int index, const Ref<Agent>& owner) const {
    return GetEffectID(index, SkillRowOfPlayer(owner));
}

int CAnimatorEffectEvent::GetEffectID(int index, const std::shared_ptr<SSkillDate>& skill) const {
    // The skill's id needs both a skill and the flag. A monster's effect keeps EffectId even with
    // the flag set, since SkillRowOfPlayer finds no row for it.
    return skill && SubSkillAffectEffect ? skill->GetEffectID(index) : EffectId;
}

int CAnimatorAudioEvent::GetAudioID(int index, const Ref<Agent>& owner) const {
    auto skill = SkillRowOfPlayer(owner);
    return skill && SubSkillAffectAudio ? skill->GetAudioID(index) : AudioId;
}

Ref<CAnimatorExecuteEventObject> CAnimatorExecuteEventObject::From(const Ref<engine::Object>& eventObject) {
    auto found = engine::As<CAnimatorExecuteEventObject>(eventObject);
    if (!found) Logger::LogError("Invalid CAnimatorExecuteEventObject Object.");
    return found;
}

void CAnimatorExtendData::InstallOnce(const Ref<engine::Clip>& clip, const std::string& handler,
                                      Clips& installed) const {
    // The insertion is also the test. Without it, a second model with the same clip would append
    // the events again, and each would fire twice.
    if (!clip || !installed.insert(clip).second) return;
    // Models are loaded anew for every scene.
    std::erase_if(installed, [](const auto& known) { return !known; });
    for (const auto& event : EventList) {
        // Frames become seconds here: frame 15 of a clip with 30 frames a second fires at 0.5.
        if (event) clip->Events.push_back({event->FireTime / clip->FrameRate, handler, event->RuntimeObject});
    }
}

void CAnimatorExtend::InitAnimation() {
    for (const CAnimatorExtendData& data : ExtensionDataList) {
        for (const auto& event : data.EventList) {
            if (!event) continue;
            event->RuntimeObject = new CAnimatorExecuteEventObject;
            event->RuntimeObject->AnimEvent = event;
            event->RuntimeObject->AnimName = data.AnimName;
        }
    }
    // GetExtension reads this, so that the objects are made once and not anew for each model that
    // asks.
    m_bInitFinish = true;
}

void CAnimatorExtend::DestroyRuntimeObjects() {
    for (const CAnimatorExtendData& data : ExtensionDataList) {
        for (const auto& event : data.EventList) {
            if (event) engine::Destroy(std::exchange(event->RuntimeObject, nullptr));
        }
    }
}
