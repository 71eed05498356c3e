/*
 * Starts position, rotation, alpha and scale tweens on an object and returns them. Position and
 * rotation hand both ends to BeginTween, while alpha and scale go through JumpAndBegin, which puts
 * the start value on the object before the tween begins. All four ask to keep existing handlers.
 */
#include "engine/objects/scene_object.h"
#include "engine/tweens/tween_kinds.h"
#include "features/tool/common_tool.h"

using engine::Ref;
using engine::Vector3;

Ref<engine::PositionTween> CCommonTool::TweenPositionBegin(Object obj, float duration, float delay, float fromX,
                                                           float fromY, float fromZ, float toX, float toY, float toZ) {
    // Only the position tween turns AddMissing off; the other three leave it at its default.
    engine::TweenStart start{.Delay = delay, .KeepHandlers = true, .AddMissing = false};
    return engine::BeginTween<engine::PositionTween>(obj, duration, {fromX, fromY, fromZ}, Vector3(toX, toY, toZ),
                                                     start);
}

Ref<engine::RotationTween> CCommonTool::TweenRotationBegin(Object obj, float duration, float delay, float fromX,
                                                           float fromY, float fromZ, float toX, float toY, float toZ) {
    engine::TweenStart start{.Delay = delay, .KeepHandlers = true};
    return engine::BeginTween<engine::RotationTween>(obj, duration, {fromX, fromY, fromZ}, Vector3(toX, toY, toZ),
                                                     start);
}

// The object shows the start at once, also during the delay.
template <class T>
static Ref<T> JumpAndBegin(const Ref<engine::SceneObject>& object, float duration, float delay,
                           const typename T::Type& from, const typename T::Type& to) {
    // BeginTween gets no start value here, so this must run first to put from in place. The object
    // must not be null.
    object->GetOrAdd<T>()->SetValue(from);
    return engine::BeginTween<T>(object, duration, to, engine::TweenStart{.Delay = delay, .KeepHandlers = true});
}

// Here to comes before from, the reverse of JumpAndBegin, and both are floats, so the compiler
// would not notice a swap. With to 1 and from 0 the object shows 0 at once and ends at 1.
Ref<engine::AlphaTween> CCommonTool::TweenAlphaNewBegin(Object obj, float duration, float to, float from, float delay) {
    return JumpAndBegin<engine::AlphaTween>(obj, duration, delay, from, to);
}

Ref<engine::ScaleTween> CCommonTool::TweenScaleNewBegin(Object obj, float duration, float toX, float toY, float toZ,
                                                        float fromX, float fromY, float fromZ, float delay) {
    return JumpAndBegin<engine::ScaleTween>(obj, duration, delay, {fromX, fromY, fromZ}, {toX, toY, toZ});
}
