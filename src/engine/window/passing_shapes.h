// What is shaped anew for each frame and camera, as rectangles of four vertices in the world.
#pragma once

#include "engine/particles/particle_system.h"
#include "engine/rendering/blob_shadow.h"
#include "engine/window/gpu.h"

namespace engine {

// A ribbon through the points that turns its broad side to the viewer.
void AddShape(const LineRenderer& line, const Transform& viewer, std::vector<GpuVertex>& vertices);
// Squares that face the viewer, and grow with their system's object.
void AddShape(const ParticleSystem& system, const Transform& viewer, std::vector<GpuVertex>& vertices);
void AddShape(const BlobShadow& shadow, std::vector<GpuVertex>& vertices);

// The box around all that a line or a system shows; nothing when it shows nothing.
std::optional<Bounds> BoxOf(const LineRenderer& line);
std::optional<Bounds> BoxOf(const ParticleSystem& system);

}  // namespace engine
