#include "exposed.h"

#include "engine/lua/lua_value.h"
#include "engine/members/describe.h"
#include "features/items/item_attribute.h"
#include "tables/data_table_manager.h"
#include "tables/records/activity_stage.h"
#include "tables/records/area_info.h"
#include "tables/records/capsule.h"
#include "tables/records/effect_info.h"
#include "tables/records/equip_force.h"
#include "tables/records/game_audio.h"
#include "tables/records/load_order_info.h"
#include "tables/records/map_info.h"
#include "tables/records/map_npc.h"
#include "tables/records/map_radar.h"
#include "tables/records/mission_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/mounts.h"
#include "tables/records/panel_name_info.h"
#include "tables/records/random_name.h"
#include "tables/records/reward_info.h"
#include "tables/records/role_date_info.h"
#include "tables/records/shapeshifting_info.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_main.h"
#include "tables/records/skill_scope.h"
#include "tables/records/table_define.h"
#include "tables/records/table_equip_attr_index.h"
#include "tables/records/txt_info.h"
#include "tables/table_data_mng.h"
#include "tables/table_list.h"

using engine::Describe;

namespace {

const engine::TypeInfo* TypeOfCell(CellKind kind) {
    return WithTypeOf(kind, []<class T>(std::type_identity<T>) { return &engine::TypeOf<T>(); });
}

engine::FieldInfo FieldOf(const TableColumn& column, bool writable = true) {
    return {
        .Name = column.Property.data(), .Type = TypeOfCell(column.Kind), .Offset = column.Offset, .Writable = writable};
}

// For record classes that are nothing but their columns: one piece of code describes them all.
class PlainRecord : public engine::ClassBuilder {
 public:
    explicit PlainRecord(const TableInfo& table) : ClassBuilder(*table.Class, table.ClassName, *table.Type, Steps) {
        m_Info.Hidden = true;
        for (const TableColumn& column : table.Columns) AddField(FieldOf(column));
    }

 private:
    static constexpr engine::ClassSteps Steps = {};
};

// For the others. Scripts find a global table only of those that they make themselves.
template <class T>
class DescribeRecord : public Describe<T> {
 public:
    explicit DescribeRecord(bool writable = true) : Describe<T>(T::ClassName) {
        this->m_Info.Hidden = true;
        for (const TableColumn& column : T::TableColumns()) this->AddField(FieldOf(column, writable));
    }
    Describe<T>& Global() {
        this->m_Info.Hidden = false;
        return this->template Constructor<>();
    }
};
constexpr bool ReadOnly = false;

// Scripts hand over the texts for the placeholders in a table of their own.
template <class T>
std::string FillFromTable(const T& record, const std::shared_ptr<engine::LuaTable>& strText) {
    std::vector<std::string> texts;
    constexpr int MostPlaceholders = 64;
    // Nil between them is an empty text.
    for (int i = 1; strText && i <= MostPlaceholders; ++i) {
        engine::Value text = strText->Get(i);
        if (text.IsNil()) continue;
        texts.resize(i);
        texts.back() = text.ToText();
    }
    return record.GetTextStringContent(texts);
}

void ExposeCharacterRecords() {
    DescribeRecord<RoleDateInfo>(ReadOnly).Global().Method<&RoleDateInfo::GetSkillList>("GetSkillList");
    DescribeRecord<MonsterInfo>()
        .Method<&MonsterInfo::GetMonsterState>("GetMonsterState")
        .Method<&MonsterInfo::IsDeadHitFly>("IsDeadHitFly")
        .Method<&MonsterInfo::GetDeadHitFlyDistance>("GetDeadHitFlyDistance")
        .Method<&MonsterInfo::IsRotation>("IsRotation")
        .Method<&MonsterInfo::IsTriggerHitEffect>("IsTriggerHitEffect");
    DescribeRecord<CModelResInfo>()
        .Method<&CModelResInfo::IsPlayerResource>("IsPlayerResource")
        .Method<&CModelResInfo::IsNullAnimationFile>("IsNullAnimationFile")
        .Method<&CModelResInfo::GetChangeType>("GetChangeType")
        .Method<&CModelResInfo::GetOffsetDistance>("GetOffsetDistance")
        .Method<&CModelResInfo::GetHitFlightTime>("GetHitFlightTime")
        .Method<&CModelResInfo::GetStartTime>("GetStartTime")
        .Method<&CModelResInfo::GetMoveTime>("GetMoveTime")
        .Method<&CModelResInfo::GetDistance>("GetDistance")
        .Method<&CModelResInfo::IsNullResource>("IsNullResource")
        .Method<&CModelResInfo::GetTargetObject>("GetTargetObject")
        .Method<&CModelResInfo::AddTargetVisibleList>("AddTargetVisibleList")
        .Method<&CModelResInfo::ChangTargetListValue>("ChangTargetListValue");
    DescribeRecord<CShapeshiftingInfo>()
        .Method<&CShapeshiftingInfo::GetShapeShiftType>("GetShapeShiftType")
        .Method<&CShapeshiftingInfo::IsUseSkill>("IsUseSkill")
        .Method<&CShapeshiftingInfo::GetSkillList>("GetSkillList");
    DescribeRecord<CMounts>()
        .Method<&CMounts::GetStandName>("GetStandName")
        .Method<&CMounts::GetWalkName>("GetWalkName")
        .Method<&CMounts::GetFinalModelID>("GetFinalModelID");
}

void ExposeSkillRecords() {
    DescribeRecord<SSkillMain>(ReadOnly)
        .Global()
        .Method<&SSkillMain::IsCanBreak>("IsCanBreak")
        .Method<&SSkillMain::GetMoveSkillTimeStart>("GetMoveSkillTimeStart")
        .Method<&SSkillMain::GetMoveSkillMoveTime>("GetMoveSkillMoveTime")
        .Method<&SSkillMain::GetSkillType>("GetSkillType");
    DescribeRecord<SSkillDate>()
        .Method<&SSkillDate::IsChangeAngle>("IsChangeAngle")
        .Method<&SSkillDate::IsReleaseSkill>("IsReleaseSkill")
        .Method<&SSkillDate::GetSkillRelationType>("GetSkillRelationType")
        .Method<&SSkillDate::GetSearchConditionType>("GetSearchConditionType")
        .Method<&SSkillDate::IsFriendTargetType>("IsFriendTargetType")
        .Method<&SSkillDate::IsFriendAndSelfTargetType>("IsFriendAndSelfTargetType")
        .Method<&SSkillDate::GetEffectID>("GetEffectID")
        .Method<&SSkillDate::GetAudioID>("GetAudioID")
        .Method<&SSkillDate::GetSkillScope>("GetSkillScope")
        .Method<&SSkillDate::IsNumenBySkill>("IsNumenBySkill")
        .Method<&SSkillDate::IsCurrentSkillMonster>("IsCurrentSkillMonster");
    DescribeRecord<CSkillScope>()
        .Method<&CSkillScope::GetZoneType>("GetZoneType")
        .Method<&CSkillScope::IsShowDamageScope>("IsShowDamageScope");
    // Its last columns are for reading only.
    Describe<CTableEquipAttrIndex>("CTableEquipAttrIndex")
        .Constructor<>()
        .Field<&CTableEquipAttrIndex::AttrID>("AttrID")
        .Field<&CTableEquipAttrIndex::FormulaType>("FormulaType")
        .Field<&CTableEquipAttrIndex::Ratio>("Ratio")
        .Field<&CTableEquipAttrIndex::EffectTypeID>("EffectTypeID")
        .Field<&CTableEquipAttrIndex::TextID>("TextID")
        .Field<&CTableEquipAttrIndex::PicterID>("PicterID")
        .ReadOnly<&CTableEquipAttrIndex::CalcFightAbility>("CalcFightAbility")
        .ReadOnly<&CTableEquipAttrIndex::AttrPricePara>("AttrPricePara")
        .ReadOnly<&CTableEquipAttrIndex::LevelPara>("LevelPara")
        .ReadOnly<&CTableEquipAttrIndex::UnitPara>("UnitPara")
        .Field<&CTableEquipAttrIndex::PicterID>("m_iPicterID")
        .Method<&CTableEquipAttrIndex::IsUseAdd>("IsUseAdd")
        .Method<&CTableEquipAttrIndex::IsUseMulti>("IsUseMulti")
        .Method<&CTableEquipAttrIndex::IsUseBaseMulti>("IsUseBaseMulti")
        .Method<&CTableEquipAttrIndex::CalculateEffectValue>("CalculateEffectValue")
        .Method<&CTableEquipAttrIndex::GetTextContent>("GetTextContent");
}

void ExposeWorldRecords() {
    DescribeRecord<MapInfo>()
        .Method<&MapInfo::IsForbidMount>("IsForbidMount")
        .Method<&MapInfo::IsWalk>("IsWalk")
        .Method<&MapInfo::IsFly>("IsFly")
        .Method<&MapInfo::IsLockPeace>("IsLockPeace");
    DescribeRecord<MapNpc>()
        .Method<&MapNpc::GetNpcType>("GetNpcType")
        .Method<&MapNpc::GetAIType>("GetAIType")
        .Method<&MapNpc::GetNpcName>("GetNpcName")
        .Method<&MapNpc::GetNPCTittle>("GetNPCTittle")
        .Method<&MapNpc::GetNPCContent>("GetNPCContent")
        .Method<&MapNpc::GetNameByRelation>("GetNameByRelation");
    DescribeRecord<AreaInfo>().Method<&AreaInfo::GetSpaceTypeLayerTittle>("GetSpaceTypeLayerTittle");
    DescribeRecord<CMapRadar>().Method<&CMapRadar::GetLayerTittle>("GetLayerTittle");
    DescribeRecord<MissionInfo>()
        .Method<&MissionInfo::GetTracePubilishMapIdLayerTittle>("GetTracePubilishMapIdLayerTittle")
        .Method<&MissionInfo::GetSpaceTypeAcceptLayerTittle>("GetSpaceTypeAcceptLayerTittle")
        .Method<&MissionInfo::GetSpaceTypeCompleteLayerTittle>("GetSpaceTypeCompleteLayerTittle");
    DescribeRecord<CLoadOrderInfo>()
        .Method<&CLoadOrderInfo::IsLoadResource>("IsLoadResource")
        .Method<&CLoadOrderInfo::IsPlatformLimit>("IsPlatformLimit")
        .Method<&CLoadOrderInfo::IsMemoryLimit>("IsMemoryLimit");
}

template <class Stage>
void ExposeStage() {
    DescribeRecord<Stage>()
        .template Method<&Stage::GetAllItems>("GetAllItems")
        .template Method<&Stage::GetAllItemNums>("GetAllItemNums")
        .template Method<&Stage::GetFirstItems>("GetFirstItems")
        .template Method<&Stage::GetFirstItemNums>("GetFirstItemNums");
}

void ExposeOtherRecords() {
    DescribeRecord<RewardInfo>().Method<&RewardInfo::GetAllItem>("GetAllItem");
    Describe<CTableDefine>("CTableDefine")
        .Constructor<>()
        .Field<&CTableDefine::DefineID>("DefineID")
        .Field<&CTableDefine::DefineContent>("DefineContent")
        .Method<&CTableDefine::GetStrContent>("GetStrContent")
        .Method<&CTableDefine::GetIntContent>("GetIntContent")
        .Method<&CTableDefine::GetFloatContent>("GetFloatContent")
        .Method<&CTableDefine::GetTextContent>("GetTextContent")
        .Method<&CTableDefine::GetTextStringContent>("GetTextStringContent")
        .Method<&FillFromTable<CTableDefine>>("GetTextStringContent", {nullptr})
        .Method<&CTableDefine::GetColorContent>("GetColorContent");
    DescribeRecord<TxtInfo>()
        .Property<&TxtInfo::m_str, [](TxtInfo& text, const std::string& value) { text.m_originalStr = value; }>("m_str")
        .Method<&TxtInfo::GetTextStringContent>("GetTextStringContent")
        .Method<&FillFromTable<TxtInfo>>("GetTextStringContent");
    DescribeRecord<CRandomName>()
        .Method<&CRandomName::GetTextStringContent>("GetTextStringContent")
        .Method<&FillFromTable<CRandomName>>("GetTextStringContent");
    DescribeRecord<CCapsule>(ReadOnly).Global();
    DescribeRecord<CPanelNameInfo>()
        .Property<&CPanelNameInfo::ResourcePath,
                  [](CPanelNameInfo& panel, const std::string& path) { panel.m_ResourcePath = path; }>("ResourcePath");
    DescribeRecord<CCreatePanelPara>()
        .Method<&CCreatePanelPara::GetLocalPos>("GetLocalPos")
        .Method<&CCreatePanelPara::GetRotationPos>("GetRotationPos")
        .Method<&CCreatePanelPara::IsBorder>("IsBorder");
    DescribeRecord<CUI3dResInfo>()
        .Method<&CUI3dResInfo::GetLocalPos>("GetLocalPos")
        .Method<&CUI3dResInfo::GetLocalRot>("GetLocalRot")
        .Method<&CUI3dResInfo::GetLocalScl>("GetLocalScl")
        .Method<&CUI3dResInfo::GetKeyList>("GetKeyList");
    DescribeRecord<EffectInfo>()
        .Method<&EffectInfo::GetPosOffset>("GetPosOffset")
        .Method<&EffectInfo::GetAudioPlayDelayTime>("GetAudioPlayDelayTime")
        .Method<&EffectInfo::IsPlayAudio>("IsPlayAudio");
    DescribeRecord<CGameAudio>()
        .Method<&CGameAudio::GetMusicType>("GetMusicType")
        .Method<&CGameAudio::GetMusicLoopState>("GetMusicLoopState")
        .Method<&CGameAudio::GetMusicPlayMeanWhile>("GetMusicPlayMeanWhile")
        .Method<&CGameAudio::IsTypeOverLap>("IsTypeOverLap")
        .Method<&CGameAudio::GetIsProbability>("GetIsProbability")
        .Method<&CGameAudio::GetAudioSourceVolume>("GetAudioSourceVolume")
        .Method<&CGameAudio::GetPlayProbability>("GetPlayProbability")
        .Method<&CGameAudio::ResourceNameOne>("ResourceNameOne")
        .Method<&CGameAudio::GetMusicNames>("GetMusicNames");
    DescribeRecord<CTableEquipForceEffect>().Method<&CTableEquipForceEffect::GetEffectIdAndColor>(
        "GetEffectIdAndColor");
    ExposeStage<CActivityEndlessFB>();
    ExposeStage<CActivityGod>();
    ExposeStage<CActivityJewel>();
}

void ExposeRegistry() {
    Describe<TableRow>("Row")
        .Field<&TableRow::Index>("Index")
        .Property<&TableRow::GetData>("data")
        .Method<&TableRow::GetData>("GetData")
        .Hidden();
    Describe<DataTable>("DataTable")
        .Field<&DataTable::size>("size")
        .ReadOnly<&DataTable::datamap>("datamap")
        .ReadOnly<&DataTable::tableName>("tableName")
        .Method<&DataTable::GetDataPath>("GetDataPath")
        .Method<&DataTable::ReadTable>("ReadTable")
        .Method<&DataTable::GetRowData>("GetRowData");
    Describe<DataTableManager>("DataTableManager")
        .Property<&DataTableManager::Instance>("Instance")
        .Transient<&DataTableManager::OnFinishLoadTable>("OnFinishLoadTable")
        .Method<&DataTableManager::ReadAllTable>("ReadAllTable")
        .Method<&DataTableManager::GetTable>("GetTable")
        .Method<&DataTableManager::GetRowData>("GetRowData")
        .Method<&DataTableManager::GetData>("GetData");
    Describe<CTableDataMng>("CTableDataMng")
        .Method<&CTableDataMng::TableName>("TableName")
        .Method<&CTableDataMng::BuildRow>("BuildRow")
        .Method<[](ENUM_TABLE_TYPE type, int index, bool printErrorLog) {
            return CTableDataMng::GetDataByRow(type, index, printErrorLog);
        }>("GetDataByRow", {true})
        .Method<[](ENUM_TABLE_TYPE type) { return CTableDataMng::GetData(type); }>("GetData");
}

}  // namespace

void ExposeTables() {
    for (const TableInfo& table : AllTables()) PlainRecord{table};
    for (const char* name : {"NpcData", "EffectData"}) PlainRecord{*FindTable(name)};
    ExposeCharacterRecords();
    ExposeSkillRecords();
    ExposeWorldRecords();
    ExposeOtherRecords();
    ExposeRegistry();
}
