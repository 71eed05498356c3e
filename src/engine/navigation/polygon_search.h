// Finds the way over the polygons of a walk mesh.
#pragma once

#include <DetourNavMesh.h>

#include <limits>
#include <map>
#include <vector>

#include "engine/navigation/walk_mesh.h"

namespace engine {

// Detour's own search keeps 65,535 polygons in mind, too few for a long way around a river. This one has no limit, and
// looks for no way where none can be. Ways keep to the polygons with one of the flags.
class PolygonSearch {
 public:
    // The mesh must be complete.
    explicit PolygonSearch(const dtNavMesh& mesh);

    // Whether a way leads from one polygon to the other.
    bool AreJoined(dtPolyRef from, dtPolyRef to, unsigned short flags);
    // The polygons from start to end; none when there is no way, or none that is short enough.
    std::vector<dtPolyRef> Find(const MeshPoint& start, const MeshPoint& end, unsigned short flags,
                                float longest = std::numeric_limits<float>::infinity());

 private:
    // How the last search has come to a polygon.
    struct Visit {
        int Search = 0;
        bool IsDone = false;
        float Length = 0;
        Vector3 Place;
        dtPolyRef Before = 0;
    };

    size_t NumberOf(dtPolyRef polygon) const;
    const std::vector<int>& Islands(unsigned short flags);

    const dtNavMesh& m_Mesh;
    std::vector<int> m_FirstOfTile;  // the number of each tile's first polygon
    std::map<unsigned short, std::vector<int>> m_Islands;
    std::vector<Visit> m_Visits;
    int m_Search = 0;
};

}  // namespace engine
