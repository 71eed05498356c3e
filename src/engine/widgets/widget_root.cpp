#include "engine/widgets/widget_root.h"

#include "engine/input/screen.h"
#include "engine/widgets/widget_layout.h"

namespace engine {

Ref<WidgetRoot> WidgetRoot::Find() {
    Ref<SceneObject> object = FindTagged("UI(2D)");
    return object ? object->Get<WidgetRoot>() : nullptr;
}

Vector2 WidgetRoot::ScreenSize() {
    const Screen& screen = Single<Screen>();
    return {float(screen.Width), float(screen.Height)};
}

Vector4 WidgetRoot::View() const {
    float halfHeight = float(ActiveHeight()) / 2;
    float halfWidth = halfHeight * Single<Screen>().Aspect();
    return {-halfWidth, -halfHeight, halfWidth, halfHeight};
}

void WidgetRoot::UpdateScale() {
    float scale = ActiveHeight() > 0 ? 2 / float(ActiveHeight()) : 1;
    Vector3 now = Placement().LocalScale();
    if (now.x != scale || now.y != scale || now.z != scale) Placement().SetLocalScale({scale, scale, scale});
}

void WidgetRoot::OnEnable() {
    Single<WidgetLayout>().Roots.push_back(this);
    UpdateScale();
}

void WidgetRoot::OnDisable() {
    std::erase(Single<WidgetLayout>().Roots, this);
}

}  // namespace engine
