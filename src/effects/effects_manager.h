#pragma once

#include <memory>
#include <string>
#include <vector>

#include "effects/play_effect_type.h"
#include "engine/objects/component.h"

class CMainPlayerInfo;
class CMusicManage;
class UIHUDFloat;
struct EquipInfo;
namespace engine {
class Label;
class ParticleSystem;
}  // namespace engine

// Shows the notices of the player's progress that fill the screen, one after the other. The hooks of the main player's
// record report them. A notice ends with its particles; without particles it waits until its panel reports the end.
class CEffectsManager final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    // Parts of the template; all may be missing. The particles stand in the order of the kinds.
    Ref<CMusicManage> m_musicManager;
    Ref<UIHUDFloat> m_getExpHUD;
    std::vector<Ref<engine::ParticleSystem>> m_effectsList;
    Ref<engine::SceneObject> m_completeTaskTweenObj, m_acceptTaskTweenObj, m_canSubmitTaskTweenObj;
    Ref<engine::SceneObject> m_sceneNameObj, m_LevelUpObj;
    Ref<engine::Label> m_LevelUpLabel;

    // Sets the hooks of the main player's record, which the destruction of this component unsets.
    void Start() override;
    void OnEnable() override;

    // Notices that wait for their turn.
    void PlayEffect(PLAYEFFECTTYPE type) { Enqueue({type}); }
    void PlaySystemOpenEffect(int systemId) { Enqueue({PLAYEFFECTTYPE::SYSTEMOPEN, systemId}); }
    void PlayFightValueEffect(int fightValue, bool isHigher, int changeValue);
    void PlayAchieveFinishEffect(int achieveId) { Enqueue({PLAYEFFECTTYPE::ACHIEVEFINISH, achieveId}); }
    void PlayGetNewEquipEffect(const std::shared_ptr<EquipInfo>& equip);
    // A panel has shown its notice.
    void OnPlayEffectFinish(PLAYEFFECTTYPE type);

    // Notices that play at once.
    void PlayLevelUpEffect(int level);
    void PlayGetExp(int amount);
    void PlaySceneNameEffect();

 private:
    struct PlayEffectWaitData {
        PLAYEFFECTTYPE PlayType;
        // The system, the achievement or the combat power.
        int Number = 0;
        bool IsHigher = false;
        int ChangeValue = 0;
        std::shared_ptr<EquipInfo> Equip = nullptr;
    };
    using Notice = std::shared_ptr<PlayEffectWaitData>;

    void Enqueue(const PlayEffectWaitData& notice);
    bool IsCovered() const;
    // Activates the notices' object. False when it was active already.
    bool WakeUp();
    // The notice that is due; null while the queue is empty.
    Notice Head() const;
    // Plays the notice that is due from its start.
    void PlayEffectByIndex();
    void PlayEffectMusic(PLAYEFFECTTYPE type);
    void Show(const PlayEffectWaitData& notice);
    Ref<engine::ParticleSystem> ParticlesOf(PLAYEFFECTTYPE type) const;
    engine::Routine EndWithParticles(PLAYEFFECTTYPE type);
    void ShowNewLevel();
    engine::Routine PlayLevelUpOver();
    void OnAfterPlayEffect(PLAYEFFECTTYPE type);

    Ref<CMainPlayerInfo> m_CurrentUserInfo;
    // The first notice is playing.
    std::vector<Notice> m_waitForPlayEffectData;
    std::string m_getExpStr;
    engine::Routine m_Runner;
    // The level whose notice is playing or due; 0 for none.
    int m_NewLevel = 0;
    engine::Routine m_LevelRunner;
};
