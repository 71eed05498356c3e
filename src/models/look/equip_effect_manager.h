#pragma once

#include <string>

#include "engine/base/ref.h"

namespace engine {
class SceneObject;
}

// The glow of strengthened equipment.
// Unfinished.
class CEquipEffectManager {
 public:
    void SetEquipEffect(int /*equipType*/, int /*itemId*/, int /*level*/,
                        const engine::Ref<engine::SceneObject>& /*model*/, const std::string& /*layer*/) {}
    void Clear() {}
};
