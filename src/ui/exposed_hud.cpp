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
        .Constructor<>()
        .Transient<&Manager::sortingObjects>()
        .Property<&Manager::Instance>()
        .Methods<&Manager::Startup, &Manager::Shutdown, &Manager::SetFilePath, &Manager::SetDefaultLocator,
                 &Manager::SetCustomLocator, &Manager::AddHUD, &Manager::SetHUDPrefabName, &Manager::LoadHUD,
                 &Manager::LoadHUDComplete, &Manager::LoadAirBladderSayCompelete, &Manager::GetLoadProgress,
                 &Manager::IsLoadComplete, &Manager::InstanceBladder, &Manager::GetHUDPrefab, &Manager::GetLocator,
                 &Manager::CreateHUDFloat, &Manager::CreateHUDFix, &Manager::AddUIHUDSorting,
                 &Manager::RemoveUIHUDSorting, &Manager::UpdateUIHUDSortings, &Manager::SortHUD,
                 Takes<const engine::Ref<Agent>&>(&Manager::CreateHUD),
                 Takes<const engine::Ref<CFallItem>&>(&Manager::CreateHUD)>()
        .Method<[](Manager&, int objectType, int bossType) { return Manager::GetHUDPrefabKey(objectType, bossType); }>(
            "GetHUDPrefabKey");
}

// A method of the fixed part that displays have too: they hand the call on.
template <class T, auto M, class Type = decltype(M)>
static constexpr auto On = M;
template <auto M, class... A>
static constexpr auto On<UIHUD, M, void (UIHUDFix::*)(A...)> =
    [](UIHUD& display, A... arguments) { display.Tell(M, std::forward<A>(arguments)...); };

template <class T, auto... M>
static void ExposeOfFixedPart() {
    (Describe<T>().template Method<On<T, M>>(engine::NameOf<M>()), ...);
}

// The methods that a display and its fixed part have in common.
template <class T>
static void ExposeHudSetters() {
    using Fix = UIHUDFix;
    ExposeOfFixedPart<T, &Fix::SetHp, &Fix::SetPlayerHp, &Fix::SetNotHitNum, &Fix::SetFightState, &Fix::SetName,
                      &Fix::SetRandomAttr, &Fix::SetLiaoTianPromptState, &Fix::SetLiaoTianPromptContent,
                      &Fix::InitPetCaptureHud, &Fix::InitShow, &Fix::SetMainPlayerHpSprite, &Fix::SetHpSprite,
                      &Fix::SetNameColor, &Fix::SetNameColorByKillValue, &Fix::SetPKInfo, &Fix::SetVipLv,
                      &Fix::SetGuildName, &Fix::SetGuildWarTeamID, &Fix::SetGuildWarWeaponSp,
                      &Fix::SetBorderWarLetterSp, &Fix::SetBattleModeState, &Fix::SetTitleIcon,
                      Takes<int>(&Fix::SetTittle), Takes<const std::string&>(&Fix::SetTittle)>();
    Describe<T>().template Methods<&T::SetBattleMode, &T::Hide>();
}

static void ExposeDisplay() {
    engine::DescribeEnum<UIHUDFloatType>("UIHUDFloatType");
    Describe<UIHUD::HUDProperty>("UIHUD.HUDProperty")
        .Hidden()
        .Fields<&UIHUD::HUDProperty::Prefab, &UIHUD::HUDProperty::Position>();
    Describe<UIHUD>("UIHUD")
        .Base<Component>()
        .Fields<&UIHUD::HUDFloatProp, &UIHUD::HUDFixProp>()
        .Transient<&UIHUD::UIHUDFloat, &UIHUD::UIHUDFix, &UIHUD::Agent>()
        .Methods<&UIHUD::CreateUIObject, &UIHUD::DestroyUIObject, &UIHUD::IsSameResource, &UIHUD::Show,
                 &UIHUD::SetPosition, &UIHUD::GetUIHUDPropObject, &UIHUD::NextHUDFloat, &UIHUD::SetUIHudFixShowType,
                 &UIHUD::SetNameShowType>()
        .Method<On<UIHUD, &UIHUDFix::SetHpShow>>("SetHpActive")
        .Method<&UIHUD::AddFloatText>("AddFloatText", {nullptr})
        .Method<[](UIHUD&, const engine::Ref<Agent>& agent, BrObjType& type, MonsterBossType& bossType) {
            UIHUD::SetCreateType(agent, type, bossType);
        }>("SetCreateType")
        .Look(engine::ClassInfo::Look::No);
    ExposeHudSetters<UIHUD>();
    Describe<UIHUDFix>("UIHUDFix")
        .Base<Component>()
        .Fields<&UIHUDFix::_progressBarForeground, &UIHUDFix::_progressBarHp, &UIHUDFix::_progressBarHitNum,
                &UIHUDFix::m_SpFightState, &UIHUDFix::_labelName, &UIHUDFix::_BattleMode, &UIHUDFix::m_LabelGuildName,
                &UIHUDFix::m_LabelGuildFlagName, &UIHUDFix::m_SpriteGuildFlagIcon, &UIHUDFix::m_TitleIcon,
                &UIHUDFix::m_LabelTittle, &UIHUDFix::m_LiaoTianPrompt, &UIHUDFix::m_LiaoTianPromptLabel,
                &UIHUDFix::m_LabelGuildWarTeamID, &UIHUDFix::m_SpriteGuildWarWeaponSp,
                &UIHUDFix::m_SpriteBorderWarLetterSp, &UIHUDFix::m_LabelVipLv, &UIHUDFix::m_LabelAttr,
                &UIHUDFix::m_SpriteCanCapture, &UIHUDFix::m_LabelPKName, &UIHUDFix::m_SpritePKIcon, &UIHUDFix::ShowType,
                &UIHUDFix::NameShowType>()
        .Methods<&UIHUDFix::SetHpShow, &UIHUDFix::SetNotHitNumShow, &UIHUDFix::SetNameShow, &UIHUDFix::UpdateNameState,
                 &UIHUDFix::UpdatePosition>();
    ExposeHudSetters<UIHUDFix>();
}

static void ExposeDisplayParts() {
    Describe<UIHUDFloat>("UIHUDFloat")
        .Base<Component>()
        .Hidden()
        .Fields<&UIHUDFloat::font, &UIHUDFloat::bitmapFont, &UIHUDFloat::trueTypeFont, &UIHUDFloat::fontSize,
                &UIHUDFloat::fontStyle, &UIHUDFloat::applyGradient, &UIHUDFloat::gradientTop,
                &UIHUDFloat::gradienBottom, &UIHUDFloat::labelColor, &UIHUDFloat::stayDuration, &UIHUDFloat::effect,
                &UIHUDFloat::effectColor, &UIHUDFloat::offsetCurveX, &UIHUDFloat::offsetCurveY, &UIHUDFloat::alphaCurve,
                &UIHUDFloat::scaleCurve>()
        .Property<&UIHUDFloat::isVisible>()
        .Property<&UIHUDFloat::ambigiousFont, &UIHUDFloat::SetAmbigiousFont>()
        .Methods<Takes<const engine::Value&, const engine::Value&, const engine::Value&>(&UIHUDFloat::Add),
                 Takes<const engine::Value&, const engine::Value&, const engine::Color&, float, const engine::Value&>(
                     &UIHUDFloat::Add)>();
    Describe<UIFollowTarget>("UIFollowTarget")
        .Base<Component>()
        .Hidden()
        .Fields<&UIFollowTarget::target, &UIFollowTarget::offsetPosition, &UIFollowTarget::gameCamera,
                &UIFollowTarget::uiCamera>()
        .Field<&UIFollowTarget::disableIfInvisible>("m_disableIfInvisible")
        .Transient<&UIFollowTarget::disableIfInvisible>();
    Describe<UIHUDSorting>("UIHUDSorting")
        .Base<Component>()
        .Hidden()
        .Field<&UIHUDSorting::startDepth>("m_StartDepth")
        .Fields<&UIHUDSorting::m_SortingParent, &UIHUDSorting::m_IsDynamicUpdate, &UIHUDSorting::dynamicTarget,
                &UIHUDSorting::offset>()
        .Transient<&UIHUDSorting::startDepth>()
        .Property<&UIHUDSorting::HudMng>()
        .Methods<&UIHUDSorting::IsVisible, &UIHUDSorting::GetWidgetCount, &UIHUDSorting::UpdateDepth,
                 &UIHUDSorting::GetDistanceToGameCamera>();
    Describe<UIAirBladderSay>("UIAirBladderSay")
        .Base<Component>()
        .Hidden()
        .Fields<&UIAirBladderSay::m_npcSayContent, &UIAirBladderSay::m_tweenAlpha>()
        .Methods<&UIAirBladderSay::ShowAirBladder, &UIAirBladderSay::SetPPOffy>();
}

static void ExposeBuffLists() {
    Describe<UIBuffInfo>("UIBuffInfo")
        .Fields<&UIBuffInfo::BuffId, &UIBuffInfo::CRID, &UIBuffInfo::Time, &UIBuffInfo::Layer>()
        .Constructor<>();
    Describe<UIBuffManager>("UIBuffManager")
        .Base<Component>()
        .Methods<&UIBuffManager::AddBuffInfo, &UIBuffManager::RemoveBuffInfo, &UIBuffManager::UpdateBuffInfos,
                 &UIBuffManager::GetBuffInfo, Takes<const std::shared_ptr<ByteBuffer>&>(&UIBuffManager::UpdataBuff),
                 Takes<const std::shared_ptr<UIBuffInfo>&>(&UIBuffManager::UpdataBuff)>();
}

static void ExposeBattleScreen() {
    using Button = CUISkillComponent;
    Describe<Button>("CUISkillComponent")
        .Base<Component>()
        .Hidden()
        .Fields<&Button::m_CoolDownEffect, &Button::m_Lock, &Button::m_Icon, &Button::m_CdLabel, &Button::m_CdSprite>()
        .Field<&Button::touchPosObject>("m_TouchPosObject");
    using Aim = CUISkillTouch;
    Describe<Aim>("CUISkillTouch")
        .Base<Component>()
        .Hidden()
        .Fields<&Aim::m_TransformDirectionCursor, &Aim::m_TransformCursorBackground, &Aim::m_iDirectionRadius,
                &Aim::m_ObjectCancelReleaseSkillButton, &Aim::m_ListUISprite>();
    using Bar = CUIMainSkillView;
    Describe<Bar>("CUIMainSkillView")
        .Base<Component>()
        .Hidden()
        .Fields<&Bar::m_NormalSkill, &Bar::m_NormalSkillBg, &Bar::m_ConfigurableSkills, &Bar::m_CollectSkill,
                &Bar::m_RollSkill, &Bar::m_SkillTouch, &Bar::m_GodSkill>();
    Describe<CUIMain>("CUIMain")
        .Base<Component>()
        .Hidden()
        .Fields<&CUIMain::m_SkillView, &CUIMain::m_ObjectCameraAngle, &CUIMain::m_WingFly, &CUIMain::m_flyButtonSelect,
                &CUIMain::m_rideButton, &CUIMain::m_rideButtonSelect, &CUIMain::m_AutoFight,
                &CUIMain::m_AutoFightEffect, &CUIMain::m_HideMainPanel, &CUIMain::m_ShowMainPanel, &CUIMain::m_MultiHit,
                &CUIMain::m_MultiHitNum, &CUIMain::m_MultiHitNumParentTrans, &CUIMain::m_autoSeekEffect,
                &CUIMain::m_pingValueLabel, &CUIMain::m_iUpdateTime>();
}

static void ExposePowerPopup() {
    using Popup = CFightValueShow;
    Describe<Popup>("CFightValueShow")
        .Base<BaseLua>()
        .Hidden()
        .Fields<&Popup::m_Highlabel, &Popup::m_Lowlabel, &Popup::m_highAlpha, &Popup::m_lowAlpha,
                &Popup::m_highPosition, &Popup::m_lowPosition, &Popup::m_tableComp, &Popup::m_ZhanLiSprite,
                &Popup::NumObjs, &Popup::m_DelayTime, &Popup::m_WaitTime, &Popup::m_FrameNumChangeNext>()
        .Method<&Popup::InitData>();
    Describe<Popup::CFightTable>("CFightValueShow.CFightTable")
        .Hidden()
        .Fields<&Popup::CFightTable::fightValue, &Popup::CFightTable::isHigher, &Popup::CFightTable::changeValue>();
    Describe<CaculateNuqiPos>("CaculateNuqiPos")
        .Base<Component>()
        .Hidden()
        .Fields<&CaculateNuqiPos::leftSpark, &CaculateNuqiPos::rightSpark>()
        .Method<&CaculateNuqiPos::caculatePosandSet>();
}

void ExposeUiHud() {
    ExposeHudManager();
    ExposeDisplay();
    ExposeDisplayParts();
    ExposeBuffLists();
    ExposeBattleScreen();
    ExposePowerPopup();
}
