/*
 * Builds the request for a clip's effect, and reports entries without one. The common request
 * comes from EffectOn; the entry then adds its own direction and time.
 */
#include "models/animation/clip_effects.h"

#include "core/logger.h"
#include "engine/base/format.h"
#include "models/animation/animator_extend.h"

void ReportMissingClipEffect(const CAnimatorEffectEvent& entry) {
    Logger::LogError(engine::Format("当前特效表中找不到EffectId为：{0} 的特效！！！！", entry.EffectId));
}

std::shared_ptr<CParticleInfo> ClipEffectOn(const engine::Ref<engine::Transform>& model, int effectId,
                                            const CAnimatorEffectEvent& entry) {
    auto request = EffectOn(model, effectId, entry.EffectPlace, entry.BIsAssType);
    if (!request) return nullptr;
    request->DirOffset = entry.DirOffset;
    request->FlifeTime = entry.EffectTime;
    return request;
}
