#pragma once

#include <memory>
#include <string>

#include "engine/objects/component.h"

class CWebBundleManager;
struct BundleInfo;

// The panel of the on-demand bundles: a question before a download, a badge with the progress of the background pass,
// and its details with a button to pause it and one to go on.
class CWebBundleDownloadPanel final : public engine::Component {
 public:
    void Awake() override;

    // Asks whether this bundle may be downloaded.
    void LoadScenePrompt(const std::shared_ptr<BundleInfo>& bundleInfo, const engine::Callback<bool>& callback);
    // Shows the badge.
    void ShowPercent();
    // 0 to 1.
    void OnProgressCallback(float percent);
    void OnFinishCallback();
    void Close();

    static std::string GetSizeText(int64_t length);

 private:
    void Listen(const char* button, void (CWebBundleDownloadPanel::*onClick)());
    void SetActive(const char* part, bool active);
    void SetText(const char* label, const std::string& text);

    void OnConfirm();
    void OnCancel();
    void OnState();
    void OnPauseDownload();
    void OnContinueDownload();
    void OnBack();
    void Answer(bool isOk);
    void UpdateButtons();
    void UpdateDetails();

    engine::Ref<CWebBundleManager> m_WebBundleManager;
    // The question.
    std::shared_ptr<BundleInfo> m_BundleInfo;
    engine::Callback<bool> m_Callback;
};
