#pragma once

#include <memory>
#include <string>

#include "effects/effect_slot.h"
#include "engine/base/enum_names.h"
#include "engine/base/round.h"
#include "engine/objects/scene_object.h"

class Agent;
class AgentPlayer;
class CameraController;
class CDungeonManager;
struct CMoveDateInfo;
namespace engine {
class StateMachine;
}

// Plays animations on the main camera while its rig is switched off: the opening of a dungeon, the entrance of a boss,
// a door that opens, and what the plot's scripts ask for.
class CMoveCameraManager final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;
    using SceneObject = engine::SceneObject;

 public:
    NAMED_ENUM(CAMERA_MOVE_TYPE, MAIN_STAR, MAIN_SCENE_CAMERA_MOVE, DUNGEON_CAMERA_MOVE, PLOT_CAMERA_MOVE,
               OTHER_MOVE_TYPE, PLOT_CAMERA_MOVE_PLAYER, OPEN_DOOR_CAMERA_MOVE);

    // A scene has been entered: a dungeon plays its opening.
    void SetSceneMoveType();
    // The id is a dungeon's for DUNGEON_CAMERA_MOVE. The types 1, 4 and 5 play the last animation again.
    void SetMoveCameraData(int animationID, int moveType);
    void OnAnimationComplete();
    // The scene is left: nothing of it may hide the next one, or wait for it.
    void BreakOff();

    // What the next door animation opens, with which clip and shake. The door opens also if nobody gets to see it.
    void OnSetCurrentAgentAndAnimation(const Ref<Agent>& mAgent, const std::string& animId, uint8_t shakeID);
    // The door has been shut again.
    void OnDoorShut();

    // The stored entrance plays when it is asked for, or when the running animation ends.
    void SetBoosAnimationInfo(int animationID);
    void OnPlaySpecialCameraAniamtion();
    void OnBossAnimationPlayComplete();

    // Steps that timers and clip events call by name.
    void GetAnimationInfo();
    void OnClearPlotComplete();
    void OnPlayDoorComplete();
    void OnPlayDoorShake();

    // The animation that waits for an effect on the main player.
    void OnAnimationStart(int effectID);
    bool OnCreateEffectComplete(const engine::Value& param, uint32_t key, const Ref<SceneObject>& obj);
    void OnPlayerAnimation_3();
    void OnEffectPlayComplete();

    // Does nothing: the end of the scene has cleared everything.
    void ClearData() {}
    // For the scripts: nothing is stored, so there is nothing to play either.
    void OnSetAnimationData(int /*AnimationID*/, int /*mType*/) {}
    void OnPlayCameraAnimation() { SetMoveCameraData(0, 0); }

    // Null while there is none.
    Ref<SceneObject> CurrentMainCamera();
    Ref<CameraController> CurrentCameraContrller();
    Ref<engine::StateMachine> CameraAnimator();
    Ref<SceneObject> CurrentUICamera() const;
    Ref<SceneObject> Current3DSceneCamera() const;
    Ref<SceneObject> GetRootUIHUDObj() const;
    Ref<AgentPlayer> GetAgentPlayer() const;
    std::shared_ptr<CDungeonManager> GetDungeonManager() const;

    // While this is false, only entrances play.
    bool IsTestState = true;
    // An animation or an entrance is playing.
    bool IsPlayCameraAni = false;
    bool IsPlayBoosAnimationState = false;
    bool IsMoveState = false;
    // A move of the plot with the player is playing.
    bool IsPlayAnimation = false;
    // For scripts: whether the cameras were shown when the door animation began.
    bool CurMainCameraState = false, m_3dCameraState = false;

 private:
    struct Door {
        Ref<Agent> Actor;
        std::string Clip;
        uint8_t ShakeID = 0;
        bool IsOpening = false;
    };

    // False when there is nothing to play.
    bool BeginMove(int animationID, int moveType);
    bool ChooseAnimation(int animationID, int moveType);
    bool Play(const CMoveDateInfo& move, int moveType);
    // The move begins now, and ends after its time.
    void AwaitEnd();
    void ShowOnlyMainCamera();
    void CancelSteps();
    void EndMove();
    void EndPlot();
    void EndEntrance();
    // The camera turns to the next door, or to none. The door that it was to show before opens unseen.
    void LeaveDoor(const Door& next);
    void OpenUnseen(const Door& door) const;
    static bool IsInScene(const Door& door);
    engine::Routine WatchDoor();

    int m_currentAnimationID = 0;
    float m_currentAnimationLength = 0;
    std::shared_ptr<CMoveDateInfo> m_boosMoveInfo;

    std::string m_animationStateName_4;
    int m_animationEffect_3 = 0;
    EffectSlot m_LeadingEffect{this};

    // In seconds, as the row of the move has it.
    float m_CameraTime = 0;
    int m_currentPlayType = CAMERA_MOVE_TYPE::MAIN_STAR;
    bool m_IsLedByEffect = false;
    // Scripts hide the widgets for an animation that they start, and its end brings the widgets back: that of the last
    // one, when others have taken its place.
    bool m_BringsWidgetsBack = false;
    // The door that the camera shows, and the one for which the next animation is.
    Door m_Door, m_NextDoor;
    engine::Round m_DoorWatch{this};
};
