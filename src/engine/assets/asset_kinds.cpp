#include "engine/assets/asset_kinds.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/text_asset.h"
#include "engine/members/class_info.h"

namespace engine {

// Each folder with assets of its own has one such function, in the file that loads them.
void AddAnimationKinds(AssetKinds& kinds);
void AddAudioKinds(AssetKinds& kinds);
void AddFontKinds(AssetKinds& kinds);
void AddAuthoredKinds(AssetKinds& kinds);
void AddRenderingKinds(AssetKinds& kinds);

AssetKinds::AssetKinds()
    : m_Text{"", &typeid(TextAsset), [](AssetFile& file) { return new TextAsset(std::move(file.Bytes)); }} {
    AddRenderingKinds(*this);
    AddAnimationKinds(*this);
    AddAudioKinds(*this);
    AddFontKinds(*this);
    AddAuthoredKinds(*this);
}

AssetType AssetType::Of(const std::type_info& type) {
    const ClassInfo* info = ClassInfo::Find(type);
    bool isComponent = info && info->Component;
    auto take = [info, isComponent](Object& loaded) -> Object* {
        auto* root = dynamic_cast<SceneObject*>(&loaded);
        if (!isComponent || !root) return &loaded;
        for (const auto& component : root->Components()) {
            const ClassInfo* found = ClassInfo::Find(typeid(*component));
            if (found && found->IsA(*info)) return component.get();
        }
        return nullptr;
    };
    return {isComponent ? &typeid(SceneObject) : &type, take};
}

const AssetKinds::Kind& AssetKinds::For(const std::string& suffix, const std::type_info& wanted) const {
    const Kind* first = nullptr;
    for (const Kind& kind : m_Kinds) {
        if (kind.Suffix != suffix) continue;
        if (*kind.Type == wanted) return kind;
        if (!first) first = &kind;
    }
    return first ? *first : m_Text;
}

Ref<Object> AssetFile::Load(const std::string& reference, const AssetType& wanted) const {
    return Single<AssetStore>().Resolve(reference, wanted, From, Path);
}

}  // namespace engine
