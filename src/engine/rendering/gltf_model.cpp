#include "engine/rendering/gltf_model.h"

#include "engine/assets/template_builder.h"
#include "engine/base/codecs.h"
#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/log/log.h"
#include "engine/rendering/gltf_mesh.h"
#include "engine/rendering/renderer.h"
#include "engine/rendering/rendering_kinds.h"

namespace engine {

namespace {

std::optional<int> Number(const Json& object, const char* name) {
    auto found = object.find(name);
    return found == object.end() ? std::nullopt : std::optional(found->get<int>());
}

// Where a bone holds the mesh.
glm::mat4 HeldBy(const SkinnedRenderer& skin, size_t bone) {
    return skin.Bones[bone]->ToWorldMatrix() * skin.Mesh->BindPoses[bone];
}

glm::mat4 AtRest(const SkinnedRenderer& skin) {
    bool isHeld = !skin.Bones.empty() && skin.Bones.front();
    return isHeld ? HeldBy(skin, 0) : skin.Placement().ToWorldMatrix();
}

// Tools write rounded numbers.
bool IsNothing(const glm::mat4& placement, float tolerance = 1e-5f) {
    glm::mat4 rest = placement - glm::mat4(1);
    return std::ranges::all_of(std::span(glm::value_ptr(rest), 16),
                               [=](float part) { return std::abs(part) < tolerance; });
}

// How much one is larger than the other and turned against it.
float Difference(const glm::mat3& a, const glm::mat3& b) {
    auto length = [](const glm::mat3& m) { return std::sqrt(dot(m[0], m[0]) + dot(m[1], m[1]) + dot(m[2], m[2])); };
    return length(glm::inverse(a) * b - glm::mat3(1)) + length(glm::inverse(b) * a - glm::mat3(1));
}

// Some tools write the mesh of a figure lying or in other units, and its bones make up for that. Here it stands as the
// figure does, so that clothes from one tool can be fitted to a figure from another.
void SetUp(const SkinnedRenderer& skin) {
    glm::mat4 held = AtRest(skin);
    const glm::mat3 back = glm::inverse(glm::mat3(held));
    bool isPosed = false;
    for (size_t i = 0; i < skin.Bones.size(); ++i)
        isPosed |= skin.Bones[i] && !IsNothing(glm::mat4(back * glm::mat3(HeldBy(skin, i))), 1e-3f);
    if (isPosed) {
        // The file was saved in a pose, which turns the first bone, too. Tools write a mesh either as it stands, or so
        // that what stands above its bones sets it up.
        Ref<Transform> above = skin.Bones.front();
        while (above && std::ranges::count(skin.Bones, above)) above = above->Parent();
        const glm::mat4 placement = above ? above->ToWorldMatrix() : glm::mat4(1);
        held = Difference(placement, held) < Difference(glm::mat3(1), held) ? placement : glm::mat4(1);
    }
    // What has no depth can't be set up.
    if (std::abs(glm::determinant(held)) > 0 && !IsNothing(held)) skin.Mesh->Move(held);
}

class ModelReader {
 public:
    ModelReader(const AssetFile& file, SceneObject& root) : m_File(file), m_Gltf(file), m_Root(root) {}

    void Read() {
        const Json& nodes = m_Gltf.List("nodes");
        m_Nodes.resize(nodes.size());
        for (size_t node : TopNodes()) ReadNode(node, m_Root);
        // Any node may be a bone, so all nodes are there before the first skin.
        for (size_t i = 0; i < m_Nodes.size(); ++i) {
            if (m_Nodes[i] && nodes[i].contains("mesh")) AddRenderer(nodes[i], *m_Nodes[i]);
        }
        if (!m_Missing.empty()) LogWarning(m_File.Path + ": the client does not show its " + Join(m_Missing, ", "));
    }

 private:
    std::vector<size_t> TopNodes() const;
    void ReadNode(size_t index, SceneObject& parent, int depth = 0);
    void AddRenderer(const Json& node, SceneObject& object);
    SceneObject& BringToTop(SceneObject& object);
    Ref<Mesh> ReadMesh(int mesh, std::optional<int> skin);
    std::vector<Ref<Material>> ReadMaterials(const Json& primitives);
    Ref<Material> ReadMaterial(const Json& json);
    Ref<Texture> ReadTexture(int texture);

    const AssetFile& m_File;
    GltfFile m_Gltf;
    SceneObject& m_Root;
    std::vector<SceneObject*> m_Nodes;  // null for those outside the scene
    // By their skin too, whose bones they know.
    std::map<std::pair<int, std::optional<int>>, Ref<Mesh>> m_Meshes;
    std::map<int, Ref<Material>> m_Materials;
    std::map<int, Ref<Texture>> m_Textures;
    std::set<std::string> m_Missing;
};

// Those of the scene; a file without scenes shows all that it has.
std::vector<size_t> ModelReader::TopNodes() const {
    const Json &nodes = m_Gltf.List("nodes"), &scenes = m_Gltf.List("scenes");
    if (!scenes.empty())
        return scenes.at(m_Gltf.Content().value("scene", size_t(0))).value("nodes", std::vector<size_t>());
    std::vector<size_t> top(nodes.size());
    std::iota(top.begin(), top.end(), 0);
    for (const Json& node : nodes)
        for (size_t child : node.value("children", std::vector<size_t>())) std::erase(top, child);
    return top;
}

void ModelReader::ReadNode(size_t index, SceneObject& parent, int depth) {
    GltfFile::CheckDepth(depth);
    if (m_Nodes.at(index)) throw std::runtime_error("A glTF node has two parents");
    const Json& node = m_Gltf.List("nodes")[index];
    SceneObject& object = TemplateBuilder::Make(&parent);
    m_Nodes[index] = &object;
    object.Name = m_Gltf.NameOf(index);
    GltfFile::Placement atRest = m_Gltf.PlacementOf(index);
    object.Placement().SetLocalPosition(atRest.Position);
    object.Placement().SetLocalRotation(atRest.Rotation);
    object.Placement().SetLocalScale(atRest.Scale);
    for (const Json& child : node.value("children", Json::array())) ReadNode(child.get<size_t>(), object, depth + 1);
}

void ModelReader::AddRenderer(const Json& node, SceneObject& object) {
    int mesh = node["mesh"].get<int>();
    const Json& primitives = m_Gltf.List("meshes").at(size_t(mesh)).at("primitives");
    for (const Json& primitive : primitives) {
        if (primitive.contains("targets")) m_Missing.insert("shape keys");
        if (!HasTriangles(primitive)) m_Missing.insert("points and lines");
    }
    if (node.contains(Json::json_pointer("/extensions/EXT_mesh_gpu_instancing")))
        m_Missing.insert("copies by EXT_mesh_gpu_instancing");
    std::vector<Ref<Material>> materials = ReadMaterials(primitives);
    std::optional<int> skin = Number(node, "skin");
    if (!skin) {
        Ref<MeshRenderer> renderer = object.Add<MeshRenderer>();
        renderer->Mesh = ReadMesh(mesh, skin);
        renderer->SetMaterials(materials);
        return;
    }
    Ref<SkinnedRenderer> renderer = BringToTop(object).Add<SkinnedRenderer>();
    renderer->Mesh = ReadMesh(mesh, skin);
    renderer->SetMaterials(materials);
    const Json& bones = m_Gltf.Content()["skins"][size_t(*skin)];
    auto bone = [&](int index) -> Ref<Transform> {
        SceneObject* found = m_Nodes.at(size_t(index));
        return found ? &found->Placement() : nullptr;
    };
    for (const Json& joint : bones["joints"]) renderer->Bones.push_back(bone(joint.get<int>()));
    renderer->RootBone = renderer->Bones.empty() ? nullptr : renderer->Bones.front();
    if (std::optional<int> top = Number(bones, "skeleton")) renderer->RootBone = bone(*top);
    SetUp(*renderer);
}

// Clothes are looked for on the model itself, but some tools write them below the bones' armature. Where a mesh with
// bones lies does not matter; what hangs on it stays where it is.
SceneObject& ModelReader::BringToTop(SceneObject& object) {
    Transform &placement = object.Placement(), &top = m_Root.Placement();
    if (placement.ChildCount() == 0) placement.SetParent(&top, Attaching::Reset);
    if (placement.Parent() == &top) return object;
    // A bone may have the same name, and goes first.
    placement.SetSiblingIndex(placement.Parent()->ChildCount() - 1);
    SceneObject& shown = TemplateBuilder::Make(&m_Root);
    shown.Name = object.Name;
    return shown;
}

// Many nodes may show one mesh, as the trees of a wood do.
Ref<Mesh> ModelReader::ReadMesh(int mesh, std::optional<int> skin) {
    Ref<Mesh>& made = m_Meshes[{mesh, skin}];
    if (!made) made = MakeMesh(m_Gltf, mesh, skin);
    return made;
}

std::vector<Ref<Material>> ModelReader::ReadMaterials(const Json& primitives) {
    std::vector<Ref<Material>> materials;
    for (const Json& primitive : primitives) {
        int index = Number(primitive, "material").value_or(-1);
        Ref<Material>& material = m_Materials[index];
        if (!material) {
            material = ReadMaterial(index < 0 ? Json::object() : m_Gltf.List("materials").at(size_t(index)));
        }
        materials.push_back(material);
    }
    return materials;
}

Ref<Material> ModelReader::ReadMaterial(const Json& json) {
    std::string name = json.value("name", "");
    if (name.ends_with(".mat")) return m_File.Load<Material>(name);
    std::string alpha = json.value("alphaMode", "OPAQUE");
    const char* shader = alpha == "MASK" ? "Engine/Cutout" : alpha == "BLEND" ? "Custom/Alpha" : "Engine/Surface";
    Ref<Material> material = new Material(Shader::Find(shader));
    material->Name = name;
    material->Style.BothSides = json.value("doubleSided", false);
    if (alpha == "MASK") material->SetFloat("_Cutoff", json.value("alphaCutoff", 0.5f));
    const Json surface = GltfFile::SurfaceOf(json);
    std::vector<float> color = surface.value("baseColorFactor", std::vector<float>{1, 1, 1, 1});
    // A lamp has the colour of its glow, whatever it is made of. The weaker the glow, the more of that shows.
    std::vector<float> glow = json.value("emissiveFactor", std::vector<float>());
    bool hasPicture = surface.contains("baseColorTexture") || json.contains("emissiveTexture");
    float rest = 1;
    for (float part : glow) rest = std::min(rest, 1 - part);
    for (size_t i = 0; i < std::min(glow.size(), color.size()) && !hasPicture; ++i)
        color[i] = color[i] * rest + glow[i];
    if (color.size() == 4) material->SetColor("_Color", GltfFile::Seen({color[0], color[1], color[2], color[3]}));
    if (auto texture = surface.find("baseColorTexture"); texture != surface.end()) {
        material->SetTexture("_MainTex", ReadTexture(texture->at("index").get<int>()));
    }
    return material;
}

// The number of the texture's picture. One of another format than PNG and JPEG is told by an extension.
std::optional<int> PictureOf(const Json& texture) {
    std::optional<int> picture = Number(texture, "source");
    for (const Json& extension : texture.value("extensions", Json::object()))
        if (!picture) picture = Number(extension, "source");
    return picture;
}

Ref<Texture> ModelReader::ReadTexture(int texture) {
    std::optional<int> image = PictureOf(m_Gltf.List("textures").at(size_t(texture)));
    if (!image) {
        m_Missing.insert("textures without a picture");
        return nullptr;
    }
    Ref<Texture>& made = m_Textures[*image];
    if (made) return made;
    const Json& json = m_Gltf.List("images").at(size_t(*image));
    std::string address = json.value("uri", "data:");
    // A picture in a file of its own is shared with all others who use it.
    if (!address.starts_with("data:")) return made = LoadPicture(m_File, DecodeAddress(address));
    return made = new Texture(json.value("name", m_File.Name), m_Gltf.Picture(*image));
}

}  // namespace

Ref<SceneObject> LoadModel(AssetFile& file) {
    Ref<SceneObject> root = &TemplateBuilder::Make(nullptr);
    root->Name = file.Name;
    try {
        ModelReader(file, *root).Read();
    } catch (...) {
        DestroyNow(root);
        throw;
    }
    return root;
}

Ref<Mesh> LoadMesh(AssetFile& file) {
    Ref<SceneObject> model = file.Load<SceneObject>(file.Path);
    if (!model) return nullptr;
    std::vector<MeshPart> parts;
    for (const Ref<Renderer>& renderer : model->GetAllInChildren<Renderer>(true)) {
        auto skin = As<SkinnedRenderer>(renderer);
        Ref<Mesh> mesh = skin ? skin->Mesh : As<MeshRenderer>(renderer)->Mesh;
        glm::mat4 placement = skin ? AtRest(*skin) : renderer->Placement().ToWorldMatrix();
        for (int i = 0; i < std::ssize(mesh->SubMeshes); ++i) parts.push_back({mesh, i, placement});
    }
    if (parts.empty()) throw std::runtime_error("expected a model with a mesh, found none");
    auto isPlain = [&](const MeshPart& part) { return part.Source == parts[0].Source && IsNothing(part.Placement); };
    if (std::ranges::all_of(parts, isPlain)) return parts[0].Source;

    Ref<Mesh> all = Mesh::Merge(parts);
    std::vector<uint32_t> corners = std::exchange(all->SubMeshes, {}).front();
    auto next = corners.begin();
    for (const MeshPart& part : parts) {
        auto first = std::exchange(next, next + std::ssize(part.Source->SubMeshes[size_t(part.SubMesh)]));
        all->SubMeshes.emplace_back(first, next);
    }
    return all;
}

}  // namespace engine
