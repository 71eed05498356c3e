#include "effects/particle_update_order.h"

#include "engine/rendering/renderer.h"

void CParticleUpdateOrder::Awake() {
    m_AuthoredOrder = m_AddOrderValue;
    for (const auto& renderer : Host().GetAllInChildren<engine::Renderer>(true)) {
        m_OwnOrders.emplace_back(renderer, renderer->SortingOrder);
    }
}

void CParticleUpdateOrder::Start() {
    if (m_AddOrderValue > 0) SetStartSortingOrder(m_AddOrderValue);
}

void CParticleUpdateOrder::SetStartSortingOrder(int order) {
    // Kept in any case, since the first frame applies this value.
    m_AddOrderValue = order;
    for (const auto& [renderer, ownOrder] : m_OwnOrders) {
        if (renderer) renderer->SortingOrder = int(unsigned(ownOrder) + unsigned(order));
    }
}
