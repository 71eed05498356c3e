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

// Scripts come to these through an actor or the main player's state.
void ExposeBehaviour() {
    Describe<WorldState>("WorldState").ReadOnly<&WorldState::CurrentAgent>("CurrentAgent");
    Describe<GoapManager>("GoapManager")
        .ReadOnly<&GoapManager::CurrentGoal>("CurrentGoal")
        .Method<&GoapManager::IsHitState>("IsHitState");
    Describe<GoapGoal>("GoapGoal")
        .ReadOnly<&GoapGoal::GoalType>("GoalType")
        .ReadOnly<&GoapGoal::GoalRelevancy>("GoalRelevancy")
        .ReadOnly<&GoapGoal::Active>("Active")
        .ReadOnly<&GoapGoal::Critical>("Critical");

    Describe<CAnimatorState>("CAnimatorState").Method<&CAnimatorState::IsFinished>("IsFinished");
    Describe<CAnimatorStateChange>("CAnimatorStateChange")
        .ReadOnly<&CAnimatorStateChange::CurrentState>("CurrentState")
        .Method<&CAnimatorStateChange::IsDefaultState>("IsDefaultState");
    Describe<CDynamicObjectActionControlManage>("CDynamicObjectActionControlManage");
    Describe<CDynamicObjectMoveExecuteManage>("CDynamicObjectMoveExecuteManage")
        .Method<&CDynamicObjectMoveExecuteManage::CreateOrderMove>("CreateOrderMove")
        .Method<&CDynamicObjectMoveExecuteManage::CreateOrderStop>("CreateOrderStop");

    Describe<CPointFlyManager>("CPointFlyManager")
        .Method<&CPointFlyManager::SetSplineRoot>("SetSplineRoot")
        .Method<&CPointFlyManager::Clear>("Clear");
    Describe<CAutoFightManager>("CAutoFightManager")
        .Base<engine::Component>()
        .Method<&CAutoFightManager::AutoFightOK>("AutoFightOK")
        .Method<&CAutoFightManager::AutoFightNO>("AutoFightNO")
        .Method<&CAutoFightManager::AutoFight>("AutoFight")
        .Method<&CAutoFightManager::CheckDefaultAnimateState>("CheckDefaultAnimateState")
        .Method<&CAutoFightManager::UpdateAttackTarget>("UpdateAttackTarget");
}
