#pragma once

#include <memory>
#include <string>

#include "engine/base/round.h"
#include "engine/objects/component.h"

class CLoadPromptManager;
class CWebBundleManager;
class LuaScriptMgr;
struct WebBundleInfo;

// Has the scripts ask the player before bundles are downloaded, shows how far they have come, and tells whoever waits
// for one. By the edition, one answer counts for all bundles together or for one.
class CWebBundlePromptManager final : public engine::Component {
 public:
    // Whether one answer counts for all bundles.
    static bool IsTwBranch();
    static engine::Ref<CLoadPromptManager> LoadPromptManager();
    static engine::Ref<CWebBundleManager> WebBundleManager();
    LuaScriptMgr& LuaMgr() const;

    void Start() override;

    // The player's answer, from the scripts.
    void OnConfirm(bool isOk);
    // Starts a failed download anew.
    void Retry();
    // Ends the wait for the bundle.
    void Forget();

    // Halves go to the even hundredth.
    static double ToMegabytes(int64_t bytes);

 private:
    using Info = std::shared_ptr<WebBundleInfo>;
    using Answer = engine::Callback<bool>;

    void OnDownloadConfirm(const Info& info, const Answer& callback);
    void OnDownloaded(const Info& info);
    void OnProgress(const Info& info);
    void OnError(const Info& info);
    void OnFinish();
    void OnComplete(bool success);
    void DownloadPending();
    bool IsPending(const Info& info) const;
    void ShowProgress();

    // The bundle that is waited for, and the callback that waits.
    engine::Round m_Request{this};
    Info m_WebBundleInfo;
    Answer m_DownloadCallback;
};
