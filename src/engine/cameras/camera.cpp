/*
 * Finds enabled cameras by tag, depth or layer and converts points between the world, the viewport
 * and the screen. The screen conversions scale those of the viewport, which use the object's
 * rotation and position and take the extent of the view from HalfView. The projection matrix uses
 * the same extent when there is no perspective, so a change to HalfView affects both.
 */
#include "engine/cameras/camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/input/screen.h"

namespace engine {

// With several tagged cameras, the first in the live list's order wins, whatever its depth.
Ref<Camera> Camera::Main() {
    for (const auto& [id, camera] : Single<Live<Camera>>().List()) {
        if (camera->Host().Tag == "MainCamera") return camera;
    }
    return nullptr;
}

std::vector<Ref<Camera>> Camera::InDrawingOrder() {
    std::vector<Ref<Camera>> cameras;
    for (const auto& [id, camera] : Single<Live<Camera>>().List()) cameras.push_back(camera);
    // The sort is stable, so cameras of equal depth keep the order of the live list.
    std::stable_sort(cameras.begin(), cameras.end(), [](const auto& a, const auto& b) { return a->Depth < b->Depth; });
    return cameras;
}

Ref<Camera> Camera::ForLayer(int layer) {
    Ref<Camera> main = Main();
    if (main && main->Draws(layer)) return main;
    for (const Ref<Camera>& camera : InDrawingOrder()) {
        if (camera->Draws(layer)) return camera;
    }
    return nullptr;
}

float Camera::Aspect() const {
    // Setting 0 or a negative aspect returns the camera to the screen's.
    if (m_Aspect > 0) return m_Aspect;
    return Single<Screen>().Aspect();
}

// The hidden layer is masked out on reading, not in m_LayerMask, so switching it on through
// SetDraws or SetLayerMask has no effect on Draws. A negative layer number leaves the mask as
// stored.
uint32_t Camera::LayerMask() const {
    int hidden = App::Get().LayerNumber("NotRender");
    return hidden < 0 ? m_LayerMask : m_LayerMask & ~(1u << (hidden & 31));
}

void Camera::SetDraws(int layer, bool draws) {
    uint32_t bit = 1u << (layer & 31);
    m_LayerMask = draws ? m_LayerMask | bit : m_LayerMask & ~bit;
}

glm::mat4 Camera::ViewMatrix() const {
    // The object's scale plays no part.
    glm::mat4 turn = glm::mat4_cast(glm::quat(Placement().Rotation().Inverse()));
    // glm::translate multiplies from the right: a point is first moved by minus the position, then
    // turned.
    return glm::translate(turn, -glm::vec3(Placement().Position()));
}

glm::mat4 Camera::ProjectionMatrix() const {
    if (!Orthographic) return glm::perspectiveLH_NO(FieldOfView * DegreesToRadians, Aspect(), Near, Far);
    // The distance doesn't matter here, as HalfView ignores it without perspective.
    Vector2 half = HalfView(0);
    return glm::orthoLH_NO(-half.x, half.x, -half.y, half.y, Near, Far);
}

// With a field of view of 60 degrees, a distance of 10 gives a half height of 10 * tan(30°), about
// 5.77; an aspect of 2 doubles that for the width.
Vector2 Camera::HalfView(float distance) const {
    float height = Orthographic ? OrthographicSize : distance * std::tan(FieldOfView * 0.5f * DegreesToRadians);
    return {height * Aspect(), height};
}

Vector3 Camera::WorldToViewport(const Vector3& point) const {
    Vector3 seen = Placement().Rotation().Inverse() * (point - Placement().Position());
    Vector2 half = HalfView(seen.z);
    // An offset of 2.5 with a half height of 5 gives 0.75. In perspective the half size is 0 at
    // the camera's own distance, where the middle stands in for a division by zero.
    auto share = [](float offset, float half) { return half != 0 ? offset / half * 0.5f + 0.5f : 0.5f; };
    return {share(seen.x, half.x), share(seen.y, half.y), seen.z};
}

// Undoes WorldToViewport: 0.75 with a half height of 5 becomes an offset of 2.5 again.
Vector3 Camera::ViewportToWorld(const Vector3& point) const {
    Vector2 half = HalfView(point.z);
    Vector3 seen((point.x * 2 - 1) * half.x, (point.y * 2 - 1) * half.y, point.z);
    return Placement().Position() + Placement().Rotation() * seen;
}

Vector3 Camera::WorldToScreen(const Vector3& point) const {
    Vector3 share = WorldToViewport(point);
    const Screen& screen = Single<Screen>();
    return {share.x * float(screen.Width), share.y * float(screen.Height), share.z};
}

Vector3 Camera::ScreenToWorld(const Vector3& point) const {
    const Screen& screen = Single<Screen>();
    return ViewportToWorld({point.x / float(screen.Width), point.y / float(screen.Height), point.z});
}

// Two points on the same pixel, one unit of depth apart, give the direction; the z of the given
// point is ignored. Away from the middle of a perspective view they lie more than 1 apart, hence
// the normalizing.
Ray Camera::ScreenRay(const Vector3& point) const {
    Vector3 start = ScreenToWorld({point.x, point.y, Near});
    Vector3 onward = ScreenToWorld({point.x, point.y, Near + 1});
    return {start, (onward - start).Normalized()};
}

}  // namespace engine
