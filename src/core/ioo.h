#pragma once

#include "engine/objects/app.h"

class AgentPlayer;
class CAssetManager;
class CMainPlayerInfo;
class CMusicManage;
class CPanelManager;
class CPerformanceManager;
class CSceneManager;
class CTimeManager;
class GameManager;
class NetworkManager;
class ResourceManager;

// Where everyone finds the managers that live for the whole run. All but the bundles' are components of the game
// shell's object. They are null while there is no shell, and where it lacks them.
class Ioo {
 public:
    // Registers the shell. The first one stays.
    static void SetManager(const engine::Ref<::GameManager>& manager);
    static engine::Ref<engine::SceneObject> Manager();
    static engine::Ref<::GameManager> GameManager();

    static engine::Ref<CPanelManager> PanelManager();
    static engine::Ref<::ResourceManager> ResourceManager();
    static engine::Ref<CTimeManager> TimerManager();
    static engine::Ref<CMusicManage> MusicManager();
    static engine::Ref<CSceneManager> SceneManager();
    static engine::Ref<::NetworkManager> NetworkManager();
    static engine::Ref<CPerformanceManager> PerformanceManager();

    // All that belongs to the player's character, in a scene or not. Null without a scene manager.
    static engine::Ref<CMainPlayerInfo> User();
    // The player's character in the scene. Null while the scene does not show it.
    static engine::Ref<AgentPlayer> MainPlayer();

    // There before the shell.
    static engine::Ref<CAssetManager> AssetBundleManager();
    static void SetAssetBundleManager(const engine::Ref<CAssetManager>& manager);

    // The shell's object, with all that it carries.
    static void DestroyAllManager();

    // Only scripts use this.
    float m_itemCount = 0.1f;

 private:
    template <class T>
    static engine::Ref<T> Find(engine::Ref<T> Ioo::*cache);

    engine::Ref<engine::SceneObject> m_Manager;
    engine::Ref<::GameManager> m_GameManager;
    bool m_IsSetManager = false;
    engine::Ref<CPanelManager> m_PanelManager;
    engine::Ref<::ResourceManager> m_ResourceManager;
    engine::Ref<CTimeManager> m_TimerManager;
    engine::Ref<CMusicManage> m_MusicManager;
    engine::Ref<CSceneManager> m_SceneManager;
    engine::Ref<::NetworkManager> _networkManager;
    engine::Ref<CPerformanceManager> m_PerformanceManager;
    engine::Ref<CAssetManager> m_AssetBundleManager;
};
