#include "exposed.h"

#include <gtest/gtest.h>

#include "engine/lua/lua_state.h"
#include "engine/members/type_of.h"
#include "scripting/lua_script_mgr.h"
#include "tables/records/skill_main.h"
#include "tables/records/txt_info.h"
#include "tables/table_data_mng.h"
#include "tests/support/tables.h"

TEST(ExposedTables, EveryColumnIsAFieldOfItsRecord) {
    ExposeTables();
    for (const TableInfo& table : AllTables()) {
        auto row = table.BuildRow();
        for (const TableColumn& column : table.Columns) {
            void* record = row->RecordAddress();
            const engine::FieldInfo* field = table.Class->FindField(column.Property, record);
            ASSERT_TRUE(field) << table.ClassName << "." << column.Property;
            EXPECT_EQ(field->Place(record), static_cast<char*>(row->RecordAddress()) + column.Offset);
        }
    }
}

TEST(ExposedTables, ScriptsFillTheTextsOfTheTables) {
    engine::App app;
    ExposeTables();
    engine::LuaState& lua = *LuaScriptMgr::Instance().lua;
    TxtInfo text;
    text.m_originalStr = "{0}/{1}";
    lua.SetGlobal("text", AddRow(text));
    EXPECT_EQ(lua.Run("return text:GetTextStringContent({3, 'x'})")->at(0).ToText(), "3/x");
    EXPECT_EQ(lua.Run("return CTableDefine():GetTextStringContent()")->at(0).ToText(), "0");
}

TEST(ExposedTables, ARecordReachesScriptsAsItsOwnClass) {
    engine::App app;
    ExposeTables();
    SSkillMain skill;
    skill.ID = 7;
    auto added = AddRow(skill);
    engine::Value record = CTableDataMng::GetDataByRow(ETT_SKILL_MAIN, 7);
    EXPECT_EQ(record.GetRecord<SSkillMain>(), added);
    EXPECT_FALSE(record.GetRecord<TxtInfo>());
    EXPECT_TRUE(CTableDataMng::GetDataByRow(ETT_JINGMAI, 7, false).IsNil());
}
