// Cameras whose objects can be touched.
#pragma once

#include "engine/cameras/camera.h"

namespace engine {

// Stands beside a camera. While it is switched on, what the camera draws gets touches.
class EventCamera final : public Component {
 public:
    // The first of InOrder, whose View turns points of the screen into points of the widgets' world. Null while none is
    // switched on.
    static Ref<EventCamera> Main();
    // All that are switched on, in the order in which a touch tries them: the highest camera depth first.
    static std::vector<Ref<EventCamera>> InOrder();

    Ref<Camera> View() const { return Host().Get<Camera>(); }

    void OnEnable() override { Single<Live<EventCamera>>().Enter(*this); }
    void OnDisable() override { Single<Live<EventCamera>>().Leave(*this); }
};

}  // namespace engine
