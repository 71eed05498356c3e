#pragma once

#include "engine/objects/component.h"

// Marks a place in a scene for whoever edits it. The client itself draws nothing.
class DrawGizmo final : public engine::Component {
 public:
    NAMED_ENUM(GizmoType, Cube, Sphere, WireCube, WireSphere);

    // Always, and not only while the object is selected.
    bool Draw = true;
    // The object's box collider is the shape.
    bool UseBoxCollider = false;
    engine::Color Color = engine::Color::Green;
    GizmoType Gizmo = GizmoType::WireCube;
    float Radius = 1;
    engine::Vector3 Size = engine::Vector3::One;
};
