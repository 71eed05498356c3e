/*
 * Registers the managers for the bag, potions, rewards, activities, mail, dungeons, auctions,
 * fashion, crafts, guilds and teams, together with the small records they hand out, so that
 * scripts can use them by name. ExposeFeatureManagers runs one static function for each group of
 * related classes. No game logic runs here: a Describe chain only ties names to members, and a
 * script's call then goes to the member. Without a string the script name follows the C++ name,
 * odd spellings included, so a rename in a class also changes what scripts must write.
 */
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
    using Bag = CBagManager;
    // The constructor takes the player's info by reference, so a bag cannot be made without one. A
    // write to EmptyCellCount runs SetEmptyCellCount, while BagCount and BagNum are plain fields
    // with no code behind them. GetCanPickUpListItem is overloaded: one form takes a Lua table,
    // the other a list of items. Takes names the parameter type of each, because the address alone
    // would not say which is meant.
    Describe<Bag>("CBagManager")
        .Constructor<CMainPlayerInfo&>()
        .Fields<&Bag::BagCount, &Bag::BagNum, &Bag::UnlockTime, &Bag::AlreadySetBagNum, &Bag::IsUnlockingCell,
                &Bag::IsBagDataInit>()
        .Property<&Bag::EmptyCellCount, &Bag::SetEmptyCellCount>()
        .Methods<&Bag::ClearData, &Bag::ClearBagDataByServer, &Bag::SetBagUnlockTimeTask, &Bag::SendUnlockMessage,
                 &Bag::AddGoodsItem, &Bag::RemoveGoodsItem, &Bag::UpdateItemNum, &Bag::UpdateItemPosOnlyOne,
                 &Bag::ChangeItemPos, &Bag::BagSortOverRefreshPosUse, &Bag::SetSortType, &Bag::ClearSortType,
                 &Bag::GetEquipUse, &Bag::GetGoodsItem, &Bag::GetSelectItemInfo, &Bag::GetGoodsItemCount,
                 &Bag::GetGoodsByItemType, &Bag::GetGoodsByItemTagType, &Bag::GetCanAuctionItemInBag,
                 &Bag::GetExcelItemNum, &Bag::IsExistItemByExcelID, &Bag::GetCRIDByExcelID, &Bag::GetItemByExcelID,
                 &Bag::GetCRIDSByExcelIDAndNums, &Bag::GetItemByExcelIDAndNum, &Bag::CheckHasItemByItemCategory,
                 &Bag::CheckHasItemByItemCategoryLua, &Bag::GetPanelNoUsePos, &Bag::GetPetPanelNoUsePos,
                 &Bag::GetAllCombineItemInfoList, &Bag::GetItemAttributeListByExcelID, &Bag::GetCombineItemList,
                 &Bag::GetCombineAllItemList, &Bag::GetMedExcelID, &Bag::GetMedExceptStoreMedExcelID,
                 &Bag::GetAllMedExcelIDs, &Bag::GetEquipWithRandEff, &Bag::GetEquipWithStarLv,
                 &Bag::GetEnchantItemsWithEnchant, &Bag::GetGemsWithExcelIDRange, &Bag::GetArtifactItemsByExcelIDRange,
                 Takes<const std::shared_ptr<engine::LuaTable>&>(&Bag::GetCanPickUpListItem),
                 Takes<const Bag::Items&>(&Bag::GetCanPickUpListItem)>();
    // No constructor is registered, so scripts work with one that the game has made. Its two
    // managers are replaced through their setters and not by writing to a field.
    Describe<CEquipUse>("CEquipUse")
        .Hidden()
        .Property<&CEquipUse::M_3dSceneUIMng, &CEquipUse::SetM_3dSceneUIMng>()
        .Property<&CEquipUse::EquipEffectMng, &CEquipUse::SetEquipEffectMng>()
        .Methods<&CEquipUse::AddItem, &CEquipUse::RemoveItem, &CEquipUse::ChangeEquip, &CEquipUse::GetEquipByEquipType,
                 &CEquipUse::ClearEquipUse, &CEquipUse::CheckModelAndEquipEffect>();
}

static void ExposePotions() {
    // Scripts write the switch to the preferences; writing it here does nothing.
    constexpr auto ignore = [](CUseMedicineManager&, bool) {};
    using Potions = CUseMedicineManager;
    // AutoChangeSetMed can be read under two names, and both use the setter that ignores the
    // value; with it an assignment in a script is still accepted. UpdateCdTime likewise answers to
    // UseMedCoolDown as well. The ByLua and StoC forms of the setters, however, are methods of
    // their own and not second names, so they can't be swapped for one another.
    Describe<Potions>("CUseMedicineManager")
        .Constructor<CMainPlayerInfo&>()
        .Transient<&Potions::CurrentSetMedExcelID, &Potions::CurrentItemInfo, &Potions::CurrentHpRecoverPercent,
                   &Potions::MainPanelUseMed, &Potions::CurrentSceneMapInfo>()
        .Property<&Potions::AutoChangeSetMed, ignore>()
        .Property<&Potions::AutoChangeSetMed, ignore>("m_autoChangeSetMed")
        .Methods<&Potions::Initialize, &Potions::ClearData, &Potions::UseMed, &Potions::AutoCheckHpUseMed,
                 &Potions::ChangeHpCheckUseMed, &Potions::CheckByLevelUp, &Potions::AddItemCheckUseMed,
                 &Potions::AutoUpdateSettingMed, &Potions::SetCurrentUseMedExcelID,
                 &Potions::SetCurrentUseMedExcelIDByLua, &Potions::StoCSetCurrentUseMedExcelID,
                 &Potions::SetCurrentHpPercent, &Potions::StoCSetCurrentHpPercent, &Potions::InitPbValue,
                 &Potions::SendUseMedMessage, &Potions::SendSetUseMedExcelID, &Potions::UpdateCdTime>()
        .Method<&Potions::UpdateCdTime>("UseMedCoolDown");
}

static void ExposeRewardsAndActivities() {
    // The states and times are plain fields: a script that writes OnlineTime changes the number,
    // and no method of the manager runs because of it.
    Describe<CRewardManager>("CRewardManager")
        .Constructor<CMainPlayerInfo&>()
        .Fields<&CRewardManager::EveryDayLoginState, &CRewardManager::EveryDayRewardGetState,
                &CRewardManager::OnlineTime, &CRewardManager::ServerSendOnlineTime,
                &CRewardManager::OnlineRewardGetState, &CRewardManager::RewardLvGetState,
                &CRewardManager::OfflineTimeLeft, &CRewardManager::OfflineResult>()
        .Methods<&CRewardManager::ClearData, &CRewardManager::GetState, &CRewardManager::DealServerData,
                 &CRewardManager::IsCanGetReward, &CRewardManager::IsCanShowOnlineRedHint,
                 &CRewardManager::OnlineTimeReachCallBack, &CRewardManager::IsCanShowLevelupRewardRedHint,
                 &CRewardManager::IsCanShowOfflineRewardRedHint>();
    // AllActivitiesInfo is made together with the manager, and its methods use the map without a
    // null check, so the pointer must stay set. Of the two forms of ChangeActivity, the one with a
    // single count leaves the daily maximum as it was; Takes tells them apart by their parameters.
    Describe<CActivityManager>("CActivityManager")
        .Constructor<>()
        .Fields<&CActivityManager::IsSeekEvent, &CActivityManager::SceneID, &CActivityManager::m_bossPos>()
        .Part<&CActivityManager::AllActivitiesInfo>()
        .Methods<&CActivityManager::ClearData, &CActivityManager::AddActivity, &CActivityManager::GetJoinTime,
                 &CActivityManager::GetMaxJoinTime, Takes<int, uint8_t>(&CActivityManager::ChangeActivity),
                 Takes<int, uint8_t, uint8_t>(&CActivityManager::ChangeActivity)>();
    // Scripts can build such a record and pass it to AddActivity. The map holds the shared record
    // itself, so a later write to PaticipateCount shows up in GetJoinTime. A later write to
    // ActivityID, however, does not move the record to another key.
    Describe<ActivityBaseInfo>("ActivityBaseInfo")
        .Constructor<>()
        .Fields<&ActivityBaseInfo::ActivityID, &ActivityBaseInfo::PaticipateCount,
                &ActivityBaseInfo::MaxPaticipateCountPerDay, &ActivityBaseInfo::OpenMonthDay,
                &ActivityBaseInfo::OpenDayOfWeek, &ActivityBaseInfo::OpenTimeSegment, &ActivityBaseInfo::MinLevel,
                &ActivityBaseInfo::MaxLevel>();
    // The element type of OpenTimeSegment, with a constructor so that scripts can fill that list.
    // CActivityManager itself does not read the times.
    Describe<ActivityOpenTime>("ActivityOpenTime")
        .Constructor<>()
        .Fields<&ActivityOpenTime::OpenTimeSegmentsOfDayBegin, &ActivityOpenTime::OpenTimeSegmentOfDayEnd>();
}

static void ExposeMailAndDungeons() {
    // Scripts can make a mail and fill in its fields; the names keep their prefixes, since they
    // are taken from the members.
    Describe<MailInfo>("MailInfo")
        .Constructor<>()
        .Fields<&MailInfo::m_n64MailID, &MailInfo::m_eMailType, &MailInfo::m_szTitle, &MailInfo::m_szName,
                &MailInfo::m_dwSenderID, &MailInfo::m_SendTime, &MailInfo::m_eState, &MailInfo::m_isNewMail,
                &MailInfo::m_Content, &MailInfo::m_affixMoneySilver, &MailInfo::m_affixTongBao, &MailInfo::m_byItemNum,
                &MailInfo::m_isRead, &MailInfo::m_itemID, &MailInfo::m_itemCount, &MailInfo::list>();
    // AddMialInServer and IsReadMial carry the spelling of the class, and scripts have to call
    // them just so. Without a constructor here, scripts use the manager that the game holds.
    Describe<MailManager>("MailManager")
        .Hidden()
        .Transient<&MailManager::MaxMailCount, &MailManager::NotReadMail, &MailManager::IsNewMail>()
        .Methods<&MailManager::ClearData, &MailManager::AddMialInServer, &MailManager::AddMailInServerContent,
                 &MailManager::IsReadMial, &MailManager::GetMailContent, &MailManager::GetAllMail,
                 &MailManager::UpdateMailState, &MailManager::DeleteMailByID, &MailManager::IsMailSuccess,
                 &MailManager::UpdatePlayerMailCount, &MailManager::AddPlayerMail, &MailManager::IsCanAddHint>();
    // The list holds further records of the same type, so one record can carry several others.
    Describe<CapsuleInfo>("CapsuleInfo")
        .Constructor<>()
        .Fields<&CapsuleInfo::m_nLotteryDrawID, &CapsuleInfo::m_nLotteryLastTime, &CapsuleInfo::m_nLotteryCoolTime,
                &CapsuleInfo::m_nLotteryTotalTimes, &CapsuleInfo::m_nLottaryDayTimes, &CapsuleInfo::m_itemID,
                &CapsuleInfo::m_itemCount, &CapsuleInfo::m_isPartner, &CapsuleInfo::list>();
    // GetDungeonIDByMapID and ClearData lead back into Lua, to the functions of the same names in
    // DungeonManager. Those functions must therefore not call these in turn, or the calls would go
    // round without end.
    Describe<CDungeonManager>("CDungeonManager")
        .Hidden()
        .Methods<&CDungeonManager::GetDungeonIDByMapID, &CDungeonManager::GetDungeonState, &CDungeonManager::ClearData,
                 &CDungeonManager::CheckAutoFight>();
    using Bosses = CDangerSceneBossManager;
    // Whoever changes the map must also set alreadySetBossInfo to false, because GetBossInfo
    // returns its earlier choice as long as the flag is true. For example, if living boss 7 was
    // chosen and then dies, it stays the answer until the flag is reset, even if boss 5 is alive.
    Describe<Bosses>("CDangerSceneBossManager")
        .Constructor<>()
        .Transient<&Bosses::m_AllDangerBossInfoDic, &Bosses::curBossInfo, &Bosses::alreadySetBossInfo>()
        .Methods<&Bosses::GetBossInfo, &Bosses::ClearData>();
    using Boss = CDangerSceneBossManager::DangerBossInfo;
    // GetBossInfo takes only an aliveType of exactly 1 as living; any other value ranks with the
    // dead.
    Describe<Boss>("CDangerSceneBossManager.DangerBossInfo")
        .Hidden()
        .Fields<&Boss::excelID, &Boss::aliveType, &Boss::refreshPos, &Boss::refreshTime>();
}

static void ExposeCatalogues() {
    // Scripts can only ask here; the building of the indexes is not registered. The names are
    // close but the results differ: GetMainTypeTxtIds returns a menu of entries, GetSubTypeTxtIds
    // a plain list of text ids.
    Describe<CAuctionManager>("CAuctionManager")
        .Base<engine::Component>()
        .Methods<&CAuctionManager::GetPropTextInfos, &CAuctionManager::GetMainTypeInfos,
                 &CAuctionManager::GetMainTypeTxtIds, &CAuctionManager::GetSubTypeInfos,
                 &CAuctionManager::GetSubTypeTxtIds, &CAuctionManager::GetAuctionInfo, &CAuctionManager::GetQualitys,
                 &CAuctionManager::GetLevels>();
    using Name = CAuctionManager::PropTextInfo;
    // A search hands out the shared entries of the index itself, so a script that changes ExcelIds
    // also changes what later searches return.
    Describe<Name>("CAuctionManager.PropTextInfo").Hidden().Fields<&Name::ExcelIds, &Name::Text>();
    using Entry = CAuctionManager::MenuTypeInfo;
    // Entries are made anew for each menu, so unlike the names above, a change by a script stays
    // within that menu.
    Describe<Entry>("CAuctionManager.MenuTypeInfo").Hidden().Fields<&Entry::Type, &Entry::TextId>();
    // A plain object that scripts can construct, while the other managers in this group are
    // components and have no constructor here.
    Describe<CIndividuationManager>("CIndividuationManager")
        .Constructor<>()
        .Methods<&CIndividuationManager::GetHairResID, &CIndividuationManager::GetHairColorResID,
                 &CIndividuationManager::GetHeadResID, &CIndividuationManager::ClearData>();
    // IsFashionExist has a form without parameters, which the empty Takes picks, and one for an
    // agent and an int.
    Describe<CFashionManager>("CFashionManager")
        .Base<engine::Component>()
        .Methods<&CFashionManager::UpdateFashion, &CFashionManager::GetFashionInfos,
                 Takes<>(&CFashionManager::IsFashionExist),
                 Takes<const Ref<Agent>&, int>(&CFashionManager::IsFashionExist)>();
    using Crafts = CLifeSkillManager;
    // GetLifeSkillLvup is registered with one int and with two under the same name, so the number
    // of arguments tells which is meant.
    Describe<Crafts>("CLifeSkillManager")
        .Base<engine::Component>()
        .Methods<&Crafts::OnInitLifeSkillData, &Crafts::GetLifeSkill, &Crafts::GetLifeSkillsLvupPreviews,
                 &Crafts::GetCLifeSkillsCreate, &Crafts::GetItemLevelToLifeSkillsCreate,
                 &Crafts::GetSkillLevelToLifeSkillsCreate, &Crafts::GetLifeSkillParts, &Crafts::GetLifeSkillLevels,
                 &Crafts::GetOutputItems, &Crafts::GetPreviewOutputItems, &Crafts::GetLifeSkillProductionMaterials,
                 Takes<int>(&Crafts::GetLifeSkillLvup), Takes<int, int>(&Crafts::GetLifeSkillLvup)>();
    using Slot = CLifeSkillManager::ItemInfo;
    Describe<Slot>("CLifeSkillManager.ItemInfo").Hidden().Fields<&Slot::ExcelId, &Slot::Num, &Slot::Level>();
}

static void ExposeCompany() {
    // GuildId is also registered as m_GuildId; both names reach the same member, so a write under
    // one is seen under the other.
    Describe<CGuildManager>("CGuildManager")
        .Constructor<>()
        .Field<&CGuildManager::GuildId>()
        .Field<&CGuildManager::GuildId>("m_GuildId")
        .Methods<&CGuildManager::SetGuildIdNames, &CGuildManager::UpdateAgentGuildName, &CGuildManager::GetGuildName,
                 &CGuildManager::GetGuildLevel, &CGuildManager::GetFlagName, &CGuildManager::GetGuildJobName,
                 &CGuildManager::ClearData>();
    // Setting LeaderGlobalId runs SetLeaderGlobalId. The values under Properties, such as IsLeader
    // and LeaderAgent, are given with a getter alone, so scripts have them to read and not to set.
    Describe<CTeamManager>("CTeamManager")
        .Base<engine::Component>()
        .Transient<&CTeamManager::HasTeam, &CTeamManager::FollowState, &CTeamManager::LeaderSceneId,
                   &CTeamManager::LeaderPosX, &CTeamManager::LeaderPosZ, &CTeamManager::SlotIndexInTeam,
                   &CTeamManager::MemberList>()
        .Properties<&CTeamManager::FollowingRange, &CTeamManager::RefollowDelayTime, &CTeamManager::IsLeader,
                    &CTeamManager::IsFollowing, &CTeamManager::LeaderAgent>()
        .Property<&CTeamManager::LeaderGlobalId, &CTeamManager::SetLeaderGlobalId>()
        .Methods<&CTeamManager::AddMember, &CTeamManager::RemoveMember, &CTeamManager::ClearMemberList,
                 &CTeamManager::UpdateLeaderPosition, &CTeamManager::GetLeaderPos, &CTeamManager::EnableFollowTime,
                 &CTeamManager::ClearData>();
    // TextId, Space and the label are open as fields, so a script can change them without a method
    // in between.
    Describe<CTeamFollowEffect>("CTeamFollowEffect")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&CTeamFollowEffect::TextId, &CTeamFollowEffect::Space, &CTeamFollowEffect::m_Label>();
}

// The group functions are static and called from nowhere else, so a new group reaches the scripts
// only once it has a call here.
void ExposeFeatureManagers() {
    ExposeInventory();
    ExposePotions();
    ExposeRewardsAndActivities();
    ExposeMailAndDungeons();
    ExposeCatalogues();
    ExposeCompany();
}
