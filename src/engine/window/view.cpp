#include "engine/window/view.h"

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

namespace {

// How far toward the light something may stand and still cast its shadow into the picture.
constexpr float FarthestCaster = 100;

// The radius grows in steps: the distance follows the camera's, and a map that changed its size in every frame would
// flicker.
float ShadowRadius(float distance) {
    constexpr float step = 4, shareOfDistance = 0.6f;
    return std::ceil(distance * shareOfDistance / step) * step;
}

glm::mat4 LightToScreen(const Camera& camera, const Quaternion& lightRotation, float distance) {
    float radius = ShadowRadius(distance), grain = 2 * radius / ShadowView::Side;
    Vector3 middle =
        lightRotation.Inverse() * (camera.Placement().Position() + camera.Placement().Forward() * (distance / 2));
    // The map moves by whole pixels, so that the edges of shadows stand still while the camera moves.
    float x = std::round(middle.x / grain) * grain, y = std::round(middle.y / grain) * grain;
    return glm::orthoLH_NO(x - radius, x + radius, y - radius, y + radius, middle.z - radius - FarthestCaster,
                           middle.z + 2 * radius) *
           glm::mat4_cast(glm::quat(lightRotation.Inverse()));
}

}  // namespace

View::View(const glm::mat4& toScreen) : m_ToScreen(toScreen) {
    glm::mat4 rows = glm::transpose(toScreen);
    m_Sides = {rows[3] + rows[0], rows[3] - rows[0], rows[3] + rows[1],
               rows[3] - rows[1], rows[3] + rows[2], rows[3] - rows[2]};
}

bool View::MaySee(const Bounds& box) const {
    return std::ranges::none_of(m_Sides, [&](const glm::vec4& side) {
        glm::vec3 inward(side);
        return glm::dot(inward, glm::vec3(box.Center)) + side.w + glm::dot(glm::abs(inward), glm::vec3(box.Extents)) <
               0;
    });
}

ShadowView::ShadowView(const Camera& camera, const Quaternion& lightRotation, float distance)
    : View(LightToScreen(camera, lightRotation, distance)), Grain(2 * ShadowRadius(distance) / Side) {}

}  // namespace engine
