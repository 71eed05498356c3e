/*
 * Loads the animation extensions that a script lists, and hands them out by name. Startup runs the
 * script, which fills _loadList, and then puts the names into the scene's load queue. Loading one
 * name requests its asset; OnLoadExtension stores a copy of it and tells the queue that it is
 * finished. The events get their runtime objects later, when GetExtension is first asked for that
 * name.
 */
#include "models/animation/animator_extend_manage.h"

#include "assets/asset_manager.h"
#include "assets/resource_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/assets/data_asset.h"
#include "engine/base/format.h"
#include "models/animation/animator_extend.h"
#include "scripting/lua_script_mgr.h"
#include "world/creation/scene_resource_load.h"
#include "world/scene_manager.h"

using engine::Ref;

namespace {

constexpr const char* ExtensionListScript = "Configs/Animation/Init";

struct NewestRegistry {
    Ref<CAnimatorExtendManage> Registry;
};

}  // namespace

// The constructor notes each new manager as the newest, so a manager made on its own takes over
// from the run's. Once the noted one is gone, the run's own answers.
CAnimatorExtendManage& CAnimatorExtendManage::Instance() {
    auto newest = engine::Single<NewestRegistry>().Registry;
    return newest ? *newest : engine::Single<CAnimatorExtendManage>();
}

CAnimatorExtendManage::CAnimatorExtendManage() {
    engine::Single<NewestRegistry>().Registry = this;
}

void CAnimatorExtendManage::Startup() {
    // A script that fails is logged and does not stop the caller. What it had listed by then stays
    // in _loadList, but the jump to the handler skips the queueing.
    try {
        LuaScriptMgr::Instance().DoFile(ExtensionListScript);
        CallLua("Configs.Animation.Init.Init");
        LoadExtension();
    } catch (const std::exception& failure) {
        Logger::LogError(std::string("AnimExtensionManager::Startup::") + failure.what());
    }
}

void CAnimatorExtendManage::Shutdown() {
    // The map is emptied before anything is destroyed, so a lookup in the meantime finds nothing.
    // The runtime objects go first, because they are reached through the extension's events.
    for (const auto& [name, extension] : std::exchange(_animExtensionList, {})) {
        if (extension) extension->DestroyRuntimeObjects();
        engine::Destroy(extension);
    }
}

void CAnimatorExtendManage::LoadExtension() {
    for (const std::string& name : _loadList.Keys()) {
        Ioo::SceneManager()->GetSceneResLoadMng()->AddLoadResource(
            name, CSceneResourceLoad::ELoadType::TypeAnimationRes, CSceneResourceLoad::ELoadState::TypeStart);
    }
}

void CAnimatorExtendManage::LoadExtension(const std::string& fileName) {
    auto param = std::make_shared<CHandleParam>();
    param->AssetName = fileName;
    // The path without its ending travels along, as OnLoadExtension needs it to unload the bundle.
    param->SystemObj = _filePath + fileName;
    Ioo::ResourceManager()->LoadResource(_filePath + fileName + ".asset",
                                         {this, &CAnimatorExtendManage::OnLoadExtension}, param);
}

void CAnimatorExtendManage::OnLoadExtension(const Ref<engine::Object>& loaded,
                                            const std::shared_ptr<CHandleParam>& param) {
    const std::string& name = param->AssetName;
    std::string holder = param->SystemObj.ToText();
    auto original = engine::As<CAnimatorExtend>(loaded);
    if (!original || holder.empty())
        return Logger::LogError(engine::Format("Load animation extension {0} failed, invalid object type.", name));
    // The copy outlives the bundle.
    auto copy = engine::CopyAsset(original);
    if (!copy) {
        return Logger::LogError(
            engine::Format("Load animation extension {0} failed, invalid object type, instantiate failed.", name));
    }
    // The copy is stored before the queue hears of it, so whoever reacts to the report already
    // finds the extension. The bundle goes only now that the copy exists.
    SetExtension(name, copy);
    if (auto bundles = Ioo::AssetBundleManager()) bundles->UnloadAsset(holder, holder);
    if (auto scene = Ioo::SceneManager()) {
        scene->GetSceneResLoadMng()->FinishLoadResource(CSceneResourceLoad::ELoadType::TypeAnimationRes, name,
                                                        CSceneResourceLoad::ELoadState::TypeCreateFinish);
    }
}

float CAnimatorExtendManage::GetLoadProgress() const {
    // Three of four listed names give 0.75. An empty list gives 0 instead of a division by zero,
    // although IsLoadComplete is true for it.
    return _loadList.empty() ? 0 : float(_animExtensionList.Count()) / float(_loadList.Count());
}

Ref<CAnimatorExtend> CAnimatorExtendManage::GetExtension(const std::string& fileName) {
    const auto* found = _animExtensionList.TryGet(fileName);
    if (!found || !*found) return nullptr;
    if (!(*found)->IsInitFinish()) (*found)->InitAnimation();
    return *found;
}

void CAnimatorExtendManage::SetExtension(const std::string& fileName, const Ref<CAnimatorExtend>& extension) {
    _animExtensionList.Set(fileName, extension);
}
