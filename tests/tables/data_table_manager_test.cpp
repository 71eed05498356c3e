#include "tables/data_table_manager.h"

#include "assets/asset_manager.h"
#include "assets/resource_manager.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "engine/assets/asset_store.h"
#include "engine/lua/lua_state.h"
#include "engine/members/describe.h"
#include "exposed.h"
#include "scripting/lua_script_mgr.h"
#include "tables/data_table.h"
#include "tables/records/item_info.h"
#include "tables/table_data_mng.h"
#include "tests/support/bare_shell.h"
#include "tests/support/log_recorder.h"
#include "tests/support/tables.h"

namespace {

struct DataTableManagerTest : testing::Test {
    engine::App App;
    engine::Ref<engine::SceneObject> Shell = engine::SceneObject::Create("Shell");
    LogRecorder Errors{engine::LogKind::Error};
    int Finished = 0;

    DataTableManagerTest() {
        Ioo::SetManager(Shell->Add<BareShell>());
        DataTableManager::Instance().OnFinishLoadTable += [this] { ++Finished; };
    }

    void AddResources(std::vector<std::pair<std::string, std::string>> tables) {
        for (auto& [name, text] : tables) name = "AllPrefabs/Configs/ExcelData/" + name + ".txt";
        engine::Single<engine::AssetStore>().SetBuiltIn(engine::AssetFiles::OfTexts(std::move(tables)));
        Ioo::SetAssetBundleManager(Shell->Add<CAssetManager>());
        Shell->Add<ResourceManager>();
        App.Step();
    }
};

}  // namespace

TEST_F(DataTableManagerTest, ReportsItsProgressAndItsEnd) {
    std::vector<float> progress;
    EventDispatcher::AddEventListener<float>(Events::AssetLoadEvent::Load,
                                             [&](float value) { progress.push_back(value); });
    auto& tables = DataTableManager::Instance();
    tables.ReadAllTable();
    App.Step(3);
    EXPECT_EQ(Finished, 1);
    EXPECT_EQ(Errors.Texts, std::vector<std::string>{"数据表总大小:0"});
    ASSERT_EQ(progress.size(), 19u);
    EXPECT_FLOAT_EQ(progress.front(), 0.20054646f);
    EXPECT_FLOAT_EQ(progress.back(), 0.29890710f);
    for (const TableInfo& table : AllTables()) EXPECT_TRUE(tables.GetTable(table.Name)) << table.Name;
}

TEST_F(DataTableManagerTest, SpreadsTheTablesOverFrames) {
    const std::string head = "\r\n\r\n\r\n", big = head + std::string(300'000, ' ') + "\r\n";
    AddResources({{"achieve", big}, {"item", head + "7\t1"}, {"txt", head}});
    auto& tables = DataTableManager::Instance();
    tables.ReadAllTable();
    EXPECT_TRUE(tables.GetTable("achieve"));
    EXPECT_FALSE(tables.GetTable("item"));
    App.Step();
    EXPECT_TRUE(tables.GetTable("txt"));
    EXPECT_FALSE(tables.GetTable("union"));
    EXPECT_EQ(Finished, 0);
    App.Step();
    EXPECT_EQ(Finished, 1);
    EXPECT_TRUE(tables.GetRowData("item", 7).GetRecord<CItemInfo>());
    EXPECT_EQ(tables.GetTable("item")->size, 9);

    // A missing table is reported, and is there without rows.
    EXPECT_TRUE(tables.GetRowData("shop", 7).IsNil());
    EXPECT_EQ(
        std::ranges::count(Errors.Texts, "[LoadTable] Table asset is invalid. AllPrefabs/Configs/ExcelData/shop.txt"),
        1);

    tables.ReadAllTable();
    EXPECT_FALSE(tables.GetTable("item"));
    App.Step(2);
    EXPECT_EQ(Finished, 2);
}

TEST_F(DataTableManagerTest, ScriptsReadEveryCellOfEveryFile) {
    std::vector<std::pair<std::string, std::string>> files;
    for (const TableInfo& table : AllTables()) files.emplace_back(table.Name, TextOfOneRow(table));
    AddResources(std::move(files));
    DataTableManager::Instance().ReadAllTable();
    App.Step(2);
    EXPECT_EQ(Finished, 1);

    ExposeTables();
    engine::LuaState& lua = *LuaScriptMgr::Instance().lua;
    for (const TableInfo& table : AllTables()) {
        lua.Run(fmt::format("record = CTableDataMng.GetDataByRow({}, {})", int(table.Id), CellOf(table.Columns[0], 0)));
        for (size_t i = 0; i < table.Columns.size(); ++i) {
            const TableColumn& column = table.Columns[i];
            auto cell = lua.Run(fmt::format("return tostring(record.{})", column.Property));
            EXPECT_EQ(cell->at(0).ToText(), CellOf(column, i)) << table.Name << "." << column.Property;
        }
    }
}
