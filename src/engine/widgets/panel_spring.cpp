#include "engine/widgets/panel_spring.h"

#include "engine/maths/interpolation.h"
#include "engine/objects/app.h"
#include "engine/widgets/scroll_area.h"

namespace engine {

Ref<PanelSpring> PanelSpring::Begin(const Ref<SceneObject>& object, const Vector3& target, float strength) {
    Ref<PanelSpring> spring = object->GetOrAdd<PanelSpring>();
    spring->Target = target;
    spring->Strength = strength;
    spring->Finished = nullptr;
    spring->SetEnabled(true);
    return spring;
}

void PanelSpring::Update() {
    constexpr float Near = 0.1f;
    Vector3 before = Placement().LocalPosition();
    Vector3 after = SpringLerp(before, Target, Strength, App::Get().Clock.UnscaledDelta());
    bool arrived = Distance(after, Target) < Near;
    if (arrived) {
        after = Target;
        SetEnabled(false);
    }
    SlideContent(Host(), after - before);
    if (!arrived) return;
    SettleContent(Host());
    // The rest of a fling would carry the content on.
    Ref<ScrollArea> area = Host().Get<ScrollArea>();
    if (area && area->CurrentMomentum().SquaredLength() > 0) area->SetCurrentMomentum({});
    Finished.Raise();
}

}  // namespace engine
