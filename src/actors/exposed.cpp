#include "exposed.h"

#include "actors/agent.h"
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/agent_player_event.h"
#include "actors/drop_manager.h"
#include "actors/fall_item.h"
#include "actors/target_manager.h"
#include "audio/music_manage.h"
#include "behaviour/action_control_manage.h"
#include "behaviour/move_execute_manage.h"
#include "behaviour/planner/goap_manager.h"
#include "behaviour/planner/world_state.h"
#include "behaviour/point_fly_manager.h"
#include "behaviour/states/animator_state_change.h"
#include "combat/base_buffer_property.h"
#include "combat/buffer_property_effect.h"
#include "combat/damage/damage_data_info.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill_manager.h"
#include "core/ioo.h"
#include "engine/cameras/camera.h"
#include "engine/members/describe.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/physics/collider.h"
#include "engine/rendering/blob_shadow.h"
#include "engine/rendering/renderer.h"
#include "features/items/item_attribute.h"
#include "models/animation/animator_manage.h"
#include "models/change_model_manager.h"
#include "models/look/player_change_equip.h"
#include "models/player_ride.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "net/byte_buffer.h"
#include "scene/cameras/camera_controller.h"
#include "scene/cameras/move_camera_manager.h"
#include "scene/map_manager.h"
#include "scene/touch_input_provider.h"
#include "scripting/lua_script_mgr.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "ui/hud/ui_air_bladder_say.h"
#include "ui/hud/ui_hud.h"
#include "ui/panel_manager.h"
#include "world/agent_manager.h"
#include "world/creation/pool_manage.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/role_attribute.h"
#include "world/safe_zone_manager.h"
#include "world/scene_manager.h"

using engine::Describe;
using engine::Takes;
using engine::Vector3;

static void ExposeDynamicObject() {
    Describe<CDynamicObject>("CDynamicObject")
        .Hidden()
        .Base<engine::Component>()
        .Transient<&CDynamicObject::ExcelId>("ExcelId")
        .Transient<&CDynamicObject::BrType>("BrType")
        .Transient<&CDynamicObject::AnimExtensionFile>("AnimExtensionFile")
        .Transient<&CDynamicObject::LoadFinish>("LoadFinish")
        .Method<&CDynamicObject::IsMonster>("IsMonster")
        .Method<&CDynamicObject::IsNumen>("IsNumen")
        .Method<&CDynamicObject::IsCt_CAMION>("IsCt_CAMION")
        .Method<&CDynamicObject::IsPlayer>("IsPlayer")
        .Method<&CDynamicObject::IsNpc>("IsNpc")
        .Method<&CDynamicObject::IsItemBox>("IsItemBox")
        .Method<&CDynamicObject::IsDoor>("IsDoor")
        .Method<&CDynamicObject::IsItem>("IsItem")
        .Method<&CDynamicObject::IsBuild>("IsBuild")
        .Method<&CDynamicObject::IsAgentObj>("IsAgentObj")
        .Method<&CDynamicObject::IsAttackState>("IsAttackState")
        .Method<&CDynamicObject::ClearAnimationEvent>("ClearAnimationEvent")
        .Method<&CDynamicObject::SetAnimationStartPlayTime>("SetAnimationStartPlayTime")
        .Method<&CDynamicObject::GetAgentPos>("GetAgentPos")
        .Method<&CDynamicObject::ReleaseResource>("ReleaseResource")
        .Method<&CDynamicObject::DestroyBrObj>("DestroyBrObj");
}

// What actors do not have.
static engine::Value Nothing(Agent& /*agent*/) {
    return {};
}

static std::shared_ptr<GoapGoal> CurrentGoapGoal(Agent& agent) {
    return agent.GoapManager ? agent.GoapManager->CurrentGoal : nullptr;
}

static LuaScriptMgr& ScriptHost(Agent& /*agent*/) {
    return LuaScriptMgr::Instance();
}

static void ExposeAgent() {
    Describe<Agent>("Agent")
        .Base<CDynamicObject>()
        .ReadOnly<&Agent::AttributeEffect>("AttributeEffect")
        .ReadOnly<&Agent::WorldState>("WorldState")
        .ReadOnly<&Agent::GoapManager>("GoapManager")
        .ReadOnly<&Agent::AnimManager>("AnimManager")
        .Transient<&Agent::RideMountManager>("RideMountManager")
        .ReadOnly<&Agent::AnimFsm>("AnimFsm")
        .ReadOnly<&Agent::SkillMng>("SkillMng")
        .ReadOnly<&Agent::TargetMng>("TargetMng")
        .ReadOnly<&Agent::AttackManager>("AttackManager")
        .ReadOnly<&Agent::AgentOrderMng>("AgentOrderMng")
        .ReadOnly<&Agent::AgentActionManager>("AgentActionManager")
        .ReadOnly<&Agent::GetModelManager>("GetModelManager")
        .Transient<&Agent::WingFlyEffectKeys>("WingFlyEffectKeys")
        .Transient<&Agent::Transform>("Transform")
        .Transient<&Agent::NavMeshAgent>("NavMeshAgent")
        .ReadOnly<&Agent::CharacterController>("CharacterController")
        .Transient<&Agent::PlayerChangerEquip>("PlayerChangerEquip")
        .Transient<&Agent::m_ShadowSimple>("m_ShadowSimple")
        .ReadOnly<&Agent::HUD>("HUD")
        .Transient<&Agent::ChatBladderSay>("ChatBladderSay")
        .Transient<&Agent::PlayerWingOpen>("PlayerWingOpen")
        .Transient<&Agent::PlayerWingClose>("PlayerWingClose")
        .Transient<&Agent::PlayerWing>("PlayerWing")
        .Transient<&Agent::PlayerRide>("PlayerRide")
        .Transient<&Agent::SceneMng>("SceneMng")
        .Transient<&Agent::PanelMng>("PanelMng")
        .Transient<&Agent::PoolMng>("PoolMng")
        .Transient<&Agent::MainCamera>("MainCamera")
        .Transient<&Agent::AgentMn>("AgentMn")
        .ReadOnly<&Agent::SafeAreaManager>("SafeAreaManager")
        .ReadOnly<&Agent::BoundHeight>("BoundHeight")
        .ReadOnly<&Agent::BoundWidth>("BoundWidth")
        .ReadOnly<&Agent::BoundLength>("BoundLength")
        .ReadOnly<&Agent::SoftRadiusSq>("SoftRadiusSq")
        .Transient<&Agent::IsMove>("IsMove")
        .Transient<&Agent::SeekPaths>("SeekPaths")
        .Transient<&Agent::TargetPos>("TargetPos")
        .Transient<&Agent::LeaderPosition>("LeaderPosition")
        .Transient<&Agent::AgentMoveTarget>("AgentMoveTarget")
        .Transient<&Agent::AutoMovePath>("AutoMovePath")
        .Transient<&Agent::CameraBackToPlayerUpdate>("CameraBackToPlayerUpdate")
        .Transient<&Agent::UpdateNPCDirection>("UpdateNPCDirection")
        .Transient<&Agent::UpdateRatotion>("UpdateRatotion")
        .Transient<&Agent::IsSeek>("IsSeek")
        .Transient<&Agent::SelfMainPlayer>("SelfMainPlayer")
        .Transient<&Agent::AttackHitEffect>("AttackHitEffect")
        .Transient<&Agent::IsPlayDoorAnimation>("IsPlayDoorAnimation")
        .Transient<&Agent::m_currentDoorState>("m_currentDoorState")
        .Transient<&Agent::m_currentDoorHandlerState>("m_currentDoorHandlerState")
        .Transient<&Agent::m_FastRunBirthEffectKey>("m_FastRunBirthEffectKey")
        .Transient<&Agent::m_FastRunFoot_lEffectKey>("m_FastRunFoot_lEffectKey")
        .Transient<&Agent::m_FastRunHand_lEffectKey>("m_FastRunHand_lEffectKey")
        .Transient<&Agent::m_FastRunHand_REffectKey>("m_FastRunHand_REffectKey")
        .Property<[](Agent& agent) { return agent.BoxEffect.Key; },
                  [](Agent& agent, uint32_t key) { agent.BoxEffect.Key = key; }>("m_BoxHand_EffectKey")
        .Transient<&Agent::m_ListTargetVisible>("m_ListTargetVisible")
        .Transient<&Agent::m_CModelResInfo>("m_CModelResInfo")
        .Transient<&Agent::m_SelfGameObject>("m_SelfGameObject")
        .Transient<&Agent::ServerToState>("ServerToState")
        .Transient<&Agent::PlayerWingOpenModelID>("PlayerWingOpenModelID")
        .Transient<&Agent::PlayerWingCloseModelID>("PlayerWingCloseModelID")
        .Property<[](Agent& agent) { return engine::Ref<engine::SceneObject>(&agent.Host()); }>("GameObject")
        .Property<&Nothing>("WingState")
        .Property<&CurrentGoapGoal>("CurrentGoapGoal")
        .Property<[](const Agent&) { return Ioo::MainPlayer(); }>("m_currentPlayer")
        // There is one, whatever a script sets.
        .Property<&ScriptHost, [](Agent&, const engine::Value&) {}>("LuaScriptMng")
        .Property<&Agent::BaseAttribute>("BaseAttribute")
        .Property<&Agent::CurrentAnimState>("CurrentAnimState")
        .Property<&Agent::Position, &Agent::SetPosition>("Position")
        .Property<&Agent::Rotation, &Agent::SetRotation>("Rotation")
        .Property<&Agent::Forward>("Forward")
        .Property<&Agent::Right>("Right")
        .Property<&Agent::Up>("Up")
        .Property<&Agent::IsAlive>("IsAlive")
        .Property<&Agent::IsAttack>("IsAttack")
        .Property<&Agent::MoveableObject>("MoveableObject")
        .Property<&Agent::RotatableObject>("RotatableObject")
        .Property<&Agent::Invulnerable>("Invulnerable")
        .Property<&Agent::CurrentCameraManager>("CurrentCameraManager")
        .Method<&Agent::SetAgentAttribute>("SetAgentAttribute")
        .Method<&Agent::OnAwake>("OnAwake")
        .Method<&Agent::IsHitEffect>("IsHitEffect")
        .Method<&Agent::SetEquipEffect>("SetEquipEffect")
        .Method<&Agent::InitializeWing>("InitializeWing")
        .Method<&Agent::WingFlight>("WingFlight")
        .Method<&Agent::WingFall>("WingFall")
        .Method<&Agent::IsTeamFriend>("IsTeamFriend")
        .Method<&Agent::OnSetPlayerNavMesh>("OnSetPlayerNavMesh")
        .Method<&Agent::OnSetMonsterLayer>("OnSetMonsterLayer")
        .Method<&Agent::OnSetPlayerNavType>("OnSetPlayerNavType")
        .Method<&Agent::OnInitFinish>("OnInitFinish")
        .Method<&Agent::ShowDamage>("ShowDamage")
        .Method<&Agent::SetMovePath>("SetMovePath")
        .Method<Takes<const Vector3&>(&Agent::IsCanGoToTarget)>("IsCanGoToTarget")
        .Method<&Agent::MoveFinish>("MoveFinish")
        .Method<&Agent::SetMoveSpeed>("SetMoveSpeed")
        .Method<&Agent::UpdateActor>("UpdateActor")
        .Method<&Agent::OnUpDateNumenHpColor>("OnUpDateNumenHpColor")
        .Method<&Agent::UpdataProp>("UpdataProp")
        .Method<&Agent::OnSetChangeModelID>("OnSetChangeModelID")
        .Method<&Agent::DelAllBuffEffect>("DelAllBuffEffect")
        .Method<&Agent::SetShadowState>("SetShadowState")
        .Method<&Agent::DestroyBrObj>("DestroyBrObj")
        .Method<&Agent::OnDieEnd>("OnDieEnd")
        .Method<&Agent::OnSetObjectSelectEffect>("OnSetObjectSelectEffect")
        .Method<&Agent::OnHideSelectEffect>("OnHideSelectEffect")
        .Method<&Agent::OnPlayBoxEffect>("OnPlayBoxEffect")
        .Method<&Agent::OnSetOpenOrCloseState>("OnSetOpenOrCloseState")
        .Method<&Agent::OnAnimationComplete>("OnAnimationComplete")
        .Method<&Agent::OnPlayDoorHandleState>("OnPlayDoorHandleState")
        .Method<&Agent::SetOutLineState>("SetOutLineState")
        .Method<&Agent::SetCurrentPosition>("SetCurrentPosition")
        .Method<&Agent::UpdateRotation>("UpdateRotation")
        .Method<&Agent::GetMovePath>("GetMovePath")
        .Method<&Agent::SetStartMove>("SetStartMove")
        .Method<&Agent::OnAddAnimEffect>("OnAddAnimEffect")
        .Method<&Agent::OnAddAirBulletEffect>("OnAddAirBulletEffect")
        .Method<&Agent::SetBuffEffect>("SetBuffEffect")
        .Method<&Agent::PlayBoxOpenEffect>("PlayBoxOpenEffect")
        .Method<&Agent::GetRotationTime>("GetRotationTime")
        .Method<&Agent::ObjectPlayEffectByID>("ObjectPlayEffectByID")
        .Method<&Agent::OnPlayDoorAnimation>("OnPlayDoorAnimation")
        .Method<&Agent::OnBronCompleteCallBack>("OnBronCompleteCallBack")
        .Method<&Agent::OnBronAnimationStar>("OnBronAnimationStar")
        .Method<&Agent::NPCSay>("NPCSay")
        .Method<&Agent::InitCampIcon>("InitCampIcon")
        .Method<&Agent::OnAnimationEvent>("OnAnimationEvent")
        .Method<&Agent::OnAnimationEnter>("OnAnimationEnter")
        .Method<&Agent::OnAnimationExit>("OnAnimationExit")
        .Method<Takes<const Vector3&, Vector3&>(&Agent::IsCanGoToTarget)>("IsCanGoToTarget")
        .Method<&Agent::UpdateBossHud>("UpdateBossHud")
        .Method<&Agent::IsPlayerSummon>("IsPlayerSummon")
        .Method<&Agent::IsSummon>("IsSummon")
        .Method<Takes<const Vector3&>(&Agent::GetAgentPos)>("GetAgentPos")
        .Method<Takes<const Vector3&, bool>(&Agent::GetAgentPos)>("GetAgentPos");
}

static void ExposePlayersAndMonsters() {
    Describe<AgentPlayer>("AgentPlayer")
        .Base<Agent>()
        .ReadOnly<&AgentPlayer::RoleAttribute>("RoleAttribute")
        .ReadOnly<&AgentPlayer::AgentPlayerEvent>("AgentPlayerEvent")
        .Transient<&AgentPlayer::m_IsTriggerDoor>("m_IsTriggerDoor")
        .Transient<&AgentPlayer::TargetSceneId>("TargetSceneId")
        .Transient<&AgentPlayer::MainCameraController>("MainCameraController")
        .Transient<&AgentPlayer::TouchInput>("TouchInput")
        .Transient<&AgentPlayer::m_IsTriggerBossAnim>("m_IsTriggerBossAnim")
        .Transient<&AgentPlayer::m_IsSendWingFly>("m_IsSendWingFly")
        .Transient<&AgentPlayer::UpdateSkillTouchMoveDirection>("UpdateSkillTouchMoveDirection")
        .Transient<&AgentPlayer::UseAttack>("UseAttack")
        .Method<&AgentPlayer::Initialize>("Initialize")
        .Method<&AgentPlayer::InitPlayerData>("InitPlayerData")
        .Method<&AgentPlayer::InitUserInfo>("InitUserInfo")
        .Method<&AgentPlayer::InitMainCamera>("InitMainCamera")
        .Method<&AgentPlayer::SetCameraController>("SetCameraController")
        .Method<&AgentPlayer::AddSimpleShadow>("AddSimpleShadow")
        .Method<&AgentPlayer::InitOtherPalyerNameColor>("InitOtherPalyerNameColor")
        .Method<&AgentPlayer::InitHpShowState>("InitHpShowState")
        .Method<&AgentPlayer::InitGuildInfo>("InitGuildInfo")
        .Method<&AgentPlayer::InitTitleIcon>("InitTitleIcon")
        .Method<&AgentPlayer::InitGuildWarTeamId>("InitGuildWarTeamId")
        .Method<&AgentPlayer::InitGuildWarWeaponSp>("InitGuildWarWeaponSp")
        .Method<&AgentPlayer::InitBorderWarLetterSp>("InitBorderWarLetterSp")
        .Method<&AgentPlayer::InitVipLv>("InitVipLv")
        .Method<&AgentPlayer::InitPKInfo>("InitPKInfo")
        .Method<&AgentPlayer::ResetSeekTarget>("ResetSeekTarget")
        .Method<&AgentPlayer::SetMovePathwithNoTarget>("SetMovePathwithNoTarget")
        .Method<&AgentPlayer::DelEffectBySeekTarget>("DelEffectBySeekTarget")
        .Method<&AgentPlayer::DelCamionFollow>("DelCamionFollow")
        .Method<&AgentPlayer::UseSkill>("UseSkill")
        .Method<&AgentPlayer::IsAttackByMp>("IsAttackByMp")
        .Method<&AgentPlayer::SetFlyPosition>("SetFlyPosition")
        .Method<&AgentPlayer::SetFallPosition>("SetFallPosition")
        .Method<&AgentPlayer::CreateWingFlyEffect>("CreateWingFlyEffect")
        .Method<&AgentPlayer::GetPets>("GetPets")
        .Method<&AgentPlayer::IsCurPlayerByGlobalID>("IsCurPlayerByGlobalID")
        .Method<[](AgentPlayer& player, const engine::Ref<engine::SceneObject>& target, bool riding) {
            player.StartRoutine(player.InitMainCameraFoucus(target, riding));
        }>("InitMainCameraFoucus")
        .Method<&AgentPlayer::UpdateActor>("UpdateActor")
        .Method<&AgentPlayer::SetSeekTarget>("SetSeekTarget")
        .Method<&AgentPlayer::UseIsCommonAttack>("UseIsCommonAttack")
        .Method<&AgentPlayer::UpdateSkillLv>("UpdateSkillLv");
    Describe<AgentMonster>("AgentMonster")
        .Hidden()
        .Base<Agent>()
        .ReadOnly<&AgentMonster::MonsterAttribute>("MonsterAttribute")
        .Transient<&AgentMonster::m_triggerCapturePetComp>("TriggerCapturePetComp")
        .Transient<&AgentMonster::IsBigger>("IsBigger")
        .Method<&AgentMonster::InitHUDInfo>("InitHUDInfo")
        .Method<&AgentMonster::InitMonsterNameColor>("InitMonsterNameColor")
        .Method<&AgentMonster::InitFightState>("InitFightState")
        .Method<&AgentMonster::GetMasterAgent>("GetMasterAgent")
        .Method<&AgentMonster::GetSummonPos>("GetSummonPos")
        .Method<&AgentMonster::InitMissionInfo>("InitMissionInfo")
        .Method<&AgentMonster::SetMissionStateModel>("SetMissionStateModel")
        .Method<&AgentMonster::SetMissionIconState>("SetMissionIconState")
        .Method<&AgentMonster::InitExclamation>("InitExclamation")
        .Method<&AgentMonster::CreateExclamation>("CreateExclamation")
        .Method<&AgentMonster::DealExclamation>("DealExclamation")
        .Method<&AgentMonster::AddDoorButtonEffect>("AddDoorButtonEffect")
        .Method<&AgentMonster::OnClearEffect>("OnClearEffect")
        .Method<&AgentMonster::OnUpdateTriggerState>("OnUpdateTriggerState")
        .Method<&AgentMonster::PetCaptureInfoInit>("PetCaptureInfoInit")
        .Method<&AgentMonster::DisablePetCaptureTrigger>("DisablePetCaptureTrigger");
    Describe<Agent::AnimEffectNode>("Agent.AnimEffectNode")
        .Hidden()
        .Field<&Agent::AnimEffectNode::AnimName>("AnimName")
        .Field<&Agent::AnimEffectNode::BuffId>("BuffId")
        .Field<&Agent::AnimEffectNode::IKeyIndex>("IKeyIndex")
        .Field<&Agent::AnimEffectNode::DeleteObject>("DeleteObject")
        .Field<&Agent::AnimEffectNode::UpdateParent>("UpdateParent");
    Describe<AgentPlayerEvent>("AgentPlayerEvent")
        .Hidden()
        .Field<&AgentPlayerEvent::GatherTime>("GatherTime")
        .Field<&AgentPlayerEvent::GatherCollectionID>("GatherCollectionID")
        .Transient<&AgentPlayerEvent::EventMoveOrStop>("EventMoveOrStop")
        .Transient<&AgentPlayerEvent::EventSkillStartCooldown>("EventSkillStartCooldown")
        .Transient<&AgentPlayerEvent::EventGather>("EventGather")
        .Transient<&AgentPlayerEvent::EventTouch>("EventTouch")
        .Transient<&AgentPlayerEvent::EventSeek>("EventSeek")
        .Method<&AgentPlayerEvent::IsLoseTarget>("IsLoseTarget")
        .Method<&AgentPlayerEvent::SetLoseTarget>("SetLoseTarget")
        .Method<&AgentPlayerEvent::SendCollectMsgToServer>("SendCollectMsgToServer")
        .Method<&AgentPlayerEvent::Release>("Release")
        .Method<&AgentPlayerEvent::GetDistance>("GetDistance")
        .Method<&AgentPlayerEvent::OnSkillStartCooldown>("OnSkillStartCooldown")
        .Method<&AgentPlayerEvent::OnMoveOrStop>("OnMoveOrStop")
        .Method<&AgentPlayerEvent::OnGather>("OnGather")
        .Method<&AgentPlayerEvent::OnTouch>("OnTouch")
        .Method<&AgentPlayerEvent::OnSeek>("OnSeek")
        .Method<&AgentPlayerEvent::GetMovePath>("GetMovePath");
    Describe<TargetManager>("TargetManager")
        .Hidden()
        .Property<&TargetManager::DesiredTarget, &TargetManager::SetTarget>("DesiredTarget")
        .Property<&TargetManager::CurrentRoleAttribute>("CurrentRoleAttribute")
        .Method<&TargetManager::SetTarget>("SetTarget")
        .Method<&TargetManager::GetMainPlayerEnemy>("GetMainPlayerEnemy")
        .Method<&TargetManager::UpdateTarget>("UpdateTarget")
        .Method<&TargetManager::SetFightState>("SetFightState");
}

static void ExposeDrops() {
    Describe<CDropManager>("CDropManager")
        .Hidden()
        .Base<engine::Component>()
        .ReadOnly<&CDropManager::AutomaticPicking>("AutomaticPicking")
        .ReadOnly<&CDropManager::AutomaticPickupTime>("AutomaticPickupTime")
        .ReadOnly<&CDropManager::EffectDuration>("EffectDuration")
        .ReadOnly<&CDropManager::DropItemEffects>("DropItemEffects")
        .Method<&CDropManager::AddDropItem>("AddDropItem")
        .Method<&CDropManager::RemoveDropItem>("RemoveDropItem")
        .Method<&CDropManager::RefreshDropItems>("RefreshDropItems")
        .Method<&CDropManager::Clear>("Clear")
        .Method<&CDropManager::UpdatePickup>("UpdatePickup")
        .Method<&CDropManager::GetPickUpItems>("GetPickUpItems")
        .Method<&CDropManager::IsPick>("IsPick")
        .Method<&CDropManager::IsNoPick>("IsNoPick");
    Describe<SDropPackData>("SDropPackData")
        .Hidden()
        .Constructor<>()
        .Field<&SDropPackData::IDDrop>("IDDrop")
        .Field<&SDropPackData::ItemNum>("ItemNum")
        .Field<&SDropPackData::ItemID1>("ItemID1")
        .Field<&SDropPackData::DropRate1>("DropRate1")
        .Field<&SDropPackData::ItemID2>("ItemID2")
        .Field<&SDropPackData::DropRate2>("DropRate2")
        .Field<&SDropPackData::ItemID3>("ItemID3")
        .Field<&SDropPackData::DropRate3>("DropRate3")
        .Field<&SDropPackData::ItemID4>("ItemID4")
        .Field<&SDropPackData::DropRate4>("DropRate4")
        .Field<&SDropPackData::ItemID5>("ItemID5")
        .Field<&SDropPackData::DropRate5>("DropRate5")
        .Field<&SDropPackData::ItemID6>("ItemID6")
        .Field<&SDropPackData::DropRate6>("DropRate6")
        .Field<&SDropPackData::ItemID7>("ItemID7")
        .Field<&SDropPackData::DropRate7>("DropRate7")
        .Field<&SDropPackData::ItemID8>("ItemID8")
        .Field<&SDropPackData::DropRate8>("DropRate8")
        .Field<&SDropPackData::ItemID9>("ItemID9")
        .Field<&SDropPackData::DropRate9>("DropRate9")
        .Field<&SDropPackData::ItemID10>("ItemID10")
        .Field<&SDropPackData::DropRate10>("DropRate10")
        .Field<&SDropPackData::ItemID11>("ItemID11")
        .Field<&SDropPackData::DropRate11>("DropRate11")
        .Field<&SDropPackData::ItemID12>("ItemID12")
        .Field<&SDropPackData::DropRate12>("DropRate12")
        .Field<&SDropPackData::ItemID13>("ItemID13")
        .Field<&SDropPackData::DropRate13>("DropRate13")
        .Field<&SDropPackData::ItemID14>("ItemID14")
        .Field<&SDropPackData::DropRate14>("DropRate14")
        .Field<&SDropPackData::ItemID15>("ItemID15")
        .Field<&SDropPackData::DropRate15>("DropRate15")
        .Field<&SDropPackData::ItemID16>("ItemID16")
        .Field<&SDropPackData::DropRate16>("DropRate16");
    Describe<CFallItem>("CFallItem")
        .Hidden()
        .Base<CDynamicObject>()
        .Property<[](CFallItem& drop) { return engine::Ref(&drop.Placement()); }>("Transform")
        .ReadOnly<&CFallItem::HUD>("HUD")
        .Property<&CFallItem::ItemAttribute, &CFallItem::SetItemAttribute>("ItemAttribute")
        .Property<&CFallItem::Position, &CFallItem::SetPosition>("Position")
        .Property<&CFallItem::Rotation, &CFallItem::SetRotation>("Rotation")
        .Property<&CFallItem::LocalScale, &CFallItem::SetLocalScale>("LocalScale")
        .Method<&CFallItem::SetAgentAttribute>("SetAgentAttribute")
        .Method<&CFallItem::AddDoorButtonEffect>("AddDoorButtonEffect")
        .Method<&CFallItem::OnRelease>("OnRelease")
        .Method<&CFallItem::PickItem>("PickItem")
        .Method<&CFallItem::PopUpTips>("PopUpTips");
}

void ExposeActors() {
    engine::DescribeEnum<CampRelationType>("CampRelationType");
    ExposeDynamicObject();
    ExposeAgent();
    ExposePlayersAndMonsters();
    ExposeDrops();
}
