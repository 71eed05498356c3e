#pragma once

#include <memory>
#include <queue>
#include <string>
#include <vector>

#include "effects/effect_slot.h"
#include "effects/play_effect_type.h"
#include "engine/base/callback.h"
#include "engine/base/ordered_map.h"
#include "engine/maths/vectors.h"
#include "engine/objects/scene_object.h"

class Agent;
class AgentMonster;
class AgentPlayer;
class ByteBuffer;
class CActivityManager;
class CAuctionManager;
class CAutoFightManager;
class CBagManager;
class CBroadcastMsgManager;
class CDangerSceneBossManager;
class CDropManager;
class CDungeonManager;
class CFashionManager;
class CGuildManager;
class CLifeSkillManager;
class CLoadPromptManager;
class CLocalNotificationManager;
class CMoveCameraManager;
class CMoviePlotManager;
class CNewPlayerGuideManager;
class CPlaneManager;
class CPlayerSettingManager;
class CPlotModelManager;
class CPointFlyManager;
class CRewardManager;
class CSceneManager;
class CSequenceManager;
class CShakeManager;
class CTeamManager;
class CUseMedicineManager;
class CWebBundlePromptManager;
class CapsuleManager;
class GmManager;
class MailManager;
class MissionManager;
class NpcChatInfo;
class PlayerReviveManager;
class RoleAttribute;
class SDamageDataInfo;
class Skill;
struct CHandleParam;
struct EquipInfo;

// All that the client knows of the character that is logged in: currencies, attributes, its actor, the managers of its
// features, its skills and cooldowns, and the hooks of the main screen. One object lasts for the whole run; a logout
// clears it.
class CMainPlayerInfo : public engine::Referable {
    template <class T>
    using Ref = engine::Ref<T>;
    using Vector3 = engine::Vector3;
    using SceneObject = engine::SceneObject;
    using EffectHook = engine::Callback<PLAYEFFECTTYPE>;

 public:
    explicit CMainPlayerInfo(CSceneManager& sceneMng);
    ~CMainPlayerInfo();

    void Update();
    void InitMng();
    void ClearData();

    // The player's identity. His actor is there while the scene shows it.
    uint32_t GlobalDBID = 0;
    bool IsCurPlayer(uint32_t nDBID) const { return nDBID == GlobalDBID; }
    std::shared_ptr<::RoleAttribute> RoleAttribute;
    const Ref<AgentPlayer>& GetCurPlayer() const { return m_AgentMainPlayer; }
    void InitMainPlayerBaseInfo(const Ref<AgentPlayer>& mainPlayer);
    void ClearMainPlayer() { m_AgentMainPlayer = nullptr; }
    // The player's actor has come into the scene, or a new body has taken the place of the last one.
    void OnEnteredScene(bool isNewBody);
    void DealMainPlayerInfo(const std::shared_ptr<ByteBuffer>& data);
    // Whether the player is in a copy of the scene.
    bool IsPlane() const;

    int UnlockLevel = 0;
    int PlaneTime = 0;
    int64_t NotBindDiamond = 0, BindDiamond = 0, BindCoin = 0, NotBindCoin = 0;

    // The managers of the player's features.
    std::shared_ptr<::MissionManager> MissionManager;
    std::shared_ptr<::NpcChatInfo> NpcChatInfo;
    std::shared_ptr<CBagManager> BagManager;
    std::shared_ptr<CDungeonManager> DungeonManager;
    std::shared_ptr<GmManager> GetGMManager;
    std::shared_ptr<MailManager> GetMailManager;
    // Always null: the feature has no manager.
    std::shared_ptr<CapsuleManager> GetCapsuleManager;
    std::shared_ptr<PlayerReviveManager> GetReveiveManager;
    Ref<CNewPlayerGuideManager> GetPlayerGuideManager;
    Ref<CMoviePlotManager> GetMoviePlotManager;
    std::shared_ptr<CShakeManager> GetShakeManager;
    Ref<CMoveCameraManager> GetMoveCameraManager;
    Ref<CAutoFightManager> AutoAttackManager;
    std::shared_ptr<CUseMedicineManager> UseMedManager;
    std::shared_ptr<CRewardManager> RewardManager;
    std::shared_ptr<CActivityManager> ActivityManager;
    std::shared_ptr<CGuildManager> GuildManager;
    std::shared_ptr<CPlayerSettingManager> PlayerSettingManager;
    std::shared_ptr<CDangerSceneBossManager> DangerSceneBossMng;
    std::shared_ptr<CPointFlyManager> PointFlyManager;
    Ref<CPlotModelManager> PlotModelManager;
    Ref<CSequenceManager> SequenceManager;
    Ref<CLoadPromptManager> LoadPromptManager;
    Ref<CWebBundlePromptManager> WebBundlePromptManager;
    Ref<CDropManager> DropManager;
    Ref<CAuctionManager> AuctionManager;
    Ref<CFashionManager> FashionManager;
    Ref<CLifeSkillManager> LifeSkillManager;
    Ref<CPlaneManager> PlaneManager;
    Ref<CBroadcastMsgManager> BroadcastMsgManager;
    Ref<CTeamManager> TeamManager;
    Ref<CLocalNotificationManager> LocalNotificationManager;

    // Messages that wait for their object.
    void AddMainMessage(uint16_t event, const std::shared_ptr<ByteBuffer>& data);
    void InitMainMessage();

    // The way to a place, also through other scenes.
    void SetSeekData(bool isSelfSeek, int targetSceneId, const Vector3& targetPos);
    bool IsSeekTarget() const { return !TransferIds->empty(); }
    bool SelfSeek = false;
    // The transfer points that are still ahead.
    std::shared_ptr<std::vector<int>> TransferIds;
    int TargetSceneId = 0;
    Vector3 TargetPos;
    Ref<SceneObject> AutoSeekEffect;
    bool AutoSeekEffectIsOn() const { return m_AutoSeekEffectIsOn; }
    void SetAutoSeekEffectIsOn(bool on);
    // The areas of this scene on which the player may walk, kept for the bodies of his next shapes.
    static constexpr int NoAreaMask = 1024;
    int UserAreaMask = NoAreaMask;
    void OnSetPlayerNavMesh(int monsterLayer, bool isOpen);

    bool IsFlyWingBar = false;
    bool IsLockMode = false;
    bool IsOnRiding = false;
    int MoviePlotID = 0, PlotID = 0;
    int EndlessFBIndex = -1, CurFBIndex = 0, EndlessSweepState = -1;
    // The key that went down in this frame.
    std::string GetKeyBoardValue() const;

    // The skill book as the server sent it last, and the skills on the main screen.
    void UpdateSkillList(const std::shared_ptr<ByteBuffer>& buffer);
    void UpdateSkillShortcutList(const std::shared_ptr<ByteBuffer>& buffer);
    void UpdateSkillRuneIndex(int skillId, uint8_t skillRuneIndex);
    int GetSkillLevel(int skillId) const;
    int GetSubSkillIndex(int skillId) const;
    std::shared_ptr<Skill> GetSkillLevelData(int skillId) const;
    std::shared_ptr<engine::OrderedMap<int, std::shared_ptr<Skill>>> CacheSkilllvData;
    std::shared_ptr<std::vector<int>> ShortcutSkills;

    // Cooldowns, in seconds since the start.
    void OnSkillCoolDown(int skillID, float time);
    bool IsCoolingDownSkill(int skillId) const;
    float GetSkillCoolDownOverTime(int skillId) const;
    float GetSkillCoolDownStartTime(int skillId) const;
    bool HasCoolingDownSkill() const;
    void SetSkillPublicCdTime(float duration);
    bool IsInSkillPublicCdTime() const;

    // The arrow at the player's feet.
    void CreateLeaderEffect();
    void CloseLeaderEffect();
    void DelLeaderEffect();
    void CreateLeaderInfoEffect();
    void OnUpdateRotation();
    Vector3 LeaderEndPos;
    bool IsShowLeaderIcon = false;

    // The red screen of low health.
    void IsCreateScreenHpEffect();

    void PlayTransferEffect();
    void StopTransferEffect();
    bool IsTransmitEffect = false;

    void SetNewSystemIcon(const std::string& strSystemResourePath, const Ref<SceneObject>& objectSystemIcon);
    void AutoFightOn();
    void AutoFightOff();
    void UpdatePlayerModel(int excelID);

    // What the main screen and the screen effects want to hear of.
    engine::Callback<int> PlayRoleUpLevel;
    EffectHook PlayAccessTask, PlayComplateTask, PlayBossWarning, PlayCanSubmitTask;
    engine::Callback<int> PlayGetExpEffect;
    engine::Callback<int> PlaySystemOpenUIEffect;
    engine::Callback<int> PlayAchieveFinishEffect;
    engine::Callback<const std::shared_ptr<EquipInfo>&> PlayGetNewEquipEffect;
    engine::Callback<int, bool, int> PlayFightValue;
    EffectHook PlayEffectFinish;
    engine::Callback<int, float> SkillCoolDown;
    engine::Callback<> InitMainPanelShow;
    engine::Callback<> DelegateMainPlayerMpChange;
    engine::Callback<int, const std::shared_ptr<SDamageDataInfo>&, const Ref<Agent>&> OnMultiHit;
    engine::Callback<bool> DelegateSetMainPanelRideState;
    engine::Callback<bool> DelegateSetMainPanelFlyState;
    engine::Callback<> DelegateSetMainPanelCollectButtonState;
    engine::Callback<> HideSkillTouch;
    engine::Callback<const Ref<SceneObject>&> ClickCollectButton;
    engine::Callback<> AfterLoadScene;
    engine::Callback<> MainPlayerFinish;
    engine::Callback<double> MainPanelRefreshPingValue;
    void CallPlaySystemOpenUIEffect(int systemId);
    void CallPlayAchieveFinishEffect(int achieveID);
    void CallPlayAchieveFinishEffect();
    void CallPlayGetNewEquipEffect(const std::shared_ptr<EquipInfo>& equipInfo);

    // What the player can gather where he stands, and whether the main screen has the button for it.
    Ref<AgentMonster> m_CurCollectItem;
    bool m_MainPanelShowCollectButtonsState = false;
    // The monsters that the player can catch as pets from where he stands.
    std::shared_ptr<std::vector<Ref<Agent>>> CapturePetList;

 private:
    void InitLocalNotification();
    void InitScreenHpEff();
    // The mission or the level that opens automatic fighting has been reached.
    bool CanAutoFight() const;
    static void SetIconInfo(const Ref<engine::Object>& loadedObject, const std::shared_ptr<CHandleParam>& param);
    bool OnCreateLeaderEffect(const engine::Value& param, uint32_t key, const Ref<SceneObject>& effect);

    CSceneManager& m_SceneManager;
    Ref<AgentPlayer> m_AgentMainPlayer;
    std::queue<std::pair<uint16_t, std::shared_ptr<ByteBuffer>>> m_QueueMainMessage;
    bool m_AutoSeekEffectIsOn = false;
    engine::OrderedMap<int, float> m_SkillCdEndTimeDict, m_SkillCdStartTimeDict;
    float m_CommonCdEndTime = 0;
    Ref<SceneObject> m_screenHpEff;
    EffectSlot m_LeaderArrow{this}, m_TransferEffect{this};
};
