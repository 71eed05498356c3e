#pragma once

#include <memory>

#include "engine/objects/transform.h"

struct CHandleParam;
struct MapInfo;
namespace engine {
class Label;
class Picture;
class Sprite;
}  // namespace engine

// The large map of the current scene in the world map's panel, with the main player's marker on it.
class CSceneMap final : public engine::Component {
 public:
    void Start() override;

    void SetMapTexture();
    void SetTextureInfo(const engine::Ref<engine::Object>& loaded, const std::shared_ptr<CHandleParam>& param);
    void CalculateMapScale();
    void GetPlayerObject();
    void UpdatePlayerSelfObject();

    engine::Ref<engine::Sprite> m_SpriteSelf;
    engine::Ref<engine::Picture> m_SceneMapTexture;
    // The label of the main player's position; may be missing.
    engine::Ref<engine::Label> m_CurrentPos;

 private:
    std::shared_ptr<MapInfo> m_MapInfo;
    engine::Ref<engine::Transform> m_PlayerSelfObject;
    // Map units for one world unit, and where on the map the world's origin is.
    float m_fMapScale = 0;
    engine::Vector3 m_vecPosOff;
};
