// Turns ground into the polygons of a walk mesh.
#pragma once

#include "engine/navigation/walk_mesh.h"

namespace engine {

// What Detour makes its mesh of.
struct WalkMeshData {
    unsigned char* Bytes = nullptr;  // owned by the mesh that takes them
    int Size = 0;
    int PolygonCount = 0;
    std::vector<int> Areas;  // those in use, in the order of their polygon flags
};

WalkMeshData BuildWalkMesh(const Ground& ground, float cellSize);
WalkMeshData BuildWalkMesh(const std::vector<std::string>& rows, const Vector3& corner, float cellSize);

}  // namespace engine
