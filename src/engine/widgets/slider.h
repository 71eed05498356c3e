// Bars that the user moves.
#pragma once

#include "engine/widgets/progress_bar.h"

namespace engine {

// Whatever of its own object, its background, foreground and thumb has a collider takes touches: the thumb is dragged
// along, elsewhere the value jumps to the touch first.
class Slider : public ProgressBar {
 public:
    void Start() override;

 protected:
    // The value below a touch at this share of the length.
    virtual float ValueAt(float share) const { return share; }
    // Whether a touch there takes hold of the thumb.
    virtual bool IsOnThumb(const Ref<SceneObject>& touched, float share) const;

 private:
    void OnPress(const Ref<SceneObject>& touched, bool pressed);
    void OnDrag(const Ref<SceneObject>& touched, Vector2 delta);
    // The share of the length at which the current touch lies, also beyond the ends.
    std::optional<float> TouchedShare() const;

    float m_Grip = 0;  // from the value below the touch to the bar's
};

// Shows which part of some content is in view. Its foreground is the thumb.
class ScrollBar final : public Slider {
 public:
    // The share of the content that is in view, and of the bar's length that the thumb takes.
    float Size() const { return m_Size; }
    void SetSize(float size);

 protected:
    std::pair<float, float> Filled() const override;
    float ValueAt(float share) const override;
    bool IsOnThumb(const Ref<SceneObject>& touched, float share) const override;

 private:
    float m_Size = 1;
};

}  // namespace engine
