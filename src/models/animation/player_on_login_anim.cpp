/*
 * Turns events placed in a character's clips into sounds, effects and script calls. Init has to
 * run first: it names the clips, looks up the model's row and installs the events of the extension
 * named there. When a clip reaches such an event, OnOnLoginAnimationEvent chooses the reaction by
 * its type. Effects use the skill and position last given to SetSubSkillData, and CloseAllEffects
 * removes those recorded in m_DicEffect.
 */
#include "models/animation/player_on_login_anim.h"

#include <algorithm>

#include "audio/music_manage.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/particle_manager.h"
#include "engine/animation/state_machine.h"
#include "engine/base/format.h"
#include "models/animation/animator_extend.h"
#include "models/animation/animator_extend_manage.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/model_res_info.h"
#include "world/scene_manager.h"

namespace {

// Being a type of its own, it gives engine::Single a separate set of clips for the login, shared
// by the characters instead of kept by each.
struct ClipsOfTheLogin {
    CAnimatorExtendData::Clips WithEvents;
};

}  // namespace

void CPlayerOnLoginAnim::Init() {
    m_SceneMng = Ioo::SceneManager();
    m_Animator = Host().Get<engine::StateMachine>();
    // Has to come before InitAnimExtension, which finds clips by the name set here and replaces
    // the normal speed with the extension's.
    SetAllAnimationData();
    if (m_ModelID == 0)
        return Logger::LogError(engine::Format("{0}'s {1} component's modelID is null", Name(), "CPlayerOnLoginAnim"));
    auto row = Row<CModelResInfo>(m_ModelID);
    if (!row)
        return Logger::LogError("modelres table does not contain this model id info ::::" + std::to_string(m_ModelID));
    InitAnimExtension(row->AnimationName);
}

void CPlayerOnLoginAnim::SetAllAnimationData() {
    for (const auto& animation : m_AllAnimations) {
        if (animation && animation->clip)
            animation->NameAfterClip();
        else
            Logger::LogError("动画片段不存在:::" + Name());
    }
}

void CPlayerOnLoginAnim::InitAnimExtension(const std::string& fileName) {
    auto extension = CAnimatorExtendManage::Instance().GetExtension(fileName);
    if (!extension) return Logger::LogError("this CAnimatorExtension does not find which name is " + fileName);
    for (const CAnimatorExtendData& data : extension->ExtensionDataList) {
        auto found = std::ranges::find_if(
            m_AllAnimations, [&](const auto& animation) { return animation && animation->clipName == data.AnimName; });
        if (found == m_AllAnimations.end()) continue;
        // The string is the name of the method that takes the events, so the two have to be
        // renamed together.
        data.InstallOnce((*found)->clip, "OnOnLoginAnimationEvent", engine::Single<ClipsOfTheLogin>().WithEvents);
        (*found)->speed = data.Speed;
    }
}

void CPlayerOnLoginAnim::SetSubSkillData(const std::shared_ptr<SSkillDate>& skill, float x, float y, float z) {
    m_SSkillData = skill;
    m_vecManualSelectPosition = {x, y, z};
}

void CPlayerOnLoginAnim::OnOnLoginAnimationEvent(const engine::Ref<engine::Object>& eventObject) {
    auto fired = engine::As<CAnimatorExecuteEventObject>(eventObject);
    if (!fired) return Logger::LogError("Invalid AnimEventRuntime Object.");
    auto event = fired->AnimEvent;
    if (!event) return;
    switch (event->EventType) {
        case CAnimatorExecuteType::TypeOnLoginEvent:
            // The script gets the name of the mirrored state: for Attack01 it is Attack01_mirror.
            CallLua("CreateAndSelectRoleScene.OnAnimationStateExit",
                    {m_Animator, fired->AnimName + CMotionManager::MirrorSuffix});
            return;
        case CAnimatorExecuteType::PlaySound:
            return PlaySounds(*event);
        case CAnimatorExecuteType::PlayEffect:
            return PlayEffects(*event);
        default:
            return;
    }
}

void CPlayerOnLoginAnim::PlaySounds(const CAnimatorBaseEvent& event) {
    auto music = Ioo::MusicManager();
    music->SetListenerPosition(Placement().Position());
    for (const CAnimatorAudioEvent& sound : event.AudioDataList) music->LoadMusic(sound.AudioId, &Host());
}

void CPlayerOnLoginAnim::PlayEffects(const CAnimatorBaseEvent& event) {
    for (size_t i = 0; i < event.EffectDataList.size(); ++i) {
        const CAnimatorEffectEvent& entry = event.EffectDataList[i];
        // GetEffectID receives the place in the full list, so skipped entries still count. An id
        // of 0 or less, or a null request, plays nothing.
        auto request = entry.EffectId > 0 ? RequestOf(entry.GetEffectID(int(i), m_SSkillData), entry) : nullptr;
        if (!request) continue;
        // An effect at a manual point has no owner and starts at the selected position, but still
        // takes its direction from the character.
        if (entry.IsManualPoint) {
            request->Ower = nullptr;
            request->Inipos = m_vecManualSelectPosition;
            request->DirOffset = Placement().EulerAngles();
        } else {
            AttachToBone(*request);
        }
        Build(request);
    }
}

void CPlayerOnLoginAnim::CloseAllEffects() {
    // The map is emptied before the loop, so a removal that touches m_DicEffect cannot disturb the
    // iteration, and a second call finds nothing left to remove.
    for (const auto& [key, particles] : std::exchange(m_DicEffect, {})) {
        m_SceneMng->ParticleMng->RemoveElem(key);
    }
}
