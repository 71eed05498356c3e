/*
 * Starts a tween on an object through BeginTween, with a delay and with its handlers kept.
 * Position and rotation pass both ends on to BeginTween, while alpha and scale go through
 * JumpAndBegin, which first sets the start value itself. Each function returns what BeginTween
 * gives back.
 */
#include "ui/widgets/begin_tweens.h"

#include "engine/objects/scene_object.h"
#include "engine/tweens/tween_kinds.h"

using engine::Ref;
using engine::Vector3;

Ref<engine::PositionTween> TweenPositionBegin(const Ref<engine::SceneObject>& obj, float duration, float delay,
                                              float fromX, float fromY, float fromZ, float toX, float toY, float toZ) {
    engine::TweenStart start{.Delay = delay, .KeepHandlers = true, .AddMissing = false};
    return engine::BeginTween<engine::PositionTween>(obj, duration, {fromX, fromY, fromZ}, Vector3(toX, toY, toZ),
                                                     start);
}

Ref<engine::RotationTween> TweenRotationBegin(const Ref<engine::SceneObject>& obj, float duration, float delay,
                                              float fromX, float fromY, float fromZ, float toX, float toY, float toZ) {
    engine::TweenStart start{.Delay = delay, .KeepHandlers = true};
    return engine::BeginTween<engine::RotationTween>(obj, duration, {fromX, fromY, fromZ}, Vector3(toX, toY, toZ),
                                                     start);
}

// The object shows the start at once, also during the delay.
template <class T>
static Ref<T> JumpAndBegin(const Ref<engine::SceneObject>& object, float duration, float delay,
                           const typename T::Type& from, const typename T::Type& to) {
    // The start value reaches the tween through this line alone, as BeginTween below is handed
    // just the end; so it has to come first. With from 1, to 0 and a delay of 2, alpha is 1 from
    // this call on.
    object->GetOrAdd<T>()->SetValue(from);
    return engine::BeginTween<T>(object, duration, to, engine::TweenStart{.Delay = delay, .KeepHandlers = true});
}

// The end comes before the start here, and the delay last, unlike above; JumpAndBegin takes the
// start, then the end. Swapped floats would compile unnoticed.
Ref<engine::AlphaTween> TweenAlphaNewBegin(const Ref<engine::SceneObject>& obj, float duration, float to, float from,
                                           float delay) {
    return JumpAndBegin<engine::AlphaTween>(obj, duration, delay, from, to);
}

Ref<engine::ScaleTween> TweenScaleNewBegin(const Ref<engine::SceneObject>& obj, float duration, float toX, float toY,
                                           float toZ, float fromX, float fromY, float fromZ, float delay) {
    return JumpAndBegin<engine::ScaleTween>(obj, duration, delay, {fromX, fromY, fromZ}, {toX, toY, toZ});
}
