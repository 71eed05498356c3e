// Lets code that is no component listen to the touches of one object.
#pragma once

#include "engine/base/callback.h"
#include "engine/objects/scene_object.h"
#include "engine/widgets/touch_handler.h"

namespace engine {

// Hands on what happens to its object; the first argument is always the object.
class EventListener : public Component, public TouchHandler {
 public:
    // The listener of the object, added at the first call.
    static Ref<EventListener> Of(const Ref<SceneObject>& object);

    Multicast<Ref<SceneObject>> Click;
    Multicast<Ref<SceneObject>, bool> Press;
    Multicast<Ref<SceneObject>, bool> Hover;
    Multicast<Ref<SceneObject>> DragStart;
    Multicast<Ref<SceneObject>, Vector2> Drag;
    Multicast<Ref<SceneObject>, Ref<SceneObject>> DragOver;  // with the dragged object
    Multicast<Ref<SceneObject>> DragEnd;

    void OnClick() override { Click.Raise(&Host()); }
    void OnPress(bool pressed) override { Press.Raise(&Host(), pressed); }
    void OnHover(bool over) override { Hover.Raise(&Host(), over); }
    void OnDragStart() override { DragStart.Raise(&Host()); }
    void OnDrag(Vector2 delta) override { Drag.Raise(&Host(), delta); }
    void OnDragOver(const Ref<SceneObject>& dragged) override { DragOver.Raise(&Host(), dragged); }
    void OnDragEnd() override { DragEnd.Raise(&Host()); }
};

}  // namespace engine
