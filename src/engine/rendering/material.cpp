#include "engine/rendering/material.h"

#include "engine/rendering/texture.h"

namespace engine {

Material::Material(const Ref<Shader>& shader)
    : RenderQueue(shader ? shader->RenderQueue : 2000),
      Style(shader ? shader->Style : SurfaceStyle()),
      m_Shader(shader) {}

Material::Material(const Ref<Material>& original)
    : RenderQueue(original->RenderQueue),
      Style(original->Style),
      m_Shader(original->m_Shader),
      m_Properties(original->m_Properties),
      m_Keywords(original->m_Keywords),
      m_Tags(original->m_Tags) {
    Name = original->Name;
}

std::string Material::ShaderName() const {
    return m_Shader ? m_Shader->Name : "";
}

SurfaceStyle Material::FinalStyle() const {
    SurfaceStyle style = Style;
    if (HasKeyword("_ALPHATEST_ON") && !style.Transparent()) style.Blending = Blending::Cutout;
    if (HasKeyword("_ALPHABLEND_ON")) style.Blending = Blending::Alpha;
    if (Find("_ZWrite")) style.WritesDepth = GetFloat("_ZWrite") != 0;
    return style;
}

bool Material::HasProperty(std::string_view name) const {
    return m_Shader && m_Shader->Properties.contains(name);
}

const ShaderProperty* Material::Find(std::string_view name) const {
    if (auto written = m_Properties.find(name); written != m_Properties.end()) return &written->second;
    if (!m_Shader) return nullptr;
    auto declared = m_Shader->Properties.find(name);
    return declared == m_Shader->Properties.end() ? nullptr : &declared->second;
}

void Material::SetProperty(std::string_view name, ShaderProperty value) {
    m_Properties.insert_or_assign(std::string(name), std::move(value));
    ++m_Version;
}

float Material::GetFloat(std::string_view name) const {
    const ShaderProperty* property = Find(name);
    const float* number = property ? std::get_if<float>(property) : nullptr;
    return number ? *number : 0;
}

Vector4 Material::GetVector(std::string_view name) const {
    const ShaderProperty* property = Find(name);
    const Vector4* vector = property ? std::get_if<Vector4>(property) : nullptr;
    return vector ? *vector : Vector4();
}

Color Material::GetColor(std::string_view name) const {
    Vector4 vector = GetVector(name);
    return {vector.x, vector.y, vector.z, vector.w};
}

TextureSlot Material::Slot(std::string_view name) const {
    const ShaderProperty* property = Find(name);
    const TextureSlot* slot = property ? std::get_if<TextureSlot>(property) : nullptr;
    return slot ? *slot : TextureSlot();
}

void Material::SetTexture(std::string_view name, const Ref<Texture>& texture) {
    TextureSlot slot = Slot(name);
    slot.Texture = texture;
    SetProperty(name, slot);
}

void Material::SetTextureOffset(std::string_view name, Vector2 offset) {
    TextureSlot slot = Slot(name);
    slot.Offset = offset;
    SetProperty(name, slot);
}

void Material::SetTextureTiling(std::string_view name, Vector2 tiling) {
    TextureSlot slot = Slot(name);
    slot.Tiling = tiling;
    SetProperty(name, slot);
}

void Material::SetKeyword(const std::string& keyword, bool on) {
    ++m_Version;
    if (on)
        m_Keywords.insert(keyword);
    else
        m_Keywords.erase(keyword);
}

std::string Material::GetTag(const std::string& name) const {
    auto found = m_Tags.find(name);
    return found == m_Tags.end() ? "" : found->second;
}

}  // namespace engine
