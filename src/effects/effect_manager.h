#pragma once

#include <map>
#include <memory>
#include <set>
#include <utility>

#include "engine/objects/component.h"

struct CEffectExtensions;

// Knows the size and the offset that an effect is to have on a certain model, where they differ from its row.
class CEffectManager final : public engine::Component {
 public:
    void Awake() override;
    void OnDestroy() override;

    // Reads the table of overrides.
    void OnInitAuctionData();
    // Whether any model has an override for the effect.
    bool IsExist(int effectId) const { return m_EffectIds.contains(effectId); }
    std::shared_ptr<CEffectExtensions> GetEffectExtension(int effectId, int modelId) const;

 private:
    std::set<int> m_EffectIds;
    // By effect and model.
    std::map<std::pair<int, int>, std::shared_ptr<CEffectExtensions>> m_EffectExtensions;
};
