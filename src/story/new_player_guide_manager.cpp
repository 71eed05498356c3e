/*
 * Runs the native side of a guide whose steps are decided in Lua. A timer polls the script while a
 * step is waiting, and a hook on the step's widget, or on the drags of the whole screen, reports
 * that the player has acted. SetCurrentClickButton chooses the target, and Update asks for the
 * hook again in each frame, so adding it must be harmless to repeat. An accepted event ends the
 * step: guiding stops, the panel closes, the hooks come off, and the script is told to save and go
 * on.
 */
#include "story/new_player_guide_manager.h"

#include "core/ioo.h"
#include "engine/base/ref.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/touch_events.h"
#include "engine/widgets/widget_root.h"
#include "engine/widgets/widget_tools.h"
#include "scripting/lua_script_mgr.h"
#include "tables/records/jackaroo.h"
#include "ui/panel_manager.h"
#include "world/scene_manager.h"

namespace {

constexpr float GuidePollSeconds = 0.05f;
constexpr int AnyDragEnd = 7;

bool ContainsDelegate(const engine::AnyMulticast& list, const engine::AnyCallback& d) {
    return std::ranges::any_of(list.Copy(), [&](const engine::AnyCallback& entry) { return entry == d; });
}

// Puts the hook behind the handlers that are there, so that the panel acts first.
void HookOnce(engine::AnyMulticast& list, const engine::AnyCallback& hook) {
    // AddButtonEvent comes here in every frame. Without this test the hooks would pile up, and a
    // single click would end several steps.
    if (!ContainsDelegate(list, hook)) list.Add(hook);
}

}  // namespace

void CNewPlayerGuideManager::Awake() {
    CallRepeating(&CNewPlayerGuideManager::UpdateInterval, 0, GuidePollSeconds);
}

void CNewPlayerGuideManager::UpdateInterval() {
    // The timer is never stopped, so StartGuide and StopGuide only have to set the flag.
    if (m_IsGuiding && Ioo::SceneManager()->isInGame()) CallLua("NewPlayerGuideManager.UpdateGuide");
}

void CNewPlayerGuideManager::StartGuide(const std::shared_ptr<CJackaroo>& stepData) {
    m_IsGuiding = true;
    m_StepData = stepData;
}

void CNewPlayerGuideManager::StopGuide() {
    m_IsGuiding = false;
    RemoveButtonClickEvent();
}

void CNewPlayerGuideManager::ClearData() {
    CallLua("NewPlayerGuideManager.ClearData");
}

void CNewPlayerGuideManager::SetCurrentClickButton(const Widget& go, int triggerOperateType) {
    // This must come before the new target is stored, since the old listener is found through
    // m_GuideTarget.
    RemoveButtonClickEvent();
    m_GuideTarget = go;
    m_TriggerOperateType = triggerOperateType;
    AddButtonEvent();
}

void CNewPlayerGuideManager::AddButtonEvent() {
    // While the guide's panel is closed no hook is added. Update tries again in the next frame, so
    // the target may be set before the panel opens.
    if (!m_GuideTarget || !Ioo::PanelManager()->IsOpenPanel(ENUM_PANEL_NEW_PLAYER_GUIDE_PANEL)) return;
    if (m_TriggerOperateType == AnyDragEnd) {
        auto& dragEnd = engine::Single<engine::TouchEvents>().DragEnd;
        // Taking the hook off first keeps it in the list once, however often this runs.
        dragEnd -= m_ButtonDragEndDelegate;
        dragEnd += m_ButtonDragEndDelegate;
        return;
    }
    auto listener = engine::EventListener::Of(m_GuideTarget);
    // Press is used only for a widget that handles presses but no clicks. The choice can change
    // between frames when a panel sets its handlers later, which is why the removal clears both
    // lists.
    if (listener->Press && !listener->Click)
        HookOnce(listener->Press, m_ButtonPressDelegate);
    else
        HookOnce(listener->Click, m_ButtonClickDelegate);
}

void CNewPlayerGuideManager::RemoveButtonClickEvent() {
    // This hook outlives a target that was destroyed with its panel.
    engine::Single<engine::TouchEvents>().DragEnd -= m_ButtonDragEndDelegate;
    // With the target emptied, Update adds nothing more until SetCurrentClickButton names a new
    // one.
    Widget target = std::exchange(m_GuideTarget, nullptr);
    auto listener = target ? target->Get<engine::EventListener>() : nullptr;
    if (!listener) return;
    listener->Click -= m_ButtonClickDelegate;
    listener->Press -= m_ButtonPressDelegate;
}

void CNewPlayerGuideManager::ButtonOnClick(Widget /*go*/) {
    OnButtonEventDispatched();
}

void CNewPlayerGuideManager::ButtonOnPress(Widget /*go*/, bool pressed) {
    if (pressed) OnButtonEventDispatched();
}

void CNewPlayerGuideManager::ButtonOnDragEnd(Widget /*go*/) {
    // The hook hears every drag, not just one on the target, so the script decides whether this
    // one counts. If it does not, the hook stays for the next drag.
    if (AskLua("NewPlayerGuideManager.CheckNextStepUI").ToBool()) OnButtonEventDispatched();
}

void CNewPlayerGuideManager::OnButtonEventDispatched() {
    m_IsGuiding = false;
    CallLua("NewPlayerGuidePanel.closetPanel");
    // The hooks must be gone before the script is asked for the next step. If it names a new
    // target within that call, a later removal would wipe that target out.
    RemoveButtonClickEvent();
    SetNextStep();
}

void CNewPlayerGuideManager::SetNextStep() {
    CallLua("NewPlayerGuideManager.SaveAndGuideNextStep");
}

engine::Vector4 CNewPlayerGuideManager::GetGameObjectWorldPosition(const Widget& go,
                                                                   const std::shared_ptr<CJackaroo>& data) const {
    if (!go) return {};
    const CJackaroo& step = engine::Need(data);
    engine::Bounds box = engine::WidgetBounds(&go->Placement(), nullptr);
    engine::Vector3 size = box.Size(), unit = Ioo::PanelManager()->GetUIRoot()->Placement().Scale();
    // Dividing by the root's scale turns a size in the world into units of the widgets: a width of
    // 0.5 at the scale 0.0025 is 200, and an ObjWidth of 20 makes it 220. The corner stays in
    // world coordinates.
    if (size.x > 0) size.x /= unit.x;
    if (size.y > 0) size.y /= unit.y;
    return {box.Min().x, box.Max().y, size.x + float(step.ObjWidth), size.y + float(step.ObjHeight)};
}
