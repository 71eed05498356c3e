#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/maths/shapes.h"

// What a scene's data file holds: which cells of a rectangle can be walked on.
struct GridInfo {
    // The place of the corner in the world.
    float x = 0, z = 0;
    int xNum = 0, zNum = 0;
    // Cells per world unit.
    float rate = 0;
    // A bit for each cell, row after row, the lowest bit of a byte first.
    std::vector<uint8_t> byData;
    // The heights of the editor's cubes, in thousandths.
    std::vector<int> iData{};

    // Empty for a file that is cut short, or whose numbers can't be true.
    static std::optional<GridInfo> Read(std::span<const uint8_t> file, bool withHeights);
    std::vector<uint8_t> Write() const;

    // False for cells beyond the bits.
    bool IsWalkable(int64_t cell) const;
    // On the ground: its y is the world's z.
    engine::Rect Area() const;
};

// A flag for every square of one world unit, from the origin to the far edges of a scene's grid. Only the part that
// the grid covers takes memory.
class WalkGrid {
 public:
    explicit WalkGrid(const GridInfo& info);

    bool Contains(int x, int z) const { return x >= 0 && z >= 0 && x < m_EndX && z < m_EndZ; }
    // False outside of the grid.
    bool IsWalkable(int x, int z) const;
    void SetWalkable(int x, int z, bool walkable);

 private:
    std::optional<size_t> PlaceOf(int x, int z) const;

    int m_BeginX, m_BeginZ, m_EndX, m_EndZ;
    std::vector<bool> m_Flags;
};
