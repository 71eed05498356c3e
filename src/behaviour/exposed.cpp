/*
 * Registers the behaviour classes with the engine's member descriptions, one chain of calls for
 * each class. A chain names the class for scripts and lists the fields and methods offered to
 * them; what is not listed is not offered here. Members are given as pointers, so renaming one
 * breaks the build, while the compiler does not check the names in quotes. Where a method is
 * overloaded, Takes picks the form by its parameter types.
 */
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
    // SetWsProperty is not in the list, so this chain lets scripts read facts and reset them, but
    // not set a single one. Setting goes through SetGoapState of the planner below.
    Describe<WorldState>("WorldState")
        .Hidden()
        .ReadOnly<&WorldState::CurrentAgent>()
        .Methods<&WorldState::Initialize, &WorldState::GetBool, &WorldState::GetEvent, &WorldState::IsWsPropertySet,
                 &WorldState::ResetWsProperty, &WorldState::Reset, &WorldState::CopyWorldState,
                 &WorldState::GetNumWorldStateDifferences, &WorldState::GetNumUnsatisfiedWorldStateProps>();
    // AddGoal and AddAction are offered in the form that takes a type, so a script names the kind
    // and need not supply an object. SetGoapState has the three-parameter form, the one that a
    // stop order also uses.
    Describe<GoapManager>("GoapManager")
        .Hidden()
        .ReadOnly<&GoapManager::CurrentGoal>()
        .Property<&GoapManager::GoalList>()
        .Methods<&GoapManager::IsHitState, &GoapManager::Initialize, &GoapManager::Reset,
                 Takes<GoapGoalType>(&GoapManager::AddGoal), &GoapManager::IsGoalInGoalList,
                 Takes<GoapActionType>(&GoapManager::AddAction), Takes<PropKey, bool, bool>(&GoapManager::SetGoapState),
                 &GoapManager::RemoveGoapState, &GoapManager::ClearAllGoapState, &GoapManager::IsFullStateBreak>();
    // Type, relevancy and the two flags can be read but not assigned; a script that wants to
    // change a goal's course has to call its methods.
    Describe<GoapGoal>("GoapGoal")
        .Hidden()
        .ReadOnly<&GoapGoal::GoalType, &GoapGoal::GoalRelevancy, &GoapGoal::Active, &GoapGoal::Critical>()
        .Transient<&GoapGoal::NextEvaluationTime>()
        .Methods<&GoapGoal::InitGoal, &GoapGoal::Deactivate, &GoapGoal::UpdateGoal, &GoapGoal::CalculateGoalRelevancy,
                 &GoapGoal::GetMaxRelevancy, &GoapGoal::ClearGoalRelevancy, &GoapGoal::IsDisabled,
                 &GoapGoal::SetDisableTime, &GoapGoal::IsSatisfied, &GoapGoal::IsWsSatisfiedForPlanning,
                 &GoapGoal::SetWsSatisfactionForPlanning, &GoapGoal::PreBuildPlan, &GoapGoal::PostBuildPlan,
                 &GoapGoal::IsPlanValid, &GoapGoal::IsPlanFinished, &GoapGoal::IsPlanInterruptible,
                 &GoapGoal::ReplanRequired, &GoapGoal::ReplanReset, &GoapGoal::Reset>();

    // GetAnimationPlayTime is entered twice under one name, by animation name and by type, so the
    // two must differ in their parameters. The braces hold values for the last parameters:
    // CrossFade by name can be called with the name and one number, and 0 and true fill the rest.
    Describe<CAnimatorState>("CAnimatorState")
        .Hidden()
        .Methods<&CAnimatorState::IsFinished, &CAnimatorState::OnDeactivate, &CAnimatorState::Release,
                 &CAnimatorState::SetFinished, &CAnimatorState::GetNewAnimationType,
                 &CAnimatorState::UpdateCurrentMotionType, &CAnimatorState::GetAnimationName,
                 &CAnimatorState::GetIdleName, &CAnimatorState::GetBornName>()
        .Method<Takes<const std::string&, bool>(&CAnimatorState::GetAnimationPlayTime)>("GetAnimationPlayTime", {false})
        .Method<Takes<CAnimatorState::EAnimationType, bool>(&CAnimatorState::GetAnimationPlayTime)>(
            "GetAnimationPlayTime", {false})
        .Method<Takes<const std::string&, float, float, bool>(&CAnimatorState::CrossFade)>("CrossFade", {0, true})
        .Method<Takes<CAnimatorState::EAnimationType, float>(&CAnimatorState::CrossFade)>();
    // HandleAction is left out: commands reach the states through ActionAdd, which also lists them
    // so that they return to the pool.
    Describe<CAnimatorStateChange>("CAnimatorStateChange")
        .Hidden()
        .ReadOnly<&CAnimatorStateChange::CurrentState>()
        .Methods<&CAnimatorStateChange::IsDefaultState, &CAnimatorStateChange::Initialize,
                 &CAnimatorStateChange::Reset>();
    // Only the clearing is offered. Adding and retiring commands stay in C++, where the list and
    // the pool are kept in step.
    Describe<CDynamicObjectActionControlManage>("CDynamicObjectActionControlManage")
        .Hidden()
        .Method<&CDynamicObjectActionControlManage::Clear>();
    // OrderAdd is left out, so scripts give a direction or ask for a stop and never hold a pooled
    // order, which is returned as soon as it has been applied.
    Describe<CDynamicObjectMoveExecuteManage>("CDynamicObjectMoveExecuteManage")
        .Hidden()
        .Transient<&CDynamicObjectMoveExecuteManage::MoveStop>()
        .Methods<&CDynamicObjectMoveExecuteManage::CreateOrderMove, &CDynamicObjectMoveExecuteManage::CreateOrderStop,
                 &CDynamicObjectMoveExecuteManage::SetMoveStop>();

    // Scripts may set the spline's root and clear the manager; nothing else of it is listed.
    Describe<CPointFlyManager>("CPointFlyManager")
        .Hidden()
        .Methods<&CPointFlyManager::SetSplineRoot, &CPointFlyManager::Clear>();
    using Fight = CAutoFightManager;
    // The three callbacks are offered as members, next to the methods, which lets the display be
    // attached from outside. Private helpers such as PullLever can't be named here, so a step has
    // to be taken through AutoFight or one of its public parts.
    Describe<Fight>("CAutoFightManager")
        .Hidden()
        .Base<engine::Component>()
        .Transient<&Fight::PlayAutoFightEffect, &Fight::StopAutoFightEffect, &Fight::HideUI>()
        .Methods<&Fight::AutoFightOK, &Fight::AutoFightNO, &Fight::AutoFight, &Fight::CheckDefaultAnimateState,
                 &Fight::UpdateAttackTarget, &Fight::Init, &Fight::InitTime, &Fight::IsAutoAttack,
                 &Fight::FindAutoFightSkill, &Fight::CheckSkillType, &Fight::AutoFightAssignments,
                 &Fight::StartAutoAttack, &Fight::AutoFightByFuBen, &Fight::AutoFightByYeWai, &Fight::SetSeekTarget,
                 &Fight::SetActivateSkill, &Fight::SetChangeActivateSkill, &Fight::SetCurrentSkill,
                 &Fight::ClearUseSkill, &Fight::GetSkillUseType, &Fight::IsBreakAutoAttack, &Fight::IsBreakManualAttack,
                 &Fight::ExecuteCheckTarget, &Fight::CancelCheckTarget, &Fight::EnableMoveTime, &Fight::SetMoveTime,
                 &Fight::UpdateMoveTime>();
}
