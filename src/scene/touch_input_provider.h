#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/input/input.h"
#include "engine/physics/physics.h"
#include "scene/cameras/alter_camera.h"

class Agent;
class AgentMonster;
class AgentPlayer;
class CParticleInfo;
class CSceneManager;
struct CSceneCamera;
namespace engine {
class Camera;
class LuaTable;
}  // namespace engine

// Turns touches of the world into moves of the camera and deeds of the main player. It stands on the main camera's
// object and serves every main player of the scene.
class CTouchInputProvider final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;
    using SceneObject = engine::SceneObject;

 public:
    // One finger, from the frame in which it goes down until it lifts.
    struct CTouchState {
        engine::Touch TouchCurrent;
        // The finger went down on a widget.
        bool IsTouchUI = false;
        int FingerID = -1;
        // How far the finger has zoomed the camera.
        float MoveDistance = 0;

        bool IsValidState() const { return FingerID != -1; }
        void SetInvalidState() { FingerID = -1; }
    };

    // The follow camera, whose steps run here, decides before the rig moves.
    static constexpr int LateRank = -2;

    void Init(const Ref<AgentPlayer>& SelfPlayer, const std::shared_ptr<CSceneCamera>& info);

    void Start() override;
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;

    Ref<engine::Camera> MainCamera();
    // The fingers that are down have zoomed.
    bool IsTouchScale() const;
    // Whether the fingers may turn the camera.
    bool IsUpdateAngle();
    // Lets the finger of this touch go, if it has lifted.
    void SetTouchEndState(int Index);
    void ReleaseLiftedFingers();

    // Whether a widget is at the pointer, or at a point of the screen.
    bool IsClickUI();
    bool IsClickUI(const engine::Vector3& pos);
    // The widget's object at the point, or null.
    Ref<SceneObject> IsClickCancelSkillReleaseUI(const engine::Vector3& pos, const Ref<SceneObject>& ObjectBtn);
    // How many characters, items and grounds the ray meets.
    int GetMainCameraRaycastHits(const engine::Ray& ray);

    // A tap on one object; without one, on the ground.
    void OnMouseClick(const Ref<SceneObject>& go);
    // A tap on several: a foe wins, among others the player chooses.
    void OnMouseClickEvent(const std::vector<Ref<SceneObject>>& agentGos);
    void OnSelectAgent(const std::shared_ptr<engine::LuaTable>& obj);

    // The marker on the ground.
    void InitTargetEffect();
    bool OnAddSelectTargetEffect(const engine::Value& pParamObj, uint32_t iKey, const Ref<SceneObject>& pObj);

    std::shared_ptr<CAlterCamera> AlterCamera;
    CTouchState TouchOne, TouchTwo;

 private:
    void MakeMarkerRequest();
    void TrackFingers();
    void SetTouchStartState(int index, bool onWidget);
    void CheckTap();
    void Tap(const engine::Vector3& screenPoint);
    // What a hit of a character or an item offers to the tap; null for nothing.
    Ref<SceneObject> CandidateOf(SceneObject& object) const;
    bool IsUntouchable(const Ref<AgentMonster>& monster) const;
    void ClickMonster(AgentPlayer& self, const Ref<AgentMonster>& monster);
    void ClickPlayer(AgentPlayer& self, const Ref<AgentPlayer>& player);
    void WalkToTarget(AgentPlayer& self);

    Ref<CSceneManager> m_SceneMng;
    Ref<engine::Camera> m_MainCamera;
    // Set by the first Init: only from then on do choices of the player arrive, and widgets count as hit.
    bool m_Listening = false;

    // The point of the ground that was tapped last, and whether the tap at hand goes there.
    engine::Vector3 m_vecTarget;
    bool m_bMove = false;
    // This frame's touches were the camera's gesture.
    bool m_bUpdateCameraSuccess = false;
    // The ids of the fingers that may tap: they went down beside all widgets, and on the world as it is now.
    std::vector<int> m_FingersOnWorld;
    // After a tap on a widget no other counts until a quiet frame has passed.
    bool m_ClickLatched = true;
    std::shared_ptr<CParticleInfo> m_effectInfo;

    std::array<engine::RayHit, 50> m_RayHits;
    std::vector<Ref<SceneObject>> m_CastObjects;
    int m_SceneRaycastLayerMask = 0;
    Ref<SceneObject> m_ObjectCurrentCollideUI;
};
