#include "effects/effect_slot.h"

#include "core/ioo.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "world/scene_manager.h"

void EffectSlot::Show(const std::shared_ptr<CParticleInfo>& request) {
    End();
    if (!request) return;
    request->HCreateAfterFun = [this, mine = m_Request.Begin(), accept = request->HCreateAfterFun](
                                   const engine::Value& param, uint32_t key,
                                   const engine::Ref<engine::SceneObject>& effect) {
        if (!mine) return false;
        Key = key;
        if (!accept || accept(param, key, effect)) return true;
        if (mine) Key = 0;
        return false;
    };
    Ioo::SceneManager()->ParticleMng->BuildParticle(request);
}

void EffectSlot::End() {
    m_Request.End();
    uint32_t key = std::exchange(Key, 0);
    // The scene may have ended before the slot's owner.
    auto scene = key != 0 ? Ioo::SceneManager() : nullptr;
    if (scene) scene->ParticleMng->RemoveElem(key);
}
