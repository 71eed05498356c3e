/*
 * Keeps the shown tooltip and the callback for it in one shared record. A tap notes where it fell
 * and hands its tooltip to ShowTooltip, which reports the old one hidden before the new one shown.
 * A tooltip panel checks that record when it starts.
 */
#include "ui/ui_tooltip.h"

#include "core/ioo.h"
#include "engine/input/input.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/touch_events.h"
#include "ui/panel_manager.h"

using engine::Ref;
using engine::Single;

namespace {

struct Shown {
    CUITooltip::OnTooltip Event;
    Ref<CUITooltip> Current;
};

void Tell(const Ref<CUITooltip>& tooltip, bool visible) {
    if (tooltip) CUITooltip::onTooltip()(tooltip, visible);
}

}  // namespace

CUITooltip::OnTooltip& CUITooltip::onTooltip() {
    return Single<Shown>().Event;
}

CUITooltip::Tooltip CUITooltip::current() {
    return Single<Shown>().Current;
}

bool CUITooltip::ShowTooltip(const Tooltip& tooltip) {
    Tell(current(), false);
    // Changed between the two reports: during the hiding current() still gives the old tooltip,
    // during the showing already the new one.
    Single<Shown>().Current = tooltip;
    Tell(tooltip, true);
    return true;
}

void CUITooltip::Awake() {
    Click += {this, &CUITooltip::OnTap};
}

void CUITooltip::OnDisable() {
    // Only the shown tooltip hides itself; disabling another widget leaves it alone.
    if (current() == this) ShowTooltip(nullptr);
}

void CUITooltip::OnDestroy() {
    data = nullptr;
    Click = nullptr;
    Press = Hover = nullptr;
    DragStart = DragEnd = nullptr;
    Drag = nullptr;
    DragOver = nullptr;
}

void CUITooltip::OnTap(Ref<engine::SceneObject> /*go*/) {
    const auto& touch = Single<engine::TouchEvents>().Current();
    // Without a current touch, the pointer's position is used.
    engine::Vector2 point = touch ? touch->Position : Single<engine::Input>().PointerPosition();
    if (auto camera = engine::EventCamera::Main()) position = camera->View()->ScreenToWorld({point.x, point.y, 0});
    ShowTooltip(this);
}

void CUITooltipPanel::Start() {
    auto panels = Ioo::PanelManager();
    int panelId = panels->GetPanelId(&Host());
    if (panelId < 1) return;
    auto tooltip = CUITooltip::current();
    if (!tooltip || tooltip->panelId != panelId) panels->DisablePanel(panelId, -1, true);
}
