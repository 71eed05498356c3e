#include "effects/effect_slot.h"

#include "core/ioo.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "world/scene_manager.h"

// Null before the scene's managers are there, and after.
static std::shared_ptr<CParticleManager> AllEffects() {
    auto scene = Ioo::SceneManager();
    return scene ? scene->ParticleMng : nullptr;
}

void EffectSlot::Show(const std::shared_ptr<CParticleInfo>& request) {
    End();
    auto effects = request ? AllEffects() : nullptr;
    if (!effects) return;
    request->HCreateAfterFun = [this, mine = m_Request.Begin(), accept = request->HCreateAfterFun](
                                   const engine::Value& param, uint32_t key,
                                   const engine::Ref<engine::SceneObject>& effect) {
        if (!mine) return false;
        Key = key;
        if (!accept || accept(param, key, effect)) return true;
        if (mine) Key = 0;
        return false;
    };
    effects->BuildParticle(request);
}

void EffectSlot::End() {
    m_Request.End();
    uint32_t key = std::exchange(Key, 0);
    auto effects = key != 0 ? AllEffects() : nullptr;
    if (effects) effects->RemoveElem(key);
}
