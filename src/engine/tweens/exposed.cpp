/*
 * Describes the tween style, the tween base, the six kinds of tween and the tween group through
 * Describe, each under its name. What the kinds have in common stands once in a template that
 * fills in the description handed to it, and kinds without fields of their own need nothing more.
 */
#include "engine/exposed.h"
#include "engine/members/describe.h"
#include "engine/tweens/tween_group.h"
#include "engine/tweens/tween_kinds.h"

namespace engine {

template <class T>
static void DescribeKind(Describe<T>& kind) {
    kind.template Base<Tween>()
        .template Fields<&T::From, &T::To>()
        .template Property<&T::Value, &T::SetValue>()
        .template Method<[](const Ref<SceneObject>& object, float duration, const typename T::Type& to, float delay) {
            // Three values and the options pick the BeginTween without a start value, so the tween
            // runs from what the object shows now. The other options keep their defaults: old
            // handlers are dropped, and a missing tween is added.
            return BeginTween<T>(object, duration, to, {.Delay = delay});
        }>("Begin", {0.0f});
}

template <class T>
static void ExposeKind(const char* name) {
    Describe<T> kind(name);
    DescribeKind(kind);
}

void ExposeTweens() {
    DescribeEnum<TweenStyle>("TweenStyle");
    Describe<Tween>("Tween")
        .Base<Component>()
        .Fields<&Tween::Duration, &Tween::Delay, &Tween::Style, &Tween::Curve, &Tween::Group, &Tween::InGameTime,
                &Tween::Finished>()
        .Methods<&Tween::PlayForward, &Tween::PlayBack, &Tween::ToBeginning, &Tween::ToEnd, &Tween::Sample,
                 &Tween::SetStartToCurrentValue, &Tween::SetEndToCurrentValue>();
    ExposeKind<AlphaTween>("AlphaTween");
    ExposeKind<ColorTween>("ColorTween");
    ExposeKind<RotationTween>("RotationTween");
    ExposeKind<ScaleTween>("ScaleTween");
    ExposeKind<HeightTween>("HeightTween");
    // Kept in a variable, because this kind has one more field to add after the shared
    // description.
    Describe<PositionTween> position("PositionTween");
    DescribeKind(position);
    position.Field<&PositionTween::WorldSpace>();

    Describe<TweenGroup>("TweenGroup")
        .Base<Component>()
        .Fields<&TweenGroup::Target, &TweenGroup::Group>()
        .Method<&TweenGroup::Play>("Play", {true});
}

}  // namespace engine
