#pragma once

#include "assets/asset_manifest.h"
#include "engine/objects/component.h"

// An on-demand bundle and how far it has come.
// Unfinished.
struct WebBundleInfo {
    NAMED_ENUM(State, None, NoDownload, Downloading, Downloaded, DownloadError);

    State state = State::None;
};

// Fetches the bundles that neither the package nor an update brings.
// Unfinished.
class CWebBundleManager final : public engine::Component {
 public:
    // Null for a bundle that is not fetched on demand.
    std::shared_ptr<WebBundleInfo> GetInfo(const std::shared_ptr<BundleInfo>& bundle) const {
        const auto* info = m_Bundles.TryGet(bundle->Hash);
        return info ? *info : nullptr;
    }

    // By hash.
    engine::OrderedMap<std::string, std::shared_ptr<WebBundleInfo>> m_Bundles;
};
