#include "engine/widgets/touch_events.h"

#include "engine/objects/scene_object.h"
#include "engine/physics/physics.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/touch_handler.h"
#include "engine/widgets/widget.h"
#include "engine/widgets/widget_tools.h"

namespace engine {

namespace {

// Tells all components of the object, also those that are switched off. Objects that are gone or inactive hear nothing.
template <class... Parameters, class... Arguments>
void Tell(const Ref<SceneObject>& object, void (TouchHandler::*method)(Parameters...), const Arguments&... arguments) {
    if (!object || !object->ActiveInTree()) return;
    for (const Ref<Component>& component : object->GetAll<Component>()) {
        if (auto* handler = dynamic_cast<TouchHandler*>(component.get())) {
            Guarded([&] { (handler->*method)(arguments...); });
        }
    }
}

// The object with the higher order takes the touch: widgets before others, then by the depth of the panel, then by
// their own.
using TouchOrder = std::tuple<bool, int, int>;

TouchOrder OrderOf(const SceneObject& object, const Ref<Panel>& panel) {
    Ref<Widget> widget = object.Get<Widget>();
    if (!panel) return {};
    if (widget) return {true, panel->Depth(), widget->Depth()};
    // An object that only holds widgets lies as deep as the lowest of them.
    auto widgets = object.GetAllInChildren<Widget>();
    if (widgets.empty()) return {};
    auto lower = [](const Ref<Widget>& a, const Ref<Widget>& b) { return a->Depth() < b->Depth(); };
    return {true, panel->Depth(), (*std::min_element(widgets.begin(), widgets.end(), lower))->Depth()};
}

}  // namespace

std::optional<Vector3> ActiveTouch::PointOn(const Plane& plane, Vector2 offset) const {
    if (!View) return {};
    Ray ray = View->ScreenRay(Position - offset);
    auto distance = Intersect(ray, plane);
    return distance ? std::optional(ray.At(*distance)) : std::nullopt;
}

ControlScheme TouchEvents::Scheme() const {
    return Single<Input>().UsesMouse() ? ControlScheme::Mouse : ControlScheme::Touch;
}

bool TouchEvents::IsOverWidget() const {
    auto over = [](const ActiveTouchPointer& touch) { return touch->Pressed || touch->Under; };
    return m_Hovered || std::any_of(m_Touches.begin(), m_Touches.end(), over) ||
           std::any_of(m_Ended.begin(), m_Ended.end(), over);
}

bool TouchEvents::IsCovered(const Ref<SceneObject>& widget, const SceneObject& panel) {
    Ref<EventCamera> screen = EventCamera::Main();
    if (!widget || !screen) return false;
    Ref<SceneObject> top = Find(Vector2(screen->View()->WorldToScreen(widget->Placement().Position()))).first;
    return top && !top->Placement().IsChildOf(&panel.Placement());
}

bool TouchEvents::IsPressed(const Ref<SceneObject>& object) const {
    return object && std::any_of(m_Touches.begin(), m_Touches.end(),
                                 [&](const ActiveTouchPointer& touch) { return touch->Pressed == object; });
}

void TouchEvents::Select(const Ref<SceneObject>& object) {
    if (object == m_Selected) return;
    Ref<SceneObject> before = std::exchange(m_Selected, object);
    Tell(before, &TouchHandler::OnSelect, false);
    if (object == m_Selected) Tell(object, &TouchHandler::OnSelect, true);
}

void TouchEvents::ClearTouches() {
    ActiveTouchPointer atWork = m_Current;
    // The event of the touch at work is told to the end first.
    if (atWork) atWork->Cancelled = true;
    for (const ActiveTouchPointer& touch : std::exchange(m_Touches, {})) {
        touch->Cancelled = true;
        touch->Under = nullptr;
        if (touch == atWork) continue;
        m_Current = touch;
        End(touch);
    }
    m_Current = atWork;
    m_Ended.clear();
    Hover(nullptr);
}

void TouchEvents::OnInput() {
    m_Ended.clear();
    for (const Touch& touch : std::vector<Touch>(Single<Input>().Touches())) Follow(touch);
    FollowMouse();
    Tell(m_Selected, &TouchHandler::OnKeys);
}

void TouchEvents::Follow(const Touch& touch) {
    auto known = std::find_if(m_Touches.begin(), m_Touches.end(),
                              [&](const ActiveTouchPointer& one) { return one->Id == touch.FingerId; });
    bool begins = touch.Phase == TouchPhase::Began;
    // A touch that was cleared while it was down has no more to say.
    if (known == m_Touches.end() && !begins) return;

    ActiveTouchPointer active = begins ? std::make_shared<ActiveTouch>() : *known;
    Vector2 delta = begins ? Vector2() : touch.Position - active->Position;
    active->Id = touch.FingerId;
    active->Position = m_LastPosition = touch.Position;
    m_Current = active;
    if (begins)
        Begin(active);
    else
        Move(active, delta);
    active->Cancelled |= touch.Phase == TouchPhase::Cancelled;
    if (touch.Over() || active->Cancelled) {
        std::erase(m_Touches, active);
        m_Ended.push_back(active);
        End(active);
    }
    m_Current = nullptr;
}

void TouchEvents::Begin(const ActiveTouchPointer& touch) {
    std::erase_if(m_Touches, [&](const ActiveTouchPointer& one) { return one->Id == touch->Id; });
    m_Touches.push_back(touch);
    std::tie(touch->Pressed, touch->View) = Find(touch->Position);
    touch->Under = touch->Pressed;
    if (touch->Pressed != m_Selected) Select(nullptr);
    if (!touch->Pressed) return;
    Press.Raise(touch->Pressed, true);
    Tell(touch->Pressed, &TouchHandler::OnPress, true);
}

void TouchEvents::Move(const ActiveTouchPointer& touch, Vector2 delta) {
    touch->Under = Find(touch->Position).first;
    touch->TotalMovement += delta;
    bool far = touch->TotalMovement.Length() > DragDistance;
    touch->MovedFar |= far;
    if (!touch->Pressed) return;

    if (!touch->Dragging) {
        if (!far) return;
        touch->Dragging = true;
        delta = touch->TotalMovement;
        Tell(touch->Pressed, &TouchHandler::OnDragStart);
    }
    DragOver(touch, touch->Pressed ? touch->Under : nullptr);
    if (!touch->Pressed || (delta.x == 0 && delta.y == 0)) return;
    Drag.Raise(touch->Pressed, delta);
    Tell(touch->Pressed, &TouchHandler::OnDrag, delta);
}

void TouchEvents::End(const ActiveTouchPointer& touch) {
    if (Scheme() == ControlScheme::Mouse && touch->Id == Input::MouseFinger) Hover(touch->Under);
    // Listeners to all objects hear of the end even when the pressed object is gone.
    auto pressedSomething = [&] { return touch->Pressed.Identity() != 0; };
    if (touch->Dragging && pressedSomething()) {
        DragOver(touch, nullptr);
        DragEnd.Raise(touch->Pressed);
        Tell(touch->Pressed, &TouchHandler::OnDragEnd);
    }
    if (pressedSomething()) {
        Press.Raise(touch->Pressed, false);
        Tell(touch->Pressed, &TouchHandler::OnPress, false);
    }

    bool clicks = touch->Click == ClickMode::Always || (touch->Click == ClickMode::UnlessMoved && !touch->MovedFar);
    if (touch->Cancelled || !clicks || !touch->Pressed || touch->Under != touch->Pressed) return;
    Select(touch->Pressed);
    Click.Raise(touch->Pressed);
    Tell(touch->Pressed, &TouchHandler::OnClick);
}

void TouchEvents::DragOver(const ActiveTouchPointer& touch, const Ref<SceneObject>& object) {
    if (touch->Over == object) return;
    Tell(std::exchange(touch->Over, object), &TouchHandler::OnDragOut);
    Tell(object, &TouchHandler::OnDragOver, touch->Pressed);
}

void TouchEvents::Hover(const Ref<SceneObject>& object) {
    Ref<SceneObject> before = std::exchange(m_Hovered, object);
    if (before == object) return;
    Tell(before, &TouchHandler::OnHover, false);
    Tell(object, &TouchHandler::OnHover, true);
}

std::span<const RayHit> TouchEvents::HitsOf(const Ray& ray, const Camera& view) {
    // The highest widget may be the last one that is hit, so none is left out.
    while (true) {
        int count = Single<Physics>().RaycastAll(ray, m_Hits, view.Far - view.Near, int(view.LayerMask()));
        if (size_t(count) < m_Hits.size()) return std::span(m_Hits).first(size_t(count));
        m_Hits.resize(m_Hits.size() * 2);
    }
}

std::pair<Ref<SceneObject>, Ref<Camera>> TouchEvents::Find(Vector2 position) {
    for (const Ref<EventCamera>& camera : EventCamera::InOrder()) {
        Ref<Camera> view = camera->View();
        const RayHit* first = nullptr;
        TouchOrder firstOrder;
        for (const RayHit& hit : HitsOf(view->ScreenRay({position.x, position.y}), *view)) {
            Ref<SceneObject> object = hit.Object();
            if (!IsInSight(*object, hit.Point)) continue;
            // The hits come nearest first, so among objects of the same order the nearest takes the touch.
            TouchOrder order = OrderOf(*object, PanelOf(*object));
            if (first && order <= firstOrder) continue;
            first = &hit;
            firstOrder = order;
        }
        if (!first) continue;
        m_LastHitPoint = first->Point;
        return {first->Object(), view};
    }
    return {};
}

void TouchEvents::FollowMouse() {
    const Input& input = Single<Input>();
    // While the button is down, the press and the drag tell all there is to tell.
    if (std::ranges::count(input.Touches(), Input::MouseFinger, &Touch::FingerId)) return;
    Ref<SceneObject> over;
    if (input.UsesMouse()) {
        m_LastPosition = input.MousePosition();
        over = Find(m_LastPosition).first;
    }
    Hover(over);
    if (over && input.Wheel() != 0) {
        Scroll.Raise(over, input.Wheel());
        Tell(over, &TouchHandler::OnScroll, input.Wheel());
    }
}

}  // namespace engine
