#include "ui/ui_atlas_manager.h"

#include "assets/asset_manager.h"
#include "core/ioo.h"
#include "engine/base/format.h"
#include "engine/widgets/atlas.h"
#include "engine/widgets/bitmap_font.h"
#include "engine/widgets/sprite.h"
#include "tables/find.h"
#include "tables/records/alta_info.h"
#include "ui/panel_manager.h"

using engine::Ref;

template <class T>
Ref<T> CUIAtlasManager::GetCurrentAsset(const std::string& strPath) {
    if (auto asset = GetAssetResource<T>(strPath)) return asset;
    Ref<T> asset = Ioo::AssetBundleManager()->Load<T>(strPath);
    AddAssetResource(asset, strPath);
    return asset;
}

// Atlases and bitmap fonts stand on templates, which may have both.
static constexpr const char* AtlasPath = "AllPrefabs/Atlases/{0}.prefab";

Ref<engine::Atlas> CUIAtlasManager::GetAssetAltas(const std::string& strName) {
    return GetCurrentAsset<engine::Atlas>(engine::Format(AtlasPath, strName));
}

Ref<engine::BitmapFont> CUIAtlasManager::GetAssetUIFont(const std::string& strName) {
    return GetCurrentAsset<engine::BitmapFont>(engine::Format(AtlasPath, strName));
}

Ref<engine::OutlineFont> CUIAtlasManager::GetAssetFont(const std::string& strName) {
    return GetCurrentAsset<engine::OutlineFont>(engine::Format("AllPrefabs/Font/{0}.TTF", strName));
}

void CUIAtlasManager::ClearData() {
    for (const auto& [path, asset] : std::exchange(m_AssetAtlas, {}))
        Ioo::AssetBundleManager()->UnloadAsset(path, path);
}

engine::Ref<engine::Atlas> CUIAtlasManager::AtlasNamed(const std::string& name) {
    auto panels = Ioo::PanelManager();
    auto atlases = panels ? panels->GetUIAtlasManager() : nullptr;
    return atlases ? atlases->GetAssetAltas(name) : nullptr;
}

bool CUIAtlasManager::ShowPicture(engine::Sprite& sprite, int pictureId) {
    auto picture = Row<AltaInfo>(pictureId);
    if (!picture) return false;
    sprite.SetAtlas(AtlasNamed(picture->AltaStr));
    sprite.SetSpriteName(picture->PicStr);
    return true;
}
