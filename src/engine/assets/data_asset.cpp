#include "engine/assets/data_asset.h"

#include <nlohmann/json.hpp>

#include "engine/assets/object_reader.h"
#include "engine/base/json.h"
#include "engine/files/file.h"

namespace engine {

static bool CanBeMade(const ClassInfo* info) {
    return info && info->Steps && info->Steps->MakeAsset;
}

Ref<Asset> CopyAsset(const Ref<Asset>& asset) {
    DescribedObject original = Identify(*asset);
    if (!CanBeMade(original.Class))
        throw std::invalid_argument(asset->Describe() + " is of no class that can be copied");
    Asset* copy = original.Class->Steps->MakeAsset();
    copy->Name = asset->Name;
    CopyFields(*original.Class, Identify(*copy).Pointer, original.Pointer, {});
    return copy;
}

static Ref<Asset> LoadData(AssetFile& file) {
    const Json json = ParseJson(DecodeText(file.Bytes));
    const Json name = json.is_object() ? json.value("class", Json()) : Json();
    const ClassInfo* info = name.is_string() ? ClassInfo::Find(name.get<std::string>()) : nullptr;
    if (!CanBeMade(info)) throw std::runtime_error("expected the \"class\" of a data asset, found " + name.dump());
    Asset* asset = info->Steps->MakeAsset();
    AuthoredFile(file).ReadFields(*info, Identify(*asset).Pointer, json);
    return asset;
}

static Ref<SceneObject> LoadTemplate(AssetFile& file) {
    const Json json = ParseJson(DecodeText(file.Bytes));
    auto roots = ObjectReader(file).Read(Json::array({json}));
    return roots.empty() ? nullptr : roots.front();
}

void AddAuthoredKinds(AssetKinds& kinds) {
    kinds.Add({".prefab"}, LoadTemplate);
    kinds.Add({".asset"}, LoadData);
}

}  // namespace engine
