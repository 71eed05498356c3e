// How a player's life begins and ends: skills, the main player's camera, and the lines of the head-up display.
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/agent_player_event.h"
#include "actors/camp_relation_manager.h"
#include "behaviour/auto_fight_manager.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill_manager.h"
#include "core/logger.h"
#include "engine/cameras/camera.h"
#include "engine/rendering/blob_shadow.h"
#include "features/guild_manager.h"
#include "features/player_setting_manager.h"
#include "models/global_fun.h"
#include "scene/cameras/camera_controller.h"
#include "scene/cameras/move_camera_manager.h"
#include "scene/flights/spline_controller.h"
#include "scene/flights/spline_interpolator.h"
#include "scene/map_manager.h"
#include "scene/touch_input_provider.h"
#include "story/films/movie_plot_manager.h"
#include "tables/find.h"
#include "tables/records/map_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/scene_camera.h"
#include "tables/records/table_define.h"
#include "tables/records/title_info.h"
#include "ui/hud/ui_hud.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;

namespace {

// Where the camera looks when the data or the model don't tell.
constexpr float DefaultFocusHeight = 0.5f;
// Members of this rank bear no title.
constexpr int PlainGuildJob = 9;

float HeightBetween(const Ref<engine::Transform>& a, const Ref<engine::Transform>& b) {
    return std::abs(a->Position().y - b->Position().y);
}

}  // namespace

void AgentPlayer::Initialize() {
    ForgetEarlierLife();
    InitPlayerData();
    Agent::Initialize();
    // Scripts can start an actor that has no attributes.
    if (!RoleAttribute) return;
    SelfMainPlayer = IsCurPlayerByGlobalID(RoleAttribute->GlobalDBID);
    if (SelfMainPlayer) {
        InitMainCamera();
        InitUserInfo();
        SetShadowState(false);
        SkillMng->InitDamageAllEffect();
    }
    m_SplineController = Host().GetOrAdd<SplineController>();
    AddSimpleShadow();
    FillHUD();
    SceneMng->SelectAgain(this);
}

void AgentPlayer::ForgetEarlierLife() {
    if (AgentPlayerEvent) AgentPlayerEvent->Release();
    AgentPlayerEvent = nullptr;
    if (auto flight = Host().Get<SplineInterpolator>()) flight->Reset();
    MainCameraController = nullptr;
    TouchInput = nullptr;
    SelfMainPlayer = m_IsTouchMove = m_IsTriggerDoor = m_IsSendWingFly = m_AwaitsFocus = false;
    m_fCameraToPlayerCenterHeightNoRide = -1;
    TargetSceneId = 0;
}

void AgentPlayer::InitPlayerData() {
    RoleAttribute = std::dynamic_pointer_cast<::RoleAttribute>(m_baseAttribute);
    if (!RoleAttribute) return ReportWrongAttributes();
    TakeKindAndSkills(RoleAttribute->ChangeID >= 1 ? RoleAttribute->ChangeSkills() : RoleAttribute->Skills());
}

bool AgentPlayer::IsCurPlayerByGlobalID(uint32_t /*globalId*/) const {
    return RoleAttribute && SceneMng->UserInfo()->IsCurPlayer(RoleAttribute->GlobalDBID);
}

void AgentPlayer::InitUserInfo() {
    const auto& user = SceneMng->UserInfo();
    AgentPlayerEvent = std::make_shared<::AgentPlayerEvent>(*this);
    user->InitMainPlayerBaseInfo(this);
    user->AutoAttackManager->Init(this);
}

void AgentPlayer::SetCameraController() {
    MainCamera = SceneMng->GetMainCamera();
    if (!MainCamera) return;
    MainCameraController = MainCamera->Host().GetOrAdd<CameraController>();
    MainCameraController->currentFocus = Transform;
}

void AgentPlayer::InitMainCamera() {
    SetCameraController();
    if (!MainCameraController || !MainCamera) return Logger::Log("Init MainCamera fail！！！！！！！");
    CameraController& rig = *MainCameraController;
    auto map = Row<MapInfo>(SceneMng->SceneID);
    auto view = map ? Row<CSceneCamera>(map->SceneCamera) : nullptr;
    // The flag outlasts the scene in which the player changed back; the next scene's rig has no view to keep.
    bool keepsView = BaseAttribute()->IsChangeModelBack && rig.SetBaseInfo;
    float carried = !keepsView ? m_MapMng->SceneCameraDistance : -1;
    float direction = rig.currentDirection;
    if (view && !keepsView) {
        rig.currentDistance = carried > 0 ? carried : view->Distance;
        rig.currentAngle = view->Angle;
        rig.currentDirection = view->Direction;
        MainCamera->FieldOfView = view->FieldOfView;
    }
    SceneMng->UserInfo()->PlayerSettingManager->SetShadowQuality(rig.currentDistance);
    if (view) SceneMng->SetCameraLayerCullDistanceGround(view);
    StartRoutine(InitMainCameraFoucus(&Host(), false));
    rig.SetBaseInfo = true;
    TouchInput = MainCamera->Host().GetOrAdd<CTouchInputProvider>();
    TouchInput->Init(this, view);
    if (BaseAttribute()->IsChangeModelState()) return;
    // The follow camera has put the rig on the scene's own view, but the zoom is the player's. Whoever changes back as
    // he runs would run elsewhere if the view turned.
    if (carried > 0) rig.setDistance(carried, 0);
    if (keepsView) rig.setDirection(direction, 0.0f, false, false);
}

void AgentPlayer::FocusCamera() {
    m_AwaitsFocus = !Host().ActiveInTree();
    if (m_AwaitsFocus) return;
    auto mount = RideMountManager->MountObj;
    StartRoutine(InitMainCameraFoucus(mount ? mount : &Host(), bool(mount)));
}

engine::Routine AgentPlayer::InitMainCameraFoucus(Ref<engine::SceneObject> target, bool riding) {
    SetCameraController();
    if (!MainCameraController || !target) co_return;
    float height = DefaultFocusHeight;
    if (riding) {
        auto row = Row<CTableDefine>(CTableDefine::TypeCameraToPlayerCenterHeightOnRide);
        auto saddle = GlobalFun::GetBoneTransformBySingPlace(target, ENUM_SING_PLACE::SING_PLACE_RIDE);
        auto root = GlobalFun::GetBoneTransformBySingPlace(target, ENUM_SING_PLACE::SING_PLACE_ROOT);
        // The mount has not taken its pose yet.
        if (saddle && root && HeightBetween(saddle, root) < 0.1f) co_await engine::EndOfFrame();
        if (row && saddle && root) height = row->GetFloatContent() + HeightBetween(saddle, root);
    } else {
        height = FocusHeightOnFoot(target);
    }
    if (MainCameraController) MainCameraController->SetDefaultPosition({0, height, 0});
}

float AgentPlayer::FocusHeightOnFoot(const Ref<engine::SceneObject>& model) {
    float& height = m_fCameraToPlayerCenterHeightNoRide;
    if (height > 0) return height;
    auto row = Row<CTableDefine>(CTableDefine::TypeCameraToPlayerCenterHeight);
    auto spine = GlobalFun::GetBoneTransformBySingPlace(model, ENUM_SING_PLACE::SING_PLACE_Spine_New_1);
    if (!row || !spine) return height = DefaultFocusHeight;
    float ground = GroundUnder(model->Placement().Position()).y;
    return height = row->GetFloatContent() + std::abs(ground - spine->Position().y);
}

void AgentPlayer::AddSimpleShadow() {
    m_ShadowSimple = Host().GetOrAdd<engine::BlobShadow>();
    if (auto model = BaseAttribute()->ModelResInfo) m_ShadowSimple->Girth = model->ShadowSize;
    SetShadowState(IsQualityLow());
}

void AgentPlayer::FillHUD() {
    if (!HUD) return;
    Agent::FillHUD();
    const ::RoleAttribute& role = *RoleAttribute;
    auto format = Row<CTableDefine>(SelfMainPlayer ? CTableDefine::TypeColorNPCMainPlayer
                                                   : CTableDefine::TypeColorNPCOtherPlayer);
    HUD->Tell(&UIHUDFix::SetName, format ? format->GetTextStringContent({role.Name}) : role.Name);
    if (SelfMainPlayer) {
        HUD->Tell(&UIHUDFix::SetMainPlayerHpSprite, MonsterBossType::MonsterNormal);
    } else {
        HUD->Tell(&UIHUDFix::SetHpSprite,
                  CampRelationManager::Instance().GetCampRelation(CampType::CT_Allied_P, role.Camp),
                  MonsterBossType::MonsterNormal);
        InitOtherPalyerNameColor();
    }
    HUD->Tell(&UIHUDFix::InitShow);
    InitCampIcon();
    InitGuildInfo();
    InitTitleIcon();
    InitGuildWarTeamId();
    InitGuildWarWeaponSp();
    InitHpShowState();
    InitPKInfo(role.PKType);
    HUD->Tell(&UIHUDFix::SetNameColorByKillValue, role.KillingValue, role.PKRiskState, SceneMng->SceneID);
    InitBorderWarLetterSp();
    InitVipLv();
}

void AgentPlayer::ShowRelation() {
    Agent::ShowRelation();
    if (!SelfMainPlayer) InitHpShowState();
}

void AgentPlayer::InitHpShowState() {
    if (SelfMainPlayer || IsTeamFriend(this)) ShowHpBar();
}

void AgentPlayer::ShowHpBar() {
    if (HUD) HUD->Tell(&UIHUDFix::SetPlayerHp, BaseAttribute()->GetHPRatio());
}

void AgentPlayer::InitGuildInfo() {
    if (!HUD) return;
    auto attribute = BaseAttribute();
    const auto& guilds = SceneMng->UserInfo()->GuildManager;
    int guild = attribute->GuildId;
    if (guild < 1) return HUD->Tell(&UIHUDFix::SetGuildName, "", "", "", 0);
    std::string name = guilds->GetGuildName(guild);
    std::string job;
    if (attribute->GuildJob != PlainGuildJob)
        job = guilds->GetGuildJobName(attribute->GuildJob, attribute->GuildKindredType);
    if (HUD)
        HUD->Tell(&UIHUDFix::SetGuildName, name, job, guilds->GetFlagName(guild).value_or(""),
                  guilds->GetGuildLevel(guild));
}

void AgentPlayer::InitTitleIcon() {
    if (!HUD || !RoleAttribute) return;
    if (RoleAttribute->TitleId <= 0) return HUD->Tell<int>(&UIHUDFix::SetTittle, 0);
    constexpr uint8_t titleInWords = 1;
    auto title = Row<CTitleInfo>(RoleAttribute->TitleId);
    bool isInWords = title && title->TitleType == titleInWords;
    HUD->Tell<int>(&UIHUDFix::SetTittle, isInWords ? title->TitleValue : 0);
}

void AgentPlayer::InitGuildWarTeamId() {
    if (HUD) HUD->Tell(&UIHUDFix::SetGuildWarTeamID, BaseAttribute()->GuildWarTeamID);
}

void AgentPlayer::InitGuildWarWeaponSp() {
    if (HUD) HUD->Tell(&UIHUDFix::SetGuildWarWeaponSp, BaseAttribute()->GuildWarWeaponID);
}

void AgentPlayer::InitBorderWarLetterSp() {
    if (HUD) HUD->Tell(&UIHUDFix::SetBorderWarLetterSp, BaseAttribute()->BorderWarLetterState);
}

void AgentPlayer::InitVipLv() {
    if (HUD) HUD->Tell(&UIHUDFix::SetVipLv, BaseAttribute()->VipLv);
}

void AgentPlayer::InitPKInfo(uint16_t type) {
    if (HUD) HUD->Tell(&UIHUDFix::SetPKInfo, type);
}

void AgentPlayer::OnEnable() {
    Agent::OnEnable();
    if (IsInLife() && m_AwaitsFocus) FocusCamera();
    if (IsInLife() && m_SplineController) m_SplineController->GoOn();
}

void AgentPlayer::OnDisable() {
    Agent::OnDisable();
    // A film begins: the clip that has hidden the world stands still until it is over.
    if (SelfMainPlayer && !engine::App::Quitting()) GiveBackView();
    if (auto flight = Host().Get<SplineInterpolator>()) flight->SetEnabled(false);
}

void AgentPlayer::TakeOver(CDynamicObject& object) {
    engine::Quaternion facing = Rotation();
    Agent::TakeOver(object);
    // A shape with a view of its own looks where its camera looks.
    if (IsViewLocked()) SetRotation(facing);
    auto* last = dynamic_cast<AgentPlayer*>(&object);
    if (!last || !last->SelfMainPlayer || !SelfMainPlayer) return;
    IsSeek = !SceneMng->UserInfo()->GetMoviePlotManager->HoldsPlayer();
    // A boss's entrance holds up automatic fighting. It may have begun, or ended, while this body was made.
    auto camera = SceneMng->UserInfo()->GetMoveCameraManager;
    bool isHeldUp = last->m_IsTriggerBossAnim, isEntrancePlaying = camera->IsPlayBoosAnimationState;
    BaseAttribute()->IsAutoFight = last->AttackManager->IsAutoFight || (isHeldUp && !isEntrancePlaying);
    m_IsTriggerBossAnim |= isHeldUp && isEntrancePlaying;
    // The servers have followed the last body on its way.
    if (IsAlive()) AgentPlayerEvent->EventMoveOrStop(false);
    // The button comes back as soon as this body touches what the button is for.
    if (!m_IsTriggerDoor) ForgetButton();
    last->GiveBackView();
    last->SelfMainPlayer = false;
}

void AgentPlayer::ForgetButton() const {
    SceneMng->UserInfo()->m_MainPanelShowCollectButtonsState = false;
    SceneMng->UserInfo()->m_CurCollectItem = nullptr;
}

void AgentPlayer::Destroy() {
    Agent::Destroy();
    if (SceneMng) {
        if (SelfMainPlayer) {
            ForgetButton();
            SceneMng->UserInfo()->DelLeaderEffect();
        }
        if (SceneMng->CurSelectAlliedPlayer == this) SceneMng->CurSelectAlliedPlayer = nullptr;
    }
    ForgetEarlierLife();
}
