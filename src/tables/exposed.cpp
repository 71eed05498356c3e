/*
 * Describes the data tables to the engine's class registry, so that scripts and calls by name can
 * reach records, their columns and their methods. ExposeTables runs it all: PlainRecord first
 * turns each TableInfo into a description made of columns alone, then the grouped helpers describe
 * the classes that need methods, a constructor or narrower access. PlainRecord and DescribeRecord
 * both pass columns through FieldOf, so a column added to a record's list appears here by itself.
 * CTableEquipAttrIndex and CTableDefine are the exceptions: their fields are listed by hand and
 * must be kept in step with the class.
 */
#include "exposed.h"

#include "engine/lua/lua_value.h"
#include "engine/members/describe.h"
#include "features/items/item_attribute.h"
#include "tables/data_table.h"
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

// Goes from a kind known only at run time to the engine's type object. For CellKind::UShort,
// WithTypeOf calls the lambda with uint16_t and the result is the address of TypeOf<uint16_t>().
// The address is kept in field descriptions, so it has to refer to an object that outlives them.
const engine::TypeInfo* TypeOfCell(CellKind kind) {
    return WithTypeOf(kind, []<class T>(std::type_identity<T>) { return &engine::TypeOf<T>(); });
}

// The field takes the property's name, not the header in the table's file: the column with the
// header "isshow" is described as IsRemind. data() hands over no length, which works because
// TABLE_COLUMN makes the name from a string literal, and that ends in a zero.
engine::FieldInfo FieldOf(const TableColumn& column, bool writable = true) {
    return {
        .Name = column.Property.data(), .Type = TypeOfCell(column.Kind), .Offset = column.Offset, .Writable = writable};
}

// Describes a record class that is nothing but its columns: one piece of code serves them all.
class PlainRecord : public engine::ClassBuilder {
 public:
    // Class, name and type come from the TableInfo at run time, so no template is instantiated for
    // each record. FieldOf is called without its second argument, which leaves all these columns
    // writable.
    explicit PlainRecord(const TableInfo& table) : ClassBuilder(*table.Class, table.ClassName, *table.Type, Steps) {
        m_Info.Hidden = true;
        for (const TableColumn& column : table.Columns) AddField(FieldOf(column));
    }

 private:
    // Static, because the base class constructor receives it before the members of a PlainRecord
    // would exist.
    static constexpr engine::ClassSteps Steps = {};
};

// Describes any other record class. Scripts find a global table only of those that they make themselves.
template <class T>
class DescribeRecord : public Describe<T> {
 public:
    // One flag decides for all columns of the class. A class that mixes writable and read-only
    // columns can't use this and has to list its fields through Describe.
    explicit DescribeRecord(bool writable = true) : Describe<T>(T::ClassName) {
        this->m_Info.Hidden = true;
        for (const TableColumn& column : T::TableColumns()) this->AddField(FieldOf(column, writable));
    }
    // Undoes the hiding done by the constructor and adds a constructor without arguments, so
    // scripts can both find the class and make an object of it. It returns the Describe<T> base,
    // on which the calls that follow in the chain then work.
    Describe<T>& Global() {
        this->m_Info.Hidden = false;
        return this->template Constructor<>();
    }
};
// Stands for the constructor's writable argument, hence false. It only makes calls such as
// DescribeRecord<CCapsule>(ReadOnly) readable.
constexpr bool ReadOnly = false;

// Scripts hand over the texts for the placeholders in a table of their own.
template <class T>
std::string FillFromTable(const T& record, const std::shared_ptr<engine::LuaTable>& strText) {
    // Stays empty when strText is null or holds nothing at the positions read, and the record is
    // then filled with no texts at all.
    std::vector<std::string> texts;
    // The loop can't stop at the first nil, since a text may follow it, so it needs a fixed end.
    // Positions above 64 are not read.
    constexpr int MostPlaceholders = 64;
    // A nil between the texts is an empty text.
    for (int i = 1; strText && i <= MostPlaceholders; ++i) {
        // Lua counts from 1, so the text at position i ends up at index i - 1 of the vector.
        engine::Value text = strText->Get(i);
        if (text.IsNil()) continue;
        // Growing to i also fills the gap left by skipped nils. With texts at 1 and 3 the size
        // goes from 1 to 3, index 1 becomes an empty string and back() is index 2. Nils after the
        // last text add nothing, so the size is the position of the last text.
        texts.resize(i);
        texts.back() = text.ToText();
    }
    return record.GetTextStringContent(texts);
}

// RoleDateInfo is the only class of this group that scripts can construct, and its columns are
// read-only.
void ExposeCharacterRecords() {
    DescribeRecord<RoleDateInfo>(ReadOnly).Global().Method<&RoleDateInfo::GetSkillList>();
    // Without ReadOnly the columns are writable, and without Global() the class stays hidden:
    // scripts can change a record that they are given, but find no global table for its class.
    DescribeRecord<MonsterInfo>()
        .Methods<&MonsterInfo::GetMonsterState, &MonsterInfo::IsDeadHitFly, &MonsterInfo::GetDeadHitFlyDistance,
                 &MonsterInfo::IsRotation, &MonsterInfo::IsTriggerHitEffect>();
    DescribeRecord<CModelResInfo>()
        .Methods<&CModelResInfo::IsPlayerResource, &CModelResInfo::IsNullAnimationFile, &CModelResInfo::GetChangeType,
                 &CModelResInfo::GetOffsetDistance, &CModelResInfo::GetHitFlightTime, &CModelResInfo::GetStartTime,
                 &CModelResInfo::GetMoveTime, &CModelResInfo::GetDistance, &CModelResInfo::IsNullResource,
                 &CModelResInfo::GetTargetObject, &CModelResInfo::AddTargetVisibleList,
                 &CModelResInfo::ChangTargetListValue>();
    DescribeRecord<CShapeshiftingInfo>()
        .Methods<&CShapeshiftingInfo::GetShapeShiftType, &CShapeshiftingInfo::IsUseSkill,
                 &CShapeshiftingInfo::GetSkillList>();
    DescribeRecord<CMounts>().Methods<&CMounts::GetStandName, &CMounts::GetWalkName, &CMounts::GetFinalModelID>();
}

// CTableEquipAttrIndex goes through Describe because just some of its columns are read-only. Its
// PicterID is registered twice, under its own name and as "m_iPicterID", and both names reach the
// same member.
void ExposeSkillRecords() {
    DescribeRecord<SSkillMain>(ReadOnly)
        .Global()
        .Methods<&SSkillMain::IsCanBreak, &SSkillMain::GetMoveSkillTimeStart, &SSkillMain::GetMoveSkillMoveTime,
                 &SSkillMain::GetSkillType>();
    DescribeRecord<SSkillDate>()
        .Methods<&SSkillDate::IsChangeAngle, &SSkillDate::IsReleaseSkill, &SSkillDate::GetSkillRelationType,
                 &SSkillDate::GetSearchConditionType, &SSkillDate::IsFriendTargetType,
                 &SSkillDate::IsFriendAndSelfTargetType, &SSkillDate::GetEffectID, &SSkillDate::GetAudioID,
                 &SSkillDate::GetSkillScope, &SSkillDate::IsNumenBySkill, &SSkillDate::IsCurrentSkillMonster>();
    DescribeRecord<CSkillScope>().Methods<&CSkillScope::GetZoneType, &CSkillScope::IsShowDamageScope>();
    // The last columns of this table are for reading only.
    Describe<CTableEquipAttrIndex>("CTableEquipAttrIndex")
        .Constructor<>()
        .Fields<&CTableEquipAttrIndex::AttrID, &CTableEquipAttrIndex::FormulaType, &CTableEquipAttrIndex::Ratio,
                &CTableEquipAttrIndex::EffectTypeID, &CTableEquipAttrIndex::TextID, &CTableEquipAttrIndex::PicterID>()
        .ReadOnly<&CTableEquipAttrIndex::CalcFightAbility, &CTableEquipAttrIndex::AttrPricePara,
                  &CTableEquipAttrIndex::LevelPara, &CTableEquipAttrIndex::UnitPara>()
        .Field<&CTableEquipAttrIndex::PicterID>("m_iPicterID")
        .Methods<&CTableEquipAttrIndex::IsUseAdd, &CTableEquipAttrIndex::IsUseMulti,
                 &CTableEquipAttrIndex::IsUseBaseMulti, &CTableEquipAttrIndex::CalculateEffectValue,
                 &CTableEquipAttrIndex::GetTextContent>();
}

// All classes of this group keep the defaults of DescribeRecord: hidden, with writable columns.
void ExposeWorldRecords() {
    DescribeRecord<MapInfo>()
        .Methods<&MapInfo::IsForbidMount, &MapInfo::IsWalk, &MapInfo::IsFly, &MapInfo::IsLockPeace>();
    DescribeRecord<MapNpc>()
        .Methods<&MapNpc::GetNpcType, &MapNpc::GetAIType, &MapNpc::GetNpcName, &MapNpc::GetNPCTittle,
                 &MapNpc::GetNPCContent, &MapNpc::GetNameByRelation>();
    DescribeRecord<AreaInfo>().Method<&AreaInfo::GetSpaceTypeLayerTittle>();
    DescribeRecord<CMapRadar>().Method<&CMapRadar::GetLayerTittle>();
    DescribeRecord<MissionInfo>()
        .Methods<&MissionInfo::GetTracePubilishMapIdLayerTittle, &MissionInfo::GetSpaceTypeAcceptLayerTittle,
                 &MissionInfo::GetSpaceTypeCompleteLayerTittle>();
    DescribeRecord<CLoadOrderInfo>()
        .Methods<&CLoadOrderInfo::IsLoadResource, &CLoadOrderInfo::IsPlatformLimit, &CLoadOrderInfo::IsMemoryLimit>();
}

// Serves the classes built on StageRewards. The four methods are inherited, so Stage has to offer
// them under exactly these names. The word "template" before Methods is required because the type
// of the builder depends on Stage.
template <class Stage>
void ExposeStage() {
    DescribeRecord<Stage>()
        .template Methods<&Stage::GetAllItems, &Stage::GetAllItemNums, &Stage::GetFirstItems,
                          &Stage::GetFirstItemNums>();
}

// CTableDefine, TxtInfo and CRandomName each register GetTextStringContent twice: the record's own
// method, and FillFromTable for scripts that pass a Lua table. The nullptr given for CTableDefine
// belongs to the strText parameter, and FillFromTable takes null as no texts.
void ExposeOtherRecords() {
    DescribeRecord<RewardInfo>().Method<&RewardInfo::GetAllItem>();
    Describe<CTableDefine>("CTableDefine")
        .Constructor<>()
        .Fields<&CTableDefine::DefineID, &CTableDefine::DefineContent>()
        .Methods<&CTableDefine::GetStrContent, &CTableDefine::GetIntContent, &CTableDefine::GetFloatContent,
                 &CTableDefine::GetTextContent, &CTableDefine::GetTextStringContent, &CTableDefine::GetColorContent>()
        .Method<&FillFromTable<CTableDefine>>("GetTextStringContent", {nullptr});
    // Reading the property runs the m_str() method, while writing stores into m_originalStr. What
    // a script reads back is therefore what m_str() makes of the stored text.
    DescribeRecord<TxtInfo>()
        .Property<&TxtInfo::m_str, [](TxtInfo& text, const std::string& value) { text.m_originalStr = value; }>()
        .Method<&TxtInfo::GetTextStringContent>()
        .Method<&FillFromTable<TxtInfo>>("GetTextStringContent");
    DescribeRecord<CRandomName>().Method<&CRandomName::GetTextStringContent>().Method<&FillFromTable<CRandomName>>(
        "GetTextStringContent");
    DescribeRecord<CCapsule>(ReadOnly).Global();
    // ResourcePath is split in the same way: reads go through ResourcePath, writes go straight to
    // m_ResourcePath.
    DescribeRecord<CPanelNameInfo>()
        .Property<&CPanelNameInfo::ResourcePath,
                  [](CPanelNameInfo& panel, const std::string& path) { panel.m_ResourcePath = path; }>();
    DescribeRecord<CCreatePanelPara>()
        .Methods<&CCreatePanelPara::GetLocalPos, &CCreatePanelPara::GetRotationPos, &CCreatePanelPara::IsBorder>();
    DescribeRecord<CUI3dResInfo>()
        .Methods<&CUI3dResInfo::GetLocalPos, &CUI3dResInfo::GetLocalRot, &CUI3dResInfo::GetLocalScl,
                 &CUI3dResInfo::GetKeyList>();
    DescribeRecord<EffectInfo>()
        .Methods<&EffectInfo::GetPosOffset, &EffectInfo::GetAudioPlayDelayTime, &EffectInfo::IsPlayAudio>();
    DescribeRecord<CGameAudio>()
        .Methods<&CGameAudio::GetMusicType, &CGameAudio::GetMusicLoopState, &CGameAudio::GetMusicPlayMeanWhile,
                 &CGameAudio::IsTypeOverLap, &CGameAudio::GetIsProbability, &CGameAudio::GetAudioSourceVolume,
                 &CGameAudio::GetPlayProbability, &CGameAudio::ResourceNameOne, &CGameAudio::GetMusicNames>();
    DescribeRecord<CTableEquipForceEffect>().Method<&CTableEquipForceEffect::GetEffectIdAndColor>();
    // The three stage classes differ in their columns, which DescribeRecord takes from each class,
    // but share their reward methods.
    ExposeStage<CActivityEndlessFB>();
    ExposeStage<CActivityGod>();
    ExposeStage<CActivityJewel>();
}

// Describes the tables themselves rather than their records. A row's GetData is offered both as
// the property "data" and as a method.
void ExposeRegistry() {
    Describe<TableRow>("Row")
        .Field<&TableRow::Index>()
        .Property<&TableRow::GetData>("data")
        .Method<&TableRow::GetData>()
        .Hidden();
    Describe<DataTable>("DataTable")
        .Field<&DataTable::size>()
        .ReadOnly<&DataTable::datamap, &DataTable::tableName>()
        .Methods<&DataTable::GetDataPath, &DataTable::ReadTable, &DataTable::GetRowData>();
    Describe<DataTableManager>("DataTableManager")
        .Property<&DataTableManager::Instance>()
        .Transient<&DataTableManager::OnFinishLoadTable>()
        .Methods<&DataTableManager::ReadAllTable, &DataTableManager::GetTable, &DataTableManager::GetRowData,
                 &DataTableManager::GetData>();
    // The lambdas fix the parameter lists under which GetDataByRow and GetData are registered. The
    // value true belongs to printErrorLog, the last parameter.
    Describe<CTableDataMng>("CTableDataMng")
        .Methods<&CTableDataMng::TableName, &CTableDataMng::BuildRow>()
        .Method<[](ENUM_TABLE_TYPE type, int index, bool printErrorLog) {
            return CTableDataMng::GetDataByRow(type, index, printErrorLog);
        }>("GetDataByRow", {true})
        .Method<[](ENUM_TABLE_TYPE type) { return CTableDataMng::GetData(type); }>("GetData");
}

}  // namespace

// The builders made here are temporaries that end with their statement, so a PlainRecord has to do
// all its work in its constructor.
void ExposeTables() {
    for (const TableInfo& table : AllTables()) PlainRecord{table};
    // The result of FindTable is dereferenced unchecked, so both names must remain known to it.
    for (const char* name : {"NpcData", "EffectData"}) PlainRecord{*FindTable(name)};
    ExposeCharacterRecords();
    ExposeSkillRecords();
    ExposeWorldRecords();
    ExposeOtherRecords();
    ExposeRegistry();
}
