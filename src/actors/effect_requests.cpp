#include "actors/effect_requests.h"

#include "actors/agent.h"
#include "tables/records/model_res_info.h"
#include "world/base_attribute.h"

std::shared_ptr<CParticleInfo> EffectOnActor(const Agent& actor, int effectId, ENUM_SING_PLACE place,
                                             ENUM_ASS_OBJ_TYPE binding) {
    auto request = EffectOn(actor.Transform, effectId, place, binding);
    if (request) request->MainPlayerTrigger = actor.SelfMainPlayer;
    return request;
}

std::shared_ptr<CParticleInfo> EffectUnderActor(const Agent& actor, int effectId, ENUM_ASS_OBJ_TYPE binding) {
    auto request = EffectOnActor(actor, effectId, ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER, binding);
    if (request) FitEffectToModel(*request, actor);
    return request;
}

void FitEffectToModel(CParticleInfo& request, const Agent& actor) {
    if (auto model = actor.BaseAttribute()->ModelResInfo) request.OwerModelId = model->ModelID;
    request.SetEffectExtensionInfo();
}
