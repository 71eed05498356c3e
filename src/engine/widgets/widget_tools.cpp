#include "engine/widgets/widget_tools.h"

#include "engine/widgets/panel.h"
#include "engine/widgets/widget.h"

namespace engine {

Ref<Panel> PanelOf(const SceneObject& object) {
    // An object may have a second panel, such as one that takes the place of the first.
    for (const Ref<Panel>& panel : object.GetAll<Panel>()) {
        if (panel->Running()) return panel;
    }
    Ref<Transform> parent = object.Placement().Parent();
    return parent ? PanelOf(parent->Host()) : nullptr;
}

bool HasFadedOut(const AnchoredRect& rect) {
    return rect.FinalAlpha() <= 0.001f;
}

bool LiesOnScreen(const SceneObject& object, const Vector3& point) {
    Ref<Panel> panel = PanelOf(object);
    return panel ? !panel->CutsOff(point) : !object.GetInParents<Panel>();
}

bool IsInSight(const SceneObject& object, const Vector3& point) {
    if (!LiesOnScreen(object, point)) return false;
    Ref<AnchoredRect> rect = object.Get<Widget>();
    if (!rect) rect = object.GetInParents<AnchoredRect>();
    return !rect || !HasFadedOut(*rect);
}

// The widgets of the object, whether it is active or not, and those of the active objects below it.
static void Collect(const SceneObject& object, std::vector<Ref<Widget>>& widgets) {
    for (const Ref<Widget>& widget : object.GetAll<Widget>()) widgets.push_back(widget);
    for (int i = 0; i < object.Placement().ChildCount(); ++i) {
        const SceneObject& child = object.Placement().Child(i)->Host();
        if (child.Active() && !child.DestroyRequested()) Collect(child, widgets);
    }
}

static std::vector<Ref<Widget>> ActiveWidgets(const SceneObject& root) {
    std::vector<Ref<Widget>> widgets;
    if (root.ActiveInTree()) Collect(root, widgets);
    return widgets;
}

std::vector<Ref<Transform>> LastingChildren(const Transform& parent) {
    std::vector<Ref<Transform>> children = parent.Children();
    std::erase_if(children, [](const Ref<Transform>& child) { return child->Host().DestroyRequested(); });
    return children;
}

Bounds WidgetBounds(const Ref<Transform>& root) {
    return WidgetBounds(root, root);
}

Bounds WidgetBounds(const Ref<Transform>& root, const Ref<Transform>& space,
                    const std::vector<Ref<SceneObject>>& inactive) {
    auto widgets = ActiveWidgets(root->Host());
    for (const Ref<SceneObject>& object : inactive) {
        Ref<Transform> parent = object ? object->Placement().Parent() : nullptr;
        if (!parent || object->Active() || object->DestroyRequested()) continue;
        if (parent->Host().ActiveInTree()) Collect(*object, widgets);
    }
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
    for (const Ref<Widget>& widget : ActiveWidgets(*object)) next = std::max(next, widget->Depth() + 1);
    return next;
}

}  // namespace engine
