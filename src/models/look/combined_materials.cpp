/*
 * Builds the shared materials and the merged meshes for combined characters. `MaterialsOf` decides
 * whether parts can be merged, `GetCurrentMaterial` finds or makes the material for their
 * textures, and `GetNewMesh` merges the sub-meshes and moves their coordinates into the atlas.
 * Colours, emission and surface values differ between parts that share a material, so they travel
 * in the vertices. The order of materials, atlas places and mesh entries must agree throughout,
 * since they are matched by index.
 */
#include "models/look/combined_materials.h"

#include <algorithm>

#include "core/logger.h"
#include "engine/rendering/renderer.h"
#include "engine/rendering/texture.h"

using engine::Material;
using engine::Ref;
using engine::Vector4;

namespace {

constexpr const char* strMainTexture = "_MainTex";
// Only shaders with this texture can be merged.
constexpr const char* strNormalTexture = "_BumpMap";
constexpr const char* CombinedShaderSuffix = "_Combine";

bool HasMainTexture(const Ref<Material>& material) {
    return material && material->GetTexture(strMainTexture);
}

// Gives the shared material the same cutout state whatever its parts used, with the keywords for
// alpha blending switched off.
void MakeCutout(Material& material) {
    material.SetTag("RenderType", "TransparentCutout");
    material.SetInteger("_SrcBlend", 1);
    material.SetInteger("_DstBlend", 0);
    material.SetInteger("_ZWrite", 1);
    for (const char* keyword : {"_ALPHATEST_ON", "_COMBINE_MESH", "_EMISSION"}) material.SetKeyword(keyword, true);
    for (const char* keyword : {"_METALLICGLOSSMAP", "_ALPHABLEND_ON", "_ALPHAPREMULTIPLY_ON"})
        material.SetKeyword(keyword, false);
}

// Leads the next vertices of the mesh into the atlas, and writes their material's values into them.
void BakeMaterial(engine::Mesh& mesh, size_t count, const Material& material, const engine::Rect& place) {
    // The number of colours written so far marks where the next sub-mesh starts, so calls must
    // follow the order of the merge. After a first call with 100 vertices, one with 40 covers 100
    // to 139.
    size_t first = mesh.Colors.size(), end = first + count;
    // In a place at x 0.5, y 0 with width and height 0.5, the coordinate (0.2, 0.4) becomes (0.6,
    // 0.2). Coordinates outside 0 to 1 would land in a neighbouring texture.
    for (size_t i = first; i < end; ++i)
        mesh.Uv[i] = {mesh.Uv[i].x * place.width + place.x, mesh.Uv[i].y * place.height + place.y};
    mesh.Colors.resize(end, material.GetColor("_Color"));
    mesh.Uv2.resize(end, material.GetVector("_EmissionColor"));
    mesh.Uv3.resize(end, Vector4(material.GetFloat("_Cutoff"), material.GetFloat("_BumpScale"),
                                 material.GetFloat("_Glossiness"), material.GetFloat("_Metallic")));
}

}  // namespace

void CombinedMaterials::CCombineMaterial::ClearData() {
    RectNewUV.clear();
    // The atlas is null when a single texture is used directly, so that texture is not destroyed
    // here.
    engine::DestroyNow(MatCurrentNew);
    engine::DestroyNow(Atlas);
}

CombinedMaterials::Materials CombinedMaterials::MaterialsOf(
    const CCombineSkinnedMeshRender::CCombineBaseInfo& baseInfo) {
    Materials materials;
    for (const auto& part : baseInfo.ListCombineSkinned) {
        Materials own = part->OwnMaterials();
        size_t count = part->Mesh ? part->Mesh->SubMeshes.size() : 0;
        // One unfit part rules out the whole group. A part with 2 sub-meshes and 3 materials gives
        // its first 2; with just 1 material it cannot be merged.
        if (count == 0 || own.size() < count) return {};
        materials.insert(materials.end(), own.begin(), own.begin() + ptrdiff_t(count));
    }
    auto fits = [](const Ref<Material>& material) { return material && material->HasProperty(strNormalTexture); };
    if (!std::ranges::all_of(materials, fits)) return {};
    std::string shader = baseInfo.MaterialName + CombinedShaderSuffix;
    if (engine::Shader::Find(shader)) return materials;
    Logger::LogError("CPlayerChangeEquip:未能找到shader:::" + shader);
    return {};
}

// Serves as the key of the shared material. The order of the textures is part of it, because the
// places in the atlas are stored in that order: a, b and b, a give two materials.
std::string CombinedMaterials::GetCombineTextureName(const Materials& materials) {
    if (materials.size() == 1) return materials.front()->GetTexture(strMainTexture)->Name;
    std::string name = "CombineTexture::";
    for (const auto& material : materials) name += material->GetTexture(strMainTexture)->Name + "|";
    return name;
}

std::shared_ptr<CombinedMaterials::CCombineMaterial> CombinedMaterials::GetCurrentMaterial(const Materials& materials) {
    if (materials.empty()) {
        Logger::LogError("SetNewMaterial fail :::materials.Count::::0");
        return nullptr;
    }
    // Building the key reads the name of each main texture, so a missing material or texture has
    // to be caught first.
    if (!std::ranges::all_of(materials, HasMainTexture)) return nullptr;
    std::erase_if(m_ListCombineMaterial, [](const Ref<Material>& material) { return !material; });
    // Registered also when the shared material exists already, since these materials are destroyed
    // in `ClearCombinedMaterials`.
    m_ListCombineMaterial.insert(materials.begin(), materials.end());
    auto& combined = m_DicCombineMaterial[GetCombineTextureName(materials)];
    // A texture that served without an atlas may have gone with its bundle.
    if (!combined || !HasMainTexture(combined->MatCurrentNew)) {
        if (combined) combined->ClearData();
        combined = SetNewMaterial(materials);
    }
    return combined;
}

std::shared_ptr<CombinedMaterials::CCombineMaterial> CombinedMaterials::SetNewMaterial(const Materials& materials) {
    auto combined = std::make_shared<CCombineMaterial>();
    std::vector<Ref<engine::Texture>> textures;
    for (const auto& material : materials) textures.push_back(material->GetTexture(strMainTexture));
    Ref<engine::Texture> texture = textures.front();
    if (textures.size() == 1) {
        // The full rectangle leaves the coordinates as they are, so `BakeMaterial` needs no
        // special case.
        combined->RectNewUV = {{0, 0, 1, 1}};
    } else {
        texture = combined->Atlas = new engine::Texture(COMBINE_TEXTURE_MAX, COMBINE_TEXTURE_MAX);
        texture->Name = GetCombineTextureName(materials);
        combined->RectNewUV = texture->Pack(textures);
    }
    // The first material stands for the group, whose parts share a shader. `MaterialsOf` has made
    // sure that the variant with the suffix exists.
    combined->MatCurrentNew =
        new Material(engine::Shader::Find(materials.front()->ShaderName() + CombinedShaderSuffix));
    combined->MatCurrentNew->SetTexture(strMainTexture, texture);
    combined->MatCurrentNew->SetTexture("_EmissionMap", texture);
    MakeCutout(*combined->MatCurrentNew);
    return combined;
}

Ref<engine::Mesh> CombinedMaterials::GetNewMesh(const CCombineSkinnedMeshRender::CCombineBaseInfo& baseInfo) {
    Materials materials = MaterialsOf(baseInfo);
    if (materials.empty()) return nullptr;
    auto combined = GetCurrentMaterial(materials);
    if (!combined) {
        Logger::LogError("GetCurrentMaterial:::m_CombineMaterialis null::");
        return nullptr;
    }
    // One entry for each sub-mesh, part after part as in `MaterialsOf`, so entry i belongs to
    // material i.
    std::vector<engine::MeshPart> entries;
    for (const auto& part : baseInfo.ListCombineSkinned) {
        for (int i = 0; i < std::ssize(part->Mesh->SubMeshes); ++i) entries.push_back({part->Mesh, i});
    }
    // All characters that wear a part share its mesh, so only the merged mesh is written to.
    Ref<engine::Mesh> mesh = engine::Mesh::Merge(entries, false);
    mesh->Name = baseInfo.MeshName;
    mesh->Uv.resize(mesh->Vertices.size());
    // `BakeMaterial` counts from the size of `Colors`, so values that came along from the sources
    // must go first.
    mesh->Colors.clear();
    mesh->Uv2.clear();
    mesh->Uv3.clear();
    for (size_t i = 0; i < entries.size(); ++i) {
        BakeMaterial(*mesh, entries[i].Source->VerticesOf(entries[i].SubMesh).Count, *materials[i],
                     combined->RectNewUV.at(i));
    }
    return mesh;
}

void CombinedMaterials::ClearCombinedMaterials() {
    // The registry is emptied before the materials are destroyed, so the next scene starts without
    // them.
    for (const auto& material : std::exchange(m_ListCombineMaterial, {})) engine::DestroyNow(material);
    for (const auto& [name, combined] : std::exchange(m_DicCombineMaterial, {})) combined->ClearData();
}
