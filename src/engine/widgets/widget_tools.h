// Questions about all widgets of a tree. Inactive objects are left out, and those that end with this frame: scripts
// empty a list and fill it again in one go.
#pragma once

#include <vector>

#include "engine/maths/shapes.h"
#include "engine/objects/scene_object.h"

namespace engine {

class AnchoredRect;
class Panel;

// The panel that draws the object's widgets: the nearest one that is at work, on the object or above it.
Ref<Panel> PanelOf(const SceneObject& object);
// Too faint to be drawn, and so to be touched.
bool HasFadedOut(const AnchoredRect& rect);
// Whether the object reaches a point where a ray has met it, or a panel cuts it off there. It may be too clear to be
// seen.
bool LiesOnScreen(const SceneObject& object, const Vector3& point);
// Whether the player also sees the object there. What shows nothing itself, such as a touch area without a widget,
// counts as seen while the rectangle around it is.
bool IsInSight(const SceneObject& object, const Vector3& point);

// The box around all widgets on the object and below it, in its own space; an empty one has size 0.
Bounds WidgetBounds(const Ref<Transform>& root);
// In another object's space, or in the world for null. What is inactive but listed counts as if it were active.
Bounds WidgetBounds(const Ref<Transform>& root, const Ref<Transform>& space,
                    const std::vector<Ref<SceneObject>>& inactive = {});

// The children but those that end with this frame.
std::vector<Ref<Transform>> LastingChildren(const Transform& parent);

// One above all widgets on the object and below it, and at least 0.
int NextDepth(const Ref<SceneObject>& object);

}  // namespace engine
