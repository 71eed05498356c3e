#pragma once

#include <memory>
#include <string>
#include <unordered_set>
#include <vector>

#include "assets/asset_manifest.h"
#include "assets/game_zone_info.h"
#include "engine/assets/bundle.h"
#include "engine/base/round.h"
#include "engine/members/type_of.h"
#include "engine/objects/component.h"
#include "engine/scenes/scene_loader.h"

class CWebBundleManager;

// Loads assets and scenes out of the resource bundles. A bundle stays open until all its users have given it back:
// those that loaded from it, and the bundles that depend on it. Assets that no bundle holds come out of the content
// that the application was built with.
//
// The manager also has the resources updated, as soon as the zone list names the patch server.
class CAssetManager final : public engine::Component {
 public:
    template <class T>
    using Answer = engine::Callback<const engine::Ref<T>&>;

    // One loaded bundle.
    struct CLoadBundleInfo {
        std::string AssetBundleName;
        engine::Ref<engine::Bundle> AssetBundle;
        // How many uses have not been given back, and how many of them were taken in its own name. The others belong to
        // bundles that depend on it.
        int DependentNum = 1;
        int OwnNum = 0;
        // The users after the first, for the log.
        std::string DependentResouceName{};
        engine::OrderedMap<std::string, bool> DicDependentResouceName{};

        void AddUser(const std::string& name);
        // False when there is no such use to be given back.
        bool RemoveUser(const std::string& name);
        void Log() const;
    };

    // The manifest in use.
    std::shared_ptr<CAssetManifest> LKGManifest;
    // The address of the patch server.
    std::string VersionPath;
    engine::Ref<CWebBundleManager> WebBundleManager;

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

    // Has the resources updated for the chosen zone, and raises "AssetDownloadEvent.DownloadSucceed" at the end.
    void OnConnectZLS(const std::string& versionPath, const GameZoneInfo& gameZoneInfo);
    // The callback gets true once the update has ended and its manifest is in use. It does not come without a manifest
    // to begin with, nor when the player had a say in the update.
    void LoadLatestContent(const engine::Callback<bool>& callback);
    // Runs the update alone.
    void TryLoadingUsingManifest(const std::shared_ptr<CAssetManifest>& manifest,
                                 const engine::Callback<bool>& callback);
    // The end of an update in which the player had a say.
    void OnDownloadFinish(bool finish);
    // Uses the newest manifest that the updates have left.
    void SaveManifest();
    // Null when it can't be had.
    using ManifestCallback = engine::Callback<const std::shared_ptr<CAssetManifest>&>;
    static void DownloadManifest(const std::string& manifestURI, const ManifestCallback& callback);

    // The asset of the path, whose part from the first dot on does not count. Null, and an error in the log, when there
    // is no such asset. The first load from a bundle takes a use of it, further ones take none until it is given back.
    template <class T>
    engine::Ref<T> Load(const std::string& path) {
        return static_cast<T*>(LoadAssetFromFile(path, engine::AssetType::Of<T>()).get());
    }
    // A copy of a template, named as the template is.
    engine::Ref<engine::SceneObject> InstantiateFromLoad(const std::string& path);

    // The answer is null when the bundle lacks the asset. It never comes when the bundle can't be had, so nothing may
    // wait for it.
    void LoadAsync(const std::string& path, Answer<engine::Object> callback) {
        LoadBundleAsync<engine::Object>(path, std::move(callback));
    }
    template <class T>
    void LoadBundleAsync(const std::string& path, Answer<T> callback) {
        StartLoading(path, Wanted::Of<T>(), Untyped(std::move(callback)));
    }
    // Loads an asset from the bundle of this name.
    template <class T>
    engine::Routine LoadAssetFromFileAsync(const std::string& bundleName, const std::string& assetPath,
                                           Answer<T> callback) {
        return StartRoutine(LoadMainBundle(bundleName, assetPath, Wanted::Of<T>(), Untyped(std::move(callback))));
    }
    template <class T>
    engine::Routine LoadAssetBundleResource(const engine::Ref<engine::Bundle>& bundle, const std::string& assetPath,
                                            Answer<T> callback) {
        return StartRoutine(LoadFromBundle(bundle, assetPath, Wanted::Of<T>(), Untyped(std::move(callback))));
    }

    // A use of the bundle for its parent, with uses of all that it depends on for the bundle. Null when it can't be
    // opened.
    engine::Ref<engine::Bundle> LoadBundle(const std::string& bundleName, const std::string& parentBundleName);
    // Opens a bundle over several frames. The names of the bundle and of all that it depends on are added to the list
    // before the call returns.
    using Names = std::shared_ptr<std::vector<std::string>>;
    engine::Routine LoadBundleAsync(const std::string& bundleName, const std::string& parentBundleName,
                                    const Names& allDependencies) {
        return StartRoutine(LoadDependency(bundleName, parentBundleName, allDependencies));
    }
    // Finds out whether all that the bundle depends on is loaded.
    bool IsLoadSuccess(BundleInfo& bundle) const;

    // Opens the bundle of a scene.
    engine::Ref<engine::Bundle> LoadSceneFromFile(const std::string& sceneName);
    void LoadScene(const std::string& sceneName);
    // Ends once the scene is there, and also when its bundle was to be downloaded and was not. A single one that is
    // still being downloaded gives way to the next, as one that is being read does.
    engine::Routine LoadSceneAsync(const std::string& sceneName, engine::SceneMode mode) {
        return StartRoutine(ChangeScene(sceneName, mode));
    }
    // Ends the wait for a scene that is being downloaded.
    void ForgetAwaitedScene() { m_AwaitedScene.End(); }
    // Gives back the bundle of the scene before this one.
    void UnLoadLastScene();
    // Asks the player first.
    void DownloadWebBundle(const std::shared_ptr<BundleInfo>& bundle, const engine::Callback<bool>& callback);

    // Gives back one use of the bundle that holds the asset. The last one closes it and destroys all that was loaded
    // from it.
    void UnloadAsset(const std::string& path, const std::string& parentName);
    // Destroys the asset and gives its bundle back.
    void UnloadAsset(const std::string& path, const engine::Ref<engine::Object>& asset);
    void UnloadBundles(const std::string& path, bool unloadAllLoadedObjects, const std::string& parentName);
    void UnloadUnusedAssets();

    void PrintLog() const;

    // Makes the manifest's bundles the ones to load from. Those that are loaded stay so unless their content changes.
    void SaveAssetData(const std::shared_ptr<CAssetManifest>& manifest, const engine::Callback<bool>& callback);

 private:
    struct Wanted {
        engine::AssetType Type;
        std::string Title;

        template <class T>
        static Wanted Of() {
            return {engine::AssetType::Of<T>(), engine::ClassOf<T>().Title()};
        }
    };
    template <class T>
    static Answer<engine::Object> Untyped(Answer<T> callback) {
        return [callback](const engine::Ref<engine::Object>& asset) { callback(static_cast<T*>(asset.get())); };
    }

    engine::Ref<engine::Object> LoadAssetFromFile(std::string path, const engine::AssetType& type);
    engine::Ref<engine::Object> LoadFromBundles(const std::string& path, const engine::AssetType& type);
    void StartLoading(const std::string& path, const Wanted& wanted, const Answer<engine::Object>& callback);

    engine::Routine LoadMainBundle(std::string bundleName, std::string assetPath, Wanted wanted,
                                   Answer<engine::Object> callback);
    engine::Routine AwaitMainBundle(std::string bundleName, std::string assetPath, Wanted wanted,
                                    Answer<engine::Object> callback);
    engine::Routine LoadFromBundle(engine::Ref<engine::Bundle> bundle, std::string assetPath, Wanted wanted,
                                   Answer<engine::Object> callback);
    engine::Routine LoadFromUsedBundle(engine::Ref<engine::Bundle> bundle, std::string bundleName,
                                       std::string assetPath, Wanted wanted, Answer<engine::Object> callback);
    engine::Routine LoadDependency(std::string bundleName, std::string parentBundleName, Names allDependencies);
    engine::Routine ChangeScene(std::string sceneName, engine::SceneMode mode);

    engine::Routine DownloadLatestContent();

    std::shared_ptr<BundleInfo> FindBundle(const std::string& bundleName) const;
    CLoadBundleInfo* FindOpen(const std::string& bundleName);
    engine::Ref<engine::Bundle> UseByName(const std::string& bundleName);
    bool IsOnItsWay(const std::string& bundleName) const;
    bool IsAnyOnItsWay(const std::vector<std::string>& names) const;
    void ListDependenciesOnTheirWay(const std::string& bundleName, std::vector<std::string>& names);
    void EndLoading(const std::string& bundleName, const engine::Ref<engine::Bundle>& bundle, int ownUses);
    bool GiveBackUse(const std::string& bundleName, const std::string& user);
    void CloseBundle(const std::string& bundleName, bool withAssets);
    void DropUse(const std::string& bundleName, const std::string& user);
    void ReplaceBundleTable(const std::shared_ptr<CAssetManifest::Bundles>& table);

    // All bundles that can be loaded: the manifest's own table.
    std::shared_ptr<CAssetManifest::Bundles> m_AllLoadBundles = std::make_shared<CAssetManifest::Bundles>();
    // All bundles that are open.
    engine::OrderedMap<std::string, CLoadBundleInfo> m_PreloadBundles;
    // The bundles that are being loaded over several frames.
    std::unordered_set<std::string> m_DicAllLoadingBundle;
    // Names that were loaded from while no bundle had them. They stay with the built-in content until they are given
    // back.
    std::unordered_set<std::string> m_BuiltInNames;
    // The longest wait for a bundle, in frames.
    int m_iWaitFrame = 500;
    // The bundle of the scene before the last change.
    std::string m_strLastSceneName;
    // The single scene that was asked for last.
    std::string m_strNextSceneName;
    engine::Round m_AwaitedScene{this};

    GameZoneInfo m_CurGameZoneInfo;
    // So many pieces of a patch are downloaded side by side.
    int m_ThreadCount = 4;
    bool m_DownloadFinish = false;
};
