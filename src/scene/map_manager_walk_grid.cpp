// Where characters may stand.
#include "actors/agent_player.h"
#include "assets/asset_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/assets/text_asset.h"
#include "engine/base/integers.h"
#include "engine/scenes/scene.h"
#include "scene/map_manager.h"
#include "world/base_attribute.h"

using engine::ToInt32;

namespace {

constexpr int CellsPerFrame = 1200;
// The end of a path is pulled back by at most so many steps of this length.
constexpr int StepsBack = 50;
constexpr float StepBackLength = 0.05f;
// Places travel in twentieths. Whoever stands at the edge of a blocked cell may be sent to a place just inside of it.
constexpr float PlaceRounding = 0.026f;
// The cell itself comes first.
constexpr std::pair<int, int> Neighbours[] = {{0, 0},  {0, 1},  {0, -1}, {1, 0},  {1, 1},
                                              {1, -1}, {-1, 0}, {-1, 1}, {-1, -1}};

std::optional<GridInfo> LoadGridOfScene() {
    std::string file = engine::Format("AllPrefabs/Configs/SceneData/{0}.bytes", engine::App::Get().ActiveScene().Name);
    auto assets = Ioo::AssetBundleManager();
    auto asset = assets ? assets->Load<engine::TextAsset>(file) : nullptr;
    if (!asset || asset->Bytes->empty()) {
        engine::LogError("没有存档文件: " + file);
        return {};
    }
    auto bytes = asset->Bytes;
    assets->UnloadAsset(file, asset);
    auto grid = GridInfo::Read(*bytes, false);
    if (!grid) engine::LogError("Expected a walk grid, found a file that is cut short or damaged: " + file);
    return grid;
}

}  // namespace

void CMapManager::CMovePathPoint::Log() const {
    Logger::LogStep(engine::Format("IndexX:::::{0}:::m_iPosZ:::{1}", PosX, PosZ));
}

engine::Routine CMapManager::SetSceneMovePoint(Ref<engine::Component> host) {
    engine::LogText(std::to_string(engine::App::Get().Clock.TickCount()) + "::SetSceneMovePoint");
    ForgetWalkGrid();
    m_bExecuteFinish = false;
    std::optional<GridInfo> grid = LoadGridOfScene();
    if (!grid) {
        co_await engine::EndOfFrame();
        co_return;
    }
    m_GridInfo = std::move(*grid);
    m_ArrayAllMovePoint.emplace(m_GridInfo);
    host->StartRoutine(ReadZone(m_GridInfo.Area(), 1 / m_GridInfo.rate));
}

engine::Routine CMapManager::ReadZone(engine::Rect rect, float gridSize) {
    auto mine = m_Filling.Begin();
    m_bExecuteFinish = false;
    int64_t cell = 0, lastPortion = -1;
    for (float z = rect.y; z < rect.y + rect.height; z += gridSize) {
        if (std::exchange(lastPortion, cell / CellsPerFrame) != cell / CellsPerFrame) co_await engine::EndOfFrame();
        if (!mine) co_return;
        for (float x = rect.x; x < rect.x + rect.width; x += gridSize)
            m_ArrayAllMovePoint->SetWalkable(ToInt32(x), ToInt32(z), m_GridInfo.IsWalkable(cell++));
    }
    m_bExecuteFinish = true;
    m_GridInfo.byData = {};
}

void CMapManager::ForgetWalkGrid() {
    m_ArrayAllMovePoint.reset();
    m_Filling.End();
}

bool CMapManager::IsArrayIndex(int nX, int nY) const {
    return m_ArrayAllMovePoint && m_ArrayAllMovePoint->Contains(nX, nY);
}

bool CMapManager::IsCanPassCurrentPosition(int nX, int nZ) const {
    return !m_bExecuteFinish || (IsArrayIndex(nX, nZ) && m_ArrayAllMovePoint->IsWalkable(nX, nZ));
}

bool CMapManager::IsCanPassCurrentPosition(const Vector3& position) const {
    return IsCanPassCurrentPosition(ToInt32(position.x), ToInt32(position.z));
}

bool CMapManager::TouchesWalkableCell(const Vector3& position) const {
    for (float x : {-PlaceRounding, PlaceRounding}) {
        for (float z : {-PlaceRounding, PlaceRounding}) {
            if (IsCanPassCurrentPosition(position + Vector3(x, 0, z))) return true;
        }
    }
    return false;
}

bool CMapManager::IsCurrentPositionMove(const Vector3& position, Vector3& target) const {
    if (!m_ArrayAllMovePoint) return false;
    for (auto [dx, dz] : Neighbours) {
        int x = engine::WrappingAdd(ToInt32(position.x), dx), z = engine::WrappingAdd(ToInt32(position.z), dz);
        if (!m_ArrayAllMovePoint->IsWalkable(x, z)) continue;
        target = position + Vector3(float(dx), 0, float(dz));
        return true;
    }
    return false;
}

std::vector<engine::Vector3>& CMapManager::SetNewPosition(std::vector<Vector3>& corners) {
    auto player = AgentMain();
    if (!player || player->BaseAttribute()->IsFlyMove()) PullEndBack(corners);
    return corners;
}

void CMapManager::PullEndBack(std::vector<Vector3>& corners) const {
    if (corners.size() < 2) return;
    Vector3 end = corners.back();
    if (TouchesWalkableCell(end)) return;

    Vector3 back = (corners[corners.size() - 2] - end).Normalized();
    for (int step = 1; step <= StepsBack; ++step) {
        Vector3 candidate = end + back * float(step) * StepBackLength;
        if (Dot(back, (candidate - end).Normalized()) < 0.9f) {
            Logger::LogError("SetNewPosition::::fail::Directional reverse:::Index::::" + std::to_string(step));
            break;
        }
        if (!IsCanPassCurrentPosition(candidate)) continue;
        corners.back() = candidate;
        break;
    }
}
