// Bars that show a share of something.
#pragma once

#include "engine/base/enum_names.h"
#include "engine/widgets/bound_event.h"
#include "engine/widgets/sprite.h"

namespace engine {

NAMED_ENUM(BarDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom);

// Fills its foreground by a value from 0 to 1.
class ProgressBar : public Component {
 public:
    // The bar whose handlers are called at the moment, else null.
    static inline Ref<ProgressBar> Current;

    // Each part may be missing. After a change of the parts, Show brings the bar up to date.
    Ref<BasicSprite> Foreground;  // its fill amount is the value when its type is Filled, else its length
    Ref<Widget> Background;
    Ref<Transform> Thumb;  // lies where the filled part ends
    BarDirection Direction = BarDirection::LeftToRight;
    void Show();

    float Value() const { return m_Value; }
    // The handlers of a change are called before this returns.
    void SetValue(float value);
    BoundEvent Changed;
    // The user has moved the bar and lets go of it.
    Multicast<> DragFinished;

    // The alpha of all parts of the bar.
    float Alpha() const;
    void SetAlpha(float alpha);

    void OnEnable() override { Show(); }

 protected:
    // Where the filled part begins and ends, as shares of the length.
    virtual std::pair<float, float> Filled() const { return {0, m_Value}; }
    bool IsHorizontal() const { return Direction <= BarDirection::RightToLeft; }
    // The filled part begins at the right or at the top.
    bool IsInverted() const { return Direction == BarDirection::RightToLeft || Direction == BarDirection::TopToBottom; }

 private:
    float m_Value = 1;
};

}  // namespace engine
