#include "ui/ui_anchor_adaptive.h"

#include "core/constants.h"
#include "core/ioo.h"
#include "engine/widgets/widget_root.h"
#include "ui/panel_manager.h"

void CUIAnchorAdaptive::Start() {
    engine::Single<engine::Ref<CUIAnchorAdaptive>>() = this;
    UpdateSize();
    InitUpdateBorderEvent();
}

void CUIAnchorAdaptive::InitUpdateBorderEvent() {
    if (auto panels = Ioo::PanelManager()) panels->UpdateBorder = {this, &CUIAnchorAdaptive::ShowScreenBorder};
}

void CUIAnchorAdaptive::UpdateSize() {
    if (!m_UIRoot) return;
    constexpr int Length = 4000;  // beyond any screen
    engine::Vector2 screen = engine::WidgetRoot::ScreenSize();
    float aspect = screen.x / screen.y;
    float width = float(m_UIRoot->ManualWidth), height = float(m_UIRoot->ManualHeight);
    if (aspect >= width / height) {
        m_ECurrentScreenPattern = EScreenPattern::TypeHorizontal;
        int border = int(height * aspect - width + 2);
        float edge = height * aspect * 0.5f;
        SetUISpriteSize(m_UISpriteAdaptiveRight, border, Length, {-edge, 0, 0});
        SetUISpriteSize(m_UISpriteAdaptiveLeft, border, Length, {edge, 0, 0});
        SetUISpriteState(m_UISpriteAdaptiveTop, false);
        SetUISpriteState(m_UISpriteAdaptiveBotttom, false);
    } else {
        m_ECurrentScreenPattern = EScreenPattern::TypeVertical;
        int border = int(width / aspect - height + 2);
        float edge = width / aspect * 0.5f;
        SetUISpriteSize(m_UISpriteAdaptiveTop, Length, border, {0, edge, 0});
        SetUISpriteSize(m_UISpriteAdaptiveBotttom, Length, border, {0, -edge, 0});
        SetUISpriteState(m_UISpriteAdaptiveLeft, false);
        SetUISpriteState(m_UISpriteAdaptiveRight, false);
    }
    ShowScreenBorder(m_bCurrentBorderState);
}

// Long screens have panels of their own, which need no borders.
void CUIAnchorAdaptive::ShowScreenBorder(bool bState) {
    m_bCurrentBorderState = bState && !Constants::Instance().IsS8Resolution;
    if (m_ECurrentScreenPattern == EScreenPattern::TypeVertical) {
        SetUISpriteState(m_UISpriteAdaptiveTop, m_bCurrentBorderState);
        SetUISpriteState(m_UISpriteAdaptiveBotttom, m_bCurrentBorderState);
    } else if (m_ECurrentScreenPattern == EScreenPattern::TypeHorizontal) {
        SetUISpriteState(m_UISpriteAdaptiveLeft, m_bCurrentBorderState);
        SetUISpriteState(m_UISpriteAdaptiveRight, m_bCurrentBorderState);
    }
}

void CUIAnchorAdaptive::SetUISpriteSize(const Sprite& sprite, int iWidth, int iHeight,
                                        const engine::Vector3& position) {
    if (!sprite) return;
    sprite->SetEnabled(true);
    sprite->SetSize(iWidth, iHeight);
    sprite->Placement().SetLocalPosition(position);
}

void CUIAnchorAdaptive::SetUISpriteState(const Sprite& sprite, bool bState) {
    if (sprite) sprite->SetEnabled(bState);
}
