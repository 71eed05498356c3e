#pragma once

#include "engine/maths/interpolation.h"
#include "engine/tweens/tween_kinds.h"

// Turns an object with each Euler angle going its own way, so that it can turn more than half a circle.
class CTweenRotationEx final : public engine::Tween {
    using Vector3 = engine::Vector3;
    using Object = const engine::Ref<engine::SceneObject>&;

 public:
    Vector3 from, to;
    // Older templates have this setting; it changes nothing.
    bool quaternionLerp = false;

    engine::Quaternion Value() const { return Placement().LocalRotation(); }
    void SetValue(const engine::Quaternion& rotation) { Placement().SetLocalRotation(rotation); }

    static engine::Ref<CTweenRotationEx> Begin(Object go, float duration, const Vector3& target) {
        return Begin(go, duration, go->Placement().LocalEulerAngles(), target);
    }
    static engine::Ref<CTweenRotationEx> Begin(Object go, float duration, const Vector3& start, const Vector3& target) {
        auto tween = Tween::Begin<CTweenRotationEx>(go, duration);
        tween->from = start;
        tween->to = target;
        tween->SkipIfInstant();
        return tween;
    }

 protected:
    void Apply(float factor) override { Placement().SetLocalEulerAngles(engine::Lerp(from, to, factor)); }
};
