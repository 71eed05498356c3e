#include "scene/content/walk_grid.h"

#include <algorithm>
#include <cmath>

#include "engine/base/integers.h"
#include "net/byte_buffer.h"

namespace {

// A file with numbers beyond these is damaged: its flags would need far more memory than its bits, or a step from cell
// to cell would be lost in a float.
constexpr float MostCellsPerUnit = 16, FewestCellsPerUnit = 1 / MostCellsPerUnit;
constexpr float FarthestEdge = 65536;

float FarEdge(float corner, int cells, float rate) {
    return corner + float(cells) / rate;
}

bool CanBeTrue(const GridInfo& grid) {
    if (grid.xNum < 1 || grid.zNum < 1) return false;
    if (!(grid.rate >= FewestCellsPerUnit && grid.rate <= MostCellsPerUnit)) return false;
    for (float edge : {grid.x, grid.z, FarEdge(grid.x, grid.xNum, grid.rate), FarEdge(grid.z, grid.zNum, grid.rate)}) {
        if (!(std::abs(edge) <= FarthestEdge)) return false;
    }
    return int64_t(grid.xNum) * grid.zNum <= int64_t(grid.byData.size()) * 8;
}

}  // namespace

std::optional<GridInfo> GridInfo::Read(std::span<const uint8_t> file, bool withHeights) {
    ByteBuffer buffer(std::vector<uint8_t>(file.begin(), file.end()));
    GridInfo grid;
    try {
        grid.x = buffer.ReadFloat();
        grid.z = buffer.ReadFloat();
        grid.xNum = buffer.ReadInt();
        grid.zNum = buffer.ReadInt();
        grid.rate = buffer.ReadFloat();
        grid.byData = buffer.ReadBytes(buffer.ReadInt());
        for (int left = withHeights ? buffer.ReadInt() : 0; left > 0; --left) grid.iData.push_back(buffer.ReadInt());
    } catch (const ReadError&) {
        return {};
    }
    return CanBeTrue(grid) ? std::optional(std::move(grid)) : std::nullopt;
}

std::vector<uint8_t> GridInfo::Write() const {
    ByteBuffer buffer;
    buffer.WriteFloat(std::trunc(x));
    buffer.WriteFloat(std::trunc(z));
    buffer.WriteInt(xNum);
    buffer.WriteInt(zNum);
    buffer.WriteFloat(rate);
    buffer.WriteInt(int(byData.size()));
    buffer.WriteBytes(byData);
    buffer.WriteInt(int(iData.size()));
    for (int height : iData) buffer.WriteInt(height);
    return buffer.Buffer();
}

bool GridInfo::IsWalkable(int64_t cell) const {
    return size_t(cell / 8) < byData.size() && (byData[size_t(cell / 8)] >> cell % 8 & 1);
}

engine::Rect GridInfo::Area() const {
    return {x, z, float(xNum) * (1 / rate), float(zNum) * (1 / rate)};
}

WalkGrid::WalkGrid(const GridInfo& info)
    : m_BeginX(std::max(engine::ToInt32(info.x), 0)),
      m_BeginZ(std::max(engine::ToInt32(info.z), 0)),
      m_EndX(std::max(engine::ToInt32(FarEdge(info.x, info.xNum, info.rate)), 0)),
      m_EndZ(std::max(engine::ToInt32(FarEdge(info.z, info.zNum, info.rate)), 0)),
      m_Flags(size_t(m_EndX - m_BeginX) * size_t(m_EndZ - m_BeginZ)) {}

std::optional<size_t> WalkGrid::PlaceOf(int x, int z) const {
    if (!Contains(x, z) || x < m_BeginX || z < m_BeginZ) return {};
    return size_t(z - m_BeginZ) * size_t(m_EndX - m_BeginX) + size_t(x - m_BeginX);
}

bool WalkGrid::IsWalkable(int x, int z) const {
    auto place = PlaceOf(x, z);
    return place && m_Flags[*place];
}

void WalkGrid::SetWalkable(int x, int z, bool walkable) {
    if (auto place = PlaceOf(x, z)) m_Flags[*place] = walkable;
}
