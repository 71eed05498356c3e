#pragma once

#include <chrono>
#include <future>
#include <string>
#include <vector>

#include "engine/assets/bundle.h"
#include "engine/objects/component.h"
#include "engine/rendering/texture.h"

// Changes the picture behind the update screen from time to time, on a thread of its own.
class CAsyncDynamicBackground final : public engine::Component {
 public:
    using Texture = engine::Ref<engine::Texture>;
    using Callback = engine::Callback<const Texture&>;

    static engine::Ref<CAsyncDynamicBackground> StartSwitchBackground();
    // Brings the default picture back. The object goes at the end of the frame.
    void Close();
    void Stop();
    void Continue() { SwitchBackground(); }

    // A downloaded picture, else one that the application was built with, else null.
    void LoadAssetBundleCreateOrLoadAssetAsyncCoroutine(const std::string& path, const Callback& callback) {
        StartRoutine(ILoadAssetBundleCreateOrLoadAssetAsync(path, callback));
    }

    std::chrono::milliseconds Interval{8000};

    void Awake() override;
    void OnPause(bool paused) override;
    void OnDestroy() override;

 private:
    void DoWork();
    void Init();
    void SwitchBackground();
    static void StartSwitch(const std::vector<Texture>& textures, std::chrono::milliseconds interval,
                            const std::future<void>& stopped);
    engine::Routine ILoadAssetBundleCreateOrLoadAssetAsync(std::string path, Callback callback);

    bool m_IsPause = false;
    std::string m_DefaultTexturePath = "UI_Loading_000";
    Texture m_DefaultTexture;
    std::vector<std::string> m_TexturePaths;
    size_t m_Arrivals = 0;
    std::vector<Texture> m_Textures;
    std::vector<engine::Ref<engine::Bundle>> m_AssetBundles;
    // Dropping it ends the thread.
    std::promise<void> m_Running;
};
