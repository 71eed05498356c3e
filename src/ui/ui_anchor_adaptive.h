#pragma once

#include "engine/base/enum_names.h"
#include "engine/objects/app.h"
#include "engine/widgets/sprite.h"

namespace engine {
class WidgetRoot;
}

// Covers what a screen of another shape than the design's shows beside the panels: at the left and right of wide
// screens, at the top and bottom of high ones. The open panels may forbid it.
class CUIAnchorAdaptive final : public engine::Component {
    using Sprite = engine::Ref<engine::Sprite>;

 public:
    NAMED_ENUM(EScreenPattern, TypeNone, TypeHorizontal, TypeVertical);

    // Null until the component has started.
    static engine::Ref<CUIAnchorAdaptive> Instance() { return engine::Single<engine::Ref<CUIAnchorAdaptive>>(); }

    engine::Ref<engine::WidgetRoot> m_UIRoot;
    // The sprite called right lies at the left, and the other way round.
    Sprite m_UISpriteAdaptiveLeft, m_UISpriteAdaptiveRight, m_UISpriteAdaptiveTop, m_UISpriteAdaptiveBotttom;

    void Start() override;
    // Takes over the panel manager's callback for borders.
    void InitUpdateBorderEvent();
    void ShowScreenBorder(bool bState);
    void UpdateSize();

 private:
    static void SetUISpriteSize(const Sprite& sprite, int iWidth, int iHeight, const engine::Vector3& position);
    static void SetUISpriteState(const Sprite& sprite, bool bState);

    // Whether borders are wanted.
    bool m_bCurrentBorderState = true;
    EScreenPattern m_ECurrentScreenPattern = EScreenPattern::TypeNone;
};
