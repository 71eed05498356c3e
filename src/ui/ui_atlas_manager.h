#pragma once

#include <string>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/base/ordered_map.h"
#include "engine/members/type_of.h"
#include "engine/objects/scene_object.h"
#include "engine/widgets/outline_font.h"

namespace engine {
class Atlas;
class BitmapFont;
class Sprite;
}  // namespace engine

// Loads atlases and fonts by their short names, each one once, and keeps them until the scene changes. A name that
// stands for nothing is answered with null.
class CUIAtlasManager final : public engine::Component {
    using Asset = engine::Ref<engine::Object>;

 public:
    NAMED_ENUM(EResType, TypeNone, TypeAtlas, TypeFont, TypeUIFont);
    // For the scripts.
    struct CResourceBaseInfo {
        CResourceBaseInfo(const std::string& name, EResType type) : m_EResBaseType(type), m_strResName(name) {}

        EResType m_EResBaseType;
        std::string m_strResName;
    };

    engine::Ref<engine::Atlas> GetAssetAltas(const std::string& strName);
    engine::Ref<engine::OutlineFont> GetAssetFont(const std::string& strName);
    engine::Ref<engine::BitmapFont> GetAssetUIFont(const std::string& strName);

    // An atlas of the panel manager's own instance.
    static engine::Ref<engine::Atlas> AtlasNamed(const std::string& name);
    // Gives the sprite the atlas and the picture of a row. False, and no change, without the row.
    static bool ShowPicture(engine::Sprite& sprite, int pictureId);

    // Assets are kept by path. The first asset of a path stays.
    void AddAssetResource(const Asset& asset, const std::string& strPath) { m_AssetAtlas.Add(strPath, asset); }
    template <class T>
    engine::Ref<T> GetAssetResource(const std::string& strPath) const {
        const Asset* asset = m_AssetAtlas.TryGet(strPath);
        return asset ? engine::As<T>(*asset) : nullptr;
    }
    // Gives the bundles back.
    void ClearData();

    // Methods that do nothing. The scripts may call all but the last.
    void InitUIAlatsAndFont() {}
    void SetChildrenAtlas(const engine::Ref<engine::Transform>& /*parent*/) {}
    void LoadAssetResource(const CResourceBaseInfo& /*info*/) {}
    void SetNotLoadAtlas(const engine::Ref<engine::Transform>& /*parent*/) {}

 private:
    template <class T>
    engine::Ref<T> GetCurrentAsset(const std::string& strPath);

    engine::OrderedMap<std::string, Asset> m_AssetAtlas;
    // Always empty: no atlas is held back.
    std::vector<std::string> m_listNotLoadAtlas;
};
