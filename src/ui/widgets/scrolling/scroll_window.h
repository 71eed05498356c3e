#pragma once

#include "engine/widgets/panel.h"
#include "engine/widgets/touch_events.h"

// The window of a panel as the content that scrolls below it sees it, along one axis.
class ScrollWindow {
 public:
    ScrollWindow(const engine::Panel& panel, const engine::Transform& content, bool horizontal)
        : m_Horizontal(horizontal) {
        engine::Corners corners = panel.CornersIn(&content);
        m_Low = Along(corners[0]);
        m_High = Along(corners[2]);
        m_Shift = Along(panel.ClipOffset()) - Along(content.LocalPosition());
    }

    float Along(const engine::Vector3& point) const { return m_Horizontal ? point.x : point.y; }
    float HalfLength() const { return std::abs(m_High - m_Low) / 2; }
    // The distance from the window's middle to a child of the content.
    float DistanceTo(const engine::Transform& child) const {
        return Along(child.LocalPosition()) - (m_Low + m_High) / 2;
    }

    // Lets the child be active only in the window and the margin around it. A child under a finger stays as it is.
    void Cull(const engine::Transform& child, float margin) const {
        if (engine::Single<engine::TouchEvents>().IsPressed(&child.Host())) return;
        float place = DistanceTo(child) + m_Shift;
        child.Host().SetActive(place > m_Low - margin && place < m_High + margin);
    }

 private:
    bool m_Horizontal;
    float m_Low, m_High, m_Shift;
};
