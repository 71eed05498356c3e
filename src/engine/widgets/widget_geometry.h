// The vertices that widgets hand to the screen.
#pragma once

#include <vector>

#include "engine/maths/vectors.h"

namespace engine {

// How the shader treats the colours of a widget.
enum class WidgetRenderType { Normal = 0, RadialGradient = 1, ColorGradient = 2, RadialClipping = 3 };

// One entry for each vertex; four vertices make a rectangle: bottom-left, top-left, top-right, bottom-right.
struct VertexLists {
    std::vector<Vector3> Vertices;  // in the panel's space
    std::vector<Vector2> Coordinates;
    std::vector<Color> Colors;
    std::vector<Vector3> Normals;  // brightness, saturation and contrast
    std::vector<Vector4> Tangents;
    std::vector<Vector4> SecondCoordinates;  // channel 1: x and y in the widget's own space; empty unless asked for
    std::vector<Vector4> uv3;                // channel 2: render type, circle centre u and v, circle radius

    void Clear();
};

// What one widget looks like. Filled by the widget, then moved into its panel's space.
class WidgetGeometry {
 public:
    // In the widget's own space, in the order of VertexLists.
    std::vector<Vector3> Vertices;
    std::vector<Vector2> Coordinates;
    std::vector<Color> Colors;
    Vector4 mRadialGradient;

    bool Empty() const { return Vertices.empty(); }
    void Clear();
    // Sides and coordinates are left, bottom, right and top.
    void AddRectangle(const Vector4& sides, const Vector4& coordinates, const Color& color);

    void ApplyTransform(const glm::mat4& toPanel);
    // A grey panel shows all widgets in grey, whatever their own amounts.
    void ApplyImageDeal(float brightnessAmount, float saturationAmount, float contrastAmount, bool isPanelGray);
    // Centre and radius are texture coordinates.
    void ApplyRadialGradient(WidgetRenderType widgetRenderType, float posX, float posY, float radius);

    void Write(VertexLists& lists, bool withSecondCoordinates) const;

 private:
    std::vector<Vector3> m_PanelVertices;
    Vector3 m_Normal{1, 1, 1};
    Vector4 m_Tangent{1, 0, 0, -1};
};

}  // namespace engine
