#pragma once

#include "engine/objects/scene_object.h"

// One cell of the walk grid's editor. The cube falls until it meets walkable ground, and vanishes when it finds none in
// time.
class CFallCube final : public engine::Component {
 public:
    // The rectangle in which cubes have landed in this run; 0 stands for not yet known.
    struct Extent {
        float minX = 0, minZ = 0, maxX = 0, maxZ = 0;
    };
    static const Extent& Landed();
    static void MinAndMax(float x, float z);

    void Update() override;
    void OnTriggerEnter(engine::Collider& other) override;

    // True means walkable. The cube shows it by its colour.
    bool Block() const { return m_block; }
    void SetBlock(bool walkable);

    float m_fallSpeed = 0, m_livingTime = 0;
    // Where along x and z the ground is expected.
    engine::Vector2 m_vecZoneRange{20, 1980};
    int CubeId = 0;
    // Called with the cube's object, its id and the time that it had left.
    engine::Multicast<engine::Ref<engine::SceneObject>, int, float> EventDestroyFinish;

 private:
    bool m_stopFall = false, m_block = true;
};
