// Values that change over time, of widgets and of any other scene object.
#pragma once

#include <optional>

#include "engine/base/enum_names.h"
#include "engine/maths/curve.h"
#include "engine/objects/live.h"
#include "engine/widgets/bound_event.h"

namespace engine {

NAMED_ENUM(TweenStyle, Once, Loop, PingPong);

// What else can be said when a tween begins.
struct TweenStart {
    float Delay = 0;
    bool KeepHandlers = false;
    // Whether an object without such a tween gets one.
    bool AddMissing = true;
};

// Leads one value of its object along a curve. Plays while it is enabled, also by itself when it comes with a
// template, and switches itself off at the end. A class that overrides OnEnable or OnDisable calls these here.
class Tween : public Component {
 public:
    float Duration = 1;
    // Until the delay has passed, the object stays as it is.
    float Delay = 0;
    TweenStyle Style = TweenStyle::Once;
    // From 0 to 1, but the curve may lead farther than the ends.
    engine::Curve Curve;
    int Group = 0;
    // Otherwise the tween plays in real time, which goes on while the game stands still.
    bool InGameTime = false;
    // Raised when the tween has switched itself off. Handlers may start it again, change this list, or destroy it.
    BoundEvent Finished;

    // Plays the object's tween of this kind from its start on, once, along a straight curve. Set its ends, then call
    // SkipIfInstant.
    template <class T>
    static Ref<T> Begin(const Ref<SceneObject>& object, float duration, const TweenStart& start = {}) {
        Ref<T> tween = start.AddMissing ? object->GetOrAdd<T>() : object->Get<T>();
        if (tween) tween->Restart(duration, start);
        return tween;
    }
    // Without a duration the end is shown at once, and Finished is not raised.
    void SkipIfInstant();

    // Both play from where the tween stands now.
    void PlayForward() { Play(true); }
    void PlayBack() { Play(false); }
    // Shows the start, or the end, and goes on from there after the delay.
    void ToBeginning() { MoveTo(0); }
    void ToEnd() { MoveTo(1); }
    // Shows the value at a factor from 0 to 1; the tween itself stays where it is.
    void Sample(float factor) { Apply(Curve.Evaluate(factor)); }

    virtual void SetStartToCurrentValue() {}
    virtual void SetEndToCurrentValue() {}

    void OnEnable() override;
    void OnDisable() override;

 protected:
    // 0 is the start and 1 the end.
    virtual void Apply(float factor) = 0;

 private:
    friend class Tweens;

    void Restart(float duration, const TweenStart& start);
    void Play(bool forward);
    void MoveTo(float factor);
    void Step();
    void Advance(float seconds);
    void Finish();

    float m_Factor = 0;
    bool m_Forward = true;
    std::optional<double> m_StartTime;  // on its own clock, the delay included
    bool m_Moving = false;              // has shown where it starts
};

// Moves all tweens that play.
class Tweens final : public FrameService {
 public:
    void OnMotion() override;
};

}  // namespace engine
