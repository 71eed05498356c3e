/*
 * Works out whether a camera is on from the users who hide or watch it. The Hide and Watch calls
 * go through Camera::Change, which looks at the camera's present object, takes in what a script
 * did to it, records the caller's reason and switches the object. The rig is kept apart: HoldRig
 * records who holds it and SettleRig enables or disables the controller. Reasons are kept while
 * there is no camera, and apply to the next object that a call finds.
 */
#include "scene/cameras/shown_cameras.h"

#include "core/ioo.h"
#include "engine/cameras/camera.h"
#include "engine/objects/app.h"
#include "scene/cameras/camera_controller.h"
#include "ui/3d_scene_ui_manager.h"
#include "ui/panel_manager.h"
#include "world/scene_manager.h"

namespace {

engine::Ref<engine::SceneObject> ObjectOfCamera(const engine::Ref<engine::Camera>& camera) {
    return camera ? &camera->Host() : nullptr;
}

}  // namespace

engine::Ref<engine::SceneObject> ShownCameras::OfWorld() {
    auto scene = Ioo::SceneManager();
    return scene ? ObjectOfCamera(scene->GetMainCamera()) : nullptr;
}

engine::Ref<engine::SceneObject> ShownCameras::OfWidgets() {
    auto scene = Ioo::SceneManager();
    return scene ? ObjectOfCamera(scene->GetUICamera()) : nullptr;
}

engine::Ref<engine::SceneObject> ShownCameras::OfModels() {
    auto panels = Ioo::PanelManager();
    return panels && panels->M_3dSceneUIManager ? ObjectOfCamera(panels->M_3dSceneUIManager->Camera3D) : nullptr;
}

ShownCameras& ShownCameras::Get() {
    return engine::Single<ShownCameras>();
}

void ShownCameras::Camera::Change(const engine::Ref<engine::SceneObject>& now, engine::Hidden<CameraUser>& reasons,
                                  CameraUser user, bool isReason) {
    // A new object is expected to be on, so one that is already off counts below as hidden by a
    // script. The comparison has to come before Object is replaced.
    if (Object != now) IsOn = true;
    Object = now;
    // A script has switched the object directly, which counts as its reason to hide or show the camera.
    if (Object && Object->Active() != IsOn) HiddenBy.By(CameraUser::Script, IsOn);
    reasons.By(user, isReason);
    // Watching beats hiding: while Clip hides and Door watches, the camera is on, and it goes off
    // once Door stops.
    IsOn = WatchedBy || !HiddenBy;
    if (Object) Object->SetActive(IsOn);
}

void ShownCameras::HideWorld(CameraUser user, bool hides) {
    m_World.Change(OfWorld(), m_World.HiddenBy, user, hides);
}

void ShownCameras::WatchWorld(CameraUser user, bool watches) {
    m_World.Change(OfWorld(), m_World.WatchedBy, user, watches);
}

void ShownCameras::HideWidgets(CameraUser user, bool hides) {
    m_Widgets.Change(OfWidgets(), m_Widgets.HiddenBy, user, hides);
}

void ShownCameras::HideModels(CameraUser user, bool hides) {
    m_Models.Change(OfModels(), m_Models.HiddenBy, user, hides);
}

void ShownCameras::HoldRig(CameraUser user, bool holds) {
    // A repeated hold or release leaves the rig as it is, even if somebody has switched it
    // meanwhile.
    if (m_RigHeld.IsBy(user) == holds) return;
    m_RigHeld.By(user, holds);
    SettleRig();
}

void ShownCameras::TakeWorld(CameraUser user, bool takes) {
    HoldRig(user, takes);
    HideWorld(user, takes);
}

void ShownCameras::SettleRig() const {
    auto camera = OfWorld();
    if (auto rig = camera ? camera->Get<CameraController>() : nullptr) rig->SetEnabled(!m_RigHeld);
}

void ShownCameras::ShowWidgets() {
    m_Widgets.HiddenBy.Clear();
    // The user has to be Script: Change may find the object switched off and note Script as hiding
    // it again, and this same call then takes that back.
    HideWidgets(CameraUser::Script, false);
}

void ShownCameras::EndScene() {
    using enum CameraUser;
    ShowWidgets();
    // Panels is left out, so what it hides of the world and the models stays hidden; its hold on
    // the widgets has gone with ShowWidgets.
    for (CameraUser user : {Clip, Door, Entrance, Move, Flight, Script}) {
        HoldRig(user, false);
        HideWorld(user, false);
        WatchWorld(user, false);
        HideModels(user, false);
    }
}

void OnSetMainCameraShow(bool state) {
    // Without a camera the script gets an error.
    engine::Need(ShownCameras::OfWorld()->Get<CameraController>());
    ShownCameras& cameras = ShownCameras::Get();
    cameras.HoldRig(CameraUser::Script, !state);
    // HoldRig returns early when the script repeats itself, so the rig is settled here in any
    // case.
    cameras.SettleRig();
    // Scripts also show the world behind a panel of theirs that hides it.
    if (state) cameras.HideWorld(CameraUser::Panels, false);
    cameras.HideWorld(CameraUser::Script, !state);
}

void OnSetUICameraShow(bool state) {
    engine::Need(ShownCameras::OfWidgets());
    ShownCameras::Get().HideWidgets(CameraUser::Script, !state);
}
