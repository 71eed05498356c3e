// The little that the window needs of OpenGL.
#pragma once

#include <unordered_map>
#include <vector>

#include "engine/rendering/color32.h"
#include "engine/rendering/texture.h"

namespace engine {

struct GpuVertex {
    Vector3 Position;
    Vector3 Normal;  // of a widget: brightness, saturation and contrast
    Vector2 Uv;
    Color32 Color{255, 255, 255};
    Vector4 Circle;  // of a widget: render type, centre and radius
};

// A pair of shaders, and the values that hold for a whole draw.
class GpuProgram {
 public:
    GpuProgram(const char* vertexShader, const char* fragmentShader);
    ~GpuProgram();
    GpuProgram(const GpuProgram&) = delete;

    void Use() const;
    // Of the program in use.
    void Set(const char* name, int value) const;
    void Set(const char* name, float value) const;
    void Set(const char* name, const Vector3& value) const;
    void Set(const char* name, const Vector4& value) const;
    void Set(const char* name, const Color& value) const { Set(name, Vector4(value.r, value.g, value.b, value.a)); }
    void Set(const char* name, const glm::mat4& value) const;

 private:
    int Place(const char* name) const;

    unsigned m_Program;
};

// Hands shapes over anew for each draw: what the data says now is what shows.
class GpuShapes {
 public:
    GpuShapes();
    ~GpuShapes();
    GpuShapes(const GpuShapes&) = delete;

    void Draw(const std::vector<GpuVertex>& vertices, const std::vector<uint32_t>& corners) const;

 private:
    unsigned m_Array = 0, m_Vertices = 0, m_Corners = 0;
};

// The textures that the GPU holds; each follows the uploads of its picture and goes with it.
class GpuTextures {
 public:
    enum class Edge { Repeat, Clamp };

    ~GpuTextures();
    // For the next draws; white when there is none.
    void Use(const Ref<Texture>& texture, Edge edge);
    void DropUnused();

 private:
    struct Entry {
        unsigned Name = 0;
        uint32_t Version = 0;
    };
    static void Upload(unsigned name, int width, int height, const Color32* pixels);

    std::unordered_map<Ref<Texture>, Entry> m_Textures;
    unsigned m_White = 0;
};

// What is drawn on, before it is shown in the window's size.
class GpuCanvas {
 public:
    GpuCanvas(int width, int height);
    ~GpuCanvas();
    GpuCanvas(const GpuCanvas&) = delete;

    const int Width, Height;

    void Use() const;
    void Show(int windowWidth, int windowHeight) const;
    // Rows from the bottom.
    std::vector<Color32> Pixels() const;

 private:
    unsigned m_Canvas = 0, m_Colors = 0, m_Depths = 0;
};

}  // namespace engine
