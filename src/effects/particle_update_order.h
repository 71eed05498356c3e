#pragma once

#include <utility>
#include <vector>

#include "engine/objects/component.h"

namespace engine {
class Renderer;
}

// Lifts all renderers of an effect to a place among the panels, keeping their order among themselves.
class CParticleUpdateOrder final : public engine::Component {
 public:
    int m_AddOrderValue = 0;

    void Awake() override;
    void Start() override;

    // Counts from the orders that the renderers were made with.
    void SetStartSortingOrder(int order);
    // Takes back the template's order, for another use of the effect.
    void Restore() { SetStartSortingOrder(m_AuthoredOrder); }

 private:
    int m_AuthoredOrder = 0;
    std::vector<std::pair<engine::Ref<engine::Renderer>, int>> m_OwnOrders;
};
