#include "scene/scene_map.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/integers.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/label.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/sprite.h"
#include "scene/map_manager.h"
#include "scene/scene_tools.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/map_info.h"
#include "world/scene_manager.h"

namespace {

constexpr float MarkerPeriod = 0.1f;
// The side of a map whose row has the size factor 1.
constexpr float FullMapSide = 1024;

}  // namespace

void CSceneMap::Start() {
    SetMapTexture();
    CallRepeating(&CSceneMap::UpdatePlayerSelfObject, 0, MarkerPeriod);
}

void CSceneMap::SetMapTexture() {
    auto scene = Ioo::SceneManager();
    m_MapInfo = Row<MapInfo>(scene->SceneID);
    if (!m_MapInfo) return Logger::LogError("texture path is null");
    auto param = std::make_shared<CHandleParam>();
    param->AssetName = "LoadingSceneMapTexture";
    param->EngineObject = m_SceneMapTexture;
    scene->GetMapManager()->LoadMapPicture(m_MapInfo->RadarmapStr + ".png", {this, &CSceneMap::SetTextureInfo}, param);
}

void CSceneMap::SetTextureInfo(const engine::Ref<engine::Object>& loaded, const std::shared_ptr<CHandleParam>& param) {
    auto picture = loaded && param ? engine::As<engine::Picture>(param->EngineObject) : nullptr;
    if (!picture) return;
    picture->SetTexture(engine::As<engine::Texture>(loaded));
    CalculateMapScale();
    CallLua("WorldMapPanel.OnMapLoadSuccess");
}

void CSceneMap::CalculateMapScale() {
    if (!m_MapInfo || !m_SceneMapTexture) return;
    int side = engine::ToInt32(m_MapInfo->ScaleValue * FullMapSide);
    m_SceneMapTexture->SetSize(side, side);
    const auto& texture = m_SceneMapTexture->Texture();
    if (!texture) return Logger::LogError("cannot get UItexture's mainTexture");
    m_fMapScale = m_MapInfo->RadarmapScale * float(m_SceneMapTexture->Width()) / float(texture->Width());
    m_vecPosOff = {m_MapInfo->ScenemapX, 0, m_MapInfo->ScenemapY};
}

void CSceneMap::GetPlayerObject() {
    auto player = Ioo::MainPlayer();
    m_PlayerSelfObject = player ? &player->Placement() : nullptr;
}

void CSceneMap::UpdatePlayerSelfObject() {
    // A change of shape gives the player another body.
    GetPlayerObject();
    if (!m_PlayerSelfObject || !m_SpriteSelf) return;
    engine::Vector3 position = m_PlayerSelfObject->Position(), onMap = position * m_fMapScale + m_vecPosOff;
    m_SpriteSelf->Placement().SetLocalPosition({onMap.x, onMap.z, 0});
    m_SpriteSelf->Placement().SetLocalEulerAngles({0, 0, -m_PlayerSelfObject->EulerAngles().y});
    if (m_CurrentPos)
        m_CurrentPos->SetText(engine::Format("{0},{1}", engine::ToInt32(position.x), engine::ToInt32(position.z)));
}
