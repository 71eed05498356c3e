#pragma once

#include <string>
#include <vector>

#include "models/animation/motion_manager.h"
#include "models/animation/shown_model_effects.h"

class CAnimatorBaseEvent;
class CAnimatorExtend;
struct SSkillDate;

// Stands on the characters among which the player chooses. Plays the effects and sounds of their clips, and tells the
// scripts when a clip has come to a marked frame.
class CPlayerOnLoginAnim final : public ShownModelEffects {
 public:
    void Init();
    // The skill that is being shown, and where its effects land.
    void SetSubSkillData(const std::shared_ptr<SSkillDate>& skill, float x, float y, float z);
    void OnOnLoginAnimationEvent(const engine::Ref<engine::Object>& eventObject);
    void CloseAllEffects();

    // Set by the template.
    int m_ModelID = 0;
    std::vector<CMotionManager::Animation> m_AllAnimations;

 private:
    void SetAllAnimationData();
    void InitAnimExtension(const std::string& fileName);
    void PlaySounds(const CAnimatorBaseEvent& event);
    void PlayEffects(const CAnimatorBaseEvent& event);

    engine::Ref<engine::StateMachine> m_Animator;
    std::shared_ptr<SSkillDate> m_SSkillData;
    engine::Vector3 m_vecManualSelectPosition;
};
