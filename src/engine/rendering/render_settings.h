// What the scene's surroundings look like.
#pragma once

#include "engine/base/enum_names.h"
#include "engine/rendering/material.h"

namespace engine {

NAMED_ENUM(FogMode, Linear = 1, Exponential = 2, ExponentialSquared = 3);

// `Single<RenderSettings>()` holds the settings in force; a single scene load brings its own.
struct RenderSettings {
    Color AmbientSky{0.212f, 0.227f, 0.259f};
    Color AmbientEquator{0.114f, 0.125f, 0.133f};
    Color AmbientGround{0.047f, 0.043f, 0.035f};

    bool Fog = false;
    Color FogColor{0.5f, 0.5f, 0.5f};
    engine::FogMode FogMode = engine::FogMode::ExponentialSquared;
    // For linear fog, distances from the camera.
    float FogStart = 0, FogEnd = 300;
    // For exponential fog.
    float FogDensity = 0.01f;

    Ref<Material> Skybox;
    // The light that was worked out beforehand, by the lightmap index of renderers.
    std::vector<Ref<Texture>> Lightmaps;
};

}  // namespace engine
