#pragma once

#include <memory>

#include "world/role_attribute.h"

// The main player's state.
// Unfinished.
class CMainPlayerInfo {
 public:
    const std::shared_ptr<::RoleAttribute>& RoleAttribute() const { return m_RoleAttribute; }

 private:
    std::shared_ptr<::RoleAttribute> m_RoleAttribute = std::make_shared<::RoleAttribute>();
};
