// How the files of bundles become assets.
#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/objects/scene_object.h"

namespace engine {

class Bundle;

// The class that a load asks for. For a component class the template is loaded, and its component taken.
struct AssetType {
    // The class that the file should hold.
    const std::type_info* Type;
    // The loaded object as this class; null when it is of another.
    std::function<Object*(Object& loaded)> Take;

    template <class T>
    static AssetType Of() {
        return {std::is_base_of_v<Component, T> ? &typeid(SceneObject) : &typeid(T), [](Object& loaded) -> Object* {
                    if constexpr (std::is_base_of_v<Component, T>) {
                        auto* root = dynamic_cast<SceneObject*>(&loaded);
                        return root ? root->Get<T>().get() : nullptr;
                    } else {
                        return dynamic_cast<T*>(&loaded);
                    }
                }};
    }
    // For a class that is only known while running: by the member tables. What is no component comes as it is.
    static AssetType Of(const std::type_info& type);
};

// The assets that one file holds beside its main one, as a model file holds clips. "Hero.gltf#run" is the path of the
// one that is named "run".
class AssetGroup final : public Asset {
 public:
    std::vector<Ref<Asset>> Members;
};

// One file that is being loaded. The loader may take its bytes.
struct AssetFile {
    const std::string& Path;
    // The last part of the path, without its suffix.
    std::string Name;
    std::vector<uint8_t> Bytes;
    Bundle& From;

    // What the file refers to: an asset by its full path or by one beside this file, in this bundle, in any other that
    // is open, or among the built-in content. Null when it is nowhere.
    Ref<Object> Load(const std::string& reference, const AssetType& wanted) const;
    template <class T>
    Ref<T> Load(const std::string& reference) const {
        return static_cast<T*>(Load(reference, AssetType::Of<T>()).get());
    }
};

// The loaders of all kinds of asset. Each folder enters its own, see asset_kinds.cpp. A file without a loader is a text
// asset.
class AssetKinds {
 public:
    AssetKinds();

    // A loader may throw or answer null: the asset is missing then. One suffix may have several loaders, for different
    // classes; the first also serves requests for any other class.
    template <class T>
    void Add(std::initializer_list<const char*> suffixes, Ref<T> (*load)(AssetFile& file)) {
        for (const char* suffix : suffixes) {
            m_Kinds.push_back({suffix, &typeid(T), [load](AssetFile& file) -> Ref<Object> { return load(file); }});
        }
    }

    struct Kind {
        std::string Suffix;
        const std::type_info* Type;
        std::function<Ref<Object>(AssetFile&)> Load;
    };
    const Kind& For(const std::string& suffix, const std::type_info& wanted) const;

 private:
    std::vector<Kind> m_Kinds;
    Kind m_Text;
};

}  // namespace engine
