#pragma once

#include "engine/objects/live.h"
#include "engine/widgets/center_on_child.h"
#include "engine/widgets/drag_scroll_view.h"

// A scroll view whose content, when it does not fill the window, keeps to the top or the left edge.
class CUIScrollViewEx final : public engine::ScrollArea {
    using Vector2 = engine::Vector2;

 public:
    // Older templates say by this scale how the content moves; it is converted when the view wakes. Any scale but zero
    // decides the movement, unless that is Custom.
    engine::Vector3 scale{1, 0, 0};
    Vector2 relativePositionOnReset;

    // All views that are enabled.
    static engine::Live<CUIScrollViewEx>& list() { return engine::Single<engine::Live<CUIScrollViewEx>>(); }

    // The content is as large as the window along the axis, and sticks out of it.
    bool m_bUpdateMoveZone() const;
    engine::Vector3 CalculateConstrainOffset(Vector2 min, Vector2 max) const override;
    Vector2 ConstrainRect(Vector2 minRect, Vector2 maxRect, Vector2 minArea, Vector2 maxArea) const;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override { list().Leave(*this); }

 private:
    void ConvertScale();
};

// Hands the touches of its object on to such a view.
class CUIDragScrollViewEx final : public engine::DragScrollView {
 public:
    // The view, as older templates name it.
    engine::Ref<CUIScrollViewEx> draggablePanel;

    void OnEnable() override;

 protected:
    engine::Ref<engine::ScrollArea> Nearest() const override { return Host().GetInParents<CUIScrollViewEx>(); }
};

// Brings the content of such a view to rest with a child in the middle.
class CUICenterOnChild final : public engine::CenterOnChild {
 protected:
    engine::Ref<engine::ScrollArea> FindScrollView() const override { return Host().GetInParents<CUIScrollViewEx>(); }
    std::string MissingScrollView() const override {
        return "CUICenterOnChild requires CUIScrollViewEx on a parent object in order to work";
    }
};
