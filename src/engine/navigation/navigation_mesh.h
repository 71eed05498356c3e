// Walkable ground and its links, as scenes hold them.
#pragma once

#include <future>

#include "engine/navigation/walk_mesh.h"
#include "engine/objects/component.h"

namespace engine {

// Makes the mesh colliders of its tree walkable; colliders on inactive objects count too. There may be several meshes,
// which only links connect.
class NavigationMesh final : public Component {
 public:
    ~NavigationMesh() override;

    // The ground is measured in squares of this size.
    float CellSize = 0.25f;

    // Null without ground.
    const WalkMesh* Ground() const { return m_Ground.get(); }

    // Measures the ground on a thread of its own, before the mesh awakes. Otherwise it is measured then.
    void Measure();
    // Waits so long for the thread.
    bool IsMeasured(std::chrono::milliseconds wait) const;

    // For tests: flat ground at the corner, to walk on (see WalkMesh) and for rays to hit, on the layer "NavMesh".
    static Ref<NavigationMesh> MakeFlat(const std::vector<std::string>& rows, const Vector3& corner = {},
                                        float cellSize = 1);

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

 private:
    struct Measured {
        std::unique_ptr<WalkMesh> Ground;
        // The colliders that lie too far away.
        std::vector<std::string> Forgotten;
    };
    struct Body;
    static Measured MeasureBodies(const std::vector<Body>& bodies, float cellSize, const std::stop_token& ended);

    std::future<Measured> m_Measuring;
    // Tells the thread when the mesh goes, which waits for it.
    std::stop_source m_Ended;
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
