#include "models/animation/clip_effects.h"

#include "core/logger.h"
#include "effects/particle_info.h"
#include "engine/base/format.h"
#include "models/animation/animator_extend.h"

void ReportMissingClipEffect(const CAnimatorEffectEvent& entry) {
    Logger::LogError(engine::Format("当前特效表中找不到EffectId为：{0} 的特效！！！！", entry.EffectId));
}

void TieClipEffect(CParticleInfo& request, const CAnimatorEffectEvent& entry, engine::Transform& model) {
    request.ESingPlace = entry.EffectPlace;
    request.Ower = &model;
    request.BIsAssType = entry.BIsAssType;
    request.DirOffset = entry.DirOffset;
}
