#include "ui/loading_picture.h"

#include <map>

#include "assets/asset_manager.h"
#include "assets/asset_path.h"
#include "assets/resource_manager.h"
#include "core/ioo.h"
#include "engine/assets/asset_store.h"
#include "engine/base/format.h"
#include "engine/rendering/texture.h"

using engine::Ref;

namespace {

struct LoadingPictures {
    std::map<std::string, std::weak_ptr<LoadingPicture>> ByPath;
};

void GiveBack(const std::string& path, const Ref<engine::Object>& picture) {
    if (auto bundles = Ioo::AssetBundleManager(); bundles && picture) bundles->UnloadAsset(path, picture);
}

}  // namespace

LoadingPicture::~LoadingPicture() {
    for (; m_Uses > 0; --m_Uses) GiveBack(m_Path, Texture);
}

LoadingPicture::Held LoadingPicture::Share(const std::string& path, void (*load)(const std::string&)) {
    std::weak_ptr<LoadingPicture>& known = engine::Single<LoadingPictures>().ByPath[path];
    Held held = known.lock();
    if (held) return held;
    known = held = std::make_shared<LoadingPicture>(path);
    load(path);
    return held;
}

// A picture that somebody else has asked for also answers those who wait for it now.
void LoadingPicture::Answer(const std::string& path, const Ref<engine::Object>& answer) {
    auto picture = engine::As<engine::Texture>(answer);
    Held held = engine::Single<LoadingPictures>().ByPath[path].lock();
    if (!held) return GiveBack(path, answer);
    if (!picture) return;
    held->Texture = picture;
    ++held->m_Uses;
}

LoadingPicture::Held LoadingPicture::BuiltIn() {
    return Share(engine::Format("{0}{1:000}", AssetPath::ResourcesLoadingPromptPath, 0), [](const std::string& path) {
        engine::LoadBuiltInAsync<engine::Texture>(
            path, [path](const Ref<engine::Texture>& picture) { Answer(path, picture); });
    });
}

LoadingPicture::Held LoadingPicture::Of(const std::string& path) {
    return Share(path, [](const std::string& wanted) {
        Ioo::ResourceManager()->LoadResource(
            wanted, [wanted](const Ref<engine::Object>& picture, const std::shared_ptr<CHandleParam>&) {
                Answer(wanted, picture);
            });
    });
}
