// The tweens that the engine brings along.
#pragma once

#include "engine/tweens/tween.h"

namespace engine {

// A tween between two values.
template <class T>
class ValueTween : public Tween {
 public:
    using Type = T;

    T From{}, To{};

    // What the object shows now.
    virtual T Value() const = 0;
    virtual void SetValue(const T& value) = 0;

    void SetStartToCurrentValue() override { From = Value(); }
    void SetEndToCurrentValue() override { To = Value(); }
    void SetCurrentValueToStart() { SetValue(From); }
    void SetCurrentValueToEnd() { SetValue(To); }

 protected:
    void Apply(float factor) override { SetValue(From * (1 - factor) + To * factor); }
};

// Begins a tween from one value to another; null where the object has no such tween and none is to be added.
template <class T>
Ref<T> BeginTween(const Ref<SceneObject>& object, float duration, const typename T::Type& from,
                  const typename T::Type& to, const TweenStart& start = {}) {
    Ref<T> tween = Tween::Begin<T>(object, duration, start);
    if (!tween) return nullptr;
    tween->From = from;
    tween->To = to;
    tween->SkipIfInstant();
    return tween;
}
// Begins a tween from what the object shows now.
template <class T>
Ref<T> BeginTween(const Ref<SceneObject>& object, float duration, const typename T::Type& to,
                  const TweenStart& start = {}) {
    Ref<T> tween = Tween::Begin<T>(object, duration, start);
    if (!tween) return nullptr;
    tween->SetStartToCurrentValue();
    tween->To = to;
    tween->SkipIfInstant();
    return tween;
}

// The alpha of the widget or panel on the object.
class AlphaTween final : public ValueTween<float> {
 public:
    AlphaTween() { From = To = 1; }
    float Value() const override;
    void SetValue(const float& alpha) override;

 protected:
    void Apply(float factor) override;
};

// The colour of the widget on the object, else of its renderer's own material, else of its light.
class ColorTween final : public ValueTween<Color> {
 public:
    Color Value() const override;
    void SetValue(const Color& color) override;
};

// Anchored widgets move together with their anchors.
class PositionTween final : public ValueTween<Vector3> {
 public:
    bool WorldSpace = false;

    Vector3 Value() const override;
    void SetValue(const Vector3& position) override;
};

// Each Euler angle goes its own way, so that the object can turn more than once. Never beyond the ends.
class RotationTween final : public ValueTween<Vector3> {
 public:
    Vector3 Value() const override { return Placement().LocalEulerAngles(); }
    void SetValue(const Vector3& degrees) override { Placement().SetLocalEulerAngles(degrees); }

 protected:
    void Apply(float factor) override;
};

class ScaleTween final : public ValueTween<Vector3> {
 public:
    ScaleTween() { From = To = Vector3::One; }
    Vector3 Value() const override { return Placement().LocalScale(); }
    void SetValue(const Vector3& scale) override { Placement().SetLocalScale(scale); }
};

// The height of the widget on the object.
class HeightTween final : public ValueTween<float> {
 public:
    HeightTween() { From = To = 100; }
    float Value() const override;
    void SetValue(const float& height) override;
};

}  // namespace engine
