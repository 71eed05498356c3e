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
        .Static<&AssetPath::Platform>("Platform")
        .Static<&AssetPath::BuildRemoteUri>("BuildRemoteUri")
        .Static<&AssetPath::AssetBundlePath>("AssetBundlePath")
        .Static<&AssetPath::AssetBundleWebPath>("AssetBundleWebPath")
        .Static<&AssetPath::BuildBundlePath>("BuildBundlePath")
        .Static<&AssetPath::CompressionFormat>("CompressionFormat")
        .Static<&AssetPath::CompressionFileName>("CompressionFileName")
        .Static<&AssetPath::ScenePath>("ScenePath")
        .Static<&AssetPath::ResourcesPath>("ResourcesPath")
        .Static<&AssetPath::ResourcesArtResourcePath>("ResourcesArtResourcePath")
        .Static<&AssetPath::ResourcesArtResourceActorPath>("ResourcesArtResourceActorPath")
        .Static<&AssetPath::ResourcesArtResourceEffectPath>("ResourcesArtResourceEffectPath")
        .Static<&AssetPath::ResourcesArtResourceMapsPath>("ResourcesArtResourceMapsPath")
        .Static<&AssetPath::ResourcesArtResourceMapsPrefabPath>("ResourcesArtResourceMapsPrefabPath")
        .Static<&AssetPath::ResourcesBackupPath>("ResourcesBackupPath")
        .Static<&AssetPath::ResourcesLoadingPromptPath>("ResourcesLoadingPromptPath")
        .Static<&AssetPath::ExcelDataPath>("ExcelDataPath")
        .Static<&AssetPath::SceneDataPath>("SceneDataPath")
        .Static<&AssetPath::LuaScriptPath>("LuaScriptPath")
        .OfTheRun<&AssetPath::DownloadableOutputPath>("DownloadableOutputPath")
        .OfTheRun<&AssetPath::BuildGamePackName>("BuildGamePackName")
        .OfTheRun<&AssetPath::BuildGamePackOutputPath>("BuildGamePackOutputPath")
        .Property<&AssetPath::PersistentDataPath>("PersistentDataPath")
        .Property<&AssetPath::PersistentDataPathUri>("PersistentDataPathUri")
        .Property<&AssetPath::StreamingAssetsPath>("StreamingAssetsPath")
        .Property<&AssetPath::StreamingAssetsPathUri>("StreamingAssetsPathUri")
        .Property<&AssetPath::ManifestPathSAUri>("ManifestPathSAUri")
        .Property<&AssetPath::ManifestPathLKG>("ManifestPathLKG")
        .Property<&AssetPath::ManifestPathDLC>("ManifestPathDLC")
        .Property<&AssetPath::DownAssetsPath>("DownAssetsPath")
        .Property<&AssetPath::WebBundlePath>("WebBundlePath")
        .Property<&AssetPath::EditorBuildBundlePath>("EditorBuildBundlePath")
        .Property<&AssetPath::EditorBundleInputPath>("EditorBundleInputPath")
        .Property<&AssetPath::EditorBundleArtResourceInputPath>("EditorBundleArtResourceInputPath")
        .Property<&AssetPath::EditorBundleArtResourceActorInputPath>("EditorBundleArtResourceActorInputPath")
        .Property<&AssetPath::EditorBundleArtResourceEffectInputPath>("EditorBundleArtResourceEffectInputPath")
        .Property<&AssetPath::EditorBundleArtResourceMapsInputPath>("EditorBundleArtResourceMapsInputPath")
        .Property<&AssetPath::EditorBundleArtResourceMapsPrefabInputPath>("EditorBundleArtResourceMapsPrefabInputPath")
        .Property<&AssetPath::EditorBundleOutputPath>("EditorBundleOutputPath")
        .Property<&AssetPath::EditorDownloadableOutputPath>("EditorDownloadableOutputPath")
        .Property<&AssetPath::EditorDownloadableOutputBundlesPath>("EditorDownloadableOutputBundlesPath")
        .Property<&AssetPath::EditorDownloadableOutputGrowPath>("EditorDownloadableOutputGrowPath")
        .Property<&AssetPath::EditorDownloadableOutputGrowBundlesPath>("EditorDownloadableOutputGrowBundlesPath")
        .Property<&AssetPath::EditorWebDownloadOutputPath>("EditorWebDownloadOutputPath")
        .Property<&AssetPath::EditorWebDownloadGrowOutputPath>("EditorWebDownloadGrowOutputPath")
        .Property<&AssetPath::EditorBuildGamePackOutputPath>("EditorBuildGamePackOutputPath")
        .Property<&AssetPath::EditorExcelDataInputPath>("EditorExcelDataInputPath")
        .Property<&AssetPath::EditorSceneDataInputPath>("EditorSceneDataInputPath")
        .Property<&AssetPath::EditorLuaScriptInputPath>("EditorLuaScriptInputPath")
        .Method<&AssetPath::GetAssetName>("GetAssetName")
        .Method<[](Text path) {
            return path.empty() ? std::nullopt : std::optional(AssetPath::GetAssetBundleName(path));
        }>("GetAssetBundleName")
        .Method<Takes<Bundle>(&AssetPath::GetAssetBundleName)>("GetAssetBundleName")
        .Method<Takes<Text>(&AssetPath::GetAssetBundlePath)>("GetAssetBundlePath")
        .Method<Takes<Bundle>(&AssetPath::GetAssetBundlePath)>("GetAssetBundlePath")
        .Method<&AssetPath::GetAllAssetBundlePath>("GetAllAssetBundlePath")
        .Method<&AssetPath::GetAllAssetBundleName>("GetAllAssetBundleName")
        .Method<&AssetPath::GetSceneName>("GetSceneName")
        .Method<&AssetPath::GetLocalFilePath>("GetLocalFilePath")
        .Method<&AssetPath::GetLuaPath>("GetLuaPath");
}

static void ExposeManifest() {
    Describe<BundleInfo>("BundleInfo")
        .Hidden()
        .Field<&BundleInfo::Name>("Name")
        .Field<&BundleInfo::Hash>("Hash")
        .Field<&BundleInfo::Length>("Length")
        .Field<&BundleInfo::Priority>("Priority")
        .Field<&BundleInfo::DownloadMode>("DownloadMode")
        .Field<&BundleInfo::Type>("Type")
        .Field<&BundleInfo::BuildType>("BuildType")
        .Field<&BundleInfo::Dependencies>("Dependencies")
        .Field<&BundleInfo::AllDependencies>("AllDependencies")
        .Field<&BundleInfo::LoadAssetBundleSuccess>("LoadAssetBundleSuccess")
        .Field<&BundleInfo::DependentNum>("DependentNum");
    Describe<CAssetManifest>("CAssetManifest")
        .Hidden()
        .ReadOnly<&CAssetManifest::BuildTime>("BuildTime")
        .ReadOnly<&CAssetManifest::BuildVersion>("BuildVersion")
        .Static<&CAssetManifest::ManifestFormat>("ManifestFormat")
        .Transient<&CAssetManifest::AllAssetBundles>("AllAssetBundles")
        .Transient<&CAssetManifest::AssetIndex>("AssetIndex")
        .Transient<&CAssetManifest::AllFiles>("AllFiles")
        .Method<&CAssetManifest::ParseOrNull>("ParseOrNull")
        .Method<&CAssetManifest::SaveToFile>("SaveToFile")
        .Method<&CAssetManifest::RefreshFileLists>("RefreshFileLists")
        .Method<&CAssetManifest::Int64OrDefault>("Int64OrDefault")
        .Method<&CAssetManifest::IsCounterpart>("IsCounterpart")
        .Method<&CAssetManifest::MergePair>("MergePair")
        .Method<&CAssetManifest::Merge>("Merge")
        .Method<&CAssetManifest::MergeDifference>("MergeDifference")
        .Method<&CAssetManifest::Difference>("Difference");
}

static void ExposeManagers() {
    using Param = const std::shared_ptr<CHandleParam>&;
    using Object = const engine::Ref<engine::Object>&;
    Describe<CAssetManager>("CAssetManager")
        .Hidden()
        .Base<engine::Component>()
        .Transient<&CAssetManager::LKGManifest>("LKGManifest")
        .ReadOnly<&CAssetManager::VersionPath>("VersionPath")
        .ReadOnly<&CAssetManager::WebBundleManager>("WebBundleManager")
        .Method<&CAssetManager::LoadBundle>("LoadBundle")
        .Method<&CAssetManager::LoadSceneFromFile>("LoadSceneFromFile")
        .Method<&CAssetManager::UnloadUnusedAssets>("UnloadUnusedAssets")
        .Method<&CAssetManager::InstantiateFromLoad>("InstantiateFromLoad")
        .Method<&CAssetManager::LoadAsync>("LoadAsync")
        .Method<&CAssetManager::LoadScene>("LoadScene")
        .Method<&CAssetManager::UnLoadLastScene>("UnLoadLastScene")
        .Method<&CAssetManager::DownloadWebBundle>("DownloadWebBundle")
        .Method<Takes<Text, Object>(&CAssetManager::UnloadAsset)>("UnloadAsset")
        .Method<Takes<Text, Text>(&CAssetManager::UnloadAsset)>("UnloadAsset")
        .Method<&CAssetManager::UnloadBundles>("UnloadBundles")
        .Method<&CAssetManager::PrintLog>("PrintLog");
    Describe<CHandleParam>("CHandleParam")
        .Hidden()
        .Field<&CHandleParam::AssetName>("AssetName")
        .Field<&CHandleParam::SystemObj>("SystemObj")
        .Field<&CHandleParam::CallBackH>("CallBackH")
        .Field<&CHandleParam::position>("position")
        .Field<&CHandleParam::rotation>("rotation")
        .Field<&CHandleParam::EngineObject>("EngineObject")
        .Field<&CHandleParam::resourcesType>("resourcesType")
        .Field<&CHandleParam::PlayerWingID>("PlayerWingID");
    // The types say nothing: every load asks for any object.
    Describe<ResourceManager>("ResourceManager")
        .Base<engine::Component>()
        .Transient<&ResourceManager::AssetBundleMng>("AssetBundleMng")
        .Method<&ResourceManager::LoadAssetBullet>("LoadAssetBullet")
        .Method<&ResourceManager::OnLoadAsset>("OnLoadAsset")
        .Method<[](ResourceManager& self, Text path, Type, const LoadResObjHandle& loaded, Param param) {
            self.LoadResource(path, loaded, param);
        }>("LoadResource")
        .Method<[](ResourceManager& self, Text path, Type, Text function) { self.LoadAssetByLua(path, function); }>(
            "LoadAssetByLua")
        .Method<&ResourceManager::UnLoadAssetByLua>("UnLoadAssetByLua")
        .Method<&ResourceManager::LoadFileStream>("LoadFileStream")
        .Method<&ResourceManager::LoadFileAllText>("LoadFileAllText")
        .Method<&ResourceManager::ClearData>("ClearData");
}

void ExposeAssets() {
    ExposePaths();
    ExposeManifest();
    ExposeManagers();
}
