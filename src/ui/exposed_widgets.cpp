#include "engine/members/describe.h"
#include "engine/widgets/progress_bar.h"
#include "engine/widgets/single_sprite.h"
#include "exposed.h"
#include "ui/widgets/emoji_component.h"
#include "ui/widgets/tween_position_ex.h"
#include "ui/widgets/tween_rotation_ex.h"
#include "ui/widgets/ui_banner_play_tween.h"
#include "ui/widgets/ui_button_ex.h"
#include "ui/widgets/ui_play_sound.h"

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
        .Field<&Emoji::margin>("margin")
        .Field<&Emoji::emojiSize>("emojiSize")
        .Field<&Emoji::emojiPivot>("emojiPivot")
        .Field<&Emoji::emojiOffset>("emojiOffset")
        .Field<&Emoji::emojiDepth>("emojiDepth")
        .Field<&Emoji::freeMaxWidth>("freeMaxWidth")
        .Field<&Emoji::freeMinWidth>("freeMinWidth")
        .Property<&Emoji::text, &Emoji::SetText>("text")
        .Property<&Emoji::label>("label")
        .Property<&Emoji::lineCount>("lineCount")
        .Method<&Emoji::SetContent>("SetContent");
}

void ExposeUiWidgets() {
    ExposeTintingButtons();
    ExposeExtendedTweens();
    ExposeEmojiLabel();
}
