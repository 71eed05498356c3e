// Turns ground into the polygons of a walk mesh.
#pragma once

#include "engine/navigation/walk_mesh.h"

namespace engine {

// How far from the world's origin ground may lie. Farther away, floats are too coarse for steps.
constexpr float GreatestReach = 1e6f;

// What Detour makes its mesh of.
struct WalkMeshData {
    // Detour leaves the bytes where they are.
    struct Tile {
        std::shared_ptr<unsigned char> Bytes;
        int Size = 0;
        int PolygonCount = 0;
    };
    // Squares side by side, from the corner on; those without ground are left out.
    std::vector<Tile> Tiles;
    Vector3 Corner;
    float TileSide = 0;
    int MostPolygonsInATile = 0;
    int PolygonCount = 0;
    std::vector<int> Areas;  // the areas in use, in the order of their polygon flags
};

WalkMeshData BuildWalkMesh(const Ground& ground, float cellSize);
WalkMeshData BuildWalkMesh(const std::vector<std::string>& rows, const Vector3& corner, float cellSize);

}  // namespace engine
