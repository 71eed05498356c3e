#include "exposed.h"
#include "assets/asset_manager.h"
#include "assets/asset_path.h"
#include "assets/resource_manager.h"
#include "engine/members/describe.h"
#include "update/on_demand/web_bundle_manager.h"

using engine::Describe;
using engine::Takes;
using Text = const std::string&;
using Bundle = const std::shared_ptr<BundleInfo>&;
using Type = const engine::ClassInfo*;

static void ExposePaths() {
    Describe<AssetPath>("AssetPath")
        .Static<&AssetPath::Platform, &AssetPath::BuildRemoteUri, &AssetPath::AssetBundlePath,
                &AssetPath::AssetBundleWebPath, &AssetPath::BuildBundlePath, &AssetPath::CompressionFormat,
                &AssetPath::CompressionFileName, &AssetPath::ScenePath, &AssetPath::ResourcesPath,
                &AssetPath::ResourcesArtResourcePath, &AssetPath::ResourcesArtResourceActorPath,
                &AssetPath::ResourcesArtResourceEffectPath, &AssetPath::ResourcesArtResourceMapsPath,
                &AssetPath::ResourcesArtResourceMapsPrefabPath, &AssetPath::ResourcesBackupPath,
                &AssetPath::ResourcesLoadingPromptPath, &AssetPath::ExcelDataPath, &AssetPath::SceneDataPath,
                &AssetPath::LuaScriptPath>()
        .OfTheRun<&AssetPath::DownloadableOutputPath, &AssetPath::BuildGamePackName,
                  &AssetPath::BuildGamePackOutputPath>()
        .Properties<&AssetPath::PersistentDataPath, &AssetPath::PersistentDataPathUri, &AssetPath::StreamingAssetsPath,
                    &AssetPath::StreamingAssetsPathUri, &AssetPath::ManifestPathSAUri, &AssetPath::ManifestPathLKG,
                    &AssetPath::ManifestPathDLC, &AssetPath::DownAssetsPath, &AssetPath::WebBundlePath,
                    &AssetPath::EditorBuildBundlePath, &AssetPath::EditorBundleInputPath,
                    &AssetPath::EditorBundleArtResourceInputPath, &AssetPath::EditorBundleArtResourceActorInputPath,
                    &AssetPath::EditorBundleArtResourceEffectInputPath,
                    &AssetPath::EditorBundleArtResourceMapsInputPath,
                    &AssetPath::EditorBundleArtResourceMapsPrefabInputPath, &AssetPath::EditorBundleOutputPath,
                    &AssetPath::EditorDownloadableOutputPath, &AssetPath::EditorDownloadableOutputBundlesPath,
                    &AssetPath::EditorDownloadableOutputGrowPath, &AssetPath::EditorDownloadableOutputGrowBundlesPath,
                    &AssetPath::EditorWebDownloadOutputPath, &AssetPath::EditorWebDownloadGrowOutputPath,
                    &AssetPath::EditorBuildGamePackOutputPath, &AssetPath::EditorExcelDataInputPath,
                    &AssetPath::EditorSceneDataInputPath, &AssetPath::EditorLuaScriptInputPath>()
        .Method<&AssetPath::GetAssetName>()
        .Method<[](Text path) {
            return path.empty() ? std::nullopt : std::optional(AssetPath::GetAssetBundleName(path));
        }>("GetAssetBundleName")
        .Methods<Takes<Bundle>(&AssetPath::GetAssetBundleName), Takes<Text>(&AssetPath::GetAssetBundlePath),
                 Takes<Bundle>(&AssetPath::GetAssetBundlePath), &AssetPath::GetAllAssetBundlePath,
                 &AssetPath::GetAllAssetBundleName, &AssetPath::GetSceneName, &AssetPath::GetLocalFilePath,
                 &AssetPath::GetLuaPath>();
}

static void ExposeManifest() {
    Describe<BundleInfo>("BundleInfo")
        .Hidden()
        .Fields<&BundleInfo::Name, &BundleInfo::Hash, &BundleInfo::Length, &BundleInfo::Priority,
                &BundleInfo::DownloadMode, &BundleInfo::Type, &BundleInfo::BuildType, &BundleInfo::Dependencies,
                &BundleInfo::AllDependencies, &BundleInfo::LoadAssetBundleSuccess, &BundleInfo::DependentNum>();
    Describe<CAssetManifest>("CAssetManifest")
        .Hidden()
        .ReadOnly<&CAssetManifest::BuildTime, &CAssetManifest::BuildVersion>()
        .Static<&CAssetManifest::ManifestFormat>()
        .Transient<&CAssetManifest::AllAssetBundles, &CAssetManifest::AssetIndex, &CAssetManifest::AllFiles>()
        .Methods<&CAssetManifest::ParseOrNull, &CAssetManifest::SaveToFile, &CAssetManifest::RefreshFileLists,
                 &CAssetManifest::Int64OrDefault, &CAssetManifest::IsCounterpart, &CAssetManifest::MergePair,
                 &CAssetManifest::Merge, &CAssetManifest::MergeDifference, &CAssetManifest::Difference>();
}

static void ExposeManagers() {
    using Param = const std::shared_ptr<CHandleParam>&;
    using Object = const engine::Ref<engine::Object>&;
    Describe<CAssetManager>("CAssetManager")
        .Hidden()
        .Base<engine::Component>()
        .Transient<&CAssetManager::LKGManifest>()
        .ReadOnly<&CAssetManager::VersionPath, &CAssetManager::WebBundleManager>()
        .Methods<&CAssetManager::LoadBundle, &CAssetManager::LoadSceneFromFile, &CAssetManager::UnloadUnusedAssets,
                 &CAssetManager::InstantiateFromLoad, &CAssetManager::LoadAsync, &CAssetManager::LoadScene,
                 &CAssetManager::UnLoadLastScene, &CAssetManager::DownloadWebBundle,
                 Takes<Text, Object>(&CAssetManager::UnloadAsset), Takes<Text, Text>(&CAssetManager::UnloadAsset),
                 &CAssetManager::UnloadBundles, &CAssetManager::PrintLog>();
    Describe<CHandleParam>("CHandleParam")
        .Hidden()
        .Fields<&CHandleParam::AssetName, &CHandleParam::SystemObj, &CHandleParam::CallBackH, &CHandleParam::position,
                &CHandleParam::rotation, &CHandleParam::EngineObject, &CHandleParam::resourcesType,
                &CHandleParam::PlayerWingID>();
    // The types say nothing: every load asks for any object.
    Describe<ResourceManager>("ResourceManager")
        .Base<engine::Component>()
        .Transient<&ResourceManager::AssetBundleMng>()
        .Methods<&ResourceManager::LoadAssetBullet, &ResourceManager::OnLoadAsset, &ResourceManager::UnLoadAssetByLua,
                 &ResourceManager::LoadFileStream, &ResourceManager::LoadFileAllText, &ResourceManager::ClearData>()
        .Method<[](ResourceManager& self, Text path, Type, const LoadResObjHandle& loaded, Param param) {
            self.LoadResource(path, loaded, param);
        }>("LoadResource")
        .Method<[](ResourceManager& self, Text path, Type, Text function) { self.LoadAssetByLua(path, function); }>(
            "LoadAssetByLua");
}

void ExposeAssets() {
    ExposePaths();
    ExposeManifest();
    ExposeManagers();
}
