#pragma once

#include <memory>

#include "engine/base/ref.h"
#include "engine/objects/transform.h"

class CParticleInfo;

// All effects of the scene.
// Unfinished.
class CParticleManager {
 public:
    // 0 for none.
    uint32_t BuildParticle(const std::shared_ptr<CParticleInfo>& /*info*/) { return 0; }
    void RemoveElem(uint32_t /*key*/) {}
    engine::Ref<engine::Transform> GetCurrentEffect(uint32_t /*key*/) const { return nullptr; }
    void LateUpdate() {}
    void ClearData() {}
};
