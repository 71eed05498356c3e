#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/objects/component.h"

class Agent;
class AgentPlayer;
class CSceneManager;
class Skill;

// Fights for the main player: it picks a skill by weight and presses the buttons that he would press. The planner
// then plays the attacks.
class CAutoFightManager final : public engine::Component {
 public:
    // Who chose the skill: this manager, or the player by a button.
    NAMED_ENUM(ESkillType, TypeNone, TypeSkillAuto, TypeSkillManual);
    // When fighting goes on after a walk.
    NAMED_ENUM(EExecuteAttackType, TypeNone, TypeImmmediately, TypeDelay);

    void Start() override;
    void Init(const engine::Ref<AgentPlayer>& currentAgent);
    // Reads the intervals from the tables.
    void InitTime();

    // Switch automatic fighting on and off.
    void AutoFightOK();
    void AutoFightNO();

    // One step; false when the player can't fight by himself now.
    bool AutoFight();
    bool IsAutoAttack() const;
    // A step, when the player just stands.
    void CheckDefaultAnimateState();
    // Chooses the skill, and tells whether it may be used now.
    bool FindAutoFightSkill(bool commmAtttack);
    bool CheckSkillType(bool bAttackCommon, const std::shared_ptr<Skill>& skillTemp) const;
    void AutoFightAssignments();
    void StartAutoAttack();
    void AutoFightByFuBen();
    void AutoFightByYeWai() { StartAutoAttack(); }
    // Follows the dungeon's guide while no enemy is near.
    bool SetSeekTarget();

    // The skills that may be chosen: those of the shortcut bar, or of the shape that the player has taken.
    void SetActivateSkill(const std::vector<int>& skillList);
    bool SetChangeActivateSkill();

    void SetCurrentSkill(const std::shared_ptr<Skill>& skill, ESkillType eCurrentType);
    void ClearUseSkill();
    ESkillType GetSkillUseType() const { return m_ESkillType; }

    // The player has moved; asking uses that up.
    bool IsBreakAutoAttack();
    // Whether the attack on a target selected by hand ends here. bCommonAttack is only written with a skill break.
    bool IsBreakManualAttack(bool& bSkillBreak, bool& bCommonAttack);

    // While the player runs to his target, a nearer one may take its place.
    void ExecuteCheckTarget();
    void CancelCheckTarget();
    void UpdateAttackTarget();

    // The pause after a walk of the player's own.
    void EnableMoveTime();
    void SetMoveTime();
    void UpdateMoveTime();

    // Show and hide the display of automatic fighting.
    engine::Callback<> PlayAutoFightEffect;
    engine::Callback<> StopAutoFightEffect;
    // The skill of this id is about to be used.
    engine::Callback<int> HideUI;

 private:
    // There is a main player to fight for.
    bool IsBound() const;
    bool IsOn() const;
    std::shared_ptr<Skill> HeaviestSkill(bool commmAtttack) const;
    bool CanUse(const std::shared_ptr<Skill>& skill, bool commmAtttack) const;
    void StopSeeking();
    void PullLever();
    void TakeStep() { AutoFight(); }

    engine::Ref<AgentPlayer> m_CurrentPlayer;
    engine::Ref<CSceneManager> m_SceneMng;
    float m_fMoveBreakTime = 0;
    float m_fUpdateTargetTime = 0;
    float m_fUpdateCheckTime = 0.1f;
    // No step is taken before this time.
    float m_fStopMoveTime = 0;
    bool m_bCheckMoveTime = false;
    // When the lever at which the player stands is pulled again; 0 before the first pull.
    float m_NextPull = 0;
    std::shared_ptr<Skill> m_CurrentSkill;
    ESkillType m_ESkillType = ESkillType::TypeNone;
    EExecuteAttackType m_EExecuteAttackType = EExecuteAttackType::TypeNone;
    // The common attack comes last.
    std::vector<std::shared_ptr<Skill>> m_ListActivateSkill;
};
