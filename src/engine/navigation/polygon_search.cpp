#include "engine/navigation/polygon_search.h"

#include <algorithm>
#include <functional>

namespace engine {

// The island of polygons without the flags.
static constexpr int NoIsland = -1;

template <typename F>
static void ForLinks(const dtMeshTile& tile, const dtPoly& polygon, const F& take) {
    for (unsigned i = polygon.firstLink; i != DT_NULL_LINK; i = tile.links[i].next) take(tile.links[i]);
}

// The ends of the edge over which a link leads. Between tiles it may be a part of the polygon's own edge.
static std::pair<Vector3, Vector3> EdgeOf(const dtMeshTile& tile, const dtPoly& polygon, const dtLink& link) {
    auto corner = [&](int i) {
        const float* place = &tile.verts[polygon.verts[i % polygon.vertCount] * 3];
        return Vector3(place[0], place[1], place[2]);
    };
    Vector3 from = corner(link.edge), to = corner(link.edge + 1);
    constexpr unsigned char noTile = 0xff;
    if (link.side == noTile) return {from, to};
    return {from + (to - from) * (float(link.bmin) / 255), from + (to - from) * (float(link.bmax) / 255)};
}

// Where the way between two places is shortest that leads over the edge, as seen from above.
static Vector3 ShortestOver(const std::pair<Vector3, Vector3>& edge, const Vector3& from, const Vector3& to) {
    Vector3 along = edge.second - edge.first, before = from - edge.first, after = to - edge.first;
    auto side = [&](const Vector3& way) { return std::abs(way.x * along.z - way.z * along.x); };
    auto progress = [&](const Vector3& way) { return way.x * along.x + way.z * along.z; };
    float length = progress(along), width = side(before) + side(after);
    if (length == 0) return edge.first;
    float share = width > 0 ? side(before) / width : 0;
    float place = progress(before) + (progress(after) - progress(before)) * share;
    return edge.first + along * std::clamp(place / length, 0.0f, 1.0f);
}

PolygonSearch::PolygonSearch(const dtNavMesh& mesh) : m_Mesh(mesh) {
    int count = 0;
    for (int i = 0; i < mesh.getMaxTiles(); ++i) {
        m_FirstOfTile.push_back(count);
        count += mesh.getTile(i)->header->polyCount;
    }
    m_Visits.resize(size_t(count));
}

size_t PolygonSearch::NumberOf(dtPolyRef polygon) const {
    return size_t(m_FirstOfTile[m_Mesh.decodePolyIdTile(polygon)]) + m_Mesh.decodePolyIdPoly(polygon);
}

// For each polygon the lowest number of all that it holds together with.
const std::vector<int>& PolygonSearch::Islands(unsigned short flags) {
    auto [found, isNew] = m_Islands.try_emplace(flags);
    std::vector<int>& islands = found->second;
    if (!isNew) return islands;
    auto forPolygons = [&](const auto& take) {
        for (int i = 0, number = 0; i < m_Mesh.getMaxTiles(); ++i) {
            const dtMeshTile& tile = *m_Mesh.getTile(i);
            for (int j = 0; j < tile.header->polyCount; ++j) take(tile, tile.polys[j], number++);
        }
    };
    forPolygons([&](const dtMeshTile&, const dtPoly& polygon, int number) {
        islands.push_back(polygon.flags & flags ? number : NoIsland);
    });
    // Until all is joined, a polygon leads to a lower one, and the lowest to itself.
    auto lowest = [&](int number) {
        while (islands[size_t(number)] != number) {
            int& next = islands[size_t(number)];
            number = next = islands[size_t(next)];
        }
        return number;
    };
    forPolygons([&](const dtMeshTile& tile, const dtPoly& polygon, int number) {
        if (islands[size_t(number)] == NoIsland) return;
        ForLinks(tile, polygon, [&](const dtLink& link) {
            size_t neighbour = NumberOf(link.ref);
            if (islands[neighbour] == NoIsland) return;
            auto [low, high] = std::minmax({lowest(number), lowest(int(neighbour))});
            islands[size_t(high)] = low;
        });
    });
    for (int& island : islands) {
        if (island != NoIsland) island = lowest(island);
    }
    return islands;
}

bool PolygonSearch::AreJoined(dtPolyRef from, dtPolyRef to, unsigned short flags) {
    const std::vector<int>& islands = Islands(flags);
    int start = islands[NumberOf(from)];
    // Who stands where an area has closed may still leave it.
    return start == NoIsland || start == islands[NumberOf(to)];
}

std::vector<dtPolyRef> PolygonSearch::Find(const MeshPoint& start, const MeshPoint& end, unsigned short flags,
                                           float longest) {
    std::vector<dtPolyRef> way;
    if (!AreJoined(start.Polygon, end.Polygon, flags)) return way;
    const std::vector<int>& islands = Islands(flags);
    const int island = islands[NumberOf(end.Polygon)];
    ++m_Search;
    m_Visits[NumberOf(start.Polygon)] = {m_Search, false, 0, start.Position, 0};
    // With the length of the whole way, if it leads on straight; the shortest comes first.
    std::vector<std::pair<float, dtPolyRef>> next{{0, start.Polygon}};
    while (!next.empty()) {
        std::ranges::pop_heap(next, std::greater());
        const dtPolyRef here = next.back().second;
        next.pop_back();
        Visit& visit = m_Visits[NumberOf(here)];
        if (std::exchange(visit.IsDone, true)) continue;
        if (here == end.Polygon) break;
        const dtMeshTile* tile;
        const dtPoly* polygon;
        m_Mesh.getTileAndPolyByRefUnsafe(here, &tile, &polygon);
        ForLinks(*tile, *polygon, [&](const dtLink& link) {
            size_t number = NumberOf(link.ref);
            Visit& known = m_Visits[number];
            bool isKnown = known.Search == m_Search;
            if (islands[number] != island || (isKnown && known.IsDone)) return;
            Vector3 place = ShortestOver(EdgeOf(*tile, *polygon, link), visit.Place, end.Position);
            float length = visit.Length + Distance(visit.Place, place);
            float whole = length + Distance(place, end.Position);
            if ((isKnown && known.Length <= length) || whole > longest) return;
            known = {m_Search, false, length, place, here};
            next.emplace_back(whole, link.ref);
            std::ranges::push_heap(next, std::greater());
        });
    }
    if (m_Visits[NumberOf(end.Polygon)].Search != m_Search) return way;
    for (dtPolyRef polygon = end.Polygon; polygon; polygon = m_Visits[NumberOf(polygon)].Before) way.push_back(polygon);
    std::ranges::reverse(way);
    return way;
}

}  // namespace engine
