#include "exposed.h"

#include "actors/agent_player.h"
#include "behaviour/action_control_manage.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/move_execute_manage.h"
#include "behaviour/planner/goap_manager.h"
#include "behaviour/point_fly_manager.h"
#include "behaviour/states/animator_state_change.h"
#include "engine/members/describe.h"

using engine::Describe;
using engine::Takes;

// Scripts come to these through an actor or the main player's state.
void ExposeBehaviour() {
    Describe<WorldState>("WorldState")
        .Hidden()
        .ReadOnly<&WorldState::CurrentAgent>("CurrentAgent")
        .Method<&WorldState::Initialize>("Initialize")
        .Method<&WorldState::GetBool>("GetBool")
        .Method<&WorldState::GetEvent>("GetEvent")
        .Method<&WorldState::IsWsPropertySet>("IsWsPropertySet")
        .Method<&WorldState::ResetWsProperty>("ResetWsProperty")
        .Method<&WorldState::Reset>("Reset")
        .Method<&WorldState::CopyWorldState>("CopyWorldState")
        .Method<&WorldState::GetNumWorldStateDifferences>("GetNumWorldStateDifferences")
        .Method<&WorldState::GetNumUnsatisfiedWorldStateProps>("GetNumUnsatisfiedWorldStateProps");
    Describe<GoapManager>("GoapManager")
        .Hidden()
        .ReadOnly<&GoapManager::CurrentGoal>("CurrentGoal")
        .Property<&GoapManager::GoalList>("GoalList")
        .Method<&GoapManager::IsHitState>("IsHitState")
        .Method<&GoapManager::Initialize>("Initialize")
        .Method<&GoapManager::Reset>("Reset")
        .Method<Takes<GoapGoalType>(&GoapManager::AddGoal)>("AddGoal")
        .Method<&GoapManager::IsGoalInGoalList>("IsGoalInGoalList")
        .Method<Takes<GoapActionType>(&GoapManager::AddAction)>("AddAction")
        .Method<Takes<PropKey, bool, bool>(&GoapManager::SetGoapState)>("SetGoapState")
        .Method<&GoapManager::RemoveGoapState>("RemoveGoapState")
        .Method<&GoapManager::ClearAllGoapState>("ClearAllGoapState")
        .Method<&GoapManager::IsFullStateBreak>("IsFullStateBreak");
    Describe<GoapGoal>("GoapGoal")
        .Hidden()
        .ReadOnly<&GoapGoal::GoalType>("GoalType")
        .ReadOnly<&GoapGoal::GoalRelevancy>("GoalRelevancy")
        .ReadOnly<&GoapGoal::Active>("Active")
        .ReadOnly<&GoapGoal::Critical>("Critical")
        .Transient<&GoapGoal::NextEvaluationTime>("NextEvaluationTime")
        .Method<&GoapGoal::InitGoal>("InitGoal")
        .Method<&GoapGoal::Deactivate>("Deactivate")
        .Method<&GoapGoal::UpdateGoal>("UpdateGoal")
        .Method<&GoapGoal::CalculateGoalRelevancy>("CalculateGoalRelevancy")
        .Method<&GoapGoal::GetMaxRelevancy>("GetMaxRelevancy")
        .Method<&GoapGoal::ClearGoalRelevancy>("ClearGoalRelevancy")
        .Method<&GoapGoal::IsDisabled>("IsDisabled")
        .Method<&GoapGoal::SetDisableTime>("SetDisableTime")
        .Method<&GoapGoal::IsSatisfied>("IsSatisfied")
        .Method<&GoapGoal::IsWsSatisfiedForPlanning>("IsWsSatisfiedForPlanning")
        .Method<&GoapGoal::SetWsSatisfactionForPlanning>("SetWsSatisfactionForPlanning")
        .Method<&GoapGoal::PreBuildPlan>("PreBuildPlan")
        .Method<&GoapGoal::PostBuildPlan>("PostBuildPlan")
        .Method<&GoapGoal::IsPlanValid>("IsPlanValid")
        .Method<&GoapGoal::IsPlanFinished>("IsPlanFinished")
        .Method<&GoapGoal::IsPlanInterruptible>("IsPlanInterruptible")
        .Method<&GoapGoal::ReplanRequired>("ReplanRequired")
        .Method<&GoapGoal::ReplanReset>("ReplanReset")
        .Method<&GoapGoal::Reset>("Reset");

    Describe<CAnimatorState>("CAnimatorState")
        .Hidden()
        .Method<&CAnimatorState::IsFinished>("IsFinished")
        .Method<&CAnimatorState::OnDeactivate>("OnDeactivate")
        .Method<&CAnimatorState::Release>("Release")
        .Method<&CAnimatorState::SetFinished>("SetFinished")
        .Method<&CAnimatorState::GetNewAnimationType>("GetNewAnimationType")
        .Method<&CAnimatorState::UpdateCurrentMotionType>("UpdateCurrentMotionType")
        .Method<&CAnimatorState::GetAnimationName>("GetAnimationName")
        .Method<&CAnimatorState::GetIdleName>("GetIdleName")
        .Method<&CAnimatorState::GetBornName>("GetBornName")
        .Method<Takes<const std::string&, bool>(&CAnimatorState::GetAnimationPlayTime)>("GetAnimationPlayTime", {false})
        .Method<Takes<CAnimatorState::EAnimationType, bool>(&CAnimatorState::GetAnimationPlayTime)>(
            "GetAnimationPlayTime", {false})
        .Method<Takes<const std::string&, float, float, bool>(&CAnimatorState::CrossFade)>("CrossFade", {0, true})
        .Method<Takes<CAnimatorState::EAnimationType, float>(&CAnimatorState::CrossFade)>("CrossFade");
    Describe<CAnimatorStateChange>("CAnimatorStateChange")
        .Hidden()
        .ReadOnly<&CAnimatorStateChange::CurrentState>("CurrentState")
        .Method<&CAnimatorStateChange::IsDefaultState>("IsDefaultState")
        .Method<&CAnimatorStateChange::Initialize>("Initialize")
        .Method<&CAnimatorStateChange::Reset>("Reset");
    Describe<CDynamicObjectActionControlManage>("CDynamicObjectActionControlManage")
        .Hidden()
        .Method<&CDynamicObjectActionControlManage::Clear>("Clear");
    Describe<CDynamicObjectMoveExecuteManage>("CDynamicObjectMoveExecuteManage")
        .Hidden()
        .Transient<&CDynamicObjectMoveExecuteManage::MoveStop>("MoveStop")
        .Method<&CDynamicObjectMoveExecuteManage::CreateOrderMove>("CreateOrderMove")
        .Method<&CDynamicObjectMoveExecuteManage::CreateOrderStop>("CreateOrderStop")
        .Method<&CDynamicObjectMoveExecuteManage::SetMoveStop>("SetMoveStop");

    Describe<CPointFlyManager>("CPointFlyManager")
        .Hidden()
        .Method<&CPointFlyManager::SetSplineRoot>("SetSplineRoot")
        .Method<&CPointFlyManager::Clear>("Clear");
    Describe<CAutoFightManager>("CAutoFightManager")
        .Hidden()
        .Base<engine::Component>()
        .Transient<&CAutoFightManager::PlayAutoFightEffect>("PlayAutoFightEffect")
        .Transient<&CAutoFightManager::StopAutoFightEffect>("StopAutoFightEffect")
        .Transient<&CAutoFightManager::HideUI>("HideUI")
        .Method<&CAutoFightManager::AutoFightOK>("AutoFightOK")
        .Method<&CAutoFightManager::AutoFightNO>("AutoFightNO")
        .Method<&CAutoFightManager::AutoFight>("AutoFight")
        .Method<&CAutoFightManager::CheckDefaultAnimateState>("CheckDefaultAnimateState")
        .Method<&CAutoFightManager::UpdateAttackTarget>("UpdateAttackTarget")
        .Method<&CAutoFightManager::Init>("Init")
        .Method<&CAutoFightManager::InitTime>("InitTime")
        .Method<&CAutoFightManager::IsAutoAttack>("IsAutoAttack")
        .Method<&CAutoFightManager::FindAutoFightSkill>("FindAutoFightSkill")
        .Method<&CAutoFightManager::CheckSkillType>("CheckSkillType")
        .Method<&CAutoFightManager::AutoFightAssignments>("AutoFightAssignments")
        .Method<&CAutoFightManager::StartAutoAttack>("StartAutoAttack")
        .Method<&CAutoFightManager::AutoFightByFuBen>("AutoFightByFuBen")
        .Method<&CAutoFightManager::AutoFightByYeWai>("AutoFightByYeWai")
        .Method<&CAutoFightManager::SetSeekTarget>("SetSeekTarget")
        .Method<&CAutoFightManager::SetActivateSkill>("SetActivateSkill")
        .Method<&CAutoFightManager::SetChangeActivateSkill>("SetChangeActivateSkill")
        .Method<&CAutoFightManager::SetCurrentSkill>("SetCurrentSkill")
        .Method<&CAutoFightManager::ClearUseSkill>("ClearUseSkill")
        .Method<&CAutoFightManager::GetSkillUseType>("GetSkillUseType")
        .Method<&CAutoFightManager::IsBreakAutoAttack>("IsBreakAutoAttack")
        .Method<&CAutoFightManager::IsBreakManualAttack>("IsBreakManualAttack")
        .Method<&CAutoFightManager::ExecuteCheckTarget>("ExecuteCheckTarget")
        .Method<&CAutoFightManager::CancelCheckTarget>("CancelCheckTarget")
        .Method<&CAutoFightManager::EnableMoveTime>("EnableMoveTime")
        .Method<&CAutoFightManager::SetMoveTime>("SetMoveTime")
        .Method<&CAutoFightManager::UpdateMoveTime>("UpdateMoveTime");
}
