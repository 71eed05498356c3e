#include "engine/window/gpu.h"

#include <glm/gtc/type_ptr.hpp>

#include "engine/objects/app.h"
#include "engine/window/open_gl.h"

namespace engine {

namespace {

struct VertexInput {
    const char* Name;
    int Count;
    unsigned Kind;
    size_t Offset;
};

constexpr VertexInput VertexInputs[] = {{"position", 3, GL_FLOAT, offsetof(GpuVertex, Position)},
                                        {"normal", 3, GL_FLOAT, offsetof(GpuVertex, Normal)},
                                        {"uv", 2, GL_FLOAT, offsetof(GpuVertex, Uv)},
                                        {"color", 4, GL_UNSIGNED_BYTE, offsetof(GpuVertex, Color)},
                                        {"extra", 4, GL_FLOAT, offsetof(GpuVertex, Extra)}};
constexpr VertexInput DetailInputs[] = {{"boneNumbers", 4, GL_UNSIGNED_SHORT, offsetof(GpuVertexDetail, Pull.Bones)},
                                        {"boneWeights", 4, GL_FLOAT, offsetof(GpuVertexDetail, Pull.Weights)},
                                        {"lightmapUv", 2, GL_FLOAT, offsetof(GpuVertexDetail, LightmapUv)}};

// The inputs come from the buffer that is bound.
void DescribeInputs(std::span<const VertexInput> inputs, unsigned number, int stride) {
    for (const VertexInput& input : inputs) {
        glEnableVertexAttribArray(number);
        glVertexAttribPointer(number++, input.Count, input.Kind, input.Kind == GL_UNSIGNED_BYTE, stride,
                              reinterpret_cast<const void*>(input.Offset));
    }
}

template <class T>
void HandOver(unsigned kind, unsigned buffer, std::span<const T> content, unsigned use) {
    glBindBuffer(kind, buffer);
    glBufferData(kind, GLsizeiptr(content.size_bytes()), content.data(), use);
    Single<GpuTraffic>().Shapes += content.size_bytes();
}

unsigned Compile(unsigned kind, const std::string& definitions, const char* source) {
    unsigned shader = glCreateShader(kind);
    const char* parts[] = {"#version 330 core\n", definitions.c_str(), source};
    glShaderSource(shader, std::size(parts), parts, nullptr);
    glCompileShader(shader);
    int compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;
    char complaint[1024] = "";
    glGetShaderInfoLog(shader, sizeof complaint, nullptr, complaint);
    throw std::runtime_error(std::string("The graphics driver refuses a shader: ") + complaint);
}

void Switch(unsigned ability, bool on) {
    on ? glEnable(ability) : glDisable(ability);
}

// Sets the sampling of the texture that is bound.
void SetSampling(int edge, int whenSmall) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, whenSmall);
}

// The new texture stays bound.
unsigned MakeTexture(int width, int height, bool depths = false) {
    unsigned name = 0;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    glTexImage2D(GL_TEXTURE_2D, 0, depths ? GL_DEPTH_COMPONENT24 : GL_RGBA8, width, height, 0,
                 depths ? GL_DEPTH_COMPONENT : GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    SetSampling(GL_CLAMP_TO_EDGE, GL_LINEAR);
    return name;
}

}  // namespace

GpuProgram::GpuProgram(const std::string& definitions, const char* vertexShader, const char* fragmentShader)
    : m_Program(glCreateProgram()) {
    for (unsigned shader : {Compile(GL_VERTEX_SHADER, definitions, vertexShader),
                            Compile(GL_FRAGMENT_SHADER, definitions, fragmentShader)}) {
        glAttachShader(m_Program, shader);
        glDeleteShader(shader);
    }
    unsigned number = 0;
    for (const VertexInput& input : VertexInputs) glBindAttribLocation(m_Program, number++, input.Name);
    for (const VertexInput& input : DetailInputs) glBindAttribLocation(m_Program, number++, input.Name);
    glLinkProgram(m_Program);
    int linked = 0;
    glGetProgramiv(m_Program, GL_LINK_STATUS, &linked);
    if (!linked) throw std::runtime_error("The graphics driver cannot link a shader");
}

GpuProgram::~GpuProgram() {
    glDeleteProgram(m_Program);
}

void GpuProgram::Use() const {
    glUseProgram(m_Program);
}
int GpuProgram::Place(const char* name) {
    auto [place, isNew] = m_Places.try_emplace(name);
    if (isNew) place->second = glGetUniformLocation(m_Program, name);
    return place->second;
}
void GpuProgram::Set(const char* name, int value) {
    glUniform1i(Place(name), value);
}
void GpuProgram::Set(const char* name, float value) {
    glUniform1f(Place(name), value);
}
void GpuProgram::Set(const char* name, const Vector3& v) {
    glUniform3f(Place(name), v.x, v.y, v.z);
}
void GpuProgram::Set(const char* name, const glm::mat3& value) {
    glUniformMatrix3fv(Place(name), 1, GL_FALSE, glm::value_ptr(value));
}
void GpuProgram::Set(const char* name, std::span<const Vector4> values) {
    glUniform4fv(Place(name), int(values.size()), &values.front().x);
}
void GpuProgram::Set(const char* name, std::span<const glm::mat4> values) {
    glUniformMatrix4fv(Place(name), int(values.size()), GL_FALSE, glm::value_ptr(values.front()));
}

GpuProgram& GpuPrograms::Use(uint32_t features) {
    auto found = m_Programs.find(features);
    if (found == m_Programs.end()) {
        std::string definitions;
        for (size_t i = 0; i < m_Features.size(); ++i) {
            definitions += fmt::format("#define {} {}\n", m_Features[i], features >> i & 1);
        }
        found = m_Programs.try_emplace(features, definitions, m_VertexShader, m_FragmentShader).first;
    }
    found->second.Use();
    return found->second;
}

GpuShape::GpuShape() {
    glGenVertexArrays(1, &m_Array);
    for (unsigned* buffer : {&m_Vertices, &m_Details, &m_Corners}) glGenBuffers(1, buffer);
    glBindVertexArray(m_Array);
    glBindBuffer(GL_ARRAY_BUFFER, m_Vertices);
    DescribeInputs(VertexInputs, 0, sizeof(GpuVertex));
}

GpuShape::~GpuShape() {
    for (unsigned* buffer : {&m_Vertices, &m_Details, &m_Corners}) glDeleteBuffers(1, buffer);
    glDeleteVertexArrays(1, &m_Array);
}

void GpuShape::Keep(std::span<const GpuVertex> vertices, std::span<const GpuVertexDetail> details,
                    std::span<const uint32_t> corners) {
    glBindVertexArray(m_Array);
    HandOver(GL_ARRAY_BUFFER, m_Vertices, vertices, GL_STATIC_DRAW);
    HandOver(GL_ARRAY_BUFFER, m_Details, details, GL_STATIC_DRAW);
    DescribeInputs(DetailInputs, std::size(VertexInputs), sizeof(GpuVertexDetail));
    HandOver(GL_ELEMENT_ARRAY_BUFFER, m_Corners, corners, GL_STATIC_DRAW);
}

void GpuShape::Draw(Mesh::Range corners) const {
    if (corners.Count == 0) return;
    glBindVertexArray(m_Array);
    glDrawElements(GL_TRIANGLES, int(corners.Count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(corners.First * sizeof(uint32_t)));
    ++Single<GpuTraffic>().Draws;
}

void GpuShape::DrawRectangles(std::span<const GpuVertex> vertices) {
    size_t rectangles = vertices.size() / 4;
    glBindVertexArray(m_Array);
    if (rectangles > m_Rectangles) {
        m_Rectangles = 2 * rectangles;
        std::vector<uint32_t> corners;
        for (uint32_t i = 0; i < 4 * m_Rectangles; i += 4)
            corners.insert(corners.end(), {i, i + 1, i + 2, i, i + 2, i + 3});
        HandOver<uint32_t>(GL_ELEMENT_ARRAY_BUFFER, m_Corners, corners, GL_STATIC_DRAW);
    }
    HandOver(GL_ARRAY_BUFFER, m_Vertices, vertices, GL_STREAM_DRAW);
    Draw({0, uint32_t(6 * rectangles)});
}

// One triangle that reaches beyond the screen.
const char* const GpuScreenShape::VertexShader = R"(
out vec2 spot;
void main() {
    spot = vec2(gl_VertexID & 2, (gl_VertexID & 1) * 2);
    gl_Position = vec4(spot * 2 - 1, 1, 1);
}
)";

GpuScreenShape::GpuScreenShape() {
    glGenVertexArrays(1, &m_Array);
}

GpuScreenShape::~GpuScreenShape() {
    glDeleteVertexArrays(1, &m_Array);
}

void GpuScreenShape::Draw() const {
    glBindVertexArray(m_Array);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    ++Single<GpuTraffic>().Draws;
}

void UseStyle(const SurfaceStyle& style, bool testsDepth) {
    Switch(GL_BLEND, style.Transparent());
    glBlendFunc(GL_SRC_ALPHA, style.Blending == Blending::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
    Switch(GL_DEPTH_TEST, testsDepth);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(style.WritesDepth);
    Switch(GL_CULL_FACE, !style.BothSides);
}

GpuTextures::~GpuTextures() {
    for (const auto& [texture, entry] : m_Textures) glDeleteTextures(1, &entry.Name);
    glDeleteTextures(1, &m_White);
}

void GpuTextures::Follow(const Texture& texture, Entry& entry) {
    for (const Texture::Part& part : texture.ChangedSince(entry.Version)) {
        std::vector<Color32> pixels = texture.Pixels(part);
        glTexSubImage2D(GL_TEXTURE_2D, 0, part.Left, part.Bottom, part.Width, part.Height, GL_RGBA, GL_UNSIGNED_BYTE,
                        pixels.data());
        Single<GpuTraffic>().Pictures += pixels.size() * sizeof(Color32);
    }
    entry.Version = texture.Version();
    entry.HasSmallCopies = false;
}

void GpuTextures::UseWhite() {
    if (m_White) return glBindTexture(GL_TEXTURE_2D, m_White);
    m_White = MakeTexture(1, 1);
    const Color32 white(255, 255, 255);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &white);
}

void GpuTextures::Use(const Ref<Texture>& texture, Edge edge, int unit) {
    glActiveTexture(GL_TEXTURE0 + unsigned(unit));
    if (!texture || !texture->Width() || !texture->Height()) return UseWhite();
    Entry& entry = m_Textures[texture->Source()];
    // Packing gives a texture another size.
    if (entry.Width != texture->Width() || entry.Height != texture->Height()) {
        glDeleteTextures(1, &entry.Name);
        entry = {MakeTexture(texture->Width(), texture->Height()), texture->Width(), texture->Height()};
    }
    glBindTexture(GL_TEXTURE_2D, entry.Name);
    if (entry.Version != texture->Version()) Follow(*texture, entry);
    if (edge == Edge::Clamp) return SetSampling(GL_CLAMP_TO_EDGE, GL_LINEAR);
    if (!std::exchange(entry.HasSmallCopies, true)) glGenerateMipmap(GL_TEXTURE_2D);
    SetSampling(GL_REPEAT, GL_LINEAR_MIPMAP_NEAREST);
}

bool GpuTextures::Lacks(const Ref<Texture>& texture) const {
    if (!texture) return false;
    auto found = m_Textures.find(texture->Source());
    return found == m_Textures.end() || found->second.Version != texture->Version();
}

void GpuTextures::DropUnused() {
    std::erase_if(m_Textures, [](const auto& item) {
        if (item.first) return false;
        glDeleteTextures(1, &item.second.Name);
        return true;
    });
}

GpuCanvas::GpuCanvas(int width, int height, Holds holds) : Width(width), Height(height) {
    glGenFramebuffers(1, &m_Canvas);
    glBindFramebuffer(GL_FRAMEBUFFER, m_Canvas);
    if (holds == Holds::Depths) {
        glDrawBuffer(GL_NONE);
        glReadBuffer(GL_NONE);
    } else {
        m_Colors = MakeTexture(width, height);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_Colors, 0);
    }
    if (holds != Holds::Colors) {
        m_Depths = MakeTexture(width, height, true);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, m_Depths, 0);
    }
    glBindTexture(GL_TEXTURE_2D, 0);
}

GpuCanvas::~GpuCanvas() {
    glDeleteFramebuffers(1, &m_Canvas);
    glDeleteTextures(1, &m_Colors);
    glDeleteTextures(1, &m_Depths);
}

void GpuCanvas::Use() const {
    glBindFramebuffer(GL_FRAMEBUFFER, m_Canvas);
    glViewport(0, 0, Width, Height);
}

void GpuCanvas::ClearColors(const Color& color) {
    glClearColor(color.r, color.g, color.b, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

void GpuCanvas::ClearDepths() {
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}

void GpuCanvas::UseAsTexture(int unit, bool blurred) const {
    glActiveTexture(GL_TEXTURE0 + unsigned(unit));
    glBindTexture(GL_TEXTURE_2D, m_Colors ? m_Colors : m_Depths);
    if (blurred) glGenerateMipmap(GL_TEXTURE_2D);
    SetSampling(GL_CLAMP_TO_EDGE, blurred ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
}

void GpuCanvas::Stretch(unsigned onto, int width, int height) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Canvas);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, onto);
    bool same = width == Width && height == Height;
    glBlitFramebuffer(0, 0, Width, Height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, same ? GL_NEAREST : GL_LINEAR);
}

void GpuCanvas::CopyTo(const GpuCanvas& other) const {
    Stretch(other.m_Canvas, other.Width, other.Height);
}

void GpuCanvas::Show(int windowWidth, int windowHeight) const {
    Stretch(0, windowWidth, windowHeight);
}

std::vector<Color32> GpuCanvas::Pixels() const {
    std::vector<Color32> pixels(size_t(Width) * size_t(Height));
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Canvas);
    glReadPixels(0, 0, Width, Height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}

}  // namespace engine
