/*
 * Moves content with constant acceleration: Begin sets the target and switches the component on,
 * each frame adds a step through SlideContent, and the last step lands on the target and calls
 * onFinished.
 */
#include "ui/widgets/scrolling/ui_accelerate_spring_panel.h"

#include "engine/objects/app.h"
#include "engine/widgets/scroll_area.h"

engine::Ref<CUIAccelerateSpringPanel> CUIAccelerateSpringPanel::Begin(const engine::Ref<engine::SceneObject>& go,
                                                                      const engine::Vector3& pos, float /*strength*/) {
    auto spring = go->GetOrAdd<CUIAccelerateSpringPanel>();
    spring->onFinished = nullptr;
    spring->target = pos;
    spring->SetEnabled(true);
    return spring;
}

void CUIAccelerateSpringPanel::AdvanceTowardsPosition() {
    float delta = engine::App::Get().Clock.UnscaledDelta();
    float beforeVelocity = std::exchange(curVelocity, curVelocity + delta * accceleration);
    // Uses the mean of the old and the new velocity: 100 and 120 over 0.1 give 11.
    engine::Vector3 before = Placement().LocalPosition(), offset(0, (curVelocity + beforeVelocity) * delta * 0.5f);
    bool arrives = before.y + offset.y > target.y;
    // Switched off before the callback runs, which may call Begin again and leave the component
    // on.
    if (arrives) SetEnabled(false);
    engine::SlideContent(Host(), arrives ? target - before : offset);
    if (!arrives) return;
    current = this;
    engine::Guarded(onFinished);
    current = nullptr;
}
