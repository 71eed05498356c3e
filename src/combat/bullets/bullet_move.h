#pragma once

#include <memory>

#include "combat/bullets/air_bullet_init.h"

// Shows a bullet on its way from one point to another, as a preview that hits nothing, and ends with it.
class CBulletMove final : public engine::Component {
 public:
    // Adds the bullet's name to that of the object, if one is given.
    void Init(const engine::Ref<engine::SceneObject>& current);
    void Update() override;

    // The row of the table of bullets.
    int BulletID = 0;
    engine::Vector3 VecCurrentEuler;
    engine::Vector3 VecStartPosition, VecTargetPosition;
    float BulletRadius = 0;

 private:
    // Whether the bullet has a look.
    bool IsRenderMesh() const;
    void SetDestroyObject();

    engine::Vector3 m_vecForward;
    std::shared_ptr<SAirBulletInit> m_CurrentBullet = std::make_shared<SAirBulletInit>();
};
