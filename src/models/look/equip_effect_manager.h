#pragma once

#include <memory>
#include <string>
#include <vector>

#include "effects/effect_slot.h"
#include "engine/base/ordered_map.h"
#include "engine/objects/scene_object.h"
#include "models/sing_place.h"

// The glows of one model.
class EquipEffectInfo {
 public:
    // One glow at one place.
    struct EffectData {
        int effectId = 0;
        int colorId = 0;
        ENUM_SING_PLACE place = ENUM_SING_PLACE::SING_PLACE_BIP;
        // The layer of the effect; empty for the template's own.
        std::string layer;
        EffectSlot Effect{this};
    };
    using Glows = std::vector<std::shared_ptr<EffectData>>;

    Glows& GetEffectDict(int typeId) { return EffectDict[typeId]; }

    // The glows by the slot of the equipment.
    engine::OrderedMap<int, Glows> EffectDict;
};

// The glow of strengthened equipment, on all models in the world and in panels.
class CEquipEffectManager {
 public:
    using Model = engine::Ref<engine::SceneObject>;

    // Shows the glow that the item has at this level; item 0 takes the slot's glow away.
    void SetEquipEffect(int equipType, int excelID, int level, const Model& go, const std::string& layer);
    // Shows the slot's glow anew, after the bones that it sits on have been replaced.
    void RestartEffect(const Model& go, int equipType);
    void CancelEffect(const Model& go, int equipType);
    void ClearEffect(const Model& go);
    void Clear();
    // Brings the glows back that have been moved to another layer with the model.
    void TakeOwnLayers(const Model& go) const;
    // The keys of the model's glows that are there.
    std::vector<uint32_t> GetParticlesIndex(const Model& go) const;
    // Whether a cell of the table names a place.
    static bool IsValidEffect(int iBind) { return iBind != 255; }

 private:
    void _SetEquipEffect(int equipType, int excelID, int level, const Model& go, const std::string& layer);
    void ReplaceEffect(const Model& go, int equipType, const EquipEffectInfo::Glows& glows);
    void ForgetDestroyedModels();
    static void SetEffect(const Model& go, EquipEffectInfo::EffectData& data);
    static bool OnCreateFinish(const EquipEffectInfo::EffectData& data, const Model& instance);
    static void TakeOwnLayer(const EquipEffectInfo::EffectData& data, const Model& instance);
    static void CancelEffect(const EquipEffectInfo::Glows& glows);

    engine::OrderedMap<Model, EquipEffectInfo> m_AllDict;
};
