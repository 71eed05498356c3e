#include "exposed.h"

#include "actors/agent_player.h"
#include "engine/lua/lua_value.h"
#include "engine/members/describe.h"
#include "engine/widgets/label.h"
#include "engine/widgets/progress_bar.h"
#include "features/activity_manager.h"
#include "features/auction_manager.h"
#include "features/capsule_manager.h"
#include "features/danger_scene_boss_manager.h"
#include "features/dungeon_manager.h"
#include "features/fashion_manager.h"
#include "features/guild_manager.h"
#include "features/individuation_manager.h"
#include "features/items/bag_manager.h"
#include "features/items/equip_use.h"
#include "features/items/item_attribute.h"
#include "features/items/use_medicine_manager.h"
#include "features/life_skill_manager.h"
#include "features/mail_manager.h"
#include "features/reward_manager.h"
#include "features/team_manager.h"
#include "models/look/equip_effect_manager.h"
#include "net/byte_buffer.h"
#include "tables/all_records.h"
#include "ui/3d_scene_ui_manager.h"
#include "world/main_player_info.h"

using engine::Describe;
using engine::Ref;
using engine::Takes;

static void ExposeInventory() {
    Describe<CBagManager>("CBagManager")
        .Constructor<CMainPlayerInfo&>()
        .Field<&CBagManager::BagCount>("BagCount")
        .Field<&CBagManager::BagNum>("BagNum")
        .Field<&CBagManager::UnlockTime>("UnlockTime")
        .Field<&CBagManager::AlreadySetBagNum>("AlreadySetBagNum")
        .Field<&CBagManager::IsUnlockingCell>("IsUnlockingCell")
        .Field<&CBagManager::IsBagDataInit>("IsBagDataInit")
        .Method<&CBagManager::ClearData>("ClearData")
        .Method<&CBagManager::ClearBagDataByServer>("ClearBagDataByServer")
        .Method<&CBagManager::SetBagUnlockTimeTask>("SetBagUnlockTimeTask")
        .Method<&CBagManager::SendUnlockMessage>("SendUnlockMessage")
        .Method<&CBagManager::AddGoodsItem>("AddGoodsItem")
        .Method<&CBagManager::RemoveGoodsItem>("RemoveGoodsItem")
        .Method<&CBagManager::UpdateItemNum>("UpdateItemNum")
        .Method<&CBagManager::UpdateItemPosOnlyOne>("UpdateItemPosOnlyOne")
        .Method<&CBagManager::ChangeItemPos>("ChangeItemPos")
        .Method<&CBagManager::BagSortOverRefreshPosUse>("BagSortOverRefreshPosUse")
        .Method<&CBagManager::SetSortType>("SetSortType")
        .Method<&CBagManager::ClearSortType>("ClearSortType")
        .Method<&CBagManager::GetEquipUse>("GetEquipUse")
        .Method<&CBagManager::GetGoodsItem>("GetGoodsItem")
        .Method<&CBagManager::GetSelectItemInfo>("GetSelectItemInfo")
        .Method<&CBagManager::GetGoodsItemCount>("GetGoodsItemCount")
        .Method<&CBagManager::GetGoodsByItemType>("GetGoodsByItemType")
        .Method<&CBagManager::GetGoodsByItemTagType>("GetGoodsByItemTagType")
        .Method<&CBagManager::GetCanAuctionItemInBag>("GetCanAuctionItemInBag")
        .Method<&CBagManager::GetExcelItemNum>("GetExcelItemNum")
        .Method<&CBagManager::IsExistItemByExcelID>("IsExistItemByExcelID")
        .Method<&CBagManager::GetCRIDByExcelID>("GetCRIDByExcelID")
        .Method<&CBagManager::GetItemByExcelID>("GetItemByExcelID")
        .Method<&CBagManager::GetCRIDSByExcelIDAndNums>("GetCRIDSByExcelIDAndNums")
        .Method<&CBagManager::GetItemByExcelIDAndNum>("GetItemByExcelIDAndNum")
        .Method<&CBagManager::CheckHasItemByItemCategory>("CheckHasItemByItemCategory")
        .Method<&CBagManager::CheckHasItemByItemCategoryLua>("CheckHasItemByItemCategoryLua")
        .Method<&CBagManager::GetPanelNoUsePos>("GetPanelNoUsePos")
        .Method<&CBagManager::GetPetPanelNoUsePos>("GetPetPanelNoUsePos")
        .Method<&CBagManager::GetAllCombineItemInfoList>("GetAllCombineItemInfoList")
        .Method<&CBagManager::GetItemAttributeListByExcelID>("GetItemAttributeListByExcelID")
        .Method<&CBagManager::GetCombineItemList>("GetCombineItemList")
        .Method<&CBagManager::GetCombineAllItemList>("GetCombineAllItemList")
        .Method<&CBagManager::GetMedExcelID>("GetMedExcelID")
        .Method<&CBagManager::GetMedExceptStoreMedExcelID>("GetMedExceptStoreMedExcelID")
        .Method<&CBagManager::GetAllMedExcelIDs>("GetAllMedExcelIDs")
        .Method<&CBagManager::GetEquipWithRandEff>("GetEquipWithRandEff")
        .Method<&CBagManager::GetEquipWithStarLv>("GetEquipWithStarLv")
        .Method<&CBagManager::GetEnchantItemsWithEnchant>("GetEnchantItemsWithEnchant")
        .Method<&CBagManager::GetGemsWithExcelIDRange>("GetGemsWithExcelIDRange")
        .Method<&CBagManager::GetArtifactItemsByExcelIDRange>("GetArtifactItemsByExcelIDRange")
        .Method<Takes<const std::shared_ptr<engine::LuaTable>&>(&CBagManager::GetCanPickUpListItem)>(
            "GetCanPickUpListItem")
        .Method<Takes<const CBagManager::Items&>(&CBagManager::GetCanPickUpListItem)>("GetCanPickUpListItem")
        .Property<&CBagManager::EmptyCellCount, &CBagManager::SetEmptyCellCount>("EmptyCellCount");
    Describe<CEquipUse>("CEquipUse")
        .Hidden()
        .Method<&CEquipUse::AddItem>("AddItem")
        .Method<&CEquipUse::RemoveItem>("RemoveItem")
        .Method<&CEquipUse::ChangeEquip>("ChangeEquip")
        .Method<&CEquipUse::GetEquipByEquipType>("GetEquipByEquipType")
        .Method<&CEquipUse::ClearEquipUse>("ClearEquipUse")
        .Method<&CEquipUse::CheckModelAndEquipEffect>("CheckModelAndEquipEffect")
        .Property<&CEquipUse::M_3dSceneUIMng, &CEquipUse::SetM_3dSceneUIMng>("M_3dSceneUIMng")
        .Property<&CEquipUse::EquipEffectMng, &CEquipUse::SetEquipEffectMng>("EquipEffectMng");
}

static void ExposePotions() {
    // Scripts write the switch to the preferences; writing it here does nothing.
    constexpr auto ignore = [](CUseMedicineManager&, bool) {};
    using Potions = CUseMedicineManager;
    Describe<Potions>("CUseMedicineManager")
        .Constructor<CMainPlayerInfo&>()
        .Transient<&Potions::CurrentSetMedExcelID>("CurrentSetMedExcelID")
        .Transient<&Potions::CurrentItemInfo>("CurrentItemInfo")
        .Transient<&Potions::CurrentHpRecoverPercent>("CurrentHpRecoverPercent")
        .Transient<&Potions::MainPanelUseMed>("MainPanelUseMed")
        .Transient<&Potions::CurrentSceneMapInfo>("CurrentSceneMapInfo")
        .Method<&Potions::Initialize>("Initialize")
        .Method<&Potions::ClearData>("ClearData")
        .Method<&Potions::UseMed>("UseMed")
        .Method<&Potions::AutoCheckHpUseMed>("AutoCheckHpUseMed")
        .Method<&Potions::ChangeHpCheckUseMed>("ChangeHpCheckUseMed")
        .Method<&Potions::CheckByLevelUp>("CheckByLevelUp")
        .Method<&Potions::AddItemCheckUseMed>("AddItemCheckUseMed")
        .Method<&Potions::AutoUpdateSettingMed>("AutoUpdateSettingMed")
        .Method<&Potions::SetCurrentUseMedExcelID>("SetCurrentUseMedExcelID")
        .Method<&Potions::SetCurrentUseMedExcelIDByLua>("SetCurrentUseMedExcelIDByLua")
        .Method<&Potions::StoCSetCurrentUseMedExcelID>("StoCSetCurrentUseMedExcelID")
        .Method<&Potions::SetCurrentHpPercent>("SetCurrentHpPercent")
        .Method<&Potions::StoCSetCurrentHpPercent>("StoCSetCurrentHpPercent")
        .Method<&Potions::InitPbValue>("InitPbValue")
        .Method<&Potions::SendUseMedMessage>("SendUseMedMessage")
        .Method<&Potions::SendSetUseMedExcelID>("SendSetUseMedExcelID")
        .Method<&Potions::UpdateCdTime>("UpdateCdTime")
        .Method<&Potions::UpdateCdTime>("UseMedCoolDown")
        .Property<&Potions::AutoChangeSetMed, ignore>("AutoChangeSetMed")
        .Property<&Potions::AutoChangeSetMed, ignore>("m_autoChangeSetMed");
}

static void ExposeRewardsAndActivities() {
    Describe<CRewardManager>("CRewardManager")
        .Constructor<CMainPlayerInfo&>()
        .Field<&CRewardManager::EveryDayLoginState>("EveryDayLoginState")
        .Field<&CRewardManager::EveryDayRewardGetState>("EveryDayRewardGetState")
        .Field<&CRewardManager::OnlineTime>("OnlineTime")
        .Field<&CRewardManager::ServerSendOnlineTime>("ServerSendOnlineTime")
        .Field<&CRewardManager::OnlineRewardGetState>("OnlineRewardGetState")
        .Field<&CRewardManager::RewardLvGetState>("RewardLvGetState")
        .Field<&CRewardManager::OfflineTimeLeft>("OfflineTimeLeft")
        .Field<&CRewardManager::OfflineResult>("OfflineResult")
        .Method<&CRewardManager::ClearData>("ClearData")
        .Method<&CRewardManager::GetState>("GetState")
        .Method<&CRewardManager::DealServerData>("DealServerData")
        .Method<&CRewardManager::IsCanGetReward>("IsCanGetReward")
        .Method<&CRewardManager::IsCanShowOnlineRedHint>("IsCanShowOnlineRedHint")
        .Method<&CRewardManager::OnlineTimeReachCallBack>("OnlineTimeReachCallBack")
        .Method<&CRewardManager::IsCanShowLevelupRewardRedHint>("IsCanShowLevelupRewardRedHint")
        .Method<&CRewardManager::IsCanShowOfflineRewardRedHint>("IsCanShowOfflineRewardRedHint");
    Describe<CActivityManager>("CActivityManager")
        .Constructor<>()
        .Field<&CActivityManager::IsSeekEvent>("IsSeekEvent")
        .Field<&CActivityManager::SceneID>("SceneID")
        .Field<&CActivityManager::m_bossPos>("m_bossPos")
        .Method<&CActivityManager::ClearData>("ClearData")
        .Method<&CActivityManager::AddActivity>("AddActivity")
        .Method<&CActivityManager::GetJoinTime>("GetJoinTime")
        .Method<&CActivityManager::GetMaxJoinTime>("GetMaxJoinTime")
        .Part<&CActivityManager::AllActivitiesInfo>("AllActivitiesInfo")
        .Method<Takes<int, uint8_t>(&CActivityManager::ChangeActivity)>("ChangeActivity")
        .Method<Takes<int, uint8_t, uint8_t>(&CActivityManager::ChangeActivity)>("ChangeActivity");
    Describe<ActivityBaseInfo>("ActivityBaseInfo")
        .Constructor<>()
        .Field<&ActivityBaseInfo::ActivityID>("ActivityID")
        .Field<&ActivityBaseInfo::PaticipateCount>("PaticipateCount")
        .Field<&ActivityBaseInfo::MaxPaticipateCountPerDay>("MaxPaticipateCountPerDay")
        .Field<&ActivityBaseInfo::OpenMonthDay>("OpenMonthDay")
        .Field<&ActivityBaseInfo::OpenDayOfWeek>("OpenDayOfWeek")
        .Field<&ActivityBaseInfo::OpenTimeSegment>("OpenTimeSegment")
        .Field<&ActivityBaseInfo::MinLevel>("MinLevel")
        .Field<&ActivityBaseInfo::MaxLevel>("MaxLevel");
    Describe<ActivityOpenTime>("ActivityOpenTime")
        .Constructor<>()
        .Field<&ActivityOpenTime::OpenTimeSegmentsOfDayBegin>("OpenTimeSegmentsOfDayBegin")
        .Field<&ActivityOpenTime::OpenTimeSegmentOfDayEnd>("OpenTimeSegmentOfDayEnd");
}

static void ExposeMailAndDungeons() {
    Describe<MailInfo>("MailInfo")
        .Constructor<>()
        .Field<&MailInfo::m_n64MailID>("m_n64MailID")
        .Field<&MailInfo::m_eMailType>("m_eMailType")
        .Field<&MailInfo::m_szTitle>("m_szTitle")
        .Field<&MailInfo::m_szName>("m_szName")
        .Field<&MailInfo::m_dwSenderID>("m_dwSenderID")
        .Field<&MailInfo::m_SendTime>("m_SendTime")
        .Field<&MailInfo::m_eState>("m_eState")
        .Field<&MailInfo::m_isNewMail>("m_isNewMail")
        .Field<&MailInfo::m_Content>("m_Content")
        .Field<&MailInfo::m_affixMoneySilver>("m_affixMoneySilver")
        .Field<&MailInfo::m_affixTongBao>("m_affixTongBao")
        .Field<&MailInfo::m_byItemNum>("m_byItemNum")
        .Field<&MailInfo::m_isRead>("m_isRead")
        .Field<&MailInfo::m_itemID>("m_itemID")
        .Field<&MailInfo::m_itemCount>("m_itemCount")
        .Field<&MailInfo::list>("list");
    Describe<MailManager>("MailManager")
        .Hidden()
        .Transient<&MailManager::MaxMailCount>("MaxMailCount")
        .Transient<&MailManager::NotReadMail>("NotReadMail")
        .Transient<&MailManager::IsNewMail>("IsNewMail")
        .Method<&MailManager::ClearData>("ClearData")
        .Method<&MailManager::AddMialInServer>("AddMialInServer")
        .Method<&MailManager::AddMailInServerContent>("AddMailInServerContent")
        .Method<&MailManager::IsReadMial>("IsReadMial")
        .Method<&MailManager::GetMailContent>("GetMailContent")
        .Method<&MailManager::GetAllMail>("GetAllMail")
        .Method<&MailManager::UpdateMailState>("UpdateMailState")
        .Method<&MailManager::DeleteMailByID>("DeleteMailByID")
        .Method<&MailManager::IsMailSuccess>("IsMailSuccess")
        .Method<&MailManager::UpdatePlayerMailCount>("UpdatePlayerMailCount")
        .Method<&MailManager::AddPlayerMail>("AddPlayerMail")
        .Method<&MailManager::IsCanAddHint>("IsCanAddHint");
    Describe<CapsuleInfo>("CapsuleInfo")
        .Constructor<>()
        .Field<&CapsuleInfo::m_nLotteryDrawID>("m_nLotteryDrawID")
        .Field<&CapsuleInfo::m_nLotteryLastTime>("m_nLotteryLastTime")
        .Field<&CapsuleInfo::m_nLotteryCoolTime>("m_nLotteryCoolTime")
        .Field<&CapsuleInfo::m_nLotteryTotalTimes>("m_nLotteryTotalTimes")
        .Field<&CapsuleInfo::m_nLottaryDayTimes>("m_nLottaryDayTimes")
        .Field<&CapsuleInfo::m_itemID>("m_itemID")
        .Field<&CapsuleInfo::m_itemCount>("m_itemCount")
        .Field<&CapsuleInfo::m_isPartner>("m_isPartner")
        .Field<&CapsuleInfo::list>("list");
    Describe<CDungeonManager>("CDungeonManager")
        .Hidden()
        .Method<&CDungeonManager::GetDungeonIDByMapID>("GetDungeonIDByMapID")
        .Method<&CDungeonManager::GetDungeonState>("GetDungeonState")
        .Method<&CDungeonManager::ClearData>("ClearData")
        .Method<&CDungeonManager::CheckAutoFight>("CheckAutoFight");
    using Bosses = CDangerSceneBossManager;
    Describe<Bosses>("CDangerSceneBossManager")
        .Constructor<>()
        .Transient<&Bosses::m_AllDangerBossInfoDic>("m_AllDangerBossInfoDic")
        .Transient<&Bosses::curBossInfo>("curBossInfo")
        .Transient<&Bosses::alreadySetBossInfo>("alreadySetBossInfo")
        .Method<&Bosses::GetBossInfo>("GetBossInfo")
        .Method<&Bosses::ClearData>("ClearData");
    using Boss = CDangerSceneBossManager::DangerBossInfo;
    Describe<Boss>("CDangerSceneBossManager.DangerBossInfo")
        .Hidden()
        .Field<&Boss::excelID>("excelID")
        .Field<&Boss::aliveType>("aliveType")
        .Field<&Boss::refreshPos>("refreshPos")
        .Field<&Boss::refreshTime>("refreshTime");
}

static void ExposeCatalogues() {
    Describe<CAuctionManager>("CAuctionManager")
        .Base<engine::Component>()
        .Method<&CAuctionManager::GetPropTextInfos>("GetPropTextInfos")
        .Method<&CAuctionManager::GetMainTypeInfos>("GetMainTypeInfos")
        .Method<&CAuctionManager::GetMainTypeTxtIds>("GetMainTypeTxtIds")
        .Method<&CAuctionManager::GetSubTypeInfos>("GetSubTypeInfos")
        .Method<&CAuctionManager::GetSubTypeTxtIds>("GetSubTypeTxtIds")
        .Method<&CAuctionManager::GetAuctionInfo>("GetAuctionInfo")
        .Method<&CAuctionManager::GetQualitys>("GetQualitys")
        .Method<&CAuctionManager::GetLevels>("GetLevels");
    using Name = CAuctionManager::PropTextInfo;
    Describe<Name>("CAuctionManager.PropTextInfo")
        .Hidden()
        .Field<&Name::ExcelIds>("ExcelIds")
        .Field<&Name::Text>("Text");
    using Entry = CAuctionManager::MenuTypeInfo;
    Describe<Entry>("CAuctionManager.MenuTypeInfo")
        .Hidden()
        .Field<&Entry::Type>("Type")
        .Field<&Entry::TextId>("TextId");
    Describe<CIndividuationManager>("CIndividuationManager")
        .Constructor<>()
        .Method<&CIndividuationManager::GetHairResID>("GetHairResID")
        .Method<&CIndividuationManager::GetHairColorResID>("GetHairColorResID")
        .Method<&CIndividuationManager::GetHeadResID>("GetHeadResID")
        .Method<&CIndividuationManager::ClearData>("ClearData");
    Describe<CFashionManager>("CFashionManager")
        .Base<engine::Component>()
        .Method<&CFashionManager::UpdateFashion>("UpdateFashion")
        .Method<&CFashionManager::GetFashionInfos>("GetFashionInfos")
        .Method<Takes<>(&CFashionManager::IsFashionExist)>("IsFashionExist")
        .Method<Takes<const Ref<Agent>&, int>(&CFashionManager::IsFashionExist)>("IsFashionExist");
    using Crafts = CLifeSkillManager;
    Describe<Crafts>("CLifeSkillManager")
        .Base<engine::Component>()
        .Method<&Crafts::OnInitLifeSkillData>("OnInitLifeSkillData")
        .Method<&Crafts::GetLifeSkill>("GetLifeSkill")
        .Method<&Crafts::GetLifeSkillsLvupPreviews>("GetLifeSkillsLvupPreviews")
        .Method<&Crafts::GetCLifeSkillsCreate>("GetCLifeSkillsCreate")
        .Method<&Crafts::GetItemLevelToLifeSkillsCreate>("GetItemLevelToLifeSkillsCreate")
        .Method<&Crafts::GetSkillLevelToLifeSkillsCreate>("GetSkillLevelToLifeSkillsCreate")
        .Method<&Crafts::GetLifeSkillParts>("GetLifeSkillParts")
        .Method<&Crafts::GetLifeSkillLevels>("GetLifeSkillLevels")
        .Method<&Crafts::GetOutputItems>("GetOutputItems")
        .Method<&Crafts::GetPreviewOutputItems>("GetPreviewOutputItems")
        .Method<&Crafts::GetLifeSkillProductionMaterials>("GetLifeSkillProductionMaterials")
        .Method<Takes<int>(&Crafts::GetLifeSkillLvup)>("GetLifeSkillLvup")
        .Method<Takes<int, int>(&Crafts::GetLifeSkillLvup)>("GetLifeSkillLvup");
    using Slot = CLifeSkillManager::ItemInfo;
    Describe<Slot>("CLifeSkillManager.ItemInfo")
        .Hidden()
        .Field<&Slot::ExcelId>("ExcelId")
        .Field<&Slot::Num>("Num")
        .Field<&Slot::Level>("Level");
}

static void ExposeCompany() {
    Describe<CGuildManager>("CGuildManager")
        .Constructor<>()
        .Field<&CGuildManager::GuildId>("GuildId")
        .Method<&CGuildManager::SetGuildIdNames>("SetGuildIdNames")
        .Method<&CGuildManager::UpdateAgentGuildName>("UpdateAgentGuildName")
        .Method<&CGuildManager::GetGuildName>("GetGuildName")
        .Method<&CGuildManager::GetGuildLevel>("GetGuildLevel")
        .Method<&CGuildManager::GetFlagName>("GetFlagName")
        .Method<&CGuildManager::GetGuildJobName>("GetGuildJobName")
        .Method<&CGuildManager::ClearData>("ClearData")
        .Field<&CGuildManager::GuildId>("m_GuildId");
    Describe<CTeamManager>("CTeamManager")
        .Base<engine::Component>()
        .Transient<&CTeamManager::HasTeam>("HasTeam")
        .Transient<&CTeamManager::FollowState>("FollowState")
        .Transient<&CTeamManager::LeaderSceneId>("LeaderSceneId")
        .Transient<&CTeamManager::LeaderPosX>("LeaderPosX")
        .Transient<&CTeamManager::LeaderPosZ>("LeaderPosZ")
        .Transient<&CTeamManager::SlotIndexInTeam>("SlotIndexInTeam")
        .Transient<&CTeamManager::MemberList>("MemberList")
        .Property<&CTeamManager::FollowingRange>("FollowingRange")
        .Property<&CTeamManager::RefollowDelayTime>("RefollowDelayTime")
        .Property<&CTeamManager::IsLeader>("IsLeader")
        .Property<&CTeamManager::IsFollowing>("IsFollowing")
        .Property<&CTeamManager::LeaderAgent>("LeaderAgent")
        .Method<&CTeamManager::AddMember>("AddMember")
        .Method<&CTeamManager::RemoveMember>("RemoveMember")
        .Method<&CTeamManager::ClearMemberList>("ClearMemberList")
        .Method<&CTeamManager::UpdateLeaderPosition>("UpdateLeaderPosition")
        .Method<&CTeamManager::GetLeaderPos>("GetLeaderPos")
        .Method<&CTeamManager::EnableFollowTime>("EnableFollowTime")
        .Method<&CTeamManager::ClearData>("ClearData")
        .Property<&CTeamManager::LeaderGlobalId, &CTeamManager::SetLeaderGlobalId>("LeaderGlobalId");
    Describe<CTeamFollowEffect>("CTeamFollowEffect")
        .Base<engine::Component>()
        .Hidden()
        .Field<&CTeamFollowEffect::TextId>("TextId")
        .Field<&CTeamFollowEffect::Space>("Space")
        .Field<&CTeamFollowEffect::m_Label>("m_Label");
}

void ExposeFeatureManagers() {
    ExposeInventory();
    ExposePotions();
    ExposeRewardsAndActivities();
    ExposeMailAndDungeons();
    ExposeCatalogues();
    ExposeCompany();
}
