#pragma once

#include <memory>
#include <string>

#include "engine/base/enum_names.h"
#include "engine/base/round.h"
#include "engine/objects/scene_object.h"

class Agent;
class AgentPlayer;
class ByteBuffer;
struct CModelResInfo;
struct CMounts;
class CPlayerRide;
class CSceneManager;
namespace engine {
class NavigationAgent;
}

// Puts a player on the mount and back on the ground. In the saddle, the mount walks in its stead. The attributes
// say that it rides only from the moment the mount's model is there.
class CRideMountManager : public engine::Referable {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    NAMED_ENUM(E_VEHICLE_RQSTYPE, E_VEHICLE_RQSTYPE_UP = 1, E_VEHICLE_RQSTYPE_DOWN = 2);
    NAMED_ENUM(CallBackState, NONE, LOAD_ONE, MAX);
    using AfterGetOnMountEvent = engine::Callback<>;

    explicit CRideMountManager(Agent& go);

    // Builds the mount of an actor that came into the scene riding.
    void InitMountState();
    // What the servers say: whether it rides, that it has another mount, and the answer to a request.
    void NUPLAgentRide(bool state);
    void ChangeMount();
    void StoCGetOnMount(const std::shared_ptr<ByteBuffer>& buffer);

    // The main player's request; it is carried out without waiting for the answer.
    void SendGetOnMountMsg(bool isGetOn);
    // For whatever needs both feet on the ground.
    void StateChangeGetOffMount();
    // Gets the main player on the mount for a journey that runs by itself, if all allows it.
    bool CheckCanGetOnMount();
    // Without the effect for an actor that is just appearing.
    void GetOnMount(bool isInit);
    void GetOffMount();
    // The actor leaves.
    void DestroyObj();
    // From the actor's last body, whose mount may still be loading. None is there for another shape.
    void TakeOver(const CRideMountManager& last);

    void PlayAnimation(const std::string& animation);

    // While it rides.
    Ref<engine::SceneObject> MountObj;
    Ref<engine::NavigationAgent> MountNavMeshAgent;
    std::shared_ptr<CMounts> CurrentMounts;
    // Called when the second mount after it was set has been built.
    AfterGetOnMountEvent afterGetOnMountEvent;

 private:
    bool IsOnRide() const;
    bool IsForbiddenHere() const;
    // Null for any other actor.
    Ref<AgentPlayer> AsMainPlayer() const;
    void StateBornInitMount();
    // Null, and reported, when the tables lack the mount or its model.
    std::shared_ptr<CModelResInfo> FindModel();
    void RequestMount(const std::shared_ptr<CModelResInfo>& model);
    void CancelRequest();
    void CreateFinish(const Ref<engine::SceneObject>& obj, const std::shared_ptr<CModelResInfo>& model);
    bool IsOwnerThere() const;
    bool Seat(const Ref<engine::SceneObject>& mount, const std::shared_ptr<CModelResInfo>& model);
    void BeginRiding();
    void StayOnFoot();
    void EndRiding();
    void ReleaseMount();
    void Unseat(const Ref<engine::SceneObject>& mount);
    void PlaceHud(float offset) const;
    void RefreshClip() const;
    void ShowBuffEffects() const;
    void PlayEffect() const;
    bool DealCallBackLoadState();
    bool IsFreeToMount() const;
    bool IsTravelling() const;

    Ref<Agent> m_agent;
    Ref<CSceneManager> m_sceneMng;
    Ref<CPlayerRide> m_playerRide;
    // The last word, whatever has been built so far.
    bool m_WantsToRide = false;
    bool m_isInit = false;
    // For the mount that is being built.
    engine::Round m_Request{this};
    CallBackState m_callBackState = CallBackState::NONE;
};
