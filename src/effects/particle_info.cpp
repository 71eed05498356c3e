/*
 * Builds the request to play an effect from its table row. The constructor copies scale, offset
 * and name from the row, and SetEffectExtensionInfo can later replace scale and offset with values
 * for the owner's model.
 */
#include "effects/particle_info.h"

#include "core/ioo.h"
#include "effects/effect_manager.h"
#include "engine/cameras/camera.h"
#include "tables/find.h"
#include "tables/records/effect_info.h"
#include "world/scene_manager.h"

CParticleInfo::CParticleInfo(std::shared_ptr<EffectInfo> effect) : m_EffectBaseInfo(std::move(effect)) {
    if (!m_EffectBaseInfo) throw std::invalid_argument("Expected the row of an effect, found none");
    InitBaseInfo();
}

void CParticleInfo::InitBaseInfo() {
    Expansion = m_EffectBaseInfo->Expansion;
    PosOffset = m_EffectBaseInfo->GetPosOffset();
    ParticleObjName = m_EffectBaseInfo->EffectName;
    if (m_EffectBaseInfo->MaincameraOnoroff != 1) return;
    if (auto camera = Ioo::SceneManager()->GetMainCamera()) Ower = ParentObject = &camera->Placement();
}

void CParticleInfo::SetEffectExtensionInfo() {
    // OwerModelId must be set before this call, as it selects the extension. Without a match the
    // row's values stay.
    Ref<CEffectManager> overrides = Ioo::SceneManager()->EffectManager;
    if (!overrides->IsExist(m_EffectBaseInfo->Id)) return;
    auto extension = overrides->GetEffectExtension(m_EffectBaseInfo->Id, OwerModelId);
    if (!extension) return;
    Expansion = extension->Scale;
    PosOffset = {extension->PosX, extension->PosY, extension->PosZ};
}

std::shared_ptr<CParticleInfo> EffectOn(const engine::Ref<engine::Transform>& owner, int effectId,
                                        ENUM_SING_PLACE place, ENUM_ASS_OBJ_TYPE binding) {
    auto row = Row<EffectInfo>(effectId);
    // Tested here because the constructor throws on a missing row.
    if (!row) return nullptr;
    auto request = std::make_shared<CParticleInfo>(row);
    // Replaces a camera that the constructor may have set as owner; ParentObject keeps it.
    request->Ower = owner;
    request->ESingPlace = place;
    request->BIsAssType = binding;
    return request;
}
