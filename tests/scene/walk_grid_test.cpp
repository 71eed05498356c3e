#include "assets/asset_path.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/scenes/scene.h"
#include "scene/content/cube_creator.h"
#include "scene/content/fall_cube.h"
#include "scene/map_manager.h"
#include "tests/scene/field.h"
#include "tests/support/peak_memory.h"

namespace {

struct WalkGrids : ::testing::Test, GameShell {
    WalkGrids() {
        App.SetLayers(GameLayers());
        App.SetActiveScene(App.AddScene("Glade"));
    }
    void Enter(const std::vector<uint8_t>& file, const std::string& name = "Glade") {
        Map->ClearData();
        ShipFiles({{"AllPrefabs/Configs/SceneData/" + name + ".bytes", std::string(file.begin(), file.end())}});
        Scene->StartRoutine(Map->SetSceneMovePoint(Scene));
    }
    // "." can be walked on.
    std::string Rows(int x, int z, int width, int depth) const {
        std::string rows;
        for (int i = 0; i < width * depth; ++i)
            rows += std::string(i && i % width == 0 ? " " : "") +
                    (Map->IsCanPassCurrentPosition(x + i % width, z + i / width) ? "." : "#");
        return rows;
    }

    const GridInfo Small{100, 200, 3, 2, 1, {0b100101}};
    std::shared_ptr<CMapManager> Map = Scene->GetMapManager();
};

TEST_F(WalkGrids, LetEverythingPassUntilTheyAreFilledAndWhereThereIsNone) {
    Enter(Small.Write());
    EXPECT_EQ(Rows(99, 200, 5, 2), "..... .....");
    App.Step();
    EXPECT_EQ(Rows(99, 200, 5, 2), "#.#.# ###.#");
    Enter(Small.Write(), "Elsewhere");
    App.Step();
    EXPECT_EQ(Rows(99, 200, 5, 2), "..... .....");
}

TEST_F(WalkGrids, AreFilledOverSeveralFrames) {
    Enter(GridInfo{0, 0, 100, 100, 1, std::vector<uint8_t>(1250, 0xFF)}.Write());
    App.Step(2);
    Vector3 found;
    EXPECT_TRUE(Map->IsCurrentPositionMove({5, 0, 24.5f}, found));
    EXPECT_EQ(found, Vector3(5, 0, 23.5f));
    EXPECT_FALSE(Map->IsCurrentPositionMove({5, 0, 25.5f}, found));
}

TEST_F(WalkGrids, PullTheEndOfAPathBackToWhereOneCanStand) {
    Enter(Small.Write());
    App.Step();
    std::vector<Vector3> path{{100.1f, 0, 200.5f}, {101.52f, 0, 200.5f}};
    EXPECT_NEAR(Map->SetNewPosition(path).back().x, 100.97f, 1e-3);
    // The place of somebody who stands at the edge, as other clients know it.
    path.back().x = 101;
    EXPECT_EQ(Map->SetNewPosition(path).back().x, 101);
    EXPECT_EQ(RunScript("return Ioo.SceneManager:GetMapManager():IsCanPassCurrentPosition(101, 200)"), "False");
}

TEST_F(WalkGrids, ThatAreCutOrLieGiveOneMessage) {
    auto cut = [&](size_t length) {
        auto file = Small.Write();
        file.resize(length);
        return file;
    };
    auto longBits = Small.Write(), negativeBits = longBits;
    longBits[23] = 0x7F;
    negativeBits[23] = 0xFF;
    const std::vector<uint8_t> files[] = {
        cut(10),
        cut(24),
        longBits,
        negativeBits,
        GridInfo{0, 0, 60000, 60000, 1, {1}}.Write(),
        GridInfo{0, 0, -2, -2, 1, {1}}.Write(),
        GridInfo{0, 0, 2, 2, 0, {1}}.Write(),
        GridInfo{0, 0, 2, 2, 1e-4f, {1}}.Write(),
        GridInfo{0, 0, 2, 2, 1e9f, {1}}.Write(),
        GridInfo{1e9f, 0, 2, 2, 1, {1}}.Write(),
        GridInfo{NAN, 0, 2, 2, 1, {1}}.Write(),
    };
    for (const auto& file : files) {
        LogRecorder errors(engine::LogKind::Error);
        Enter(file);
        App.Step(2);
        EXPECT_EQ(errors.Texts.size(), 1u) << &file - files;
        EXPECT_EQ(Rows(0, 0, 2, 2), ".. ..") << &file - files;
    }
}

TEST_F(WalkGrids, FarFromTheOriginTakeMemoryOnlyForTheirOwnCells) {
    size_t before = HeapBytes();
    Enter(GridInfo{60000, 60000, 3, 2, 1, Small.byData}.Write());
    App.Step();
    EXPECT_EQ(Rows(59999, 60000, 5, 2), "#.#.# ###.#");
    EXPECT_LT(HeapBytes(), before + 1'000'000);
}

TEST_F(WalkGrids, ReadBackWhatTheEditorWrites) {
    engine::TemporaryFolder project;
    engine::Folder::Create(project.Path + "/Game");
    engine::Single<engine::DataRoots>().Package = project.Path + "/Game";
    ExposeGame();
    for (int cell = 0; cell < 24; ++cell) {
        auto ground = SceneObject::Create("Ground")->Add<engine::BoxCollider>();
        ground->SetCenter({30.5f + float(cell % 6), 0, 40.5f + float(cell / 6)});
        bool isHole = cell == 6;
        ground->Host().SetLayer(App.LayerNumber(isHole ? "Default" : "NavMesh"));
    }
    auto editor = SceneObject::Create("Editor")->Add<CubeCreator>();
    SceneObject::Create("Camera", &editor->Placement())->Add<engine::Camera>();
    editor->m_CubeTemplate = MakeTemplate(R"({"tag": "GridCube", "components": [
        {"class": "BoxCollider", "IsTrigger": true, "Size": [0.5, 1, 0.5]},
        {"class": "CFallCube", "m_fallSpeed": 5, "m_livingTime": 1}]})");
    editor->m_HeightY = 2;
    editor->m_Rect = {30, 40, 6, 4};
    auto press = [&](float fromTop) {
        auto& fingers = engine::Single<engine::Input>();
        fingers.TouchDown(0, {50, 1080 - fromTop});
        fingers.TouchUp(0);
        App.Step(40);
    };
    auto saved = [&] {
        press(100);
        Enter(engine::File::ReadBytes(AssetPath::EditorBundleInputPath() + "/Configs/SceneData/Glade.bytes"));
        App.Step();
        return Rows(30, 40, 6, 4);
    };

    press(20);
    editor->OnCameraClick(engine::FindActive("34:::43"));
    EXPECT_EQ(saved(), "##.... ##.... ##.... ....#.");
    press(180);
    EXPECT_EQ(saved(), "##.... ##.... ##.... ....#.") << "after loading the file again";
}

}  // namespace
