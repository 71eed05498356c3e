#include "assets/resource_manager.h"

#include <limits>

#include "assets/asset_manager.h"
#include "assets/asset_path.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/text.h"
#include "engine/files/file.h"
#include "scripting/lua_script_mgr.h"

using engine::Ref;

void ResourceManager::Start() {
    AssetBundleMng = Ioo::AssetBundleManager();
}

void ResourceManager::OnDestroy() {
    Logger::Log("~ResourceManager was destroy!");
}

void ResourceManager::LoadResource(const std::string& strResourcePath, const LoadResObjHandle& hLoadRes,
                                   const std::shared_ptr<CHandleParam>& hParam) {
    StartRoutine(LoadAssetAsync(strResourcePath, hLoadRes, hParam));
}

engine::Routine ResourceManager::LoadAssetAsync(std::string strResourcePath, LoadResObjHandle hLoadRes,
                                                std::shared_ptr<CHandleParam> hParam) {
    AssetBundleMng->LoadAsync(strResourcePath,
                              [hLoadRes, hParam](const Ref<engine::Object>& asset) { hLoadRes(asset, hParam); });
    co_await engine::NextFrame();
}

void ResourceManager::LoadAssetBullet(const std::string& szAssetName, const ResCallBackHandle& hCB,
                                      const engine::Value& paramObj) {
    std::string path = "AllPrefabs/Others/Bullet/" + szAssetName + ".asset";
    m_strResourcePath = path;
    const Ref<engine::Object>* cached = m_AssetPreList.TryGet(path);
    if (cached && *cached) return hCB(*cached, paramObj);

    auto param = std::make_shared<CHandleParam>();
    param->AssetName = path;
    param->CallBackH = hCB;
    param->SystemObj = paramObj;
    LoadResource(path, {this, &ResourceManager::OnLoadAsset}, param);
}

void ResourceManager::OnLoadAsset(const Ref<engine::Object>& assetObj, const std::shared_ptr<CHandleParam>& hP) {
    if (!assetObj || !hP) return;
    Ref<engine::Object>& cached = m_AssetPreList[hP->AssetName];
    if (!cached) cached = assetObj;
    hP->CallBackH(Ref(cached), hP->SystemObj);
}

void ResourceManager::LoadAssetByLua(const std::string& strResourcePath, const std::string& luaFuncName) {
    auto param = std::make_shared<CHandleParam>();
    param->AssetName = luaFuncName + " " + strResourcePath;
    LoadResource(strResourcePath, {this, &ResourceManager::OnLoadAssetByLua}, param);
}

void ResourceManager::OnLoadAssetByLua(const Ref<engine::Object>& loadedObject,
                                       const std::shared_ptr<CHandleParam>& param) {
    // The function, and the path up to its first space.
    std::vector<std::string> parts = engine::Split(param->AssetName, ' ');
    if (parts.size() < 2) return;
    m_DicLuaLoadTexture.Set(parts[1], loadedObject);
    LuaScriptMgr::Instance().CallLuaFunction(parts[0], {loadedObject, parts[1]});
}

void ResourceManager::UnLoadAssetByLua(const std::string& strResourcePath, const Ref<engine::Object>& obj) {
    AssetBundleMng->UnloadAsset(strResourcePath, obj);
}

std::vector<uint8_t> ResourceManager::LoadFileStream(const std::string& strFilePath) const {
    int64_t length = engine::File::Length(strFilePath);
    if (length > std::numeric_limits<int>::max()) {
        throw std::overflow_error(
            fmt::format("Expected a file below 2 GiB, found {} bytes in {}", length, strFilePath));
    }
    return engine::File::ReadBytes(strFilePath);
}

std::string ResourceManager::LoadFileAllText(const std::string& strFilePath) const {
    return engine::File::ReadText(AssetPath::GetLocalFilePath(strFilePath));
}

void ResourceManager::ClearData() {
    Unload(m_AssetPreList);
    Unload(m_DicLuaLoadTexture);
}

void ResourceManager::Unload(Assets& assets) {
    for (const auto& [path, asset] : std::exchange(assets, {})) AssetBundleMng->UnloadAsset(path, asset);
}
