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
        .Transient<&CDynamicObject::ExcelId, &CDynamicObject::BrType, &CDynamicObject::AnimExtensionFile,
                   &CDynamicObject::LoadFinish>()
        .Methods<&CDynamicObject::IsMonster, &CDynamicObject::IsNumen, &CDynamicObject::IsCt_CAMION,
                 &CDynamicObject::IsPlayer, &CDynamicObject::IsNpc, &CDynamicObject::IsItemBox, &CDynamicObject::IsDoor,
                 &CDynamicObject::IsItem, &CDynamicObject::IsBuild, &CDynamicObject::IsAgentObj,
                 &CDynamicObject::IsAttackState, &CDynamicObject::ClearAnimationEvent,
                 &CDynamicObject::SetAnimationStartPlayTime, &CDynamicObject::GetAgentPos,
                 &CDynamicObject::ReleaseResource, &CDynamicObject::DestroyBrObj>();
}

// The value of a property that actors do not have.
static engine::Value Nothing(Agent& /*agent*/) {
    return {};
}

static std::shared_ptr<GoapGoal> CurrentGoapGoal(Agent& agent) {
    return agent.GoapManager ? agent.GoapManager->CurrentGoal : nullptr;
}

static LuaScriptMgr& ScriptHost(Agent& /*agent*/) {
    return LuaScriptMgr::Instance();
}

// A method that does nothing when scripts call it on an actor without attributes, and so without managers. The template
// of a character brings such an actor, also for panels.
template <auto M, class Type = decltype(M)>
struct OfBoundActor;
template <auto M, class R, class Actor, class... A>
struct OfBoundActor<M, R (Actor::*)(A...)> {
    static R Call(Actor& actor, A... arguments) {
        return actor.WorldState ? (actor.*M)(std::forward<A>(arguments)...) : R();
    }
};
template <auto M, class R, class Actor, class... A>
struct OfBoundActor<M, R (Actor::*)(A...) const> : OfBoundActor<M, R (Actor::*)(A...)> {};

template <class Actor, auto... M>
static void ExposeMethodsOfBound() {
    (Describe<Actor>().template Method<&OfBoundActor<M>::Call>(engine::NameOf<M>()), ...);
}

static void ExposeAgent() {
    Describe<Agent>("Agent")
        .Base<CDynamicObject>()
        .ReadOnly<&Agent::AttributeEffect, &Agent::WorldState, &Agent::GoapManager, &Agent::AnimManager,
                  &Agent::AnimFsm, &Agent::SkillMng, &Agent::TargetMng, &Agent::AttackManager, &Agent::AgentOrderMng,
                  &Agent::AgentActionManager, &Agent::GetModelManager, &Agent::CharacterController, &Agent::HUD,
                  &Agent::SafeAreaManager, &Agent::BoundHeight, &Agent::BoundWidth, &Agent::BoundLength,
                  &Agent::SoftRadiusSq>()
        .Part<&Agent::RideMountManager, &Agent::SceneMng, &Agent::PoolMng, &Agent::AgentMn>()
        .Transient<&Agent::WingFlyEffectKeys, &Agent::Transform, &Agent::NavMeshAgent, &Agent::PlayerChangerEquip,
                   &Agent::m_ShadowSimple, &Agent::ChatBladderSay, &Agent::PlayerWingOpen, &Agent::PlayerWingClose,
                   &Agent::PlayerWing, &Agent::PlayerRide, &Agent::PanelMng, &Agent::MainCamera, &Agent::IsMove,
                   &Agent::SeekPaths, &Agent::TargetPos, &Agent::LeaderPosition, &Agent::AgentMoveTarget,
                   &Agent::AutoMovePath, &Agent::CameraBackToPlayerUpdate, &Agent::UpdateNPCDirection,
                   &Agent::UpdateRatotion, &Agent::IsSeek, &Agent::SelfMainPlayer, &Agent::AttackHitEffect,
                   &Agent::IsPlayDoorAnimation, &Agent::m_currentDoorState, &Agent::m_currentDoorHandlerState,
                   &Agent::m_FastRunBirthEffectKey, &Agent::m_FastRunFoot_lEffectKey, &Agent::m_FastRunHand_lEffectKey,
                   &Agent::m_FastRunHand_REffectKey, &Agent::m_ListTargetVisible, &Agent::m_CModelResInfo,
                   &Agent::m_SelfGameObject, &Agent::ServerToState, &Agent::PlayerWingOpenModelID,
                   &Agent::PlayerWingCloseModelID>()
        .Property<[](Agent& agent) { return agent.BoxEffect.Key; },
                  [](Agent& agent, uint32_t key) { agent.BoxEffect.Key = key; }>("m_BoxHand_EffectKey")
        .Property<[](Agent& agent) { return engine::Ref<engine::SceneObject>(&agent.Host()); }>("GameObject")
        .Property<&Nothing>("WingState")
        .Property<&CurrentGoapGoal>()
        .Property<[](const Agent&) { return Ioo::MainPlayer(); }>("m_currentPlayer")
        // There is a script host, whatever a script sets.
        .Property<&ScriptHost, [](Agent&, const engine::Value&) {}>("LuaScriptMng")
        .Properties<&Agent::BaseAttribute, &Agent::CurrentAnimState, &Agent::Forward, &Agent::Right, &Agent::Up,
                    &Agent::IsAlive, &Agent::IsAttack, &Agent::MoveableObject, &Agent::RotatableObject,
                    &Agent::Invulnerable, &Agent::CurrentCameraManager>()
        .Property<&Agent::Position, &Agent::SetPosition>()
        .Property<&Agent::Rotation, &Agent::SetRotation>()
        .Methods<&Agent::SetAgentAttribute, &Agent::OnAwake, &Agent::IsHitEffect, &Agent::SetEquipEffect,
                 &Agent::InitializeWing, &Agent::IsTeamFriend, &Agent::OnSetPlayerNavMesh, &Agent::OnSetMonsterLayer,
                 &Agent::OnSetPlayerNavType, &Agent::ShowDamage, Takes<const Vector3&>(&Agent::IsCanGoToTarget),
                 &Agent::SetMoveSpeed, &Agent::OnUpDateNumenHpColor, &Agent::DelAllBuffEffect, &Agent::SetShadowState,
                 &Agent::OnSetObjectSelectEffect, &Agent::OnHideSelectEffect, &Agent::OnPlayBoxEffect,
                 &Agent::OnSetOpenOrCloseState, &Agent::OnAnimationComplete, &Agent::SetOutLineState,
                 &Agent::SetCurrentPosition, &Agent::UpdateRotation, &Agent::GetMovePath, &Agent::SetStartMove,
                 &Agent::OnAddAnimEffect, &Agent::OnAddAirBulletEffect, &Agent::PlayBoxOpenEffect,
                 &Agent::GetRotationTime, &Agent::ObjectPlayEffectByID, &Agent::OnBronCompleteCallBack,
                 &Agent::OnBronAnimationStar, &Agent::NPCSay, &Agent::InitCampIcon, &Agent::OnAnimationEvent,
                 &Agent::OnAnimationEnter, &Agent::OnAnimationExit,
                 Takes<const Vector3&, Vector3&>(&Agent::IsCanGoToTarget), &Agent::UpdateBossHud,
                 &Agent::IsPlayerSummon, &Agent::IsSummon, Takes<const Vector3&>(&Agent::GetAgentPos),
                 Takes<const Vector3&, bool>(&Agent::GetAgentPos)>();
    ExposeMethodsOfBound<Agent, &Agent::WingFlight, &Agent::WingFall, &Agent::OnInitFinish, &Agent::SetMovePath,
                         &Agent::MoveFinish, &Agent::UpdateActor, &Agent::UpdataProp, &Agent::OnSetChangeModelID,
                         &Agent::ReleaseResource, &Agent::DestroyBrObj, &Agent::OnDieEnd, &Agent::SetBuffEffect,
                         &Agent::OnPlayDoorHandleState, &Agent::OnPlayDoorAnimation>();
}

static void ExposePlayersAndMonsters() {
    using Player = AgentPlayer;
    Describe<Player>("AgentPlayer")
        .Base<Agent>()
        .ReadOnly<&Player::RoleAttribute, &Player::AgentPlayerEvent>()
        .Transient<&Player::m_IsTriggerDoor, &Player::TargetSceneId, &Player::MainCameraController, &Player::TouchInput,
                   &Player::m_IsTriggerBossAnim, &Player::m_IsSendWingFly, &Player::UpdateSkillTouchMoveDirection,
                   &Player::UseAttack>()
        .Methods<&Player::Initialize, &Player::InitPlayerData, &Player::InitUserInfo, &Player::InitMainCamera,
                 &Player::SetCameraController, &Player::AddSimpleShadow, &Player::InitOtherPalyerNameColor,
                 &Player::InitHpShowState, &Player::InitGuildInfo, &Player::InitTitleIcon, &Player::InitGuildWarTeamId,
                 &Player::InitGuildWarWeaponSp, &Player::InitBorderWarLetterSp, &Player::InitVipLv, &Player::InitPKInfo,
                 &Player::ResetSeekTarget, &Player::SetMovePathwithNoTarget, &Player::DelEffectBySeekTarget,
                 &Player::DelCamionFollow, &Player::CreateWingFlyEffect, &Player::GetPets,
                 &Player::IsCurPlayerByGlobalID, &Player::SetSeekTarget>()
        .Method<[](Player& player, const engine::Ref<engine::SceneObject>& target, bool riding) {
            player.StartRoutine(player.InitMainCameraFoucus(target, riding));
        }>("InitMainCameraFoucus");
    ExposeMethodsOfBound<Player, &Player::UseSkill, &Player::IsAttackByMp, &Player::SetFlyPosition,
                         &Player::SetFallPosition, &Player::UseIsCommonAttack, &Player::UpdateSkillLv>();
    Describe<AgentMonster>("AgentMonster")
        .Hidden()
        .Base<Agent>()
        .ReadOnly<&AgentMonster::MonsterAttribute>()
        .Transient<&AgentMonster::m_triggerCapturePetComp>("TriggerCapturePetComp")
        .Transient<&AgentMonster::IsBigger>()
        .Methods<&AgentMonster::InitHUDInfo, &AgentMonster::InitMonsterNameColor, &AgentMonster::InitFightState,
                 &AgentMonster::GetMasterAgent, &AgentMonster::GetSummonPos, &AgentMonster::InitMissionInfo,
                 &AgentMonster::SetMissionStateModel, &AgentMonster::SetMissionIconState,
                 &AgentMonster::InitExclamation, &AgentMonster::CreateExclamation, &AgentMonster::DealExclamation,
                 &AgentMonster::AddDoorButtonEffect, &AgentMonster::OnClearEffect, &AgentMonster::OnUpdateTriggerState,
                 &AgentMonster::PetCaptureInfoInit, &AgentMonster::DisablePetCaptureTrigger>();
    Describe<Agent::AnimEffectNode>("Agent.AnimEffectNode")
        .Hidden()
        .Fields<&Agent::AnimEffectNode::AnimName, &Agent::AnimEffectNode::BuffId, &Agent::AnimEffectNode::IKeyIndex,
                &Agent::AnimEffectNode::DeleteObject, &Agent::AnimEffectNode::UpdateParent>();
    Describe<AgentPlayerEvent>("AgentPlayerEvent")
        .Hidden()
        .Fields<&AgentPlayerEvent::GatherTime, &AgentPlayerEvent::GatherCollectionID>()
        .Transient<&AgentPlayerEvent::EventMoveOrStop, &AgentPlayerEvent::EventSkillStartCooldown,
                   &AgentPlayerEvent::EventGather, &AgentPlayerEvent::EventTouch, &AgentPlayerEvent::EventSeek>()
        .Methods<&AgentPlayerEvent::IsLoseTarget, &AgentPlayerEvent::SetLoseTarget,
                 &AgentPlayerEvent::SendCollectMsgToServer, &AgentPlayerEvent::Release, &AgentPlayerEvent::GetDistance,
                 &AgentPlayerEvent::OnSkillStartCooldown, &AgentPlayerEvent::OnMoveOrStop, &AgentPlayerEvent::OnGather,
                 &AgentPlayerEvent::OnTouch, &AgentPlayerEvent::OnSeek, &AgentPlayerEvent::GetMovePath>();
    Describe<TargetManager>("TargetManager")
        .Hidden()
        .Property<&TargetManager::DesiredTarget, &TargetManager::SetTarget>()
        .Property<&TargetManager::CurrentRoleAttribute>()
        .Methods<&TargetManager::SetTarget, &TargetManager::GetMainPlayerEnemy, &TargetManager::UpdateTarget,
                 &TargetManager::SetFightState>();
}

static void ExposeDrops() {
    Describe<CDropManager>("CDropManager")
        .Hidden()
        .Base<engine::Component>()
        .ReadOnly<&CDropManager::AutomaticPicking, &CDropManager::AutomaticPickupTime, &CDropManager::EffectDuration,
                  &CDropManager::DropItemEffects>()
        .Methods<&CDropManager::AddDropItem, &CDropManager::RemoveDropItem, &CDropManager::RefreshDropItems,
                 &CDropManager::Clear, &CDropManager::UpdatePickup, &CDropManager::GetPickUpItems,
                 &CDropManager::IsPick, &CDropManager::IsNoPick>();
    using Pack = SDropPackData;
    Describe<Pack>("SDropPackData")
        .Hidden()
        .Constructor<>()
        .Fields<&Pack::IDDrop, &Pack::ItemNum, &Pack::ItemID1, &Pack::DropRate1, &Pack::ItemID2, &Pack::DropRate2,
                &Pack::ItemID3, &Pack::DropRate3, &Pack::ItemID4, &Pack::DropRate4, &Pack::ItemID5, &Pack::DropRate5,
                &Pack::ItemID6, &Pack::DropRate6, &Pack::ItemID7, &Pack::DropRate7, &Pack::ItemID8, &Pack::DropRate8,
                &Pack::ItemID9, &Pack::DropRate9, &Pack::ItemID10, &Pack::DropRate10, &Pack::ItemID11,
                &Pack::DropRate11, &Pack::ItemID12, &Pack::DropRate12, &Pack::ItemID13, &Pack::DropRate13,
                &Pack::ItemID14, &Pack::DropRate14, &Pack::ItemID15, &Pack::DropRate15, &Pack::ItemID16,
                &Pack::DropRate16>();
    Describe<CFallItem>("CFallItem")
        .Hidden()
        .Base<CDynamicObject>()
        .Property<[](CFallItem& drop) { return engine::Ref(&drop.Placement()); }>("Transform")
        .ReadOnly<&CFallItem::HUD>()
        .Property<&CFallItem::ItemAttribute, &CFallItem::SetItemAttribute>()
        .Property<&CFallItem::LiftTime, &CFallItem::SetLiftTime>()
        .Property<&CFallItem::Position, &CFallItem::SetPosition>()
        .Property<&CFallItem::Rotation, &CFallItem::SetRotation>()
        .Property<&CFallItem::LocalScale, &CFallItem::SetLocalScale>()
        .Methods<&CFallItem::SetAgentAttribute, &CFallItem::AddDoorButtonEffect, &CFallItem::OnRelease,
                 &CFallItem::PickItem, &CFallItem::PopUpTips>();
}

void ExposeActors() {
    engine::DescribeEnum<CampRelationType>("CampRelationType");
    ExposeDynamicObject();
    ExposeAgent();
    ExposePlayersAndMonsters();
    ExposeDrops();
}
