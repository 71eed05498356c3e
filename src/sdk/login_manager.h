#pragma once

#include "engine/objects/app.h"

// Switches between the three cameras of the login scene.
class LoginManager final : public engine::Component {
    using Camera = engine::Ref<engine::SceneObject>;

 public:
    // The loaded login scene's.
    static engine::Ref<LoginManager> Instance() { return engine::Single<engine::Ref<LoginManager>>(); }

    Camera SelectRoleCamera, CreateRoleCamera, LoginCamera;

    void Awake() override;

    void SetLoginCameraShow();
    void SetLoginCameraOff();
};
