#pragma once

#include <memory>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/objects/component.h"
#include "models/look/player_change_equip.h"

class Agent;
class AgentPlayer;
class ByteBuffer;
struct CFashion;

// The costumes that players wear over their equipment.
class CFashionManager final : public engine::Component {
 public:
    void Awake() override;
    void OnDestroy() override;

    // Reads the change from the message.
    void UpdateFashion(const engine::Ref<AgentPlayer>& agent, const std::shared_ptr<ByteBuffer>& buffer);
    void SetFashionData(const engine::Ref<AgentPlayer>& agent, FashionType fashionType, int excelId);
    // The fashions in use for a profession and a FashionType.
    std::vector<std::shared_ptr<CFashion>> GetFashionInfos(int proId, int equipType) const;
    // Whether the main player wears any fashion.
    bool IsFashionExist() const;
    // Whether the actor is the main player and wears a fashion in the place of this CPlayerChangeEquip::EChangeType.
    bool IsFashionExist(const engine::Ref<Agent>& agent, int type) const;

 private:
    void OnInitAuctionData();
    // Null takes it off.
    static void Dress(AgentPlayer& agent, FashionType type, const CFashion* fashion);

    // By profession.
    engine::OrderedMap<int, std::vector<std::shared_ptr<CFashion>>> m_ProFashions;
};
