/*
 * Turns walk and stop orders into facts for the planner and desired values for the movement. An
 * order is taken from the pool, applied at once by OrderAdd and returned, so none is queued and
 * the latest one prevails.
 */
#include "behaviour/move_execute_manage.h"

#include "actors/agent.h"
#include "behaviour/planner/goap_manager.h"
#include "core/logger.h"
#include "world/base_attribute.h"

using EOrderType = CDynamicObjectMove::EOrderType;

CDynamicObjectMoveExecuteManage::CDynamicObjectMoveExecuteManage(Agent& agent) : m_AgentPlayer(&agent) {}

void CDynamicObjectMoveExecuteManage::CreateOrderMove(const engine::Vector3& dir) {
    auto order = CDynamicObjectMoveControlManage::Create(EOrderType::TypeMove);
    order->VecCurrentDirection = dir;
    OrderAdd(order);
}

void CDynamicObjectMoveExecuteManage::CreateOrderStop() {
    OrderAdd(CDynamicObjectMoveControlManage::Create(EOrderType::TypeStopMove));
}

void CDynamicObjectMoveExecuteManage::OrderAdd(const std::shared_ptr<CDynamicObjectMove>& order) {
    Agent& agent = *m_AgentPlayer;
    if (order->Type == EOrderType::TypeStopMove) {
        // A walk that has not begun yet has no end that would do this.
        if (agent.IsMove && !agent.Walks()) agent.IsMove = agent.AutoMovePath = false;
        agent.WorldState->SetWsProperty(PropKey::AtTargetPos, true);
        // The actor's own place becomes the goal, so no earlier destination is left to walk to.
        agent.BaseAttribute()->DesiredPosition = agent.Position();
        agent.WorldState->SetWsProperty(PropKey::OrderType, order->Type);
        agent.GoapManager->SetGoapState(PropKey::AtTargetPos, false, false);
    } else if (order->Type == EOrderType::TypeMove) {
        // While this is false the actor counts as under way, which also holds back automatic
        // fighting.
        agent.WorldState->SetWsProperty(PropKey::AtTargetPos, false);
        agent.BaseAttribute()->DesiredDirection = order->VecCurrentDirection;
        agent.WorldState->SetWsProperty(PropKey::OrderType, order->Type);
    } else {
        Logger::Log("Invalid order type.");
    }
    // Orders of an invalid type are returned too; the caller must not use the order after this.
    CDynamicObjectMoveControlManage::Return(order);
}
