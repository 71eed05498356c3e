#include "assets/asset_manager.h"

#include <set>

#include "assets/asset_path.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "engine/assets/asset_store.h"
#include "engine/assets/instantiate.h"
#include "engine/base/text.h"
#include "update/on_demand/web_bundle_manager.h"

using engine::EndOfFrame;
using engine::Ref;
using engine::Routine;

void CAssetManager::CLoadBundleInfo::AddUser(const std::string& name) {
    ++DependentNum;
    // It only serves the log, and a bundle that stays gets new users with every scene.
    constexpr size_t LongestHistory = 256;
    if (DependentResouceName.size() < LongestHistory) DependentResouceName += name + "|";
    DicDependentResouceName.Set(name, true);
}

void CAssetManager::CLoadBundleInfo::Log() const {
    std::string users;
    for (const auto& [name, isSet] : DicDependentResouceName) users += name + "|";
    Logger::LogError(
        fmt::format("CLoadBundleInfo::AssetBundleName:::{}:::m_iDependentNum::{}:::DependentResouceName::"
                    "{}::DicDependentResouceName:::{}::strDependentResouceName:::{}",
                    AssetBundleName, DependentNum, DependentResouceName, DicDependentResouceName.Count(), users));
}

void CAssetManager::Awake() {
    Host().Survive();
    EventDispatcher::AddEventListener<std::string, GameZoneInfo>(Events::NetWorkEvent::ConnectZLS,
                                                                 {this, &CAssetManager::OnConnectZLS});
    EventDispatcher::AddEventListener<bool>(Events::DownloadEvent::DownloadFinish,
                                            {this, &CAssetManager::OnDownloadFinish});
}

void CAssetManager::Start() {
    WebBundleManager = Host().Add<CWebBundleManager>();
}

void CAssetManager::OnDestroy() {
    EventDispatcher::RemoveEventListener<std::string, GameZoneInfo>(Events::NetWorkEvent::ConnectZLS,
                                                                    {this, &CAssetManager::OnConnectZLS});
    EventDispatcher::RemoveEventListener<bool>(Events::DownloadEvent::DownloadFinish,
                                               {this, &CAssetManager::OnDownloadFinish});
    UnloadUnusedAssets();
}

std::shared_ptr<BundleInfo> CAssetManager::FindBundle(const std::string& bundleName) const {
    const auto* found = m_AllLoadBundles->TryGet(bundleName);
    return found ? *found : nullptr;
}

static std::vector<std::string> DependenciesOf(const std::shared_ptr<BundleInfo>& entry) {
    return entry && entry->Dependencies ? *entry->Dependencies : std::vector<std::string>();
}

// "AllPrefabs/UI/Bag.prefab" is asked for as "AllPrefabs/UI/Bag".
static std::string WithoutSuffix(const std::string& path) {
    size_t dot = path.find('.');
    return dot == path.npos ? path : engine::Trim(path.substr(0, dot));
}

static void ReportMissing(const std::string& path) {
    Logger::LogError("Load " + path + " Is Error!!!!!!");
}

Ref<engine::Object> CAssetManager::LoadAssetFromFile(std::string path, const engine::AssetType& type) {
    path = WithoutSuffix(path);
    Ref<engine::Object> asset;
    if (Constants::Instance().IsUpdateAsset) asset = LoadFromBundles(path, type);
    if (!asset) asset = engine::Single<engine::AssetStore>().BuiltIn().LoadPath(path, type);
    if (!asset) ReportMissing(path);
    return asset;
}

Ref<engine::Object> CAssetManager::LoadFromBundles(const std::string& path, const engine::AssetType& type) {
    std::string name = AssetPath::GetAssetBundleName(path);
    if (m_DicAllLoadingBundle.insert(name).second) LoadBundle(name, name);
    const CLoadBundleInfo* loaded = m_PreloadBundles.TryGet(name);
    std::string asset = AssetPath::GetAssetName(path);
    if (!loaded || !loaded->AssetBundle || asset.empty()) return nullptr;
    return loaded->AssetBundle->Load(asset, type);
}

Ref<engine::SceneObject> CAssetManager::InstantiateFromLoad(const std::string& path) {
    auto original = Load<engine::SceneObject>(path);
    if (!original) return nullptr;
    auto instance = engine::Instantiate(original);
    instance->Name = engine::ReplaceAll(instance->Name, "(Clone)", "");
    return instance;
}

Ref<engine::Bundle> CAssetManager::LoadBundle(const std::string& bundleName, const std::string& parentBundleName) {
    std::unordered_set<std::string> missing;
    return UseBundle(bundleName, parentBundleName, missing);
}

// One that is missing is tried once, however many name it.
Ref<engine::Bundle> CAssetManager::UseBundle(const std::string& bundleName, const std::string& parentBundleName,
                                             std::unordered_set<std::string>& missing) {
    if (CLoadBundleInfo* loaded = m_PreloadBundles.TryGet(bundleName)) {
        loaded->AddUser(parentBundleName);
        return loaded->AssetBundle;
    }
    std::shared_ptr<BundleInfo> entry = FindBundle(bundleName);
    if (!entry || missing.contains(bundleName)) return nullptr;
    auto bundle = engine::Bundle::Open(AssetPath::GetAssetBundlePath(entry));
    if (bundle)
        m_PreloadBundles.Set(bundleName, {bundleName, bundle});
    else
        missing.insert(bundleName);
    for (const std::string& dependency : DependenciesOf(entry)) UseBundle(dependency, bundleName, missing);
    return bundle;
}

void CAssetManager::StartLoading(const std::string& path, const Wanted& wanted,
                                 const Answer<engine::Object>& callback) {
    std::string plain = WithoutSuffix(path);
    if (Constants::Instance().IsUpdateAsset)
        StartRoutine(LoadMainBundle(AssetPath::GetAssetBundleName(plain), plain, wanted, callback));
    else
        callback(LoadAssetFromFile(plain, wanted.Type));
}

Routine CAssetManager::LoadMainBundle(std::string bundleName, std::string assetPath, Wanted wanted,
                                      Answer<engine::Object> callback) {
    if (CLoadBundleInfo* loaded = m_PreloadBundles.TryGet(bundleName)) {
        // The list of users starts anew; their number stays.
        *loaded = {bundleName, loaded->AssetBundle, loaded->DependentNum};
        StartRoutine(LoadFromBundle(loaded->AssetBundle, assetPath, wanted, callback));
        co_return;
    }
    std::shared_ptr<BundleInfo> entry = FindBundle(bundleName);
    if (!entry) co_return ReportMissing(assetPath);
    if (!m_DicAllLoadingBundle.insert(bundleName).second) {
        StartRoutine(AwaitMainBundle(bundleName, assetPath, wanted, callback));
        co_return;
    }

    Names all(entry, &entry->AllDependencies);
    for (const std::string& dependency : DependenciesOf(entry)) LoadBundleAsync(dependency, bundleName, all);
    for (int check = 1; !IsLoadSuccess(*entry); ++check) {
        if (check == m_iWaitFrame) co_return ReportMissing(assetPath);
        co_await EndOfFrame();
    }
    entry->AllDependencies.clear();
    m_DicAllLoadingMainBundle.insert(bundleName);

    std::string path = AssetPath::GetAssetBundlePath(entry);
    auto loading = engine::Bundle::OpenAsync(path);
    for (int frame = 0; !loading->Done() && frame < m_iWaitFrame; ++frame) co_await EndOfFrame();
    if (!loading->Done()) Logger::LogError("LoadAssetFromFileAsync:::fail::::assetBundlePath::::" + path);
    if (loading->Result()) AddLoadedBundle(bundleName, loading->Result());
    const CLoadBundleInfo* loaded = m_PreloadBundles.TryGet(bundleName);
    StartRoutine(LoadFromBundle(loaded ? loaded->AssetBundle : nullptr, assetPath, wanted, callback));
}

// Another request is loading the bundle.
Routine CAssetManager::AwaitMainBundle(std::string bundleName, std::string assetPath, Wanted wanted,
                                       Answer<engine::Object> callback) {
    for (int frame = 0; !m_PreloadBundles.Contains(bundleName) && m_DicAllLoadingBundle.contains(bundleName); ++frame) {
        if (frame == m_iWaitFrame) {
            std::string path = AssetPath::GetAssetBundlePath(FindBundle(bundleName));
            Logger::LogError("LoadAssetFromFileAsync:::fail::::assetBundlePath::::" + path);
            co_return;
        }
        co_await EndOfFrame();
    }
    StartRoutine(LoadMainBundle(bundleName, assetPath, wanted, callback));
}

Routine CAssetManager::LoadDependency(std::string bundleName, std::string parentBundleName, Names allDependencies) {
    constexpr int MostFrames = 1000;
    allDependencies->push_back(bundleName);
    ListDependenciesOnTheirWay(bundleName, *allDependencies);
    if (CLoadBundleInfo* loaded = m_PreloadBundles.TryGet(bundleName)) {
        loaded->AddUser(parentBundleName);
        co_return;
    }
    std::shared_ptr<BundleInfo> entry = FindBundle(bundleName);
    if (!entry) co_return;
    if (!m_DicAllLoadingBundle.insert(bundleName).second) {
        ++entry->DependentNum;
        co_return;
    }
    for (const std::string& next : DependenciesOf(entry)) LoadBundleAsync(next, bundleName, allDependencies);
    auto loading = engine::Bundle::OpenAsync(AssetPath::GetAssetBundlePath(entry));
    for (int frame = 0; !loading->Done() && frame < MostFrames; ++frame) co_await EndOfFrame();
    if (loading->Result()) AddLoadedBundle(bundleName, loading->Result());
}

// Another request may have begun with a bundle whose own dependencies are not there yet.
void CAssetManager::ListDependenciesOnTheirWay(const std::string& bundleName, std::vector<std::string>& names) {
    std::vector<std::string> next = DependenciesOf(FindBundle(bundleName));
    for (std::unordered_set<std::string> seen; !next.empty();) {
        std::string name = std::move(next.back());
        next.pop_back();
        if (!seen.insert(name).second) continue;
        if (m_DicAllLoadingBundle.contains(name) && !m_PreloadBundles.Contains(name)) names.push_back(name);
        std::ranges::copy(DependenciesOf(FindBundle(name)), std::back_inserter(next));
    }
}

// Whoever asked for it while it was on its way is a user from the start.
void CAssetManager::AddLoadedBundle(const std::string& bundleName, const Ref<engine::Bundle>& bundle) {
    std::shared_ptr<BundleInfo> entry = FindBundle(bundleName);
    int users = 1 + (entry ? std::exchange(entry->DependentNum, 0) : 0);
    if (CLoadBundleInfo* loaded = m_PreloadBundles.TryGet(bundleName)) {
        // A load at once overtook this one. Both took uses of what the bundle depends on, but it closes only once.
        loaded->DependentNum += users;
        bundle->Unload(true);
        for (const std::string& dependency : DependenciesOf(entry)) {
            CLoadBundleInfo* used = m_PreloadBundles.TryGet(dependency);
            if (used && used->DependentNum > 1) --used->DependentNum;
        }
    } else {
        m_PreloadBundles.Set(bundleName, {bundleName, bundle, users});
    }
}

bool CAssetManager::IsLoadSuccess(BundleInfo& bundle) const {
    bundle.LoadAssetBundleSuccess = true;
    for (const std::string& name : bundle.AllDependencies) {
        if (!m_PreloadBundles.Contains(name)) bundle.LoadAssetBundleSuccess = false;
    }
    return bundle.LoadAssetBundleSuccess;
}

Routine CAssetManager::LoadFromBundle(Ref<engine::Bundle> bundle, std::string assetPath, Wanted wanted,
                                      Answer<engine::Object> callback) {
    if (!bundle) co_return ReportMissing(assetPath);
    std::string name = AssetPath::GetAssetName(assetPath);
    auto loading = bundle->LoadAsync(name, wanted.Type);
    for (int frame = 0; !loading->Done() && frame < m_iWaitFrame; ++frame) co_await EndOfFrame();
    if (!loading->Result()) Logger::LogError("LoadBundleAsync::fail::::" + wanted.Title + ":::bundleName::" + name);
    co_await EndOfFrame();
    callback(loading->Result());
}

Ref<engine::Bundle> CAssetManager::LoadSceneFromFile(const std::string& sceneName) {
    m_strLastSceneName = AssetPath::GetSceneName(engine::ActiveSceneName());
    std::string bundleName = AssetPath::GetSceneName(sceneName);
    // A scene that takes its own place has its bundle already. It is given back once.
    bool isAgain = std::exchange(m_strSceneName, bundleName) == bundleName;
    const CLoadBundleInfo* loaded = isAgain ? m_PreloadBundles.TryGet(bundleName) : nullptr;
    return loaded ? loaded->AssetBundle : LoadBundle(bundleName, bundleName);
}

void CAssetManager::LoadScene(const std::string& sceneName) {
    LoadSceneFromFile(sceneName);
    engine::LoadScene(sceneName);
}

Routine CAssetManager::ChangeScene(std::string sceneName, engine::SceneMode mode) {
    std::shared_ptr<BundleInfo> entry = FindBundle(AssetPath::GetSceneName(sceneName));
    if (entry && entry->DownloadMode == BundleDownloadMode::Web) {
        auto answer = std::make_shared<std::optional<bool>>();
        DownloadWebBundle(entry, [answer](bool success) { *answer = success; });
        while (!*answer) co_await EndOfFrame();
        if (!**answer) {
            engine::LogError("场景资源下载失败!!!");
            co_return;
        }
        co_await EndOfFrame();
        co_await EndOfFrame();
    }
    LoadSceneFromFile(sceneName);
    auto loading = engine::LoadSceneAsync(sceneName, mode);
    co_await loading;
}

void CAssetManager::UnLoadLastScene() {
    if (m_strLastSceneName == AssetPath::GetSceneName(engine::ActiveSceneName())) return;
    UnloadAsset(m_strLastSceneName, m_strLastSceneName);
}

void CAssetManager::DownloadWebBundle(const std::shared_ptr<BundleInfo>& bundle,
                                      const engine::Callback<bool>& callback) {
    std::shared_ptr<WebBundleInfo> info = bundle ? WebBundleManager->GetInfo(bundle) : nullptr;
    if (!info || info->state == WebBundleInfo::State::Downloaded)
        callback(info != nullptr);
    else
        EventDispatcher::TriggerEvent(Events::DownloadEvent::DownloadWebBundleConfirm, info, callback);
}

void CAssetManager::UnloadAsset(const std::string& path, const std::string& parentName) {
    if (!FindBundle(AssetPath::GetAssetBundleName(path))) return;
    UnloadBundles(path, true, AssetPath::GetAssetBundleName(parentName));
}

void CAssetManager::UnloadAsset(const std::string& path, const Ref<engine::Object>& asset) {
    if (!Constants::Instance().IsUpdateAsset) return;
    engine::UnloadAsset(asset);
    if (!path.empty()) UnloadAsset(path, path);
}

void CAssetManager::UnloadBundles(const std::string& path, bool unloadAllLoadedObjects, const std::string& parentName) {
    std::string name = AssetPath::GetAssetBundleName(path);
    m_DicAllLoadingBundle.erase(name);
    CLoadBundleInfo* loaded = m_PreloadBundles.TryGet(name);
    if (!loaded) return;
    loaded->DicDependentResouceName.Remove(parentName);
    if (--loaded->DependentNum >= 1) return;

    CloseBundle(name, unloadAllLoadedObjects);
    for (const std::string& dependency : DependenciesOf(FindBundle(name))) UnloadBundles(dependency, true, name);
}

void CAssetManager::CloseBundle(const std::string& bundleName, bool withAssets) {
    m_DicAllLoadingBundle.erase(bundleName);
    m_DicAllLoadingMainBundle.erase(bundleName);
    const CLoadBundleInfo* loaded = m_PreloadBundles.TryGet(bundleName);
    Ref<engine::Bundle> bundle = loaded ? loaded->AssetBundle : nullptr;
    m_PreloadBundles.Remove(bundleName);
    if (bundle) bundle->Unload(withAssets);
}

void CAssetManager::UnloadUnusedAssets() {
    m_AllLoadBundles->Clear();
    for (const auto& [name, loaded] : m_PreloadBundles) {
        if (loaded.AssetBundle) loaded.AssetBundle->Unload(true);
    }
    m_DicAllLoadingMainBundle.clear();
    m_PreloadBundles.Clear();
    engine::UnloadUnusedAssets();
    m_DicAllLoadingBundle.clear();
}

void CAssetManager::PrintLog() const {
    for (const auto& [name, loaded] : m_PreloadBundles) loaded.Log();
}

void CAssetManager::SaveAssetData(const std::shared_ptr<CAssetManifest>& manifest,
                                  const engine::Callback<bool>& callback) {
    if (manifest) ReplaceBundleTable({manifest, &manifest->AllAssetBundles});
    callback(true);
}

// Bundles with new content are closed; what was loaded from them stays with those who have it. Afterwards each open
// bundle uses just what the new table says, since it gives back just that.
void CAssetManager::ReplaceBundleTable(const std::shared_ptr<CAssetManifest::Bundles>& table) {
    using Use = std::pair<std::string, std::string>;  // the bundle and its user
    std::multiset<Use> oldUses;
    for (const auto& [name, loaded] : m_PreloadBundles) {
        for (const std::string& dependency : DependenciesOf(FindBundle(name))) oldUses.emplace(dependency, name);
    }
    const auto oldTable = std::exchange(m_AllLoadBundles, table);
    for (const auto& [name, old] : *oldTable) {
        std::shared_ptr<BundleInfo> entry = FindBundle(name);
        if (entry && entry->Hash == old->Hash) {
            entry->DependentNum = old->DependentNum;
            // One on demand that was found in the package is still there.
            if (old->IsInPackage) entry->TakeFromPackage();
        } else {
            CloseBundle(name, false);
        }
    }
    std::erase_if(oldUses, [&](const Use& use) { return !m_PreloadBundles.Contains(use.first); });

    for (const std::string& name : m_PreloadBundles.Keys()) {
        for (const std::string& dependency : DependenciesOf(FindBundle(name))) {
            if (oldUses.extract({dependency, name}).empty()) LoadBundle(dependency, name);
        }
    }
    for (const auto& [name, user] : oldUses) DropUse(name, user);
}

// Destroys no asset: the old content of the user may still show it.
void CAssetManager::DropUse(const std::string& bundleName, const std::string& user) {
    CLoadBundleInfo* loaded = m_PreloadBundles.TryGet(bundleName);
    if (!loaded) return;
    loaded->DicDependentResouceName.Remove(user);
    if (--loaded->DependentNum >= 1) return;
    CloseBundle(bundleName, false);
    for (const std::string& dependency : DependenciesOf(FindBundle(bundleName))) DropUse(dependency, bundleName);
}
