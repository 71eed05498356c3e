/*
 * Lists an actor's commands and hands each to the animation states; a command stays listed until
 * it is no longer enabled or the list is cleared, and then goes back to the pool.
 */
#include "behaviour/action_control_manage.h"

#include <algorithm>
#include <utility>

#include "actors/agent.h"
#include "behaviour/action_commands.h"
#include "behaviour/states/animator_state_change.h"
#include "world/base_attribute.h"

CDynamicObjectActionControlManage::CDynamicObjectActionControlManage(Agent& agent) : _agent(&agent) {}

void CDynamicObjectActionControlManage::ActionAdd(const std::shared_ptr<CDynamicObjectAction>& action) {
    if (!action) return;
    _agent->BaseAttribute()->IdleTimer = 0;
    _activeAction.push_back(action);
    // The command may begin the actor's next life, with new states.
    std::shared_ptr(_agent->AnimFsm)->HandleAction(action);
}

void CDynamicObjectActionControlManage::Update() {
    // Only the first ended command is retired, so three that end together need three calls.
    auto ended = std::ranges::find_if(_activeAction, [](const auto& action) { return !action->IsEnable(); });
    if (ended == _activeAction.end()) return;
    ActionDone(*ended);
    _activeAction.erase(ended);
}

void CDynamicObjectActionControlManage::ActionDone(const std::shared_ptr<CDynamicObjectAction>& action) {
    CDynamicObjectActionManage::Return(action);
}

void CDynamicObjectActionControlManage::Clear() {
    // The member is emptied before the loop, so whatever ActionDone sets off finds no command
    // listed.
    for (const auto& action : std::exchange(_activeAction, {})) ActionDone(action);
}
