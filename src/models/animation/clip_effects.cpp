#include "models/animation/clip_effects.h"

#include "actors/agent.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/members/type_of.h"
#include "models/animation/animator_extend.h"

void ReportMissingClipEffect(const CAnimatorEffectEvent& entry) {
    Logger::LogError(engine::Format("当前特效表中找不到EffectId为：{0} 的特效！！！！", entry.EffectId));
}

void TieClipEffect(CParticleInfo& request, const CAnimatorEffectEvent& entry, engine::Transform& model,
                   const std::string& animName) {
    request.ESingPlace = entry.EffectPlace;
    request.Ower = &model;
    request.BIsAssType = entry.BIsAssType;
    request.DirOffset = entry.DirOffset;
    auto node = std::make_shared<Agent::AnimEffectNode>();
    node->AnimName = animName;
    node->DeleteObject = entry.IsDeathFollowAnmi;
    node->UpdateParent = entry.IsCancelRelevacneFollowAnmiFinish;
    request.CreateFunParam = node;
}
