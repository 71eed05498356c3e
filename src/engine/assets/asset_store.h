// The assets of the run: built-in content, open bundles, and how assets go away.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/assets/bundle.h"

namespace engine {

class AssetStore {
 public:
    ~AssetStore();

    // Raised with the path of a bundle that can't be opened or has a file that can't be read, once for each time it is
    // open.
    Multicast<const std::string&> BundleDamaged;

    // The assets that the application was built with: there before any bundle, and asked by path without suffix.
    Bundle& BuiltIn();
    void SetBuiltIn(AssetFiles files);

    // What a file refers to, see AssetFile::Load.
    Ref<Object> Resolve(const std::string& reference, const AssetType& wanted, Bundle& from, const std::string& file);
    // An asset by its full name: from the open bundles, in the order in which they were opened, then from the built-in
    // content.
    Ref<Object> Find(const std::string& path, const AssetType& wanted);
    // A file by its name and suffix, in the same order.
    std::optional<AssetFile> FindFile(const std::string& name, const std::string& suffix);

    // How many bundles have been opened so far. What was not found, or lacked something, is looked for again once there
    // is another one.
    int Opened() const { return m_Opened; }

    // Templates are in no scene: the store owns them, until they are destroyed.
    void OwnTemplate(const Ref<SceneObject>& root, const Ref<Object>& owner);

    // All that was loaded from the bundle.
    std::vector<Ref<Object>> LoadedFrom(const Bundle& bundle) const;

 private:
    friend class Bundle;
    void Enter(const Ref<Bundle>& bundle);
    // A snapshot, the built-in content last.
    std::vector<Ref<Bundle>> OpenBundles();

    struct Template {
        Ref<SceneObject> Root;
        Ref<Object> Owner;
    };

    std::vector<Ref<Bundle>> m_Bundles;
    int m_Opened = 0;
    std::vector<Template> m_Templates;
    Ref<Bundle> m_BuiltIn;
};

// An asset of the built-in content, by path without suffix. Null when there is none of this class.
template <class T>
Ref<T> LoadBuiltIn(const std::string& path) {
    return static_cast<T*>(Single<AssetStore>().BuiltIn().LoadPath(path, AssetType::Of<T>()).get());
}
template <class T>
std::shared_ptr<Loading<T>> LoadBuiltInAsync(const std::string& path, typename Loading<T>::Answer answer = {}) {
    auto loading = std::make_shared<Loading<T>>(
        path, [path] { return LoadBuiltIn<T>(path); }, std::move(answer));
    Single<LoadQueue>().Enter(loading);
    return loading;
}

// Destroys a loaded asset at once. For a template, or a part of one, the whole template. Objects in scenes stay.
void UnloadAsset(const Ref<Object>& asset);
// Destroys what was made for a component that is gone, except for materials that a renderer still has. All else stays
// until it or its bundle is unloaded: references keep nothing alive, so nobody could tell who still wants it.
void UnloadUnusedAssets();

}  // namespace engine
