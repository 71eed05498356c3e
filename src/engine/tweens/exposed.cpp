#include "engine/exposed.h"
#include "engine/members/describe.h"
#include "engine/tweens/tween_group.h"
#include "engine/tweens/tween_kinds.h"

namespace engine {

template <class T>
static void DescribeKind(Describe<T>& kind) {
    kind.template Base<Tween>()
        .template Field<&T::From>("From")
        .template Field<&T::To>("To")
        .template Property<&T::Value, &T::SetValue>("Value")
        .template Method<[](const Ref<SceneObject>& object, float duration, const typename T::Type& to, float delay) {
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
        .Field<&Tween::Duration>("Duration")
        .Field<&Tween::Delay>("Delay")
        .Field<&Tween::Style>("Style")
        .Field<&Tween::Curve>("Curve")
        .Field<&Tween::Group>("Group")
        .Field<&Tween::InGameTime>("InGameTime")
        .Field<&Tween::Finished>("Finished")
        .Method<&Tween::PlayForward>("PlayForward")
        .Method<&Tween::PlayBack>("PlayBack")
        .Method<&Tween::ToBeginning>("ToBeginning")
        .Method<&Tween::ToEnd>("ToEnd")
        .Method<&Tween::Sample>("Sample")
        .Method<&Tween::SetStartToCurrentValue>("SetStartToCurrentValue")
        .Method<&Tween::SetEndToCurrentValue>("SetEndToCurrentValue");
    ExposeKind<AlphaTween>("AlphaTween");
    ExposeKind<ColorTween>("ColorTween");
    ExposeKind<RotationTween>("RotationTween");
    ExposeKind<ScaleTween>("ScaleTween");
    ExposeKind<HeightTween>("HeightTween");
    Describe<PositionTween> position("PositionTween");
    DescribeKind(position);
    position.Field<&PositionTween::WorldSpace>("WorldSpace");

    Describe<TweenGroup>("TweenGroup")
        .Base<Component>()
        .Field<&TweenGroup::Target>("Target")
        .Field<&TweenGroup::Group>("Group")
        .Method<&TweenGroup::Play>("Play", {true});
}

}  // namespace engine
