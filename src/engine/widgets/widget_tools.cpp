#include "engine/widgets/widget_tools.h"

#include "engine/widgets/widget.h"

namespace engine {

Bounds WidgetBounds(const Ref<Transform>& root) {
    return WidgetBounds(root, root);
}

Bounds WidgetBounds(const Ref<Transform>& root, const Ref<Transform>& space) {
    auto widgets = root->Host().GetAllInChildren<Widget>();
    if (widgets.empty()) return {};
    constexpr float Far = std::numeric_limits<float>::max();
    Vector3 min(Far, Far, Far), max = -min;
    for (const Ref<Widget>& widget : widgets) {
        for (const Vector3& corner : widget->CornersIn(space.get())) {
            glm::vec3 point = corner;
            min = glm::min(glm::vec3(min), point);
            max = glm::max(glm::vec3(max), point);
        }
    }
    return Bounds::FromMinMax(min, max);
}

int NextDepth(const Ref<SceneObject>& object) {
    int next = 0;
    for (const Ref<Widget>& widget : object->GetAllInChildren<Widget>()) next = std::max(next, widget->Depth() + 1);
    return next;
}

}  // namespace engine
