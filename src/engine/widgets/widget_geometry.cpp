#include "engine/widgets/widget_geometry.h"

namespace engine {

void VertexLists::Clear() {
    Vertices.clear();
    Coordinates.clear();
    Colors.clear();
    Normals.clear();
    Tangents.clear();
    SecondCoordinates.clear();
    uv3.clear();
}

void WidgetGeometry::Clear() {
    Vertices.clear();
    Coordinates.clear();
    Colors.clear();
    m_PanelVertices.clear();
    mRadialGradient = {};
}

void WidgetGeometry::AddRectangle(const Vector4& sides, const Vector4& coordinates, const Color& color) {
    Vertices.insert(Vertices.end(), {{sides.x, sides.y}, {sides.x, sides.w}, {sides.z, sides.w}, {sides.z, sides.y}});
    Coordinates.insert(Coordinates.end(), {{coordinates.x, coordinates.y},
                                           {coordinates.x, coordinates.w},
                                           {coordinates.z, coordinates.w},
                                           {coordinates.z, coordinates.y}});
    Colors.insert(Colors.end(), 4, color);
}

void WidgetGeometry::ApplyTransform(const glm::mat4& toPanel) {
    m_PanelVertices.clear();
    m_PanelVertices.reserve(Vertices.size());
    for (const Vector3& vertex : Vertices) {
        m_PanelVertices.emplace_back(glm::vec3(toPanel * glm::vec4(vertex.x, vertex.y, vertex.z, 1)));
    }
    Vector3 tangent = Vector3(glm::vec3(toPanel[0])).Normalized();
    m_Tangent = {tangent.x, tangent.y, tangent.z, -1};
}

void WidgetGeometry::ApplyImageDeal(float brightnessAmount, float saturationAmount, float contrastAmount,
                                    bool isPanelGray) {
    m_Normal = isPanelGray ? Vector3(1.0f, 0.1f, 0.75f) : Vector3(brightnessAmount, saturationAmount, contrastAmount);
}

void WidgetGeometry::ApplyRadialGradient(WidgetRenderType widgetRenderType, float posX, float posY, float radius) {
    mRadialGradient = {float(widgetRenderType), posX, posY, radius};
}

void WidgetGeometry::Write(VertexLists& lists, bool withSecondCoordinates) const {
    size_t count = m_PanelVertices.size();
    lists.Vertices.insert(lists.Vertices.end(), m_PanelVertices.begin(), m_PanelVertices.end());
    lists.Coordinates.insert(lists.Coordinates.end(), Coordinates.begin(), Coordinates.end());
    lists.Colors.insert(lists.Colors.end(), Colors.begin(), Colors.end());
    lists.Normals.insert(lists.Normals.end(), count, m_Normal);
    lists.Tangents.insert(lists.Tangents.end(), count, m_Tangent);
    lists.uv3.insert(lists.uv3.end(), count, mRadialGradient);
    if (!withSecondCoordinates) return;
    for (const Vector3& vertex : Vertices) lists.SecondCoordinates.emplace_back(vertex.x, vertex.y);
}

}  // namespace engine
