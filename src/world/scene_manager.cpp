#include "world/scene_manager.h"

#include "actors/dynamic_object.h"
#include "assets/load_order_manager.h"
#include "assets/scene_resource_load.h"
#include "assets/web_bundle_prompt_manager.h"
#include "core/pool_manage.h"
#include "ui/load_prompt_manager.h"

void CSceneManager::Awake() {
    PoolMng = std::make_shared<CPoolManage>();
    m_UserInfo->LoadPromptManager = Host().Add<CLoadPromptManager>();
    m_UserInfo->WebBundlePromptManager = Host().Add<CWebBundlePromptManager>();
    m_SceneResLoad = Host().Add<CSceneResourceLoad>();
}

const std::shared_ptr<CLoadOrderManager>& CSceneManager::LoadOrderMng() {
    if (!m_CLoadOrderManager) m_CLoadOrderManager = std::make_shared<CLoadOrderManager>();
    return m_CLoadOrderManager;
}

engine::Ref<CDynamicObject> CSceneManager::GetSceneObj(uint32_t /*CRID*/) const {
    return nullptr;
}
