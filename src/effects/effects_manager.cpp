/*
 * Plays the notices that the main player's hooks report, with sound, panel and particles, one at a
 * time. Enqueue adds a notice, PlayEffectByIndex plays the head of the queue, and
 * OnAfterPlayEffect removes it and plays the next. That end comes either from the EndWithParticles
 * routine or from a report to OnPlayEffectFinish. While the host object is inactive the queue is
 * kept, and OnEnable plays its head from the start. Level, experience and scene name notices
 * bypass the queue.
 */
#include "effects/effects_manager.h"

#include "audio/music_manage.h"
#include "core/ioo.h"
#include "engine/particles/particle_system.h"
#include "engine/tweens/tween_group.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/label.h"
#include "scripting/lua_script_mgr.h"
#include "story/films/movie_plot_manager.h"
#include "tables/find.h"
#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"
#include "ui/hud/ui_hud_float.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;

namespace {

using NoticeKind = PLAYEFFECTTYPE;

// The constant that names the notice's sound; 0 for none.
int SoundConstantOf(NoticeKind type) {
    switch (type) {
        case NoticeKind::ACCEPTTASK:
            return CTableDefine::AcceptTaskMusicID;
        case NoticeKind::COMPELETEASK:
            return CTableDefine::CompleteTaskMusicID;
        case NoticeKind::CANSUBMITTASK:
            return CTableDefine::AchieveGoalMusicID;
        case NoticeKind::BOSSWARNING:
            return CTableDefine::TypeBossWarnSoundID;
        default:
            return 0;
    }
}

void RestartTween(engine::Tween& tween) {
    tween.ToBeginning();
    tween.PlayForward();
}

void ShowTaskNotice(const Ref<engine::SceneObject>& notice) {
    if (!notice) return;
    auto fading = notice->Get<engine::AlphaTween>();
    auto growing = notice->Get<engine::ScaleTween>();
    if (!fading || !growing) return;
    RestartTween(*fading);
    RestartTween(*growing);
}

void ShowParticles(const Ref<engine::ParticleSystem>& particles, bool isShown) {
    if (particles) particles->Host().SetActive(isShown);
}

}  // namespace

void CEffectsManager::Start() {
    m_getExpStr = Text(Constant<int>(CTableDefine::TypeGetExpTxt));
    // A music manager set in the template takes precedence over the global one.
    if (!m_musicManager) m_musicManager = Ioo::MusicManager();
    m_CurrentUserInfo = Ioo::User().get();
    CMainPlayerInfo& user = *m_CurrentUserInfo;
    user.PlayRoleUpLevel = {this, &CEffectsManager::PlayLevelUpEffect};
    // One method serves these four hooks, because the kind arrives as the hook's argument.
    user.PlayAccessTask = user.PlayComplateTask = user.PlayCanSubmitTask =
        user.PlayBossWarning = {this, &CEffectsManager::PlayEffect};
    user.PlayGetExpEffect = {this, &CEffectsManager::PlayGetExp};
    user.PlaySystemOpenUIEffect = {this, &CEffectsManager::PlaySystemOpenEffect};
    user.AfterLoadScene = {this, &CEffectsManager::PlaySceneNameEffect};
    user.PlayFightValue = {this, &CEffectsManager::PlayFightValueEffect};
    user.PlayAchieveFinishEffect = {this, &CEffectsManager::PlayAchieveFinishEffect};
    user.PlayGetNewEquipEffect = {this, &CEffectsManager::PlayGetNewEquipEffect};
    user.PlayEffectFinish = {this, &CEffectsManager::OnPlayEffectFinish};
}

void CEffectsManager::PlayFightValueEffect(int fightValue, bool isHigher, int changeValue) {
    PlayEffectWaitData notice{NoticeKind::FIGHTVALUE, fightValue, isHigher, changeValue};
    // Only the newest combat power matters, so it replaces one that still waits.
    for (size_t i = 1; i < m_waitForPlayEffectData.size(); ++i) {
        // The loop starts at 1 because the head may already be on screen. With power 100, a task
        // and power 120 in the queue, a new power of 150 overwrites index 2 and keeps that place.
        if (m_waitForPlayEffectData[i]->PlayType != NoticeKind::FIGHTVALUE) continue;
        *m_waitForPlayEffectData[i] = notice;
        return;
    }
    Enqueue(notice);
}

void CEffectsManager::PlayGetNewEquipEffect(const std::shared_ptr<EquipInfo>& equip) {
    Enqueue({.PlayType = NoticeKind::GETNEWEQUIP, .Equip = equip});
}

void CEffectsManager::Enqueue(const PlayEffectWaitData& notice) {
    m_waitForPlayEffectData.push_back(std::make_shared<PlayEffectWaitData>(notice));
    // Size 1 means that nothing was playing; a longer queue moves on when its head ends. The order
    // of the tests matters: a covered panel must not be activated, and when WakeUp returns true
    // OnEnable plays the head, so playing it here as well would start it twice.
    if (m_waitForPlayEffectData.size() == 1 && !IsCovered() && !WakeUp()) PlayEffectByIndex();
}

// Waking up plays by itself what is due.
bool CEffectsManager::WakeUp() {
    // Must be read before SetActive changes it. A disabled component gets no OnEnable, so the
    // caller then has to play the notice itself.
    bool willWake = !Host().Active() && Enabled();
    Host().SetActive(true);
    return willWake;
}

void CEffectsManager::OnEnable() {
    PlayEffectByIndex();
    // The level is still set if its notice was held back or cut off by a deactivation.
    if (m_NewLevel != 0) ShowNewLevel();
}

CEffectsManager::Notice CEffectsManager::Head() const {
    return m_waitForPlayEffectData.empty() ? nullptr : m_waitForPlayEffectData.front();
}

void CEffectsManager::PlayEffectByIndex() {
    // This copy of the pointer keeps the notice alive if Show leads to its removal from the queue.
    Notice notice = Head();
    if (!notice || !Host().ActiveInTree()) return;
    // Otherwise the timer of an earlier play would end this one too soon.
    StopRoutine(m_Runner);
    PlayEffectMusic(notice->PlayType);
    Show(*notice);
    // The notice's panel may have reported the end already.
    if (Head() == notice && ParticlesOf(notice->PlayType)) m_Runner = StartRoutine(EndWithParticles(notice->PlayType));
}

void CEffectsManager::PlayEffectMusic(PLAYEFFECTTYPE type) {
    int constant = SoundConstantOf(type);
    // The constant leads to a table value, and that value is the sound's number; 0 or less plays
    // nothing.
    int sound = constant != 0 ? Constant<int>(constant) : 0;
    if (sound > 0 && m_musicManager) m_musicManager->LoadMusic(sound);
}

void CEffectsManager::Show(const PlayEffectWaitData& notice) {
    switch (notice.PlayType) {
        case NoticeKind::ACCEPTTASK:
            return ShowTaskNotice(m_acceptTaskTweenObj);
        case NoticeKind::COMPELETEASK:
            return ShowTaskNotice(m_completeTaskTweenObj);
        case NoticeKind::CANSUBMITTASK:
            return ShowTaskNotice(m_canSubmitTaskTweenObj);
        case NoticeKind::SYSTEMOPEN:
            CallLua("EffectsPanel.InitSystemOpenInfo", {notice.Number});
            return;
        case NoticeKind::FIGHTVALUE:
            return m_CurrentUserInfo->RoleAttribute->RefreshFightValue(notice.Number, notice.IsHigher,
                                                                       notice.ChangeValue);
        case NoticeKind::ACHIEVEFINISH:
            CallLua("AchieveFinishPanel.OnAchieveFinish", {notice.Number});
            return;
        case NoticeKind::GETNEWEQUIP:
            CallLua("GetNewEquipPanel.ShowNewEquip", {notice.Equip});
            return;
        // Kinds without a panel, such as BOSSWARNING, have just their sound and particles.
        default:
            return;
    }
}

Ref<engine::ParticleSystem> CEffectsManager::ParticlesOf(PLAYEFFECTTYPE type) const {
    // The kind's number is the index. The cast turns a negative number into a huge one, so that it
    // too fails the range test and gives null.
    return size_t(type) < m_effectsList.size() ? m_effectsList[size_t(type)] : nullptr;
}

engine::Routine CEffectsManager::EndWithParticles(PLAYEFFECTTYPE type) {
    Ref<engine::ParticleSystem> particles = ParticlesOf(type);
    ShowParticles(particles, true);
    co_await engine::Seconds(particles->Duration);
    OnAfterPlayEffect(type);
}

// Head() can be dereferenced while m_Runner runs, because the routine starts for a head and is
// stopped before that head is erased.
void CEffectsManager::OnPlayEffectFinish(PLAYEFFECTTYPE type) {
    // Popups are also shown beside the queue; their end does not cut another notice's particles short.
    if (m_Runner.Running() && Head()->PlayType != type) return;
    OnAfterPlayEffect(type);
}

void CEffectsManager::OnAfterPlayEffect(PLAYEFFECTTYPE type) {
    Notice notice = Head();
    if (!notice) return;
    StopRoutine(std::exchange(m_Runner, nullptr));
    // Goes by the head's kind, since the reported type can differ from it.
    ShowParticles(ParticlesOf(notice->PlayType), false);
    if (type == NoticeKind::SYSTEMOPEN && notice->PlayType == type) {
        CallLua("SystemOpenMng.OnSystemOpenEffectFinish", {notice->Number});
    }
    // The script may have reported the end itself, and that nested call has then removed the
    // notice. Erasing again would drop the next one.
    if (Head() != notice) return;
    m_waitForPlayEffectData.erase(m_waitForPlayEffectData.begin());
    PlayEffectByIndex();
}

// A film that fills the screen has closed the notices' panel. They play when the panel opens again.
bool CEffectsManager::IsCovered() const {
    return m_CurrentUserInfo && m_CurrentUserInfo->GetMoviePlotManager->HasScreen() && !Host().Active();
}

void CEffectsManager::PlayLevelUpEffect(int level) {
    // Stored first, so that OnEnable finds the level if it cannot be shown now.
    m_NewLevel = level;
    if (!IsCovered() && !WakeUp()) ShowNewLevel();
}

void CEffectsManager::ShowNewLevel() {
    if (!m_LevelUpObj) return;
    if (auto fading = m_LevelUpObj->Get<engine::AlphaTween>()) RestartTween(*fading);
    if (m_LevelUpLabel) m_LevelUpLabel->SetText(std::to_string(m_NewLevel));
    // An earlier routine would otherwise hide the particles and clear m_NewLevel in the middle of
    // this notice.
    StopRoutine(m_LevelRunner);
    m_LevelRunner = StartRoutine(PlayLevelUpOver());
}

engine::Routine CEffectsManager::PlayLevelUpOver() {
    if (Ref<engine::ParticleSystem> particles = ParticlesOf(NoticeKind::LEVELUP)) {
        ShowParticles(particles, true);
        co_await engine::Seconds(particles->Duration);
        ShowParticles(particles, false);
    }
    m_NewLevel = 0;
}

void CEffectsManager::PlayGetExp(int amount) {
    if (m_getExpHUD) m_getExpHUD->Add(amount, m_getExpStr, nullptr);
}

void CEffectsManager::PlaySceneNameEffect() {
    if (!m_sceneNameObj) return;
    m_sceneNameObj->SetActive(true);
    if (auto tweens = m_sceneNameObj->Get<engine::TweenGroup>()) tweens->Play();
}
