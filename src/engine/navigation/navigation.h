// Finds ground to stand on, and the way from place to place.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/navigation/navigation_mesh.h"
#include "engine/objects/app.h"

namespace engine {

// All navigation meshes of the loaded scenes: `Single<Navigation>()`. Area masks have bit i for area i.
class Navigation final : public FrameService {
 public:
    static constexpr int AllAreas = -1;

    // The names of the areas, in the order of their numbers.
    void SetAreas(std::vector<std::string> names) { m_Areas = std::move(names); }
    // -1 for an unknown name; the mask of -1 is that of an area that nothing uses.
    int AreaNumber(std::string_view name) const;
    // Numbers above 31 start again from 0.
    static constexpr int MaskOf(int area) { return int(1u << (area & 31)); }

    // The nearest point of the ground within the distance.
    std::optional<Vector3> Sample(const Vector3& point, float distance, int areas = AllAreas) const;
    // The corners of the way, the first of them the start; empty when there is none. Both ends may lie a little beside
    // the ground.
    std::vector<Vector3> FindPath(const Vector3& start, const Vector3& end, int areas = AllAreas) const;
    // Uses links between separate meshes where no way leads over the ground alone.
    std::vector<Vector3> FindPathThroughLinks(const Vector3& start, const Vector3& end, int areas = AllAreas) const;

    // Where a push leads whoever stands at the start: along the edges of the ground, not over them.
    Vector3 Push(const Vector3& start, const Vector3& offset, int areas = AllAreas) const;

    // For tests: answers in place of Sample.
    std::function<std::optional<Vector3>(const Vector3& point, int areas)> SampleInstead;
    // For tests: while it is set, the paths of agents stay pending.
    bool HoldPaths = false;

    // Agents walk once a frame and by its time, so that all advance evenly.
    void OnMovement() override;

 private:
    friend class NavigationAgent;
    struct Place : MeshPoint {
        Ref<NavigationMesh> Mesh;
    };
    // The place on the ground below something that stands near it.
    std::optional<Place> FindPlace(const Vector3& point, int areas) const;
    std::optional<Place> FindPlace(const Vector3& point, const Vector3& reach, int areas) const;
    // The place on the start's own mesh that is meant by the end of a way.
    std::optional<MeshPoint> FindGoal(const Place& start, const Vector3& end, int areas) const;
    std::vector<Vector3> FindPath(const Place& start, const Vector3& end, int areas) const;
    // Where a link leads that has its ends near both points.
    std::optional<Place> FarSideOfLink(const Vector3& from, const Vector3& to, int areas) const;

    std::vector<std::string> m_Areas;
};

}  // namespace engine
