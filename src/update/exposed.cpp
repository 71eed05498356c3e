#include "exposed.h"

#include "assets/asset_manifest.h"
#include "engine/members/describe.h"
#include "engine/widgets/label.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/slider.h"
#include "scripting/lua_script_mgr.h"
#include "ui/load_prompt_manager.h"
#include "update/asset_loading.h"
#include "update/on_demand/web_bundle_download_panel.h"
#include "update/on_demand/web_bundle_manager.h"
#include "update/on_demand/web_bundle_prompt_manager.h"

using engine::Describe;

// What the template of the update screen sets.
static void ExposeUpdateScreen() {
    Describe<AssetLoading>("AssetLoading")
        .Base<engine::Component>()
        .Fields<&AssetLoading::m_LoadTipText, &AssetLoading::m_LoadSlider, &AssetLoading::m_Percent,
                &AssetLoading::m_Texture, &AssetLoading::m_MessageTextBox, &AssetLoading::m_MessageTitle,
                &AssetLoading::m_MessageText, &AssetLoading::m_NormalButton, &AssetLoading::m_NormalFanHuiButton,
                &AssetLoading::m_NormalFanHuiLabel, &AssetLoading::m_NormalQueDingButton,
                &AssetLoading::m_NormalQueDingLabel, &AssetLoading::m_SpecialButton,
                &AssetLoading::m_SpecialQueDingButton, &AssetLoading::m_SpecialQueDingLabel,
                &AssetLoading::m_PackageURL>();
}

static void ExposeOnDemandBundles() {
    using Info = WebBundleInfo;
    Describe<Info>("WebBundleInfo")
        .Fields<&Info::retry, &Info::errorTime, &Info::state, &Info::downloadBytes>()
        .Part<&Info::bundleInfo>()
        .Properties<&Info::hash, &Info::intState, &Info::totalBytes, &Info::progress>();
    using Manager = CWebBundleManager;
    Describe<Manager>("CWebBundleManager")
        .Base<engine::Component>()
        .Property<&Manager::Instance>()
        .Transient<&Manager::BundlesSize, &Manager::DownloadSize>()
        .ReadOnly<&Manager::CurrentInfo>()
        .Methods<&Manager::DownloadBundle, &Manager::StopDownload, &Manager::StartDownload, &Manager::IsDownload,
                 &Manager::IsWebBundle, &Manager::Contains, &Manager::IsComplete, &Manager::IsLoading,
                 &Manager::GetLoadingCount, &Manager::GetErrorCount, &Manager::GetInfo>();
    using Prompt = CWebBundlePromptManager;
    Describe<Prompt>("CWebBundlePromptManager")
        .Base<engine::Component>()
        .Properties<&Prompt::IsTwBranch, &Prompt::LoadPromptManager, &Prompt::WebBundleManager, &Prompt::LuaMgr>()
        .Methods<&Prompt::OnConfirm, &Prompt::Retry>();
    Describe<CWebBundleDownloadPanel>("CWebBundleDownloadPanel").Base<engine::Component>().Hidden();
}

void ExposeUpdate() {
    ExposeUpdateScreen();
    ExposeOnDemandBundles();
}
