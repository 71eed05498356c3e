#pragma once

#include <map>
#include <memory>
#include <set>
#include <utility>

#include "engine/objects/component.h"

struct CEffectExtensions;

// Lets one effect look right on models of different sizes: knows the size and the offset that it has on each.
class CEffectManager final : public engine::Component {
 public:
    void Awake() override;
    void OnDestroy() override;

    // Reads the table of overrides.
    void OnInitAuctionData();
    // Whether any model has an override for it.
    bool IsExist(int effectId) const { return m_EffectIds.contains(effectId); }
    std::shared_ptr<CEffectExtensions> GetEffectExtension(int effectId, int modelId) const;

 private:
    std::set<int> m_EffectIds;
    // By effect and model.
    std::map<std::pair<int, int>, std::shared_ptr<CEffectExtensions>> m_EffectExtensions;
};
