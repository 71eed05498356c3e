#include "actors/agent.h"

#include <array>

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/slow_motion.h"
#include "actors/target_manager.h"
#include "audio/music_manage.h"
#include "behaviour/action_control_manage.h"
#include "behaviour/move_execute_manage.h"
#include "behaviour/planner/goap_manager.h"
#include "behaviour/planner/world_state.h"
#include "behaviour/point_fly_manager.h"
#include "behaviour/states/animator_state_change.h"
#include "combat/buffer_property_effect.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/cameras/camera.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/physics/collider.h"
#include "engine/rendering/renderer.h"
#include "models/animation/animator_manage.h"
#include "models/animation/motion_manager.h"
#include "models/change_model_manager.h"
#include "models/look/player_change_equip.h"
#include "models/player_ride.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "scene/cameras/move_camera_manager.h"
#include "scene/flights/spline_controller.h"
#include "scene/map_manager.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "ui/hud/ui_air_bladder_say.h"
#include "ui/hud/ui_hud.h"
#include "ui/panel_manager.h"
#include "world/agent_manager.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/role_attribute.h"
#include "world/safe_zone_manager.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::Vector3;

Agent::Agent() = default;
Agent::~Agent() = default;

void Agent::Awake() {
    Transform = &Placement();
}

void Agent::SetAgentAttribute(const std::shared_ptr<::BaseAttribute>& baseAttribute) {
    // Scripts may give a player those of a monster.
    bool fits = dynamic_cast<AgentPlayer*>(this)
                    ? std::dynamic_pointer_cast<RoleAttribute>(baseAttribute) != nullptr
                    : std::dynamic_pointer_cast<MonsterAttribute>(baseAttribute) != nullptr;
    if (!fits) return ReportWrongAttributes();
    m_baseAttribute = baseAttribute;
    // Below a hidden parent the actor has not woken yet.
    if (!Transform) Transform = &Placement();
    ForgetLastLife();
    SetEnabled(true);
    OnAwake();
    AnimExtensionFile = BaseAttribute()->AnimationName;
    IsOtherShape = BaseAttribute()->IsChangeModelState();
    m_NextStep = 0;
    StartUp();
}

void Agent::StartUp() {
    StopRoutine(m_StartUp);
    if (Host().ActiveInTree()) m_StartUp = StartRoutine(AsyncInitAttribute());
}

void Agent::OnEnable() {
    if (IsInLife()) {
        GoOnWithClips();
        CatchUp();
        // The servers may have put a hidden player into a house.
        if (NavMeshAgent && NavMeshAgent->Enabled()) JumpTo(Position());
    }
    m_HiddenSince.reset();
    if (m_NextStep != Released && !m_StartUp.Running()) StartUp();
}

void Agent::OnDisable() {
    m_HiddenSince = engine::App::Get().Clock.PreciseFrameTime();
}

// Animation machines forget their states while they are hidden.
void Agent::GoOnWithClips() const {
    auto goOn = [](const engine::SceneObject& model) {
        if (auto clips = model.Get<CMotionManager>()) clips->GoOn();
    };
    goOn(Host());
    if (RideMountManager->MountObj) goOn(*RideMountManager->MountObj);
    if (PlayerWingOpen) goOn(PlayerWingOpen->Host());
    // The actor may have mounted meanwhile, and stands or walks with another clip.
    AnimManager->AnimtorState();
}

void Agent::ForgetLastLife() {
    m_NextStep = Released;
    CancelCalls(&Agent::OnRelease);
    m_currentMonsterInfo = nullptr;
    m_IsDeathFlying = m_IsDoorOpen = false;
    m_Order.reset();
    LoadFinish = IsMove = AutoMovePath = UpdateRatotion = IsPlayDoorAnimation = false;
    IsSeek = true;
    m_TargetAgent = AgentMoveTarget = nullptr;
    m_currentDoorState = m_currentDoorHandlerState = EDoorStateType::TypeNone;
    CancelCalls(&Agent::OnAnimationComplete);
    // The bubble may still show a line, and follows a display that is about to be replaced.
    if (auto bubble = std::exchange(ChatBladderSay, nullptr)) engine::Destroy(&bubble->Host());
}

void Agent::OnAwake() {
    SceneMng = Ioo::SceneManager();
    PanelMng = Ioo::PanelManager();
    m_MusicMng = Ioo::MusicManager();
    PoolMng = SceneMng->PoolMng;
    m_MapMng = SceneMng->GetMapManager();
    AgentMn = SceneMng->AgentManager;
    MainCamera = SceneMng->GetMainCamera();
    AttributeEffect = std::make_shared<CBufferPropertyEffect>(*this);
    WorldState = std::make_shared<::WorldState>(*this);
    GoapManager = GoapManagerFactory::Create(*this);
    AnimManager = std::make_shared<CAnimatorManage>(*this);
    RideMountManager = std::make_shared<CRideMountManager>(*this);
    AnimFsm = CAnimatorStateChangeManage::Create(*this);
    AttackManager = std::make_shared<::AttackManager>(*this);
    SkillMng = SkillManagerFactory::Create(*this);
    TargetMng = TargetManagerFactory::Create(*this);
    AgentOrderMng = std::make_shared<CDynamicObjectMoveExecuteManage>(*this);
    AgentActionManager = std::make_shared<CDynamicObjectActionControlManage>(*this);
    GetModelManager = std::make_shared<CChangeModelManager>(*this, *SceneMng);
    WingFlyEffectKeys = std::make_shared<std::vector<uint32_t>>();
    // The model of a monster that wears a suit brings this component.
    if (!PlayerChangerEquip) PlayerChangerEquip = Host().Get<CPlayerChangeEquip>();
    if (!PlayerChangerEquip && BaseAttribute()->IsPlayer) PlayerChangerEquip = Host().Add<CPlayerChangeEquip>();
    if (PlayerChangerEquip) PlayerChangerEquip->SetPlayerInfo(this);
    InitializeController();
}

void Agent::InitializeController() {
    CharacterController = Host().Get<engine::CharacterController>();
    if (!CharacterController) return;
    Vector3 size = CharacterController->WorldBounds().Size();
    BoundHeight = size.y;
    BoundWidth = size.x;
    BoundLength = size.z;
    SoftRadiusSq = BoundLength * BoundLength + BoundWidth * BoundWidth;
    m_ControllerHeight = CharacterController->Height();
    m_ControllerRadius = CharacterController->Radius();
}

void Agent::SetCharacterController() {
    if (!CharacterController) return;
    CharacterController->SetRadius(m_ControllerRadius);
    CharacterController->SetHeight(m_ControllerHeight);
}

engine::Routine Agent::AsyncInitAttribute() {
    static constexpr std::array steps{&Agent::Initialize, &Agent::PreInitialize, &Agent::PostInitialize,
                                      &Agent::InitMount};
    while (m_NextStep < steps.size()) {
        (this->*steps[m_NextStep++])();
        co_await engine::EndOfFrame();
    }
}

void Agent::InitMount() {
    RideMountManager->InitMountState();
}

void Agent::Initialize() {
    InitializeHUD();
    InitializeNavMeshAgent(true);
}

void Agent::TakeKindAndSkills(const SkillList& skills) {
    BrType = m_baseAttribute->BrObjType;
    ExcelId = m_baseAttribute->ExcelID;
    SkillMng->OnClearSkillData();
    SkillMng->CreateSkillList(skills);
}

void Agent::ReportWrongAttributes() {
    Logger::LogError("设置角色属性失败！！！！！！！！！！！！！！！！！");
}

void Agent::InitializeHUD() {
    auto displays = UIHUDManager::Instance();
    if (!displays) return;
    if (!HUD || !HUD->IsSameResource(this)) HUD = displays->CreateHUD(this);
    if (!HUD) return;
    HUD->HideBy(DisplayHider::Actor, IsHidden());
    HUD->SetPosition(HudHeight());
    HUD->Tell(&UIHUDFix::SetBattleModeState, false);
    HUD->Tell(&UIHUDFix::SetLiaoTianPromptState, false);
}

void Agent::FillHUD() {
    if (HUD) HUD->Tell(&UIHUDFix::SetHp, BaseAttribute()->GetHPRatio());
}

void Agent::PreInitialize() {
    WorldState->Initialize();
    AnimFsm->Initialize();
    GoapManager->Initialize();
    AnimManager->Initialize();
}

void Agent::PostInitialize() {
    // The scene is being torn down.
    if (Host().DestroyRequested()) return;
    IsMove = false;
    LoadFinish = true;
    TargetPos = Position();
    if (auto role = std::dynamic_pointer_cast<RoleAttribute>(m_baseAttribute))
        BeginAsPlayer(*role);
    else if (IsDead())
        BeginDead();
    else
        WorldState->SetWsProperty(PropKey::InBorn, true);
    InitAgentSuit();
    AgentOrderMng->CreateOrderStop();

    int crid = BaseAttribute()->CRID;
    bool replacesBody = bool(SceneMng->Objects.GetSceneObj(uint32_t(crid)));
    SceneMng->Objects.AddSceneObj(crid, this);
    OnInitFinish(LoadFinish);
    // The actor may have been taken away at once.
    if (SceneMng->Objects.GetSceneObj(uint32_t(crid)) != this) return;
    m_MapMng->SetAutoPathStopDistance();
    AgentMn->AddAgent(this);
    // AddAgent has told whether the actor is hidden, and a hidden one shows no change.
    if (replacesBody) GetModelManager->ShowChange();
    if (IsMonster()) OnSetMonsterLayer();
    RefreshWaitingDisplays(uint32_t(crid));
    if (SelfMainPlayer) FinishMainPlayer();
}

// Actors may have been killed while their body was being made: a shape often ends with the death of its wearer.
void Agent::BeginDead() {
    WorldState->SetWsProperty(PropKey::EventType, GoapEventType::Died);
    if (HUD) HUD->HideBy(DisplayHider::Death);
}

void Agent::BeginAsPlayer(RoleAttribute& role) {
    if (role.IsFlying != 0) {
        float elapsed = float(role.FlyTime_Lt) / 1000 + SceneMng->Objects.AgeOfRecord(role.CRID);
        SceneMng->UserInfo()->PointFlyManager->SetSplineRoot(this, role.LineIndex, elapsed);
    } else if (role.BattleUnitLogic == RoleAttribute::DeadOnArrival || IsDead()) {
        BeginDead();
    } else {
        WorldState->SetWsProperty(PropKey::InBorn, true);
    }
    // Only the end of a flight frees the player again, and no flight begins on a line that nobody has announced.
    m_IsFixedPostionFly = WorldState->GetBool(PropKey::Fly);
    if (!IsOtherShape) role.SetPlayerResInfo(this);
}

void Agent::RefreshWaitingDisplays(uint32_t crid) {
    const auto* waiting = SceneMng->Objects.NeedRefreshHudDic->TryGet(crid);
    if (!waiting) return;
    for (const auto& agent : std::vector(*waiting)) {
        if (auto monster = engine::As<AgentMonster>(agent)) monster->InitHUDInfo();
    }
    SceneMng->Objects.NeedRefreshHudDic->Remove(crid);
}

void Agent::FinishMainPlayer() {
    auto user = SceneMng->UserInfo();
    if (NavMeshAgent && user->UserAreaMask != CMainPlayerInfo::NoAreaMask) NavMeshAgent->AreaMask = user->UserAreaMask;
    // Guards may have come, and gone, before the main player did.
    AgentMn->SettleBarriers();
    if (!user->MainPlayerFinish) return;
    user->MainPlayerFinish();
    user->MainPlayerFinish = nullptr;
}

void Agent::OnInitFinish(bool loadFinish) {
    if (!loadFinish) return;
    auto attribute = BaseAttribute();
    const auto bits = *attribute->Bit1024StateHeader;
    for (size_t i = 0; i < bits.size() / 8 * 8; ++i) {
        if (bits[i]) AttributeEffect->AddEffect(int(i), 1, 100);
    }
    SceneMng->Objects.DealWithBuff(attribute->CRID);
    if (const auto* held = AgentMn->AgentPropBuffs->TryGet(attribute->CRID))
        UpdataProp(attribute->CRID, std::shared_ptr(*held));
    if (SceneMng->Objects.DicNoDeleteObj->Remove(attribute->CRID)) return OnRelease();
    bool isMonster = std::dynamic_pointer_cast<MonsterAttribute>(attribute) != nullptr;
    if (isMonster && attribute->SecondType == MonsterSecondType::NPC_SECOND_TYPE_TREASURE_BOX) OnPlayBoxEffect();
}

void Agent::ReleaseResource() {
    m_NextStep = Released;
    CancelCalls(&Agent::OnRelease);
    SetCharacterController();
    if (m_LineRenderObject) engine::Destroy(&m_LineRenderObject->Host());
    AgentMn->RemoveAgent(this);
    OnSetPlayerNavMesh();
    DelAllBuffEffect();
    SceneMng->Deselect(this);
    HiddenBy.Clear();
    // The clip that has hidden parts of the model will not come to its end.
    CModelResInfo::ChangTargetListValue(m_ListTargetVisible, true);
    SkillMng->ClearData(false);
    AnimFsm->OnActorReleased();
    if (SlowingBoss() == this) EndSlowMotion();
    AgentActionManager->Clear();
    if (PlayerChangerEquip) PlayerChangerEquip->OnActorReleased();
    if (!HUD) return;
    constexpr float outOfSight = 100000;
    HUD->SetPosition(outOfSight);
    HUD->Renew();
}

void Agent::TakeOver(CDynamicObject& object) {
    auto* last = dynamic_cast<Agent*>(&object);
    if (!last) return;
    // The dead have turned in their slide. The new body looks as the actor did before.
    last->AnimFsm->OnActorReleased();
    // The new body does not go on with a flight up or down, or with a knock, but is where that ends.
    bool changesLayer = last->ChangesLayer();
    last->CatchUp();
    Vector3 place = changesLayer ? GetAgentPos(last->Position()) : last->Position();
    if (IsPlayer() && last->GoapManager->IsKnockedAway()) place = last->SkillMng->KnockTo;
    JumpTo(place);
    SetRotation(last->Rotation());
    // The main player tells the servers where he is instead.
    if (last->m_Order && !SelfMainPlayer) {
        SendTo(*last->m_Order);
        m_OrderFrame = last->m_OrderFrame;
    }
    if (last->WorldState->GetBool(PropKey::Fly)) {
        auto flight = last->Host().Get<SplineController>();
        SceneMng->UserInfo()->PointFlyManager->SetSplineRoot(this, flight->m_FlyLineIndex, flight->Elapsed());
    }
    RideMountManager->TakeOver(*last->RideMountManager);
    // What has changed since this body began was shown over the last one.
    FillHUD();
    // Who changes shape often says something with it.
    if (HUD && last->ChatBladderSay) {
        ChatBladderSay = std::exchange(last->ChatBladderSay, nullptr);
        HangUpSpeechBubble();
    }
    // Nobody hears of the end of the clip that the last body has played.
    if (SlowingBoss() == last) EndSlowMotion();
    // The last body lay dying, and would have been taken away.
    if (last->IsCallPending(&Agent::OnRelease)) OnDieEnd();

    auto mainPlayer = Ioo::MainPlayer();
    if (mainPlayer && mainPlayer->TargetMng->DesiredTarget() == last) mainPlayer->TargetMng->SetTarget(this);
    if (mainPlayer && mainPlayer->m_TargetAgent == last) mainPlayer->m_TargetAgent = mainPlayer->AgentMoveTarget = this;
    if (SceneMng->CurrentSelectAgent != last) return;
    SceneMng->CurrentSelectAgent = this;
    if (!last->m_Ring) return;
    last->OnHideSelectEffect();
    OnSetObjectSelectEffect(SceneMng->GetSelectEffectID(this));
}

void Agent::DestroyBrObj(uint8_t dieType, int nCRID) {
    SetCharacterController();
    if (BaseAttribute()->CRID == nCRID) {
        AttributeEffect->Clear();
        if (dieType == 3)
            OnRelease();
        else if (dieType <= 4)
            OnDieEnd();
    }
    RideMountManager->DestroyObj();
}

void Agent::OnRelease() {
    SceneMng->Objects.DestroySceneObj(BaseAttribute()->CRID);
}

void Agent::DealMainPanelHud() {
    if (SceneMng->CurrentSelectAgent == this) SceneMng->OnSetSelectAgentTarget(nullptr, true);
}

void Agent::OnDestroy() {
    // An actor that was never bound has no managers.
    if (RideMountManager) {
        // The effects are the particle manager's, and not all go with this object.
        if (!engine::App::Quitting()) {
            DelAllBuffEffect();
            OnHideSelectEffect();
        }
        if (RideMountManager->MountObj) RideMountManager->DestroyObj();
        // The pool would keep the commands for good.
        AgentActionManager->Clear();
    }
    Destroy();
}

void Agent::Destroy() {
    if (HUD) engine::Destroy(&HUD->Host());
    if (ChatBladderSay) engine::Destroy(&ChatBladderSay->Host());
}

std::shared_ptr<::BaseAttribute> Agent::BaseAttribute() const {
    return m_baseAttribute ? m_baseAttribute : std::make_shared<::BaseAttribute>();
}

std::shared_ptr<CAnimatorState> Agent::CurrentAnimState() const {
    return AnimFsm ? AnimFsm->CurrentState : nullptr;
}

Vector3 Agent::Position() const {
    return Transform->Position();
}

void Agent::SetPosition(const Vector3& position) {
    Transform->SetPosition(position);
}

engine::Quaternion Agent::Rotation() const {
    return Transform->Rotation();
}

void Agent::SetRotation(const engine::Quaternion& rotation) {
    Transform->SetRotation(rotation);
}

bool Agent::IsAttack() const {
    return SkillMng && SkillMng->DesiredSkillIndex >= 0;
}

bool Agent::MoveableObject() const {
    return BaseAttribute()->MaxRunSpeed > 0;
}

bool Agent::RotatableObject() const {
    return BaseAttribute()->MaxRotationSpeed > 0;
}

bool Agent::Invulnerable() const {
    return BaseAttribute()->UnBatable == 1 || (WorldState && WorldState->GetBool(PropKey::InBorn));
}

Ref<CMoveCameraManager> Agent::CurrentCameraManager() {
    if (!m_currentCameraManager) m_currentCameraManager = SceneMng->UserInfo()->GetMoveCameraManager;
    return m_currentCameraManager;
}

bool Agent::IsOtherThanMainPlayer() const {
    auto mainPlayer = Ioo::MainPlayer();
    return m_baseAttribute && mainPlayer && m_baseAttribute->CRID != mainPlayer->BaseAttribute()->CRID;
}
