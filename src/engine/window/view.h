// What a camera or a light sees.
#pragma once

#include <array>

#include "engine/cameras/camera.h"

namespace engine {

class View {
 public:
    explicit View(const glm::mat4& toScreen = glm::mat4(1));
    explicit View(const Camera& camera) : View(camera.ProjectionMatrix() * camera.ViewMatrix()) {}

    // From the world into the cube from -1 to 1.
    const glm::mat4& ToScreen() const { return m_ToScreen; }
    // False only for what lies wholly outside.
    bool MaySee(const Bounds& box) const;

 private:
    glm::mat4 m_ToScreen;
    std::array<glm::vec4, 6> m_Sides;  // planes that face inward
};

// The part of the world that has shadows, as the light sees it: a ball in front of the camera, and all that lies
// between it and the light.
struct ShadowView : View {
    static constexpr int Side = 1024;  // of the shadow map, in pixels

    ShadowView(const Camera& camera, const Quaternion& lightRotation, float distance);

    // How wide one of the map's pixels is in the world.
    float Grain;
};

}  // namespace engine
