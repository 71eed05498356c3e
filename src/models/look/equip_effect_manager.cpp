/*
 * Keeps the glow effects of equipment, stored by model and then by equipment type.
 * `SetEquipEffect` reads effect, colour and places from the table and replaces the glows of that
 * type when they differ from the running ones. `SetEffect` requests the particle effect on the
 * bone, and `OnCreateFinish` gives it colour and layer once it exists. Records of destroyed models
 * are swept out when a model with a glow is about to be added.
 */
#include "models/look/equip_effect_manager.h"

#include <algorithm>

#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/objects.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "effects/particle_update_color.h"
#include "engine/base/format.h"
#include "features/items/item_attribute.h"
#include "models/global_fun.h"
#include "tables/find.h"
#include "tables/records/equip_force.h"
#include "world/scene_manager.h"

using Glow = EquipEffectInfo::EffectData;

// Gives none, one or two places. If both bindings name the same place it is listed once, so the
// effect is not doubled there.
static std::vector<ENUM_SING_PLACE> GlowPlaces(const CTableEquipForceEffect& row) {
    std::vector<ENUM_SING_PLACE> places;
    if (CEquipEffectManager::IsValidEffect(row.EffectBinding)) places.push_back(ENUM_SING_PLACE(row.EffectBinding));
    if (CEquipEffectManager::IsValidEffect(row.EffectBinding2) && row.EffectBinding2 != row.EffectBinding)
        places.push_back(ENUM_SING_PLACE(row.EffectBinding2));
    return places;
}

void CEquipEffectManager::SetEquipEffect(int equipType, int excelID, int level, const Model& go,
                                         const std::string& layer) {
    // An id of 0 takes off the glow of this type. With another id a null model is ignored.
    if (excelID == 0)
        CancelEffect(go, equipType);
    else if (go)
        _SetEquipEffect(equipType, excelID, level, go, layer);
}

void CEquipEffectManager::_SetEquipEffect(int equipType, int excelID, int level, const Model& go,
                                          const std::string& layer) {
    auto row = Row<CTableEquipForceEffect>(excelID);
    if (!row) return Logger::LogError(engine::Format("equipforce_effect表ID:{0}不存在!!!", excelID));
    int effectId = 0, colorId = 0;
    row->GetEffectIdAndColor(level, effectId, colorId);
    std::vector<ENUM_SING_PLACE> places = GlowPlaces(*row);
    // A model without a record gets none while its equipment has no place to glow. The sweep runs
    // just before a new model may be added, which keeps it off the common path.
    if (!m_AllDict.Contains(go)) {
        if (places.empty()) return;
        ForgetDestroyedModels();
    }
    // Checked before `m_AllDict[go]` below can create a record. On a mismatch the present glows
    // stay.
    if (ItemAttribute::GetEquipType(excelID) != equipType)
        return Logger::LogError("EquipEffectManager:::equipType error. equipType:" + std::to_string(equipType));

    auto isWanted = [&](const std::shared_ptr<Glow>& glow, ENUM_SING_PLACE place) {
        return glow->place == place && glow->effectId == effectId && glow->colorId == colorId;
    };
    // Number, order and values must all match. If so the running effects are left alone; a change
    // of colour alone is enough to replace them.
    if (std::ranges::equal(m_AllDict[go].GetEffectDict(equipType), places, isWanted)) return;
    EquipEffectInfo::Glows glows;
    // Effect 0 means no glow: the list stays empty and `ReplaceEffect` just ends the old ones.
    if (effectId != 0) {
        for (auto place : places) glows.push_back(std::make_shared<Glow>(effectId, colorId, place, layer));
    }
    ReplaceEffect(go, equipType, glows);
}

void CEquipEffectManager::RestartEffect(const Model& go, int equipType) {
    EquipEffectInfo* info = m_AllDict.TryGet(go);
    if (!info) return;
    // Works on a copy of the list, which also keeps the glows alive during the loop.
    for (const auto& glow : EquipEffectInfo::Glows(info->GetEffectDict(equipType))) SetEffect(go, *glow);
}

void CEquipEffectManager::ReplaceEffect(const Model& go, int equipType, const EquipEffectInfo::Glows& glows) {
    // The new glows are stored before the old ones end, and the old ones end before the new ones
    // start.
    CancelEffect(std::exchange(m_AllDict[go].GetEffectDict(equipType), glows));
    for (const auto& glow : glows) SetEffect(go, *glow);
}

void CEquipEffectManager::SetEffect(const Model& go, Glow& data) {
    auto bone = GlobalFun::GetBoneTransformBySingPlace(go, data.place);
    auto request = bone ? EffectOn(&go->Placement(), data.effectId, data.place) : nullptr;
    // Without a bone or a request, an effect that is still running for this glow ends too.
    if (!request) return data.Effect.End();
    request->ParentObject = bone;
    // The callback holds a reference to the glow and runs when the effect has been created. The
    // glow must stay at its address until then, which the shared pointers ensure while the list
    // itself is moved or copied.
    request->HCreateAfterFun = [&data](const engine::Value&, uint32_t, const Model& effect) {
        return OnCreateFinish(data, effect);
    };
    data.Effect.Show(request);
}

bool CEquipEffectManager::OnCreateFinish(const Glow& data, const Model& instance) {
    auto colours = instance->Get<CParticleUpdateColor>();
    if (!colours) {
        Logger::LogError(engine::Format(
            "ERROR:::fail::OnCreateFinish::pObj::{0}::::no component <CParticleUpdateColor>:::", instance));
        return false;
    }
    colours->UpdateColor(data.colorId);
    TakeOwnLayer(data, instance);
    return true;
}

void CEquipEffectManager::TakeOwnLayer(const Glow& data, const Model& instance) {
    // The actor may be hidden, and the glow with it.
    if (!data.layer.empty() && !IsOutOfSight(*instance)) SetLayer(instance, data.layer);
}

// Gives the layer to glows that `TakeOwnLayer` passed over while they were out of sight, so it has
// an effect once the model is visible again.
void CEquipEffectManager::TakeOwnLayers(const Model& go) const {
    const EquipEffectInfo* info = m_AllDict.TryGet(go);
    if (!info) return;
    for (const auto& [slot, glows] : info->EffectDict) {
        for (const auto& glow : glows) {
            auto effect = Ioo::SceneManager()->ParticleMng->GetCurrentEffect(glow->Effect.Key);
            if (effect) TakeOwnLayer(*glow, &effect->Host());
        }
    }
}

void CEquipEffectManager::CancelEffect(const EquipEffectInfo::Glows& glows) {
    for (const auto& glow : glows) glow->Effect.End();
}

void CEquipEffectManager::CancelEffect(const Model& go, int equipType) {
    if (m_AllDict.Contains(go)) ReplaceEffect(go, equipType, {});
}

void CEquipEffectManager::ClearEffect(const Model& go) {
    EquipEffectInfo* info = m_AllDict.TryGet(go);
    if (!info) return;
    // The glows are moved out first, because removing the record invalidates `info`. They live on
    // in `slots` until their effects have ended.
    auto slots = std::move(info->EffectDict);
    m_AllDict.Remove(go);
    for (const auto& [slot, glows] : slots) CancelEffect(glows);
}

// Nobody tells when actors end with their scene, and copies with their panel.
void CEquipEffectManager::ForgetDestroyedModels() {
    for (const Model& go : m_AllDict.Keys()) {
        if (!go) m_AllDict.Remove(go);
    }
}

void CEquipEffectManager::Clear() {
    // Goes through `ClearEffect`, so the effects are ended as well as forgotten.
    for (const Model& go : m_AllDict.Keys()) ClearEffect(go);
}

std::vector<uint32_t> CEquipEffectManager::GetParticlesIndex(const Model& go) const {
    std::vector<uint32_t> keys;
    const EquipEffectInfo* info = m_AllDict.TryGet(go);
    if (!info) return keys;
    for (const auto& [slot, glows] : info->EffectDict) {
        for (const auto& glow : glows) {
            // Key 0 stands for a glow without an effect and is left out.
            if (glow->Effect.Key != 0) keys.push_back(glow->Effect.Key);
        }
    }
    return keys;
}
