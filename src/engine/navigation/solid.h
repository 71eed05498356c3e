// What nobody can stand in.
#pragma once

#include "engine/maths/shapes.h"
#include "engine/navigation/walk_mesh.h"

namespace engine {

// A body that is closed on all sides.
struct Solid {
    std::vector<int> Triangles;  // three vertex numbers of the ground each
    Bounds Box;
};

// The bodies of the ground whose middle lies behind all their faces: that holds for everything convex, and for most
// hills. The face that a body stands on may be missing.
std::vector<Solid> FindSolids(const Ground& ground);

}  // namespace engine
