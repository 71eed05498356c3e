/*
 * Hands out commands for the actors' planners and takes them back for reuse. Create looks for a
 * free command of the wanted kind, builds one if there is none, marks it live and files it among
 * those in action. Return marks it unused and queues it under its kind. Both work on one pool
 * shared by all actors, so a command must not be used after its return.
 */
#include "behaviour/action_commands.h"

#include <algorithm>

#include "core/logger.h"
#include "engine/objects/app.h"

namespace {

// Compares the type with the Kind of each listed class and makes the one that matches; with no
// match the pointer stays null.
template <class... Commands>
std::shared_ptr<CDynamicObjectAction> MakeOneOf(CDynamicObjectAction::ActionType type) {
    std::shared_ptr<CDynamicObjectAction> made;
    ((Commands::Kind == type ? void(made = std::make_shared<Commands>()) : void()), ...);
    return made;
}

std::shared_ptr<CDynamicObjectAction> MakeCommand(CDynamicObjectAction::ActionType type) {
    // A new kind has to be listed here as well as in ActionType, or Create would call SetActive on
    // a null pointer.
    return MakeOneOf<CDynamicObjectActionStand, CDynamicObjectActionMoveTo, CDynamicObjectActionWalk,
                     CDynamicObjectActionFightMove, CDynamicObjectActionFightTarget, CDynamicObjectActionFightOver,
                     CDynamicObjectActionBeat, CDynamicObjectActionDie, CDynamicObjectActionAviate,
                     CDynamicObjectActionBirth, CDynamicObjectActionGather, CDynamicObjectActionFlyFall,
                     CDynamicObjectActionFightKnockMotionless, CDynamicObjectActionFightKnockBack,
                     CDynamicObjectActionFightKnockFlight, CDynamicObjectActionFightKnockFlySky,
                     CDynamicObjectActionFightArriveTarget, CDynamicObjectActionFightKnockWalk,
                     CDynamicObjectActionFightToStand, CDynamicObjectActionFlyPrepare>(type);
}

}  // namespace

std::shared_ptr<CDynamicObjectAction> CDynamicObjectActionManage::Create(ActionType type) {
    if (type < 0 || type >= ActionType::Count) {
        Logger::Log("Unknown AgentAction!::::::" + engine::EnumName(type));
        Logger::Log("Unknown AgentAction!");
        return nullptr;
    }
    auto& pool = engine::Single<CDynamicObjectActionManage>();
    auto& unused = pool.UnusedActions[type];
    // A state or a plan may still look at a command that has ended. If another actor got the command, they would end
    // that actor's step, or wait for it.
    auto oldest = std::ranges::find_if(unused, [](const auto& action) { return action.use_count() == 1; });
    auto action = oldest != unused.end() ? *oldest : MakeCommand(type);
    if (oldest != unused.end()) unused.erase(oldest);
    // Only the status is renewed. A reused command keeps its old target, direction or attacker
    // until the caller fills them in.
    action->SetActive();
    pool.ActionsInAction.insert(action);
    return action;
}

void CDynamicObjectActionManage::Return(const std::shared_ptr<CDynamicObjectAction>& action) {
    auto& pool = engine::Single<CDynamicObjectActionManage>();
    action->SetUnused();
    // The erase guards against a double return: the second time it removes nothing, so the command
    // isn't queued twice and given to two actors.
    if (pool.ActionsInAction.erase(action)) pool.UnusedActions[action->Type].push_back(action);
}
