#pragma once

#include "engine/objects/scene_object.h"

// Moves the content of a clipped panel upwards, ever faster and in real time, and switches itself off at the target.
class CUIAccelerateSpringPanel final : public engine::Component {
 public:
    // The instance whose callback runs at the moment.
    static inline engine::Ref<CUIAccelerateSpringPanel> current;

    // Starts the object's own instance, added if need be, and empties its onFinished. The strength changes nothing.
    static engine::Ref<CUIAccelerateSpringPanel> Begin(const engine::Ref<engine::SceneObject>& go,
                                                       const engine::Vector3& pos, float strength);

    // Where the content goes, as a local position.
    engine::Vector3 target;
    float startVelocity = 0;
    float accceleration = 0;
    engine::Callback<> onFinished;

    void OnEnable() override { curVelocity = startVelocity; }
    void Update() override { AdvanceTowardsPosition(); }

 private:
    void AdvanceTowardsPosition();

    float curVelocity = 0;
};
