/*
 * Holds the catalogue of the data tables and the part of TableRow that depends on it. TableOf
 * turns a record class into a TableInfo; AllTables keeps those with a file, and FindTable adds two
 * without one and looks them all up by name. BuildRow makes an empty row that points back to its
 * info, and GetData and GetCell read the record through that pointer. The infos lie in static
 * arrays, built on first use, so pointers to them stay good while the program runs.
 */
#include "tables/table_list.h"

#include <unordered_map>

#include "engine/members/type_of.h"
#include "tables/all_records.h"

namespace {

// Takes everything but the id and the file flag from the record class itself, so a new table needs
// a class with TableName, ClassName and TableColumns(), and one line in the list below. The class
// T is known only here. Later code works with the plain fields, such as NewRow to make a row and
// Class to tell scripts what the record is.
template <class T>
TableInfo TableOf(ENUM_TABLE_TYPE id, bool hasFile = true) {
    // NewRow is a plain function pointer, so its lambda must not capture anything. It returns a
    // bare pointer that the caller has to own, as BuildRow does. Class and Type point to objects
    // that the info does not own; the one from typeid lasts until the program ends.
    return {.Id = id,
            .Name = T::TableName,
            .Columns = T::TableColumns(),
            .NewRow = []() -> TableRow* { return new StructRow<T>; },
            .HasFile = hasFile,
            .ClassName = T::ClassName,
            .Class = &engine::ClassOf<T>(),
            .Type = &typeid(T)};
}

}  // namespace

// The row keeps a bare pointer to this info, so the info has to outlive it. Those from AllTables
// and FindTable do; a local copy of one would not. Index stays 0 until the caller sets it.
std::shared_ptr<TableRow> TableInfo::BuildRow() const {
    // The shared_ptr owns the row at once. It also sets up enable_shared_from_this, without which
    // GetData could not get a shared pointer to its own row.
    std::shared_ptr<TableRow> row(NewRow());
    row->Table = this;
    return row;
}

// The pointer that goes out aims at the record but shares the ownership of the whole row, so the
// row lives on while a script holds only its record. This works for a row that a shared_ptr owns
// and whose Table is set, as BuildRow leaves it. On any other row shared_from_this throws
// std::bad_weak_ptr or Table is null. The void pointer has lost the record's type, so Table->Class
// goes with it.
engine::Value TableRow::GetData() {
    return engine::Record{std::shared_ptr<void>(shared_from_this(), RecordAddress()), Table->Class};
}

// Columns count from 0 in the order of the record's list. The `txt` table has three, so 0 to 2
// give a cell, while -1 and 3 give nil.
engine::Value TableRow::GetCell(int column) {
    if (column < 0 || column >= int(Table->Columns.size())) return {};
    const TableColumn& cell = Table->Columns[size_t(column)];
    // The type of a cell is known only at run time, as cell.Kind. WithTypeOf calls the lambda with
    // the matching C++ type, so that In<T> reads the member at its true width: in the `title`
    // table a uint8_t for `title_type`, but an int for `weight`.
    return WithTypeOf(cell.Kind,
                      [&]<class T>(std::type_identity<T>) { return engine::Value(cell.In<T>(RecordAddress())); });
}

// CTableDataMng::TableName uses the ids of these entries as indexes into an array, so an id must
// not be above ETT_ACTIVITY_JEWEL. It must not come twice either, or the later entry's name would
// replace the earlier one's.
std::span<const TableInfo> AllTables() {
    // Since the place of a line decides when its table loads, moving a line is a change of
    // behaviour. The order follows neither the ids nor the numbers in the names: CShopItem10 comes
    // between CShopItem1 and CShopItem2. The span takes its length from the array, so a new line
    // needs no count to be changed.
    static const TableInfo tables[] = {
        TableOf<CAcachieve>(EIT_ACACHIEVE),
        TableOf<CActivityCoinAndExpDice>(ETT_ACTIVITY_COINANDEXPDICE),
        TableOf<CActivityEndlessFB>(ETT_ACTIVITY_ENDLESSFB),
        TableOf<CActivityGeneralInfo>(ETT_ACTIVITY_GENERAL),
        TableOf<CActivityGod>(ETT_ACTIVITY_GOD),
        TableOf<CActivityJewel>(ETT_ACTIVITY_JEWEL),
        TableOf<CActivityInfo>(ETT_ACTIVITY_LIST),
        TableOf<CActivityWar>(ETT_ACTIVITY_WAR),
        TableOf<CActivityWeekly>(ETT_ACTIVITY_WEEKLY),
        TableOf<CActivityWeightInfo>(ETT_ACTIVITY_WEIGHT),
        TableOf<CWorldBossInfo>(ETT_WORLD_BOSS),
        TableOf<CAidate>(ETT_AIDATE),
        TableOf<AreaInfo>(ETT_AREA_DATA),
        TableOf<CArtifact>(ETT_ARTIFACT),
        TableOf<CArtifactFragment>(ETT_ARTIFACT_FRAGMENT),
        TableOf<CArtifactFragmentLevelup>(ETT_ARTIFACT_FRAGMENT_LEVELUP),
        TableOf<CArtifactLevelup>(ETT_ARTIFACT_LEVELUP),
        TableOf<CTableEquipAttrIndex>(ETT_EQUIP_ATTR_INDEX),
        TableOf<CAuctionInfo>(ETT_AUCTIONINFO),
        TableOf<CbagCost>(ETT_BAG_COST),
        TableOf<CBattleField>(ETT_BATTLEFIELD),
        TableOf<CArenaReward>(ETT_ARENA_REWARD),
        TableOf<CBattleFieldSeasonReward>(ETT_BATTLEFIELD_SEASONREWARD),
        TableOf<CMoveDateInfo>(EIT_MOVECAMERADATA),
        TableOf<CCampbordertask>(ETT_CAMP_BORDERTASK),
        TableOf<CCampbordertasktype>(ETT_CAMP_BORDERTASKTYPE),
        TableOf<CCampDonation>(ETT_CAMP_DONATION),
        TableOf<CCampLv>(ETT_CAMP_LV),
        TableOf<CCampSeal>(ETT_CAMP_SEAL),
        TableOf<CCapsule>(EIT_CAPSULE),
        TableOf<CPlotInfo>(EIT_CONVERSATION),
        TableOf<CCorpsbattlestore>(ETT_CORPS_BATTLE_STORE),
        TableOf<CCreatePanelPara>(EIT_CREATE_PANEL_PARA),
        TableOf<CCredit>(ETT_CREDIT),
        TableOf<CDailyNecessaryInfo>(EIT_DAILY_NECESSARY_INFO),
        TableOf<CDangerousSceneData>(ETT_DANGERSCENEDATA),
        TableOf<CDropDispose>(ETT_CDROPDISPOSE),
        TableOf<CDropPointInfo>(ETT_ITEM_GETWAY),
        TableOf<CDungeonInfo>(ETT_DUNGEON),
        TableOf<EffectInfo>(ETT_EFFECT),
        TableOf<CEffectExtensions>(ETT_EFFECT_EXTENSION),
        TableOf<CEnchantHole>(ETT_ENCHANT_HOLE),
        TableOf<CEnchantLevel>(ETT_ENCHANT_LEVEL),
        TableOf<CEnchantNeed>(ETT_ENCHANT_NEED),
        TableOf<EquipInfo>(ETT_EQUIP),
        TableOf<CTableEquipForce>(ETT_EQUIP_FORCE),
        TableOf<CTableEquipForceEffect>(ETT_EQUIP_FORCE_EFFECT),
        TableOf<CEquipForceNeed>(EIT_EQUIPFORCENEED),
        TableOf<CEquipSuit>(ETT_EQUIPSUIT),
        TableOf<CequipMake>(EIT_EQUIP_MAKE),
        TableOf<CEquipRandAttr>(ETT_EQUIP_RAND_EFF),
        TableOf<CTableExp>(ETT_EXP),
        TableOf<CFace>(ETT_FACE),
        TableOf<CFashion>(ETT_FASHION),
        TableOf<CFilmdataInfo>(EIT_FILM_DATA),
        TableOf<CFilmres>(ETT_FILMRES),
        TableOf<CFilmresChange>(EIT_FILM_CHANGE),
        TableOf<CFilmtriggerInfo>(EIT_FILM_TRIGGER),
        TableOf<CFriendliness>(ETT_FRIENDLINESS),
        TableOf<CGemEffect>(EIT_GEM_EFFECT),
        TableOf<CGemHole>(EIT_GEM_HOLE),
        TableOf<CGemNeed>(ETT_GEM_NEED),
        TableOf<CGenieData>(ETT_TABLE_GENDATA),
        TableOf<CGMCommand>(ETT_GMCOMMAND),
        TableOf<CGrowfund1>(ETT_GROW_FUND_1),
        TableOf<CGrowfund2>(ETT_GROW_FUND_2),
        TableOf<CGuideTittle>(EIT_GUIDETITTLE),
        TableOf<CHardcode>(EIT_HARDCODE),
        TableOf<CHonorMain>(ETT_HONOR_MAIN),
        TableOf<CHonorShow>(ETT_HONOR_SHOW),
        TableOf<CHonorType>(ETT_HONOR_TYPE),
        TableOf<CIndividuationInfo>(ETT_INDIVIDUATION),
        TableOf<CItemInfo>(ETT_ITEM),
        TableOf<CCompoundInfo>(ETT_COMPOUND),
        TableOf<CJackaroo>(EIT_JACKAROO),
        TableOf<CLifeSkills>(ETT_LIFESKILL),
        TableOf<CLifeSkillsCreate>(ETT_LIFESKILL_CREATE),
        TableOf<CLifeSkillsCreatePreview>(ETT_LIFESKILL_CREATE_PREVIEW),
        TableOf<CLifeSkillsLvup>(ETT_LIFESKILL_LVUP),
        TableOf<CLifeSkillsLvupPreview>(ETT_LIFESKILL_LVUP_PREVIEW),
        TableOf<CLimitRankAward>(ETT_LIMIT_TIME),
        TableOf<CLoadPrompt>(EIT_LOAD_PROMPT),
        TableOf<CLoadOrderInfo>(EIT_LOAD_ORDER),
        TableOf<CLosePromptInfo>(ETT_LOSE_PROMPT),
        TableOf<CMagicForge>(ETT_MAGICFORGE),
        TableOf<MapInfo>(ETT_MAPDATA),
        TableOf<MapNpc>(ETT_MAPNPC),
        TableOf<CMapRadar>(ETT_MAPRADAR),
        TableOf<CMapWorld>(ETT_MAPWORLD),
        TableOf<CModelResInfo>(ETT_MODELRES),
        TableOf<MonsterInfo>(ETT_MONSTER),
        TableOf<CMonsterSuit>(ETT_MONSTER_SUIT),
        TableOf<CMonthCard>(ETT_MONTHCARD),
        TableOf<CMounts>(ETT_MOUNTS),
        TableOf<CMountsAttr>(ETT_MOUNT_ATTR),
        TableOf<CMountsFoster>(ETT_MOUNT_FOSTER),
        TableOf<COfflineExp>(ETT_OFFLINE_EXP),
        TableOf<CPanelNameInfo>(ETT_PANELNAME),
        TableOf<CPetAttr>(ETT_PET_ATTR),
        TableOf<CPetCapture>(ETT_PET_CAPTURE),
        TableOf<CPetCombine>(ETT_PET_COMBINE),
        TableOf<CPetIntimate>(ETT_PET_INTIMATE),
        TableOf<CPetIntroduction>(ETT_PET_INTRO),
        TableOf<CPetLearnSkill>(ETT_PET_LEARNSKILL),
        TableOf<CPetMain>(ETT_PET_MAIN),
        TableOf<CPetQuality>(ETT_PET_QUALITY),
        TableOf<CPetSkill>(ETT_PET_SKILL),
        TableOf<CPetStarQuality>(ETT_PET_STAR_QUALITY),
        TableOf<CPetStarUp>(ETT_PET_STAR_UP),
        TableOf<AltaInfo>(ETT_ALTAS),
        TableOf<CPKSystemInfo>(ETT_PKSYSTEM),
        TableOf<CPlane>(ETT_PLANE),
        TableOf<CTableDefine>(ETT_DEFINE_CONFIG),
        TableOf<CPushInfo>(ETT_PUSH),
        TableOf<CRandomName>(EIT_RANDOMNAME),
        TableOf<CTableRankInfo>(ETT_Rank),
        TableOf<CRedhint>(ETT_REDHINT),
        TableOf<CEquipResolveBack>(ETT_RESOLVE_BACK),
        TableOf<CResourcesBack>(ETT_RESOURCES_BACK),
        TableOf<CResGroup>(EIT_LOAD_GROUP_ORDER),
        TableOf<RewardInfo>(ETT_REWARD),
        TableOf<CRewardAchieve>(ETT_REWARD_ACHIEVE),
        TableOf<CRewardLivenessInfo>(EIT_ACTIVE_INFO),
        TableOf<CRewardLogin>(ETT_REWARD_LOGIN),
        TableOf<CRewardLv>(ETT_REWARD_LV),
        TableOf<CRewardOl>(ETT_REWARD_OL),
        TableOf<CRewardShowInfo>(ETT_REWARDSHOW),
        TableOf<RoleAttributeInfo>(ETT_ROLE_ATTRIBUTE),
        TableOf<CCreatRoleInfo>(ETT_CREAT_ROLE),
        TableOf<RoleCultivateInfo>(ETT_ROLE_CULTIVATE),
        TableOf<RoleDateInfo>(ETT_ROLE_DATE),
        TableOf<CSceneCamera>(EIT_SCENECAMERA),
        TableOf<SceneTransfer>(ETT_SCENE_TRANSFER),
        TableOf<CshakeInfo>(EIT_SHAKEDATA),
        TableOf<CShapeshiftingInfo>(EIT_SHAPE_SHIFTING),
        TableOf<CShop>(ETT_SHOP),
        TableOf<CShopItem1>(ETT_SHOP_ITEM_1),
        TableOf<CShopItem10>(ETT_SHOP_ITEM_10),
        TableOf<CShopItem2>(ETT_SHOP_ITEM_2),
        TableOf<CShopItem3>(ETT_SHOP_ITEM_3),
        TableOf<CShopItem4>(ETT_SHOP_ITEM_4),
        TableOf<CShopItem5>(ETT_SHOP_ITEM_5),
        TableOf<CShopItem6>(ETT_SHOP_ITEM_6),
        TableOf<CShopItem7>(ETT_SHOP_ITEM_7),
        TableOf<CShopItem8>(ETT_SHOP_ITEM_8),
        TableOf<CShopItem9>(ETT_SHOP_ITEM_9),
        TableOf<CBuffInfo>(ETT_BUFFINFO),
        TableOf<SSkillBulletInfo>(ETT_SKILL_BULLET),
        TableOf<SSkillDate>(ETT_SKILL_DATE),
        TableOf<SSkillDataDamage>(ETT_SKILL_DAMAGE),
        TableOf<CSSkillLvUp>(ETT_SKILL_LVUP),
        TableOf<SSkillMain>(ETT_SKILL_MAIN),
        TableOf<CSSkillName>(ETT_SKILL_NAME),
        TableOf<CSkillScope>(ETT_SKILL_SCOPE),
        TableOf<CTalentSkill>(ETT_TALENT_SKILL),
        TableOf<CTalentLevel>(ETT_TALENT_LEVEL),
        TableOf<CTalentType>(ETT_TALENT_TYPE),
        TableOf<CGameAudio>(ETT_MUSIC),
        TableOf<CStronger>(ETT_STRONGER),
        TableOf<CStrongerActivity>(ETT_STRONGER_ACTIVITY),
        TableOf<CStrongerDivision>(ETT_STRONGER_DIVISION),
        TableOf<CSystemFlowTips>(ETT_SYSTEMFLOWTIPS),
        TableOf<CSystemExplainInfo>(ETT_SYSTEMEXPAIN),
        TableOf<CSystemOpenInfo>(ETT_SYSTEMOPEN),
        TableOf<CSystemTrailer>(ETT_SYSTEM_TRAILER),
        TableOf<MissionInfo>(ETT_MISSION),
        TableOf<CMission_Random>(ETT_MISSION_RANDOM),
        TableOf<CTeamRoom>(ETT_TEAMROOM),
        TableOf<CTitleInfo>(ETT_TITLE),
        TableOf<CTradable>(ETT_NOTBIND_MATCH_BIND),
        TableOf<TxtInfo>(ETT_TXT),
        TableOf<CUI3dResInfo>(ETT_UI3D_RES),
        TableOf<CGuildInfo>(ETT_GUILD_INFO),
        TableOf<CGuildBuilding>(ETT_GUILD_BUILDING),
        TableOf<CGuildBuildingTxt>(ETT_GUILD_BUILDING_TXT),
        TableOf<CUnionConvoy>(ETT_UNION_CONVOY),
        TableOf<CGuildDonation>(ETT_GUILD_DONATION),
        TableOf<CGuildRewardInfo>(ETT_GUILD_REWARD),
        TableOf<CGuildSkill>(ETT_GUILD_SKILL),
        TableOf<CGuildSkillLevel>(ETT_GUILD_SKILL_LEVEL),
        TableOf<CUnionWineBoss>(ETT_UNIONWINEBOSS),
    };
    return tables;
}

// Names have to match exactly, with their case: `title` finds the table of CTitleInfo, `Title`
// finds nothing.
const TableInfo* FindTable(std::string_view name) {
    // These two stay out of AllTables, so a loop over the tables to load does not meet them, and
    // their HasFile is false. The array has to be static and stand before the map, which keeps
    // pointers into it.
    static const TableInfo withoutFile[] = {
        TableOf<SEffectData>(ETT_SKILL_EFFECT, false),
        TableOf<SNPCData>(ETT_NPC, false),
    };
    // Built on the first call. The keys are views of the names and the values point into the two
    // static arrays, so nothing is copied. `emplace` keeps the first entry of a name: if two
    // tables shared one, the earlier in AllTables would win, and a table with a file would win
    // over one without.
    static const auto byName = [] {
        std::unordered_map<std::string_view, const TableInfo*> tables;
        for (const TableInfo& table : AllTables()) tables.emplace(table.Name, &table);
        for (const TableInfo& table : withoutFile) tables.emplace(table.Name, &table);
        return tables;
    }();
    auto found = byName.find(name);
    return found == byName.end() ? nullptr : found->second;
}
