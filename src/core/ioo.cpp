#include "core/ioo.h"

#include "actors/agent_player.h"
#include "assets/asset_manager.h"
#include "assets/resource_manager.h"
#include "audio/music_manage.h"
#include "core/time_manager.h"
#include "net/network_manager.h"
#include "shell/game_manager.h"
#include "shell/performance_manager.h"
#include "ui/panel_manager.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::Single;

void Ioo::SetManager(const Ref<::GameManager>& manager) {
    Ioo& ioo = Single<Ioo>();
    if (ioo.m_IsSetManager) return;
    ioo.m_GameManager = manager;
    ioo.m_Manager = &manager->Host();
    ioo.m_IsSetManager = true;
}

Ref<engine::SceneObject> Ioo::Manager() {
    return Single<Ioo>().m_Manager;
}

Ref<::GameManager> Ioo::GameManager() {
    return Single<Ioo>().m_GameManager;
}

// Searches anew when the manager found earlier is gone.
template <class T>
Ref<T> Ioo::Find(Ref<T> Ioo::*cache) {
    Ioo& ioo = Single<Ioo>();
    if (!(ioo.*cache) && ioo.m_Manager) ioo.*cache = ioo.m_Manager->Get<T>();
    return ioo.*cache;
}

Ref<CPanelManager> Ioo::PanelManager() {
    return Find(&Ioo::m_PanelManager);
}

Ref<::ResourceManager> Ioo::ResourceManager() {
    return Find(&Ioo::m_ResourceManager);
}

Ref<CTimeManager> Ioo::TimerManager() {
    return Find(&Ioo::m_TimerManager);
}

Ref<CMusicManage> Ioo::MusicManager() {
    return Find(&Ioo::m_MusicManager);
}

Ref<CSceneManager> Ioo::SceneManager() {
    return Find(&Ioo::m_SceneManager);
}

Ref<::NetworkManager> Ioo::NetworkManager() {
    return Find(&Ioo::_networkManager);
}

Ref<CPerformanceManager> Ioo::PerformanceManager() {
    return Find(&Ioo::m_PerformanceManager);
}

Ref<CMainPlayerInfo> Ioo::User() {
    auto scene = SceneManager();
    return scene ? scene->UserInfo().get() : nullptr;
}

Ref<AgentPlayer> Ioo::MainPlayer() {
    auto user = User();
    return user ? user->GetCurPlayer() : nullptr;
}

Ref<CAssetManager> Ioo::AssetBundleManager() {
    return Single<Ioo>().m_AssetBundleManager;
}

void Ioo::SetAssetBundleManager(const Ref<CAssetManager>& manager) {
    Single<Ioo>().m_AssetBundleManager = manager;
}

void Ioo::DestroyAllManager() {
    engine::Destroy(Manager());
}
