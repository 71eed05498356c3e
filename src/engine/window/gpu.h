// The little that the window needs of OpenGL.
#pragma once

#include <map>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/rendering/mesh.h"
#include "engine/rendering/shader.h"
#include "engine/rendering/texture.h"

namespace engine {

// `Single<GpuTraffic>()` holds the bytes that the last frame handed to the driver, and how often it drew.
struct GpuTraffic {
    size_t Shapes = 0, Pictures = 0, Bones = 0;
    size_t Draws = 0;
};

struct GpuVertex {
    Vector3 Position;
    Vector3 Normal;  // of a widget: brightness, saturation and contrast
    Vector2 Uv;
    Color32 Color{255, 255, 255};
    Vector4 Extra;  // of a widget: render type, centre and radius; of a combined mesh: glow and cut-off
};

// What only the vertices of meshes have.
struct GpuVertexDetail {
    BoneWeights Pull;
    Vector2 LightmapUv;
};

// A pair of shaders, and the values that hold for a whole draw.
class GpuProgram {
 public:
    // The sources lack their version line; the definitions come before both.
    GpuProgram(const std::string& definitions, const char* vertexShader, const char* fragmentShader);
    ~GpuProgram();
    GpuProgram(const GpuProgram&) = delete;

    void Use() const;
    // Set a value of the program in use. The names are literals: they are remembered by their address.
    void Set(const char* name, int value);
    void Set(const char* name, float value);
    void Set(const char* name, const Vector3& value);
    void Set(const char* name, const Vector4& value) { Set(name, std::span(&value, 1)); }
    void Set(const char* name, const Color& value) { Set(name, Vector4(value.r, value.g, value.b, value.a)); }
    void Set(const char* name, const glm::mat3& value);
    void Set(const char* name, const glm::mat4& value) { Set(name, std::span(&value, 1)); }
    void Set(const char* name, std::span<const Vector4> values);
    void Set(const char* name, std::span<const glm::mat4> values);

 private:
    int Place(const char* name);

    unsigned m_Program;
    std::unordered_map<const char*, int> m_Places;
};

// One pair of sources, compiled for each set of features that is asked for: no draw pays for what it does not use.
class GpuPrograms {
 public:
    // Bit i of a set of features defines the i-th name.
    GpuPrograms(const char* vertexShader, const char* fragmentShader, std::vector<const char*> features)
        : m_VertexShader(vertexShader), m_FragmentShader(fragmentShader), m_Features(std::move(features)) {}

    GpuProgram& Use(uint32_t features);

 private:
    const char *m_VertexShader, *m_FragmentShader;
    std::vector<const char*> m_Features;
    std::map<uint32_t, GpuProgram> m_Programs;
};

// Triangles that the GPU keeps until others take their place.
class GpuShape {
 public:
    GpuShape();
    ~GpuShape();
    GpuShape(const GpuShape&) = delete;

    void Keep(std::span<const GpuVertex> vertices, std::span<const GpuVertexDetail> details,
              std::span<const uint32_t> corners);
    void Draw(Mesh::Range corners) const;
    // For what is new in every frame: rectangles of four vertices each.
    void DrawRectangles(std::span<const GpuVertex> vertices);

 private:
    unsigned m_Array = 0, m_Vertices = 0, m_Details = 0, m_Corners = 0;
    size_t m_Rectangles = 0;  // that there are corners for
};

// Runs the program in use for every pixel, as far away as can be. Its fragment shader gets `spot`, from 0 to 1.
class GpuScreenShape {
 public:
    static const char* const VertexShader;

    GpuScreenShape();
    ~GpuScreenShape();
    GpuScreenShape(const GpuScreenShape&) = delete;

    void Draw() const;

 private:
    unsigned m_Array = 0;
};

// The style holds for the next draws. Widgets pay no heed to depths.
void UseStyle(const SurfaceStyle& style, bool testsDepth = true);

// The textures that the GPU holds, one for each source of pixels. They follow the uploads and go with their source.
class GpuTextures {
 public:
    enum class Edge { Repeat, Clamp };

    ~GpuTextures();
    // Binds the texture for the next draws; white when there is none.
    void Use(const Ref<Texture>& texture, Edge edge, int unit = 0);
    bool Lacks(const Ref<Texture>& texture) const;
    void DropUnused();

 private:
    struct Entry {
        unsigned Name = 0;
        int Width = 0, Height = 0;
        uint32_t Version = 0;
        bool HasSmallCopies = false;
    };
    static void Follow(const Texture& texture, Entry& entry);
    void UseWhite();

    std::unordered_map<Ref<const Referable>, Entry> m_Textures;
    unsigned m_White = 0;
};

// What is drawn on: the picture before it is shown in the window's size, a copy of it, or the depths that a light sees.
class GpuCanvas {
 public:
    enum class Holds { Colors, Depths, Both };

    GpuCanvas(int width, int height, Holds holds = Holds::Both);
    ~GpuCanvas();
    GpuCanvas(const GpuCanvas&) = delete;

    const int Width, Height;

    void Use() const;
    // Both clear the canvas in use.
    static void ClearColors(const Color& color);
    static void ClearDepths();
    // Lets shaders read the colours, also blurred if asked. A canvas that has only depths gives these, to compare with.
    void UseAsTexture(int unit, bool blurred = false) const;
    // The other canvas is in use afterwards.
    void CopyTo(const GpuCanvas& other) const;
    void Show(int windowWidth, int windowHeight) const;
    // Rows from the bottom.
    std::vector<Color32> Pixels() const;

 private:
    void Stretch(unsigned onto, int width, int height) const;

    unsigned m_Canvas = 0, m_Colors = 0, m_Depths = 0;
};

}  // namespace engine
