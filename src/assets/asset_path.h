#pragma once

#include <memory>
#include <string>

struct BundleInfo;

// Where resources lie, and how the names of bundles follow from the paths of assets.
class AssetPath {
 public:
    AssetPath();
    static AssetPath& Instance();

    static constexpr const char* Platform = "Android";
    static constexpr const char* BuildRemoteUri = "http://192.168.1.100/BundleDownloadable";
    static constexpr const char* AssetBundlePath = "Bundles";
    static constexpr const char* AssetBundleWebPath = "WebBundles";
    static constexpr const char* BuildBundlePath = "BuildBundles";
    static constexpr const char* CompressionFormat = ".zip";
    static constexpr const char* CompressionFileName = "Bundles";
    static constexpr const char* ScenePath = "Assets/Scenes";
    static constexpr const char* ResourcesPath = "Assets/BundleDownloadable/AllPrefabs";
    static constexpr const char* ResourcesArtResourcePath = "Assets/ArtResourceData";
    static constexpr const char* ResourcesArtResourceActorPath = "/Actor";
    static constexpr const char* ResourcesArtResourceEffectPath = "/Effect";
    static constexpr const char* ResourcesArtResourceMapsPath = "/Maps";
    static constexpr const char* ResourcesArtResourceMapsPrefabPath = "/MapPrefabs";
    static constexpr const char* ResourcesBackupPath = "ResourcesBackup";
    static constexpr const char* ResourcesLoadingPromptPath = "Textures/LoadingPrompt/UI_Loading_";
    static constexpr const char* ExcelDataPath = "Configs/ExcelData/";
    static constexpr const char* SceneDataPath = "Configs/SceneData/";
    static constexpr const char* LuaScriptPath = "Scrivel/Lua/";

    // The folder of the downloads, where bundles lie under their names.
    static std::string PersistentDataPath();
    static std::string PersistentDataPathUri();
    // The folder of the bundles that the package brought.
    static std::string StreamingAssetsPath();
    static std::string StreamingAssetsPathUri();
    // The manifests: of the package, of the downloads, and of an update that is not complete yet.
    static std::string ManifestPathSAUri();
    static std::string ManifestPathLKG();
    static std::string ManifestPathDLC();
    // Archives of updates, on their way.
    static std::string DownAssetsPath();
    // The folder of the on-demand bundles, which lie there under their hashes.
    static std::string WebBundlePath();

    // The last part of the path without its suffix, in lower case.
    static std::string GetAssetName(const std::string& path);
    // The bundle that holds an asset. Empty for an empty path.
    static std::string GetAssetBundleName(const std::string& path);
    static std::string GetAssetBundleName(const std::shared_ptr<BundleInfo>& bundle);
    // The file of a bundle: the downloaded one, else that of the package, which may not be there.
    static std::string GetAssetBundlePath(const std::shared_ptr<BundleInfo>& bundle);
    static std::string GetAssetBundlePath(const std::string& path);
    // Names and paths of bundles that hold a whole top folder.
    static std::string GetAllAssetBundleName(const std::string& path);
    static std::string GetAllAssetBundlePath(const std::string& path);
    // The bundle of a scene.
    static std::string GetSceneName(const std::string& path);
    static std::string GetLocalFilePath(const std::string& fileName);
    // "Game.UI.Bag" or "Game.UI.Bag.lua" is the file lua/Game/UI/Bag.lua.
    static std::string GetLuaPath(const std::string& name);

    // The folders of the build tools.
    std::string DownloadableOutputPath;
    std::string BuildGamePackName = "GamePack";
    std::string BuildGamePackOutputPath;
    static std::string EditorBuildBundlePath();
    static std::string EditorBundleInputPath();
    static std::string EditorBundleArtResourceInputPath();
    static std::string EditorBundleArtResourceActorInputPath();
    static std::string EditorBundleArtResourceEffectInputPath();
    static std::string EditorBundleArtResourceMapsInputPath();
    static std::string EditorBundleArtResourceMapsPrefabInputPath();
    static std::string EditorBundleOutputPath();
    static std::string EditorDownloadableOutputPath();
    static std::string EditorDownloadableOutputBundlesPath();
    static std::string EditorDownloadableOutputGrowPath();
    static std::string EditorDownloadableOutputGrowBundlesPath();
    static std::string EditorWebDownloadOutputPath();
    static std::string EditorWebDownloadGrowOutputPath();
    static std::string EditorBuildGamePackOutputPath();
    static std::string EditorExcelDataInputPath();
    static std::string EditorSceneDataInputPath();
    static std::string EditorLuaScriptInputPath();
};
