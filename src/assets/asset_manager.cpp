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
    if (name == AssetBundleName) ++OwnNum;
    // The history only serves the log, and a bundle that stays gets new users with every scene.
    constexpr size_t LongestHistory = 256;
    if (DependentResouceName.size() < LongestHistory) DependentResouceName += name + "|";
    DicDependentResouceName.Set(name, true);
}

bool CAssetManager::CLoadBundleInfo::RemoveUser(const std::string& name) {
    bool isOwn = name == AssetBundleName;
    if (isOwn && OwnNum == 0) return false;
    if (isOwn) --OwnNum;
    --DependentNum;
    DicDependentResouceName.Remove(name);
    return true;
}

void CAssetManager::CLoadBundleInfo::Log() const {
    std::string users;
    for (const auto& [name, isSet] : DicDependentResouceName) users += name + "|";
    Logger::LogStep(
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

static bool IsOnDemand(const std::shared_ptr<BundleInfo>& entry) {
    return entry && entry->DownloadMode == BundleDownloadMode::Web;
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
    if (!FindBundle(name)) m_BuiltInNames.insert(name);
    if (m_BuiltInNames.contains(name)) return nullptr;
    Ref<engine::Bundle> bundle = UseByName(name);
    std::string asset = AssetPath::GetAssetName(path);
    return bundle && !asset.empty() ? bundle->Load(asset, type) : nullptr;
}

// An open bundle that turned out to be damaged gives way to the file that was fetched since, unless other bundles
// depend on it.
CAssetManager::CLoadBundleInfo* CAssetManager::FindOpen(const std::string& bundleName) {
    CLoadBundleInfo* loaded = m_PreloadBundles.TryGet(bundleName);
    std::shared_ptr<BundleInfo> entry = FindBundle(bundleName);
    if (!loaded || !loaded->AssetBundle || !loaded->AssetBundle->IsDamaged() || !IsOnDemand(entry)) return loaded;
    if (WebBundleManager->IsDownload(entry)) DropUse(bundleName, bundleName);
    return m_PreloadBundles.TryGet(bundleName);
}

// All loads by name share one use of the bundle, beside the uses by other bundles.
Ref<engine::Bundle> CAssetManager::UseByName(const std::string& bundleName) {
    const CLoadBundleInfo* loaded = FindOpen(bundleName);
    return loaded && loaded->OwnNum > 0 ? loaded->AssetBundle : LoadBundle(bundleName, bundleName);
}

Ref<engine::SceneObject> CAssetManager::InstantiateFromLoad(const std::string& path) {
    auto original = Load<engine::SceneObject>(path);
    if (!original) return nullptr;
    auto instance = engine::Instantiate(original);
    instance->Name = engine::ReplaceAll(instance->Name, "(Clone)", "");
    return instance;
}

Ref<engine::Bundle> CAssetManager::LoadBundle(const std::string& bundleName, const std::string& parentBundleName) {
    if (CLoadBundleInfo* loaded = FindOpen(bundleName)) {
        loaded->AddUser(parentBundleName);
        return loaded->AssetBundle;
    }
    std::shared_ptr<BundleInfo> entry = FindBundle(bundleName);
    auto bundle = entry ? engine::Bundle::Open(AssetPath::GetAssetBundlePath(entry)) : nullptr;
    if (!bundle) return nullptr;
    m_PreloadBundles.Set(bundleName, {bundleName, bundle, 1, parentBundleName == bundleName});
    for (const std::string& dependency : DependenciesOf(entry)) LoadBundle(dependency, bundleName);
    return bundle;
}

void CAssetManager::StartLoading(const std::string& path, const Wanted& wanted,
                                 const Answer<engine::Object>& callback) {
    std::string plain = WithoutSuffix(path), suffix = engine::SuffixOf(path);
    Wanted likely = wanted;
    // Where any class will do, the suffix still tells a template from the picture beside it.
    if (*wanted.Type.Type == typeid(engine::Object) && !suffix.empty())
        likely.Type.Type = engine::Single<engine::AssetKinds>().For(suffix, typeid(engine::Object)).Type;
    if (Constants::Instance().IsUpdateAsset)
        StartRoutine(LoadMainBundle(AssetPath::GetAssetBundleName(plain), plain, likely, callback));
    else
        callback(LoadAssetFromFile(plain, likely.Type));
}

Routine CAssetManager::LoadMainBundle(std::string bundleName, std::string assetPath, Wanted wanted,
                                      Answer<engine::Object> callback) {
    if (CLoadBundleInfo* loaded = FindOpen(bundleName)) {
        // The list of users starts anew; their number stays.
        *loaded = {bundleName, loaded->AssetBundle, loaded->DependentNum, loaded->OwnNum};
        StartRoutine(LoadFromUsedBundle(UseByName(bundleName), bundleName, assetPath, wanted, callback));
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
    for (int frame = 0; IsAnyOnItsWay(*all) && frame < m_iWaitFrame; ++frame) co_await EndOfFrame();
    bool isReady = IsLoadSuccess(*entry);
    entry->AllDependencies.clear();

    Ref<engine::Bundle> bundle;
    if (isReady) {
        std::string path = AssetPath::GetAssetBundlePath(entry);
        auto loading = engine::Bundle::OpenAsync(path);
        for (int frame = 0; !loading->Done() && frame < m_iWaitFrame; ++frame) co_await EndOfFrame();
        if (!loading->Done()) Logger::LogError("LoadAssetFromFileAsync:::fail::::assetBundlePath::::" + path);
        bundle = loading->Result();
    }
    EndLoading(bundleName, bundle, 1);
    bool isLoaded = m_PreloadBundles.Contains(bundleName);
    StartRoutine(
        LoadFromUsedBundle(isLoaded ? UseByName(bundleName) : nullptr, bundleName, assetPath, wanted, callback));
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
    if (CLoadBundleInfo* loaded = FindOpen(bundleName)) {
        loaded->AddUser(parentBundleName);
        co_return;
    }
    std::shared_ptr<BundleInfo> entry = FindBundle(bundleName);
    if (!entry) co_return;
    ++entry->DependentNum;
    if (!m_DicAllLoadingBundle.insert(bundleName).second) co_return;
    for (const std::string& next : DependenciesOf(entry)) LoadBundleAsync(next, bundleName, allDependencies);
    auto loading = engine::Bundle::OpenAsync(AssetPath::GetAssetBundlePath(entry));
    for (int frame = 0; !loading->Done() && frame < MostFrames; ++frame) co_await EndOfFrame();
    EndLoading(bundleName, loading->Result(), 0);
}

bool CAssetManager::IsOnItsWay(const std::string& bundleName) const {
    return m_DicAllLoadingBundle.contains(bundleName) && !m_PreloadBundles.Contains(bundleName);
}

bool CAssetManager::IsAnyOnItsWay(const std::vector<std::string>& names) const {
    return std::ranges::any_of(names, [this](const std::string& name) { return IsOnItsWay(name); });
}

// Another request may have begun with a bundle whose own dependencies are not there yet.
void CAssetManager::ListDependenciesOnTheirWay(const std::string& bundleName, std::vector<std::string>& names) {
    std::vector<std::string> next = DependenciesOf(FindBundle(bundleName));
    for (std::unordered_set<std::string> seen; !next.empty();) {
        std::string name = std::move(next.back());
        next.pop_back();
        if (!seen.insert(name).second) continue;
        if (IsOnItsWay(name)) names.push_back(name);
        std::ranges::copy(DependenciesOf(FindBundle(name)), std::back_inserter(next));
    }
}

// Requests that came while the bundle was on its way are users from the start. A bundle that can't be had, or that
// nobody wants any more, leaves nothing behind and can be asked for again.
void CAssetManager::EndLoading(const std::string& bundleName, const Ref<engine::Bundle>& bundle, int ownUses) {
    m_DicAllLoadingBundle.erase(bundleName);
    std::shared_ptr<BundleInfo> entry = FindBundle(bundleName);
    int users = entry ? std::exchange(entry->DependentNum, 0) : 0;
    CLoadBundleInfo* loaded = m_PreloadBundles.TryGet(bundleName);
    if (bundle && !loaded && users + ownUses > 0) {
        m_PreloadBundles.Set(bundleName, {bundleName, bundle, users + ownUses, ownUses});
        return;
    }

    // A load at once may have overtaken this one. It took uses of its own of what the bundle depends on.
    if (loaded) loaded->DependentNum += users;
    if (bundle) bundle->Unload(true);
    for (const std::string& dependency : DependenciesOf(entry)) UnloadBundles(dependency, true, bundleName);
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
    return LoadFromUsedBundle(bundle, "", assetPath, wanted, callback);
}

// All loads by name share one use of the bundle. If it is given back while others still load, they lose their asset and
// begin anew.
Routine CAssetManager::LoadFromUsedBundle(Ref<engine::Bundle> bundle, std::string bundleName, std::string assetPath,
                                          Wanted wanted, Answer<engine::Object> callback) {
    if (!bundle) co_return ReportMissing(assetPath);
    std::string name = AssetPath::GetAssetName(assetPath);
    auto loading = bundle->LoadAsync(name, wanted.Type);
    for (int frame = 0; !loading->Done() && frame < m_iWaitFrame; ++frame) co_await EndOfFrame();
    bool isFound = bool(loading->Result());
    if (bundle && !isFound) Logger::LogError("LoadBundleAsync::fail::::" + wanted.Title + ":::bundleName::" + name);
    co_await EndOfFrame();
    if (!bundleName.empty()) {
        if (!bundle || (isFound && !loading->Result())) {
            StartRoutine(LoadMainBundle(bundleName, assetPath, wanted, callback));
            co_return;
        }
        UseByName(bundleName);
    }
    callback(loading->Result());
}

Ref<engine::Bundle> CAssetManager::LoadSceneFromFile(const std::string& sceneName) {
    m_strLastSceneName = AssetPath::GetSceneName(engine::ActiveSceneName());
    return UseByName(AssetPath::GetSceneName(sceneName));
}

void CAssetManager::LoadScene(const std::string& sceneName) {
    ForgetAwaitedScene();
    m_strNextSceneName = sceneName;
    LoadSceneFromFile(sceneName);
    engine::LoadScene(sceneName);
}

Routine CAssetManager::ChangeScene(std::string sceneName, engine::SceneMode mode) {
    engine::Round::Ticket mine;
    bool isSingle = mode == engine::SceneMode::Single;
    if (isSingle) {
        mine = m_AwaitedScene.Begin();
        m_strNextSceneName = sceneName;
    }
    std::shared_ptr<BundleInfo> entry = FindBundle(AssetPath::GetSceneName(sceneName));
    if (IsOnDemand(entry)) {
        auto answer = std::make_shared<std::optional<bool>>();
        DownloadWebBundle(entry, [answer](bool success) { *answer = success; });
        while (!*answer && (mine || !isSingle)) co_await EndOfFrame();
        if (*answer == false) {
            engine::LogError("场景资源下载失败!!!");
            co_return;
        }
        co_await EndOfFrame();
        co_await EndOfFrame();
        if (isSingle && !mine) co_return;
    }
    Ref<engine::Bundle> bundle = LoadSceneFromFile(sceneName);
    auto loading = engine::LoadSceneAsync(sceneName, mode);
    co_await loading;
    // Nobody leaves a scene that was overtaken while it was read, so its bundle is given back here.
    if (isSingle && sceneName != engine::ActiveSceneName() && sceneName != m_strNextSceneName)
        UnloadAsset(AssetPath::GetSceneName(sceneName), AssetPath::GetSceneName(sceneName));
    if (mine && IsOnDemand(entry) && engine::ActiveSceneName() != sceneName) {
        // Damage to the bundle's list of files may have hidden the scene. Any other damage was reported as it was met,
        // and a good file may have come since.
        bool isHidden = bundle && !bundle->IsDamaged();
        DropUse(entry->Name, entry->Name);
        if (isHidden) WebBundleManager->Renew(entry->Hash);
    }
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
    m_BuiltInNames.erase(name);
    if (!GiveBackUse(name, parentName)) return;
    CloseBundle(name, unloadAllLoadedObjects);
    for (const std::string& dependency : DependenciesOf(FindBundle(name))) UnloadBundles(dependency, true, name);
}

// Whether an open bundle has lost its last use.
bool CAssetManager::GiveBackUse(const std::string& bundleName, const std::string& user) {
    if (CLoadBundleInfo* loaded = m_PreloadBundles.TryGet(bundleName))
        return loaded->RemoveUser(user) && loaded->DependentNum < 1;
    std::shared_ptr<BundleInfo> entry = FindBundle(bundleName);
    if (entry && user != bundleName && IsOnItsWay(bundleName)) --entry->DependentNum;
    return false;
}

void CAssetManager::CloseBundle(const std::string& bundleName, bool withAssets) {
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
    m_PreloadBundles.Clear();
    engine::UnloadUnusedAssets();
    m_DicAllLoadingBundle.clear();
    m_BuiltInNames.clear();
}

void CAssetManager::PrintLog() const {
    for (const auto& [name, loaded] : m_PreloadBundles) loaded.Log();
}

void CAssetManager::SaveAssetData(const std::shared_ptr<CAssetManifest>& manifest,
                                  const engine::Callback<bool>& callback) {
    if (manifest) ReplaceBundleTable({manifest, &manifest->AllAssetBundles});
    callback(true);
}

// Bundles with new content are closed; assets that were loaded from them stay with their users. Afterwards each open
// bundle uses just the bundles that the new table names, since it gives back just those.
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
            // An on-demand bundle that was found in the package is still there.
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
    if (!GiveBackUse(bundleName, user)) return;
    CloseBundle(bundleName, false);
    for (const std::string& dependency : DependenciesOf(FindBundle(bundleName))) DropUse(dependency, bundleName);
}
