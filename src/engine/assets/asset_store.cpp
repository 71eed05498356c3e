#include "engine/assets/asset_store.h"

#include "engine/files/data_roots.h"
#include "engine/rendering/renderer.h"
#include "engine/scenes/scene.h"

namespace engine {

AssetStore::~AssetStore() {
    for (const Template& one : m_Templates) DestroyNow(one.Root);
}

Bundle& AssetStore::BuiltIn() {
    if (!m_BuiltIn) SetBuiltIn(AssetFiles::OfFolder(Single<DataRoots>().Content));
    return *m_BuiltIn;
}

void AssetStore::SetBuiltIn(AssetFiles files) {
    m_BuiltIn = new Bundle("built-in content", std::move(files));
    std::erase(m_Bundles, m_BuiltIn);
}

Ref<Object> AssetStore::Resolve(const std::string& reference, const AssetType& wanted, Bundle& from,
                                const std::string& file) {
    std::string beside = PathBeside(file, reference);
    for (const std::string& path : {reference, beside}) {
        if (Ref<Object> found = from.LoadPath(path, wanted)) return found;
    }
    for (const std::string& path : {reference, beside}) {
        if (Ref<Object> found = Find(path, wanted)) return found;
    }
    return nullptr;
}

void AssetStore::Enter(const Ref<Bundle>& bundle) {
    m_Bundles.push_back(bundle);
    ++m_Opened;
}

std::vector<Ref<Bundle>> AssetStore::OpenBundles() {
    std::erase(m_Bundles, nullptr);
    std::vector<Ref<Bundle>> open = m_Bundles;
    open.push_back(&BuiltIn());
    return open;
}

Ref<Object> AssetStore::Find(const std::string& path, const AssetType& wanted) {
    for (const Ref<Bundle>& bundle : OpenBundles()) {
        if (Ref<Object> found = bundle->LoadPath(path, wanted)) return found;
    }
    return nullptr;
}

std::optional<AssetFile> AssetStore::FindFile(const std::string& name, const std::string& suffix) {
    for (const Ref<Bundle>& bundle : OpenBundles()) {
        if (std::optional<AssetFile> found = bundle->FindFile(name, suffix)) return found;
    }
    return {};
}

void AssetStore::OwnTemplate(const Ref<SceneObject>& root, const Ref<Object>& owner) {
    std::erase_if(m_Templates, [](const Template& one) { return !one.Root; });
    m_Templates.push_back({root, owner});
}

std::vector<Ref<Object>> AssetStore::LoadedFrom(const Bundle& bundle) const {
    std::vector<Ref<Object>> loaded;
    for (const Template& one : m_Templates) {
        if (one.Owner == &bundle) loaded.push_back(one.Root);
    }
    for (const auto& asset : App::Get().Assets()) {
        if (asset->Owner == &bundle) loaded.push_back(asset.get());
    }
    return loaded;
}

void UnloadAsset(const Ref<Object>& asset) {
    Ref<SceneObject> part = As<SceneObject>(asset);
    if (Ref<Component> component = As<Component>(asset)) part = &component->Host();
    if (!part)
        DestroyNow(asset);
    else if (!part->InScene())
        DestroyNow(&part->Placement().Root().Host());
}

void UnloadUnusedAssets() {
    App& app = App::Get();
    std::unordered_set<const Asset*> shown;
    for (const auto& scene : app.Scenes()) {
        scene->Walk(true, [&](const SceneObject& object) {
            for (const Ref<Renderer>& renderer : object.GetAll<Renderer>()) {
                for (const Ref<Material>& material : renderer->SharedMaterials()) shown.insert(material.get());
            }
            return false;
        });
    }
    std::vector<Ref<Asset>> unused;
    for (const auto& asset : app.Assets()) {
        bool orphan = asset->Owner.Identity() != 0 && !asset->Owner;
        if (orphan && !shown.contains(asset.get())) unused.push_back(asset.get());
    }
    for (const Ref<Asset>& asset : unused) DestroyNow(asset);
}

}  // namespace engine
