// The views of the scene.
#pragma once

#include <array>

#include "engine/maths/shapes.h"
#include "engine/objects/live.h"

namespace engine {

// Sees the scene from its object's place, along its forward. Points on the screen are in pixels from the bottom left
// corner, points of the viewport go from 0 to 1; their z is the distance in front of the camera, negative behind it.
class Camera final : public Component {
 public:
    // The enabled camera on an active object with the tag "MainCamera"; null when there is none.
    static Ref<Camera> Main();
    // The camera that draws this layer: the main camera if it does, else the first by depth.
    static Ref<Camera> ForLayer(int layer);
    // All enabled cameras on active objects, in the order in which they draw.
    static std::vector<Ref<Camera>> InDrawingOrder();

    // Cameras of a lower depth draw first.
    float Depth = 0;
    // The angle from the bottom to the top of the view, in degrees.
    float FieldOfView = 60;
    float Near = 0.3f, Far = 1000;
    // Without perspective; the size is half the height of what the camera sees.
    bool Orthographic = false;
    float OrthographicSize = 5;
    Color BackgroundColor{0.19f, 0.3f, 0.47f};
    // How far each layer is seen; 0 means to the far distance.
    std::array<float, 32> LayerCullDistances{};

    // Width by height: the screen's, until another is set.
    float Aspect() const;
    void SetAspect(float aspect) { m_Aspect = aspect; }

    // A bit for each layer that the camera draws. "NotRender" is never among them.
    uint32_t LayerMask() const;
    void SetLayerMask(uint32_t mask) { m_LayerMask = mask; }
    // Layer numbers are taken modulo 32.
    bool Draws(int layer) const { return LayerMask() >> (layer & 31) & 1; }
    void SetDraws(int layer, bool draws);

    // From the world to the camera's own space, whose z leads forward.
    glm::mat4 ViewMatrix() const;
    glm::mat4 ProjectionMatrix() const;

    Vector3 WorldToViewport(const Vector3& point) const;
    Vector3 ViewportToWorld(const Vector3& point) const;
    Vector3 WorldToScreen(const Vector3& point) const;
    Vector3 ScreenToWorld(const Vector3& point) const;
    // The ray begins at the near distance.
    Ray ScreenRay(const Vector3& point) const;

    void OnEnable() override { Single<Live<Camera>>().Enter(*this); }
    void OnDisable() override { Single<Live<Camera>>().Leave(*this); }

 private:
    // Half the width and height of what the camera sees at this distance.
    Vector2 HalfView(float distance) const;

    float m_Aspect = 0;
    uint32_t m_LayerMask = ~0u;
};

}  // namespace engine
