// Brings all widgets in order before the frame is drawn.
#pragma once

#include <vector>

#include "engine/objects/app.h"
#include "engine/widgets/anchored_rect.h"

namespace engine {

class Panel;
class WidgetRoot;

// Knows all roots, panels and anchored rectangles. Works only on what has changed since the last frame.
class WidgetLayout final : public FrameService {
 public:
    void OnDrawing() override;
    // The object has another parent, and with all below it perhaps another panel.
    void OnParentChanged(SceneObject& object) override;

    // Grows whenever the screen changes its size.
    uint32_t ViewVersion() const { return m_ViewVersion; }

    // In order of creation.
    std::vector<Ref<Panel>> Panels;
    std::vector<WidgetRoot*> Roots;
    std::vector<AnchoredRect*> Anchored;

 private:
    void CheckScreen();
    void FollowAnchors();
    // Letters whose font has a new texture.
    bool HasLostText() const;
    void RedrawLostText();

    Vector2 m_ScreenSize;
    uint32_t m_ViewVersion = 0, m_FontVersion = 0;
    // Finer letters would take more memory than the eye makes use of.
    float m_GreatestFineness = 4;
};

}  // namespace engine
