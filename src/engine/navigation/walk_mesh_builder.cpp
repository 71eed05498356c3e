#include "engine/navigation/walk_mesh_builder.h"

#include <DetourNavMeshBuilder.h>
#include <Recast.h>

#include "engine/physics/shape.h"

namespace engine {

namespace {

constexpr float StepHeight = 0.5f;  // what is climbed without a ramp
constexpr float Headroom = 2;
constexpr float SteepestSlope = 60;
constexpr int GreatestWidth = 1024;  // in cells: more would take seconds
constexpr float GreatestReach = 1e9f;

// Recast takes area 0 for blocked ground.
unsigned char ToRecast(int area) {
    return (unsigned char)((area & 31) + 1);
}

void Check(bool done, const char* what) {
    if (!done) throw std::runtime_error(std::string("The walk mesh cannot be built: ") + what);
}

// The number of each polygon's area as a flag: Detour filters by 16 flags, so a mesh can tell as many areas apart.
std::vector<int> SetFlags(rcPolyMesh& mesh) {
    std::vector<int> areas;
    for (int i = 0; i < mesh.npolys; ++i) {
        int area = --mesh.areas[i];
        size_t flag = std::find(areas.begin(), areas.end(), area) - areas.begin();
        if (flag == areas.size()) areas.push_back(area);
        Check(areas.size() <= 16, "it may have 16 areas, and has more");
        mesh.flags[i] = (unsigned short)(1 << flag);
    }
    return areas;
}

WalkMeshData ToDetour(rcPolyMesh& mesh, rcPolyMeshDetail* heights) {
    WalkMeshData data;
    data.Areas = SetFlags(mesh);
    data.PolygonCount = mesh.npolys;

    dtNavMeshCreateParams parts{};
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
    parts.cs = mesh.cs;
    parts.ch = mesh.ch;
    parts.buildBvTree = true;
    Check(dtCreateNavMeshData(&parts, &data.Bytes, &data.Size), "it has no ground, or more than 65,534 corners");
    return data;
}

// The outlines of the ground's areas, cut into convex polygons.
void FindPolygons(rcContext& context, rcHeightfield& field, rcCompactHeightfield& open, float greatestError,
                  rcPolyMesh& mesh) {
    int headroom = int(std::ceil(Headroom / field.ch)), step = int(StepHeight / field.ch);
    rcFilterWalkableLowHeightSpans(&context, headroom, field);
    rcContourSet outlines;
    Check(rcBuildCompactHeightfield(&context, headroom, step, field, open) && rcBuildDistanceField(&context, open) &&
              rcBuildRegions(&context, open, 0, 0, 0) && rcBuildContours(&context, open, greatestError, 0, outlines) &&
              rcBuildPolyMesh(&context, outlines, 6, mesh),
          "out of memory");
}

// Recast rounds heights up to its cells; this brings all corners back down to the ground.
void LowerToGround(const Ground& ground, rcPolyMesh& mesh, rcPolyMeshDetail& heights) {
    Shape shape;
    shape.Triangles = std::make_shared<TriangleMesh>(
        ground.Vertices, std::vector<uint32_t>(ground.Triangles.begin(), ground.Triangles.end()));
    auto lower = [&](const Vector3& corner) {
        Vector3 above = corner + Vector3(0, StepHeight, 0);
        std::optional<float> way = shape.Meet({above, Vector3::Down}, 2 * StepHeight);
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

}  // namespace

WalkMeshData BuildWalkMesh(const Ground& ground, float cellSize) {
    int vertexCount = int(ground.Vertices.size()), triangleCount = int(ground.Areas.size());
    Check(triangleCount > 0, "it has no ground");
    const float* vertices = &ground.Vertices[0].x;
    float min[3], max[3];
    rcCalcBounds(vertices, vertexCount, min, max);
    auto isBounded = [](const Vector3& vertex) { return vertex.Length() < GreatestReach; };
    Check(std::ranges::all_of(ground.Vertices, isBounded), "its ground has no bounds");
    cellSize = std::max({cellSize, (max[0] - min[0]) / GreatestWidth, (max[2] - min[2]) / GreatestWidth});
    float cellHeight = std::max(0.05f, (max[1] - min[1]) / (RC_SPAN_MAX_HEIGHT / 2));

    rcContext context(false);
    rcHeightfield field;
    int width, depth;
    rcCalcGridSize(min, max, cellSize, &width, &depth);
    Check(width > 0 && depth > 0, "its ground is too narrow for its length");
    Check(rcCreateHeightfield(&context, field, width, depth, min, max, cellSize, cellHeight), "out of memory");
    std::vector<unsigned char> areas;
    for (uint8_t area : ground.Areas) areas.push_back(ToRecast(area));
    rcClearUnwalkableTriangles(&context, SteepestSlope, vertices, vertexCount, ground.Triangles.data(), triangleCount,
                               areas.data());
    Check(rcRasterizeTriangles(&context, vertices, vertexCount, ground.Triangles.data(), areas.data(), triangleCount,
                               field),
          "out of memory");

    rcCompactHeightfield open;
    rcPolyMesh mesh;
    FindPolygons(context, field, open, 1.3f, mesh);
    Check(mesh.npolys > 0, "it has no ground");
    std::unique_ptr<rcPolyMeshDetail, void (*)(rcPolyMeshDetail*)> heights(rcAllocPolyMeshDetail(),
                                                                           rcFreePolyMeshDetail);
    Check(rcBuildPolyMeshDetail(&context, mesh, open, cellSize * 6, cellHeight, *heights), "out of memory");
    LowerToGround(ground, mesh, *heights);
    return ToDetour(mesh, heights.get());
}

WalkMeshData BuildWalkMesh(const std::vector<std::string>& rows, const Vector3& corner, float cellSize) {
    Check(!rows.empty() && !rows[0].empty(), "it has no cells");
    int width = int(rows[0].size()), depth = int(rows.size());
    // One layer of spans, whose tops are the ground. Four for each cell, since Recast overlooks holes of a single one.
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
    FindPolygons(context, field, open, 0.01f, mesh);
    return ToDetour(mesh, nullptr);
}

}  // namespace engine
