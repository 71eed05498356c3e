// What a panel draws at once.
#pragma once

#include "engine/base/ref.h"
#include "engine/widgets/widget_geometry.h"

namespace engine {

class Material;
class Texture;

// What decides whether widgets can be drawn together.
struct DrawSource {
    Ref<engine::Material> Material;  // none: the plain widget shader
    Ref<engine::Texture> Texture;    // none: the material's own

    friend bool operator==(const DrawSource& a, const DrawSource& b) {
        return a.Material.Identity() == b.Material.Identity() && a.Texture.Identity() == b.Texture.Identity();
    }
};

// One mesh of a panel. The window draws what was uploaded last, four vertices to a rectangle.
class DrawCall {
 public:
    DrawSource Source;
    // Filled by the widgets, empty again after the upload.
    VertexLists Lists;

    // A channel that has not exactly one entry for each vertex is left out.
    void Upload();
    const VertexLists& Mesh() const { return m_Mesh; }
    // Grows with each upload.
    uint32_t Version() const { return m_Version; }

 private:
    friend class Panel;
    VertexLists m_Mesh;
    uint32_t m_Version = 0;
    bool m_Changed = false;
};

}  // namespace engine
