/*
 * Lets a cube fall until it touches the navigation mesh's layer or its time runs out. Landing
 * stops both the fall and the countdown and widens one Extent that all cubes share; running out of
 * time raises EventDestroyFinish and destroys the cube. Whether the cell is walkable is a separate
 * flag, which landing does not change.
 */
#include "scene/content/fall_cube.h"

#include "engine/base/format.h"
#include "engine/log/log.h"
#include "engine/physics/collider.h"
#include "engine/rendering/renderer.h"
#include "scene/scene_tools.h"

namespace {

constexpr engine::Color WalkableColor{0, 1, 0, 0.537f}, BlockedColor{1, 0, 0, 0.537f};

void Widen(float& min, float& max, float value) {
    // The first value sets both ends, as 0 means unset: 25 and then 22 give a range from 22 to 25.
    if (min == 0 || value < min) min = value;
    if (max == 0 || value > max) max = value;
}

}  // namespace

const CFallCube::Extent& CFallCube::Landed() {
    return engine::Single<Extent>();
}

void CFallCube::MinAndMax(float x, float z) {
    Extent& extent = engine::Single<Extent>();
    Widen(extent.minX, extent.maxX, x);
    Widen(extent.minZ, extent.maxZ, z);
}

void CFallCube::Update() {
    if (m_stopFall) return;
    float dt = engine::App::Get().Clock.Delta();
    m_livingTime -= dt;
    if (m_livingTime <= 0) {
        // Raised before the object is destroyed, so handlers still get it whole; the time they
        // receive is 0 or less.
        EventDestroyFinish(&Host(), CubeId, m_livingTime);
        engine::Destroy(&Host());
    }
    Placement().Move(engine::Vector3::Down * (m_fallSpeed * dt), engine::Transform::Space::World);
}

void CFallCube::OnTriggerEnter(engine::Collider& other) {
    if (other.Host().Layer() != CLayerMaskConst::Get().navMeshLayer) return;
    engine::Vector3 place = Placement().Position();
    // One test covers both coordinates: x 15 and z 500 are reported because 15 is below 20. The
    // cube still lands and counts towards the extent.
    if (std::min(place.x, place.z) < m_vecZoneRange.x || std::max(place.x, place.z) > m_vecZoneRange.y)
        engine::LogError(engine::Format("ERROR:::::FallCube::gameObject::{0}:::Position::::{1}", &Host(), place));
    m_stopFall = true;
    MinAndMax(place.x, place.z);
}

void CFallCube::SetBlock(bool walkable) {
    // Set before the renderer is looked up, so a cube that cannot show its colour still keeps its
    // state.
    m_block = walkable;
    auto renderer = Host().Get<engine::Renderer>();
    if (auto material = renderer ? renderer->OwnMaterial() : nullptr)
        material->SetColor("_Color", walkable ? WalkableColor : BlockedColor);
}
