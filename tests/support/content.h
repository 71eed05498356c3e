// Assets of a test's own, written where they are used.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/assets/asset_store.h"
#include "engine/assets/bundle.h"

// An open bundle of these files: names and texts.
inline engine::Bundle& MakeBundle(std::vector<std::pair<std::string, std::string>> files) {
    return *new engine::Bundle("test", engine::AssetFiles::OfTexts(std::move(files)));
}

// A template, or a data asset, from its JSON text.
inline engine::Ref<engine::SceneObject> MakeTemplate(const std::string& json, const std::string& name = "Template") {
    return MakeBundle({{name + ".prefab", json}}).Load<engine::SceneObject>(name);
}
template <class T>
engine::Ref<T> MakeData(const std::string& json, const std::string& name = "Data") {
    return MakeBundle({{name + ".asset", json}}).Load<T>(name);
}
