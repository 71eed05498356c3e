#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <set>
#include <unordered_map>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/objects/component.h"
#include "world/object_kinds.h"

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

// The client's side of the world: which scene it is in, and every object that the servers put there, by its CRID. It
// makes, in `Awake`, nearly all that keeps the state of the game, and lives for the whole run.
class CSceneManager final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    CSceneManager();
    ~CSceneManager() override;

    void Awake() override;
    void Update() override;
    void LateUpdate() override;
    // After a logout: nothing is left of the character's world.
    void ClearData();

    // What lives as long as this.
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
    const std::shared_ptr<CMapManager>& GetMapManager();
    const std::shared_ptr<CDynamicObjectManage>& GetCreateBrObjectManager() const { return CreateBrObjectManager; }
    const Ref<CSceneResourceLoad>& GetSceneResLoadMng() const { return m_SceneResLoad; }
    // Of the main player.
    const std::shared_ptr<CDungeonManager>& GetDungeonManager() const;
    const Ref<AgentPlayer>& AgentMainPlayer() const;

    // The objects of the scene. Each is entered when it has started up; whatever is asked of it earlier waits.
    void AddSceneObj(int CRID, const Ref<CDynamicObject>& object);
    // Carries out the commands that came before the object did.
    void DealWithBuff(int CRID);
    // Null for an unknown one.
    Ref<CDynamicObject> GetSceneObj(uint32_t CRID) const;
    // It dies or vanishes, as the server says, and is taken away later.
    void DestroySceneObj(uint8_t dieType, int CRID);
    // It goes back to its pool.
    void DestroySceneObj(int CRID);
    void ReturnToPool(const Ref<CDynamicObject>& object);
    Ref<AgentPlayer> GetPlayerByGlobalId(int globalId) const;
    // The monsters by the CRID of their master, for those who ask about many masters.
    std::unordered_map<int, std::vector<Ref<AgentMonster>>> PetsByMaster() const;
    void DealMonsterExclamation(int monsterID, bool isShow, int type);
    // Before another scene is shown.
    void ReleaseSceneData();
    // The attributes of all players; the same list each time.
    const std::shared_ptr<std::vector<std::shared_ptr<RoleAttribute>>>& SceneRoleAttributes();

    std::shared_ptr<std::vector<int>> CreateObjs;
    // Their removal came before they did.
    std::shared_ptr<engine::OrderedMap<int, bool>> DicNoDeleteObj;
    std::shared_ptr<engine::OrderedMap<int, Ref<CDynamicObject>>> CreateSceneObjs;
    std::shared_ptr<engine::OrderedMap<int, int>> TestCreateSceneObjs;
    // Actors whose head-up display waits for the object with the CRID.
    std::shared_ptr<engine::OrderedMap<uint32_t, std::vector<Ref<Agent>>>> NeedRefreshHudDic;

    // Notes for objects that may never come would pile up for hours. Of too many, this is the oldest that nobody
    // awaits.
    template <class Note>
    std::optional<int> FindOverdue(const engine::OrderedMap<int, Note>& notesByCrid) const {
        if (notesByCrid.Count() <= MostNotes) return std::nullopt;
        for (const auto& [crid, note] : notesByCrid) {
            if (!IsHereOrComing(crid)) return crid;
        }
        return std::nullopt;
    }
    static constexpr size_t MostNotes = 4096;

    // The way from scene to scene.
    void LoadScene(int16_t scenceId, int16_t scenceServerLogicId, int activityId);
    bool NeedToLoadNextScene() const { return NextScenceId >= 0; }
    void LoadNextScene();
    // A record has come that will be built when its turn comes. It is newer than what has been heard of the object so
    // far: of an earlier life that was taken away nothing is left. True when there was one that had not got into the
    // scene.
    bool MakeRoomFor(int CRID);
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
    // For the scripts.
    int64_t DungeonOrActOverTime = -1;

    int SceneID = -1;
    int LastSceneID = -1;
    int16_t ScenceServerLogicId = 0;
    std::shared_ptr<::MapInfo> MapInfo;
    int ActivityID = -1;
    EMapType SceneType = EMapType::NONE;
    // A change of scene that has to wait.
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
    void OnChangeBossScale();

    // Whom the main player has selected.
    void OnSetSelectAgentTarget(const Ref<Agent>& target, bool bAutoSelect);
    void OnSetCancelManualSelectTarget(bool bCancelCommonAttack);
    // Who is gone or out of sight is nobody's target any more. A selected ally is selected again when he is back.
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
    // 0 for none.
    int CurSelectAlliedPlayerId = 0;
    Ref<AgentPlayer> CurSelectAlliedPlayer;
    Ref<Agent> CurrentBossAgent;
    std::shared_ptr<std::vector<Ref<Agent>>> BossAgentWaitList;

    // Monsters that can be caught as pets.
    void InitPetCaptureData();
    bool IsInPetCapture(int monsterID) const { return m_AllPetCaptureMonsterIDs.contains(monsterID); }
    void DisablePetCaptureCollider(uint32_t CRID);

 private:
    bool IsHereOrComing(int CRID) const;
    void GreetMainPlayer(bool isNewBody);
    void RememberRemoval(int CRID);
    void KeepCommand(int CRID, const ByteBuffer& body, int start);
    void GrowBoss(const Ref<CDynamicObject>& boss, ByteBuffer& body);
    void SetCullDistances(std::initializer_list<std::pair<const char*, float>> layers, float farPlane);

    // Commands by CRID, in their order. Of too many for one object the first ones go.
    static constexpr size_t MostKeptCommands = 64;
    engine::OrderedMap<int, std::deque<std::shared_ptr<ByteBuffer>>> m_DicAllCreateUnFinish;

    std::shared_ptr<CMainPlayerInfo> m_UserInfo;
    std::shared_ptr<CLoadOrderManager> m_CLoadOrderManager;
    std::shared_ptr<CMapManager> m_MapManager;
    Ref<CSceneResourceLoad> m_SceneResLoad;
    Ref<CPanelManager> m_PanelMng;
    Ref<engine::Camera> m_MainCamera, m_UICamera;
    std::shared_ptr<std::vector<std::shared_ptr<RoleAttribute>>> m_SceneRoleAttributes;
    bool m_IsInGame = false;

    // A boss that grows step by step.
    Ref<CDynamicObject> bossObj;
    float bossToScale = 1;
    float aScale = 1;

    std::set<int> m_AllPetCaptureMonsterIDs;
};
