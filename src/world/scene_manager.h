#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/ordered_map.h"
#include "engine/objects/component.h"
#include "world/main_player_info.h"

class ByteBuffer;
class CDynamicObject;
class CLoadOrderManager;
class CPoolManage;
class CSceneResourceLoad;

// The current scene and who is in it.
// Unfinished.
class CSceneManager final : public engine::Component {
 public:
    void Awake() override;

    const std::shared_ptr<CMainPlayerInfo>& UserInfo() const { return m_UserInfo; }
    const engine::Ref<CSceneResourceLoad>& GetSceneResLoadMng() const { return m_SceneResLoad; }
    // Made when it is first asked for.
    const std::shared_ptr<CLoadOrderManager>& LoadOrderMng();
    std::shared_ptr<CPoolManage> PoolMng;

    // The row of the current scene, or -1.
    int SceneID = -1;
    // The objects whose end was announced before they were there.
    engine::OrderedMap<int, bool> DicNoDeleteObj;
    // When each object that is not there yet was announced: milliseconds of the minute.
    engine::OrderedMap<int, int> TestCreateSceneObjs;

    // Creates the object that the message announces.
    bool CreateSceneObj(const std::shared_ptr<ByteBuffer>& /*message*/) { return true; }
    // Null when it is not in the scene.
    engine::Ref<CDynamicObject> GetSceneObj(uint32_t CRID) const;
    void DestroySceneObj(int /*CRID*/) {}

 private:
    std::shared_ptr<CMainPlayerInfo> m_UserInfo = std::make_shared<CMainPlayerInfo>();
    engine::Ref<CSceneResourceLoad> m_SceneResLoad;
    std::shared_ptr<CLoadOrderManager> m_CLoadOrderManager;
};
