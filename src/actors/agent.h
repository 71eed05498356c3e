#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "actors/dynamic_object.h"
#include "effects/effect_slot.h"
#include "engine/base/hidden.h"
#include "engine/rendering/material.h"
#include "tables/kinds/hit_effect.h"

class AgentManager;
class AgentMonster;
class AgentPlayer;
class AttackManager;
class BaseAttribute;
class ByteBuffer;
class CAnimatorBaseEvent;
struct CAnimatorEffectEvent;
class CAnimatorManage;
class CAnimatorState;
class CAnimatorStateChange;
class CBaseBufferProperty;
class CBufferPropertyEffect;
class CChangeModelManager;
class CDynamicObjectActionControlManage;
class CDynamicObjectMoveExecuteManage;
class CMapManager;
class CMoveCameraManager;
class CMusicManage;
class CPanelManager;
class CParticleInfo;
class CPlayerChangeEquip;
class CPlayerRide;
class CPlayerWing;
class CPoolManage;
class CRideMountManager;
class CSafeZoneManager;
class CSceneManager;
class GoapManager;
struct InitPropInfo;
class RoleAttribute;
class SDamageDataInfo;
struct SkillInfo;
class SkillManager;
class TargetManager;
class UIAirBladderSay;
class UIHUD;
class WorldState;
struct CModelResInfo;
struct MonsterInfo;
namespace engine {
class BlobShadow;
class Camera;
class CharacterController;
class LineRenderer;
class NavigationAgent;
}  // namespace engine

// Why an actor is not seen: it is in another plane than the main player, or beyond the limit of players on the screen.
enum class ActorHider { Plane, Crowd };

// A character: a player, a monster, an NPC, a box or a door. It lives on a pooled model. Each life begins when the
// spawner binds the attributes, which makes all managers anew; over the next frames the actor starts up in stages and
// is registered at the end of the second.
class Agent : public CDynamicObject {
 protected:
    template <class T>
    using Ref = engine::Ref<T>;
    using Vector3 = engine::Vector3;

 public:
    // An effect that the actor shows.
    struct AnimEffectNode {
        // The clip that started the effect; empty for a buff.
        std::string AnimName;
        int BuffId = -1;
        uint32_t IKeyIndex = 0;
        bool DeleteObject = false;
        bool UpdateParent = false;
    };
    using EffectNodes = std::vector<std::shared_ptr<AnimEffectNode>>;
    // An order of the servers to walk.
    struct WalkOrder {
        Vector3 Goal;
        // Where the servers have the actor for certain: at the goal of a stop, and at the start of a walk that goes on.
        Vector3 Certain;
        bool Stops = false;
        // Where the actor looks once it has stopped.
        std::optional<engine::Quaternion> Facing = {};
    };
    NAMED_ENUM(EOutLineState, TypeNone, TypeSelecting, TypeHit, TypeDefault);
    NAMED_ENUM(EDoorStateType, TypeNone, Door_OpenType, Door_CloseType);
    // Areas that only monsters cross, until their guards are dead.
    NAMED_ENUM(STOP_LEAYER, TypeNone = 0, STOP_LAYER_1 = 3, STOP_LAYER_2, STOP_LAYER_3, STOP_LAYER_4, STOP_LAYER_5,
               STOP_LAYER_6);

    Agent();
    ~Agent() override;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Update() override;

    // Binds the attributes and starts the actor.
    void SetAgentAttribute(const std::shared_ptr<::BaseAttribute>& baseAttribute);
    // Makes the managers.
    void OnAwake();
    // Applies what came while the actor was starting.
    void OnInitFinish(bool loadFinish);
    // The first step of the start-up.
    virtual void Initialize();
    virtual void InitAgentSuit() {}
    void InitializeHUD();
    // Shows on the display what the attributes tell.
    virtual void FillHUD();
    void InitializeController();

    void ReleaseResource() override;
    // The new body stands where the last one does, goes on as ordered, and stays selected.
    void TakeOver(CDynamicObject& object) override;
    void DestroyBrObj(uint8_t dieType, int nCRID) override;
    // Asks the scene to take the actor away.
    void OnRelease();
    void OnDieEnd();
    virtual void Destroy();

    // A new empty record while none is bound.
    std::shared_ptr<::BaseAttribute> BaseAttribute() const;
    std::shared_ptr<CAnimatorState> CurrentAnimState() const;
    // The place of the actor, or of the mount that carries it.
    Vector3 Position() const;
    void SetPosition(const Vector3& position);
    engine::Quaternion Rotation() const;
    void SetRotation(const engine::Quaternion& rotation);
    float YawInRadians() const { return Rotation().EulerAngles().y * engine::Pi / 180; }
    Vector3 Forward() const { return Rotation() * Vector3::Forward; }
    Vector3 Right() const { return Rotation() * Vector3::Right; }
    Vector3 Up() const { return Rotation() * Vector3::Up; }
    // An actor with no more health than this is dead.
    static constexpr float LeastHealth = 1.001f;
    bool IsAlive() const;
    bool IsAttack() const;
    bool MoveableObject() const;
    bool RotatableObject() const;
    bool Invulnerable() const;
    // Whether the actor is on the layer that no camera draws.
    bool IsHidden() const;
    // Moves the actor with all that it wears, with its mount and its display.
    void MoveToLayer(const std::string& layerName);
    // The reasons to hide the actor. AgentManager::Hide puts them into force.
    engine::Hidden<ActorHider> HiddenBy;
    Ref<CMoveCameraManager> CurrentCameraManager();

    // Whether this body is that of another shape. The attributes tell of the next body as soon as that is asked for.
    bool IsOtherShape = false;

    // Whether hits move the actor.
    virtual bool IsHitEffect() const { return true; }
    virtual bool IsTeamFriend(const Ref<Agent>& /*currentAgent*/) const { return false; }
    bool IsSummon() const;
    bool IsPlayerSummon() const;
    bool IsMainPlayerPet() const;
    // Whether the main player has any summoned creature.
    bool SetIsNumen() const;
    void OnUpDateNumenHpColor();
    // The colours by which the main player tells friend from foe.
    virtual void ShowRelation();
    bool IsInScreen();

    virtual void UpdateBossHud() {}
    // Shows the text in a bubble, for some seconds.
    void NPCSay(int textID, float stayduration);
    void InitCampIcon();
    void OnUpdateHP();
    void OnUpdateMP();
    virtual void ShowDamage(const std::shared_ptr<SDamageDataInfo>& sDamageDataInfo);
    virtual void SetRoleDeath(int iDamageID);
    void SetDeathFly(int iDamageID);
    // Takes the actor away after a while.
    void Fadeout(float fadeoutTime);

    virtual void InitializeWing() {}
    virtual void WingFlight() {}
    virtual void WingFall() {}

    // Applies one property of the servers.
    virtual void UpdateActor(uint16_t sPropID, const std::shared_ptr<ByteBuffer>& buffer, uint16_t sPropSize);
    // Applies, and drops, the properties that are held for the actor.
    void UpdataProp(int nActorCRID, const std::shared_ptr<engine::OrderedMap<int, InitPropInfo>>& infoList);
    void OnSetChangeModelID();

    // Movement. The action states walk along the corners that are found here.
    void InitializeNavMeshAgent(bool bUpdatePosition);
    // Sets the navigation agent up: the actor's own, or its mount's.
    void InitializeNavMeshData();
    void SetMoveSpeed();
    using CDynamicObject::GetAgentPos;
    // The ground on the layer that the actor moves on.
    Vector3 GetAgentPos(const Vector3& pos) const;
    Vector3 GetAgentPos(const Vector3& pos, bool bIgnoreFlyLayer) const;
    using CDynamicObject::GroundUnder;
    Vector3 GroundUnder(const Vector3& feet) const;
    // Puts the actor back on its layer, after a knock or a flight.
    void SetCurrentPosition();
    // Puts the actor there without a walk.
    void JumpTo(const Vector3& position);
    // Puts the actor there, and ends whatever was carrying it (see agent_orders.cpp).
    virtual void PutAt(const Vector3& position);
    // Nobody walks onto a blocked cell of the scene. Flyers pass above them.
    void KeepToWalkGrid(std::vector<Vector3>& corners) const;
    // The corners of the way to the target, or without a target to the point; empty when there is no way.
    std::vector<Vector3> GetMovePath(const Vector3& targetPos, const Ref<Agent>& target);
    // The corners of the way to VecAutoPathTarget, where the last ordered path leads first.
    std::vector<Vector3> GetAutoMovePath();
    // Whether a walk began.
    virtual bool SetMovePath(const Vector3& targetPos, const Ref<Agent>& target);
    void SetStartMove();
    // A place may lie so far beside the ground on which the way to it ends.
    static constexpr float BesideTheGround = 1.5f;
    // The actor has arrived.
    virtual void MoveFinish();
    // The actor's walk is over, and nothing follows that an arrival would have begun.
    virtual void MoveBreak();
    bool IsCanGoToTarget(const Vector3& targetPos) const;
    // The height of the point does not count. The corner is zero when there is no way.
    bool IsCanGoToTarget(const Vector3& targetPos, Vector3& lastCorner) const;
    // Looks for a way to one of the eight points around the target.
    void SetPosMove(const Vector3& targetPos, std::vector<Vector3>& path) const;
    bool SetMoveState(const Vector3& pos, std::vector<Vector3>& path) const;
    // Whether the target is an NPC that turns to the player who walks up to it.
    static bool IsRotation(const Ref<Agent>& target);
    // Turns the actor to its desired direction.
    void UpdateRotation();
    float GetRotationTime(float angle) const;
    // Brings two sets of Euler angles onto the same side of 180 degrees.
    static void SetRotationEngle(Vector3& start, Vector3& target);
    // Opens or closes an area for the main player or a monster.
    void OnSetPlayerNavType(int monsterLayer, bool isOpen);
    // A dead guard or an open door lets the main player through.
    void OnSetPlayerNavMesh();
    // The area that the actor shuts now, as a living guard or a shut door; 0 for none.
    int ShutArea();
    // False when the actor or the main player has no navigation agent.
    bool TakeAreasOfMainPlayer();
    // Ends an ordered walk before the actor gets into another state. The order may have come so late that the walk has
    // hardly begun.
    void FinishOrders();
    // The actor walks now, on a path or without one.
    bool Walks() const;
    // The actor's skill carries it away, or is about to.
    bool IsDashing() const;
    // Ends the skill that the actor plays, or is about to. If it is a dash, it has led to the place.
    void EndSkill(const Vector3& place);
    // Ends the blow that the actor takes, or is about to.
    void EndBlow();
    // Ends the flight along a line that the actor is on, or is about to begin; false when there is none.
    bool EndFlight();
    // A flight along a line is over.
    void ForgetFlight();
    // Walks as the servers order. Whatever else begins a walk or puts the actor somewhere ends the order.
    void SendTo(const WalkOrder& order);
    void StopHere(const std::optional<engine::Quaternion>& facing = {});
    // A hidden actor, as in films, can't walk. It gets to where its ordered walk has led by now, and goes on from there
    // once it is shown.
    void CatchUp();
    // Orders that have come while the actor was loading are of the past: it is treated as hidden while they are carried
    // out, each at its time. Without a time, the present begins.
    void LiveAt(std::optional<double> past);
    // When the orders that the actor gets now have come.
    double TimeOfOrders() const;
    // Nobody sees the actor walk, fight or fall: its skills, and the blows that it takes, are over at once.
    bool IsAway() const;
    // Between the ground and the flight layer nobody can walk. Orders that come on the way are taken up at its end.
    bool ChangesLayer() const;
    void TakeUpOrder();
    void OnSetMonsterLayer();

    // Clip events; the first three are called by name.
    void OnAnimationEvent(const engine::Value& eventObject);
    void OnAnimationEnter(const std::string& /*animName*/) {}
    void OnAnimationExit(const std::string& animName);
    // Whether the clip may show its effects.
    bool OnPlayBornEffect(const std::string& animName);
    void AddEffectByAnimation(const CAnimatorBaseEvent& animEvent, const std::string& animName);
    void AddAudioAnimation(const CAnimatorBaseEvent& animEvent);

    // Effects on the actor. Functions that take a key and an object hear of a new effect; false ends it at once.
    void DelEffectByAnimation(const std::string& animName);
    void SetBuffEffect(const std::shared_ptr<CBaseBufferProperty>& buff, bool IsAdd);
    void DelEffectByBuff(int nBuffId);
    void ClearAirBulletEffect();
    // Ends every effect, of whatever kind.
    void DelAllBuffEffect();
    // After a revival, shows what outlasts a death: the effects of buffs and gear, and the blob shadow.
    void ShowLastingEffects();
    bool OnAddAnimEffect(const engine::Value& param, uint32_t key, const Ref<engine::SceneObject>& effect);
    bool OnAddBuffEffect(const engine::Value& param, uint32_t key, const Ref<engine::SceneObject>& effect);
    bool OnAddAirBulletEffect(const engine::Value& param, uint32_t key, const Ref<engine::SceneObject>& effect);
    void SetEquipEffect(int equipType, int lvl, int itemID);
    // The effect of a transformation. The main player goes on with his mission when it is over.
    void ObjectPlayEffectByID(int typeEffectID);

    // The ring under the selected actor; the constant names the effect.
    void OnSetObjectSelectEffect(int effectTypeID);
    void OnHideSelectEffect();
    void ResetSelectEffect();
    // Treasure boxes.
    void OnPlayBoxEffect();
    void PlayBoxOpenEffect();
    void EffectComplete();
    // Doors and their handles.
    static bool IsDoorState(EDoorStateType state) {
        return state == EDoorStateType::Door_OpenType || state == EDoorStateType::Door_CloseType;
    }
    void OnSetOpenOrCloseState(const std::shared_ptr<ByteBuffer>& buffer);
    void OnPlayDoorAnimation(const std::string& animationName);
    void OnAnimationComplete();
    void OnPlayDoorHandleState(EDoorStateType type);
    // Start and end of the clip of birth.
    void OnBronAnimationStar();
    void OnPlayBronAction();
    void OnBronCompleteCallBack();
    void SetShadowState(bool bState);
    // TypeSelecting lets a monster flash, TypeDefault ends that.
    void SetOutLineState(EOutLineState type);
    // Ends flashes at once, where the actor's materials are about to be copied.
    void EndFlashes();

    // The record as it was bound, or null.
    std::shared_ptr<::BaseAttribute> m_baseAttribute;

    // Made anew for every life.
    std::shared_ptr<CBufferPropertyEffect> AttributeEffect;
    std::shared_ptr<::WorldState> WorldState;
    std::shared_ptr<::GoapManager> GoapManager;
    std::shared_ptr<CAnimatorManage> AnimManager;
    std::shared_ptr<CRideMountManager> RideMountManager;
    std::shared_ptr<CAnimatorStateChange> AnimFsm;
    std::shared_ptr<SkillManager> SkillMng;
    std::shared_ptr<TargetManager> TargetMng;
    std::shared_ptr<::AttackManager> AttackManager;
    std::shared_ptr<CDynamicObjectMoveExecuteManage> AgentOrderMng;
    std::shared_ptr<CDynamicObjectActionControlManage> AgentActionManager;
    std::shared_ptr<CChangeModelManager> GetModelManager;
    std::shared_ptr<std::vector<uint32_t>> WingFlyEffectKeys;

    // Parts of the object. While the actor rides, transform and agent are the mount's.
    Ref<engine::Transform> Transform;
    Ref<engine::NavigationAgent> NavMeshAgent;
    Ref<engine::CharacterController> CharacterController;
    Ref<CPlayerChangeEquip> PlayerChangerEquip;
    Ref<engine::BlobShadow> m_ShadowSimple;
    Ref<UIHUD> HUD;
    Ref<UIAirBladderSay> ChatBladderSay;
    Ref<CPlayerWing> PlayerWingOpen, PlayerWingClose, PlayerWing;
    Ref<CPlayerRide> PlayerRide;

    // Services, as they were when this life began.
    Ref<CSceneManager> SceneMng;
    Ref<CPanelManager> PanelMng;
    std::shared_ptr<CPoolManage> PoolMng;
    Ref<engine::Camera> MainCamera;
    std::shared_ptr<CMapManager> m_MapMng;
    Ref<CMusicManage> m_MusicMng;
    std::shared_ptr<AgentManager> AgentMn;
    std::shared_ptr<CSafeZoneManager> SafeAreaManager;

    // The collider's size.
    float BoundHeight = 0, BoundWidth = 0, BoundLength = 0, SoftRadiusSq = 0;

    // A walk along a path is ordered. It may not have begun yet: see Walks.
    bool IsMove = false;
    std::vector<Vector3> SeekPaths;
    // The index in SeekPaths of the corner to which the path leads first.
    int m_Point = 0;
    Vector3 TargetPos;
    Vector3 LeaderPosition;
    Ref<Agent> AgentMoveTarget;
    Ref<Agent> m_TargetAgent;
    bool AutoMovePath = false;
    bool CameraBackToPlayerUpdate = false;
    bool UpdateNPCDirection = false;
    bool UpdateRatotion = false;
    // Cleared while a cutscene holds the actor.
    bool IsSeek = true;
    bool m_IsFixedPostionFly = false;

    // This actor is the main player.
    bool SelfMainPlayer = false;
    ENUM_HIT_EFFECT AttackHitEffect = ENUM_HIT_EFFECT::TYPE_NONE;
    bool IsPlayDoorAnimation = false;
    EDoorStateType m_currentDoorState = EDoorStateType::TypeNone;
    EDoorStateType m_currentDoorHandlerState = EDoorStateType::TypeNone;
    std::shared_ptr<MonsterInfo> m_currentMonsterInfo;

    // The glow of a treasure box, or its opening.
    EffectSlot BoxEffect{this};
    // For the scripts.
    uint32_t m_FastRunBirthEffectKey = 0, m_FastRunFoot_lEffectKey = 0, m_FastRunHand_lEffectKey = 0,
             m_FastRunHand_REffectKey = 0;
    std::vector<Ref<engine::SceneObject>> m_ListTargetVisible;
    std::shared_ptr<CModelResInfo> m_CModelResInfo;
    Ref<engine::SceneObject> m_SelfGameObject;
    uint8_t ServerToState = 0;
    int PlayerWingOpenModelID = 0, PlayerWingCloseModelID = 0;

 protected:
    // A monster's row names the area that it guards by a number up to this.
    static constexpr int LastGuardedArea = 99;

    // The actor has begun its life, and not ended it. What hides an actor meanwhile, as films do, takes nothing away
    // for good.
    bool IsInLife() const { return m_NextStep > 0 && m_NextStep != Released; }
    // The actor has lost its health. Doors, for one, have never had any.
    bool IsDead() const;
    // Steps of the start-up of players and monsters.
    void TakeKindAndSkills(const std::shared_ptr<std::vector<std::shared_ptr<SkillInfo>>>& skills);
    static void ReportWrongAttributes();
    // Colours the name by how the main player stands towards the actor.
    void ShowNameColor();
    // Null for a monster that the table lacks.
    const std::shared_ptr<MonsterInfo>& MonsterRow();
    float HudHeight() const;
    // At the lowest quality players have blob shadows; above it they cast real ones.
    bool IsQualityLow() const;
    // The area of a guard or a door, also of a dead guard or an open door; 0 for none.
    int GuardedArea();
    // A null request shows nothing.
    void ShowEffect(const std::shared_ptr<CParticleInfo>& request) const;
    // Parts of UpdateActor. A skill or a landing that went on would throw a new rider off again.
    virtual void EndWhatNeedsFeet();
    virtual void EndGrowth(float /*realScale*/) {}
    // Shows the world again, under its own sky, to the main player whose clip has hidden it.
    void GiveBackView();
    void RefreshNameColor();

 private:
    struct CHitEffectInfo;

    // Nothing for the key 0.
    void EndEffect(uint32_t key) const;
    void ForgetLastLife();
    // Goes on from the step at which the start-up was cut off.
    engine::Routine AsyncInitAttribute();
    void StartUp();
    void InitMount();
    void GoOnWithClips() const;
    void PreInitialize();
    void PostInitialize();
    void SetCharacterController();
    // Ends the selection of the actor.
    void DealMainPanelHud();
    void BeginAsPlayer(RoleAttribute& role);
    void BeginDead();
    void RefreshWaitingDisplays(uint32_t crid);
    void FinishMainPlayer();
    // False while there is no main player.
    bool IsOtherThanMainPlayer() const;
    void ShowHealth(float share);
    void ShowHealing();
    // The deadly hit knocks the monster away; false when it just dies.
    bool FlyAway(int iDamageID);
    void FadeoutAfterFlight();

    // Takes the facing that the order names for the end of the walk.
    void EndOrder();
    // Parts of SendTo and CatchUp.
    void FollowHidden(const WalkOrder& order);
    void GoOnFromCertain();
    // Turns the actor along the way to the goal. Returns the place so far along that way.
    Vector3 FollowWay(const Vector3& goal, float distance);
    std::vector<Vector3> PathToActor(const Agent& target);
    // No way leads to a shopkeeper behind a counter. This one leads to the nearest ground from which he can be reached.
    std::vector<Vector3> PathBeside(const Agent& target);
    std::vector<Vector3> PathToPoint(const Vector3& goal);
    // Only the main player's ways lead through the links between meshes.
    std::vector<Vector3> FindCorners(const Vector3& goal) const;

    // Whether an event of a clip still counts.
    bool IsDue(const CAnimatorBaseEvent& event, const std::string& clip);
    // Whether the effect is over once its clip is left. A skill that a hit has broken takes all its effects along.
    bool EndsWithClip(const AnimEffectNode& node) const;
    bool IsDungeonBoss();
    void ShowModelParts(bool visible);
    void ChangeView(const CAnimatorBaseEvent& event);
    void ShowClipEffect(const std::shared_ptr<CParticleInfo>& request, const CAnimatorEffectEvent& effect,
                        const std::string& clip);
    // The node joins the list of shown effects when its effect comes, unless that was ended meanwhile.
    void ShowListedEffect(const std::shared_ptr<CParticleInfo>& request, const std::shared_ptr<AnimEffectNode>& node);
    // False when there is no bubble, or nothing that it could follow.
    bool MakeSpeechBubble();
    // The bubble follows this actor from now on.
    void HangUpSpeechBubble();
    void CacheMaterials();
    engine::Routine SetMonsterState(std::shared_ptr<CHitEffectInfo> info);

    // Parts of UpdateActor and UpdataProp.
    bool ChangeAppearance(ByteBuffer& buffer);
    // False for properties of another kind.
    bool UpdateLife(int property, ByteBuffer& buffer);
    bool UpdateMovement(int property, ByteBuffer& buffer);
    void UpdateLevel(ByteBuffer& buffer);
    void UpdateStates(ByteBuffer& buffer);
    void UpdateBuffs(ByteBuffer& buffer);
    // The monsters of the scene whose masters are there.
    std::vector<std::pair<Ref<AgentMonster>, Ref<CDynamicObject>>> MonstersWithMasters() const;

    static constexpr size_t Released = size_t(-1);
    // The step of the start-up that comes next.
    size_t m_NextStep = Released;
    engine::Routine m_StartUp;

    Ref<engine::LineRenderer> m_LineRenderObject;
    Ref<CMoveCameraManager> m_currentCameraManager;
    // Height and radius of the controller before anyone changed them.
    float m_ControllerHeight = 0, m_ControllerRadius = 0;
    Vector3 m_VecCurrentScreenPos;
    // The hit that killed the actor has knocked it away.
    bool m_IsDeathFlying = false;
    // The current clip has hidden the world or changed its sky.
    bool m_HasViewOfClip = false;
    // A door whose opening clip is over.
    bool m_IsDoorOpen = false;
    // The order that the actor follows, and the frame in which it came if the actor did not walk already.
    std::optional<WalkOrder> m_Order;
    int m_OrderFrame = -1;
    // The time up to which a hidden actor has followed its order; empty while the actor is shown.
    std::optional<double> m_HiddenSince;
    // The time at which the actor lives while it makes up for what has come during its loading.
    std::optional<double> m_Past;

    // The effects of clips and buffs that the actor shows, and the ones that still load.
    EffectNodes m_ListAddEffect, m_AwaitedEffects;
    // The keys of the effects of hits.
    std::vector<uint32_t> m_ListAirBullet;
    // The ring under the selected actor.
    EffectSlot m_Ring{this};
    std::vector<std::shared_ptr<CHitEffectInfo>> m_HitEffects;
};
