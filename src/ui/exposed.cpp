#include "exposed.h"

#include "effects/particle_manager.h"
#include "engine/cameras/camera.h"
#include "engine/members/describe.h"
#include "engine/widgets/atlas.h"
#include "engine/widgets/bitmap_font.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/widget_root.h"
#include "net/byte_buffer.h"
#include "tables/records/load_prompt.h"
#include "tables/records/model_res_info.h"
#include "tables/records/panel_name_info.h"
#include "ui/3d_scene_ui_manager.h"
#include "ui/base_lua.h"
#include "ui/hud/ui_hud.h"
#include "ui/load_prompt_manager.h"
#include "ui/panel_jump_manager.h"
#include "ui/panel_manager.h"
#include "ui/root_ui.h"
#include "ui/screen_ratio.h"
#include "ui/ui_anchor_adaptive.h"
#include "ui/ui_atlas_manager.h"
#include "ui/ui_loading.h"
#include "ui/ui_loading_sprite.h"
#include "ui/ui_localiztion.h"
#include "ui/ui_manager.h"
#include "ui/ui_tooltip.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"

using engine::Component;
using engine::Describe;
using engine::Takes;
using Object = const engine::Ref<engine::SceneObject>&;

static void ExposePanelManager() {
    using Panels = CPanelManager;
    using Request = CPanelManager::PanelData;
    Describe<Request>("CPanelManager.PanelData")
        .Hidden()
        .Fields<&Request::PanelID, &Request::CausePanelID, &Request::Active, &Request::table, &Request::PanelParameter,
                &Request::CreateFinish>()
        .ReadOnly<&Request::PanelNameInfo>();
    Describe<Panels>("CPanelManager")
        .Base<Component>()
        .Property<&Panels::GuiCamera>()
        .ReadOnly<&Panels::M_3dSceneUIManager, &Panels::PlayerUIHUDManager, &Panels::JumpMng>()
        .Transient<&Panels::PanelOpenEvent, &Panels::PanelCloseEvent, &Panels::UpdateBorder,
                   &Panels::m_OpenPanelsByPanelID, &Panels::m_CreatePanelFinish, &Panels::ToolTipPanelID,
                   &Panels::m_PanelUIEffects>()
        .Methods<&Panels::GetScreenRatio, &Panels::GetUIRoot, &Panels::Get2DCamera, &Panels::GetUIAtlasManager,
                 &Panels::CreateWholePanel, &Panels::CreatePanel, Takes<int>(&Panels::IsOpenPanel),
                 &Panels::IsExistsPanel, &Panels::GetPanel, &Panels::GetPanelId, &Panels::EnablePanel,
                 Takes<int, int, bool>(&Panels::DisablePanel), Takes<Object>(&Panels::DisablePanel),
                 &Panels::DestroyPanel, &Panels::DestroyAllPanelsExceptThis, &Panels::DestroyAllPanelsExcepts,
                 &Panels::DestroyAllPanel, &Panels::DestroyAllPanelsExceptChangeLoadingPanel,
                 &Panels::DisableAllPanelsExceptThis, &Panels::SetSceneUIdataByLua, &Panels::SetSceneUIObjNotShowByLua,
                 &Panels::HasSecondPanelOpened, &Panels::SetBackgroundShadow, &Panels::DealEscapeEvent,
                 &Panels::GetOpenedPanelIds, &Panels::AddPanelEffect, &Panels::ClearPanelEffect>();
    using Jumps = CPanelJumpManager;
    Describe<Jumps>("CPanelJumpManager")
        .Hidden()
        .Field<&Jumps::IsLoadingJumpPanels>()
        .Methods<&Jumps::DealOpenPanelJumpData, &Jumps::DealClosePanelJumpData, &Jumps::AddAfterLoadSceneOpen,
                 &Jumps::DealJumpScene, &Jumps::AfterLoadSceneOpenPanels, &Jumps::DealCreatePanelInLoadingJumpPanels,
                 &Jumps::GetRelatedPanelIDsByCausePanelID, &Jumps::FindCausePanelIDInOpenPanels,
                 &Jumps::CannotFinishLoadingClear, &Jumps::ClearData, &Jumps::AfterCreateNeedOpenPanel>();
}

static void ExposeBaseLua() {
    Describe<BaseLua>("BaseLua")
        .Base<Component>()
        .Transient<&BaseLua::InitSuccess, &BaseLua::PanelParameter, &BaseLua::CurrentPanelData>()
        .Property<&LuaScriptMgr::Instance>("luaMgr")
        .Methods<&BaseLua::Start, &BaseLua::Update, &BaseLua::OnDestroy>()
        // The scripts may still call these two. The first does nothing, the second gives the panel's object.
        .Method<[](BaseLua&, const engine::Value&, const std::string&) {}>("OnInit")
        .Method<[](BaseLua& self, const std::string&) { return engine::Ref(&self.Host()); }>("GetGameObject");
}

static void ExposeSceneUI() {
    using Views = C3DSceneUIManager;
    Describe<Views>("C3DSceneUIManager")
        .Base<Component>()
        .Hidden()
        .Transient<&Views::IsHave3DSceneUI>()
        .ReadOnly<&Views::Camera3D>()
        .Methods<&Views::SceneUIInit, &Views::SetCameraState, &Views::GetRenderSetting,
                 &Views::SetMainCameraBeautifyCompState, &Views::SetSceneUIDataShowByPanelID,
                 &Views::SetSceneUIDataNotShowByPanelID, &Views::DontShowAnything, &Views::SetRenderSettingColor,
                 &Views::SetBackgroundShadow, &Views::SetSceneUIDataByPanelID, &Views::SetSceneUIObjNotShowByPanelID,
                 &Views::SetSceneUIDataThroughLua, &Views::GetMatchInfo, &Views::ShowModel, &Views::ShowCampModel,
                 &Views::ShowTeamModel, &Views::Create3dUIPlayer, &Views::CreateFinish, &Views::RemoveEffects,
                 &Views::DealWithPlayEffect, &Views::UpdateEquipEffect, &Views::GetModelInfoByCrid,
                 &Views::UpdatePlayerModel, &Views::UpdatePlayerEffects, &Views::SetEffectDeactive>();
}

static void ExposeAtlases() {
    using Atlases = CUIAtlasManager;
    using Info = Atlases::CResourceBaseInfo;
    engine::DescribeEnum<Atlases::EResType>("CUIAtlasManager.EResType");
    Describe<Info>("CUIAtlasManager.CResourceBaseInfo")
        .Constructor<const std::string&, Atlases::EResType>()
        .Fields<&Info::m_EResBaseType, &Info::m_strResName>();
    Describe<Atlases>("CUIAtlasManager")
        .Base<Component>()
        .Methods<&Atlases::GetAssetAltas, &Atlases::GetAssetFont, &Atlases::GetAssetUIFont,
                 &Atlases::AddAssetResource>()
        // Scripts get nil here.
        .Method<[](Atlases&, const std::string&) { return engine::Value(); }>("GetAssetResource")
        .Methods<&Atlases::ClearData, &Atlases::InitUIAlatsAndFont, &Atlases::SetChildrenAtlas,
                 &Atlases::LoadAssetResource>();
}

static void ExposeLoadingScreen() {
    using Prompts = CLoadPromptManager;
    Describe<Prompts>("CLoadPromptManager")
        .Base<Component>()
        .Hidden()
        .ReadOnly<&Prompts::LoadPrompts>()
        .Methods<&Prompts::Initialize, &Prompts::InitUI, &Prompts::GetLoadPrompts, &Prompts::GetLoadPromptInfo,
                 &Prompts::SetMessage, &Prompts::ResetMessage, &Prompts::ClearData>();
    Describe<CUILoading>("CUILoading").Base<Component>().Hidden().Field<&CUILoading::slider>();
    Describe<CUILoadingSprite>("CUILoadingSprite")
        .Base<Component>()
        .Hidden()
        .Fields<&CUILoadingSprite::m_spriteProgress, &CUILoadingSprite::m_Label>()
        .Methods<&CUILoadingSprite::InitShow, &CUILoadingSprite::GetProgressValue>();
    Describe<CUIKeepLoadValue>("CUIKeepLoadValue")
        .Base<Component>()
        .Hidden()
        .Method<&CUIKeepLoadValue::SetProgressBarValueSame>();
}

// The components that templates carry to fit the screen's shape.
static void ExposeScreenRatio() {
    using Border = CUIAnchorAdaptive;
    Describe<Border>("CUIAnchorAdaptive")
        .Base<Component>()
        .Hidden()
        .Fields<&Border::m_UIRoot, &Border::m_UISpriteAdaptiveLeft, &Border::m_UISpriteAdaptiveRight,
                &Border::m_UISpriteAdaptiveTop, &Border::m_UISpriteAdaptiveBotttom>();
    Describe<UIParticleResolutionAdaptive>("UIParticleResolutionAdaptive")
        .Base<Component>()
        .Hidden()
        .Field<&UIParticleResolutionAdaptive::baseScale>();
    Describe<MyStrech>("MyStrech")
        .Base<Component>()
        .Hidden()
        .Fields<&MyStrech::agin, &MyStrech::scale_base, &MyStrech::base_width, &MyStrech::base_height>();
    Describe<CUIFixedPos>("CUIFixedPos").Base<Component>().Hidden().Field<&CUIFixedPos::aspectRatio1LocalPos>();
    Describe<CUIKeepOffset>("CUIKeepOffset").Base<Component>().Hidden();
}

static void ExposeRoots() {
    Describe<UIManager>("UIManager").Base<Component>().Hidden();
    Describe<RootUICamera>("RootUICamera").Base<Component>().Hidden();
    Describe<RootUIHUD>("RootUIHUD").Base<Component>().Hidden();
    Describe<RootUIPanel>("RootUIPanel").Base<Component>().Hidden();
    Describe<CUILocaliztion>("CUILocaliztion")
        .Base<Component>()
        .Hidden()
        .Field<&CUILocaliztion::m_iLabelID>()
        // Writing anything fills the label again.
        .Property<[](CUILocaliztion&) { return true; }, [](CUILocaliztion& self, bool) { self.SetLabelContent(); }>(
            "m_bUpdateText")
        .Methods<&CUILocaliztion::SetLabelContent, &CUILocaliztion::SetLabelText>();
    Describe<CUITooltip>("CUITooltip")
        .Base<engine::EventListener>()
        .Property<[] { return CUITooltip::onTooltip(); },
                  [](const CUITooltip::OnTooltip& show) { CUITooltip::onTooltip() = show; }>("onTooltip")
        .Property<&CUITooltip::current>()
        .Transient<&CUITooltip::panelId, &CUITooltip::data, &CUITooltip::position>()
        .Methods<&CUITooltip::Get, &CUITooltip::ShowTooltip>();
    Describe<CUITooltipPanel>("CUITooltipPanel").Base<Component>().Hidden();
}

void ExposeUi() {
    ExposePanelManager();
    ExposeBaseLua();
    ExposeSceneUI();
    ExposeAtlases();
    ExposeLoadingScreen();
    ExposeScreenRatio();
    ExposeRoots();
}
