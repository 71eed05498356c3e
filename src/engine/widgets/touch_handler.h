// How components hear of touches.
#pragma once

#include "engine/base/ref.h"
#include "engine/maths/vectors.h"

namespace engine {

class SceneObject;

// A component that also derives from this is told what happens to its object, even while it is switched off.
class TouchHandler {
 public:
    virtual ~TouchHandler() = default;

    virtual void OnPress(bool /*pressed*/) {}
    virtual void OnClick() {}
    virtual void OnDragStart() {}
    // By so many pixels.
    virtual void OnDrag(Vector2 /*delta*/) {}
    virtual void OnDragEnd() {}
    // A drag, also one that began on this object, comes over it and leaves it.
    virtual void OnDragOver(const Ref<SceneObject>& /*dragged*/) {}
    virtual void OnDragOut() {}
    // Only with a mouse.
    virtual void OnHover(bool /*over*/) {}
    // Selected by a click, until something else is pressed.
    virtual void OnSelect(bool /*selected*/) {}
    virtual void OnScroll(float /*delta*/) {}
    // In every frame while it is selected, after the touches: the input has the keys.
    virtual void OnKeys() {}
};

}  // namespace engine
