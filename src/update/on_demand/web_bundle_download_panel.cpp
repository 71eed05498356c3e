#include "update/on_demand/web_bundle_download_panel.h"

#include "core/ioo.h"
#include "engine/base/format.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/label.h"
#include "tables/find.h"
#include "tables/records/txt_info.h"
#include "ui/panel_manager.h"
#include "update/on_demand/web_bundle_manager.h"
#include "update/on_demand/web_bundle_prompt_manager.h"

void CWebBundleDownloadPanel::Awake() {
    using Self = CWebBundleDownloadPanel;
    m_WebBundleManager = CWebBundleManager::Instance();
    Listen("Content/Button-QueDing", &Self::OnConfirm);
    Listen("Content/Button-FanHui", &Self::OnCancel);
    Listen("State/Button", &Self::OnState);
    Listen("DownContent/Button-Pause", &Self::OnPauseDownload);
    Listen("DownContent/Button-Continue", &Self::OnContinueDownload);
    Listen("DownContent/Button-FanHui", &Self::OnBack);
    UpdateButtons();
}

void CWebBundleDownloadPanel::Listen(const char* button, void (CWebBundleDownloadPanel::*onClick)()) {
    engine::EventListener::Of(Host().Find(button))->Click +=
        {engine::Ref(this), [this, onClick](const engine::Ref<engine::SceneObject>&) { (this->*onClick)(); }};
}

void CWebBundleDownloadPanel::SetActive(const char* part, bool active) {
    Host().Find(part)->SetActive(active);
}

void CWebBundleDownloadPanel::SetText(const char* label, const std::string& text) {
    Host().Find(label)->Get<engine::Label>()->SetText(text);
}

void CWebBundleDownloadPanel::LoadScenePrompt(const std::shared_ptr<BundleInfo>& bundleInfo,
                                              const engine::Callback<bool>& callback) {
    m_BundleInfo = bundleInfo;
    m_Callback = callback;
    SetActive("Content", true);
    SetText("Content/Label-Content", engine::Format(Text(9075), GetSizeText(bundleInfo->Length)));
}

void CWebBundleDownloadPanel::OnConfirm() {
    Answer(true);
}

void CWebBundleDownloadPanel::OnCancel() {
    engine::App::Get().Quit();
    Answer(false);
}

void CWebBundleDownloadPanel::Answer(bool isOk) {
    m_Callback(isOk);
    SetActive("Content", false);
}

void CWebBundleDownloadPanel::ShowPercent() {
    SetActive("State", true);
    UpdateButtons();
}

void CWebBundleDownloadPanel::OnState() {
    SetActive("DownContent", true);
    UpdateButtons();
    UpdateDetails();
}

void CWebBundleDownloadPanel::OnPauseDownload() {
    m_WebBundleManager->StopDownload();
    UpdateButtons();
}

void CWebBundleDownloadPanel::OnContinueDownload() {
    m_WebBundleManager->StartDownload();
    UpdateButtons();
}

void CWebBundleDownloadPanel::OnBack() {
    SetActive("DownContent", false);
}

void CWebBundleDownloadPanel::UpdateButtons() {
    bool isLoading = m_WebBundleManager->IsLoading();
    SetActive("DownContent/Button-Pause", isLoading);
    SetActive("State/Button/Label", isLoading);
    SetActive("DownContent/Button-Continue", !isLoading);
    SetActive("State/Button/Icon", !isLoading);
}

void CWebBundleDownloadPanel::UpdateDetails() {
    std::string text = Text(9077);
    if (text.empty() || text == "此文本不存在") text = "正在下载场景资源, 总大小{0:N2}, 已下载{1:N2}";
    SetText("DownContent/Label-Content", engine::Format(text, GetSizeText(m_WebBundleManager->BundlesSize),
                                                        GetSizeText(m_WebBundleManager->DownloadSize)));
}

void CWebBundleDownloadPanel::OnProgressCallback(float percent) {
    SetText("State/Button/Label", engine::Format("{0:N0}%", percent * 100));
    UpdateDetails();
}

void CWebBundleDownloadPanel::OnFinishCallback() {
    Ioo::PanelManager()->DisablePanel(ENUM_PANEL_WEBBUNDLE, -1, true);
}

void CWebBundleDownloadPanel::Close() {
    m_BundleInfo = nullptr;
    m_Callback = nullptr;
    OnFinishCallback();
}

std::string CWebBundleDownloadPanel::GetSizeText(int64_t length) {
    if (length <= 1048576) return engine::Format("{0}K", length / 1024);
    return engine::Format("{0}M", CWebBundlePromptManager::ToMegabytes(length));
}
