#include "actors/agent.h"
#include "actors/fall_item.h"
#include "assets/handle_param.h"
#include "engine/cameras/camera.h"
#include "engine/members/describe.h"
#include "engine/tweens/tween_group.h"
#include "engine/widgets/grid.h"
#include "engine/widgets/progress_bar.h"
#include "engine/widgets/sprite.h"
#include "exposed.h"
#include "net/byte_buffer.h"
#include "tables/records/buff_info.h"
#include "ui/hud/caculate_nuqi_pos.h"
#include "ui/hud/fight_value_show.h"
#include "ui/hud/ui_air_bladder_say.h"
#include "ui/hud/ui_buff_manager.h"
#include "ui/hud/ui_follow_target.h"
#include "ui/hud/ui_hud.h"
#include "ui/hud/ui_hud_fix.h"
#include "ui/hud/ui_hud_float.h"
#include "ui/hud/ui_hud_sorting.h"
#include "ui/hud/ui_main.h"
#include "ui/hud/ui_main_skill_view.h"
#include "ui/hud/ui_skill_component.h"
#include "ui/hud/ui_skill_touch.h"
#include "ui/widgets/tween_position_ex.h"

using engine::Component;
using engine::Describe;
using engine::Takes;

static void ExposeHudManager() {
    using Manager = UIHUDManager;
    Describe<Manager>("UIHUDManager")
        .Transient<&Manager::sortingObjects>("sortingObjects")
        .Method<&Manager::Startup>("Startup")
        .Method<&Manager::Shutdown>("Shutdown")
        .Method<&Manager::SetFilePath>("SetFilePath")
        .Method<&Manager::SetDefaultLocator>("SetDefaultLocator")
        .Method<&Manager::SetCustomLocator>("SetCustomLocator")
        .Method<&Manager::AddHUD>("AddHUD")
        .Method<&Manager::SetHUDPrefabName>("SetHUDPrefabName")
        .Method<&Manager::LoadHUD>("LoadHUD")
        .Method<&Manager::LoadHUDComplete>("LoadHUDComplete")
        .Method<&Manager::LoadAirBladderSayCompelete>("LoadAirBladderSayCompelete")
        .Method<&Manager::GetLoadProgress>("GetLoadProgress")
        .Method<&Manager::IsLoadComplete>("IsLoadComplete")
        .Method<&Manager::InstanceBladder>("InstanceBladder")
        .Method<&Manager::GetHUDPrefab>("GetHUDPrefab")
        .Method<&Manager::GetLocator>("GetLocator")
        .Method<&Manager::CreateHUDFloat>("CreateHUDFloat")
        .Method<&Manager::CreateHUDFix>("CreateHUDFix")
        .Method<&Manager::AddUIHUDSorting>("AddUIHUDSorting")
        .Method<&Manager::RemoveUIHUDSorting>("RemoveUIHUDSorting")
        .Method<&Manager::UpdateUIHUDSortings>("UpdateUIHUDSortings")
        .Method<&Manager::SortHUD>("SortHUD")
        .Constructor<>()
        .Property<&Manager::Instance>("Instance")
        .Method<[](Manager&, int objectType, int bossType) { return Manager::GetHUDPrefabKey(objectType, bossType); }>(
            "GetHUDPrefabKey")
        .Method<Takes<const engine::Ref<Agent>&>(&Manager::CreateHUD)>("CreateHUD")
        .Method<Takes<const engine::Ref<CFallItem>&>(&Manager::CreateHUD)>("CreateHUD");
}

// A method of the fixed part, as the class has it: a display hands the call on.
template <class T, auto M, class Type = decltype(M)>
static constexpr auto On = M;
template <auto M, class... A>
static constexpr auto On<UIHUD, M, void (UIHUDFix::*)(A...)> =
    [](UIHUD& display, A... arguments) { display.Tell(M, std::forward<A>(arguments)...); };

// What a display and its fixed part have alike.
template <class T>
static void ExposeHudSetters() {
    Describe<T>()
        .template Method<On<T, &UIHUDFix::SetHp>>("SetHp")
        .template Method<On<T, &UIHUDFix::SetPlayerHp>>("SetPlayerHp")
        .template Method<On<T, &UIHUDFix::SetNotHitNum>>("SetNotHitNum")
        .template Method<On<T, &UIHUDFix::SetFightState>>("SetFightState")
        .template Method<On<T, &UIHUDFix::SetName>>("SetName")
        .template Method<On<T, &UIHUDFix::SetRandomAttr>>("SetRandomAttr")
        .template Method<On<T, &UIHUDFix::SetLiaoTianPromptState>>("SetLiaoTianPromptState")
        .template Method<On<T, &UIHUDFix::SetLiaoTianPromptContent>>("SetLiaoTianPromptContent")
        .template Method<On<T, &UIHUDFix::InitPetCaptureHud>>("InitPetCaptureHud")
        .template Method<On<T, &UIHUDFix::InitShow>>("InitShow")
        .template Method<On<T, &UIHUDFix::SetMainPlayerHpSprite>>("SetMainPlayerHpSprite")
        .template Method<On<T, &UIHUDFix::SetHpSprite>>("SetHpSprite")
        .template Method<On<T, &UIHUDFix::SetNameColor>>("SetNameColor")
        .template Method<On<T, &UIHUDFix::SetNameColorByKillValue>>("SetNameColorByKillValue")
        .template Method<On<T, &UIHUDFix::SetPKInfo>>("SetPKInfo")
        .template Method<On<T, &UIHUDFix::SetVipLv>>("SetVipLv")
        .template Method<On<T, &UIHUDFix::SetGuildName>>("SetGuildName")
        .template Method<On<T, &UIHUDFix::SetGuildWarTeamID>>("SetGuildWarTeamID")
        .template Method<On<T, &UIHUDFix::SetGuildWarWeaponSp>>("SetGuildWarWeaponSp")
        .template Method<On<T, &UIHUDFix::SetBorderWarLetterSp>>("SetBorderWarLetterSp")
        .template Method<&T::SetBattleMode>("SetBattleMode")
        .template Method<On<T, &UIHUDFix::SetBattleModeState>>("SetBattleModeState")
        .template Method<On<T, &UIHUDFix::SetTitleIcon>>("SetTitleIcon")
        .template Method<&T::Hide>("Hide")
        .template Method<On<T, Takes<int>(&UIHUDFix::SetTittle)>>("SetTittle")
        .template Method<On<T, Takes<const std::string&>(&UIHUDFix::SetTittle)>>("SetTittle");
}

static void ExposeDisplay() {
    engine::DescribeEnum<UIHUDFloatType>("UIHUDFloatType");
    Describe<UIHUD::HUDProperty>("UIHUD.HUDProperty")
        .Hidden()
        .Field<&UIHUD::HUDProperty::Prefab>("Prefab")
        .Field<&UIHUD::HUDProperty::Position>("Position");
    Describe<UIHUD>("UIHUD")
        .Base<Component>()
        .Field<&UIHUD::HUDFloatProp>("HUDFloatProp")
        .Field<&UIHUD::HUDFixProp>("HUDFixProp")
        .Transient<&UIHUD::UIHUDFloat>("UIHUDFloat")
        .Transient<&UIHUD::UIHUDFix>("UIHUDFix")
        .Transient<&UIHUD::Agent>("Agent")
        .Method<&UIHUD::CreateUIObject>("CreateUIObject")
        .Method<&UIHUD::DestroyUIObject>("DestroyUIObject")
        .Method<&UIHUD::IsSameResource>("IsSameResource")
        .Method<&UIHUD::Show>("Show")
        .Method<&UIHUD::SetPosition>("SetPosition")
        .Method<&UIHUD::GetUIHUDPropObject>("GetUIHUDPropObject")
        .Method<&UIHUD::NextHUDFloat>("NextHUDFloat")
        .Method<&UIHUD::SetUIHudFixShowType>("SetUIHudFixShowType")
        .Method<&UIHUD::SetNameShowType>("SetNameShowType")
        .Method<On<UIHUD, &UIHUDFix::SetHpShow>>("SetHpActive")
        .Method<&UIHUD::AddFloatText>("AddFloatText", {nullptr})
        .Method<[](UIHUD&, const engine::Ref<Agent>& agent, BrObjType& type, MonsterBossType& bossType) {
            UIHUD::SetCreateType(agent, type, bossType);
        }>("SetCreateType")
        .Look(engine::ClassInfo::Look::No);
    ExposeHudSetters<UIHUD>();
    Describe<UIHUDFix>("UIHUDFix")
        .Base<Component>()
        .Field<&UIHUDFix::_progressBarForeground>("_progressBarForeground")
        .Field<&UIHUDFix::_progressBarHp>("_progressBarHp")
        .Field<&UIHUDFix::_progressBarHitNum>("_progressBarHitNum")
        .Field<&UIHUDFix::m_SpFightState>("m_SpFightState")
        .Field<&UIHUDFix::_labelName>("_labelName")
        .Field<&UIHUDFix::_BattleMode>("_BattleMode")
        .Field<&UIHUDFix::m_LabelGuildName>("m_LabelGuildName")
        .Field<&UIHUDFix::m_LabelGuildFlagName>("m_LabelGuildFlagName")
        .Field<&UIHUDFix::m_SpriteGuildFlagIcon>("m_SpriteGuildFlagIcon")
        .Field<&UIHUDFix::m_TitleIcon>("m_TitleIcon")
        .Field<&UIHUDFix::m_LabelTittle>("m_LabelTittle")
        .Field<&UIHUDFix::m_LiaoTianPrompt>("m_LiaoTianPrompt")
        .Field<&UIHUDFix::m_LiaoTianPromptLabel>("m_LiaoTianPromptLabel")
        .Field<&UIHUDFix::m_LabelGuildWarTeamID>("m_LabelGuildWarTeamID")
        .Field<&UIHUDFix::m_SpriteGuildWarWeaponSp>("m_SpriteGuildWarWeaponSp")
        .Field<&UIHUDFix::m_SpriteBorderWarLetterSp>("m_SpriteBorderWarLetterSp")
        .Field<&UIHUDFix::m_LabelVipLv>("m_LabelVipLv")
        .Field<&UIHUDFix::m_LabelAttr>("m_LabelAttr")
        .Field<&UIHUDFix::m_SpriteCanCapture>("m_SpriteCanCapture")
        .Field<&UIHUDFix::m_LabelPKName>("m_LabelPKName")
        .Field<&UIHUDFix::m_SpritePKIcon>("m_SpritePKIcon")
        .Field<&UIHUDFix::ShowType>("ShowType")
        .Field<&UIHUDFix::NameShowType>("NameShowType")
        .Method<&UIHUDFix::SetHpShow>("SetHpShow")
        .Method<&UIHUDFix::SetNotHitNumShow>("SetNotHitNumShow")
        .Method<&UIHUDFix::SetNameShow>("SetNameShow")
        .Method<&UIHUDFix::UpdateNameState>("UpdateNameState")
        .Method<&UIHUDFix::UpdatePosition>("UpdatePosition");
    ExposeHudSetters<UIHUDFix>();
}

static void ExposeDisplayParts() {
    Describe<UIHUDFloat>("UIHUDFloat")
        .Base<Component>()
        .Hidden()
        .Field<&UIHUDFloat::font>("font")
        .Field<&UIHUDFloat::bitmapFont>("bitmapFont")
        .Field<&UIHUDFloat::trueTypeFont>("trueTypeFont")
        .Field<&UIHUDFloat::fontSize>("fontSize")
        .Field<&UIHUDFloat::fontStyle>("fontStyle")
        .Field<&UIHUDFloat::applyGradient>("applyGradient")
        .Field<&UIHUDFloat::gradientTop>("gradientTop")
        .Field<&UIHUDFloat::gradienBottom>("gradienBottom")
        .Field<&UIHUDFloat::labelColor>("labelColor")
        .Field<&UIHUDFloat::stayDuration>("stayDuration")
        .Field<&UIHUDFloat::effect>("effect")
        .Field<&UIHUDFloat::effectColor>("effectColor")
        .Field<&UIHUDFloat::offsetCurveX>("offsetCurveX")
        .Field<&UIHUDFloat::offsetCurveY>("offsetCurveY")
        .Field<&UIHUDFloat::alphaCurve>("alphaCurve")
        .Field<&UIHUDFloat::scaleCurve>("scaleCurve")
        .Property<&UIHUDFloat::isVisible>("isVisible")
        .Property<&UIHUDFloat::ambigiousFont, &UIHUDFloat::SetAmbigiousFont>("ambigiousFont")
        .Method<Takes<const engine::Value&, const engine::Value&, const engine::Value&>(&UIHUDFloat::Add)>("Add")
        .Method<Takes<const engine::Value&, const engine::Value&, const engine::Color&, float, const engine::Value&>(
            &UIHUDFloat::Add)>("Add");
    Describe<UIFollowTarget>("UIFollowTarget")
        .Base<Component>()
        .Hidden()
        .Field<&UIFollowTarget::target>("target")
        .Field<&UIFollowTarget::offsetPosition>("offsetPosition")
        .Field<&UIFollowTarget::gameCamera>("gameCamera")
        .Field<&UIFollowTarget::uiCamera>("uiCamera")
        .Field<&UIFollowTarget::disableIfInvisible>("disableIfInvisible");
    Describe<UIHUDSorting>("UIHUDSorting")
        .Base<Component>()
        .Hidden()
        .Field<&UIHUDSorting::startDepth>("startDepth")
        .Field<&UIHUDSorting::m_SortingParent>("m_SortingParent")
        .Field<&UIHUDSorting::m_IsDynamicUpdate>("m_IsDynamicUpdate")
        .Field<&UIHUDSorting::dynamicTarget>("dynamicTarget")
        .Field<&UIHUDSorting::offset>("offset")
        .Property<&UIHUDSorting::HudMng>("HudMng")
        .Method<&UIHUDSorting::IsVisible>("IsVisible")
        .Method<&UIHUDSorting::GetWidgetCount>("GetWidgetCount")
        .Method<&UIHUDSorting::UpdateDepth>("UpdateDepth")
        .Method<&UIHUDSorting::GetDistanceToGameCamera>("GetDistanceToGameCamera");
    Describe<UIAirBladderSay>("UIAirBladderSay")
        .Base<Component>()
        .Hidden()
        .Field<&UIAirBladderSay::m_npcSayContent>("m_npcSayContent")
        .Field<&UIAirBladderSay::m_tweenAlpha>("m_tweenAlpha")
        .Method<&UIAirBladderSay::ShowAirBladder>("ShowAirBladder")
        .Method<&UIAirBladderSay::SetPPOffy>("SetPPOffy");
}

static void ExposeBuffLists() {
    Describe<UIBuffInfo>("UIBuffInfo")
        .Field<&UIBuffInfo::BuffId>("BuffId")
        .Field<&UIBuffInfo::CRID>("CRID")
        .Field<&UIBuffInfo::Time>("Time")
        .Field<&UIBuffInfo::Layer>("Layer")
        .Constructor<>();
    Describe<UIBuffManager>("UIBuffManager")
        .Base<Component>()
        .Method<&UIBuffManager::AddBuffInfo>("AddBuffInfo")
        .Method<&UIBuffManager::RemoveBuffInfo>("RemoveBuffInfo")
        .Method<&UIBuffManager::UpdateBuffInfos>("UpdateBuffInfos")
        .Method<&UIBuffManager::GetBuffInfo>("GetBuffInfo")
        .Method<Takes<const std::shared_ptr<ByteBuffer>&>(&UIBuffManager::UpdataBuff)>("UpdataBuff")
        .Method<Takes<const std::shared_ptr<UIBuffInfo>&>(&UIBuffManager::UpdataBuff)>("UpdataBuff");
}

static void ExposeBattleScreen() {
    using Button = CUISkillComponent;
    Describe<Button>("CUISkillComponent")
        .Base<Component>()
        .Hidden()
        .Field<&Button::m_CoolDownEffect>("m_CoolDownEffect")
        .Field<&Button::m_Lock>("m_Lock")
        .Field<&Button::m_Icon>("m_Icon")
        .Field<&Button::m_CdLabel>("m_CdLabel")
        .Field<&Button::m_CdSprite>("m_CdSprite")
        .Field<&Button::touchPosObject>("m_TouchPosObject");
    using Aim = CUISkillTouch;
    Describe<Aim>("CUISkillTouch")
        .Base<Component>()
        .Hidden()
        .Field<&Aim::m_TransformDirectionCursor>("m_TransformDirectionCursor")
        .Field<&Aim::m_TransformCursorBackground>("m_TransformCursorBackground")
        .Field<&Aim::m_iDirectionRadius>("m_iDirectionRadius")
        .Field<&Aim::m_ObjectCancelReleaseSkillButton>("m_ObjectCancelReleaseSkillButton")
        .Field<&Aim::m_ListUISprite>("m_ListUISprite");
    using Bar = CUIMainSkillView;
    Describe<Bar>("CUIMainSkillView")
        .Base<Component>()
        .Hidden()
        .Field<&Bar::m_NormalSkill>("m_NormalSkill")
        .Field<&Bar::m_NormalSkillBg>("m_NormalSkillBg")
        .Field<&Bar::m_ConfigurableSkills>("m_ConfigurableSkills")
        .Field<&Bar::m_CollectSkill>("m_CollectSkill")
        .Field<&Bar::m_RollSkill>("m_RollSkill")
        .Field<&Bar::m_SkillTouch>("m_SkillTouch")
        .Field<&Bar::m_GodSkill>("m_GodSkill");
    Describe<CUIMain>("CUIMain")
        .Base<Component>()
        .Hidden()
        .Field<&CUIMain::m_SkillView>("m_SkillView")
        .Field<&CUIMain::m_ObjectCameraAngle>("m_ObjectCameraAngle")
        .Field<&CUIMain::m_WingFly>("m_WingFly")
        .Field<&CUIMain::m_flyButtonSelect>("m_flyButtonSelect")
        .Field<&CUIMain::m_rideButton>("m_rideButton")
        .Field<&CUIMain::m_rideButtonSelect>("m_rideButtonSelect")
        .Field<&CUIMain::m_AutoFight>("m_AutoFight")
        .Field<&CUIMain::m_AutoFightEffect>("m_AutoFightEffect")
        .Field<&CUIMain::m_HideMainPanel>("m_HideMainPanel")
        .Field<&CUIMain::m_ShowMainPanel>("m_ShowMainPanel")
        .Field<&CUIMain::m_MultiHit>("m_MultiHit")
        .Field<&CUIMain::m_MultiHitNum>("m_MultiHitNum")
        .Field<&CUIMain::m_MultiHitNumParentTrans>("m_MultiHitNumParentTrans")
        .Field<&CUIMain::m_autoSeekEffect>("m_autoSeekEffect")
        .Field<&CUIMain::m_pingValueLabel>("m_pingValueLabel")
        .Field<&CUIMain::m_iUpdateTime>("m_iUpdateTime");
}

static void ExposePowerPopup() {
    using Popup = CFightValueShow;
    Describe<Popup>("CFightValueShow")
        .Base<BaseLua>()
        .Hidden()
        .Field<&Popup::m_Highlabel>("m_Highlabel")
        .Field<&Popup::m_Lowlabel>("m_Lowlabel")
        .Field<&Popup::m_highAlpha>("m_highAlpha")
        .Field<&Popup::m_lowAlpha>("m_lowAlpha")
        .Field<&Popup::m_highPosition>("m_highPosition")
        .Field<&Popup::m_lowPosition>("m_lowPosition")
        .Field<&Popup::m_tableComp>("m_tableComp")
        .Field<&Popup::m_ZhanLiSprite>("m_ZhanLiSprite")
        .Field<&Popup::NumObjs>("NumObjs")
        .Field<&Popup::m_DelayTime>("m_DelayTime")
        .Field<&Popup::m_WaitTime>("m_WaitTime")
        .Field<&Popup::m_FrameNumChangeNext>("m_FrameNumChangeNext")
        .Method<&Popup::InitData>("InitData");
    Describe<Popup::CFightTable>("CFightValueShow.CFightTable")
        .Hidden()
        .Field<&Popup::CFightTable::fightValue>("fightValue")
        .Field<&Popup::CFightTable::isHigher>("isHigher")
        .Field<&Popup::CFightTable::changeValue>("changeValue");
    Describe<CaculateNuqiPos>("CaculateNuqiPos")
        .Base<Component>()
        .Hidden()
        .Field<&CaculateNuqiPos::leftSpark>("leftSpark")
        .Field<&CaculateNuqiPos::rightSpark>("rightSpark")
        .Method<&CaculateNuqiPos::caculatePosandSet>("caculatePosandSet");
}

void ExposeUiHud() {
    ExposeHudManager();
    ExposeDisplay();
    ExposeDisplayParts();
    ExposeBuffLists();
    ExposeBattleScreen();
    ExposePowerPopup();
}
