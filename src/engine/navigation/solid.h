// What nobody can stand in.
#pragma once

#include "engine/navigation/walk_mesh.h"

namespace engine {

// The faces of all solids of the ground, three vertex numbers each: of what is closed on all sides. The face that a
// solid stands on may be missing where the rest is convex or nearly so, and is added.
std::vector<int> FindSolids(const Ground& ground);

}  // namespace engine
