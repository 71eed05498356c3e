#include "engine/navigation/walk_mesh_builder.h"

#include <DetourAlloc.h>
#include <DetourNavMeshBuilder.h>
#include <Recast.h>
#include <RecastAlloc.h>

#include <array>
#include <bit>
#include <cstring>
#include <future>

#include "engine/log/log.h"
#include "engine/navigation/solid.h"
#include "engine/physics/shape.h"

namespace engine {

namespace {

constexpr float StepHeight = 0.5f;  // the height that is climbed without a ramp
constexpr float Headroom = 2;
constexpr float SteepestSlope = 60;
constexpr int TileWidth = 64;  // in cells
// In cells: more ground would take seconds.
constexpr int GreatestWidth = 2048;
constexpr double MostCells = 4.0 * GreatestWidth * GreatestWidth;
// Ground of the greatest width and length, with the tiles around it that look at its edges.
constexpr int MostTiles = (GreatestWidth / TileWidth + 2) * (GreatestWidth / TileWidth + 2);
// How far a tile looks around, so that its edges meet those of the next one.
constexpr int TileBorder = 3;
// In cells. Small regions follow the ground's height more exactly, and their polygons lead to shorter ways.
constexpr int RegionWidth = 8;

// Recast takes area 0 for blocked ground.
unsigned char ToRecast(int area) {
    return (unsigned char)((area & 31) + 1);
}

void Check(bool done, const char* what) {
    if (!done) throw std::runtime_error(std::string("The walk mesh cannot be built: ") + what);
}

// Detour filters by 16 flags, so a mesh can tell as many areas apart.
std::vector<int> FindAreas(std::span<const unsigned char> recastAreas) {
    std::vector<int> areas;
    for (unsigned char area : recastAreas) {
        if (area != RC_NULL_AREA && std::ranges::find(areas, area - 1) == areas.end()) areas.push_back(area - 1);
    }
    Check(areas.size() <= 16, "it may have 16 areas, and has more");
    return areas;
}

WalkMeshData::Tile MakeTile(rcPolyMesh& mesh, const rcPolyMeshDetail* heights, int column, int row,
                            const std::vector<int>& areas) {
    if (mesh.npolys == 0) return {};
    for (int i = 0; i < mesh.npolys; ++i)
        mesh.flags[i] = (unsigned short)(1 << (std::ranges::find(areas, --mesh.areas[i]) - areas.begin()));

    dtNavMeshCreateParams parts{};
    parts.tileX = column;
    parts.tileY = row;
    parts.verts = mesh.verts;
    parts.vertCount = mesh.nverts;
    parts.polys = mesh.polys;
    parts.polyFlags = mesh.flags;
    parts.polyAreas = mesh.areas;
    parts.polyCount = mesh.npolys;
    parts.nvp = mesh.nvp;
    if (heights) {
        parts.detailMeshes = heights->meshes;
        parts.detailVerts = heights->verts;
        parts.detailVertsCount = heights->nverts;
        parts.detailTris = heights->tris;
        parts.detailTriCount = heights->ntris;
    }
    std::copy(mesh.bmin, mesh.bmin + 3, parts.bmin);
    std::copy(mesh.bmax, mesh.bmax + 3, parts.bmax);
    parts.walkableHeight = Headroom;
    // Detour joins the edges of two tiles up to twice as far above each other.
    parts.walkableClimb = StepHeight / 2;
    parts.cs = mesh.cs;
    parts.ch = mesh.ch;
    parts.buildBvTree = true;
    unsigned char* bytes = nullptr;
    int size = 0;
    Check(dtCreateNavMeshData(&parts, &bytes, &size), "a part of it has more than 65,534 corners");
    return {{bytes, dtFree}, size, mesh.npolys};
}

void LeaveOutEmptyTiles(WalkMeshData& data) {
    std::erase_if(data.Tiles, [](const auto& tile) { return tile.PolygonCount == 0; });
    Check(!data.Tiles.empty(), "it has no ground");
    for (const auto& tile : data.Tiles) {
        data.PolygonCount += tile.PolygonCount;
        data.MostPolygonsInATile = std::max(data.MostPolygonsInATile, tile.PolygonCount);
    }
}

// Puts the triangles into the cells that they cross. A wall that is lower than a step bars nothing, whether it begins
// at the ground or above it, like the edge of a board. A slope that is too steep bars from its foot on.
void FillCells(rcContext& context, const std::vector<Vector3>& corners, const std::vector<unsigned char>& areas,
               rcHeightfield& field) {
    constexpr float upright = 0.1f;
    int step = int(StepHeight / field.ch);
    for (size_t i = 0; i < areas.size(); ++i) {
        const Vector3 &a = corners[i * 3], &b = corners[i * 3 + 1], &c = corners[i * 3 + 2];
        bool isWall = areas[i] == RC_NULL_AREA && Cross(b - a, c - a).Normalized().y < upright;
        // How far it may rise above the ground of its cell and leave that open.
        int harmless = isWall ? step : 1;
        Check(rcRasterizeTriangle(&context, &a.x, &b.x, &c.x, areas[i], field, harmless), "out of memory");
    }
    rcFilterLowHangingWalkableObstacles(&context, step, field);
}

// Whether a column meets the triangle from above. The edge between two triangles belongs to one of them.
bool IsMet(const std::array<Vector3, 3>& corners, float x, float z) {
    bool isInside = false;
    for (int i = 0; i < 3; ++i) {
        Vector3 from = corners[size_t(i)], to = corners[size_t((i + 1) % 3)];
        if ((from.z > z) == (to.z > z)) continue;
        if (from.z > to.z) std::swap(from, to);
        if (x < from.x + (z - from.z) * (to.x - from.x) / (to.z - from.z)) isInside = !isInside;
    }
    return isInside;
}

// There is no ground inside of solids, nor right below one, where nobody can stand upright.
void ClearInside(const std::vector<Vector3>& vertices, const std::vector<int>& solids, rcHeightfield& field) {
    // Where the middle of a cell's column comes into a solid, or out of it.
    struct Border {
        int Cell;
        float Height;
        int Solids;  // how many more there are above the border

        bool operator<(const Border& other) const {
            return std::tie(Cell, Height) < std::tie(other.Cell, other.Height);
        }
    };
    std::vector<Border> borders;
    for (size_t i = 0; i < solids.size(); i += 3) {
        std::array<Vector3, 3> corners;
        for (size_t j = 0; j < 3; ++j) {
            const Vector3& vertex = vertices[solids[i + j]];
            corners[j] = {(vertex.x - field.bmin[0]) / field.cs - 0.5f, (vertex.y - field.bmin[1]) / field.ch,
                          (vertex.z - field.bmin[2]) / field.cs - 0.5f};
        }
        const auto& [a, b, c] = corners;
        Vector3 front = Cross(b - a, c - a);
        if (front.y == 0) continue;
        auto [left, right] = std::minmax({a.x, b.x, c.x});
        auto [near, far] = std::minmax({a.z, b.z, c.z});
        auto [low, high] = std::minmax({a.y, b.y, c.y});
        for (int z = std::max(0, int(near)); z <= std::min(field.height - 1, int(far)); ++z) {
            for (int x = std::max(0, int(left)); x <= std::min(field.width - 1, int(right)); ++x) {
                if (!IsMet(corners, float(x), float(z))) continue;
                float height = a.y - (front.x * (float(x) - a.x) + front.z * (float(z) - a.z)) / front.y;
                borders.push_back({x + z * field.width, std::clamp(height, low, high), front.y < 0 ? 1 : -1});
            }
        }
    }
    std::ranges::sort(borders, std::less<>());
    int cell = -1, count = 0;
    float bottom = 0;
    for (const Border& border : borders) {
        if (cell != border.Cell) count = 0;
        cell = border.Cell;
        if (count == 0) bottom = border.Height - Headroom / field.ch;
        count += border.Solids;
        if (border.Solids > 0 || count != 0) continue;
        // The solid's own top, whose height is rounded up, stays.
        for (rcSpan* span = field.spans[cell]; span && float(span->smax) < border.Height - 0.5f; span = span->next) {
            if (float(span->smax) > bottom) span->area = RC_NULL_AREA;
        }
    }
}

// Ground side by side in one row of cells.
struct Stretch {
    int Left, Right;
    int Above = -1;                          // the last stretch of the row before that touches this one
    int TouchesAbove = 0, TouchesBelow = 0;  // in cells
    int Region = 0;
};

// The ground that one comes to from a span of the cell; -1 when there is none without a climb.
int NextSpan(const rcCompactHeightfield& open, int cell, int span, int way) {
    int link = rcGetCon(open.spans[span], way);
    if (link == RC_NOT_CONNECTED) return -1;
    return int(open.cells[cell + rcGetDirOffsetX(way) + rcGetDirOffsetY(way) * open.width].index) + link;
}

// Finds the stretches row by row, and for each span its stretch: -1 for blocked ones and for those of the border.
std::vector<Stretch> FindStretches(const rcCompactHeightfield& open, int border, std::vector<int>& stretchOf) {
    std::vector<Stretch> stretches;
    stretchOf.assign(size_t(open.spanCount), -1);
    auto neighbour = [&](int cell, int span, int way) {
        int next = NextSpan(open, cell, span, way);
        return next >= 0 && open.areas[next] == open.areas[span] ? stretchOf[size_t(next)] : -1;
    };
    for (int z = 0; z < open.height - 2 * border; ++z) {
        for (int x = 0; x < open.width - 2 * border; ++x) {
            int cell = x + border + (z + border) * open.width;
            for (int span = int(open.cells[cell].index), i = int(open.cells[cell].count); i > 0; --i, ++span) {
                if (open.areas[span] == RC_NULL_AREA) continue;
                int stretch = x % RegionWidth ? neighbour(cell, span, 0) : -1;
                if (stretch < 0) {
                    stretch = int(stretches.size());
                    stretches.push_back({x, x});
                }
                stretchOf[size_t(span)] = stretch;
                stretches[size_t(stretch)].Right = x;
                int above = z % RegionWidth ? neighbour(cell, span, 3) : -1;
                if (above < 0) continue;
                stretches[size_t(stretch)].Above = above;
                ++stretches[size_t(stretch)].TouchesAbove;
                ++stretches[size_t(above)].TouchesBelow;
            }
        }
    }
    return stretches;
}

// Divides the ground into regions that have one stretch in each of their rows, so that no region has a hole or lies
// above itself. A stretch joins the region of the row before if both touch each other all along, and nothing else
// there.
void FindRegions(rcCompactHeightfield& open, int border) {
    std::vector<int> stretchOf;
    std::vector<Stretch> stretches = FindStretches(open, border, stretchOf);
    int regions = 0;
    for (Stretch& stretch : stretches) {
        if (stretch.Above >= 0) {
            const Stretch& above = stretches[size_t(stretch.Above)];
            int common = std::min(stretch.Right, above.Right) - std::max(stretch.Left, above.Left) + 1;
            if (stretch.TouchesAbove == common && above.TouchesBelow == common) stretch.Region = above.Region;
        }
        if (!stretch.Region) stretch.Region = ++regions;
    }
    Check(regions < RC_BORDER_REG, "it has too many regions");

    for (int i = 0; i < open.width * open.height; ++i) {
        // The border has a region on each side.
        int x = i % open.width, z = i / open.width;
        int side = x < border ? 1 : x >= open.width - border ? 2 : z < border ? 3 : 4;
        for (int span = int(open.cells[i].index), end = span + int(open.cells[i].count); span < end; ++span) {
            if (open.areas[span] == RC_NULL_AREA) continue;
            int stretch = stretchOf[size_t(span)];
            int region = stretch < 0 ? RC_BORDER_REG | side : stretches[size_t(stretch)].Region;
            open.spans[span].reg = (unsigned short)region;
        }
    }
    open.borderSize = border;
    open.maxRegions = (unsigned short)regions;
}

// Detour links an edge to four polygons of the next tile at the most, so those between tiles get a corner every four
// cells, and at each cell of a slope: it may rise past a floor beside it. None of the corners there is left out again,
// as Recast would do: ground may go with it.
//
// Recast straightens a notch that is one cell deep. Where two regions meet, the notch may be a thin wall, and the
// straight edge, which the other region has too, would lead through it. So one corner of such a notch stays.
void DivideEdges(rcContour& outline) {
    using Corner = std::array<int, 4>;
    auto cornersOf = [](const int* numbers, int count) {
        std::vector<Corner> corners;
        for (int i = 0; i < count; ++i, numbers += 4) corners.push_back({numbers[0], numbers[1], numbers[2], 0});
        return corners;
    };
    const std::vector<Corner> chosen = cornersOf(outline.verts, outline.nverts);
    std::vector<Corner> all = cornersOf(outline.rverts, outline.nrverts);
    // Goes once around, from a corner that stays back to it, and sees the next one there.
    std::ranges::rotate(all, std::ranges::find(all, chosen[0]));
    all.insert(all.end(), {all[0], all[1]});
    std::vector<Corner> corners;
    for (auto from = all.begin(), to = from + 1; to != all.end() - 1; ++to) {
        auto [x, y, z, flags] = *to;
        int most = std::max(std::abs(y - to[-1][1]), std::abs(y - to[1][1])) > 1 ? 1 : 4;
        bool divides = (x % TileWidth == 0 && z % most == 0) || (z % TileWidth == 0 && x % most == 0);
        if (!divides && std::ranges::find(chosen, *to) == chosen.end()) continue;
        for (size_t axis : {0, 2}) {
            int line = (*to)[axis];
            if ((*from)[axis] != line || line % RegionWidth != 0) continue;
            auto notch = std::find_if(from, to, [&](const Corner& corner) { return corner[axis] != line; });
            if (notch != to) corners.push_back(*notch);
        }
        corners.push_back(*to);
        from = to;
    }
    size_t size = corners.size() * sizeof(Corner);
    void* place = rcAlloc(size, RC_ALLOC_PERM);
    Check(place, "out of memory");
    std::memcpy(place, corners.data(), size);
    rcFree(std::exchange(outline.verts, static_cast<int*>(place)));
    outline.nverts = int(corners.size());
}

// Recast joins the corners of neighbouring outlines only where they are about equally high. But each outline has the
// height of the highest ground that it sees around its corner, such as that of stairs beside a floor. The lowest ground
// that is joined there is the same for all of them.
void LevelCorners(const rcCompactHeightfield& open, rcContour& outline) {
    std::vector<std::pair<int, int>> joined;  // cells and their spans
    for (int* corner = outline.verts; corner != outline.verts + outline.nverts * 4; corner += 4) {
        int last = corner[0] + open.borderSize + (corner[2] + open.borderSize) * open.width;
        const int around[] = {last, last - 1, last - open.width, last - open.width - 1};
        joined.clear();
        for (int cell : around) {
            int span = int(open.cells[cell].index), end = span + int(open.cells[cell].count);
            for (; span < end; ++span) {
                if (open.spans[span].reg == outline.reg) joined.emplace_back(cell, span);
            }
        }
        int lowest = std::numeric_limits<int>::max();
        for (size_t i = 0; i < joined.size(); ++i) {
            auto [cell, span] = joined[i];
            lowest = std::min(lowest, int(open.spans[span].y));
            for (int way = 0; way < 4; ++way) {
                std::pair next(cell + rcGetDirOffsetX(way) + rcGetDirOffsetY(way) * open.width,
                               NextSpan(open, cell, span, way));
                if (next.second >= 0 && std::ranges::find(around, next.first) != std::end(around) &&
                    std::ranges::find(joined, next) == joined.end())
                    joined.push_back(next);
            }
        }
        corner[1] = lowest;
    }
}

// Recast takes the heights at a polygon's edge from all ground that is joined there, such as a ramp that begins beside
// it. Without links it keeps to the region's own.
void SeparateRegions(rcCompactHeightfield& open) {
    for (int cell = 0; cell < open.width * open.height; ++cell) {
        for (int span = int(open.cells[cell].index), i = int(open.cells[cell].count); i > 0; --i, ++span) {
            for (int way = 0; way < 4; ++way) {
                int next = NextSpan(open, cell, span, way);
                if (next >= 0 && open.spans[next].reg != open.spans[span].reg)
                    rcSetCon(open.spans[span], way, RC_NOT_CONNECTED);
            }
        }
    }
}

// The outlines of the ground's areas, cut into convex polygons.
void FindPolygons(rcContext& context, rcHeightfield& field, rcCompactHeightfield& open, int border, float greatestError,
                  rcPolyMesh& mesh) {
    int headroom = int(std::ceil(Headroom / field.ch)), step = int(StepHeight / field.ch);
    rcFilterWalkableLowHeightSpans(&context, headroom, field);
    Check(rcBuildCompactHeightfield(&context, headroom, step, field, open), "out of memory");
    FindRegions(open, border);
    rcContourSet outlines;
    Check(rcBuildContours(&context, open, greatestError, 0, outlines), "out of memory");
    if (border) {
        for (rcContour& outline : std::span(outlines.conts, size_t(outlines.nconts))) {
            DivideEdges(outline);
            LevelCorners(open, outline);
        }
    }
    Check(rcBuildPolyMesh(&context, outlines, 6, mesh), "it has too many corners, or memory has run out");
}

// Recast rounds heights up to its cells; this brings all corners back down to the ground.
void LowerToGround(const Shape& ground, rcPolyMesh& mesh, rcPolyMeshDetail& heights) {
    auto lower = [&](const Vector3& corner) {
        Vector3 above = corner + Vector3(0, StepHeight, 0);
        std::optional<float> way = ground.Meet({above, Vector3::Down}, 2 * StepHeight);
        return way ? above.y - *way : corner.y - mesh.ch;
    };
    for (int i = 0; i < heights.nverts; ++i) {
        float* corner = &heights.verts[i * 3];
        corner[1] = lower({corner[0], corner[1], corner[2]});
    }
    // The polygons' own corners are whole numbers, which now count in the finest steps that cover the height.
    float step = std::max(1.0f, mesh.bmax[1] - mesh.bmin[1] + 2 * StepHeight) / 65535;
    for (int i = 0; i < mesh.nverts; ++i) {
        unsigned short* corner = &mesh.verts[i * 3];
        float height = lower({mesh.bmin[0] + corner[0] * mesh.cs, mesh.bmin[1] + corner[1] * mesh.ch,
                              mesh.bmin[2] + corner[2] * mesh.cs});
        corner[1] = (unsigned short)std::lround(std::max(0.0f, (height - mesh.bmin[1]) / step));
    }
    mesh.ch = step;
}

// A square of the ground, and what lies right beside it: the numbers of its triangles, and of those of solids.
struct Tile {
    std::vector<int> Triangles, Solids;
};

// By row and column from the world's origin on. Only tiles with ground are there, so that a collider that was forgotten
// far away costs nothing.
using Tiles = std::map<std::pair<int, int>, Tile>;

Tiles SortIntoTiles(const Ground& ground, const std::vector<int>& solids, float cellSize) {
    Tiles tiles;
    float border = TileBorder * cellSize, side = TileWidth * cellSize;
    auto sort = [&](const std::vector<int>& triangles, std::vector<int> Tile::*list) {
        for (size_t i = 0; i < triangles.size(); i += 3) {
            const Vector3 &a = ground.Vertices[triangles[i]], &b = ground.Vertices[triangles[i + 1]],
                          &c = ground.Vertices[triangles[i + 2]];
            auto tileAt = [&](float place) { return int(std::floor(place / side)); };
            int left = tileAt(std::min({a.x, b.x, c.x}) - border), right = tileAt(std::max({a.x, b.x, c.x}) + border);
            int top = tileAt(std::max({a.z, b.z, c.z}) + border);
            for (int row = tileAt(std::min({a.z, b.z, c.z}) - border); row <= top; ++row) {
                for (int column = left; column <= right; ++column) (tiles[{row, column}].*list).push_back(int(i / 3));
            }
        }
    };
    sort(ground.Triangles, &Tile::Triangles);
    sort(solids, &Tile::Solids);
    return tiles;
}

// Makes the cells greater where the ground is too wide or too much to be measured so exactly.
Tiles SortIntoBearableTiles(const Ground& ground, const std::vector<int>& solids, float& cellSize) {
    double size = 0;
    float width = 0;
    for (size_t i = 0; i + 2 < ground.Triangles.size(); i += 3) {
        const Vector3& corner = ground.Vertices[ground.Triangles[i]];
        Vector3 a = ground.Vertices[ground.Triangles[i + 1]] - corner;
        Vector3 b = ground.Vertices[ground.Triangles[i + 2]] - corner;
        size += std::abs(double(a.x) * double(b.z) - double(a.z) * double(b.x)) / 2;
        width = std::max({width, std::abs(a.x), std::abs(a.z), std::abs(b.x), std::abs(b.z)});
    }
    float wanted =
        std::exchange(cellSize, std::max({cellSize, width / GreatestWidth, float(std::sqrt(size / MostCells))}));
    Tiles tiles = SortIntoTiles(ground, solids, cellSize);
    while (tiles.size() > MostTiles) {
        cellSize *= 1.05f * std::sqrt(float(tiles.size()) / MostTiles);
        tiles = SortIntoTiles(ground, solids, cellSize);
    }
    if (cellSize > wanted) {
        LogError(
            fmt::format("A walk mesh has too much ground for cells of {}: {:.0f} square units, and a triangle that is "
                        "{:.0f} wide. Its cells are {:.2f} wide instead",
                        wanted, size, width, cellSize));
    }
    return tiles;
}

// What all tiles are cut out of.
struct Source {
    const Ground& Land;
    std::vector<unsigned char> Areas{};  // of the triangles, as Recast takes them
    std::vector<int> Solids{};
    float CellSize = 0;
};

// The triangles that can be walked on.
Shape ShapeOf(std::vector<Vector3> corners, const std::vector<unsigned char>& areas) {
    size_t count = 0;
    for (size_t i = 0; i < corners.size(); ++i) {
        if (areas[i / 3] != RC_NULL_AREA) corners[count++] = corners[i];
    }
    corners.resize(count);
    std::vector<uint32_t> numbers(count);
    std::iota(numbers.begin(), numbers.end(), 0);
    Shape shape;
    shape.Triangles = std::make_shared<TriangleMesh>(std::move(corners), std::move(numbers));
    return shape;
}

WalkMeshData::Tile BuildTile(const Source& source, const Tile& tile, int column, int row,
                             const std::vector<int>& areasInUse) {
    if (tile.Triangles.empty()) return {};
    const std::vector<Vector3>& vertices = source.Land.Vertices;
    float cellSize = source.CellSize;
    std::vector<Vector3> corners;
    std::vector<unsigned char> areas;
    for (int number : tile.Triangles) {
        const int* triangle = &source.Land.Triangles[size_t(number) * 3];
        const Vector3 &a = vertices[triangle[0]], &b = vertices[triangle[1]], &c = vertices[triangle[2]];
        areas.push_back(source.Areas[number]);
        // A wall between two cells would block the one in front of it, and close a narrow door. So walls stand a little
        // farther back.
        Vector3 back = areas.back() == RC_NULL_AREA ? Cross(b - a, c - a).Normalized() * (cellSize / -100) : Vector3();
        corners.insert(corners.end(), {a + back, b + back, c + back});
    }
    std::vector<int> solids;
    for (int number : tile.Solids) {
        const int* triangle = &source.Solids[size_t(number) * 3];
        solids.insert(solids.end(), triangle, triangle + 3);
    }

    constexpr int width = TileWidth + 2 * TileBorder;
    float side = TileWidth * cellSize, border = TileBorder * cellSize;
    auto [lowest, highest] = std::ranges::minmax(corners, {}, &Vector3::y);
    float bottom = lowest.y, top = highest.y;
    float cellHeight = std::max(0.05f, (top - bottom) / (RC_SPAN_MAX_HEIGHT / 2));
    Vector3 from(float(column) * side - border, bottom, float(row) * side - border);
    // The height has a cell more, since rounding must not put the highest ground outside.
    Vector3 to = from + Vector3(side + 2 * border, top - bottom + cellHeight, side + 2 * border);
    rcContext context(false);
    rcHeightfield field;
    Check(rcCreateHeightfield(&context, field, width, width, &from.x, &to.x, cellSize, cellHeight), "out of memory");
    FillCells(context, corners, areas, field);
    ClearInside(vertices, solids, field);

    rcCompactHeightfield open;
    rcPolyMesh mesh;
    FindPolygons(context, field, open, TileBorder, 1.3f, mesh);
    if (mesh.npolys == 0) return {};
    SeparateRegions(open);
    std::unique_ptr<rcPolyMeshDetail, void (*)(rcPolyMeshDetail*)> heights(rcAllocPolyMeshDetail(),
                                                                           rcFreePolyMeshDetail);
    float sampling = std::max(cellSize, 0.5f);
    Check(rcBuildPolyMeshDetail(&context, mesh, open, sampling, cellHeight, *heights), "out of memory");
    LowerToGround(ShapeOf(std::move(corners), areas), mesh, *heights);
    return MakeTile(mesh, heights.get(), column, row, areasInUse);
}

// Does work that can be done in any order, on all cores but the main thread's. What one throws ends all of it.
void ShareOut(size_t count, const std::function<void(size_t)>& work) {
    std::atomic<size_t> next = 0;
    auto takePart = [&] {
        try {
            for (size_t i; (i = next++) < count;) work(i);
        } catch (...) {
            next = count;
            throw;
        }
    };
    std::vector<std::future<void>> helpers;
    for (size_t i = 2; i < std::min(size_t(std::thread::hardware_concurrency()), count + 1); ++i)
        helpers.push_back(std::async(takePart));
    takePart();
    for (auto& helper : helpers) helper.get();
}

}  // namespace

WalkMeshData BuildWalkMesh(const Ground& ground, float cellSize) {
    Check(!ground.Areas.empty(), "it has no ground");
    auto isBounded = [](const Vector3& vertex) { return vertex.Length() < GreatestReach; };
    Check(std::ranges::all_of(ground.Vertices, isBounded), "its ground lies more than 1,000,000 units away");

    Source source{ground};
    for (uint8_t area : ground.Areas) source.Areas.push_back(ToRecast(area));
    rcContext context(false);
    rcClearUnwalkableTriangles(&context, SteepestSlope, &ground.Vertices[0].x, int(ground.Vertices.size()),
                               ground.Triangles.data(), int(ground.Areas.size()), source.Areas.data());
    source.Solids = FindSolids(ground);
    const Tiles tiles = SortIntoBearableTiles(ground, source.Solids, cellSize);
    source.CellSize = cellSize;

    WalkMeshData data;
    data.TileSide = TileWidth * cellSize;
    data.Areas = FindAreas(source.Areas);
    data.Tiles.resize(tiles.size());
    std::vector<Tiles::const_iterator> places;
    for (auto tile = tiles.begin(); tile != tiles.end(); ++tile) places.push_back(tile);
    ShareOut(tiles.size(), [&](size_t i) {
        ground.CheckWanted();
        const auto& [place, tile] = *places[i];
        data.Tiles[i] = BuildTile(source, tile, place.second, place.first, data.Areas);
    });
    LeaveOutEmptyTiles(data);

    // Detour has 22 bits for the numbers of a tile and of a polygon there.
    int bits = std::bit_width(data.Tiles.size() - 1) + std::bit_width(unsigned(data.MostPolygonsInATile) - 1);
    if (bits <= 22) return data;
    LogError(fmt::format("A walk mesh has {} polygons in one place. Its cells are {:.2f} wide instead of {:.2f}",
                         data.MostPolygonsInATile, cellSize * 2, cellSize));
    return BuildWalkMesh(ground, cellSize * 2);
}

WalkMeshData BuildWalkMesh(const std::vector<std::string>& rows, const Vector3& corner, float cellSize) {
    Check(!rows.empty() && !rows[0].empty(), "it has no cells");
    int width = int(rows[0].size()), depth = int(rows.size());
    // One layer of spans, whose tops are the ground. Each cell has four spans, since Recast leaves out regions of a
    // single one.
    float cellHeight = 0.05f;
    Vector3 min = corner - Vector3(0, cellHeight, 0);
    Vector3 max = corner + Vector3(float(width) * cellSize, Headroom, float(depth) * cellSize);

    rcContext context(false);
    rcHeightfield field;
    Check(rcCreateHeightfield(&context, field, width * 2, depth * 2, &min.x, &max.x, cellSize / 2, cellHeight),
          "out of memory");
    for (int z = 0; z < depth * 2; ++z) {
        Check(int(rows[z / 2].size()) == width, "its rows differ in length");
        for (int x = 0; x < width * 2; ++x) {
            char cell = rows[z / 2][x / 2];
            if (cell == '.') cell = '0';
            if (cell >= '0' && cell <= '9') rcAddSpan(&context, field, x, z, 0, 1, ToRecast(cell - '0'), 0);
        }
    }
    rcCompactHeightfield open;
    rcPolyMesh mesh;
    FindPolygons(context, field, open, 0, 0.01f, mesh);
    WalkMeshData data;
    data.Corner = min;
    data.TileSide = float(std::max(width, depth)) * cellSize;
    data.Areas = FindAreas({mesh.areas, size_t(mesh.npolys)});
    data.Tiles.push_back(MakeTile(mesh, nullptr, 0, 0, data.Areas));
    LeaveOutEmptyTiles(data);
    return data;
}

}  // namespace engine
