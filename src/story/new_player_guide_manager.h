#pragma once

#include <memory>

#include "engine/objects/scene_object.h"

struct CJackaroo;

// Serves the scripts' guide for new players: lets it look at the game regularly, tells it when the player has used the
// widget that a step waits for, and measures widgets for its highlight.
class CNewPlayerGuideManager final : public engine::Component {
    using Widget = engine::Ref<engine::SceneObject>;

 public:
    void Awake() override;
    // Panels may replace their handlers at any time, and the hook with them.
    void Update() override { AddButtonEvent(); }

    void StartGuide(const std::shared_ptr<CJackaroo>& stepData);
    void StopGuide();
    // With the type 7 the step waits for the end of any drag, else for a click or a press on the widget.
    void SetCurrentClickButton(const Widget& go, int triggerOperateType);
    void RemoveButtonClickEvent();
    // The widget's left and top in the world, and its width and height in the units of the widgets, with what the step
    // adds.
    engine::Vector4 GetGameObjectWorldPosition(const Widget& go, const std::shared_ptr<CJackaroo>& data) const;
    void ClearData();

 private:
    void UpdateInterval();
    void AddButtonEvent();
    void ButtonOnClick(Widget go);
    void ButtonOnPress(Widget go, bool pressed);
    void ButtonOnDragEnd(Widget go);
    void OnButtonEventDispatched();
    void SetNextStep();

    // A step of the guide waits for the player.
    bool m_IsGuiding = false;
    std::shared_ptr<CJackaroo> m_StepData;
    Widget m_GuideTarget;
    int m_TriggerOperateType = 0;
    const engine::Callback<Widget> m_ButtonClickDelegate{this, &CNewPlayerGuideManager::ButtonOnClick};
    const engine::Callback<Widget, bool> m_ButtonPressDelegate{this, &CNewPlayerGuideManager::ButtonOnPress};
    const engine::Callback<Widget> m_ButtonDragEndDelegate{this, &CNewPlayerGuideManager::ButtonOnDragEnd};
};
