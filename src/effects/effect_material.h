#pragma once

#include "engine/rendering/material.h"

namespace engine {
class SceneObject;
}

// The object's own copy of one of its materials. Null, and reported, when it has none at this index.
engine::Ref<engine::Material> EffectMaterial(const engine::SceneObject& object, int index);

// Replaces x, y or both of a texture's offset. The axes are bits: 1 for x, 2 for y.
void SetOffsetAxes(engine::Material& material, std::string_view texture, int axes, engine::Vector2 offset);
