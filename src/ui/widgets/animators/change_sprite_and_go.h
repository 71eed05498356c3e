#pragma once

#include "engine/objects/scene_object.h"

// One card of the panel of flip cards. It turns over, flies aside and back, and later shows its reward; the panel's
// script hears of each step.
class ChangeSpriteAndGo final : public engine::Component {
 public:
    // The steps of a card; scripts set them, too.
    enum Step { TurningAway, TurningToItsBack, FlyingAside, Waiting, TurningToReward = 5, ShowingReward };
    int State = TurningAway;
    int WhichTime = 0;

    void Start() override;
    void OnDisable() override { EnableCollider(); }

 private:
    void OnTurned();
    void OnMoved();
    void OnClicked(const engine::Ref<engine::SceneObject>& card);
    void Turn(float fromDegrees, float toDegrees);
    void MoveTo(const engine::Vector3& position);
    void EnableCollider() const;

    engine::Vector3 m_StartPosition;
};
