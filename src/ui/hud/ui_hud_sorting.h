#pragma once

#include <vector>

#include "engine/objects/component.h"
#include "engine/objects/transform.h"

class UIHUDManager;
namespace engine {
class Widget;
}

// Takes the widgets of one head-up display into the order in which all of them are drawn: the farthest first.
class UIHUDSorting final : public engine::Component {
 public:
    int startDepth = 0;
    // The parent of the widgets; when dynamic, they are collected anew in each frame.
    engine::Ref<engine::Transform> m_SortingParent;
    bool m_IsDynamicUpdate = false;
    // Where the display is in the world.
    engine::Ref<engine::Transform> dynamicTarget;
    engine::Vector3 offset;

    void Awake() override { CollectWidgets(); }
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

    engine::Ref<UIHUDManager> HudMng();
    bool IsVisible() const;
    int GetWidgetCount() const { return int(m_Widgets.size()); }
    void UpdateDepth(int addDepth);
    // 0 without a main camera.
    float GetDistanceToGameCamera() const;

 private:
    void CollectWidgets();
    void InitWidgets(const engine::Transform& parent);

    std::vector<engine::Ref<engine::Widget>> m_Widgets;
    engine::Ref<UIHUDManager> m_HudMng;
};
