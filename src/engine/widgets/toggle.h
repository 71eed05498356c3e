// A switch that a click turns on and off.
#pragma once

#include "engine/objects/scene_object.h"
#include "engine/widgets/bound_event.h"
#include "engine/widgets/touch_handler.h"

namespace engine {

class Toggle final : public Component, public TouchHandler {
 public:
    bool Value() const { return m_Value; }
    void SetValue(bool value);
    BoundEvent Changed;
    // Active while the toggle is on; may be missing.
    Ref<SceneObject> Mark;

    void OnEnable() override { Show(); }
    void OnClick() override;

 private:
    void Show();

    bool m_Value = false;
};

}  // namespace engine
