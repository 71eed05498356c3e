// How surfaces look.
#pragma once

#include <set>

#include "engine/base/integers.h"
#include "engine/rendering/shader.h"

namespace engine {

// A shader, and values for its properties. A property that was never written has the value that the shader gives; read
// as another kind it is 0. Writing a property that the shader lacks is harmless.
class Material final : public Asset {
 public:
    explicit Material(const Ref<Shader>& shader);
    // A copy.
    explicit Material(const Ref<Material>& original);

    // Empty when the shader is missing.
    std::string ShaderName() const;
    // Whether the shader has this property.
    bool HasProperty(std::string_view name) const;

    // Materials of a low queue are drawn first. At first the queue is the shader's.
    int RenderQueue;
    // At first the style is the shader's.
    SurfaceStyle Style;
    // The style, as far as the keywords "_ALPHATEST_ON" and "_ALPHABLEND_ON" and the number "_ZWrite" leave it.
    SurfaceStyle FinalStyle() const;
    // Grows with every write of a property or a keyword.
    uint32_t Version() const { return m_Version; }

    float GetFloat(std::string_view name) const;
    void SetFloat(std::string_view name, float value) { SetProperty(name, value); }
    int GetInteger(std::string_view name) const { return ToInt32(GetFloat(name)); }
    void SetInteger(std::string_view name, int value) { SetProperty(name, float(value)); }
    Vector4 GetVector(std::string_view name) const;
    void SetVector(std::string_view name, const Vector4& value) { SetProperty(name, value); }
    Color GetColor(std::string_view name) const;
    void SetColor(std::string_view name, const Color& color) {
        SetProperty(name, Vector4(color.r, color.g, color.b, color.a));
    }

    Ref<Texture> GetTexture(std::string_view name) const { return Slot(name).Texture; }
    void SetTexture(std::string_view name, const Ref<Texture>& texture);
    Vector2 GetTextureOffset(std::string_view name) const { return Slot(name).Offset; }
    void SetTextureOffset(std::string_view name, Vector2 offset);
    Vector2 GetTextureTiling(std::string_view name) const { return Slot(name).Tiling; }
    void SetTextureTiling(std::string_view name, Vector2 tiling);

    // Writes a property of any kind.
    void SetProperty(std::string_view name, ShaderProperty value);

    bool HasKeyword(const std::string& keyword) const { return m_Keywords.contains(keyword); }
    void SetKeyword(const std::string& keyword, bool on);
    // Empty for a tag that was never written.
    std::string GetTag(const std::string& name) const;
    void SetTag(const std::string& name, const std::string& value) { m_Tags[name] = value; }

 private:
    const ShaderProperty* Find(std::string_view name) const;
    TextureSlot Slot(std::string_view name) const;

    Ref<Shader> m_Shader;
    ShaderProperties m_Properties;  // those that were written
    std::set<std::string> m_Keywords;
    std::map<std::string, std::string> m_Tags;
    uint32_t m_Version = 1;
};

}  // namespace engine
