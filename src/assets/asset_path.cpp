#include "assets/asset_path.h"

#include <algorithm>
#include <filesystem>

#include "assets/asset_manifest.h"
#include "core/constants.h"
#include "engine/assets/asset_files.h"
#include "engine/base/text.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/network/address.h"

namespace {

const engine::DataRoots& Roots() {
    return engine::Single<engine::DataRoots>();
}

// The parts as they are, with a slash between each two.
template <class... Parts>
std::string Path(const Parts&... parts) {
    std::string path;
    ((path += fmt::format("{}/", parts)), ...);
    path.pop_back();
    return path;
}

std::string FileOf(const std::string& name, const std::string& downloaded) {
    if (engine::File::Exists(downloaded)) return downloaded;
    return Path(Roots().Package + "!assets", AssetPath::Platform, name);
}

}  // namespace

AssetPath& AssetPath::Instance() {
    return engine::Single<AssetPath>();
}

AssetPath::AssetPath() {
    DownloadableOutputPath = Path(Roots().Package, "../../BundleDownloadable");
    BuildGamePackOutputPath =
        std::filesystem::absolute(Path(Roots().Package, "../BuildGamePack")).lexically_normal().string();
}

std::string AssetPath::PersistentDataPath() {
    return Path(Roots().Writable, Platform);
}

std::string AssetPath::PersistentDataPathUri() {
    return engine::FileAddress(PersistentDataPath());
}

std::string AssetPath::StreamingAssetsPath() {
    return Path(Roots().Shipped, Platform);
}

std::string AssetPath::StreamingAssetsPathUri() {
    return engine::FileAddress(StreamingAssetsPath());
}

std::string AssetPath::ManifestPathSAUri() {
    return Path(StreamingAssetsPathUri(), "manifest");
}

std::string AssetPath::ManifestPathLKG() {
    return Path(PersistentDataPath(), "manifest");
}

std::string AssetPath::ManifestPathDLC() {
    return Path(PersistentDataPath(), "newmanifest");
}

std::string AssetPath::DownAssetsPath() {
    return Path(PersistentDataPath(), AssetBundlePath);
}

std::string AssetPath::WebBundlePath() {
    return Path(PersistentDataPath(), AssetBundleWebPath);
}

std::string AssetPath::GetAssetName(const std::string& path) {
    return engine::LowerCase(engine::FileNameOf(path));
}

std::string AssetPath::GetAssetBundleName(const std::string& path) {
    std::string plain = path.substr(0, path.find('.'));
    std::erase(plain, ' ');
    std::filesystem::path whole = plain;
    std::string file = whole.filename().string(), folder = whole.parent_path().string();
    // A file in no folder keeps its capitals.
    if (folder.empty()) return file;
    for (char& c : folder) c = c == '/' || c == '\\' ? '_' : c;
    return engine::LowerCase(folder + "_" + file);
}

std::string AssetPath::GetAssetBundleName(const std::shared_ptr<BundleInfo>& bundle) {
    return bundle ? bundle->Name : "";
}

std::string AssetPath::GetAssetBundlePath(const std::shared_ptr<BundleInfo>& bundle) {
    bool isWeb = bundle && bundle->DownloadMode == BundleDownloadMode::Web;
    std::string name = GetAssetBundleName(bundle);
    return FileOf(name, isWeb ? Path(WebBundlePath(), bundle->Hash) : GetLocalFilePath(name));
}

std::string AssetPath::GetAssetBundlePath(const std::string& path) {
    std::string name = GetAssetBundleName(path);
    return FileOf(name, GetLocalFilePath(name));
}

std::string AssetPath::GetAllAssetBundleName(const std::string& path) {
    std::vector<std::string> parts = engine::Split(path, '/', engine::EmptyParts::Drop);
    return engine::LowerCase(parts.empty() ? path : parts[0]);
}

std::string AssetPath::GetAllAssetBundlePath(const std::string& path) {
    std::string name = GetAllAssetBundleName(path);
    return FileOf(name, GetLocalFilePath(name));
}

std::string AssetPath::GetSceneName(const std::string& path) {
    return "scene_" + GetAssetName(path);
}

std::string AssetPath::GetLocalFilePath(const std::string& fileName) {
    return Path(PersistentDataPath(), fileName);
}

std::string AssetPath::GetLuaPath(const std::string& name) {
    std::string path = name;
    if (engine::LowerCase(path).ends_with(".lua")) path.resize(path.rfind('.'));
    std::replace(path.begin(), path.end(), '.', '/');
    return Roots().Package + "/lua/" + path + ".lua";
}

std::string AssetPath::EditorBuildBundlePath() {
    return Path(Roots().Package, "../..", BuildBundlePath, Platform);
}

std::string AssetPath::EditorBundleInputPath() {
    return Path(Roots().Package, "..", ResourcesPath);
}

std::string AssetPath::EditorBundleArtResourceInputPath() {
    return Path(Roots().Package, "..", ResourcesArtResourcePath);
}

std::string AssetPath::EditorBundleArtResourceActorInputPath() {
    return Path(EditorBundleArtResourceInputPath(), ResourcesArtResourceActorPath, "");
}

std::string AssetPath::EditorBundleArtResourceEffectInputPath() {
    return Path(EditorBundleArtResourceInputPath(), ResourcesArtResourceEffectPath, "");
}

std::string AssetPath::EditorBundleArtResourceMapsInputPath() {
    return Path(EditorBundleArtResourceInputPath(), ResourcesArtResourceMapsPath, "");
}

std::string AssetPath::EditorBundleArtResourceMapsPrefabInputPath() {
    return Path(EditorBundleInputPath(), ResourcesArtResourceMapsPrefabPath, "");
}

std::string AssetPath::EditorBundleOutputPath() {
    return Path(Roots().Shipped, Platform);
}

std::string AssetPath::EditorDownloadableOutputPath() {
    return Path(Instance().DownloadableOutputPath, Platform, Constants::Instance().BuildVersion);
}

std::string AssetPath::EditorDownloadableOutputBundlesPath() {
    return Path(EditorDownloadableOutputPath(), AssetBundlePath);
}

std::string AssetPath::EditorDownloadableOutputGrowPath() {
    return Path(Instance().DownloadableOutputPath, Platform, Constants::Instance().GrowBuildVersion);
}

std::string AssetPath::EditorDownloadableOutputGrowBundlesPath() {
    return Path(EditorDownloadableOutputGrowPath(), AssetBundlePath);
}

std::string AssetPath::EditorWebDownloadOutputPath() {
    return Path(EditorDownloadableOutputPath(), AssetBundleWebPath);
}

std::string AssetPath::EditorWebDownloadGrowOutputPath() {
    return Path(EditorDownloadableOutputGrowPath(), AssetBundleWebPath);
}

std::string AssetPath::EditorBuildGamePackOutputPath() {
    return Instance().BuildGamePackOutputPath;
}

std::string AssetPath::EditorExcelDataInputPath() {
    return Path(EditorBundleInputPath(), ExcelDataPath);
}

std::string AssetPath::EditorSceneDataInputPath() {
    return Path(EditorBundleInputPath(), SceneDataPath);
}

std::string AssetPath::EditorLuaScriptInputPath() {
    return Path(EditorBundleInputPath(), LuaScriptPath);
}
