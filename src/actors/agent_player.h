#pragma once

#include <memory>

#include "actors/agent.h"
#include "world/role_attribute.h"

// A player's character in the world.
// Unfinished.
class AgentPlayer : public Agent {
 public:
    std::shared_ptr<::RoleAttribute> RoleAttribute;
};
