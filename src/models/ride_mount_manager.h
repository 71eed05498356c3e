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

// Puts a player on the mount and back on the ground. In the saddle, the mount walks in the player's stead. The
// attributes say that the player rides only from the moment the mount's model is there.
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
    // Messages of the servers: whether the player rides, that it has another mount, and the answer to a request.
    void NUPLAgentRide(bool state);
    void ChangeMount();
    void StoCGetOnMount(const std::shared_ptr<ByteBuffer>& buffer);

    // The main player's request, which is carried out without waiting for the answer.
    void SendGetOnMountMsg(bool isGetOn);
    // Gets the player off the mount for an action that is done on foot.
    void StateChangeGetOffMount();
    // Gets the main player on the mount for a journey that runs by itself, if nothing forbids it.
    bool CheckCanGetOnMount();
    // An actor that is just appearing gets on without the effect.
    void GetOnMount(bool isInit);
    void GetOffMount();
    // Ends the ride of an actor that leaves.
    void DestroyObj();
    // Goes on with the ride of the actor's last body, whose mount may still be loading. Another shape has no mount.
    void TakeOver(const CRideMountManager& last);

    void PlayAnimation(const std::string& animation);

    // The mount, and its walk, while the player rides.
    Ref<engine::SceneObject> MountObj;
    Ref<engine::NavigationAgent> MountNavMeshAgent;
    std::shared_ptr<CMounts> CurrentMounts;
    // Called when the second mount after it was set has been built.
    AfterGetOnMountEvent afterGetOnMountEvent;

 private:
    bool IsOnRide() const;
    bool IsForbiddenHere() const;
    // The rider, if it is the main player; else null.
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
    // Whether the player is to ride, however much of the mount has been built.
    bool m_WantsToRide = false;
    bool m_isInit = false;
    // The ticket of the mount that is being built.
    engine::Round m_Request{this};
    CallBackState m_callBackState = CallBackState::NONE;
};
