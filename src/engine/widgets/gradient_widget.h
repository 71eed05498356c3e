// The base of widgets whose colour can change from top to bottom.
#pragma once

#include "engine/widgets/widget.h"

namespace engine {

class GradientWidget : public Widget {
 public:
    // Two colours that the widget's own is multiplied by.
    bool AppliesGradient() const { return m_AppliesGradient; }
    void SetAppliesGradient(bool applies) { Set(m_AppliesGradient, applies); }
    const engine::Color& GradientTop() const { return m_GradientTop; }
    const engine::Color& GradientBottom() const { return m_GradientBottom; }
    void SetGradientTop(const engine::Color& color) { Set(m_GradientTop, color); }
    void SetGradientBottom(const engine::Color& color) { Set(m_GradientBottom, color); }

 protected:
    // Colours all vertices from this one on, by where they lie between the two heights, if the gradient applies.
    void ApplyGradient(WidgetGeometry& geometry, size_t firstVertex, float bottom, float top) const;

 private:
    bool m_AppliesGradient = false;
    engine::Color m_GradientTop, m_GradientBottom{0.7f, 0.7f, 0.7f};
};

}  // namespace engine
