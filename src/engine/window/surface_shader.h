// The one shader that draws all surfaces of the scene, and what materials ask of it.
#pragma once

#include <optional>

#include "engine/rendering/material.h"
#include "engine/window/gpu.h"

namespace engine {

struct SurfaceShader {
    enum Feature : uint32_t {
        // By the material.
        Textured = 1 << 0,
        CutOut = 1 << 1,
        Combined = 1 << 2,
        Glows = 1 << 3,
        GlowMapped = 1 << 4,
        Masked = 1 << 5,
        Dissolves = 1 << 6,
        Sector = 1 << 7,
        Clipped = 1 << 8,
        Grey = 1 << 9,
        Adds = 1 << 10,
        Blob = 1 << 11,
        // By the mesh, its renderer and the scene.
        Skinned = 1 << 12,
        SecondBone = 1 << 13,
        AllBones = 1 << 14,
        Lit = 1 << 15,
        Lightmapped = 1 << 16,
        Shadowed = 1 << 17,
        Fogged = 1 << 18,
    };
    // Where its textures are bound.
    enum Unit { MainUnit, MaskUnit, DissolveUnit, GlowUnit, LightmapUnit, ShadowUnit };

    static GpuPrograms Programs();
};

// A material's properties, read once for all draws until it changes. A material does what its shader has properties
// for, so the shaders of the resources need no code of their own.
struct SurfaceLook {
    SurfaceLook() = default;
    explicit SurfaceLook(const Material& material);

    // Hands all to the program in use. `origin` is the place of the screen's root, which "_Area" counts from.
    void Apply(GpuProgram& program, GpuTextures& textures, const Vector3& origin) const;

    uint32_t Features = 0;
    SurfaceStyle Style;
    // The surface shines by itself, as effects do: light and shadow play no part.
    bool Shines = false;
    Color Tint, Glow = Color::Black;
    TextureSlot Main, Mask, Dissolve;
    Ref<Texture> GlowMap;
    float Cutoff = 0, Dissolved = 0;
    float Angle = 360;
    // The main texture turns and scales about its middle; the speed is in radians a second.
    float Scale = 1, TurnSpeed = 0;
    // Left, bottom, right and top: from the screen's root, and in the world.
    std::optional<Vector4> Area, WorldArea;

 private:
    void ReadColors(const Material& material);
    void ReadEffects(const Material& material);
    glm::mat3 MainPlacement() const;
    Vector4 Clip(const Vector3& origin) const;
};

// Tiling in x and y, offset in z and w.
Vector4 PlacementOf(const TextureSlot& slot);
TextureSlot SlotOf(const Material& material, std::string_view name);

}  // namespace engine
