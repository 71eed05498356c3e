#pragma once

#include "engine/maths/vectors.h"

// Whether an offset from a cone's tip lies inside it. The axis has length 1, the opening is the full angle in degrees.
inline bool IsInCone(const engine::Vector3& offset, const engine::Vector3& axis, float opening) {
    return engine::Dot(axis, offset.Normalized()) > std::cos(opening * 0.5f * engine::DegreesToRadians);
}
