#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/maths/vectors.h"

// Tells an actor's planner to start moving in a direction, or to stop where it is. Lives for one call.
struct CDynamicObjectMove {
    NAMED_ENUM(EOrderType, TypeNone, TypeMove, TypeStopMove);

    explicit CDynamicObjectMove(EOrderType type = EOrderType::TypeNone) : Type(type) {}

    EOrderType Type;
    engine::Vector3 VecCurrentDirection;
};

// The pool of orders that all actors share.
struct CDynamicObjectMoveControlManage {
    // The order still has the direction of its last use.
    static std::shared_ptr<CDynamicObjectMove> Create(CDynamicObjectMove::EOrderType type);
    static void Return(const std::shared_ptr<CDynamicObjectMove>& order);

    std::vector<std::shared_ptr<CDynamicObjectMove>> InAction;
    std::deque<std::shared_ptr<CDynamicObjectMove>> UnusedOrders;
};
