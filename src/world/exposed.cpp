/*
 * Describes the classes and enums of the world to the scripts, so that these can use the listed
 * members. ExposeWorld runs one function after another; each calls Describe for its types and
 * chains on what scripts may reach. Members are passed as pointers in template arguments, and
 * their script names come from the pointers unless a string is given. What the scene manager keeps
 * in its Objects goes through the OfObjects adapters, which present it as the manager's own. The
 * code keeps no state of its own.
 */
#include "exposed.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/camp_type.h"
#include "actors/drop_manager.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/point_fly_manager.h"
#include "combat/damage/damage_data_info.h"
#include "combat/skills/skill.h"
#include "effects/effect_manager.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "effects/shake_manager.h"
#include "engine/cameras/camera.h"
#include "engine/members/describe.h"
#include "features/activity_manager.h"
#include "features/auction_manager.h"
#include "features/danger_scene_boss_manager.h"
#include "features/dungeon_manager.h"
#include "features/fashion_manager.h"
#include "features/guild_manager.h"
#include "features/individuation_manager.h"
#include "features/items/bag_manager.h"
#include "features/items/use_medicine_manager.h"
#include "features/life_skill_manager.h"
#include "features/mail_manager.h"
#include "features/player_setting_manager.h"
#include "features/reward_manager.h"
#include "features/team_manager.h"
#include "models/look/equip_effect_manager.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "net/broadcast_msg_manager.h"
#include "net/byte_buffer.h"
#include "net/candgs_msg.h"
#include "scene/cameras/move_camera_manager.h"
#include "scene/map_manager.h"
#include "sdk/local_notification_manager.h"
#include "shell/debug/gm_manager.h"
#include "story/films/movie_plot_manager.h"
#include "story/films/plot_model_manager.h"
#include "story/films/sequence_manager.h"
#include "story/missions/mission_manager.h"
#include "story/new_player_guide_manager.h"
#include "story/npc_chat_info.h"
#include "tables/records/dungeon_info.h"
#include "tables/records/effect_info.h"
#include "tables/records/equip_info.h"
#include "tables/records/map_info.h"
#include "tables/records/map_npc.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/pet_main.h"
#include "tables/records/role_cultivate_info.h"
#include "tables/records/role_date_info.h"
#include "tables/records/scene_camera.h"
#include "tables/records/shapeshifting_info.h"
#include "tables/records/table_define.h"
#include "ui/hud/ui_buff_manager.h"
#include "ui/load_prompt_manager.h"
#include "ui/panel_manager.h"
#include "update/on_demand/web_bundle_prompt_manager.h"
#include "world/agent_manager.h"
#include "world/creation/dynamic_object_manage.h"
#include "world/creation/load_order_manager.h"
#include "world/creation/new_spawn_pool.h"
#include "world/creation/pool_manage.h"
#include "world/creation/scene_resource_load.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/plane_manager.h"
#include "world/player_enter_game_info.h"
#include "world/player_revive_manager.h"
#include "world/role_attribute.h"
#include "world/safe_zone_manager.h"
#include "world/scene_manager.h"
#include "world/trigger_door_button.h"
#include "world/trigger_pet_capture.h"

using engine::Describe;
using engine::Takes;
using Buffer = const std::shared_ptr<ByteBuffer>&;

// The string is the name for scripts and does not depend on the C++ name, so an enum can be
// renamed without touching scripts as long as the string stays. The same holds for the class names
// that are given to Describe below.
static void ExposeKinds() {
    engine::DescribeEnum<BrObjType>("BrObjType");
    engine::DescribeEnum<MonsterSecondType>("MonsterSecondType");
    engine::DescribeEnum<EquipType>("EquipType");
    engine::DescribeEnum<CampType>("CampType");
    engine::DescribeEnum<EMapType>("EMapType");
    engine::DescribeEnum<SkillIndexPlayer>("SkillIndexPlayer");
}

// Describes the chain of bases from the bottom up: BaseInitData, then BaseAttribute, on which
// RoleAttribute and MonsterAttribute build in the functions that follow.
static void ExposeBaseAttribute() {
    using Init = BaseInitData;
    // A field that is added to the class stays unknown to scripts until it is listed, and one that
    // is renamed in C++ changes its name for scripts too, as no strings are given for the fields.
    // BrObjType in this list is the field; the enum of the same name is described in ExposeKinds.
    Describe<Init>("BaseInitData")
        .Constructor<>()
        .Fields<&Init::GoapGoToDelay, &Init::GoapAttackTargetDelay, &Init::GoapLookAtTargetDelay,
                &Init::GoapFollowDelay, &Init::GoapFlyPrepare, &Init::GoapMoveRelevancy, &Init::GoapFightToStand,
                &Init::GoapAttackMoveRelevancy, &Init::GoapAttackTargetAutoSkillRelevancy,
                &Init::GoapAttackTargetManualSkillRelevancy, &Init::GoapAttackEndRelevancy, &Init::GoapGotoRelevancy,
                &Init::GoapCollectRelevancy, &Init::GoapGiddyRelevancy, &Init::GoapReactToInjuryRelevancy,
                &Init::GoapAttackHitStraightRelevancy, &Init::GoapAttackHitRetreatRelevancy,
                &Init::GoapAttackHitFlightRelevancy, &Init::GoapAttackHitFlySkyRelevancy,
                &Init::GoapAttackReachTargetRelevancy, &Init::GoapFollowRelevancy, &Init::GoapAttackGrabMoveRelevancy,
                &Init::GoapReactToDeathRelevancy, &Init::GoapFlyRelevancy, &Init::GoapBornRelevancy, &Init::CRID,
                &Init::PlaneID, &Init::ExcelID, &Init::BrObjType, &Init::Name, &Init::MoveLayerMode>()
        .Method<&Init::IsFlyMove>();

    using Unit = BaseAttribute;
    // CultivateSubLv, GuildWarWeaponID and Impuls are listed twice, once under their own names and
    // once under a string with the prefix m_. Both names lead to the same field, so a script that
    // writes m_Impuls changes Impuls as well. IsChangeModelState is given without a setter, unlike
    // isInGame of the scene manager, which names one.
    Describe<Unit>("BaseAttribute")
        .Base<BaseInitData>()
        .Constructor<>()
        .Fields<&Unit::PlayerWingState, &Unit::PlayerWingFlyState, &Unit::Level, &Unit::FormerLevel,
                &Unit::LastLevelUpTime, &Unit::isUpgrade, &Unit::CultivateLv, &Unit::CultivateSubLv,
                &Unit::FormerCultivateLv, &Unit::CultivateStarsNum, &Unit::Experience, &Unit::Velocity, &Unit::Health,
                &Unit::MaxHealth, &Unit::MasterCRID, &Unit::BaseMaxHealth, &Unit::AddMaxHealth, &Unit::Mp, &Unit::MaxMp,
                &Unit::BaseMaxMp, &Unit::AddMaxMp, &Unit::Ap, &Unit::Map, &Unit::Dp, &Unit::Mdp, &Unit::Ac, &Unit::Dh,
                &Unit::Ah, &Unit::Ch, &Unit::Dc, &Unit::Sb, &Unit::Pt, &Unit::As, &Unit::Speed, &Unit::AcPercent,
                &Unit::DhPercent, &Unit::FeedBack, &Unit::ReduceDamage, &Unit::AddDamage, &Unit::AddDamageByPsn,
                &Unit::TalentNumber, &Unit::FAhPercentBaseSum, &Unit::FDcpercentBaseSum, &Unit::IceHurt,
                &Unit::FireHurt, &Unit::ThunderHurt, &Unit::WindHurt, &Unit::LightHurt, &Unit::DarkHurt, &Unit::IceAnt,
                &Unit::FireAnt, &Unit::ThunderAnt, &Unit::WindAnt, &Unit::LightAnt, &Unit::DarkAnt, &Unit::XuanYunQD,
                &Unit::XuanYunKX, &Unit::JIANSUQD, &Unit::JIANSUKX, &Unit::DINGSHENQD, &Unit::DINGSHENKX,
                &Unit::CHENMOQD, &Unit::CHENMOKX, &Unit::ZHONGDUQD, &Unit::ZHONGDUKX, &Unit::ElementType,
                &Unit::MaxWalkSpeed, &Unit::MaxRunSpeed, &Unit::WalkState, &Unit::MaxRotationSpeed,
                &Unit::MaxSprintSpeed, &Unit::ReactOnHit, &Unit::VecTargetPos, &Unit::AutoMove, &Unit::MoveDir,
                &Unit::ModelResInfo, &Unit::SearchRange, &Unit::ChaseRange, &Unit::Camp, &Unit::GuildId,
                &Unit::GuildLevel, &Unit::GuildJob, &Unit::GuildKindredType, &Unit::BattlePower, &Unit::IsPlayer,
                &Unit::Invulnerable, &Unit::DesiredDirection, &Unit::DesiredPosition, &Unit::VecAutoPathTarget,
                &Unit::Direction, &Unit::MotionType, &Unit::DistanceToTarget, &Unit::DontUpdate, &Unit::UnBatable,
                &Unit::Attacker, &Unit::RunFastNum, &Unit::Impuls, &Unit::IdleTimer, &Unit::HudOffy,
                &Unit::TaskIconOffy, &Unit::ModelScale, &Unit::IsBirthAnimPlay, &Unit::AnimationName, &Unit::SecondType,
                &Unit::MachineDoorState, &Unit::MachineGatherAbility, &Unit::NuQiValue, &Unit::IsAutoFight,
                &Unit::ChangeID, &Unit::AttackState, &Unit::IsChangeModelBack, &Unit::IsClientCreate,
                &Unit::ChangeModelState, &Unit::NextChangeID, &Unit::ChangeModelAction, &Unit::PKType, &Unit::FightType,
                &Unit::JoinCampType, &Unit::IsCameraAnimation, &Unit::IsChangeModelIng, &Unit::BirthType,
                &Unit::IsOnRide, &Unit::MountID, &Unit::ManualSelect, &Unit::CapturePetOwnerID, &Unit::CapturePetID,
                &Unit::AttrTextIds, &Unit::GuildWarTeamID, &Unit::GuildWarWeaponID, &Unit::KillingValue, &Unit::VipLv,
                &Unit::PKRiskState, &Unit::BorderWarLetterState>()
        .Part<&Unit::Bit128StateHeader, &Unit::Bit1024StateHeader>()
        .Field<&Unit::CultivateSubLv>("m_CultivateSubLv")
        .Field<&Unit::GuildWarWeaponID>("m_GuildWarWeaponID")
        .Field<&Unit::Impuls>("m_Impuls")
        .Property<&Unit::IsChangeModelState>()
        .Methods<&Unit::AddSkillInfo, &Unit::ClearPlayBorn, &Unit::FightModelType, &Unit::GetAttackState,
                 &Unit::GetCurExp, &Unit::GetCurExpPercent, &Unit::GetFightModelType, &Unit::GetHPRatio,
                 &Unit::GetUnBatableState, &Unit::GetWalkState, &Unit::Initialize, &Unit::IsAutoMove, &Unit::IsFullHP,
                 &Unit::IsPKUnlock, &Unit::IsPlayBorn, &Unit::Update>();
}

static void ExposeRoleAttribute() {
    using Role = RoleAttribute;
    // Initialize is listed for BaseAttribute too; the pointer here resolves to the declaration
    // that is nearest to RoleAttribute. Skills and ChangeDateInfo are listed here and for
    // MonsterAttribute but not for BaseAttribute, so the description of the base alone does not
    // offer them.
    Describe<Role>("RoleAttribute")
        .Base<BaseAttribute>()
        .Constructor<>()
        .Fields<&Role::FashionFaceId, &Role::FashionHairId, &Role::FashionClothesId, &Role::FashionWingId,
                &Role::FashionWeaponId, &Role::GlobalDBID, &Role::ProID, &Role::HeadModelID, &Role::EquipHeadID,
                &Role::EquipHeadForceLevel, &Role::BodyModelID, &Role::EquipBodyID, &Role::EquipBodyForceLevel,
                &Role::WingModelID, &Role::EquipWingID, &Role::EquipWingForceLevel, &Role::WeaponModelID, &Role::HairID,
                &Role::FaceID, &Role::HairColor, &Role::ComplexionColor, &Role::EquipWeaponID,
                &Role::EquipWeaponForceLevel, &Role::BattleUnitLogic, &Role::Thew, &Role::ClearDungNum,
                &Role::FastRunNum, &Role::BuyThewNum, &Role::ChangeMode, &Role::ChangeSkill, &Role::TeamName,
                &Role::TeamID, &Role::IsGetGuildWelfare, &Role::IsFlying, &Role::FlyExlID, &Role::LineIndex,
                &Role::PointIndex, &Role::FlyTime_Lt, &Role::GmRightsLevel, &Role::TitleId, &Role::PlayReliveAction,
                &Role::N64Exploits, &Role::N64AllExploits, &Role::WeekExploit, &Role::WeekKillNum,
                &Role::HasGetMilitaryReward, &Role::IsGetMilitaryReward, &Role::HonourValue, &Role::CurHonourValue,
                &Role::CurSignUpActivityID, &Role::HuntMagicMoney, &Role::GodNessTear, &Role::N64PkChangeTime>()
        .Part<&Role::DicSkillIndex>()
        .Properties<&Role::MaxCultivate, &Role::CultivateID, &Role::PlayerName, &Role::Skills, &Role::ChangeSkills,
                    &Role::ChangeDateInfo, &Role::RoleDateInfo, &Role::RoleCultivateInfo, &Role::RoleAttributeInfo>()
        .Methods<&Role::Initialize, &Role::IsUseFlyItem, &Role::GetSpecialSkillIndex, &Role::RefreshFightValue,
                 &Role::SetPlayerResInfo, &Role::SetEquipEffect, &Role::UpdateEquipInfo,
                 &Role::IsInCommonSkillRectangleRange>();
}

static void ExposeMonsterAttribute() {
    Describe<SkillInfo>("SkillInfo").Hidden().Fields<&SkillInfo::m_ID, &SkillInfo::ESkillIndexPlayer>();
    // Hidden goes with the lack of a constructor: no type that has the mark in these functions
    // lists one, and of the types without the mark only CSceneManager lists none. RoleAttribute
    // can thus be created by scripts, while a MonsterAttribute has to come from elsewhere.
    Describe<MonsterAttribute>("MonsterAttribute")
        .Hidden()
        .Base<BaseAttribute>()
        .Fields<&MonsterAttribute::MapMosterID, &MonsterAttribute::MissionState, &MonsterAttribute::ModelId,
                &MonsterAttribute::NotHitNum, &MonsterAttribute::FightState, &MonsterAttribute::MonsterType,
                &MonsterAttribute::GatherNumber, &MonsterAttribute::GatherState, &MonsterAttribute::WszMasterName,
                &MonsterAttribute::ServerSendMonAtt, &MonsterAttribute::LifeTime, &MonsterAttribute::CreatTime,
                &MonsterAttribute::FormPos, &MonsterAttribute::CurAction>()
        .Properties<&MonsterAttribute::MonsterInfo, &MonsterAttribute::MapNpc, &MonsterAttribute::ChangeDateInfo,
                    &MonsterAttribute::Skills>();
}

// The spawner and the manager of the actors, which scripts get from the scene manager.
static void ExposeRegistries() {
    Describe<InitPropInfo>("InitPropInfo")
        .Hidden()
        .Fields<&InitPropInfo::sPropID, &InitPropInfo::buffer, &InitPropInfo::sPropSize>();
    using Agents = AgentManager;
    // Scripts cannot replace the two read-only player lists; the methods for adding and removing
    // players are offered instead. Tips2 and Instance go in as properties, so they are read as
    // values and not called.
    Describe<Agents>("AgentManager")
        .Hidden()
        .Part<&Agents::AgentPropBuffs>()
        .ReadOnly<&Agents::TeamAgentPlayers, &Agents::SociatyAgentPlayers>()
        .Properties<&Agents::Tips2, &Agents::Instance>()
        .Methods<&Agents::ClientReceiveUpDateObj, &Agents::Serialize, &Agents::SetPropData, &Agents::NUPL_GetPropSize,
                 &Agents::IsFixedPropSize, &Agents::IsEndNUPL, &Agents::RemovePropBuff, &Agents::AddAgent,
                 &Agents::RemoveAgent, &Agents::ClearAgent, &Agents::AgentCampChanged, &Agents::GetAgentPlayers,
                 &Agents::GetAgentPlayerByCrid, &Agents::AddTeamAgentPlayer, &Agents::RemoveTeamAgentPlayer,
                 &Agents::AddSociatyAgentPlayer, &Agents::RemoveSociatyAgentPlayer, &Agents::UpdateSetsameScreenPlayer,
                 &Agents::IsShowAgent, &Agents::SetAgentLayer, &Agents::SetAgentMonsterLayer,
                 &Agents::SetPlaneAgentLayer, &Agents::SetPlaneEffect, &Agents::IsFightOK, &Agents::SetGuildWarTeamId,
                 &Agents::SetGuildWarWeaponSp, &Agents::SetBorderWarLetterSp, &Agents::SetVipLv,
                 &Agents::SetMaterial>();
    // CreateBrObject is overloaded, and the bare address of an overloaded function does not say
    // which version is meant, so Takes picks each one by its parameter types. One takes a kind, a
    // number and shared attributes, the other an item's attributes alone. A change of either
    // parameter list has to be repeated here.
    Describe<CDynamicObjectManage>("CDynamicObjectManage")
        .Hidden()
        .ReadOnly<&CDynamicObjectManage::ObjectParent>()
        .Methods<&CDynamicObjectManage::GetBrObjTypeParent, &CDynamicObjectManage::GetRandomVector3,
                 Takes<BrObjType, int, const std::shared_ptr<BaseAttribute>&>(&CDynamicObjectManage::CreateBrObject),
                 Takes<const std::shared_ptr<ItemAttribute>&>(&CDynamicObjectManage::CreateBrObject)>();
}

// A member of the scene manager's `Objects` as the manager's own, which it is for scripts.
template <auto M, class Type = decltype(M)>
struct OfObjects;
// Chosen for data members. A pointer to a member function would match this form too, with a
// function type as Type, but the specialisations below fit more closely and are preferred. The
// primary template has no body, so a pointer into an unrelated class fails to compile.
template <auto M, class Type>
struct OfObjects<M, Type SceneObjects::*> {
    static const Type& Get(const CSceneManager& scene) { return scene.Objects.*M; }
    // Writing goes through the engine's helper for parts and not through a plain assignment here.
    // The function is instantiated only where it is used, so a member that is exposed with Get
    // alone need not be settable.
    static void Set(CSceneManager& scene, const Type& value) { engine::detail::Part<M>::Set(scene.Objects, value); }
};
template <auto M, class R, class... A>
struct OfObjects<M, R (SceneObjects::*)(A...)> {
    // The scene manager is the first parameter, which lets this static function stand in for a
    // method of that class. A holds the declared parameter types: DestroySceneObj with uint8_t and
    // int gives a Call that takes the scene, a uint8_t and an int. Forwarding moves arguments that
    // are taken by value and hands lvalue references on as they are.
    static R Call(CSceneManager& scene, A... arguments) { return (scene.Objects.*M)(std::forward<A>(arguments)...); }
};
// A const method has a different pointer type and needs a form of its own. Naming the type without
// const as the base picks the specialisation above, so Call is written once, while M remains the
// const method.
template <auto M, class R, class... A>
struct OfObjects<M, R (SceneObjects::*)(A...) const> : OfObjects<M, R (SceneObjects::*)(A...)> {};

// The fold over the comma makes one Property call for each member, in the order given. CreateObjs,
// for example, becomes a property of the scene manager that reads and writes
// scene.Objects.CreateObjs. Describe gets no name here, as the class has its name from
// ExposeSceneManager.
template <auto... M>
static void ExposePartsOfObjects() {
    (Describe<CSceneManager>().Property<&OfObjects<M>::Get, &OfObjects<M>::Set>(engine::NameOf<M>()), ...);
}
// Works like the function above, but binds Call. NameOf is given the original method and not the
// adapter, so scripts see GetSceneObj and not the name Call.
template <auto... M>
static void ExposeMethodsOfObjects() {
    (Describe<CSceneManager>().Method<&OfObjects<M>::Call>(engine::NameOf<M>()), ...);
}

// The scene manager's Objects member is not described itself; scripts reach what is listed here
// directly on the manager. A new name should therefore differ from those in ExposeSceneManager.
static void ExposeSceneObjects() {
    using Objects = SceneObjects;
    ExposePartsOfObjects<&Objects::CreateObjs, &Objects::DicNoDeleteObj, &Objects::NeedRefreshHudDic>();
    // Both versions of DestroySceneObj go in under one name. The one that takes only an int is
    // what the loading queue calls when an object is announced again.
    ExposeMethodsOfObjects<&Objects::AddSceneObj, &Objects::GetSceneObj, Takes<uint8_t, int>(&Objects::DestroySceneObj),
                           Takes<int>(&Objects::DestroySceneObj), &Objects::DealWithBuff,
                           &Objects::DealMonsterExclamation, &Objects::GetPlayerByGlobalId>();
    // These three do not fit the helpers above and are added one by one. CreateSceneObjs and
    // TestCreateSceneObjs get no setter, so scripts cannot put another container in their place.
    // SceneRoleAttributes is a method, yet it is bound through Call as a property and read as a
    // value. Their names are strings and do not follow when a member is renamed.
    Describe<CSceneManager>()
        .Property<&OfObjects<&Objects::CreateSceneObjs>::Get>("CreateSceneObjs")
        .Property<&OfObjects<&Objects::TestCreateSceneObjs>::Get>("TestCreateSceneObjs")
        .Property<&OfObjects<&Objects::SceneRoleAttributes>::Call>("SceneRoleAttributes");
}

static void ExposeSceneManager() {
    using Scene = CSceneManager;
    // SceneID is read-only for scripts; the loading queue compares the scene of each announced
    // object with it and does not queue those that differ. CreateSceneObj is the call that the
    // queue makes when an object's turn comes, so a script that calls it directly goes past the
    // queue's limits. isInGame and LoadOrderMng each name a getter and a setter, so an assignment
    // in a script runs the setter.
    Describe<Scene>("CSceneManager")
        .Base<engine::Component>()
        .Part<&Scene::CreateBrObjectManager, &Scene::AgentManager, &Scene::ParticleMng, &Scene::EquipEffectMng,
              &Scene::IndividuationMng, &Scene::PoolMng, &Scene::BossAgentWaitList>()
        .ReadOnly<&Scene::UIBuffManager, &Scene::EffectManager, &Scene::SceneID, &Scene::LastSceneID,
                  &Scene::ScenceServerLogicId, &Scene::ActivityID, &Scene::NextScenceId, &Scene::NextSceneServerLogicId,
                  &Scene::NextActivityId>()
        .Transient<&Scene::isAlreadyInGame, &Scene::needCreatePlayerRevive, &Scene::CurrentSceneWaitMainPlayerFinish,
                   &Scene::OpenPanelSendByServer, &Scene::DungeonOrActOverTime, &Scene::MapInfo, &Scene::SceneType,
                   &Scene::CurrentSelectAgent, &Scene::AutoSelectTarget, &Scene::CurSelectAlliedPlayerId,
                   &Scene::CurSelectAlliedPlayer, &Scene::CurrentBossAgent>()
        .Properties<&Scene::UserInfo>()
        .Property<&Scene::isInGame, &Scene::SetIsInGame>()
        .Property<&Scene::LoadOrderMng, &Scene::SetLoadOrderMng>()
        .Methods<&Scene::ClearData, &Scene::GetMapManager, &Scene::GetCreateBrObjectManager, &Scene::GetSceneResLoadMng,
                 &Scene::SetMainCamera, &Scene::SetCameraLayerCullDistanceGround, &Scene::SetCameraLayerCullDistanceFly,
                 &Scene::GetMainCamera, &Scene::GetUICamera, &Scene::LoadNextScene, &Scene::NeedToLoadNextScene,
                 &Scene::LoadScene, &Scene::ReleaseSceneData, &Scene::GetCurMapType, &Scene::IsInFuben,
                 &Scene::CreateSceneObj, &Scene::ClientReceiveUpDateCmd, &Scene::UpdataBuffData,
                 &Scene::OnScenePlayDungeonEffectByDungeonType, &Scene::OnSetCancelManualSelectTarget,
                 &Scene::OnSetSelectAgentTarget, &Scene::SetAgentMonsterSelectEffect,
                 &Scene::SetAgentPlayerSelectEffect, &Scene::ShowPlayerHud, &Scene::GetSelectEffectID,
                 &Scene::OnSetMainCameraLeayer, &Scene::OnIsPlayPlot, &Scene::DisablePetCaptureCollider,
                 &Scene::SelectAlliedPlayerByGlobalId, &Scene::SelectAlliedPlayer, &Scene::CancelSelectAlliedPlayer,
                 &Scene::InitPetCaptureData, &Scene::IsInPetCapture, &Scene::IsInEatChickenScene>();
}

static void ExposeMainPlayer() {
    using User = CMainPlayerInfo;
    // The constructor takes the scene manager by reference, so one must exist first. Names such as
    // GetMailManager and GetShakeManager read like calls, but stand among the read-only members
    // and are used as values. MainPlayerFinish is emptied by
    // CSceneResourceLoad::ClearLoadProgressEvent, so what a script has put there is gone after
    // that call. CallPlayAchieveFinishEffect is listed in two versions, with a number and without.
    Describe<User>("CMainPlayerInfo")
        .Constructor<CSceneManager&>()
        .Transient<&User::GlobalDBID, &User::UnlockLevel, &User::PlaneTime, &User::NotBindDiamond, &User::BindDiamond,
                   &User::BindCoin, &User::NotBindCoin, &User::SelfSeek, &User::TargetSceneId, &User::TargetPos,
                   &User::AutoSeekEffect, &User::UserAreaMask, &User::IsFlyWingBar, &User::IsLockMode,
                   &User::IsOnRiding, &User::MoviePlotID, &User::PlotID, &User::EndlessFBIndex, &User::CurFBIndex,
                   &User::EndlessSweepState, &User::LeaderEndPos, &User::IsShowLeaderIcon, &User::IsTransmitEffect,
                   &User::PlayRoleUpLevel, &User::PlayAccessTask, &User::PlayComplateTask, &User::PlayBossWarning,
                   &User::PlayCanSubmitTask, &User::PlayGetExpEffect, &User::PlaySystemOpenUIEffect,
                   &User::PlayAchieveFinishEffect, &User::PlayGetNewEquipEffect, &User::PlayFightValue,
                   &User::PlayEffectFinish, &User::SkillCoolDown, &User::InitMainPanelShow,
                   &User::DelegateMainPlayerMpChange, &User::OnMultiHit, &User::DelegateSetMainPanelRideState,
                   &User::DelegateSetMainPanelFlyState, &User::DelegateSetMainPanelCollectButtonState,
                   &User::HideSkillTouch, &User::ClickCollectButton, &User::AfterLoadScene, &User::MainPlayerFinish,
                   &User::MainPanelRefreshPingValue, &User::m_CurCollectItem,
                   &User::m_MainPanelShowCollectButtonsState>()
        .Part<&User::RoleAttribute, &User::BagManager, &User::UseMedManager, &User::RewardManager,
              &User::ActivityManager, &User::GuildManager, &User::PlayerSettingManager, &User::DangerSceneBossMng,
              &User::PointFlyManager, &User::TransferIds, &User::CacheSkilllvData, &User::CapturePetList,
              &User::GetMoveCameraManager, &User::PlotModelManager, &User::SequenceManager, &User::LoadPromptManager,
              &User::BroadcastMsgManager, &User::TeamManager>()
        .ReadOnly<&User::MissionManager, &User::NpcChatInfo, &User::DungeonManager, &User::GetGMManager,
                  &User::GetMailManager, &User::GetCapsuleManager, &User::GetReveiveManager,
                  &User::GetPlayerGuideManager, &User::GetMoviePlotManager, &User::GetShakeManager,
                  &User::AutoAttackManager, &User::WebBundlePromptManager, &User::DropManager, &User::AuctionManager,
                  &User::FashionManager, &User::LifeSkillManager, &User::PlaneManager, &User::LocalNotificationManager,
                  &User::ShortcutSkills>()
        .Properties<&User::IsPlane, &User::IsSeekTarget>()
        .Property<&User::AutoSeekEffectIsOn, &User::SetAutoSeekEffectIsOn>()
        .Methods<&User::CallPlaySystemOpenUIEffect, Takes<int>(&User::CallPlayAchieveFinishEffect),
                 Takes<>(&User::CallPlayAchieveFinishEffect), &User::CallPlayGetNewEquipEffect, &User::UpdateSkillList,
                 &User::UpdateSkillShortcutList, &User::UpdateSkillRuneIndex, &User::GetSkillLevel,
                 &User::GetSubSkillIndex, &User::GetSkillLevelData, &User::InitMng, &User::Update, &User::ClearData,
                 &User::GetCurPlayer, &User::IsCurPlayer, &User::SetSeekData, &User::AddMainMessage,
                 &User::DealMainPlayerInfo, &User::InitMainPlayerBaseInfo, &User::ClearMainPlayer,
                 &User::GetKeyBoardValue, &User::CreateLeaderEffect, &User::CloseLeaderEffect,
                 &User::OnSetPlayerNavMesh, &User::CreateLeaderInfoEffect, &User::DelLeaderEffect,
                 &User::OnUpdateRotation, &User::IsCreateScreenHpEffect, &User::UpdatePlayerModel, &User::AutoFightOn,
                 &User::AutoFightOff, &User::OnSkillCoolDown, &User::IsCoolingDownSkill,
                 &User::GetSkillCoolDownOverTime, &User::GetSkillCoolDownStartTime, &User::HasCoolingDownSkill,
                 &User::SetSkillPublicCdTime, &User::IsInSkillPublicCdTime, &User::PlayTransferEffect,
                 &User::StopTransferEffect, &User::SetNewSystemIcon>();
}

static void ExposeSmallParts() {
    // Scripts may create a ReviveDate and fill in its fields, whereas the managers below list no
    // constructor and offer their methods on existing objects.
    Describe<ReviveDate>("ReviveDate")
        .Constructor<>()
        .Fields<&ReviveDate::nRebornType, &ReviveDate::nRebornTimes, &ReviveDate::nRebornLastTime,
                &ReviveDate::nRebornCoolTime>();
    Describe<PlayerReviveManager>("PlayerReviveManager")
        .Hidden()
        .Methods<&PlayerReviveManager::OnSetReviveDate, &PlayerReviveManager::GetReviveDate,
                 &PlayerReviveManager::ClearData>();
    Describe<CSafeZoneManager>("CSafeZoneManager")
        .Hidden()
        .Methods<&CSafeZoneManager::InitAllAreaInfo, &CSafeZoneManager::GetSafeState,
                 &CSafeZoneManager::UpdateZoneState, &CSafeZoneManager::GetMapType, &CSafeZoneManager::ClearData>();
    Describe<CTriggerPetCapture>("CTriggerPetCapture")
        .Hidden()
        .Base<engine::Component>()
        .Transient<&CTriggerPetCapture::AgentMonster>()
        .Method<&CTriggerPetCapture::OnTriggerRefresh>();
    // Nothing of its own is listed, so scripts can handle it as a component and no more.
    Describe<CTriggerDoorButton>("CTriggerDoorButton").Hidden().Base<engine::Component>();
    Describe<CPlaneManager>("CPlaneManager")
        .Hidden()
        .Base<engine::Component>()
        .Transient<&CPlaneManager::IsLoadPlayerFinish>()
        .Methods<&CPlaneManager::OnPlayerLoadFinish, &CPlaneManager::Clear>();
}

static void ExposeCreation() {
    using Queue = CSceneResourceLoad;
    // Scripts can queue items and report them as done, but SetLoadProgress and ContinueIfEmpty,
    // which begin a loading step and close an empty one, are not offered. A report has to name the
    // same kind and key as the item, and only the states TypeCreateFinish and TypeDeleleFinish
    // free its slot. InitLoadSpeed reads the speeds again, but the limit in force changes only
    // with the next SetLoadSpeed.
    Describe<Queue>("CSceneResourceLoad")
        .Hidden()
        .Base<engine::Component>()
        .Methods<&Queue::AddLoadResource, &Queue::FinishLoadResource, &Queue::ClearLoadResource, &Queue::SetLoadSpeed,
                 &Queue::ClearLoadProgressEvent, &CSceneResourceLoad::InitLoadSpeed>();
    using Preloads = CLoadOrderManager;
    // OnCreateResources, which the queue calls when the turn of a preload comes, is not listed. A
    // script gets there by queueing an item of TypeAdvancedLoadResource.
    Describe<Preloads>("CLoadOrderManager")
        .Hidden()
        .Methods<&Preloads::OnSetResourcesData, &Preloads::SetObjectParent, &Preloads::GetBrObjTypeParent,
                 &Preloads::IsShareResources, &Preloads::SetRoleLevel, &Preloads::SetRoleInfo, &Preloads::ClearData,
                 &Preloads::IsFirstEnterGame>();
}

static void ExposePools() {
    using Pool = CNewSpawnPool;
    // A member pointer carries no default arguments, so those for the last two parameters of
    // BuildObj are repeated here and must be kept in step with the header. Disown and
    // ForgetDestroyed are not offered: an instance that a script destroys by itself counts as
    // handed out until CPoolManage next runs ForgetDestroyed. ReleaseObj and DestroyObject are the
    // ways to give one up.
    Describe<Pool>("CNewSpawnPool")
        .Hidden()
        .ReadOnly<&Pool::poolName, &Pool::AssetPath>()
        .Method<&Pool::BuildObj>("BuildObj", {engine::Vector3(), engine::Quaternion()})
        .Methods<&Pool::ReleaseObj, &Pool::DestroyObject, &Pool::ClearReleaseObject, &Pool::Destroy,
                 &Pool::GetCurrentPrefabNum, &Pool::GetAllPrefabNum>();
    // UpdateReleasePool subtracts the frame's time at each call, so a script that calls it on top
    // of the regular call shortens the period: two calls a frame turn 60 seconds into 30. InitTime
    // changes the period but not the countdown that is already running. PlayerSetting is a static
    // function and is shown as a property.
    Describe<CPoolManage>("CPoolManage")
        .Hidden()
        .ReadOnly<&CPoolManage::UI, &CPoolManage::Particle, &CPoolManage::Bullet, &CPoolManage::Npc,
                  &CPoolManage::Player, &CPoolManage::SpdItem, &CPoolManage::Plot, &CPoolManage::MapEffect>()
        .Property<&CPoolManage::PlayerSetting>()
        .Methods<&CPoolManage::UpdateReleasePool, &CPoolManage::Shutdown, &CPoolManage::Startup,
                 &CPoolManage::InitTime>();
}

// This is the one function here that other files can call, so a new group stays unknown to scripts
// until its function is added to the list.
void ExposeWorld() {
    // The enums go ahead of the classes whose methods take them, such as CreateBrObject with its
    // BrObjType.
    ExposeKinds();
    ExposeBaseAttribute();
    ExposeRoleAttribute();
    ExposeMonsterAttribute();
    ExposeRegistries();
    ExposeSceneManager();
    // Follows ExposeSceneManager, which gives CSceneManager its script name and its base; this
    // call only adds members to that description.
    ExposeSceneObjects();
    ExposeMainPlayer();
    ExposeSmallParts();
    ExposeCreation();
    ExposePools();
}
