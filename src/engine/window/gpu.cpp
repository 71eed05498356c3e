#include "engine/window/gpu.h"

#define GL_GLEXT_PROTOTYPES
#include <SDL_opengl.h>
#include <glm/gtc/type_ptr.hpp>

namespace engine {

namespace {

unsigned Compile(unsigned kind, const char* source) {
    unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    int compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;
    char complaint[1024] = "";
    glGetShaderInfoLog(shader, sizeof complaint, nullptr, complaint);
    throw std::runtime_error(std::string("The graphics driver refuses a shader: ") + complaint);
}

}  // namespace

GpuProgram::GpuProgram(const char* vertexShader, const char* fragmentShader) : m_Program(glCreateProgram()) {
    for (unsigned shader : {Compile(GL_VERTEX_SHADER, vertexShader), Compile(GL_FRAGMENT_SHADER, fragmentShader)}) {
        glAttachShader(m_Program, shader);
        glDeleteShader(shader);
    }
    const char* inputs[] = {"position", "normal", "uv", "color", "circle"};
    for (unsigned i = 0; i < std::size(inputs); ++i) glBindAttribLocation(m_Program, i, inputs[i]);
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
int GpuProgram::Place(const char* name) const {
    return glGetUniformLocation(m_Program, name);
}
void GpuProgram::Set(const char* name, int value) const {
    glUniform1i(Place(name), value);
}
void GpuProgram::Set(const char* name, float value) const {
    glUniform1f(Place(name), value);
}
void GpuProgram::Set(const char* name, const Vector3& v) const {
    glUniform3f(Place(name), v.x, v.y, v.z);
}
void GpuProgram::Set(const char* name, const Vector4& v) const {
    glUniform4f(Place(name), v.x, v.y, v.z, v.w);
}
void GpuProgram::Set(const char* name, const glm::mat4& value) const {
    glUniformMatrix4fv(Place(name), 1, GL_FALSE, glm::value_ptr(value));
}

GpuShapes::GpuShapes() {
    glGenVertexArrays(1, &m_Array);
    glGenBuffers(1, &m_Vertices);
    glGenBuffers(1, &m_Corners);
    glBindVertexArray(m_Array);
    glBindBuffer(GL_ARRAY_BUFFER, m_Vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_Corners);
    const struct {
        int Count;
        unsigned Kind;
        size_t Offset;
    } inputs[] = {{3, GL_FLOAT, offsetof(GpuVertex, Position)},
                  {3, GL_FLOAT, offsetof(GpuVertex, Normal)},
                  {2, GL_FLOAT, offsetof(GpuVertex, Uv)},
                  {4, GL_UNSIGNED_BYTE, offsetof(GpuVertex, Color)},
                  {4, GL_FLOAT, offsetof(GpuVertex, Circle)}};
    for (unsigned i = 0; i < std::size(inputs); ++i) {
        glEnableVertexAttribArray(i);
        glVertexAttribPointer(i, inputs[i].Count, inputs[i].Kind, GL_TRUE, sizeof(GpuVertex),
                              reinterpret_cast<const void*>(inputs[i].Offset));
    }
}

GpuShapes::~GpuShapes() {
    glDeleteBuffers(1, &m_Vertices);
    glDeleteBuffers(1, &m_Corners);
    glDeleteVertexArrays(1, &m_Array);
}

void GpuShapes::Draw(const std::vector<GpuVertex>& vertices, const std::vector<uint32_t>& corners) const {
    if (vertices.empty() || corners.empty()) return;
    glBindVertexArray(m_Array);
    glBindBuffer(GL_ARRAY_BUFFER, m_Vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(GpuVertex)), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(corners.size() * 4), corners.data(), GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, int(corners.size()), GL_UNSIGNED_INT, nullptr);
}

GpuTextures::~GpuTextures() {
    for (const auto& [texture, entry] : m_Textures) glDeleteTextures(1, &entry.Name);
    glDeleteTextures(1, &m_White);
}

void GpuTextures::Upload(unsigned name, int width, int height, const Color32* pixels) {
    glBindTexture(GL_TEXTURE_2D, name);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    glGenerateMipmap(GL_TEXTURE_2D);
}

void GpuTextures::Use(const Ref<Texture>& texture, Edge edge) {
    if (!texture || !texture->Width() || !texture->Height()) {
        if (!m_White) {
            glGenTextures(1, &m_White);
            const Color32 white(255, 255, 255);
            Upload(m_White, 1, 1, &white);
        }
        glBindTexture(GL_TEXTURE_2D, m_White);
        return;
    }
    Entry& entry = m_Textures[texture];
    if (!entry.Name) glGenTextures(1, &entry.Name);
    if (entry.Version != texture->Version()) {
        Upload(entry.Name, texture->Width(), texture->Height(), texture->Pixels().data());
        entry.Version = texture->Version();
    }
    glBindTexture(GL_TEXTURE_2D, entry.Name);
    bool repeats = edge == Edge::Repeat;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, repeats ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
}

void GpuTextures::DropUnused() {
    std::erase_if(m_Textures, [](const auto& item) {
        if (item.first) return false;
        glDeleteTextures(1, &item.second.Name);
        return true;
    });
}

GpuCanvas::GpuCanvas(int width, int height) : Width(width), Height(height) {
    glGenFramebuffers(1, &m_Canvas);
    glBindFramebuffer(GL_FRAMEBUFFER, m_Canvas);
    glGenRenderbuffers(1, &m_Colors);
    glBindRenderbuffer(GL_RENDERBUFFER, m_Colors);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, m_Colors);
    glGenRenderbuffers(1, &m_Depths);
    glBindRenderbuffer(GL_RENDERBUFFER, m_Depths);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, m_Depths);
}

GpuCanvas::~GpuCanvas() {
    glDeleteFramebuffers(1, &m_Canvas);
    glDeleteRenderbuffers(1, &m_Colors);
    glDeleteRenderbuffers(1, &m_Depths);
}

void GpuCanvas::Use() const {
    glBindFramebuffer(GL_FRAMEBUFFER, m_Canvas);
    glViewport(0, 0, Width, Height);
}

void GpuCanvas::Show(int windowWidth, int windowHeight) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Canvas);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, Width, Height, 0, 0, windowWidth, windowHeight, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

std::vector<Color32> GpuCanvas::Pixels() const {
    std::vector<Color32> pixels(size_t(Width) * size_t(Height));
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Canvas);
    glReadPixels(0, 0, Width, Height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}

}  // namespace engine
