// Draws the effects over a camera's whole picture.
#pragma once

#include <optional>

#include "engine/cameras/camera.h"
#include "engine/window/gpu.h"

namespace engine {

// All effects that are enabled on a camera's object take one pass together.
class ScreenEffectPainter {
 public:
    ScreenEffectPainter();

    // Over all that the canvas holds so far.
    void Draw(const Ref<Camera>& camera, const GpuCanvas& canvas);

 private:
    GpuPrograms m_Programs;
    GpuScreenShape m_Shape;
    std::optional<GpuCanvas> m_Picture;
    // The last frame's result, for each camera while it blurs.
    std::unordered_map<Ref<Camera>, std::optional<GpuCanvas>> m_Trails;
};

}  // namespace engine
