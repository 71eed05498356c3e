// Pulls the content of a clipped panel to a place.
#pragma once

#include "engine/objects/scene_object.h"

namespace engine {

// Moves the panel's object, and the panel's window the opposite way, in real time. Switches itself off on arrival.
class PanelSpring final : public Component {
 public:
    // Uses the spring that the object has, or adds one. The target is a local position; Finished is empty afterwards.
    static Ref<PanelSpring> Begin(const Ref<SceneObject>& object, const Vector3& target, float strength);

    Vector3 Target;
    float Strength = 8;
    // Raised once the spring has arrived and is switched off.
    Multicast<> Finished;

    void Update() override;
};

}  // namespace engine
