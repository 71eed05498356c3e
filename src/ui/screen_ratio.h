// Small components that fit parts of the screen to its shape.
#pragma once

#include <vector>

#include "engine/base/enum_names.h"
#include "engine/objects/scene_object.h"

namespace engine {
class Panel;
class ParticleSystem;
class WidgetRoot;
}  // namespace engine

// Shrinks an effect among the widgets where the screen is narrower than the design.
class UIParticleResolutionAdaptive final : public engine::Component {
 public:
    engine::Vector3 baseScale = engine::Vector3::One;

    void Start() override;
    void Update() override;
    void UpdateScale();

 private:
    engine::Ref<engine::WidgetRoot> uiRoot;
    engine::Ref<engine::ParticleSystem> ps;
    // The screen's size when the effect was scaled last.
    engine::Vector2 screenSize;
};

// Scales what was laid out for a screen of another size.
class MyStrech final : public engine::Component {
 public:
    // The scale follows the width, or stays as it is, or follows the width where the screen is narrower.
    NAMED_ENUM(Agin, Width, Height, Center);
    Agin agin = Agin::Center;
    float scale_base = 1;
    float base_width = 1920, base_height = 1080;

    void Start() override { reset(); }
    void Update() override;
    void reset();

 private:
    int last_width = 0, last_height = 0;
};

// Has a place for screens of 16 by 9, and another for those of 4 by 3. On all other screens the object stays where it
// is.
class CUIFixedPos final : public engine::Component {
 public:
    std::vector<engine::Vector3> aspectRatio1LocalPos;

    void Start() override;
};

// Keeps the window of a clipping panel in place while the panel moves up and down.
class CUIKeepOffset final : public engine::Component {
 public:
    void OnEnable() override;
    void Update() override;

 private:
    engine::Ref<engine::Panel> mPanel;
};
