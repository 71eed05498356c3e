#pragma once

#include <memory>
#include <string>

#include "engine/base/callback.h"
#include "engine/base/enum_names.h"
#include "engine/objects/scene_object.h"

class CAssetManager;
class CAssetManifest;
class ConfigFile;
class ServerConfig;

// Stands in the second scene and prepares the game shell's: shows the update screen, reads the package's configuration,
// chooses the manifest and asks the server for its configuration. Each step begins when the one before has answered;
// without a configuration or a manifest in the package it ends there. It lives until the login scene is shown.
class CBootstrap final : public engine::Component {
 public:
    // The platforms, by the numbers that the configuration server gives them.
    NAMED_ENUM(Platform, Ios = 1, Android = 2);

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

    void LoadUIRoot();
    void LoadDownloadUI();
    void LoadGameVersion();

    // The callbacks get null when there is no configuration to be had.
    using ConfigCallback = engine::Callback<const std::shared_ptr<ConfigFile>&>;
    void GetLocalConfig(const ConfigCallback& callback);
    using ServerCallback = engine::Callback<const std::shared_ptr<ServerConfig>&>;
    void GetServerConfig(const ServerCallback& callback);
    // The package's manifest, or that of the downloads when it is newer. Downloads that are not newer are deleted. The
    // callback does not come when the package has none.
    using ManifestCallback = engine::Callback<const std::shared_ptr<CAssetManifest>&>;
    void GetManifest(const ManifestCallback& callback);

    void InitConfig(const std::shared_ptr<ConfigFile>& config);
    void LoadGlobalScene();
    // The login scene is there.
    void OnStartup();

 private:
    using Object = engine::Ref<engine::SceneObject>;

    void AddToRoot(const Object& object);
    void OnLocalConfig(const std::shared_ptr<ConfigFile>& config);
    void OnServerConfig(const std::shared_ptr<ServerConfig>& config);
    static engine::Routine IPlayVideo(engine::Ref<CBootstrap> bootstrap);

    Object m_UIRoot2D, m_DownloadUI, m_GameVersion;
    engine::Ref<CAssetManager> m_AssetBundleMng;
    Platform m_Platform = Platform::Android;
};
