#include "engine/navigation/walk_mesh.h"

#include <DetourNavMeshQuery.h>

#include "engine/navigation/walk_mesh_builder.h"

namespace engine {

namespace {

// Looks at every polygon near a point for the nearest place within reach.
struct ReachQuery final : dtPolyQuery {
    ReachQuery(const dtNavMeshQuery& mesh, const Vector3& point, const Vector3& reach)
        : Mesh(mesh), Point(point), Reach(reach) {}

    void process(const dtMeshTile*, dtPoly**, dtPolyRef* polygons, int count) override {
        for (dtPolyRef polygon : std::span(polygons, size_t(count))) {
            MeshPoint place{{}, polygon};
            Mesh.closestPointOnPoly(polygon, &Point.x, &place.Position.x, nullptr);
            if (!Reaches(place)) continue;
            if (!Nearest || Distance(place.Position, Point) < Distance(Nearest->Position, Point)) Nearest = place;
        }
    }
    bool Reaches(const MeshPoint& place) const {
        Vector3 way = glm::abs(glm::vec3(place.Position - Point));
        return way.x <= Reach.x && way.y <= Reach.y && way.z <= Reach.z;
    }

    const dtNavMeshQuery& Mesh;
    Vector3 Point, Reach;
    std::optional<MeshPoint> Nearest;
};

}  // namespace

struct WalkMesh::Search {
    explicit Search(WalkMeshData data) : Data(std::move(data)), Polygons(size_t(Data.PolygonCount)) {
        dtNavMeshParams parts{};
        std::copy_n(&Data.Corner.x, 3, parts.orig);
        parts.tileWidth = parts.tileHeight = Data.TileSide;
        parts.maxTiles = int(Data.Tiles.size());
        parts.maxPolys = Data.MostPolygonsInATile;
        if (!dtStatusSucceed(Mesh.init(&parts))) throw std::runtime_error("A walk mesh has too many polygons");
        for (const auto& tile : Data.Tiles) Mesh.addTile(tile.Bytes.get(), tile.Size, 0, 0, nullptr);
        Query.init(&Mesh, std::min(Data.PolygonCount * 4, 65535));
    }

    // Null when the mesh has none of the areas.
    const dtQueryFilter* For(int areas) {
        unsigned short flags = 0;
        for (size_t i = 0; i < Data.Areas.size(); ++i) flags |= (unsigned short)((areas >> Data.Areas[i] & 1) << i);
        Filter.setIncludeFlags(flags);
        return flags ? &Filter : nullptr;
    }

    // Rays don't look at heights: on the way to a place below a bridge, a ray may end on the bridge.
    bool LeadsStraight(dtPolyRef polygon, const Vector3& from, const Vector3& to) {
        constexpr float lowestBridge = 2;
        float reached = 0, border[3];
        int count = 0;
        Query.raycast(polygon, &from.x, &to.x, &Filter, &reached, border, Polygons.data(), &count,
                      int(Polygons.size()));
        if (reached < 1 || count == 0) return false;
        Vector3 end;
        Query.closestPointOnPoly(Polygons[size_t(count) - 1], &to.x, &end.x, nullptr);
        return std::abs(end.y - to.y) < lowestBridge / 2;
    }

    // The search judges polygons by their edges' middles, so it may pass an obstacle on the far side. Corners that can
    // be left out without leaving the ground go; looking a few ahead is enough.
    void LeaveOutCorners(std::vector<Vector3>& corners, const std::vector<dtPolyRef>& polygons) {
        size_t kept = 1;
        for (size_t from = 0, to; from + 1 < corners.size(); from = to) {
            for (to = std::min(from + 4, corners.size() - 1); to > from + 1; --to) {
                if (LeadsStraight(polygons[from], corners[from], corners[to])) break;
            }
            corners[kept++] = corners[to];
        }
        corners.resize(kept);
    }

    const WalkMeshData Data;
    dtNavMesh Mesh;
    dtNavMeshQuery Query;
    dtQueryFilter Filter;
    std::vector<dtPolyRef> Polygons;  // of the path that is looked for
};

WalkMesh::WalkMesh(const Ground& ground, float cellSize)
    : m_Search(std::make_unique<Search>(BuildWalkMesh(ground, cellSize))) {}

WalkMesh::WalkMesh(const std::vector<std::string>& rows, const Vector3& corner, float cellSize)
    : m_Search(std::make_unique<Search>(BuildWalkMesh(rows, corner, cellSize))) {}

WalkMesh::~WalkMesh() = default;

std::optional<MeshPoint> WalkMesh::Nearest(const Vector3& point, const Vector3& reach, int areas) const {
    MeshPoint nearest;
    const dtQueryFilter* filter = m_Search->For(areas);
    if (!filter) return std::nullopt;
    m_Search->Query.findNearestPoly(&point.x, &reach.x, filter, &nearest.Polygon, &nearest.Position.x);
    if (!nearest.Polygon) return std::nullopt;
    // Detour looks at all polygons whose own box is in reach. The nearest point may still lie outside, such as the
    // slope of a roof right above, and other ground within.
    ReachQuery query(m_Search->Query, point, reach);
    if (query.Reaches(nearest)) return nearest;
    m_Search->Query.queryPolygons(&point.x, &reach.x, filter, &query);
    return query.Nearest;
}

std::vector<Vector3> WalkMesh::FindPath(const MeshPoint& start, const MeshPoint& end, int areas) const {
    const dtQueryFilter* filter = m_Search->For(areas);
    if (!filter) return {};
    std::vector<dtPolyRef>& polygons = m_Search->Polygons;
    int count = 0;
    dtStatus status = m_Search->Query.findPath(start.Polygon, end.Polygon, &start.Position.x, &end.Position.x, filter,
                                               polygons.data(), &count, int(polygons.size()));
    if (!dtStatusSucceed(status) || dtStatusDetail(status, DT_PARTIAL_RESULT)) return {};

    std::vector<Vector3> corners(size_t(count) + 1);
    std::vector<dtPolyRef> entered(corners.size());
    m_Search->Query.findStraightPath(&start.Position.x, &end.Position.x, polygons.data(), count, &corners[0].x, nullptr,
                                     entered.data(), &count, int(corners.size()));
    corners.resize(size_t(count));
    if (corners.size() > 2) m_Search->LeaveOutCorners(corners, entered);
    return corners;
}

std::vector<Vector3> WalkMesh::FindPathNear(const MeshPoint& start, const Vector3& goal, float distance,
                                            int areas) const {
    Vector3 reach = Vector3::One * distance;
    std::optional<MeshPoint> nearest = Nearest(goal, reach, areas);
    if (!nearest || Distance(nearest->Position, goal) > distance) return {};
    std::vector<Vector3> corners = FindPath(start, *nearest, areas);
    if (!corners.empty()) return corners;

    // The search for a way to an unreachable place has been to all reachable ones.
    constexpr int most = 256;
    dtPolyRef polygons[most];
    int count = 0;
    const dtNavMeshQuery& query = m_Search->Query;
    query.queryPolygons(&goal.x, &reach.x, &m_Search->Filter, polygons, &count, most);
    nearest.reset();
    for (dtPolyRef polygon : std::span(polygons, size_t(count))) {
        MeshPoint place{{}, polygon};
        if (!query.isInClosedList(polygon)) continue;
        query.closestPointOnPoly(polygon, &goal.x, &place.Position.x, nullptr);
        float way = Distance(place.Position, goal);
        if (way <= distance) {
            distance = way;
            nearest = place;
        }
    }
    return nearest ? FindPath(start, *nearest, areas) : std::vector<Vector3>();
}

MeshPoint WalkMesh::Move(const MeshPoint& start, const Vector3& offset, int areas) const {
    const dtQueryFilter* filter = m_Search->For(areas);
    if (!filter) return start;
    Vector3 target = start.Position + offset;
    MeshPoint end;
    dtPolyRef passed[64];
    int count = 0;
    m_Search->Query.moveAlongSurface(start.Polygon, &start.Position.x, &target.x, filter, &end.Position.x, passed,
                                     &count, 64);
    if (count == 0) return start;
    end.Polygon = passed[count - 1];
    m_Search->Query.getPolyHeight(end.Polygon, &end.Position.x, &end.Position.y);
    return end;
}

}  // namespace engine
