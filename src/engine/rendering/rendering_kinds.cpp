#include "engine/rendering/rendering_kinds.h"

#include "engine/assets/text_asset.h"
#include "engine/base/json.h"
#include "engine/files/file.h"
#include "engine/log/log.h"
#include "engine/rendering/gltf_model.h"
#include "engine/rendering/material.h"

namespace engine {

namespace {

Vector2 ReadVector2(const Json& json, const char* name, Vector2 otherwise) {
    auto found = json.find(name);
    return found == json.end() ? otherwise : Vector2(found->at(0).get<float>(), found->at(1).get<float>());
}

// A number, a list of up to four numbers for a colour or vector, or a texture: its path, or {"texture": "wall.png",
// "offset": [0, 0], "tiling": [2, 2]}.
ShaderProperty ReadProperty(const Json& json, const AssetFile& file) {
    if (json.is_number()) return json.get<float>();
    if (json.is_array()) {
        auto number = [&](size_t i) { return i < json.size() ? json[i].get<float>() : i == 3 ? 1.0f : 0.0f; };
        return Vector4(number(0), number(1), number(2), number(3));
    }
    TextureSlot slot;
    std::string path = json.is_object() ? json.value("texture", "") : json.get<std::string>();
    if (json.is_object()) {
        slot.Offset = ReadVector2(json, "offset", slot.Offset);
        slot.Tiling = ReadVector2(json, "tiling", slot.Tiling);
    }
    if (!path.empty()) slot.Texture = LoadPicture(file, path);
    return slot;
}

// Shaders and materials alike may say {"blend": "Additive", "writesDepth": false, "bothSides": true, "queue": 3000}. A
// way to blend brings its usual values for the rest.
void ReadStyle(const Json& json, SurfaceStyle& style, int& renderQueue) {
    if (auto name = json.find("blend"); name != json.end()) {
        std::optional<Blending> blending = ParseEnum<Blending>(name->get<std::string>());
        if (!blending || !IsDefinedEnum(*blending)) {
            throw std::runtime_error("expected Opaque, Cutout, Alpha or Additive to blend by, found " + name->dump());
        }
        style = SurfaceStyle::Of(*blending);
        renderQueue = UsualQueue(*blending);
    } else if (json.contains("queue") && !style.Transparent()) {
        style = SurfaceStyle::OfQueue(json["queue"]);
    }
    renderQueue = json.value("queue", renderQueue);
    style.WritesDepth = json.value("writesDepth", style.WritesDepth);
    style.BothSides = json.value("bothSides", style.BothSides);
}

Ref<Texture> LoadTexture(AssetFile& file) {
    return new Texture(file.Name, std::move(file.Bytes));
}

// {"name": "Custom/Wall", "queue": 2000, "properties": {"_MainTex": "", "_Color": [1, 1, 1, 1], "_Cutoff": 0.5}}
Ref<Shader> LoadShader(AssetFile& file) {
    Json json = ParseJson(DecodeText(file.Bytes));
    ShaderProperties properties;
    for (const auto& [name, value] : json.at("properties").items()) properties[name] = ReadProperty(value, file);
    SurfaceStyle style;
    int renderQueue = UsualQueue(style.Blending);
    ReadStyle(json, style, renderQueue);
    Ref<Shader> shader = new Shader(json.at("name").get<std::string>(), std::move(properties), renderQueue);
    shader->Style = style;
    return shader;
}

// {"shader": "Custom/Wall", "queue": 2450, "properties": {...}, "keywords": ["_EMISSION"], "tags": {"RenderType": ...}}
Ref<Material> LoadMaterial(AssetFile& file) {
    Json json = ParseJson(DecodeText(file.Bytes));
    std::string shader = json.at("shader").get<std::string>();
    Ref<Material> material = new Material(Shader::Find(shader));
    material->Name = file.Name;
    if (material->ShaderName().empty()) LogError(file.Path + ": there is no shader " + shader);
    ReadStyle(json, material->Style, material->RenderQueue);
    const Json properties = json.value("properties", Json::object()), tags = json.value("tags", Json::object());
    for (const auto& [name, value] : properties.items()) {
        material->SetProperty(name, ReadProperty(value, file));
    }
    for (const Json& keyword : json.value("keywords", Json::array())) material->SetKeyword(keyword, true);
    for (const auto& [name, value] : tags.items()) material->SetTag(name, value);
    return material;
}

}  // namespace

Ref<Texture> LoadPicture(const AssetFile& from, const std::string& reference) {
    if (Ref<Texture> found = from.Load<Texture>(reference)) return found;
    Ref<TextAsset> other = from.Load<TextAsset>(reference);
    return new Texture(reference, other ? *other->Bytes : std::vector<uint8_t>());
}

void AddRenderingKinds(AssetKinds& kinds) {
    kinds.Add({".png", ".jpg", ".jpeg"}, LoadTexture);
    kinds.Add({".shader"}, LoadShader);
    kinds.Add({".mat"}, LoadMaterial);
    kinds.Add({".gltf", ".glb"}, LoadModel);
    kinds.Add({".gltf", ".glb"}, LoadMesh);
}

}  // namespace engine
