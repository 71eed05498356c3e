// Ground to stand on.
#pragma once

#include "engine/rendering/mesh.h"

namespace engine {

// A level square around the origin, seen from above.
inline Ref<Mesh> Square(float size) {
    float half = size / 2;
    Ref<Mesh> mesh = new Mesh;
    mesh->Vertices = {{-half, 0, -half}, {-half, 0, half}, {half, 0, half}, {half, 0, -half}};
    mesh->SubMeshes = {{0, 1, 2, 0, 2, 3}};
    return mesh;
}

}  // namespace engine
