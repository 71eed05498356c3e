#pragma once

#include <memory>
#include <set>
#include <vector>

#include "engine/objects/component.h"
#include "world/object_kinds.h"
#include "world/scene_objects.h"

class Agent;
class AgentManager;
class AgentMonster;
class AgentPlayer;
class ByteBuffer;
class CDungeonManager;
class CDynamicObject;
class CDynamicObjectManage;
class CEffectManager;
class CEquipEffectManager;
class CIndividuationManager;
class CLoadOrderManager;
class CMainPlayerInfo;
class CMapManager;
class CPanelManager;
class CParticleManager;
class CPoolManage;
class CSceneResourceLoad;
class RoleAttribute;
class UIBuffManager;
struct CSceneCamera;
struct MapInfo;
namespace engine {
class Camera;
}

// The kinds of maps.
NAMED_ENUM(EMapType, NONE = -1, MAP_TYPE_YEWAI, MAP_TYPE_CITY, MAP_TYPE_FUBEN, MAP_TYPE_DANGER, MAP_TYPE_GUILD);

// The client's side of the world: the current scene, the way to the next one, the cameras, and whom the player has
// selected. The manager lives for the whole run, and makes in `Awake` nearly all that keeps the state of the game.
class CSceneManager final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    CSceneManager();
    ~CSceneManager() override;

    void Awake() override;
    void Update() override;
    void LateUpdate() override;
    // Empties the scene, before another one is shown.
    void ReleaseSceneData();
    // After a logout nothing is left of the character's world.
    void ClearData();

    // Managers that live as long as this one.
    const std::shared_ptr<CMainPlayerInfo>& UserInfo() const { return m_UserInfo; }
    std::shared_ptr<CDynamicObjectManage> CreateBrObjectManager;
    const std::shared_ptr<CLoadOrderManager>& LoadOrderMng();
    void SetLoadOrderMng(const std::shared_ptr<CLoadOrderManager>& manager) { m_CLoadOrderManager = manager; }
    std::shared_ptr<::AgentManager> AgentManager;
    std::shared_ptr<CParticleManager> ParticleMng;
    std::shared_ptr<CEquipEffectManager> EquipEffectMng;
    std::shared_ptr<CIndividuationManager> IndividuationMng;
    std::shared_ptr<CPoolManage> PoolMng;
    Ref<::UIBuffManager> UIBuffManager;
    Ref<CEffectManager> EffectManager;
    const std::shared_ptr<CMapManager>& GetMapManager() const { return m_MapManager; }
    const std::shared_ptr<CDynamicObjectManage>& GetCreateBrObjectManager() const { return CreateBrObjectManager; }
    const Ref<CSceneResourceLoad>& GetSceneResLoadMng() const { return m_SceneResLoad; }
    // The main player's.
    const std::shared_ptr<CDungeonManager>& GetDungeonManager() const;
    const Ref<AgentPlayer>& AgentMainPlayer() const;

    // What the servers have put into the scene.
    SceneObjects Objects{*this};

    // The way from scene to scene.
    void LoadScene(int16_t scenceId, int16_t scenceServerLogicId, int activityId);
    bool NeedToLoadNextScene() const { return NextScenceId >= 0; }
    void LoadNextScene();
    // Makes the object of a creation message.
    bool CreateSceneObj(const std::shared_ptr<ByteBuffer>& body);

    bool isInGame() const { return m_IsInGame; }
    void SetIsInGame(bool isInGame);
    // The first scene since the login has been entered.
    bool isAlreadyInGame = false;
    bool needCreatePlayerRevive = false;
    // The scene is there and waits for the main player.
    bool CurrentSceneWaitMainPlayerFinish = false;
    // Called once the loading screen is through.
    engine::Callback<> OpenPanelSendByServer;
    // When the dungeon or the activity ends. Only scripts use it.
    int64_t DungeonOrActOverTime = -1;

    int SceneID = -1;
    int LastSceneID = -1;
    int16_t ScenceServerLogicId = 0;
    std::shared_ptr<::MapInfo> MapInfo;
    int ActivityID = -1;
    EMapType SceneType = EMapType::NONE;
    // The change of scene that waits until the present one has been entered.
    int16_t NextScenceId = -1;
    int16_t NextSceneServerLogicId = -1;
    int NextActivityId = -1;

    uint8_t GetCurMapType() const { return uint8_t(SceneType); }
    bool IsInFuben() const { return SceneType == EMapType::MAP_TYPE_FUBEN; }
    bool IsInEatChickenScene() const;
    void OnIsPlayPlot(int activityId);
    void OnScenePlayDungeonEffectByDungeonType(int dungeonType, int posX, int posY);

    void SetMainCamera();
    const Ref<engine::Camera>& GetMainCamera() const { return m_MainCamera; }
    const Ref<engine::Camera>& GetUICamera() const { return m_UICamera; }
    void SetCameraLayerCullDistanceGround(const std::shared_ptr<CSceneCamera>& row);
    void SetCameraLayerCullDistanceFly(const std::shared_ptr<CSceneCamera>& row);
    void OnSetMainCameraLeayer(const std::string& layerName, bool isShow);

    // Commands of the server for one object. False leaves the message to the scripts.
    bool ClientReceiveUpDateCmd(const std::shared_ptr<ByteBuffer>& body);
    bool UpdataBuffData(uint16_t messageId, const std::shared_ptr<ByteBuffer>& body);

    // The targets that the main player has selected: an actor, and apart from that an ally.
    void OnSetSelectAgentTarget(const Ref<Agent>& target, bool bAutoSelect);
    void OnSetCancelManualSelectTarget(bool bCancelCommonAttack);
    // An actor that is gone or out of sight is nobody's target any more. A selected ally is selected again once he is
    // back.
    void Deselect(const Ref<Agent>& agent);
    void SelectAgain(const Ref<Agent>& agent);
    int GetSelectEffectID(const Ref<Agent>& agent) const;
    void SetAgentMonsterSelectEffect(const Ref<AgentMonster>& monster);
    void SetAgentPlayerSelectEffect(const Ref<AgentPlayer>& player);
    void ShowPlayerHud(const std::shared_ptr<RoleAttribute>& attribute);
    void SelectAlliedPlayerByGlobalId(int globalId);
    void SelectAlliedPlayer(const Ref<AgentPlayer>& player);
    void CancelSelectAlliedPlayer();

    Ref<Agent> CurrentSelectAgent;
    // The target was not chosen by hand.
    bool AutoSelectTarget = false;
    // The ally's global id; 0 for none.
    int CurSelectAlliedPlayerId = 0;
    Ref<AgentPlayer> CurSelectAlliedPlayer;
    Ref<Agent> CurrentBossAgent;
    std::shared_ptr<std::vector<Ref<Agent>>> BossAgentWaitList;

    // Monsters that can be caught as pets.
    void InitPetCaptureData();
    bool IsInPetCapture(int monsterID) const { return m_AllPetCaptureMonsterIDs.contains(monsterID); }
    void DisablePetCaptureCollider(uint32_t CRID);

 private:
    void SetCullDistances(std::initializer_list<std::pair<const char*, float>> layers, float farPlane);

    std::shared_ptr<CMainPlayerInfo> m_UserInfo;
    std::shared_ptr<CLoadOrderManager> m_CLoadOrderManager;
    std::shared_ptr<CMapManager> m_MapManager;
    Ref<CSceneResourceLoad> m_SceneResLoad;
    Ref<CPanelManager> m_PanelMng;
    Ref<engine::Camera> m_MainCamera, m_UICamera;
    bool m_IsInGame = false;

    std::set<int> m_AllPetCaptureMonsterIDs;
};
