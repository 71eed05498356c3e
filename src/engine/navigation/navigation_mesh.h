// Walkable ground and its links, as scenes hold them.
#pragma once

#include "engine/navigation/walk_mesh.h"
#include "engine/objects/component.h"

namespace engine {

// Makes the mesh colliders of its tree walkable; colliders on inactive objects count too. There may be several meshes,
// which only links connect.
class NavigationMesh final : public Component {
 public:
    // The ground is measured in squares of this size.
    float CellSize = 0.25f;

    // Null without ground.
    const WalkMesh* Ground() const { return m_Ground.get(); }

    // For tests: flat ground at the corner, to walk on (see WalkMesh) and for rays to hit, on the layer "NavMesh".
    static Ref<NavigationMesh> MakeFlat(const std::vector<std::string>& rows, const Vector3& corner = {},
                                        float cellSize = 1);

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

 private:
    std::unique_ptr<WalkMesh> m_Ground;
};

// Gives the walkable ground of its tree another area than 0.
class NavigationArea final : public Component {
 public:
    int Area = 0;
};

// A way from its object to another place, usually on another mesh.
class NavigationLink final : public Component {
 public:
    Ref<Transform> End;
    bool BothWays = true;

    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace engine
