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
        .Field<&AssetLoading::m_LoadTipText>("m_LoadTipText")
        .Field<&AssetLoading::m_LoadSlider>("m_LoadSlider")
        .Field<&AssetLoading::m_Percent>("m_Percent")
        .Field<&AssetLoading::m_Texture>("m_Texture")
        .Field<&AssetLoading::m_MessageTextBox>("m_MessageTextBox")
        .Field<&AssetLoading::m_MessageTitle>("m_MessageTitle")
        .Field<&AssetLoading::m_MessageText>("m_MessageText")
        .Field<&AssetLoading::m_NormalButton>("m_NormalButton")
        .Field<&AssetLoading::m_NormalFanHuiButton>("m_NormalFanHuiButton")
        .Field<&AssetLoading::m_NormalFanHuiLabel>("m_NormalFanHuiLabel")
        .Field<&AssetLoading::m_NormalQueDingButton>("m_NormalQueDingButton")
        .Field<&AssetLoading::m_NormalQueDingLabel>("m_NormalQueDingLabel")
        .Field<&AssetLoading::m_SpecialButton>("m_SpecialButton")
        .Field<&AssetLoading::m_SpecialQueDingButton>("m_SpecialQueDingButton")
        .Field<&AssetLoading::m_SpecialQueDingLabel>("m_SpecialQueDingLabel")
        .Field<&AssetLoading::m_PackageURL>("m_PackageURL");
}

static void ExposeOnDemandBundles() {
    using Info = WebBundleInfo;
    Describe<Info>("WebBundleInfo")
        .Field<&Info::retry>("retry")
        .Field<&Info::errorTime>("errorTime")
        .Field<&Info::bundleInfo>("bundleInfo")
        .Field<&Info::state>("state")
        .Field<&Info::downloadBytes>("downloadBytes")
        .Property<&Info::hash>("hash")
        .Property<&Info::intState>("intState")
        .Property<&Info::totalBytes>("totalBytes")
        .Property<&Info::progress>("progress");
    using Manager = CWebBundleManager;
    Describe<Manager>("CWebBundleManager")
        .Base<engine::Component>()
        .Property<&Manager::Instance>("Instance")
        .Transient<&Manager::BundlesSize>("BundlesSize")
        .Transient<&Manager::DownloadSize>("DownloadSize")
        .ReadOnly<&Manager::CurrentInfo>("CurrentInfo")
        .Method<&Manager::DownloadBundle>("DownloadBundle")
        .Method<&Manager::StopDownload>("StopDownload")
        .Method<&Manager::StartDownload>("StartDownload")
        .Method<&Manager::IsDownload>("IsDownload")
        .Method<&Manager::IsWebBundle>("IsWebBundle")
        .Method<&Manager::Contains>("Contains")
        .Method<&Manager::IsComplete>("IsComplete")
        .Method<&Manager::IsLoading>("IsLoading")
        .Method<&Manager::GetLoadingCount>("GetLoadingCount")
        .Method<&Manager::GetErrorCount>("GetErrorCount")
        .Method<&Manager::GetInfo>("GetInfo");
    using Prompt = CWebBundlePromptManager;
    Describe<Prompt>("CWebBundlePromptManager")
        .Base<engine::Component>()
        .Property<&Prompt::IsTwBranch>("IsTwBranch")
        .Property<&Prompt::LoadPromptManager>("LoadPromptManager")
        .Property<&Prompt::WebBundleManager>("WebBundleManager")
        .Property<&Prompt::LuaMgr>("LuaMgr")
        .Method<&Prompt::OnConfirm>("OnConfirm")
        .Method<&Prompt::Retry>("Retry");
    Describe<CWebBundleDownloadPanel>("CWebBundleDownloadPanel").Base<engine::Component>().Hidden();
}

void ExposeUpdate() {
    ExposeUpdateScreen();
    ExposeOnDemandBundles();
}
