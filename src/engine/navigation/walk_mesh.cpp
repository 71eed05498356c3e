#include "engine/navigation/walk_mesh.h"

#include <DetourNavMeshQuery.h>

#include "engine/navigation/polygon_search.h"
#include "engine/navigation/walk_mesh_builder.h"

namespace engine {

namespace {

// Looks at every polygon near a point for the nearest place within reach.
struct ReachQuery final : dtPolyQuery {
    ReachQuery(const dtNavMeshQuery& mesh, const Vector3& point, const Vector3& reach)
        : Mesh(mesh), Point(point), Reach(reach) {}

    void process(const dtMeshTile*, dtPoly**, dtPolyRef* polygons, int count) override {
        for (dtPolyRef polygon : std::span(polygons, size_t(count))) {
            if (Takes && !Takes(polygon)) continue;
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
    std::function<bool(dtPolyRef)> Takes;  // all, if it is empty
    std::optional<MeshPoint> Nearest;
};

}  // namespace

struct WalkMesh::Search {
    explicit Search(WalkMeshData data) : Data(std::move(data)) {
        dtNavMeshParams parts{};
        std::copy_n(&Data.Corner.x, 3, parts.orig);
        parts.tileWidth = parts.tileHeight = Data.TileSide;
        parts.maxTiles = int(Data.Tiles.size());
        parts.maxPolys = Data.MostPolygonsInATile;
        if (!dtStatusSucceed(Mesh.init(&parts))) throw std::runtime_error("A walk mesh has too many polygons");
        for (const auto& tile : Data.Tiles) Mesh.addTile(tile.Bytes.get(), tile.Size, 0, 0, nullptr);
        constexpr int unused = 64;  // places of Detour's own search
        Query.init(&Mesh, unused);
        Polygons.emplace(Mesh);
    }

    // Null when the mesh has none of the areas.
    const dtQueryFilter* For(int areas) {
        unsigned short flags = 0;
        for (size_t i = 0; i < Data.Areas.size(); ++i) flags |= (unsigned short)((areas >> Data.Areas[i] & 1) << i);
        Filter.setIncludeFlags(flags);
        return flags ? &Filter : nullptr;
    }

    bool Touches(const Vector3& place, dtPolyRef polygon) const {
        constexpr float hair = 0.002f;
        Vector3 nearest;
        Query.closestPointOnPoly(polygon, &place.x, &nearest.x, nullptr);
        return Vector2(nearest.x - place.x, nearest.z - place.z).Length() < hair;
    }

    // The straightest way over the polygons. Each point has the polygon onto which the way leads there.
    std::vector<MeshPoint> Straighten(std::span<const dtPolyRef> polygons, const MeshPoint& start, const MeshPoint& end,
                                      int options) const {
        // Detour passes over an edge right at the start, and may then lead the way around its far end.
        while (polygons.size() > 1 && Touches(start.Position, polygons[1])) polygons = polygons.subspan(1);
        int count = 0;
        std::vector<Vector3> places(polygons.size() * 2 + 1);
        std::vector<dtPolyRef> entered(places.size());
        Query.findStraightPath(&start.Position.x, &end.Position.x, polygons.data(), int(polygons.size()), &places[0].x,
                               nullptr, entered.data(), &count, int(places.size()), options);
        std::vector<MeshPoint> way;
        for (size_t i = 0; i < size_t(count); ++i) way.push_back({places[i], entered[i]});
        way.back().Polygon = end.Polygon;
        return way;
    }

    // The polygons on a straight line; none when it leads over a border.
    std::vector<dtPolyRef> FindLine(const MeshPoint& from, const MeshPoint& to) {
        float reached = 0, border[3];
        int count = 0;
        std::vector<dtPolyRef> line(1024);
        Query.raycast(from.Polygon, &from.Position.x, &to.Position.x, &Filter, &reached, border, line.data(), &count,
                      int(line.size()));
        if (reached < 1 || count == 0) return {};
        // The line may end on another polygon around the corner. Lines don't look at heights: it may also have come to
        // another floor.
        constexpr float hair = 0.01f;
        line.resize(size_t(count));
        std::vector<dtPolyRef> rest = Polygons->Find({to.Position, line.back()}, to, Filter.getIncludeFlags(), hair);
        if (rest.empty()) return {};
        line.insert(line.end(), rest.begin() + 1, rest.end());
        return line;
    }

    // The search may pass an obstacle on the far side. Where a straight line leads to a later corner, the polygons on
    // it take the place of the others; looking a few corners ahead is enough.
    std::vector<dtPolyRef> TakeShortcuts(const std::vector<dtPolyRef>& polygons, const MeshPoint& start,
                                         const MeshPoint& end) {
        const std::vector<MeshPoint> corners = Straighten(polygons, start, end, 0);
        std::vector<dtPolyRef> way;
        auto passed = polygons.begin();
        for (size_t from = 0, to; from + 1 < corners.size(); from = to) {
            std::vector<dtPolyRef> line;
            for (to = std::min(from + 4, corners.size() - 1); to > from + 1; --to) {
                line = FindLine({corners[from].Position, *passed}, corners[to]);
                if (!line.empty()) break;
            }
            auto next = std::find(passed, polygons.end(), corners[to].Polygon);
            if (line.empty()) line.assign(passed, next + 1);
            way.insert(way.end(), line.begin(), line.end() - 1);
            passed = next;
        }
        way.push_back(end.Polygon);
        return way;
    }

    std::vector<MeshPoint> FindWay(const MeshPoint& start, const MeshPoint& end, int areas, int options) {
        if (!For(areas)) return {};
        std::vector<dtPolyRef> polygons = Polygons->Find(start, end, Filter.getIncludeFlags());
        if (polygons.empty()) return {};
        return Straighten(TakeShortcuts(polygons, start, end), start, end, options);
    }

    const WalkMeshData Data;
    dtNavMesh Mesh;
    dtNavMeshQuery Query;
    dtQueryFilter Filter;
    std::optional<PolygonSearch> Polygons;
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
    std::vector<Vector3> corners;
    for (const MeshPoint& corner : m_Search->FindWay(start, end, areas, 0)) corners.push_back(corner.Position);
    return corners;
}

std::vector<MeshPoint> WalkMesh::FindWay(const MeshPoint& start, const MeshPoint& end, int areas) const {
    return m_Search->FindWay(start, end, areas, DT_STRAIGHTPATH_ALL_CROSSINGS);
}

std::vector<Vector3> WalkMesh::FindPathNear(const MeshPoint& start, const Vector3& goal, float distance,
                                            int areas) const {
    const dtQueryFilter* filter = m_Search->For(areas);
    if (!filter) return {};
    Vector3 reach = Vector3::One * distance;
    ReachQuery query(m_Search->Query, goal, reach);
    query.Takes = [&](dtPolyRef polygon) {
        return m_Search->Polygons->AreJoined(start.Polygon, polygon, filter->getIncludeFlags());
    };
    m_Search->Query.queryPolygons(&goal.x, &reach.x, filter, &query);
    if (!query.Nearest || Distance(query.Nearest->Position, goal) > distance) return {};
    return FindPath(start, *query.Nearest, areas);
}

MeshPoint WalkMesh::OnGround(MeshPoint place) const {
    Vector3 nearest = place.Position;
    m_Search->Query.closestPointOnPoly(place.Polygon, &place.Position.x, &nearest.x, nullptr);
    place.Position.y = nearest.y;
    return place;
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
    return OnGround(end);
}

}  // namespace engine
