// An open bundle: a file that holds assets.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/assets/asset_files.h"
#include "engine/assets/asset_kinds.h"
#include "engine/assets/loading.h"

namespace engine {

// Each asset is loaded once and then shared.
class Bundle final : public Asset {
 public:
    // From a file, or from inside the package: "package.zip!assets/Android/name". Null when that fails.
    static Ref<Bundle> Open(const std::string& path);
    static std::shared_ptr<Loading<Bundle>> OpenAsync(const std::string& path, Loading<Bundle>::Answer answer = {});
    Bundle(const std::string& name, AssetFiles files);

    // Whether a file in the bundle could not be read.
    bool IsDamaged() const { return m_IsDamaged; }
    // The full names of all assets, in file order.
    const std::vector<std::string>& AssetNames() const { return m_Files.Names(); }

    // An asset of this class by its full name, or by its file name without suffix. Of several a template goes first,
    // else the first in file order. Null when there is none.
    template <class T>
    Ref<T> Load(const std::string& name) {
        return static_cast<T*>(Load(name, AssetType::Of<T>()).get());
    }
    template <class T>
    std::shared_ptr<Loading<T>> LoadAsync(const std::string& name, typename Loading<T>::Answer answer = {}) {
        auto load = [self = Ref<Bundle>(this), name] { return self ? self->Load<T>(name) : nullptr; };
        auto loading = std::make_shared<Loading<T>>(name, load, std::move(answer));
        Single<LoadQueue>().Enter(loading);
        return loading;
    }
    Ref<Object> Load(const std::string& name, const AssetType& wanted);
    std::shared_ptr<Loading<Object>> LoadAsync(const std::string& name, const AssetType& wanted);
    // An asset by its full name only, with or without its suffix; "file#name" for a member of the file's AssetGroup.
    Ref<Object> LoadPath(const std::string& path, const AssetType& wanted);

    // A file by its name and suffix; nothing when there is none.
    std::optional<AssetFile> FindFile(const std::string& name, const std::string& suffix);

    // Closes the bundle, and destroys what was loaded from it if asked to.
    void Unload(bool withAssets);

 private:
    Ref<Object> LoadFirst(std::vector<size_t> files, const AssetType& wanted);
    Ref<Object> LoadMember(const std::string& path, const std::string& name, const AssetType& wanted);
    AssetFile ReadFile(size_t file);
    Ref<Object> LoadFile(size_t file, const AssetKinds::Kind& kind);

    struct Loaded {
        Ref<Object> Asset;
        bool UnderWay = false;
        // How many bundles had been opened when the file could not be read, see AssetStore::Opened.
        int FailedWith = 0;
    };

    AssetFiles m_Files;
    bool m_IsDamaged = false;
    std::map<std::pair<size_t, const AssetKinds::Kind*>, Loaded> m_Loaded;
    // What was said last about each file: the log needs it once.
    std::map<size_t, std::string> m_Faults;
};

}  // namespace engine
