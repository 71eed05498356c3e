#pragma once

#include "engine/cameras/camera.h"

// The scene manager and the effects find the main camera by its tag.
inline engine::Ref<engine::SceneObject> AddMainCamera() {
    auto camera = engine::SceneObject::Create("Main Camera");
    camera->Tag = "MainCamera";
    camera->Add<engine::Camera>();
    return camera;
}

// The camera shows the widgets of a layer, over the scene.
inline engine::Ref<engine::Camera> AddWidgetCamera(const engine::Ref<engine::SceneObject>& host, int layer) {
    auto camera = host->Add<engine::Camera>();
    camera->Depth = 1;
    camera->Orthographic = true;
    camera->OrthographicSize = 1;
    camera->Near = -10;
    camera->SetLayerMask(1u << layer);
    return camera;
}
