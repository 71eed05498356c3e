/*
 * Makes an effect for a shown model in three steps whose order matters: RequestOf fills the
 * request, AttachToBone may give it a parent, Build hands it to the particle manager.
 * OnPlayEffectCallBack then receives the created effect and keeps its particles in m_DicEffect.
 */
#include "models/animation/shown_model_effects.h"

#include "effects/particle_manager.h"
#include "engine/particles/particle_system.h"
#include "models/animation/animator_extend.h"
#include "models/animation/clip_effects.h"
#include "models/global_fun.h"
#include "world/scene_manager.h"

std::shared_ptr<CParticleInfo> ShownModelEffects::RequestOf(int effectId, const CAnimatorEffectEvent& entry) {
    auto request = ClipEffectOn(&Placement(), effectId, entry);
    // Only a failed lookup is reported; a request with an empty ParticleObjName is dropped
    // silently.
    if (!request) ReportMissingClipEffect(entry);
    if (!request || request->ParticleObjName.empty()) return nullptr;
    request->HCreateAfterFun = {this, &ShownModelEffects::OnPlayEffectCallBack};
    return request;
}

void ShownModelEffects::AttachToBone(CParticleInfo& request) {
    if (request.BIsAssType != ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_ALLWAY) return;
    // When no bone is found, the request keeps the parent it had.
    if (auto bone = GlobalFun::GetBoneTransformBySingPlace(&Host(), request.ESingPlace))
        request.ParentObject = request.Ower = bone;
}

void ShownModelEffects::Build(const std::shared_ptr<CParticleInfo>& request) const {
    m_SceneMng->ParticleMng->BuildParticle(request);
}

bool ShownModelEffects::OnPlayEffectCallBack(const engine::Value& /*param*/, uint32_t key,
                                             const engine::Ref<engine::SceneObject>& effect) {
    auto particles = effect ? effect->Get<engine::ParticleSystem>() : nullptr;
    if (!particles) return false;
    m_DicEffect.Set(key, particles);
    // The whole effect takes the host's layer, so that cameras which pick by layer draw both or
    // neither.
    effect->SetLayerOfAll(Host().Layer());
    return true;
}
