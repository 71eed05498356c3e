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
        .Fields<&Tint::tweenTarget, &Tint::hover, &Tint::pressed, &Tint::disabledColor, &Tint::duration>()
        .Property<&Tint::state, [](Tint& tint, Tint::State state) { tint.SetState(state, false); }>()
        .Property<&Tint::defaultColor, &Tint::SetDefaultColor>()
        .Property<&Tint::isEnabled, &Tint::SetIsEnabled>()
        .Methods<&Tint::ResetDefaultColor, &Tint::CacheDefaultColor, &Tint::SetState>();
    using Button = CUIButtonEx;
    Describe<Button>("CUIButtonEx")
        .Base<Tint>()
        .Static<&Button::current>()
        .Fields<&Button::dragHighlight, &Button::hoverSprite, &Button::pressedSprite, &Button::disabledSprite,
                &Button::hoverSprite2D, &Button::pressedSprite2D, &Button::disabledSprite2D, &Button::pixelSnap,
                &Button::onClick>()
        .Property<&Button::normalSprite, &Button::SetNormalSprite>()
        .Property<&Button::normalSprite2D, &Button::SetNormalSprite2D>();
    Describe<UIPlaySound>("UIPlaySound")
        .Base<Component>()
        .Hidden()
        .Fields<&UIPlaySound::soundID, &UIPlaySound::trigger, &UIPlaySound::volume, &UIPlaySound::pitch,
                &UIPlaySound::audioClip>();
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
        .Fields<&Move::m_PositionType, &Move::worldSpace>()
        .Property<[](Move& tween) { return engine::Ref(&tween.Placement()); }>("cachedTransform")
        .Property<&Move::Value, &Move::SetValue>("value")
        .Property<&Move::Value, &Move::SetValue>("position")
        .Methods<Takes<Host, float, Point>(&Move::Begin), Takes<Host, float, Point, bool>(&Move::Begin),
                 &Move::NewBegin>();
    using Turn = CTweenRotationEx;
    Describe<Turn>("CTweenRotationEx")
        .Base<engine::Tween>()
        .Hidden()
        .Fields<&Turn::from, &Turn::to, &Turn::quaternionLerp>()
        .Property<&Turn::Value, &Turn::SetValue>("value")
        .Property<&Turn::Value, &Turn::SetValue>("rotation");
    Describe<CUIBannerPlayTween>("CUIBannerPlayTween")
        .Base<Component>()
        .Hidden()
        .Field<&CUIBannerPlayTween::parentProgressBar>()
        .Method<&CUIBannerPlayTween::PlayBannerTween>();
}

static void ExposeEmojiLabel() {
    using Emoji = EmojiComponent;
    Describe<Emoji>("EmojiComponent")
        .Base<Component>()
        .Static<&Emoji::emojiCharCount>()
        .Field<&Emoji::replacementChars>()
        // The names that templates use.
        .Field<&Emoji::margin>("m_Margin")
        .Field<&Emoji::emojiSize>("m_EmojiSize")
        .Field<&Emoji::emojiPivot>("m_EmojiPivot")
        .Field<&Emoji::emojiOffset>("m_EmojiOffet")
        .Field<&Emoji::emojiDepth>("m_EmojiDepth")
        .Field<&Emoji::freeMaxWidth>("m_FreeMaxWidth")
        .Field<&Emoji::freeMinWidth>("m_FreeMinWidth")
        // The names that scripts use.
        .Transient<&Emoji::margin, &Emoji::emojiSize, &Emoji::emojiPivot, &Emoji::emojiOffset, &Emoji::emojiDepth,
                   &Emoji::freeMaxWidth, &Emoji::freeMinWidth>()
        .Property<&Emoji::text, &Emoji::SetText>()
        .Properties<&Emoji::label, &Emoji::lineCount>()
        .Method<&Emoji::SetContent>();
}

static void ExposeScrollViews() {
    Describe<CUIScrollViewEx>("CUIScrollViewEx")
        .Base<engine::ScrollArea>()
        .Hidden()
        .Fields<&CUIScrollViewEx::scale, &CUIScrollViewEx::relativePositionOnReset>();
    Describe<CUIDragScrollViewEx>("CUIDragScrollViewEx")
        .Base<engine::DragScrollView>()
        .Hidden()
        .Field<&CUIDragScrollViewEx::draggablePanel>();
    Describe<CUICenterOnChild>("CUICenterOnChild").Base<engine::CenterOnChild>().Hidden();
    using Spring = CUIAccelerateSpringPanel;
    Describe<Spring>("CUIAccelerateSpringPanel")
        .Base<Component>()
        .Static<&Spring::current>()
        .Fields<&Spring::target, &Spring::startVelocity, &Spring::accceleration>()
        .Transient<&Spring::onFinished>()
        .Method<&Spring::Begin>();
}

static void ExposeScrolledContent() {
    Describe<UIWrapGrid>("UIWrapGrid")
        .Base<Component>()
        .Hidden()
        .Methods<&UIWrapGrid::InitGrid, &UIWrapGrid::WrapContent>();
    using Strip = CUIWrapContentEx;
    Describe<Strip>("CUIWrapContentEx")
        .Base<Component>()
        .Hidden()
        .Fields<&Strip::m_CurveItemScale, &Strip::itemSize, &Strip::m_fSpringStrength, &Strip::gridSize,
                &Strip::cullContent, &Strip::minIndex, &Strip::maxIndex>()
        .Transient<&Strip::OnCenterObject, &Strip::OnUpdateCenterObject, &Strip::onInitializeItem>()
        .Methods<&Strip::InitItem, &Strip::ResetChildPositions, &Strip::WrapContent, &Strip::UpdateScale,
                 &Strip::StartMove, &Strip::SortBasedOnScrollMovement, &Strip::SortAlphabetically, &Strip::OnClickMove,
                 &Strip::OnNext, &Strip::OnFront, &Strip::OnRight, &Strip::OnLeft>();
}

static void ExposeVoiceControls() {
    using Recorder = UIRecordOperate;
    Describe<Recorder>("UIRecordOperate")
        .Base<Component>()
        .Static<&Recorder::RECORD_NO_RIGHT, &Recorder::RECORD_BUSY, &Recorder::RECORD_START, &Recorder::RECORD_END,
                &Recorder::pressed, &Recorder::current>()
        .Transient<&Recorder::callback>()
        .Methods<&Recorder::RegisterButton, &Recorder::UnRegisterButton, &Recorder::SetCallback>();
    using Icon = CUIVoiceAnimation;
    Describe<Icon>("CUIVoiceAnimation")
        .Base<engine::SpriteAnimation>()
        .Hidden()
        .Field<&Icon::stopFrameIndex>("m_StopFrameIndex")
        .Fields<&Icon::m_PrefixName, &Icon::m_Loop, &Icon::m_FrameRate>()
        .Transient<&Icon::stopFrameIndex>()
        .Methods<&Icon::ReResetToBeginning, &Icon::Pause, &Icon::SetSprite>();
    using Bars = CUIRealTimeVoiceAnimation;
    Describe<Bars>("CUIRealTimeVoiceAnimation")
        .Base<Component>()
        .Hidden()
        .Fields<&Bars::m_TweenHeights, &Bars::m_MinHeight, &Bars::m_MaxHeight, &Bars::m_MinDuration,
                &Bars::m_MaxDuration, &Bars::m_UpdateTime>();
}

static void ExposeCards() {
    using Scratch = CUIEraseTexture;
    Describe<Scratch>("CUIEraseTexture")
        .Base<Component>()
        .Hidden()
        .Fields<&Scratch::m_UITextureMain, &Scratch::m_vecSourceSize, &Scratch::m_iBrushSize>()
        .Transient<&Scratch::TargetProgess, &Scratch::EraseMoveProgress>()
        .Method<&Scratch::GetProgress>();
    Describe<ChangeSpriteAndGo>("ChangeSpriteAndGo")
        .Base<Component>()
        .Hidden()
        .Transient<&ChangeSpriteAndGo::State, &ChangeSpriteAndGo::WhichTime>();
}

static void ExposeSmallAnimators() {
    Describe<CUIUpdateMove>("CUIUpdateMove")
        .Base<Component>()
        .Hidden()
        .Fields<&CUIUpdateMove::offsetCurveX, &CUIUpdateMove::offsetCurveY, &CUIUpdateMove::alphaCurve,
                &CUIUpdateMove::scaleCurve>();
    Describe<AniTranPosY>("AniTranPosY")
        .Base<Component>()
        .Hidden()
        .Fields<&AniTranPosY::JuLi, &AniTranPosY::BianShu, &AniTranPosY::PinLv>()
        .Method<&AniTranPosY::RandomValue>();
    Describe<LookAt>("LookAt").Base<Component>().Hidden().Fields<&LookAt::target, &LookAt::lockY>();
    Describe<CUIRandAnimate>("CUIRandAnimate")
        .Base<Component>()
        .Hidden()
        .Fields<&CUIRandAnimate::m_RandShowGroup, &CUIRandAnimate::tp>()
        .Method<&CUIRandAnimate::ShowOne>();
    Describe<CUIMultiBar>("CUIMultiBar")
        .Base<Component>()
        .Hidden()
        .Field<&CUIMultiBar::m_sprites>()
        .Method<&CUIMultiBar::SetValue>();
    Describe<CUIEffectShowState>("CUIEffectShowState")
        .Base<Component>()
        .Hidden()
        .Fields<&CUIEffectShowState::m_bStateHide, &CUIEffectShowState::m_fHideTime>()
        .Method<&CUIEffectShowState::SetHide>();
}

static void ExposeControlHelpers() {
    Describe<UIChatManager>("UIChatManager")
        .Base<Component>()
        .Hidden()
        .Field<&UIChatManager::UIChatBackground>()
        .Method<&UIChatManager::OnTweenAlpha>();
    Describe<CSearchInput>("CSearchInput")
        .Base<Component>()
        .Hidden()
        .Field<&CSearchInput::m_SearchInput>()
        .Methods<&CSearchInput::OnChange, &CSearchInput::OnSubmit>();
    Describe<UISameScreenPlayer>("UISameScreenPlayer")
        .Base<Component>()
        .Hidden()
        .Field<&UISameScreenPlayer::m_UISlider>()
        .Method<&UISameScreenPlayer::Change>();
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
