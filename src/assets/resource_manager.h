#pragma once

#include <memory>
#include <string>
#include <vector>

#include "assets/handle_param.h"

class CAssetManager;

// The way to the bundles for the game's systems and the scripts. No answer comes when a bundle can't be had.
class ResourceManager final : public engine::Component {
 public:
    // Forms of answers, each with the caller's own value.
    using SceneEventHandler = engine::Callback<const std::string&, const engine::Value&>;
    using ResourceEventHandler = ResCallBackHandle;
    using TextAssetHandler = engine::Callback<const std::string&, const std::vector<uint8_t>&, const engine::Value&>;
    using TextResCallBackHandle = TextAssetHandler;

    engine::Ref<CAssetManager> AssetBundleMng;

    void Start() override;
    void OnDestroy() override;

    void LoadResource(const std::string& strResourcePath, const LoadResObjHandle& hLoadRes,
                      const std::shared_ptr<CHandleParam>& hParam = nullptr);
    // Asks for the asset and ends in the next frame, whether the answer has come or not.
    engine::Routine LoadAssetAsync(std::string strResourcePath, LoadResObjHandle hLoadRes,
                                   std::shared_ptr<CHandleParam> hParam);

    // Definitions of bullets stay loaded until ClearData, and are then answered inside the call.
    void LoadAssetBullet(const std::string& szAssetName, const ResCallBackHandle& hCB, const engine::Value& paramObj);
    void OnLoadAsset(const engine::Ref<engine::Object>& assetObj, const std::shared_ptr<CHandleParam>& hP);

    // Calls the Lua function of this name with the asset, null when its bundle lacks it, and the path.
    void LoadAssetByLua(const std::string& strResourcePath, const std::string& luaFuncName);
    void UnLoadAssetByLua(const std::string& strResourcePath, const engine::Ref<engine::Object>& obj);

    // Any file; throws when it can't be read.
    std::vector<uint8_t> LoadFileStream(const std::string& strFilePath) const;
    // A file among the downloads; throws when it can't be read.
    std::string LoadFileAllText(const std::string& strFilePath) const;

    void ClearData();

 private:
    using Assets = engine::OrderedMap<std::string, engine::Ref<engine::Object>>;

    void OnLoadAssetByLua(const engine::Ref<engine::Object>& loadedObject, const std::shared_ptr<CHandleParam>& param);
    void Unload(Assets& assets);

    Assets m_AssetPreList;  // definitions of bullets, by path
    std::string m_strResourcePath;
    Assets m_DicLuaLoadTexture;
};
