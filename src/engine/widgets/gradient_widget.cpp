/*
 * Tints vertices by their height, multiplying colours that are already written.
 */
#include "engine/widgets/gradient_widget.h"

#include "engine/maths/interpolation.h"

namespace engine {

void GradientWidget::ApplyGradient(WidgetGeometry& geometry, size_t firstVertex, float bottom, float top) const {
    if (!m_AppliesGradient) return;
    for (size_t i = firstVertex; i < geometry.Vertices.size(); ++i) {
        // With bottom 0 and top 16, a vertex at 4 has a share of 0.25. The heights must differ.
        float share = (geometry.Vertices[i].y - bottom) / (top - bottom);
        geometry.Colors[i] = geometry.Colors[i] * Lerp(m_GradientBottom, m_GradientTop, share);
    }
}

}  // namespace engine
