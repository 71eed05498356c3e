#pragma once

#include <array>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/objects/scene_object.h"

class CDynamicObject;
namespace engine {
class Material;
class Picture;
class Sprite;
}  // namespace engine

// The minimap: a window into the scene's map that follows the main player and turns with the camera, with a blip for
// everybody near him. The blips are authored; if there are more of a kind than blips, the nearest are shown.
class CRadarMap final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;
    using Blips = std::vector<Ref<engine::Transform>>;
    using Objects = std::vector<Ref<engine::SceneObject>>;

 public:
    NAMED_ENUM(EDrawType, TypeNone, TypePlayerSelf, TypePlayerOther, TypeMonster, TypeBoss, TypeNpc, TypeTransfer,
               TypeGather);

    void Start() override;
    void OnDestroy() override;

    void UpdateAllDrawObject();
    void SetMapMaterial(const Ref<engine::Material>& material);

    // The main player's marker, the map's picture, and what turns with the camera.
    Ref<engine::Sprite> m_SpriteSelf;
    Ref<engine::SceneObject> m_objectIcon, m_ObjectMoveParent;
    Blips m_ListTextureNPC, m_ListTextureManster, m_ListTextureOtherPlayer, m_ListTextureTransfer, m_ListTextureBoss,
        m_ListTextureGather;

    // Map units for one world unit.
    float m_fMapScale = 0.3f;
    // Where on the map the world's origin is, in x and z.
    engine::Vector3 m_vecPosOff;
    // In map units.
    engine::Vector2 m_textureSize;
    // How far blips reach, in world units.
    float m_dist = 52;
    // The window at the world's origin: corner, width and height in texture coordinates.
    engine::Vector4 m_vecUVOff;

 private:
    Ref<engine::Picture> MapPicture() const;
    std::array<std::pair<EDrawType, const Blips*>, 6> BlipsByKind() const;

    void DrawPlayerMove();
    // Shows the window for this place of the picture, kept inside the texture, and tells where the picture went.
    engine::Vector2 SetMapIconPos(engine::Vector2 place);

    void DrawAllObject();
    void HideDrawObject();
    void SetDrawAllObject();
    EDrawType KindOf(CDynamicObject& object) const;
    // From the main player, over the ground: he may be flying.
    float DistanceTo(const engine::SceneObject& object) const;
    void drawBlip(const engine::SceneObject& object, engine::Transform& blip) const;

    Ref<engine::Transform> m_PlayerSelfObject;
    Ref<engine::Material> m_MaterialMainIcon;
    // Where the marker stands while the map can follow.
    engine::Vector3 m_Vec3PlayerSelfPos;
    std::array<Objects, EDrawType::TypeGather + 1> m_DicDrawObject;
};
