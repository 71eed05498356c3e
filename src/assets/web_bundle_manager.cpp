#include "assets/web_bundle_manager.h"

#include "assets/asset_manager.h"

using engine::Ref;
using Bundle = std::shared_ptr<BundleInfo>;

namespace {

struct FirstManager {
    Ref<CWebBundleManager> Manager;
};

}  // namespace

Ref<CWebBundleManager> CWebBundleManager::Instance() {
    return engine::Single<FirstManager>().Manager;
}

void CWebBundleManager::Awake() {
    Ref<CWebBundleManager>& first = engine::Single<FirstManager>().Manager;
    if (!first) first = this;
}

void CWebBundleManager::DownloadBundle(const Bundle&, const engine::Callback<bool>& callback) {
    callback(false);
}

void CWebBundleManager::StartDownload() {}

void CWebBundleManager::StopDownload() {}

std::shared_ptr<WebBundleInfo> CWebBundleManager::GetInfo(const Bundle& bundle) const {
    const auto* info = bundle ? m_Bundles.TryGet(bundle->Hash) : nullptr;
    return info ? *info : nullptr;
}

bool CWebBundleManager::IsWebBundle(const Bundle& bundle) const {
    return bundle && bundle->DownloadMode == BundleDownloadMode::Web;
}

bool CWebBundleManager::IsDownload(const Bundle& bundle) const {
    auto info = GetInfo(bundle);
    return info && info->state == WebBundleInfo::State::Downloaded;
}
