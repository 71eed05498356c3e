#include "update/asset_loading.h"

#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/utility_tools.h"
#include "engine/base/format.h"
#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/label.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/slider.h"
#include "sdk/sdk_manager.h"
#include "shell/game_manager.h"
#include "update/async_download.h"

using engine::Callback;
using engine::Ref;

namespace {

float Megabytes(int64_t bytes) {
    return float(bytes) * 9.536743e-7f;
}

// The text of the configuration; empty when it has none.
std::string Tip(LoadTipType type) {
    const auto& config = Constants::Instance().ConfigFile;
    const std::string* text = config ? config->LoadTipInfoDic.TryGet(type) : nullptr;
    return text ? *text : "";
}

template <class Widget>
void SetActive(const Ref<Widget>& widget, bool active) {
    if constexpr (std::is_same_v<Widget, engine::SceneObject>) {
        if (widget) widget->SetActive(active);
    } else {
        if (widget) widget->Host().SetActive(active);
    }
}

void SetText(const Ref<engine::Label>& label, const std::string& text) {
    if (label) label->SetText(text);
}

}  // namespace

void AssetLoading::Awake() {
    Host().Survive();
    auto listen = [this](const Object& button, void (AssetLoading::*handler)(const Object&)) {
        if (button) engine::EventListener::Of(button)->Click += {this, handler};
    };
    listen(m_NormalFanHuiButton, &AssetLoading::OnNormalFanHuiButtonButton);
    listen(m_NormalQueDingButton, &AssetLoading::OnNormalQueDingButton);
    listen(m_SpecialQueDingButton, &AssetLoading::OnSpecialQueDingButton);
    CSDKManager::EventHook("enter-loading-view");
}

// The listeners end with the screen.
void AssetLoading::Start() {
    using Bus = EventDispatcher;
    using Load = Events::AssetLoadEvent;
    using Version = Events::GameVersionUpdateEvent;
    using Net = Events::NetWorkEvent;
    Bus::AddEventListener<float>(Load::Detection, {this, &AssetLoading::OnAssetDetection});
    Bus::AddEventListener<float, int64_t>(Load::Download, {this, &AssetLoading::OnDownload});
    Bus::AddEventListener<float>(Load::Load, {this, &AssetLoading::OnLoad});
    Bus::AddEventListener<LoadErrorType>(Net::ZLSError, {this, &AssetLoading::OnServerError});
    Bus::AddEventListener<LoadErrorType>(Net::ZoneError, {this, &AssetLoading::OnServerError});
    Bus::AddEventListener<LoadErrorType>(Version::UpdateGamePack, {this, &AssetLoading::OnUpdateGamePack});
    Bus::AddEventListener<LoadErrorType, int64_t, Driver>(Version::Download, {this, &AssetLoading::OnVersionDownload});
    Bus::AddEventListener<LoadErrorType, Driver>(Version::DownloadError, {this, &AssetLoading::OnDownloadError});
    Bus::AddEventListener(Events::GameManagerEvent::Startup, {this, &AssetLoading::OnGameStartup});
    ListenToWorkers();
}

void AssetLoading::ListenToWorkers() {
    Ref self = this;
    auto showUnZip = [self, actions = m_Actions](float value) {
        actions->UnZip.Enqueue([self, value] {
            self->SetSliderValue(value);
            self->SetTipValue(Tip(LTT_UnZip));
        });
    };
    auto showPicture = [self, actions = m_Actions](const Ref<engine::Texture>& texture) {
        actions->Switch.Enqueue([self, texture] {
            if (self->m_Texture && texture) self->m_Texture->SetTexture(texture);
        });
    };
    // Merging takes the first fifth of the bar.
    Callback<float> onMergeFile(self, [showUnZip](float value) { showUnZip(value * 0.2f); });
    Callback<float> onUnZip(self, [showUnZip](float value) { showUnZip(0.2f + value * 0.8f); });
    EventDispatcher::AddEventListener<float>(Events::AssetLoadEvent::MergeFile, onMergeFile);
    EventDispatcher::AddEventListener<float>(Events::AssetLoadEvent::UnZip, onUnZip);
    EventDispatcher::AddEventListener<Ref<engine::Texture>>(Events::GameVersionUpdateEvent::SwitchBackground,
                                                            {self, showPicture});
}

void AssetLoading::Update() {
    for (auto* queue : {&m_Actions->UnZip, &m_Actions->Switch}) {
        Action action;
        if (queue->TryDequeue(action)) action();
    }
    if (engine::Single<engine::Input>().WentDown(engine::Key::Enter)) PressMainButton();
}

void AssetLoading::PressMainButton() {
    for (const Object& button : {m_NormalQueDingButton, m_SpecialQueDingButton}) {
        if (button && button->ActiveInTree()) return engine::EventListener::Of(button)->OnClick();
    }
}

void AssetLoading::OnPause(bool paused) {
    if (!paused) return;
    m_Actions->UnZip.Clear();
    m_Actions->Switch.Clear();
}

void AssetLoading::OnDestroy() {
    OnPause(true);
}

void AssetLoading::OnAssetDetection(float value) {
    SetSliderValue(value);
    SetTipValue(Tip(LTT_Detection));
}

void AssetLoading::OnDownload(float value, int64_t length) {
    m_Actions->UnZip.Clear();
    SetSliderValue(value);
    float total = Megabytes(length);
    SetTipValue(engine::Format("{0}({1:F2}MB/{2:F2}MB)", Tip(LTT_Download), std::min(total * value, total), total));
}

void AssetLoading::OnLoad(float value) {
    m_Actions->UnZip.Clear();
    m_Actions->Switch.Clear();
    SetSliderValue(value);
    SetTipValue(Tip(LTT_Load));
}

void AssetLoading::OnUpdateGamePack(LoadErrorType type) {
    SetMessageButtonType(1);
    SetMessage(type, 0);
}

void AssetLoading::OnVersionDownload(LoadErrorType type, int64_t length, const Driver& driver) {
    SetMessage(type, length);
    if (driver) m_AsyncDownload = driver;
}

void AssetLoading::OnDownloadError(LoadErrorType type, const Driver& driver) {
    SetMessage(type, 0);
    if (!driver) return;
    m_AsyncDownload = driver;
    driver->StopDownload();
}

void AssetLoading::OnGameStartup() {
    SetSliderValue(1);
    Hide();
}

void AssetLoading::SetSliderValue(float value) {
    if (!m_LoadSlider) return;
    // The shell goes on with the same bar.
    auto shell = Ioo::GameManager();
    if (shell && !shell->UISliderLoadProgress) shell->UISliderLoadProgress = m_LoadSlider;
    m_LoadSlider->SetValue(value);
}

void AssetLoading::SetTipValue(const std::string& text) {
    SetText(m_LoadTipText, text);
}

void AssetLoading::SetMessage(LoadErrorType type, int64_t size) {
    m_LoadErrorType = type;
    const auto& config = Constants::Instance().ConfigFile;
    const MessageTextInfo* message = config ? config->MessageTextInfoDic.TryGet(type) : nullptr;
    SetActive(m_MessageTextBox, message != nullptr);
    if (!message) return;
    SetText(m_MessageTitle, message->Title);
    SetText(m_MessageText, engine::Format(message->Content, engine::Format("({0:F2}MB)", Megabytes(size))));
    SetText(m_NormalFanHuiLabel, message->LeftButton);
    SetText(m_NormalQueDingLabel, message->RightButton);
    SetText(m_SpecialQueDingLabel, message->RightButton);
    SetMessageButtonType(message->ButtonType);
}

void AssetLoading::SetMessageButtonType(int type) {
    SetActive(m_NormalButton, type == 1);
    SetActive(m_SpecialButton, type == 2);
}

void AssetLoading::Hide() {
    SetActive(m_Texture, false);
    SetActive(m_LoadSlider, false);
    SetActive(m_Percent, false);
    SetActive(m_LoadTipText, false);
}

void AssetLoading::OnNormalFanHuiButtonButton(const Object& /*button*/) {
    if (m_LoadErrorType != LET_SelectDownload) return engine::App::Get().Quit();
    EventDispatcher::TriggerEvent(Events::AssetLoadEvent::Load, 0.02f);
    HideMessageTextBox({Ref(this), [this] {
                            if (m_AsyncDownload) m_AsyncDownload->Close();
                        }});
}

void AssetLoading::OnNormalQueDingButton(const Object& /*button*/) {
    switch (m_LoadErrorType) {
        case LET_Download4GNet:
        case LET_DownloadNetError:
        case LET_DownloadError:
        case LET_AssetInitError1:
            Logger::Log("下载资源异常异常！！！");
            return HideMessageTextBox({this, &AssetLoading::DetectNetwork});
        case LET_MustDownload:
        case LET_SelectDownload:
            return HideMessageTextBox({this, &AssetLoading::ContinueDownload});
        case LET_VersionError:
            if (CSDKManager::sdkName() != CSDKManager::SDK_Ombrel) return OpenPackageURL();
            return CSDKManager::GetPackageURL(
                "", {Ref(this), [this](const std::shared_ptr<CSDKResultData>&) { OpenPackageURL(); }});
        default:
            engine::App::Get().Quit();
    }
}

void AssetLoading::OnSpecialQueDingButton(const Object& /*button*/) {
    engine::App::Get().Quit();
}

void AssetLoading::HideMessageTextBox(const Callback<>& action) {
    SetActive(m_MessageTextBox, false);
    UtilityTools::StartCoroutine(Delayed(action));
}

engine::Routine AssetLoading::Delayed(Callback<> action) {
    co_await engine::EndOfFrame();
    co_await engine::EndOfFrame();
    action();
}

engine::Routine AssetLoading::AwaitNetwork() {
    const engine::Clock& clock = engine::App::Get().Clock;
    float start = clock.RealTime();
    while (!UtilityTools::NetAvailable() && clock.RealTime() - start < 2) co_await engine::NextFrame();
    co_await engine::NextFrame();
    ContinueDownload();
}

void AssetLoading::ContinueDownload() {
    if (m_AsyncDownload) m_AsyncDownload->ContinueDownload();
}

void AssetLoading::OpenPackageURL() {
    std::string address = CSDKManager::packageUrl();
    if (address.empty()) {
        Logger::LogError("当前下载的游戏包地址为空！！！");
        address = m_PackageURL;
    } else {
        Logger::Log("当前下载的游戏包地址为:" + address);
    }
    engine::Single<engine::Device>().OpenAddress(address);
}
