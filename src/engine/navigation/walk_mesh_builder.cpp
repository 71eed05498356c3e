#include "engine/navigation/walk_mesh_builder.h"

#include <DetourAlloc.h>
#include <DetourNavMeshBuilder.h>
#include <Recast.h>
#include <RecastAlloc.h>

#include <array>
#include <cstring>

#include "engine/log/log.h"
#include "engine/navigation/solid.h"
#include "engine/physics/shape.h"

namespace engine {

namespace {

constexpr float StepHeight = 0.5f;  // the height that is climbed without a ramp
constexpr float Headroom = 2;
constexpr float SteepestSlope = 60;
// In cells. Cutting an outline into polygons takes time by the cube of its corners, and tiles keep outlines short.
constexpr int TileWidth = 32;
// In cells: more ground would take seconds.
constexpr int GreatestWidth = 1024;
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

// The number of each polygon's area as a flag: Detour filters by 16 flags, so a mesh can tell as many areas apart.
void SetFlags(rcPolyMesh& mesh, std::vector<int>& areas) {
    for (int i = 0; i < mesh.npolys; ++i) {
        int area = --mesh.areas[i];
        size_t flag = std::find(areas.begin(), areas.end(), area) - areas.begin();
        if (flag == areas.size()) areas.push_back(area);
        Check(areas.size() <= 16, "it may have 16 areas, and has more");
        mesh.flags[i] = (unsigned short)(1 << flag);
    }
}

void AddTile(rcPolyMesh& mesh, const rcPolyMeshDetail* heights, int column, int row, WalkMeshData& data) {
    SetFlags(mesh, data.Areas);
    data.PolygonCount += mesh.npolys;
    data.MostPolygonsInATile = std::max(data.MostPolygonsInATile, mesh.npolys);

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
    parts.walkableClimb = StepHeight;
    parts.cs = mesh.cs;
    parts.ch = mesh.ch;
    parts.buildBvTree = true;
    unsigned char* bytes = nullptr;
    int size = 0;
    Check(dtCreateNavMeshData(&parts, &bytes, &size), "it has no ground, or more than 65,534 corners");
    data.Tiles.push_back({{bytes, dtFree}, size});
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

// Finds the stretches row by row, and for each span its stretch: -1 for blocked ones and for those of the border.
std::vector<Stretch> FindStretches(const rcCompactHeightfield& open, int border, std::vector<int>& stretchOf) {
    std::vector<Stretch> stretches;
    stretchOf.assign(size_t(open.spanCount), -1);
    auto neighbour = [&](int span, int way, int cell) {
        int link = rcGetCon(open.spans[span], way);
        if (link == RC_NOT_CONNECTED) return -1;
        int next = int(open.cells[cell].index) + link;
        return open.areas[next] == open.areas[span] ? stretchOf[size_t(next)] : -1;
    };
    for (int z = 0; z < open.height - 2 * border; ++z) {
        for (int x = 0; x < open.width - 2 * border; ++x) {
            int cell = x + border + (z + border) * open.width;
            for (int span = int(open.cells[cell].index), i = int(open.cells[cell].count); i > 0; --i, ++span) {
                if (open.areas[span] == RC_NULL_AREA) continue;
                int stretch = x % RegionWidth ? neighbour(span, 0, cell - 1) : -1;
                if (stretch < 0) {
                    stretch = int(stretches.size());
                    stretches.push_back({x, x});
                }
                stretchOf[size_t(span)] = stretch;
                stretches[size_t(stretch)].Right = x;
                int above = z % RegionWidth ? neighbour(span, 3, cell - open.width) : -1;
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
// cells. None of the corners there is left out again, as Recast would do: ground may go with it.
void DivideEdges(rcContour& outline) {
    constexpr int most = 4;
    using Corner = std::array<int, 4>;
    auto cornersOf = [](const int* numbers, int count) {
        std::vector<Corner> corners;
        for (int i = 0; i < count; ++i, numbers += 4) corners.push_back({numbers[0], numbers[1], numbers[2], 0});
        return corners;
    };
    const std::vector<Corner> chosen = cornersOf(outline.verts, outline.nverts);
    std::vector<Corner> corners = cornersOf(outline.rverts, outline.nrverts);
    std::erase_if(corners, [&](const Corner& corner) {
        auto [x, y, z, flags] = corner;
        bool divides = (x % TileWidth == 0 && z % most == 0) || (z % TileWidth == 0 && x % most == 0);
        return !divides && std::ranges::find(chosen, corner) == chosen.end();
    });
    size_t size = corners.size() * sizeof(Corner);
    void* place = rcAlloc(size, RC_ALLOC_PERM);
    Check(place, "out of memory");
    std::memcpy(place, corners.data(), size);
    rcFree(std::exchange(outline.verts, static_cast<int*>(place)));
    outline.nverts = int(corners.size());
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
    if (border) std::for_each(outlines.conts, outlines.conts + outlines.nconts, DivideEdges);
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

// A square of the ground, and what lies right beside it. The triangles are as Recast takes them.
struct Tile {
    std::vector<int> Corners, Solids;
    std::vector<unsigned char> Areas;
    float Bottom = std::numeric_limits<float>::max(), Top = -Bottom;
};

// By row and column from the world's origin on. Only tiles with ground are there, so that a collider that was forgotten
// far away costs nothing.
using Tiles = std::map<std::pair<int, int>, Tile>;

Tiles SortIntoTiles(const Ground& ground, const std::vector<unsigned char>& areas, const std::vector<int>& solids,
                    float cellSize) {
    Tiles tiles;
    float border = TileBorder * cellSize, side = TileWidth * cellSize;
    auto sort = [&](const int* corners, const auto& enter) {
        const Vector3 &a = ground.Vertices[corners[0]], &b = ground.Vertices[corners[1]],
                      &c = ground.Vertices[corners[2]];
        auto tileAt = [&](float place) { return int(std::floor(place / side)); };
        int left = tileAt(std::min({a.x, b.x, c.x}) - border), right = tileAt(std::max({a.x, b.x, c.x}) + border);
        int top = tileAt(std::max({a.z, b.z, c.z}) + border);
        for (int row = tileAt(std::min({a.z, b.z, c.z}) - border); row <= top; ++row) {
            for (int column = left; column <= right; ++column) {
                Tile& tile = tiles[{row, column}];
                tile.Bottom = std::min({tile.Bottom, a.y, b.y, c.y});
                tile.Top = std::max({tile.Top, a.y, b.y, c.y});
                enter(tile);
            }
        }
    };
    for (size_t i = 0; i < areas.size(); ++i) {
        const int* corners = &ground.Triangles[i * 3];
        sort(corners, [&](Tile& tile) {
            tile.Corners.insert(tile.Corners.end(), corners, corners + 3);
            tile.Areas.push_back(areas[i]);
        });
    }
    for (size_t i = 0; i < solids.size(); i += 3) {
        sort(&solids[i], [&](Tile& tile) { tile.Solids.insert(tile.Solids.end(), &solids[i], &solids[i] + 3); });
    }
    return tiles;
}

// Makes the cells greater where the ground is too wide or too much to be measured so exactly.
Tiles SortIntoBearableTiles(const Ground& ground, const std::vector<unsigned char>& areas,
                            const std::vector<int>& solids, float& cellSize) {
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
    Tiles tiles = SortIntoTiles(ground, areas, solids, cellSize);
    while (tiles.size() > MostTiles) {
        cellSize *= 1.05f * std::sqrt(float(tiles.size()) / MostTiles);
        tiles = SortIntoTiles(ground, areas, solids, cellSize);
    }
    if (cellSize > wanted) {
        LogError(
            fmt::format("A walk mesh has too much ground for cells of {}: {:.0f} square units, and a triangle that is "
                        "{:.0f} wide. Its cells are {:.2f} wide instead",
                        wanted, size, width, cellSize));
    }
    return tiles;
}

}  // namespace

WalkMeshData BuildWalkMesh(const Ground& ground, float cellSize) {
    int vertexCount = int(ground.Vertices.size()), triangleCount = int(ground.Areas.size());
    Check(triangleCount > 0, "it has no ground");
    const float* vertices = &ground.Vertices[0].x;
    auto isBounded = [](const Vector3& vertex) { return vertex.Length() < GreatestReach; };
    Check(std::ranges::all_of(ground.Vertices, isBounded), "its ground lies more than 1,000,000 units away");

    rcContext context(false);
    std::vector<unsigned char> areas;
    for (uint8_t area : ground.Areas) areas.push_back(ToRecast(area));
    rcClearUnwalkableTriangles(&context, SteepestSlope, vertices, vertexCount, ground.Triangles.data(), triangleCount,
                               areas.data());
    Shape shape;
    shape.Triangles = std::make_shared<TriangleMesh>(
        ground.Vertices, std::vector<uint32_t>(ground.Triangles.begin(), ground.Triangles.end()));
    std::vector<int> solids = FindSolids(ground);

    Tiles tiles = SortIntoBearableTiles(ground, areas, solids, cellSize);

    WalkMeshData data;
    data.TileSide = TileWidth * cellSize;
    float border = TileBorder * cellSize;
    for (const auto& [place, tile] : tiles) {
        auto [row, column] = place;
        float cellHeight = std::max(0.05f, (tile.Top - tile.Bottom) / (RC_SPAN_MAX_HEIGHT / 2));
        Vector3 from(float(column) * data.TileSide - border, tile.Bottom, float(row) * data.TileSide - border);
        // The height has a cell more, since rounding must not put the highest ground outside.
        Vector3 to =
            from + Vector3(data.TileSide + 2 * border, tile.Top - tile.Bottom + cellHeight, data.TileSide + 2 * border);
        constexpr int width = TileWidth + 2 * TileBorder;
        rcHeightfield field;
        Check(rcCreateHeightfield(&context, field, width, width, &from.x, &to.x, cellSize, cellHeight) &&
                  rcRasterizeTriangles(&context, vertices, vertexCount, tile.Corners.data(), tile.Areas.data(),
                                       int(tile.Areas.size()), field),
              "out of memory");
        ClearInside(ground.Vertices, tile.Solids, field);

        rcCompactHeightfield open;
        rcPolyMesh mesh;
        FindPolygons(context, field, open, TileBorder, 1.3f, mesh);
        if (mesh.npolys == 0) continue;
        std::unique_ptr<rcPolyMeshDetail, void (*)(rcPolyMeshDetail*)> heights(rcAllocPolyMeshDetail(),
                                                                               rcFreePolyMeshDetail);
        Check(rcBuildPolyMeshDetail(&context, mesh, open, cellSize * 4, cellHeight, *heights), "out of memory");
        LowerToGround(shape, mesh, *heights);
        AddTile(mesh, heights.get(), column, row, data);
    }
    Check(!data.Tiles.empty(), "it has no ground");
    return data;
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
    AddTile(mesh, nullptr, 0, 0, data);
    return data;
}

}  // namespace engine
