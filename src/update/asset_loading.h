#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/concurrent_queue.h"
#include "core/config_file.h"
#include "engine/objects/scene_object.h"

namespace engine {
class Label;
class Picture;
class Slider;
}  // namespace engine
class CAsyncDownload;
class GameManager;

// The update screen: from the start of the application until the login scene is ready it shows what the client is busy
// with, and asks the player about the update of the resources. All its widgets may be missing.
class AssetLoading final : public engine::Component {
 public:
    using Object = engine::Ref<engine::SceneObject>;
    using Driver = engine::Ref<CAsyncDownload>;

    engine::Ref<engine::Label> m_LoadTipText;
    engine::Ref<engine::Slider> m_LoadSlider;
    Object m_Percent;
    // The picture behind everything.
    engine::Ref<engine::Picture> m_Texture;
    Object m_MessageTextBox;
    engine::Ref<engine::Label> m_MessageTitle, m_MessageText;
    // Two buttons: the left one declines, the right one agrees.
    Object m_NormalButton;
    Object m_NormalFanHuiButton, m_NormalQueDingButton;
    engine::Ref<engine::Label> m_NormalFanHuiLabel, m_NormalQueDingLabel;
    // Or a single one.
    Object m_SpecialButton;
    Object m_SpecialQueDingButton;
    engine::Ref<engine::Label> m_SpecialQueDingLabel;
    // Where to get a newer program, when the publisher's SDK knows no better.
    std::string m_PackageURL = "https://www.example.com/download";

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnPause(bool paused) override;
    void OnDestroy() override;

    // The left, the right and the single button.
    void OnNormalFanHuiButtonButton(const Object& button);
    void OnNormalQueDingButton(const Object& button);
    void OnSpecialQueDingButton(const Object& button);

 private:
    using Action = std::function<void()>;
    // Actions that worker threads want the screen to show, one of each kind in a frame. The threads may outlive the
    // screen.
    struct Actions {
        ConcurrentQueue<Action> UnZip, Switch;
    };
    void ListenToWorkers();

    void OnAssetDetection(float value);
    void OnDownload(float value, int64_t length);
    void OnLoad(float value);
    void OnServerError(LoadErrorType type) { SetMessage(type, 0); }
    void OnUpdateGamePack(LoadErrorType type);
    void OnVersionDownload(LoadErrorType type, int64_t length, const Driver& driver);
    void OnDownloadError(LoadErrorType type, const Driver& driver);
    void OnGameStartup();

    void SetSliderValue(float value);
    void SetTipValue(const std::string& text);
    void SetMessage(LoadErrorType type, int64_t size);
    void SetMessageButtonType(int type);
    void Hide();
    // What the Enter key does: agrees, or presses the single button.
    void PressMainButton();

    // Runs the action two frames later.
    void HideMessageTextBox(const engine::Callback<>& action);
    static engine::Routine Delayed(engine::Callback<> action);
    // Continues the update once there is a network, and after two seconds without one.
    void DetectNetwork() { StartRoutine(AwaitNetwork()); }
    engine::Routine AwaitNetwork();
    void ContinueDownload();
    void OpenPackageURL();

    LoadErrorType m_LoadErrorType = LET_None;
    // The update that raised the last question or error.
    Driver m_AsyncDownload;
    std::shared_ptr<Actions> m_Actions = std::make_shared<Actions>();
};
