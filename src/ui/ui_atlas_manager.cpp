#include "ui/ui_atlas_manager.h"

#include "assets/asset_manager.h"
#include "core/ioo.h"
#include "engine/widgets/atlas.h"
#include "engine/widgets/bitmap_font.h"

using engine::Ref;

template <class T>
Ref<T> CUIAtlasManager::GetCurrentAsset(const std::string& strPath) {
    if (auto asset = GetAssetResource<T>(strPath)) return asset;
    Ref<T> asset = Ioo::AssetBundleManager()->Load<T>(strPath);
    AddAssetResource(asset, strPath);
    return asset;
}

// Atlases and bitmap fonts stand on templates, which may have both.
static std::string TemplatePath(const std::string& name) {
    return "AllPrefabs/Atlases/" + name + ".prefab";
}

Ref<engine::Atlas> CUIAtlasManager::GetAssetAltas(const std::string& strName) {
    return GetCurrentAsset<engine::Atlas>(TemplatePath(strName));
}

Ref<engine::BitmapFont> CUIAtlasManager::GetAssetUIFont(const std::string& strName) {
    return GetCurrentAsset<engine::BitmapFont>(TemplatePath(strName));
}

Ref<engine::OutlineFont> CUIAtlasManager::GetAssetFont(const std::string& strName) {
    return GetCurrentAsset<engine::OutlineFont>("AllPrefabs/Font/" + strName + ".TTF");
}

void CUIAtlasManager::ClearData() {
    for (const auto& [path, asset] : std::exchange(m_AssetAtlas, {}))
        Ioo::AssetBundleManager()->UnloadAsset(path, path);
}
