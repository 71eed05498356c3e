#include "engine/members/describe.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/progress_bar.h"
#include "engine/widgets/single_sprite.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/text_input.h"
#include "exposed.h"
#include "ui/widgets/animators/change_sprite_and_go.h"
#include "ui/widgets/animators/small_animators.h"
#include "ui/widgets/animators/ui_update_move.h"
#include "ui/widgets/control_helpers.h"
#include "ui/widgets/emoji_component.h"
#include "ui/widgets/scrolling/ui_accelerate_spring_panel.h"
#include "ui/widgets/scrolling/ui_scroll_view_ex.h"
#include "ui/widgets/scrolling/ui_wrap_content_ex.h"
#include "ui/widgets/scrolling/ui_wrap_grid.h"
#include "ui/widgets/tween_position_ex.h"
#include "ui/widgets/tween_rotation_ex.h"
#include "ui/widgets/ui_banner_play_tween.h"
#include "ui/widgets/ui_button_ex.h"
#include "ui/widgets/ui_erase_texture.h"
#include "ui/widgets/ui_play_sound.h"
#include "ui/widgets/voice/ui_record_operate.h"
#include "ui/widgets/voice/voice_animations.h"

using engine::Component;
using engine::Describe;
using engine::Takes;

static void ExposeTintingButtons() {
    using Tint = CUIButtonColorEx;
    engine::DescribeEnum<Tint::State>("CUIButtonColorEx.State");
    Describe<Tint>("CUIButtonColorEx")
        .Base<Component>()
        .Field<&Tint::tweenTarget>("tweenTarget")
        .Field<&Tint::hover>("hover")
        .Field<&Tint::pressed>("pressed")
        .Field<&Tint::disabledColor>("disabledColor")
        .Field<&Tint::duration>("duration")
        .Property<&Tint::state, [](Tint& tint, Tint::State state) { tint.SetState(state, false); }>("state")
        .Property<&Tint::defaultColor, &Tint::SetDefaultColor>("defaultColor")
        .Property<&Tint::isEnabled, &Tint::SetIsEnabled>("isEnabled")
        .Method<&Tint::ResetDefaultColor>("ResetDefaultColor")
        .Method<&Tint::CacheDefaultColor>("CacheDefaultColor")
        .Method<&Tint::SetState>("SetState");
    using Button = CUIButtonEx;
    Describe<Button>("CUIButtonEx")
        .Base<Tint>()
        .Static<&Button::current>("current")
        .Field<&Button::dragHighlight>("dragHighlight")
        .Field<&Button::hoverSprite>("hoverSprite")
        .Field<&Button::pressedSprite>("pressedSprite")
        .Field<&Button::disabledSprite>("disabledSprite")
        .Field<&Button::hoverSprite2D>("hoverSprite2D")
        .Field<&Button::pressedSprite2D>("pressedSprite2D")
        .Field<&Button::disabledSprite2D>("disabledSprite2D")
        .Field<&Button::pixelSnap>("pixelSnap")
        .Field<&Button::onClick>("onClick")
        .Property<&Button::normalSprite, &Button::SetNormalSprite>("normalSprite")
        .Property<&Button::normalSprite2D, &Button::SetNormalSprite2D>("normalSprite2D");
    Describe<UIPlaySound>("UIPlaySound")
        .Base<Component>()
        .Hidden()
        .Field<&UIPlaySound::soundID>("soundID")
        .Field<&UIPlaySound::trigger>("trigger")
        .Field<&UIPlaySound::volume>("volume")
        .Field<&UIPlaySound::pitch>("pitch")
        .Field<&UIPlaySound::audioClip>("audioClip");
}

static void ExposeExtendedTweens() {
    using Move = CTweenPositionEx;
    using Host = const engine::Ref<engine::SceneObject>&;
    using Point = const engine::Vector3&;
    engine::DescribeEnum<Move::EPositionType>("CTweenPositionEx.EPositionType");
    Describe<Move>("CTweenPositionEx")
        .Base<engine::Tween>()
        .Field<&Move::From>("from")
        .Field<&Move::To>("to")
        .Field<&Move::m_PositionType>("m_PositionType")
        .Field<&Move::worldSpace>("worldSpace")
        .Property<[](Move& tween) { return engine::Ref(&tween.Placement()); }>("cachedTransform")
        .Property<&Move::Value, &Move::SetValue>("value")
        .Property<&Move::Value, &Move::SetValue>("position")
        .Method<Takes<Host, float, Point>(&Move::Begin)>("Begin")
        .Method<Takes<Host, float, Point, bool>(&Move::Begin)>("Begin")
        .Method<&Move::NewBegin>("NewBegin");
    using Turn = CTweenRotationEx;
    Describe<Turn>("CTweenRotationEx")
        .Base<engine::Tween>()
        .Hidden()
        .Field<&Turn::from>("from")
        .Field<&Turn::to>("to")
        .Field<&Turn::quaternionLerp>("quaternionLerp")
        .Property<&Turn::Value, &Turn::SetValue>("value")
        .Property<&Turn::Value, &Turn::SetValue>("rotation");
    Describe<CUIBannerPlayTween>("CUIBannerPlayTween")
        .Base<Component>()
        .Hidden()
        .Field<&CUIBannerPlayTween::parentProgressBar>("parentProgressBar")
        .Method<&CUIBannerPlayTween::PlayBannerTween>("PlayBannerTween");
}

static void ExposeEmojiLabel() {
    using Emoji = EmojiComponent;
    Describe<Emoji>("EmojiComponent")
        .Base<Component>()
        .Static<&Emoji::emojiCharCount>("emojiCharCount")
        .Field<&Emoji::replacementChars>("replacementChars")
        // As templates name them.
        .Field<&Emoji::margin>("m_Margin")
        .Field<&Emoji::emojiSize>("m_EmojiSize")
        .Field<&Emoji::emojiPivot>("m_EmojiPivot")
        .Field<&Emoji::emojiOffset>("m_EmojiOffet")
        .Field<&Emoji::emojiDepth>("m_EmojiDepth")
        .Field<&Emoji::freeMaxWidth>("m_FreeMaxWidth")
        .Field<&Emoji::freeMinWidth>("m_FreeMinWidth")
        // As scripts do.
        .Transient<&Emoji::margin>("margin")
        .Transient<&Emoji::emojiSize>("emojiSize")
        .Transient<&Emoji::emojiPivot>("emojiPivot")
        .Transient<&Emoji::emojiOffset>("emojiOffset")
        .Transient<&Emoji::emojiDepth>("emojiDepth")
        .Transient<&Emoji::freeMaxWidth>("freeMaxWidth")
        .Transient<&Emoji::freeMinWidth>("freeMinWidth")
        .Property<&Emoji::text, &Emoji::SetText>("text")
        .Property<&Emoji::label>("label")
        .Property<&Emoji::lineCount>("lineCount")
        .Method<&Emoji::SetContent>("SetContent");
}

static void ExposeScrollViews() {
    Describe<CUIScrollViewEx>("CUIScrollViewEx")
        .Base<engine::ScrollArea>()
        .Hidden()
        .Field<&CUIScrollViewEx::scale>("scale")
        .Field<&CUIScrollViewEx::relativePositionOnReset>("relativePositionOnReset");
    Describe<CUIDragScrollViewEx>("CUIDragScrollViewEx")
        .Base<engine::DragScrollView>()
        .Hidden()
        .Field<&CUIDragScrollViewEx::draggablePanel>("draggablePanel");
    Describe<CUICenterOnChild>("CUICenterOnChild").Base<engine::CenterOnChild>().Hidden();
    using Spring = CUIAccelerateSpringPanel;
    Describe<Spring>("CUIAccelerateSpringPanel")
        .Base<Component>()
        .Static<&Spring::current>("current")
        .Field<&Spring::target>("target")
        .Field<&Spring::startVelocity>("startVelocity")
        .Field<&Spring::accceleration>("accceleration")
        .Transient<&Spring::onFinished>("onFinished")
        .Method<&Spring::Begin>("Begin");
}

static void ExposeScrolledContent() {
    Describe<UIWrapGrid>("UIWrapGrid")
        .Base<Component>()
        .Hidden()
        .Method<&UIWrapGrid::InitGrid>("InitGrid")
        .Method<&UIWrapGrid::WrapContent>("WrapContent");
    using Strip = CUIWrapContentEx;
    Describe<Strip>("CUIWrapContentEx")
        .Base<Component>()
        .Hidden()
        .Field<&Strip::m_CurveItemScale>("m_CurveItemScale")
        .Field<&Strip::itemSize>("itemSize")
        .Field<&Strip::m_fSpringStrength>("m_fSpringStrength")
        .Field<&Strip::gridSize>("gridSize")
        .Field<&Strip::cullContent>("cullContent")
        .Field<&Strip::minIndex>("minIndex")
        .Field<&Strip::maxIndex>("maxIndex")
        .Transient<&Strip::OnCenterObject>("OnCenterObject")
        .Transient<&Strip::OnUpdateCenterObject>("OnUpdateCenterObject")
        .Transient<&Strip::onInitializeItem>("onInitializeItem")
        .Method<&Strip::InitItem>("InitItem")
        .Method<&Strip::ResetChildPositions>("ResetChildPositions")
        .Method<&Strip::WrapContent>("WrapContent")
        .Method<&Strip::UpdateScale>("UpdateScale")
        .Method<&Strip::StartMove>("StartMove")
        .Method<&Strip::SortBasedOnScrollMovement>("SortBasedOnScrollMovement")
        .Method<&Strip::SortAlphabetically>("SortAlphabetically")
        .Method<&Strip::OnClickMove>("OnClickMove")
        .Method<&Strip::OnNext>("OnNext")
        .Method<&Strip::OnFront>("OnFront")
        .Method<&Strip::OnRight>("OnRight")
        .Method<&Strip::OnLeft>("OnLeft");
}

static void ExposeVoiceControls() {
    using Recorder = UIRecordOperate;
    Describe<Recorder>("UIRecordOperate")
        .Base<Component>()
        .Static<&Recorder::RECORD_NO_RIGHT>("RECORD_NO_RIGHT")
        .Static<&Recorder::RECORD_BUSY>("RECORD_BUSY")
        .Static<&Recorder::RECORD_START>("RECORD_START")
        .Static<&Recorder::RECORD_END>("RECORD_END")
        .Static<&Recorder::pressed>("pressed")
        .Static<&Recorder::current>("current")
        .Transient<&Recorder::callback>("callback")
        .Method<&Recorder::RegisterButton>("RegisterButton")
        .Method<&Recorder::UnRegisterButton>("UnRegisterButton")
        .Method<&Recorder::SetCallback>("SetCallback");
    using Icon = CUIVoiceAnimation;
    Describe<Icon>("CUIVoiceAnimation")
        .Base<engine::SpriteAnimation>()
        .Hidden()
        .Field<&Icon::stopFrameIndex>("m_StopFrameIndex")
        .Field<&Icon::m_PrefixName>("m_PrefixName")
        .Field<&Icon::m_Loop>("m_Loop")
        .Field<&Icon::m_FrameRate>("m_FrameRate")
        .Transient<&Icon::stopFrameIndex>("stopFrameIndex")
        .Method<&Icon::ReResetToBeginning>("ReResetToBeginning")
        .Method<&Icon::Pause>("Pause")
        .Method<&Icon::SetSprite>("SetSprite");
    using Bars = CUIRealTimeVoiceAnimation;
    Describe<Bars>("CUIRealTimeVoiceAnimation")
        .Base<Component>()
        .Hidden()
        .Field<&Bars::m_TweenHeights>("m_TweenHeights")
        .Field<&Bars::m_MinHeight>("m_MinHeight")
        .Field<&Bars::m_MaxHeight>("m_MaxHeight")
        .Field<&Bars::m_MinDuration>("m_MinDuration")
        .Field<&Bars::m_MaxDuration>("m_MaxDuration")
        .Field<&Bars::m_UpdateTime>("m_UpdateTime");
}

static void ExposeCards() {
    using Scratch = CUIEraseTexture;
    Describe<Scratch>("CUIEraseTexture")
        .Base<Component>()
        .Hidden()
        .Field<&Scratch::m_UITextureMain>("m_UITextureMain")
        .Field<&Scratch::m_vecSourceSize>("m_vecSourceSize")
        .Field<&Scratch::m_iBrushSize>("m_iBrushSize")
        .Transient<&Scratch::TargetProgess>("TargetProgess")
        .Transient<&Scratch::EraseMoveProgress>("EraseMoveProgress")
        .Method<&Scratch::GetProgress>("GetProgress");
    Describe<ChangeSpriteAndGo>("ChangeSpriteAndGo")
        .Base<Component>()
        .Hidden()
        .Transient<&ChangeSpriteAndGo::State>("State")
        .Transient<&ChangeSpriteAndGo::WhichTime>("WhichTime");
}

static void ExposeSmallAnimators() {
    Describe<CUIUpdateMove>("CUIUpdateMove")
        .Base<Component>()
        .Hidden()
        .Field<&CUIUpdateMove::offsetCurveX>("offsetCurveX")
        .Field<&CUIUpdateMove::offsetCurveY>("offsetCurveY")
        .Field<&CUIUpdateMove::alphaCurve>("alphaCurve")
        .Field<&CUIUpdateMove::scaleCurve>("scaleCurve");
    Describe<AniTranPosY>("AniTranPosY")
        .Base<Component>()
        .Hidden()
        .Field<&AniTranPosY::JuLi>("JuLi")
        .Field<&AniTranPosY::BianShu>("BianShu")
        .Field<&AniTranPosY::PinLv>("PinLv")
        .Method<&AniTranPosY::RandomValue>("RandomValue");
    Describe<LookAt>("LookAt").Base<Component>().Hidden().Field<&LookAt::target>("target").Field<&LookAt::lockY>(
        "lockY");
    Describe<CUIRandAnimate>("CUIRandAnimate")
        .Base<Component>()
        .Hidden()
        .Field<&CUIRandAnimate::m_RandShowGroup>("m_RandShowGroup")
        .Field<&CUIRandAnimate::tp>("tp")
        .Method<&CUIRandAnimate::ShowOne>("ShowOne");
    Describe<CUIMultiBar>("CUIMultiBar")
        .Base<Component>()
        .Hidden()
        .Field<&CUIMultiBar::m_sprites>("m_sprites")
        .Method<&CUIMultiBar::SetValue>("SetValue");
    Describe<CUIEffectShowState>("CUIEffectShowState")
        .Base<Component>()
        .Hidden()
        .Field<&CUIEffectShowState::m_bStateHide>("m_bStateHide")
        .Field<&CUIEffectShowState::m_fHideTime>("m_fHideTime")
        .Method<&CUIEffectShowState::SetHide>("SetHide");
}

static void ExposeControlHelpers() {
    Describe<UIChatManager>("UIChatManager")
        .Base<Component>()
        .Hidden()
        .Field<&UIChatManager::UIChatBackground>("UIChatBackground")
        .Method<&UIChatManager::OnTweenAlpha>("OnTweenAlpha");
    Describe<CSearchInput>("CSearchInput")
        .Base<Component>()
        .Hidden()
        .Field<&CSearchInput::m_SearchInput>("m_SearchInput")
        .Method<&CSearchInput::OnChange>("OnChange")
        .Method<&CSearchInput::OnSubmit>("OnSubmit");
    Describe<UISameScreenPlayer>("UISameScreenPlayer")
        .Base<Component>()
        .Hidden()
        .Field<&UISameScreenPlayer::m_UISlider>("m_UISlider")
        .Method<&UISameScreenPlayer::Change>("Change");
}

void ExposeUiWidgets() {
    ExposeTintingButtons();
    ExposeExtendedTweens();
    ExposeEmojiLabel();
    ExposeScrollViews();
    ExposeScrolledContent();
    ExposeVoiceControls();
    ExposeCards();
    ExposeSmallAnimators();
    ExposeControlHelpers();
}
