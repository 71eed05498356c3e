/*
 * Builds a scene's walk grid out of falling cubes and keeps it in a file. CreateCube drops a cube
 * per cell, and those that vanish without ground block their neighbours through DestroyFinish.
 * GridOfCubes then turns the cubes into a GridInfo, taking the grid's origin and size from the
 * extent that CFallCube collects as cubes land, so saving belongs after the fall. LoadData goes
 * the other way and has RecoverCube put the cubes back. Both builders number the cubes from 0, row
 * after row along z, and m_FallCubes finds them by that id.
 */
#include "scene/content/cube_creator.h"

#include "assets/asset_path.h"
#include "core/logger.h"
#include "engine/assets/instantiate.h"
#include "engine/base/format.h"
#include "engine/base/integers.h"
#include "engine/cameras/camera.h"
#include "engine/files/file.h"
#include "engine/log/log.h"
#include "engine/scenes/scene.h"
#include "engine/widgets/touch_events.h"
#include "scene/content/fall_cube.h"

namespace {

// Nothing here sets this tag, so the template has to carry it; without it clicks flip nothing and
// ClearCubes destroys nothing.
constexpr const char* CubeTag = "GridCube";
// The builders pause after this many cubes, so a large grid is spread over many frames: 10000
// cubes take 196 pauses.
constexpr int CubesPerFrame = 51;
constexpr float ZoomPerWheelTurn = -20, PanPerPixel = 0.1f;
constexpr float HeightsPerUnit = 1000;

}  // namespace

void CubeCreator::Start() {
    std::filesystem::path folder = std::filesystem::path(AssetPath::EditorBundleInputPath()) / "Configs/SceneData/";
    m_FilePath = engine::Format("{0}{1}{2}", folder.string(), engine::App::Get().ActiveScene().Name, ".bytes");
    auto camera = Host().Find("Camera");
    // Without the camera no events are bound, so clicks do nothing either. The path is set before
    // this, so saving and loading still work.
    if (!camera) return engine::LogError("Expected a child \"Camera\" of the grid's editor, found none", this);
    m_Camera = camera->Get<engine::Camera>();

    auto& events = engine::Single<engine::TouchEvents>();
    events.Click += {this, &CubeCreator::OnCameraClick};
    events.Scroll += {this, &CubeCreator::OnCameraScroll};
}

// The middle button is no touch, so its drags are followed here.
void CubeCreator::Update() {
    const auto& input = engine::Single<engine::Input>();
    engine::Vector2 pointer = input.PointerPosition();
    // The drag comes before the position is renewed and before the release ends it. The frame of
    // the press therefore moves nothing, and the movement in the frame of the release still
    // counts.
    if (m_PanningFrom) OnCameraDrag(nullptr, pointer - *m_PanningFrom);
    if (m_PanningFrom || input.WentDown(engine::Key::MiddleButton)) m_PanningFrom = pointer;
    if (input.WentUp(engine::Key::MiddleButton)) m_PanningFrom.reset();
}

void CubeCreator::OnOverlay(engine::DebugOverlay& overlay) {
    if (overlay.Button("新建", engine::Rect{0, 0, 100, 50})) {
        ClearCubes();
        StartRoutine(CreateCube(m_Rect, m_GridSize));
    }
    if (overlay.Button("保存文件", engine::Rect{0, 80, 100, 50})) StartRoutine(CreateData());
    if (overlay.Button("编辑文件", engine::Rect{0, 160, 100, 50})) LoadData();
}

void CubeCreator::OnCameraClick(const Object& go) {
    if (!go) return;
    Logger::LogStep("OnCameraClick:::::go:::" + go->Name);
    if (auto cube = go->Get<CFallCube>(); cube && go->Tag == CubeTag) cube->SetBlock(!cube->Block());
}

void CubeCreator::OnCameraScroll(const Object& /*go*/, float delta) {
    // From a size of 50, one turn forward gives 30 and three turns stop at 1 instead of reaching
    // -10.
    if (m_Camera) m_Camera->OrthographicSize = std::max(m_Camera->OrthographicSize + delta * ZoomPerWheelTurn, 1.0f);
}

void CubeCreator::OnCameraDrag(const Object& /*go*/, engine::Vector2 delta) {
    if (!m_Camera || !m_PanningFrom) return;
    m_Camera->Placement().Move(engine::Vector3(delta.x, 0, delta.y) * -PanPerPixel, engine::Transform::Space::World);
}

void CubeCreator::ClearCubes() {
    if (m_GridInfo.xNum == 0 && m_GridInfo.zNum == 0) return;
    m_FallCubes.Clear();
    // Goes by the tag and not by the map, so cubes that the map no longer holds are destroyed as
    // well.
    for (const auto& cube : engine::FindAllTagged(CubeTag)) engine::Destroy(cube);
}

engine::Ref<CFallCube> CubeCreator::PutCube(engine::SceneObject& cube, float gridSize, int id, bool walkable) {
    cube.Placement().SetLocalScale({gridSize, 1, gridSize});
    auto falling = cube.Get<CFallCube>();
    if (!falling) return nullptr;
    falling->SetBlock(walkable);
    falling->CubeId = id;
    // A cube of an earlier grid makes room.
    if (auto* earlier = m_FallCubes.TryGet(id); earlier && *earlier) engine::Destroy(&(*earlier)->Host());
    m_FallCubes.Set(id, falling);
    return falling;
}

engine::Routine CubeCreator::CreateCube(engine::Rect rect, float gridSize) {
    // A step of 0 would never end the loops below. Written this way round, the test also turns
    // away NaN.
    if (!(gridSize > 0))
        throw std::invalid_argument(engine::Format("Expected a cell size above 0, found {0}", gridSize));
    Object parent = engine::SceneObject::Create("FallCubeParent");
    int id = 0;
    for (float z = rect.y; z < rect.y + rect.height; z += gridSize) {
        for (float x = rect.x; x < rect.x + rect.width; x += gridSize) {
            Object cube = engine::Instantiate(m_CubeTemplate, engine::Vector3(x + 0.5f, m_HeightY, z + 0.5f));
            cube->Placement().SetParent(&parent->Placement());
            cube->Name = engine::Format("{0}:::{1}", x, z);
            // Only cubes created here report that they found no ground; recovered ones take their
            // state from the file and leave their neighbours alone.
            if (auto falling = PutCube(*cube, gridSize, id, true))
                falling->EventDestroyFinish += {this, &CubeCreator::DestroyFinish};
            if (++id % CubesPerFrame == 0) co_await engine::EndOfFrame();
        }
    }
    co_await engine::Seconds(1);
}

// The grid is taken by value because the routine runs on over later frames, when m_GridInfo may
// have been replaced.
engine::Routine CubeCreator::RecoverCube(GridInfo grid) {
    engine::Rect rect = grid.Area();
    float gridSize = 1 / grid.rate;
    int id = 0;
    for (float z = rect.y; z < rect.y + rect.height; z += gridSize) {
        for (float x = rect.x; x < rect.x + rect.width; x += gridSize) {
            // No half is added as in CreateCube: the saved origin comes from the positions of
            // landed cubes, which already include it.
            Object cube = engine::Instantiate(m_CubeTemplate, engine::Vector3(x, m_HeightY, z));
            PutCube(*cube, gridSize, id, grid.IsWalkable(id));
            if (++id % CubesPerFrame == 0) co_await engine::EndOfFrame();
        }
    }
}

void CubeCreator::DestroyFinish(const Object& /*go*/, int index, float /*fTime*/) {
    SetRedCube(index);
    m_FallCubes.Remove(index);
}

void CubeCreator::SetRedCube(int Index) {
    int width = std::max(engine::ToInt32(m_Rect.width), 1), column = Index % width;
    // Keeps the block of cells from running over the end of a row into the next one. With a width
    // of 10, cell 20 is in column 0, so the ids are 10, 11, 20, 21, 30 and 31. Ids above or below
    // the grid are not in the map, and SetCubeState passes over them.
    int left = column > 0 ? -1 : 0, right = column < width - 1 ? 1 : 0;
    for (int row : {Index - width, Index, Index + width}) {
        for (int id = row + left; id <= row + right; ++id) SetCubeState(id);
    }
}

void CubeCreator::SetCubeState(int Index) {
    if (auto* cube = m_FallCubes.TryGet(Index); cube && *cube) (*cube)->SetBlock(false);
}

GridInfo CubeCreator::GridOfCubes() const {
    using engine::ToInt32;
    const CFallCube::Extent& landed = CFallCube::Landed();
    GridInfo grid;
    grid.x = landed.minX;
    grid.z = landed.minZ;
    // Both ends are cubes, hence the 1: landings from 20.5 to 29.5 with cells of size 1 make 10
    // columns.
    grid.xNum = ToInt32((landed.maxX - landed.minX) / m_GridSize + 1);
    grid.zNum = ToInt32((landed.maxZ - landed.minZ) / m_GridSize + 1);
    grid.rate = 1 / m_GridSize;
    grid.byData.resize(GetByteNum(grid.xNum, grid.zNum));

    for (const auto& [id, cube] : m_FallCubes) {
        engine::Vector3 place = cube ? cube->Placement().Position() : engine::Vector3();
        // Heights are stored in thousandths of a unit, and blocked cubes have one too, so this
        // comes before the test that skips them. An empty reference gives 0.
        grid.iData.push_back(ToInt32(place.y * HeightsPerUnit));
        int column = ToInt32((place.x - grid.x) / m_GridSize), row = ToInt32((place.z - grid.z) / m_GridSize);
        if (!cube || !cube->Block() || column < 0 || column >= grid.xNum || row < 0 || row >= grid.zNum) continue;
        size_t bit = size_t(row) * size_t(grid.xNum) + size_t(column);
        // A set bit means walkable, the lowest bit of a byte first. With 10 columns, row 1 and
        // column 3 give bit 13, which is bit 5 of byte 1.
        grid.byData[bit / 8] |= uint8_t(1 << bit % 8);
    }
    return grid;
}

engine::Routine CubeCreator::CreateData() {
    m_GridInfo = GridOfCubes();
    engine::File::WriteBytes(m_FilePath, m_GridInfo.Write());
    co_await engine::NextFrame();
}

void CubeCreator::LoadData() {
    if (!engine::File::Exists(m_FilePath))
        return engine::LogText(engine::Format("当前路径: {0} 文件不存在！！！", m_FilePath));
    std::optional<GridInfo> grid;
    try {
        grid = GridInfo::Read(engine::File::ReadBytes(m_FilePath), true);
    } catch (const engine::FileError&) {
        // Reported like a file that is no grid.
    }
    if (!grid) return engine::LogError("没有存档文件");
    // Has to come before ClearCubes, which does nothing while m_GridInfo is empty; cubes that were
    // never saved go this way too. A file that cannot be read has returned above and leaves the
    // present cubes standing.
    m_GridInfo = *grid;
    ClearCubes();
    StartRoutine(RecoverCube(m_GridInfo));
}
