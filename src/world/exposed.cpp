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

static void ExposeKinds() {
    engine::DescribeEnum<BrObjType>("BrObjType");
    engine::DescribeEnum<MonsterSecondType>("MonsterSecondType");
    engine::DescribeEnum<EquipType>("EquipType");
    engine::DescribeEnum<CampType>("CampType");
    engine::DescribeEnum<EMapType>("EMapType");
    engine::DescribeEnum<SkillIndexPlayer>("SkillIndexPlayer");
}

static void ExposeBaseAttribute() {
    Describe<BaseInitData>("BaseInitData")
        .Constructor<>()
        .Field<&BaseInitData::GoapGoToDelay>("GoapGoToDelay")
        .Field<&BaseInitData::GoapAttackTargetDelay>("GoapAttackTargetDelay")
        .Field<&BaseInitData::GoapLookAtTargetDelay>("GoapLookAtTargetDelay")
        .Field<&BaseInitData::GoapFollowDelay>("GoapFollowDelay")
        .Field<&BaseInitData::GoapFlyPrepare>("GoapFlyPrepare")
        .Field<&BaseInitData::GoapMoveRelevancy>("GoapMoveRelevancy")
        .Field<&BaseInitData::GoapFightToStand>("GoapFightToStand")
        .Field<&BaseInitData::GoapAttackMoveRelevancy>("GoapAttackMoveRelevancy")
        .Field<&BaseInitData::GoapAttackTargetAutoSkillRelevancy>("GoapAttackTargetAutoSkillRelevancy")
        .Field<&BaseInitData::GoapAttackTargetManualSkillRelevancy>("GoapAttackTargetManualSkillRelevancy")
        .Field<&BaseInitData::GoapAttackEndRelevancy>("GoapAttackEndRelevancy")
        .Field<&BaseInitData::GoapGotoRelevancy>("GoapGotoRelevancy")
        .Field<&BaseInitData::GoapCollectRelevancy>("GoapCollectRelevancy")
        .Field<&BaseInitData::GoapGiddyRelevancy>("GoapGiddyRelevancy")
        .Field<&BaseInitData::GoapReactToInjuryRelevancy>("GoapReactToInjuryRelevancy")
        .Field<&BaseInitData::GoapAttackHitStraightRelevancy>("GoapAttackHitStraightRelevancy")
        .Field<&BaseInitData::GoapAttackHitRetreatRelevancy>("GoapAttackHitRetreatRelevancy")
        .Field<&BaseInitData::GoapAttackHitFlightRelevancy>("GoapAttackHitFlightRelevancy")
        .Field<&BaseInitData::GoapAttackHitFlySkyRelevancy>("GoapAttackHitFlySkyRelevancy")
        .Field<&BaseInitData::GoapAttackReachTargetRelevancy>("GoapAttackReachTargetRelevancy")
        .Field<&BaseInitData::GoapFollowRelevancy>("GoapFollowRelevancy")
        .Field<&BaseInitData::GoapAttackGrabMoveRelevancy>("GoapAttackGrabMoveRelevancy")
        .Field<&BaseInitData::GoapReactToDeathRelevancy>("GoapReactToDeathRelevancy")
        .Field<&BaseInitData::GoapFlyRelevancy>("GoapFlyRelevancy")
        .Field<&BaseInitData::GoapBornRelevancy>("GoapBornRelevancy")
        .Field<&BaseInitData::CRID>("CRID")
        .Field<&BaseInitData::PlaneID>("PlaneID")
        .Field<&BaseInitData::ExcelID>("ExcelID")
        .Field<&BaseInitData::BrObjType>("BrObjType")
        .Field<&BaseInitData::Name>("Name")
        .Field<&BaseInitData::MoveLayerMode>("MoveLayerMode")
        .Method<&BaseInitData::IsFlyMove>("IsFlyMove");

    Describe<BaseAttribute>("BaseAttribute")
        .Base<BaseInitData>()
        .Constructor<>()
        .Field<&BaseAttribute::PlayerWingState>("PlayerWingState")
        .Field<&BaseAttribute::PlayerWingFlyState>("PlayerWingFlyState")
        .Field<&BaseAttribute::Level>("Level")
        .Field<&BaseAttribute::FormerLevel>("FormerLevel")
        .Field<&BaseAttribute::LastLevelUpTime>("LastLevelUpTime")
        .Field<&BaseAttribute::isUpgrade>("isUpgrade")
        .Field<&BaseAttribute::CultivateLv>("CultivateLv")
        .Field<&BaseAttribute::CultivateSubLv>("CultivateSubLv")
        .Field<&BaseAttribute::FormerCultivateLv>("FormerCultivateLv")
        .Field<&BaseAttribute::CultivateStarsNum>("CultivateStarsNum")
        .Field<&BaseAttribute::Experience>("Experience")
        .Field<&BaseAttribute::Velocity>("Velocity")
        .Field<&BaseAttribute::Health>("Health")
        .Field<&BaseAttribute::MaxHealth>("MaxHealth")
        .Field<&BaseAttribute::MasterCRID>("MasterCRID")
        .Field<&BaseAttribute::BaseMaxHealth>("BaseMaxHealth")
        .Field<&BaseAttribute::AddMaxHealth>("AddMaxHealth")
        .Field<&BaseAttribute::Mp>("Mp")
        .Field<&BaseAttribute::MaxMp>("MaxMp")
        .Field<&BaseAttribute::BaseMaxMp>("BaseMaxMp")
        .Field<&BaseAttribute::AddMaxMp>("AddMaxMp")
        .Field<&BaseAttribute::Ap>("Ap")
        .Field<&BaseAttribute::Map>("Map")
        .Field<&BaseAttribute::Dp>("Dp")
        .Field<&BaseAttribute::Mdp>("Mdp")
        .Field<&BaseAttribute::Ac>("Ac")
        .Field<&BaseAttribute::Dh>("Dh")
        .Field<&BaseAttribute::Ah>("Ah")
        .Field<&BaseAttribute::Ch>("Ch")
        .Field<&BaseAttribute::Dc>("Dc")
        .Field<&BaseAttribute::Sb>("Sb")
        .Field<&BaseAttribute::Pt>("Pt")
        .Field<&BaseAttribute::As>("As")
        .Field<&BaseAttribute::Speed>("Speed")
        .Field<&BaseAttribute::AcPercent>("AcPercent")
        .Field<&BaseAttribute::DhPercent>("DhPercent")
        .Field<&BaseAttribute::FeedBack>("FeedBack")
        .Field<&BaseAttribute::ReduceDamage>("ReduceDamage")
        .Field<&BaseAttribute::AddDamage>("AddDamage")
        .Field<&BaseAttribute::AddDamageByPsn>("AddDamageByPsn")
        .Field<&BaseAttribute::TalentNumber>("TalentNumber")
        .Field<&BaseAttribute::FAhPercentBaseSum>("FAhPercentBaseSum")
        .Field<&BaseAttribute::FDcpercentBaseSum>("FDcpercentBaseSum")
        .Field<&BaseAttribute::IceHurt>("IceHurt")
        .Field<&BaseAttribute::FireHurt>("FireHurt")
        .Field<&BaseAttribute::ThunderHurt>("ThunderHurt")
        .Field<&BaseAttribute::WindHurt>("WindHurt")
        .Field<&BaseAttribute::LightHurt>("LightHurt")
        .Field<&BaseAttribute::DarkHurt>("DarkHurt")
        .Field<&BaseAttribute::IceAnt>("IceAnt")
        .Field<&BaseAttribute::FireAnt>("FireAnt")
        .Field<&BaseAttribute::ThunderAnt>("ThunderAnt")
        .Field<&BaseAttribute::WindAnt>("WindAnt")
        .Field<&BaseAttribute::LightAnt>("LightAnt")
        .Field<&BaseAttribute::DarkAnt>("DarkAnt")
        .Field<&BaseAttribute::XuanYunQD>("XuanYunQD")
        .Field<&BaseAttribute::XuanYunKX>("XuanYunKX")
        .Field<&BaseAttribute::JIANSUQD>("JIANSUQD")
        .Field<&BaseAttribute::JIANSUKX>("JIANSUKX")
        .Field<&BaseAttribute::DINGSHENQD>("DINGSHENQD")
        .Field<&BaseAttribute::DINGSHENKX>("DINGSHENKX")
        .Field<&BaseAttribute::CHENMOQD>("CHENMOQD")
        .Field<&BaseAttribute::CHENMOKX>("CHENMOKX")
        .Field<&BaseAttribute::ZHONGDUQD>("ZHONGDUQD")
        .Field<&BaseAttribute::ZHONGDUKX>("ZHONGDUKX")
        .Field<&BaseAttribute::ElementType>("ElementType")
        .Field<&BaseAttribute::MaxWalkSpeed>("MaxWalkSpeed")
        .Field<&BaseAttribute::MaxRunSpeed>("MaxRunSpeed")
        .Field<&BaseAttribute::WalkState>("WalkState")
        .Field<&BaseAttribute::MaxRotationSpeed>("MaxRotationSpeed")
        .Field<&BaseAttribute::MaxSprintSpeed>("MaxSprintSpeed")
        .Field<&BaseAttribute::ReactOnHit>("ReactOnHit")
        .Field<&BaseAttribute::VecTargetPos>("VecTargetPos")
        .Field<&BaseAttribute::AutoMove>("AutoMove")
        .Field<&BaseAttribute::MoveDir>("MoveDir")
        .Field<&BaseAttribute::ModelResInfo>("ModelResInfo")
        .Field<&BaseAttribute::SearchRange>("SearchRange")
        .Field<&BaseAttribute::ChaseRange>("ChaseRange")
        .Field<&BaseAttribute::Camp>("Camp")
        .Field<&BaseAttribute::GuildId>("GuildId")
        .Field<&BaseAttribute::GuildLevel>("GuildLevel")
        .Field<&BaseAttribute::GuildJob>("GuildJob")
        .Field<&BaseAttribute::GuildKindredType>("GuildKindredType")
        .Field<&BaseAttribute::BattlePower>("BattlePower")
        .Field<&BaseAttribute::IsPlayer>("IsPlayer")
        .Field<&BaseAttribute::Invulnerable>("Invulnerable")
        .Field<&BaseAttribute::DesiredDirection>("DesiredDirection")
        .Field<&BaseAttribute::DesiredPosition>("DesiredPosition")
        .Field<&BaseAttribute::VecAutoPathTarget>("VecAutoPathTarget")
        .Field<&BaseAttribute::Direction>("Direction")
        .Field<&BaseAttribute::MotionType>("MotionType")
        .Field<&BaseAttribute::DistanceToTarget>("DistanceToTarget")
        .Field<&BaseAttribute::DontUpdate>("DontUpdate")
        .Field<&BaseAttribute::UnBatable>("UnBatable")
        .Field<&BaseAttribute::Attacker>("Attacker")
        .Field<&BaseAttribute::RunFastNum>("RunFastNum")
        .Field<&BaseAttribute::Impuls>("Impuls")
        .Field<&BaseAttribute::IdleTimer>("IdleTimer")
        .Field<&BaseAttribute::HudOffy>("HudOffy")
        .Field<&BaseAttribute::TaskIconOffy>("TaskIconOffy")
        .Field<&BaseAttribute::ModelScale>("ModelScale")
        .Field<&BaseAttribute::IsBirthAnimPlay>("IsBirthAnimPlay")
        .Field<&BaseAttribute::AnimationName>("AnimationName")
        .Part<&BaseAttribute::Bit128StateHeader>("Bit128StateHeader")
        .Part<&BaseAttribute::Bit1024StateHeader>("Bit1024StateHeader")
        .Field<&BaseAttribute::SecondType>("SecondType")
        .Field<&BaseAttribute::MachineDoorState>("MachineDoorState")
        .Field<&BaseAttribute::MachineGatherAbility>("MachineGatherAbility")
        .Field<&BaseAttribute::NuQiValue>("NuQiValue")
        .Field<&BaseAttribute::IsAutoFight>("IsAutoFight")
        .Field<&BaseAttribute::ChangeID>("ChangeID")
        .Field<&BaseAttribute::AttackState>("AttackState")
        .Field<&BaseAttribute::IsChangeModelBack>("IsChangeModelBack")
        .Field<&BaseAttribute::IsClientCreate>("IsClientCreate")
        .Field<&BaseAttribute::ChangeModelState>("ChangeModelState")
        .Field<&BaseAttribute::NextChangeID>("NextChangeID")
        .Field<&BaseAttribute::ChangeModelAction>("ChangeModelAction")
        .Field<&BaseAttribute::PKType>("PKType")
        .Field<&BaseAttribute::FightType>("FightType")
        .Field<&BaseAttribute::JoinCampType>("JoinCampType")
        .Field<&BaseAttribute::IsCameraAnimation>("IsCameraAnimation")
        .Field<&BaseAttribute::IsChangeModelIng>("IsChangeModelIng")
        .Field<&BaseAttribute::BirthType>("BirthType")
        .Field<&BaseAttribute::IsOnRide>("IsOnRide")
        .Field<&BaseAttribute::MountID>("MountID")
        .Field<&BaseAttribute::ManualSelect>("ManualSelect")
        .Field<&BaseAttribute::CapturePetOwnerID>("CapturePetOwnerID")
        .Field<&BaseAttribute::CapturePetID>("CapturePetID")
        .Field<&BaseAttribute::AttrTextIds>("AttrTextIds")
        .Field<&BaseAttribute::GuildWarTeamID>("GuildWarTeamID")
        .Field<&BaseAttribute::GuildWarWeaponID>("GuildWarWeaponID")
        .Field<&BaseAttribute::KillingValue>("KillingValue")
        .Field<&BaseAttribute::VipLv>("VipLv")
        .Field<&BaseAttribute::PKRiskState>("PKRiskState")
        .Field<&BaseAttribute::BorderWarLetterState>("BorderWarLetterState")
        .Field<&BaseAttribute::CultivateSubLv>("m_CultivateSubLv")
        .Field<&BaseAttribute::GuildWarWeaponID>("m_GuildWarWeaponID")
        .Field<&BaseAttribute::Impuls>("m_Impuls")
        .Property<&BaseAttribute::IsChangeModelState>("IsChangeModelState")
        .Method<&BaseAttribute::AddSkillInfo>("AddSkillInfo")
        .Method<&BaseAttribute::ClearPlayBorn>("ClearPlayBorn")
        .Method<&BaseAttribute::FightModelType>("FightModelType")
        .Method<&BaseAttribute::GetAttackState>("GetAttackState")
        .Method<&BaseAttribute::GetCurExp>("GetCurExp")
        .Method<&BaseAttribute::GetCurExpPercent>("GetCurExpPercent")
        .Method<&BaseAttribute::GetFightModelType>("GetFightModelType")
        .Method<&BaseAttribute::GetHPRatio>("GetHPRatio")
        .Method<&BaseAttribute::GetUnBatableState>("GetUnBatableState")
        .Method<&BaseAttribute::GetWalkState>("GetWalkState")
        .Method<&BaseAttribute::Initialize>("Initialize")
        .Method<&BaseAttribute::IsAutoMove>("IsAutoMove")
        .Method<&BaseAttribute::IsFullHP>("IsFullHP")
        .Method<&BaseAttribute::IsPKUnlock>("IsPKUnlock")
        .Method<&BaseAttribute::IsPlayBorn>("IsPlayBorn")
        .Method<&BaseAttribute::Update>("Update");
}

static void ExposeRoleAttribute() {
    Describe<RoleAttribute>("RoleAttribute")
        .Base<BaseAttribute>()
        .Constructor<>()
        .Field<&RoleAttribute::FashionFaceId>("FashionFaceId")
        .Field<&RoleAttribute::FashionHairId>("FashionHairId")
        .Field<&RoleAttribute::FashionClothesId>("FashionClothesId")
        .Field<&RoleAttribute::FashionWingId>("FashionWingId")
        .Field<&RoleAttribute::FashionWeaponId>("FashionWeaponId")
        .Field<&RoleAttribute::GlobalDBID>("GlobalDBID")
        .Field<&RoleAttribute::ProID>("ProID")
        .Field<&RoleAttribute::HeadModelID>("HeadModelID")
        .Field<&RoleAttribute::EquipHeadID>("EquipHeadID")
        .Field<&RoleAttribute::EquipHeadForceLevel>("EquipHeadForceLevel")
        .Field<&RoleAttribute::BodyModelID>("BodyModelID")
        .Field<&RoleAttribute::EquipBodyID>("EquipBodyID")
        .Field<&RoleAttribute::EquipBodyForceLevel>("EquipBodyForceLevel")
        .Field<&RoleAttribute::WingModelID>("WingModelID")
        .Field<&RoleAttribute::EquipWingID>("EquipWingID")
        .Field<&RoleAttribute::EquipWingForceLevel>("EquipWingForceLevel")
        .Field<&RoleAttribute::WeaponModelID>("WeaponModelID")
        .Field<&RoleAttribute::HairID>("HairID")
        .Field<&RoleAttribute::FaceID>("FaceID")
        .Field<&RoleAttribute::HairColor>("HairColor")
        .Field<&RoleAttribute::ComplexionColor>("ComplexionColor")
        .Field<&RoleAttribute::EquipWeaponID>("EquipWeaponID")
        .Field<&RoleAttribute::EquipWeaponForceLevel>("EquipWeaponForceLevel")
        .Field<&RoleAttribute::BattleUnitLogic>("BattleUnitLogic")
        .Field<&RoleAttribute::Thew>("Thew")
        .Field<&RoleAttribute::ClearDungNum>("ClearDungNum")
        .Field<&RoleAttribute::FastRunNum>("FastRunNum")
        .Field<&RoleAttribute::BuyThewNum>("BuyThewNum")
        .Field<&RoleAttribute::ChangeMode>("ChangeMode")
        .Field<&RoleAttribute::ChangeSkill>("ChangeSkill")
        .Field<&RoleAttribute::TeamName>("TeamName")
        .Field<&RoleAttribute::TeamID>("TeamID")
        .Field<&RoleAttribute::IsGetGuildWelfare>("IsGetGuildWelfare")
        .Field<&RoleAttribute::IsFlying>("IsFlying")
        .Field<&RoleAttribute::FlyExlID>("FlyExlID")
        .Field<&RoleAttribute::LineIndex>("LineIndex")
        .Field<&RoleAttribute::PointIndex>("PointIndex")
        .Field<&RoleAttribute::FlyTime_Lt>("FlyTime_Lt")
        .Field<&RoleAttribute::GmRightsLevel>("GmRightsLevel")
        .Field<&RoleAttribute::TitleId>("TitleId")
        .Field<&RoleAttribute::PlayReliveAction>("PlayReliveAction")
        .Field<&RoleAttribute::N64Exploits>("N64Exploits")
        .Field<&RoleAttribute::N64AllExploits>("N64AllExploits")
        .Field<&RoleAttribute::WeekExploit>("WeekExploit")
        .Field<&RoleAttribute::WeekKillNum>("WeekKillNum")
        .Field<&RoleAttribute::HasGetMilitaryReward>("HasGetMilitaryReward")
        .Field<&RoleAttribute::IsGetMilitaryReward>("IsGetMilitaryReward")
        .Field<&RoleAttribute::HonourValue>("HonourValue")
        .Field<&RoleAttribute::CurHonourValue>("CurHonourValue")
        .Field<&RoleAttribute::CurSignUpActivityID>("CurSignUpActivityID")
        .Field<&RoleAttribute::HuntMagicMoney>("HuntMagicMoney")
        .Field<&RoleAttribute::GodNessTear>("GodNessTear")
        .Part<&RoleAttribute::DicSkillIndex>("DicSkillIndex")
        .Field<&RoleAttribute::N64PkChangeTime>("N64PkChangeTime")
        .Property<&RoleAttribute::MaxCultivate>("MaxCultivate")
        .Property<&RoleAttribute::CultivateID>("CultivateID")
        .Property<&RoleAttribute::PlayerName>("PlayerName")
        .Property<&RoleAttribute::Skills>("Skills")
        .Property<&RoleAttribute::ChangeSkills>("ChangeSkills")
        .Property<&RoleAttribute::ChangeDateInfo>("ChangeDateInfo")
        .Property<&RoleAttribute::RoleDateInfo>("RoleDateInfo")
        .Property<&RoleAttribute::RoleCultivateInfo>("RoleCultivateInfo")
        .Property<&RoleAttribute::RoleAttributeInfo>("RoleAttributeInfo")
        .Method<&RoleAttribute::Initialize>("Initialize")
        .Method<&RoleAttribute::IsUseFlyItem>("IsUseFlyItem")
        .Method<&RoleAttribute::GetSpecialSkillIndex>("GetSpecialSkillIndex")
        .Method<&RoleAttribute::RefreshFightValue>("RefreshFightValue")
        .Method<&RoleAttribute::SetPlayerResInfo>("SetPlayerResInfo")
        .Method<&RoleAttribute::SetEquipEffect>("SetEquipEffect")
        .Method<&RoleAttribute::UpdateEquipInfo>("UpdateEquipInfo")
        .Method<&RoleAttribute::IsInCommonSkillRectangleRange>("IsInCommonSkillRectangleRange");
}

static void ExposeMonsterAttribute() {
    Describe<SkillInfo>("SkillInfo")
        .Hidden()
        .Field<&SkillInfo::m_ID>("m_ID")
        .Field<&SkillInfo::ESkillIndexPlayer>("ESkillIndexPlayer");
    Describe<MonsterAttribute>("MonsterAttribute")
        .Hidden()
        .Base<BaseAttribute>()
        .Field<&MonsterAttribute::MapMosterID>("MapMosterID")
        .Field<&MonsterAttribute::MissionState>("MissionState")
        .Field<&MonsterAttribute::ModelId>("ModelId")
        .Field<&MonsterAttribute::NotHitNum>("NotHitNum")
        .Field<&MonsterAttribute::FightState>("FightState")
        .Field<&MonsterAttribute::MonsterType>("MonsterType")
        .Field<&MonsterAttribute::GatherNumber>("GatherNumber")
        .Field<&MonsterAttribute::GatherState>("GatherState")
        .Field<&MonsterAttribute::WszMasterName>("WszMasterName")
        .Field<&MonsterAttribute::ServerSendMonAtt>("ServerSendMonAtt")
        .Field<&MonsterAttribute::LifeTime>("LifeTime")
        .Field<&MonsterAttribute::CreatTime>("CreatTime")
        .Field<&MonsterAttribute::FormPos>("FormPos")
        .Field<&MonsterAttribute::CurAction>("CurAction")
        .Property<&MonsterAttribute::MonsterInfo>("MonsterInfo")
        .Property<&MonsterAttribute::MapNpc>("MapNpc")
        .Property<&MonsterAttribute::ChangeDateInfo>("ChangeDateInfo")
        .Property<&MonsterAttribute::Skills>("Skills");
}

// The scene manager hands them out.
static void ExposeRegistries() {
    Describe<InitPropInfo>("InitPropInfo")
        .Hidden()
        .Field<&InitPropInfo::sPropID>("sPropID")
        .Field<&InitPropInfo::buffer>("buffer")
        .Field<&InitPropInfo::sPropSize>("sPropSize");
    Describe<AgentManager>("AgentManager")
        .Hidden()
        .Part<&AgentManager::AgentPropBuffs>("AgentPropBuffs")
        .ReadOnly<&AgentManager::TeamAgentPlayers>("TeamAgentPlayers")
        .ReadOnly<&AgentManager::SociatyAgentPlayers>("SociatyAgentPlayers")
        .Property<&AgentManager::Tips2>("Tips2")
        .Property<&AgentManager::Instance>("Instance")
        .Method<&AgentManager::ClientReceiveUpDateObj>("ClientReceiveUpDateObj")
        .Method<&AgentManager::Serialize>("Serialize")
        .Method<&AgentManager::SetPropData>("SetPropData")
        .Method<&AgentManager::NUPL_GetPropSize>("NUPL_GetPropSize")
        .Method<&AgentManager::IsFixedPropSize>("IsFixedPropSize")
        .Method<&AgentManager::IsEndNUPL>("IsEndNUPL")
        .Method<&AgentManager::RemovePropBuff>("RemovePropBuff")
        .Method<&AgentManager::AddAgent>("AddAgent")
        .Method<&AgentManager::RemoveAgent>("RemoveAgent")
        .Method<&AgentManager::ClearAgent>("ClearAgent")
        .Method<&AgentManager::AgentCampChanged>("AgentCampChanged")
        .Method<&AgentManager::GetAgentPlayers>("GetAgentPlayers")
        .Method<&AgentManager::GetAgentPlayerByCrid>("GetAgentPlayerByCrid")
        .Method<&AgentManager::AddTeamAgentPlayer>("AddTeamAgentPlayer")
        .Method<&AgentManager::RemoveTeamAgentPlayer>("RemoveTeamAgentPlayer")
        .Method<&AgentManager::AddSociatyAgentPlayer>("AddSociatyAgentPlayer")
        .Method<&AgentManager::RemoveSociatyAgentPlayer>("RemoveSociatyAgentPlayer")
        .Method<&AgentManager::UpdateSetsameScreenPlayer>("UpdateSetsameScreenPlayer")
        .Method<&AgentManager::IsShowAgent>("IsShowAgent")
        .Method<&AgentManager::SetAgentLayer>("SetAgentLayer")
        .Method<&AgentManager::SetAgentMonsterLayer>("SetAgentMonsterLayer")
        .Method<&AgentManager::SetPlaneAgentLayer>("SetPlaneAgentLayer")
        .Method<&AgentManager::SetPlaneEffect>("SetPlaneEffect")
        .Method<&AgentManager::IsFightOK>("IsFightOK")
        .Method<&AgentManager::SetGuildWarTeamId>("SetGuildWarTeamId")
        .Method<&AgentManager::SetGuildWarWeaponSp>("SetGuildWarWeaponSp")
        .Method<&AgentManager::SetBorderWarLetterSp>("SetBorderWarLetterSp")
        .Method<&AgentManager::SetVipLv>("SetVipLv")
        .Method<&AgentManager::SetMaterial>("SetMaterial");
    Describe<CDynamicObjectManage>("CDynamicObjectManage")
        .Hidden()
        .ReadOnly<&CDynamicObjectManage::ObjectParent>("ObjectParent")
        .Method<&CDynamicObjectManage::GetBrObjTypeParent>("GetBrObjTypeParent")
        .Method<&CDynamicObjectManage::GetRandomVector3>("GetRandomVector3")
        .Method<Takes<BrObjType, int, const std::shared_ptr<BaseAttribute>&>(&CDynamicObjectManage::CreateBrObject)>(
            "CreateBrObject")
        .Method<Takes<const std::shared_ptr<ItemAttribute>&>(&CDynamicObjectManage::CreateBrObject)>("CreateBrObject");
}

static void ExposeSceneManager() {
    using Scene = CSceneManager;
    using engine::Ref;
    Describe<Scene>("CSceneManager")
        .Base<engine::Component>()
        .Part<&Scene::CreateBrObjectManager>("CreateBrObjectManager")
        .Part<&Scene::AgentManager>("AgentManager")
        .Part<&Scene::ParticleMng>("ParticleMng")
        .Part<&Scene::EquipEffectMng>("EquipEffectMng")
        .Part<&Scene::IndividuationMng>("IndividuationMng")
        .Part<&Scene::PoolMng>("PoolMng")
        .ReadOnly<&Scene::UIBuffManager>("UIBuffManager")
        .ReadOnly<&Scene::EffectManager>("EffectManager")
        .Part<&Scene::CreateObjs>("CreateObjs")
        .Part<&Scene::DicNoDeleteObj>("DicNoDeleteObj")
        .ReadOnly<&Scene::CreateSceneObjs>("CreateSceneObjs")
        .ReadOnly<&Scene::TestCreateSceneObjs>("TestCreateSceneObjs")
        .Part<&Scene::NeedRefreshHudDic>("NeedRefreshHudDic")
        .Transient<&Scene::isAlreadyInGame>("isAlreadyInGame")
        .Transient<&Scene::needCreatePlayerRevive>("needCreatePlayerRevive")
        .Transient<&Scene::CurrentSceneWaitMainPlayerFinish>("CurrentSceneWaitMainPlayerFinish")
        .Transient<&Scene::OpenPanelSendByServer>("OpenPanelSendByServer")
        .Transient<&Scene::DungeonOrActOverTime>("DungeonOrActOverTime")
        .ReadOnly<&Scene::SceneID>("SceneID")
        .ReadOnly<&Scene::LastSceneID>("LastSceneID")
        .ReadOnly<&Scene::ScenceServerLogicId>("ScenceServerLogicId")
        .Transient<&Scene::MapInfo>("MapInfo")
        .ReadOnly<&Scene::ActivityID>("ActivityID")
        .Transient<&Scene::SceneType>("SceneType")
        .ReadOnly<&Scene::NextScenceId>("NextScenceId")
        .ReadOnly<&Scene::NextSceneServerLogicId>("NextSceneServerLogicId")
        .ReadOnly<&Scene::NextActivityId>("NextActivityId")
        .Transient<&Scene::CurrentSelectAgent>("CurrentSelectAgent")
        .Transient<&Scene::AutoSelectTarget>("AutoSelectTarget")
        .Transient<&Scene::CurSelectAlliedPlayerId>("CurSelectAlliedPlayerId")
        .Transient<&Scene::CurSelectAlliedPlayer>("CurSelectAlliedPlayer")
        .Transient<&Scene::CurrentBossAgent>("CurrentBossAgent")
        .Part<&Scene::BossAgentWaitList>("BossAgentWaitList")
        .Property<&Scene::UserInfo>("UserInfo")
        .Property<&Scene::isInGame, &Scene::SetIsInGame>("isInGame")
        .Property<&Scene::LoadOrderMng, &Scene::SetLoadOrderMng>("LoadOrderMng")
        .Property<&Scene::SceneRoleAttributes>("SceneRoleAttributes")
        .Method<&Scene::ClearData>("ClearData")
        .Method<&Scene::GetMapManager>("GetMapManager")
        .Method<&Scene::GetCreateBrObjectManager>("GetCreateBrObjectManager")
        .Method<&Scene::GetSceneResLoadMng>("GetSceneResLoadMng")
        .Method<&Scene::SetMainCamera>("SetMainCamera")
        .Method<&Scene::SetCameraLayerCullDistanceGround>("SetCameraLayerCullDistanceGround")
        .Method<&Scene::SetCameraLayerCullDistanceFly>("SetCameraLayerCullDistanceFly")
        .Method<&Scene::GetMainCamera>("GetMainCamera")
        .Method<&Scene::GetUICamera>("GetUICamera")
        .Method<&Scene::LoadNextScene>("LoadNextScene")
        .Method<&Scene::NeedToLoadNextScene>("NeedToLoadNextScene")
        .Method<&Scene::LoadScene>("LoadScene")
        .Method<&Scene::AddSceneObj>("AddSceneObj")
        .Method<&Scene::GetSceneObj>("GetSceneObj")
        .Method<Takes<uint8_t, int>(&Scene::DestroySceneObj)>("DestroySceneObj")
        .Method<Takes<int>(&Scene::DestroySceneObj)>("DestroySceneObj")
        .Method<&Scene::ReleaseSceneData>("ReleaseSceneData")
        .Method<&Scene::GetCurMapType>("GetCurMapType")
        .Method<&Scene::IsInFuben>("IsInFuben")
        .Method<&Scene::CreateSceneObj>("CreateSceneObj")
        .Method<&Scene::ClientReceiveUpDateCmd>("ClientReceiveUpDateCmd")
        .Method<&Scene::DealWithBuff>("DealWithBuff")
        .Method<&Scene::UpdataBuffData>("UpdataBuffData")
        .Method<&Scene::OnScenePlayDungeonEffectByDungeonType>("OnScenePlayDungeonEffectByDungeonType")
        .Method<&Scene::OnSetCancelManualSelectTarget>("OnSetCancelManualSelectTarget")
        .Method<&Scene::OnSetSelectAgentTarget>("OnSetSelectAgentTarget")
        .Method<&Scene::SetAgentMonsterSelectEffect>("SetAgentMonsterSelectEffect")
        .Method<&Scene::SetAgentPlayerSelectEffect>("SetAgentPlayerSelectEffect")
        .Method<&Scene::ShowPlayerHud>("ShowPlayerHud")
        .Method<&Scene::GetSelectEffectID>("GetSelectEffectID")
        .Method<&Scene::OnSetMainCameraLeayer>("OnSetMainCameraLeayer")
        .Method<&Scene::OnIsPlayPlot>("OnIsPlayPlot")
        .Method<&Scene::DealMonsterExclamation>("DealMonsterExclamation")
        .Method<&Scene::GetPlayerByGlobalId>("GetPlayerByGlobalId")
        .Method<&Scene::DisablePetCaptureCollider>("DisablePetCaptureCollider")
        .Method<&Scene::SelectAlliedPlayerByGlobalId>("SelectAlliedPlayerByGlobalId")
        .Method<&Scene::SelectAlliedPlayer>("SelectAlliedPlayer")
        .Method<&Scene::CancelSelectAlliedPlayer>("CancelSelectAlliedPlayer")
        .Method<&Scene::InitPetCaptureData>("InitPetCaptureData")
        .Method<&Scene::IsInPetCapture>("IsInPetCapture")
        .Method<&Scene::IsInEatChickenScene>("IsInEatChickenScene");
}

static void ExposeMainPlayer() {
    using User = CMainPlayerInfo;
    Describe<User>("CMainPlayerInfo")
        .Constructor<CSceneManager&>()
        .Transient<&User::GlobalDBID>("GlobalDBID")
        .Part<&User::RoleAttribute>("RoleAttribute")
        .Transient<&User::UnlockLevel>("UnlockLevel")
        .Transient<&User::PlaneTime>("PlaneTime")
        .Transient<&User::NotBindDiamond>("NotBindDiamond")
        .Transient<&User::BindDiamond>("BindDiamond")
        .Transient<&User::BindCoin>("BindCoin")
        .Transient<&User::NotBindCoin>("NotBindCoin")
        .ReadOnly<&User::MissionManager>("MissionManager")
        .ReadOnly<&User::NpcChatInfo>("NpcChatInfo")
        .Part<&User::BagManager>("BagManager")
        .ReadOnly<&User::DungeonManager>("DungeonManager")
        .ReadOnly<&User::GetGMManager>("GetGMManager")
        .ReadOnly<&User::GetMailManager>("GetMailManager")
        .ReadOnly<&User::GetCapsuleManager>("GetCapsuleManager")
        .ReadOnly<&User::GetReveiveManager>("GetReveiveManager")
        .ReadOnly<&User::GetPlayerGuideManager>("GetPlayerGuideManager")
        .ReadOnly<&User::GetMoviePlotManager>("GetMoviePlotManager")
        .ReadOnly<&User::GetShakeManager>("GetShakeManager")
        .Transient<&User::GetMoveCameraManager>("GetMoveCameraManager")
        .ReadOnly<&User::AutoAttackManager>("AutoAttackManager")
        .Part<&User::UseMedManager>("UseMedManager")
        .Part<&User::RewardManager>("RewardManager")
        .Part<&User::ActivityManager>("ActivityManager")
        .Part<&User::GuildManager>("GuildManager")
        .Part<&User::PlayerSettingManager>("PlayerSettingManager")
        .Part<&User::DangerSceneBossMng>("DangerSceneBossMng")
        .Part<&User::PointFlyManager>("PointFlyManager")
        .Transient<&User::PlotModelManager>("PlotModelManager")
        .Transient<&User::SequenceManager>("SequenceManager")
        .Transient<&User::LoadPromptManager>("LoadPromptManager")
        .ReadOnly<&User::WebBundlePromptManager>("WebBundlePromptManager")
        .ReadOnly<&User::DropManager>("DropManager")
        .ReadOnly<&User::AuctionManager>("AuctionManager")
        .ReadOnly<&User::FashionManager>("FashionManager")
        .ReadOnly<&User::LifeSkillManager>("LifeSkillManager")
        .ReadOnly<&User::PlaneManager>("PlaneManager")
        .Transient<&User::BroadcastMsgManager>("BroadcastMsgManager")
        .Transient<&User::TeamManager>("TeamManager")
        .ReadOnly<&User::LocalNotificationManager>("LocalNotificationManager")
        .Transient<&User::SelfSeek>("SelfSeek")
        .Part<&User::TransferIds>("TransferIds")
        .Transient<&User::TargetSceneId>("TargetSceneId")
        .Transient<&User::TargetPos>("TargetPos")
        .Transient<&User::AutoSeekEffect>("AutoSeekEffect")
        .Transient<&User::UserAreaMask>("UserAreaMask")
        .Transient<&User::IsFlyWingBar>("IsFlyWingBar")
        .Transient<&User::IsLockMode>("IsLockMode")
        .Transient<&User::IsOnRiding>("IsOnRiding")
        .Transient<&User::MoviePlotID>("MoviePlotID")
        .Transient<&User::PlotID>("PlotID")
        .Transient<&User::EndlessFBIndex>("EndlessFBIndex")
        .Transient<&User::CurFBIndex>("CurFBIndex")
        .Transient<&User::EndlessSweepState>("EndlessSweepState")
        .Part<&User::CacheSkilllvData>("CacheSkilllvData")
        .ReadOnly<&User::ShortcutSkills>("ShortcutSkills")
        .Transient<&User::LeaderEndPos>("LeaderEndPos")
        .Transient<&User::IsShowLeaderIcon>("IsShowLeaderIcon")
        .Transient<&User::IsTransmitEffect>("IsTransmitEffect")
        .Transient<&User::PlayRoleUpLevel>("PlayRoleUpLevel")
        .Transient<&User::PlayAccessTask>("PlayAccessTask")
        .Transient<&User::PlayComplateTask>("PlayComplateTask")
        .Transient<&User::PlayBossWarning>("PlayBossWarning")
        .Transient<&User::PlayCanSubmitTask>("PlayCanSubmitTask")
        .Transient<&User::PlayGetExpEffect>("PlayGetExpEffect")
        .Transient<&User::PlaySystemOpenUIEffect>("PlaySystemOpenUIEffect")
        .Transient<&User::PlayAchieveFinishEffect>("PlayAchieveFinishEffect")
        .Transient<&User::PlayGetNewEquipEffect>("PlayGetNewEquipEffect")
        .Transient<&User::PlayFightValue>("PlayFightValue")
        .Transient<&User::PlayEffectFinish>("PlayEffectFinish")
        .Transient<&User::SkillCoolDown>("SkillCoolDown")
        .Transient<&User::InitMainPanelShow>("InitMainPanelShow")
        .Transient<&User::DelegateMainPlayerMpChange>("DelegateMainPlayerMpChange")
        .Transient<&User::OnMultiHit>("OnMultiHit")
        .Transient<&User::DelegateSetMainPanelRideState>("DelegateSetMainPanelRideState")
        .Transient<&User::DelegateSetMainPanelFlyState>("DelegateSetMainPanelFlyState")
        .Transient<&User::DelegateSetMainPanelCollectButtonState>("DelegateSetMainPanelCollectButtonState")
        .Transient<&User::HideSkillTouch>("HideSkillTouch")
        .Transient<&User::ClickCollectButton>("ClickCollectButton")
        .Transient<&User::AfterLoadScene>("AfterLoadScene")
        .Transient<&User::MainPlayerFinish>("MainPlayerFinish")
        .Transient<&User::MainPanelRefreshPingValue>("MainPanelRefreshPingValue")
        .Transient<&User::m_CurCollectItem>("m_CurCollectItem")
        .Transient<&User::m_MainPanelShowCollectButtonsState>("m_MainPanelShowCollectButtonsState")
        .Part<&User::CapturePetList>("CapturePetList")
        .Property<&User::IsPlane>("IsPlane")
        .Property<&User::IsSeekTarget>("IsSeekTarget")
        .Property<&User::AutoSeekEffectIsOn, &User::SetAutoSeekEffectIsOn>("AutoSeekEffectIsOn")
        .Method<&User::CallPlaySystemOpenUIEffect>("CallPlaySystemOpenUIEffect")
        .Method<Takes<int>(&User::CallPlayAchieveFinishEffect)>("CallPlayAchieveFinishEffect")
        .Method<Takes<>(&User::CallPlayAchieveFinishEffect)>("CallPlayAchieveFinishEffect")
        .Method<&User::CallPlayGetNewEquipEffect>("CallPlayGetNewEquipEffect")
        .Method<&User::UpdateSkillList>("UpdateSkillList")
        .Method<&User::UpdateSkillShortcutList>("UpdateSkillShortcutList")
        .Method<&User::UpdateSkillRuneIndex>("UpdateSkillRuneIndex")
        .Method<&User::GetSkillLevel>("GetSkillLevel")
        .Method<&User::GetSubSkillIndex>("GetSubSkillIndex")
        .Method<&User::GetSkillLevelData>("GetSkillLevelData")
        .Method<&User::InitMng>("InitMng")
        .Method<&User::Update>("Update")
        .Method<&User::ClearData>("ClearData")
        .Method<&User::GetCurPlayer>("GetCurPlayer")
        .Method<&User::IsCurPlayer>("IsCurPlayer")
        .Method<&User::SetSeekData>("SetSeekData")
        .Method<&User::AddMainMessage>("AddMainMessage")
        .Method<&User::DealMainPlayerInfo>("DealMainPlayerInfo")
        .Method<&User::InitMainPlayerBaseInfo>("InitMainPlayerBaseInfo")
        .Method<&User::ClearMainPlayer>("ClearMainPlayer")
        .Method<&User::GetKeyBoardValue>("GetKeyBoardValue")
        .Method<&User::CreateLeaderEffect>("CreateLeaderEffect")
        .Method<&User::CloseLeaderEffect>("CloseLeaderEffect")
        .Method<&User::OnSetPlayerNavMesh>("OnSetPlayerNavMesh")
        .Method<&User::CreateLeaderInfoEffect>("CreateLeaderInfoEffect")
        .Method<&User::DelLeaderEffect>("DelLeaderEffect")
        .Method<&User::OnUpdateRotation>("OnUpdateRotation")
        .Method<&User::IsCreateScreenHpEffect>("IsCreateScreenHpEffect")
        .Method<&User::UpdatePlayerModel>("UpdatePlayerModel")
        .Method<&User::AutoFightOn>("AutoFightOn")
        .Method<&User::AutoFightOff>("AutoFightOff")
        .Method<&User::OnSkillCoolDown>("OnSkillCoolDown")
        .Method<&User::IsCoolingDownSkill>("IsCoolingDownSkill")
        .Method<&User::GetSkillCoolDownOverTime>("GetSkillCoolDownOverTime")
        .Method<&User::GetSkillCoolDownStartTime>("GetSkillCoolDownStartTime")
        .Method<&User::HasCoolingDownSkill>("HasCoolingDownSkill")
        .Method<&User::SetSkillPublicCdTime>("SetSkillPublicCdTime")
        .Method<&User::IsInSkillPublicCdTime>("IsInSkillPublicCdTime")
        .Method<&User::PlayTransferEffect>("PlayTransferEffect")
        .Method<&User::StopTransferEffect>("StopTransferEffect")
        .Method<&User::SetNewSystemIcon>("SetNewSystemIcon");
}

static void ExposeSmallParts() {
    Describe<ReviveDate>("ReviveDate")
        .Constructor<>()
        .Field<&ReviveDate::nRebornType>("nRebornType")
        .Field<&ReviveDate::nRebornTimes>("nRebornTimes")
        .Field<&ReviveDate::nRebornLastTime>("nRebornLastTime")
        .Field<&ReviveDate::nRebornCoolTime>("nRebornCoolTime");
    Describe<PlayerReviveManager>("PlayerReviveManager")
        .Hidden()
        .Method<&PlayerReviveManager::OnSetReviveDate>("OnSetReviveDate")
        .Method<&PlayerReviveManager::GetReviveDate>("GetReviveDate")
        .Method<&PlayerReviveManager::ClearData>("ClearData");
    Describe<CSafeZoneManager>("CSafeZoneManager")
        .Hidden()
        .Method<&CSafeZoneManager::InitAllAreaInfo>("InitAllAreaInfo")
        .Method<&CSafeZoneManager::GetSafeState>("GetSafeState")
        .Method<&CSafeZoneManager::UpdateZoneState>("UpdateZoneState")
        .Method<&CSafeZoneManager::GetMapType>("GetMapType")
        .Method<&CSafeZoneManager::ClearData>("ClearData");
    Describe<CTriggerPetCapture>("CTriggerPetCapture")
        .Hidden()
        .Base<engine::Component>()
        .Transient<&CTriggerPetCapture::AgentMonster>("AgentMonster")
        .Method<&CTriggerPetCapture::OnTriggerRefresh>("OnTriggerRefresh");
    Describe<CTriggerDoorButton>("CTriggerDoorButton").Hidden().Base<engine::Component>();
    Describe<CPlaneManager>("CPlaneManager")
        .Hidden()
        .Base<engine::Component>()
        .Transient<&CPlaneManager::IsLoadPlayerFinish>("IsLoadPlayerFinish")
        .Method<&CPlaneManager::OnPlayerLoadFinish>("OnPlayerLoadFinish")
        .Method<&CPlaneManager::Clear>("Clear");
}

static void ExposeCreation() {
    using Queue = CSceneResourceLoad;
    Describe<Queue>("CSceneResourceLoad")
        .Hidden()
        .Base<engine::Component>()
        .Method<&Queue::AddLoadResource>("AddLoadResource")
        .Method<&Queue::FinishLoadResource>("FinishLoadResource")
        .Method<&Queue::ClearLoadResource>("ClearLoadResource")
        .Method<&Queue::SetLoadSpeed>("SetLoadSpeed")
        .Method<&Queue::ClearLoadProgressEvent>("ClearLoadProgressEvent")
        .Method<&CSceneResourceLoad::InitLoadSpeed>("InitLoadSpeed");
    using Preloads = CLoadOrderManager;
    Describe<Preloads>("CLoadOrderManager")
        .Hidden()
        .Method<&Preloads::OnSetResourcesData>("OnSetResourcesData")
        .Method<&Preloads::SetObjectParent>("SetObjectParent")
        .Method<&Preloads::GetBrObjTypeParent>("GetBrObjTypeParent")
        .Method<&Preloads::IsShareResources>("IsShareResources")
        .Method<&Preloads::SetRoleLevel>("SetRoleLevel")
        .Method<&Preloads::SetRoleInfo>("SetRoleInfo")
        .Method<&Preloads::ClearData>("ClearData")
        .Method<&Preloads::IsFirstEnterGame>("IsFirstEnterGame");
}

static void ExposePools() {
    using Pool = CNewSpawnPool;
    Describe<Pool>("CNewSpawnPool")
        .Hidden()
        .ReadOnly<&Pool::poolName>("poolName")
        .ReadOnly<&Pool::AssetPath>("AssetPath")
        .Method<&Pool::BuildObj>("BuildObj", {engine::Vector3(), engine::Quaternion()})
        .Method<&Pool::ReleaseObj>("ReleaseObj")
        .Method<&Pool::DestroyObject>("DestroyObject")
        .Method<&Pool::ClearReleaseObject>("ClearReleaseObject")
        .Method<&Pool::Destroy>("Destroy")
        .Method<&Pool::GetCurrentPrefabNum>("GetCurrentPrefabNum")
        .Method<&Pool::GetAllPrefabNum>("GetAllPrefabNum");
    Describe<CPoolManage>("CPoolManage")
        .Hidden()
        .ReadOnly<&CPoolManage::UI>("UI")
        .ReadOnly<&CPoolManage::Particle>("Particle")
        .ReadOnly<&CPoolManage::Bullet>("Bullet")
        .ReadOnly<&CPoolManage::Npc>("Npc")
        .ReadOnly<&CPoolManage::Player>("Player")
        .ReadOnly<&CPoolManage::SpdItem>("SpdItem")
        .ReadOnly<&CPoolManage::Plot>("Plot")
        .ReadOnly<&CPoolManage::MapEffect>("MapEffect")
        .Property<&CPoolManage::PlayerSetting>("PlayerSetting")
        .Method<&CPoolManage::UpdateReleasePool>("UpdateReleasePool")
        .Method<&CPoolManage::Shutdown>("Shutdown")
        .Method<&CPoolManage::Startup>("Startup")
        .Method<&CPoolManage::InitTime>("InitTime");
}

void ExposeWorld() {
    ExposeKinds();
    ExposeBaseAttribute();
    ExposeRoleAttribute();
    ExposeMonsterAttribute();
    ExposeRegistries();
    ExposeSceneManager();
    ExposeMainPlayer();
    ExposeSmallParts();
    ExposeCreation();
    ExposePools();
}
