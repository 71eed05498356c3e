/*
 * Keeps move orders for reuse: Create takes the order that has been unused longest, or makes one
 * when there is none, and lists it as in action until Return puts it back.
 */
#include "behaviour/move_order.h"

#include "engine/objects/app.h"

std::shared_ptr<CDynamicObjectMove> CDynamicObjectMoveControlManage::Create(CDynamicObjectMove::EOrderType type) {
    auto& pool = engine::Single<CDynamicObjectMoveControlManage>();
    if (pool.UnusedOrders.empty()) pool.UnusedOrders.push_back(std::make_shared<CDynamicObjectMove>());
    auto order = std::move(pool.UnusedOrders.front());
    pool.UnusedOrders.pop_front();
    order->Type = type;
    pool.InAction.push_back(order);
    return order;
}

void CDynamicObjectMoveControlManage::Return(const std::shared_ptr<CDynamicObjectMove>& order) {
    auto& pool = engine::Single<CDynamicObjectMoveControlManage>();
    pool.UnusedOrders.push_back(order);
    // The pool's own copy is compared, since the parameter may refer to an element of InAction,
    // which the erase moves about.
    std::erase(pool.InAction, pool.UnusedOrders.back());
}
