#include "scene/cameras/shown_cameras.h"

#include "core/ioo.h"
#include "engine/cameras/camera.h"
#include "scene/cameras/camera_controller.h"
#include "world/scene_manager.h"

void OnSetMainCameraShow(bool state) {
    engine::SceneObject& camera = Ioo::SceneManager()->GetMainCamera()->Host();
    camera.Get<CameraController>()->SetEnabled(state);
    camera.SetActive(state);
}

void OnSetUICameraShow(bool state) {
    Ioo::SceneManager()->GetUICamera()->Host().SetActive(state);
}
