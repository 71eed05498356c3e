#include "scene/cameras/login_camera_controller.h"

#include "engine/maths/interpolation.h"
#include "engine/objects/transform.h"

void LoginCameraController::LateUpdate() {
    Depth depth = NextDepth(minZDistance, maxZDistance);
    float height = engine::LerpUnclamped(minYDistance, MaxYDistance, cameraZY.Evaluate(depth.Share));
    Placement().SetLocalPosition({Placement().LocalPosition().x, height, depth.Z});
}

void LoginCameraController::SetCompShow() {
    Placement().SetLocalPosition({Placement().LocalPosition().x, minYDistance, minZDistance});
    SetEnabled(true);
}
