// The cameras of the world, of the widgets, and of the models in panels: who sees to it that they are off, and when.
#pragma once

#include "engine/base/hidden.h"
#include "engine/objects/scene_object.h"

// Scripts may also switch a camera's object themselves. Clip: what the main player plays, his change of shape included.
enum class CameraUser { Script, Clip, Panels, Door, Entrance, Move, Flight };

// Each camera is on while nobody hides it, and the rig moves the world's while nobody holds it. Whoever hides or holds
// takes that back himself, or the end of the scene does.
class ShownCameras {
 public:
    static ShownCameras& Get();

    // The cameras' objects; null while there is none.
    static engine::Ref<engine::SceneObject> OfWorld();
    static engine::Ref<engine::SceneObject> OfWidgets();
    static engine::Ref<engine::SceneObject> OfModels();

    void HideWorld(CameraUser user, bool hides = true);
    void HideWidgets(CameraUser user, bool hides = true);
    void HideModels(CameraUser user, bool hides = true);
    // While a door or a flight wants the world to be seen, it is, whoever hides it.
    void WatchWorld(CameraUser user, bool watches = true);

    void HoldRig(CameraUser user, bool holds = true);
    // Hides the world and holds its rig, or gives both back.
    void TakeWorld(CameraUser user, bool takes = true);
    bool IsRigHeldBy(CameraUser user) const { return m_RigHeld.IsBy(user); }
    // Puts the rig right, after somebody has switched it on for a while.
    void SettleRig() const;

    // Another screen comes up, and nobody may hide the widgets any more.
    void ShowWidgets();
    // Only what panels hide stays hidden, as long as they are open.
    void EndScene();

 private:
    struct Camera {
        void Change(const engine::Ref<engine::SceneObject>& now, engine::Hidden<CameraUser>& reasons, CameraUser user,
                    bool isReason);

        engine::Hidden<CameraUser> HiddenBy, WatchedBy;
        engine::Ref<engine::SceneObject> Object;
        bool IsOn = true;
    };

    Camera m_World, m_Widgets, m_Models;
    engine::Hidden<CameraUser> m_RigHeld;
};

// For scripts. The world's camera is switched with its rig.
void OnSetMainCameraShow(bool state);
void OnSetUICameraShow(bool state);
