#include "update/on_demand/web_bundle_prompt_manager.h"

#include <cmath>

#include "assets/asset_manager.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "engine/base/format.h"
#include "engine/members/type_of.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/txt_info.h"
#include "ui/load_prompt_manager.h"
#include "update/on_demand/web_bundle_manager.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Ref;
using Notice = Events::DownloadEvent;

static void CallScripts(const char* function, const engine::Value::List& arguments = {}) {
    LuaScriptMgr::Instance().CallLuaFunction(std::string("WebDownloadPanel.") + function, arguments);
}

bool CWebBundlePromptManager::IsTwBranch() {
    return Constants::Instance().branch == "tw";
}

Ref<CLoadPromptManager> CWebBundlePromptManager::LoadPromptManager() {
    return Ioo::User()->LoadPromptManager;
}

Ref<CWebBundleManager> CWebBundlePromptManager::WebBundleManager() {
    return Ioo::AssetBundleManager()->WebBundleManager;
}

LuaScriptMgr& CWebBundlePromptManager::LuaMgr() const {
    return LuaScriptMgr::Instance();
}

void CWebBundlePromptManager::Start() {
    using Self = CWebBundlePromptManager;
    EventDispatcher::AddEventListener<Info, Answer>(Notice::DownloadWebBundleConfirm, {this, &Self::OnDownloadConfirm});
    EventDispatcher::AddEventListener<Info>(Notice::WebBundleDownloaded, {this, &Self::OnDownloaded});
    EventDispatcher::AddEventListener<Info>(Notice::WebBundleDownloadProgress, {this, &Self::OnProgress});
    EventDispatcher::AddEventListener<Info>(Notice::WebBundleDownloadError, {this, &Self::OnError});
    EventDispatcher::AddEventListener<>(Notice::WebBundleDownloadFinish, {this, &Self::OnFinish});
}

void CWebBundlePromptManager::OnDownloadConfirm(const Info& info, const Answer& callback) {
    Forget();
    m_WebBundleInfo = info;
    m_DownloadCallback = callback;
    // During the background pass the player has agreed already.
    if (IsTwBranch() || !WebBundleManager()->IsLoading())
        CallScripts("DownloadConfirm", {info});
    else
        DownloadPending();
}

void CWebBundlePromptManager::OnConfirm(bool isOk) {
    if (isOk)
        Retry();
    else
        OnComplete(false);
}

void CWebBundlePromptManager::Retry() {
    if (IsTwBranch())
        WebBundleManager()->StartDownload();
    else if (m_WebBundleInfo)
        DownloadPending();
}

void CWebBundlePromptManager::DownloadPending() {
    // Meanwhile somebody may wait for another bundle.
    WebBundleManager()->DownloadBundle(m_WebBundleInfo->bundleInfo, [this, mine = m_Request.Join()](bool success) {
        if (mine) OnComplete(success);
    });
}

void CWebBundlePromptManager::Forget() {
    m_Request.End();
    m_WebBundleInfo = nullptr;
    m_DownloadCallback = nullptr;
}

void CWebBundlePromptManager::OnComplete(bool success) {
    Answer callback = m_DownloadCallback;
    Forget();
    callback(success);
    if (auto prompt = LoadPromptManager()) prompt->ResetMessage();
}

void CWebBundlePromptManager::OnDownloaded(const Info& info) {
    CallScripts("DownloadComplete", {info});
}

bool CWebBundlePromptManager::IsPending(const Info& info) const {
    return m_WebBundleInfo && m_WebBundleInfo->hash() == info->hash();
}

void CWebBundlePromptManager::OnProgress(const Info& info) {
    CallScripts("DownloadProgress", {info});
    if (IsTwBranch() ? m_WebBundleInfo != nullptr : IsPending(info)) ShowProgress();
}

void CWebBundlePromptManager::OnError(const Info& info) {
    if (!IsTwBranch()) return CallScripts("DownloadError", {info, IsPending(info)});
    // The scripts hear of failures once all bundles have been tried.
    auto bundles = WebBundleManager();
    if (bundles->GetLoadingCount() == 0 && bundles->GetErrorCount() > 0) CallScripts("DownloadError", {info, true});
}

void CWebBundlePromptManager::OnFinish() {
    CallScripts("DownloadFinish");
    if (IsTwBranch()) OnComplete(true);
}

double CWebBundlePromptManager::ToMegabytes(int64_t bytes) {
    return std::nearbyint(double(float(bytes) * (1.0f / 1048576)) * 100) / 100;
}

void CWebBundlePromptManager::ShowProgress() {
    auto bundles = WebBundleManager();
    int64_t total = IsTwBranch() ? bundles->BundlesSize : m_WebBundleInfo->totalBytes();
    int64_t done = IsTwBranch() ? bundles->DownloadSize : m_WebBundleInfo->downloadBytes;
    std::string size = total > 1048576 ? engine::Format("{0:F2}/{1:F2}M", ToMegabytes(done), ToMegabytes(total))
                                       : engine::Format("{0}/{1}K", done / 1024, total / 1024);
    const std::string text = Text(9076);
    if (auto prompt = LoadPromptManager()) prompt->SetMessage(text.empty() ? size : engine::Format(text, size));
}
