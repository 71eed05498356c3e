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
        .Field<&Request::PanelID>("PanelID")
        .Field<&Request::CausePanelID>("CausePanelID")
        .Field<&Request::Active>("Active")
        .ReadOnly<&Request::PanelNameInfo>("PanelNameInfo")
        .Field<&Request::table>("table")
        .Field<&Request::PanelParameter>("PanelParameter")
        .Field<&Request::CreateFinish>("CreateFinish");
    Describe<Panels>("CPanelManager")
        .Base<Component>()
        .Property<&Panels::GuiCamera>("GuiCamera")
        .ReadOnly<&Panels::M_3dSceneUIManager>("M_3dSceneUIManager")
        .ReadOnly<&Panels::PlayerUIHUDManager>("PlayerUIHUDManager")
        .ReadOnly<&Panels::JumpMng>("JumpMng")
        .Transient<&Panels::PanelOpenEvent>("PanelOpenEvent")
        .Transient<&Panels::PanelCloseEvent>("PanelCloseEvent")
        .Transient<&Panels::UpdateBorder>("UpdateBorder")
        .Transient<&Panels::m_OpenPanelsByPanelID>("m_OpenPanelsByPanelID")
        .Transient<&Panels::m_CreatePanelFinish>("m_CreatePanelFinish")
        .Transient<&Panels::ToolTipPanelID>("ToolTipPanelID")
        .Transient<&Panels::m_PanelUIEffects>("m_PanelUIEffects")
        .Method<&Panels::GetScreenRatio>("GetScreenRatio")
        .Method<&Panels::GetUIRoot>("GetUIRoot")
        .Method<&Panels::Get2DCamera>("Get2DCamera")
        .Method<&Panels::GetUIAtlasManager>("GetUIAtlasManager")
        .Method<&Panels::CreateWholePanel>("CreateWholePanel")
        .Method<&Panels::CreatePanel>("CreatePanel")
        .Method<Takes<int>(&Panels::IsOpenPanel)>("IsOpenPanel")
        .Method<&Panels::IsExistsPanel>("IsExistsPanel")
        .Method<&Panels::GetPanel>("GetPanel")
        .Method<&Panels::GetPanelId>("GetPanelId")
        .Method<&Panels::EnablePanel>("EnablePanel")
        .Method<Takes<int, int, bool>(&Panels::DisablePanel)>("DisablePanel")
        .Method<Takes<Object>(&Panels::DisablePanel)>("DisablePanel")
        .Method<&Panels::DestroyPanel>("DestroyPanel")
        .Method<&Panels::DestroyAllPanelsExceptThis>("DestroyAllPanelsExceptThis")
        .Method<&Panels::DestroyAllPanelsExcepts>("DestroyAllPanelsExcepts")
        .Method<&Panels::DestroyAllPanel>("DestroyAllPanel")
        .Method<&Panels::DestroyAllPanelsExceptChangeLoadingPanel>("DestroyAllPanelsExceptChangeLoadingPanel")
        .Method<&Panels::DisableAllPanelsExceptThis>("DisableAllPanelsExceptThis")
        .Method<&Panels::SetSceneUIdataByLua>("SetSceneUIdataByLua")
        .Method<&Panels::SetSceneUIObjNotShowByLua>("SetSceneUIObjNotShowByLua")
        .Method<&Panels::HasSecondPanelOpened>("HasSecondPanelOpened")
        .Method<&Panels::SetBackgroundShadow>("SetBackgroundShadow")
        .Method<&Panels::DealEscapeEvent>("DealEscapeEvent")
        .Method<&Panels::GetOpenedPanelIds>("GetOpenedPanelIds")
        .Method<&Panels::AddPanelEffect>("AddPanelEffect")
        .Method<&Panels::ClearPanelEffect>("ClearPanelEffect");
    using Jumps = CPanelJumpManager;
    Describe<Jumps>("CPanelJumpManager")
        .Hidden()
        .Field<&Jumps::IsLoadingJumpPanels>("IsLoadingJumpPanels")
        .Method<&Jumps::DealOpenPanelJumpData>("DealOpenPanelJumpData")
        .Method<&Jumps::DealClosePanelJumpData>("DealClosePanelJumpData")
        .Method<&Jumps::AddAfterLoadSceneOpen>("AddAfterLoadSceneOpen")
        .Method<&Jumps::DealJumpScene>("DealJumpScene")
        .Method<&Jumps::AfterLoadSceneOpenPanels>("AfterLoadSceneOpenPanels")
        .Method<&Jumps::DealCreatePanelInLoadingJumpPanels>("DealCreatePanelInLoadingJumpPanels")
        .Method<&Jumps::GetRelatedPanelIDsByCausePanelID>("GetRelatedPanelIDsByCausePanelID")
        .Method<&Jumps::FindCausePanelIDInOpenPanels>("FindCausePanelIDInOpenPanels")
        .Method<&Jumps::CannotFinishLoadingClear>("CannotFinishLoadingClear")
        .Method<&Jumps::ClearData>("ClearData")
        .Method<&Jumps::AfterCreateNeedOpenPanel>("AfterCreateNeedOpenPanel");
}

static void ExposeBaseLua() {
    Describe<BaseLua>("BaseLua")
        .Base<Component>()
        .Transient<&BaseLua::InitSuccess>("InitSuccess")
        .Transient<&BaseLua::PanelParameter>("PanelParameter")
        .Transient<&BaseLua::CurrentPanelData>("CurrentPanelData")
        .Property<&LuaScriptMgr::Instance>("luaMgr")
        .Method<&BaseLua::Start>("Start")
        .Method<&BaseLua::Update>("Update")
        .Method<&BaseLua::OnDestroy>("OnDestroy")
        // These two are left over: the scripts may still call them.
        .Method<[](BaseLua&, const engine::Value&, const std::string&) {}>("OnInit")
        .Method<[](BaseLua& self, const std::string&) { return engine::Ref(&self.Host()); }>("GetGameObject");
}

static void ExposeSceneUI() {
    using Views = C3DSceneUIManager;
    Describe<Views>("C3DSceneUIManager")
        .Base<Component>()
        .Hidden()
        .Transient<&Views::IsHave3DSceneUI>("IsHave3DSceneUI")
        .ReadOnly<&Views::Camera3D>("Camera3D")
        .Method<&Views::SceneUIInit>("SceneUIInit")
        .Method<&Views::SetCameraState>("SetCameraState")
        .Method<&Views::GetRenderSetting>("GetRenderSetting")
        .Method<&Views::SetMainCameraBeautifyCompState>("SetMainCameraBeautifyCompState")
        .Method<&Views::SetSceneUIDataShowByPanelID>("SetSceneUIDataShowByPanelID")
        .Method<&Views::SetSceneUIDataNotShowByPanelID>("SetSceneUIDataNotShowByPanelID")
        .Method<&Views::DontShowAnything>("DontShowAnything")
        .Method<&Views::SetRenderSettingColor>("SetRenderSettingColor")
        .Method<&Views::SetBackgroundShadow>("SetBackgroundShadow")
        .Method<&Views::SetSceneUIDataByPanelID>("SetSceneUIDataByPanelID")
        .Method<&Views::SetSceneUIObjNotShowByPanelID>("SetSceneUIObjNotShowByPanelID")
        .Method<&Views::SetSceneUIDataThroughLua>("SetSceneUIDataThroughLua")
        .Method<&Views::GetMatchInfo>("GetMatchInfo")
        .Method<&Views::ShowModel>("ShowModel")
        .Method<&Views::ShowCampModel>("ShowCampModel")
        .Method<&Views::ShowTeamModel>("ShowTeamModel")
        .Method<&Views::Create3dUIPlayer>("Create3dUIPlayer")
        .Method<&Views::CreateFinish>("CreateFinish")
        .Method<&Views::RemoveEffects>("RemoveEffects")
        .Method<&Views::DealWithPlayEffect>("DealWithPlayEffect")
        .Method<&Views::UpdateEquipEffect>("UpdateEquipEffect")
        .Method<&Views::GetModelInfoByCrid>("GetModelInfoByCrid")
        .Method<&Views::UpdatePlayerModel>("UpdatePlayerModel")
        .Method<&Views::UpdatePlayerEffects>("UpdatePlayerEffects")
        .Method<&Views::SetEffectDeactive>("SetEffectDeactive");
}

static void ExposeAtlases() {
    using Atlases = CUIAtlasManager;
    using Info = Atlases::CResourceBaseInfo;
    engine::DescribeEnum<Atlases::EResType>("CUIAtlasManager.EResType");
    Describe<Info>("CUIAtlasManager.CResourceBaseInfo")
        .Constructor<const std::string&, Atlases::EResType>()
        .Field<&Info::m_EResBaseType>("m_EResBaseType")
        .Field<&Info::m_strResName>("m_strResName");
    Describe<Atlases>("CUIAtlasManager")
        .Base<Component>()
        .Method<&Atlases::GetAssetAltas>("GetAssetAltas")
        .Method<&Atlases::GetAssetFont>("GetAssetFont")
        .Method<&Atlases::GetAssetUIFont>("GetAssetUIFont")
        .Method<&Atlases::AddAssetResource>("AddAssetResource")
        // Scripts get nothing here.
        .Method<[](Atlases&, const std::string&) { return engine::Value(); }>("GetAssetResource")
        .Method<&Atlases::ClearData>("ClearData")
        .Method<&Atlases::InitUIAlatsAndFont>("InitUIAlatsAndFont")
        .Method<&Atlases::SetChildrenAtlas>("SetChildrenAtlas")
        .Method<&Atlases::LoadAssetResource>("LoadAssetResource");
}

static void ExposeLoadingScreen() {
    using Prompts = CLoadPromptManager;
    Describe<Prompts>("CLoadPromptManager")
        .Base<Component>()
        .Hidden()
        .ReadOnly<&Prompts::LoadPrompts>("LoadPrompts")
        .Method<&Prompts::Initialize>("Initialize")
        .Method<&Prompts::InitUI>("InitUI")
        .Method<&Prompts::GetLoadPrompts>("GetLoadPrompts")
        .Method<&Prompts::GetLoadPromptInfo>("GetLoadPromptInfo")
        .Method<&Prompts::SetMessage>("SetMessage")
        .Method<&Prompts::ResetMessage>("ResetMessage")
        .Method<&Prompts::ClearData>("ClearData");
    Describe<CUILoading>("CUILoading").Base<Component>().Hidden().Field<&CUILoading::slider>("slider");
    Describe<CUILoadingSprite>("CUILoadingSprite")
        .Base<Component>()
        .Hidden()
        .Field<&CUILoadingSprite::m_spriteProgress>("m_spriteProgress")
        .Field<&CUILoadingSprite::m_Label>("m_Label")
        .Method<&CUILoadingSprite::InitShow>("InitShow")
        .Method<&CUILoadingSprite::GetProgressValue>("GetProgressValue");
    Describe<CUIKeepLoadValue>("CUIKeepLoadValue")
        .Base<Component>()
        .Hidden()
        .Method<&CUIKeepLoadValue::SetProgressBarValueSame>("SetProgressBarValueSame");
}

// What templates carry to fit the screen's shape.
static void ExposeScreenRatio() {
    using Border = CUIAnchorAdaptive;
    Describe<Border>("CUIAnchorAdaptive")
        .Base<Component>()
        .Hidden()
        .Field<&Border::m_UIRoot>("m_UIRoot")
        .Field<&Border::m_UISpriteAdaptiveLeft>("m_UISpriteAdaptiveLeft")
        .Field<&Border::m_UISpriteAdaptiveRight>("m_UISpriteAdaptiveRight")
        .Field<&Border::m_UISpriteAdaptiveTop>("m_UISpriteAdaptiveTop")
        .Field<&Border::m_UISpriteAdaptiveBotttom>("m_UISpriteAdaptiveBotttom");
    Describe<UIParticleResolutionAdaptive>("UIParticleResolutionAdaptive")
        .Base<Component>()
        .Hidden()
        .Field<&UIParticleResolutionAdaptive::baseScale>("baseScale");
    Describe<MyStrech>("MyStrech")
        .Base<Component>()
        .Hidden()
        .Field<&MyStrech::agin>("agin")
        .Field<&MyStrech::scale_base>("scale_base")
        .Field<&MyStrech::base_width>("base_width")
        .Field<&MyStrech::base_height>("base_height");
    Describe<CUIFixedPos>("CUIFixedPos")
        .Base<Component>()
        .Hidden()
        .Field<&CUIFixedPos::aspectRatio1LocalPos>("aspectRatio1LocalPos");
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
        .Field<&CUILocaliztion::m_iLabelID>("m_iLabelID")
        // Writing anything fills the label again.
        .Property<[](CUILocaliztion&) { return true; }, [](CUILocaliztion& self, bool) { self.SetLabelContent(); }>(
            "m_bUpdateText")
        .Method<&CUILocaliztion::SetLabelContent>("SetLabelContent")
        .Method<&CUILocaliztion::SetLabelText>("SetLabelText");
    Describe<CUITooltip>("CUITooltip")
        .Base<engine::EventListener>()
        .Property<[] { return CUITooltip::onTooltip(); },
                  [](const CUITooltip::OnTooltip& show) { CUITooltip::onTooltip() = show; }>("onTooltip")
        .Property<&CUITooltip::current>("current")
        .Transient<&CUITooltip::panelId>("panelId")
        .Transient<&CUITooltip::data>("data")
        .Transient<&CUITooltip::position>("position")
        .Method<&CUITooltip::Get>("Get")
        .Method<&CUITooltip::ShowTooltip>("ShowTooltip");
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
