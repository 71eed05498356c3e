/*
 * Registers the widget types, with their bases and members, in the engine's member descriptions.
 * ExposeWidgets is the one function with outside linkage; it runs the static ones, one for each
 * family of types, which share no variables and work only through Describe and DescribeEnum. A
 * member's name is spelled out as a string where it differs from the C++ name, where a lambda has
 * none to give, or where a further argument follows it. Without such a string, renaming the C++
 * member renames the exposed one too.
 */
#include "engine/exposed.h"
#include "engine/members/describe.h"
#include "engine/rendering/material.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/bound_event.h"
#include "engine/widgets/center_on_child.h"
#include "engine/widgets/drag_scroll_view.h"
#include "engine/widgets/drag_spin.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/grid.h"
#include "engine/widgets/label.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/panel_spring.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/single_sprite.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/sprite.h"
#include "engine/widgets/sprite_animation.h"
#include "engine/widgets/text_input.h"
#include "engine/widgets/text_list.h"
#include "engine/widgets/toggle.h"
#include "engine/widgets/touch_events.h"
#include "engine/widgets/widget_root.h"
#include "engine/widgets/widget_tools.h"
#include "engine/widgets/wrap_content.h"

namespace engine {

// Registers the types that bring touches to objects. The two enums come first, then bound methods,
// cameras and listeners, and last the touches themselves.
static void ExposeTouches() {
    DescribeEnum<ClickMode>("ClickMode");
    DescribeEnum<ControlScheme>("ControlScheme");
    Describe<BoundMethod>("BoundMethod").Fields<&BoundMethod::Target, &BoundMethod::Method>();
    // The list of methods is a field of its own, and the five methods that work on the event are
    // exposed beside it.
    Describe<BoundEvent>("BoundEvent")
        .Field<&BoundEvent::Methods>()
        .Methods<&BoundEvent::Add, &BoundEvent::AddAgain, &BoundEvent::Remove, &BoundEvent::Clear, &BoundEvent::Set>();
    // Main is static and View belongs to one camera, yet both are listed as Properties, and
    // neither is given a setter. InOrder is not described, so it can be called from C++ alone.
    Describe<EventCamera>("EventCamera").Base<Component>().Properties<&EventCamera::Main, &EventCamera::View>();
    // The seven callbacks are listed under Transient, not Fields. A callback added to the class
    // has to be added to this list as well, or it stays out of the description. The On methods
    // that raise them are left out, so this entry offers listening but not raising.
    Describe<EventListener>("EventListener")
        .Base<Component>()
        .Method<&EventListener::Of>()
        .Transient<&EventListener::Click, &EventListener::Press, &EventListener::Hover, &EventListener::DragStart,
                   &EventListener::Drag, &EventListener::DragOver, &EventListener::DragEnd>();
    // The five values that tell the state of a touch are registered as ReadOnly. Click is the one
    // member that goes through Transient instead.
    Describe<ActiveTouch>("ActiveTouch")
        .ReadOnly<&ActiveTouch::Id, &ActiveTouch::Position, &ActiveTouch::TotalMovement, &ActiveTouch::Pressed,
                  &ActiveTouch::Under>()
        .Transient<&ActiveTouch::Click>();
    // Selected is the only property here with a setter, and that setter is called Select, so the
    // two are passed as a pair. The other six have a getter alone.
    Describe<TouchEvents>("TouchEvents")
        .PropertyOfTheRun<&TouchEvents::Current>()
        .PropertyOfTheRun<&TouchEvents::LastPosition>()
        .PropertyOfTheRun<&TouchEvents::LastHitPoint>()
        .PropertyOfTheRun<&TouchEvents::Hovered>()
        .PropertyOfTheRun<&TouchEvents::Selected, &TouchEvents::Select>()
        .PropertyOfTheRun<&TouchEvents::IsOverWidget>()
        .PropertyOfTheRun<&TouchEvents::Scheme>()
        .OfTheRun<&TouchEvents::IsPressed, &TouchEvents::ClearTouches>();
}

static void ExposePanels() {
    DescribeEnum<Clipping>("Clipping");
    // Both manual sizes carry a lower limit of 1, which rules out zero and negative sizes. The
    // limit belongs to the description: C++ code that assigns the fields directly is not held to
    // it.
    Describe<WidgetRoot>("WidgetRoot")
        .Base<Component>()
        .Field<&WidgetRoot::ManualWidth>("ManualWidth", AtLeast(1))
        .Field<&WidgetRoot::ManualHeight>("ManualHeight", AtLeast(1))
        .Properties<&WidgetRoot::ActiveHeight, &WidgetRoot::ScreenSize>();
    Describe<Anchor>("Anchor").Fields<&Anchor::Target, &Anchor::Relative, &Anchor::Offset>();
    // The four anchors are bare fields, so a write to one runs no setter, while Alpha is written
    // through SetAlpha. Panel and Widget name this type as their base and do not list these
    // members again.
    Describe<AnchoredRect>("AnchoredRect")
        .Base<Component>()
        .Fields<&AnchoredRect::LeftAnchor, &AnchoredRect::BottomAnchor, &AnchoredRect::RightAnchor,
                &AnchoredRect::TopAnchor>()
        .AuthoredProperty<&AnchoredRect::Alpha, &AnchoredRect::SetAlpha>()
        .Properties<&AnchoredRect::IsAnchored, &AnchoredRect::LocalCorners, &AnchoredRect::WorldCorners>()
        .Methods<&AnchoredRect::ResetAnchors, &AnchoredRect::UpdateAnchors, &AnchoredRect::MoveBy>();
    // All is read through a lambda without a stated return type. Such a lambda returns by value,
    // so a caller gets its own copy of what Panel::All gives, even if that is a reference.
    // Softness, SoftBorderInside and GeneratesNormals are bare fields; the values that can be
    // authored through a setter are paired with it, so a write goes the same way as in C++.
    Describe<Panel>("Panel")
        .Base<AnchoredRect>()
        .Property<[] { return Panel::All(); }>("All")
        .AuthoredProperty<&Panel::Depth, &Panel::SetDepth>()
        .AuthoredProperty<&Panel::Clipping, &Panel::SetClipping>()
        .AuthoredProperty<&Panel::BaseRegion, &Panel::SetBaseRegion>()
        .AuthoredProperty<&Panel::ClipOffset, &Panel::SetClipOffset>()
        .Fields<&Panel::Softness, &Panel::SoftBorderInside>()
        .Properties<&Panel::FinalRegion, &Panel::Width, &Panel::Height>()
        .Transient<&Panel::ClipMoved>()
        .AuthoredProperty<&Panel::IsGrayScale, &Panel::SetIsGrayScale>("isGrayScale")
        .Field<&Panel::GeneratesNormals>()
        .AuthoredProperty<&Panel::GeneratesSecondCoordinates, &Panel::SetGeneratesSecondCoordinates>()
        .Methods<&Panel::ConstrainOffset, &Panel::InvalidateAll, &Panel::Refresh>();
}

static void ExposeWidget() {
    DescribeEnum<Pivot>("Pivot");
    // NextDepth and WidgetBounds are free functions, attached to the type here as if they were its
    // methods. Takes names the parameters of the wanted overload, because the address of an
    // overloaded function is ambiguous by itself. It picks the WidgetBounds that takes a transform
    // alone, not the form with a second argument that TableLayout uses.
    Describe<Widget>("Widget")
        .Base<AnchoredRect>()
        .AuthoredProperty<&Widget::Color, &Widget::SetColor>()
        .AuthoredProperty<&Widget::Depth, &Widget::SetDepth>()
        .AuthoredProperty<&Widget::Width, &Widget::SetWidth>()
        .AuthoredProperty<&Widget::Height, &Widget::SetHeight>()
        .AuthoredProperty<&Widget::Pivot, &Widget::SetPivot>()
        .AuthoredProperty<&Widget::BrightnessAmount, &Widget::SetBrightnessAmount>("brightnessAmount")
        .AuthoredProperty<&Widget::SaturationAmount, &Widget::SetSaturationAmount>("saturationAmount")
        .AuthoredProperty<&Widget::ContrastAmount, &Widget::SetContrastAmount>("contrastAmount")
        .Properties<&Widget::Border, &Widget::Panel, &Widget::PivotOffset>()
        .Methods<&Widget::SetSize, &Widget::ResizeToPixels, &Widget::Invalidate, &Widget::UpdateNow, &NextDepth>()
        .Method<Takes<const Ref<Transform>&>(&WidgetBounds)>("Bounds");
}

static void ExposeSprites() {
    // Described apart from the sprites because Label has the same base: both branches get the
    // gradient members from this one entry.
    Describe<GradientWidget>("GradientWidget")
        .Base<Widget>()
        .AuthoredProperty<&GradientWidget::AppliesGradient, &GradientWidget::SetAppliesGradient>()
        .AuthoredProperty<&GradientWidget::GradientTop, &GradientWidget::SetGradientTop>()
        .AuthoredProperty<&GradientWidget::GradientBottom, &GradientWidget::SetGradientBottom>();
    DescribeEnum<SpriteType>("SpriteType");
    DescribeEnum<Flip>("Flip");
    DescribeEnum<FillDirection>("FillDirection");
    DescribeEnum<PartMode>("PartMode");
    DescribeEnum<ColorChangeDirection>("ColorChangeDirection");
    // A plain record with neither a base nor setters: its name, place, size, border and padding
    // are all bare fields. Atlas holds its entries in Sprites.
    Describe<AtlasSprite>("AtlasSprite")
        .Fields<&AtlasSprite::Name, &AtlasSprite::X, &AtlasSprite::Y, &AtlasSprite::Width, &AtlasSprite::Height,
                &AtlasSprite::Border, &AtlasSprite::Padding>();
    Describe<Atlas>("Atlas").Base<Component>().Fields<&Atlas::Texture, &Atlas::Material, &Atlas::Sprites>();
    // The colour change direction and the two radial circle values are bare fields, so writing
    // them runs no setter. All other members of this entry are written through theirs. Sprite,
    // Picture and SingleSprite build on this entry and add only where their image comes from, with
    // Picture adding a border too.
    Describe<BasicSprite>("BasicSprite")
        .Base<GradientWidget>()
        .AuthoredProperty<&BasicSprite::Type, &BasicSprite::SetType>()
        .AuthoredProperty<&BasicSprite::Flip, &BasicSprite::SetFlip>()
        .AuthoredProperty<&BasicSprite::FillAmount, &BasicSprite::SetFillAmount>()
        .AuthoredProperty<&BasicSprite::FillDirection, &BasicSprite::SetFillDirection>()
        .AuthoredProperty<&BasicSprite::InvertsFill, &BasicSprite::SetInvertsFill>()
        .AuthoredProperty<&BasicSprite::DrawnPart, &BasicSprite::SetDrawnPart>()
        .Fields<&BasicSprite::mColorChangeDirection, &BasicSprite::radialCircleCenterPos,
                &BasicSprite::radialCircleRadius>()
        .AuthoredProperty<&BasicSprite::LeftMode, &BasicSprite::SetLeftMode>()
        .AuthoredProperty<&BasicSprite::BottomMode, &BasicSprite::SetBottomMode>()
        .AuthoredProperty<&BasicSprite::RightMode, &BasicSprite::SetRightMode>()
        .AuthoredProperty<&BasicSprite::TopMode, &BasicSprite::SetTopMode>()
        .AuthoredProperty<&BasicSprite::CenterMode, &BasicSprite::SetCenterMode>();
    Describe<Sprite>("Sprite")
        .Base<BasicSprite>()
        .AuthoredProperty<&Sprite::Atlas, &Sprite::SetAtlas>()
        .AuthoredProperty<&Sprite::SpriteName, &Sprite::SetSpriteName>();
    // The getter is called OwnBorder, so the exposed name is given by hand. Widget already
    // describes a Border with a getter alone; a Picture therefore has two entries of that name
    // along its line of bases, and this is the one that can be written.
    Describe<Picture>("Picture")
        .Base<BasicSprite>()
        .AuthoredProperty<&Picture::Texture, &Picture::SetTexture>()
        .AuthoredProperty<&Picture::Material, &Picture::SetMaterial>()
        .AuthoredProperty<&Picture::OwnBorder, &Picture::SetBorder>("Border");
    // An asset and not a component, unlike Atlas above: it pairs one texture with a rectangle and
    // a border.
    Describe<CutPicture>("CutPicture")
        .Base<Asset>()
        .Fields<&CutPicture::Texture, &CutPicture::Rectangle, &CutPicture::Border>();
    Describe<SingleSprite>("SingleSprite")
        .Base<BasicSprite>()
        .AuthoredProperty<&SingleSprite::Shown, &SingleSprite::SetShown>();
}

static void ExposeText() {
    DescribeEnum<FontStyle>("FontStyle");
    DescribeEnum<Overflow>("Overflow");
    DescribeEnum<TextAlignment>("TextAlignment");
    DescribeEnum<TextEffect>("TextEffect");
    // Has no members in its description. The type can still be named, as the OutlineFont property
    // of Label needs, while its insides stay out of reach.
    Describe<OutlineFont>("OutlineFont").Base<Asset>();
    Describe<FontLetter>("FontLetter")
        .Fields<&FontLetter::Character, &FontLetter::X, &FontLetter::Y, &FontLetter::Width, &FontLetter::Height,
                &FontLetter::OffsetX, &FontLetter::OffsetY, &FontLetter::Advance>();
    // Size stands apart from the other fields because it carries a limit: at least 1, which rules
    // out a font size of zero.
    Describe<BitmapFont>("BitmapFont")
        .Base<Component>()
        .Fields<&BitmapFont::Texture, &BitmapFont::Material, &BitmapFont::Letters, &BitmapFont::Wrapped,
                &BitmapFont::WrappedStyle>()
        .Field<&BitmapFont::Size>("Size", AtLeast(1));
    // WidthOf takes a char32_t in C++, so the lambda accepts an int and converts it: 65 asks for
    // the width of the letter A. The conversion is unchecked and wraps, so -1 arrives as
    // 4294967295.
    Describe<TextMeasures>("TextMeasures")
        .Property<&TextMeasures::LineHeight>()
        .Method<[](const TextMeasures& self, int letter) { return self.WidthOf(char32_t(letter)); }>("WidthOf")
        .Methods<&TextMeasures::SizeOf, &TextMeasures::Wrap, &TextMeasures::MarkLength>();
    // Every property is paired with its setter, so a write from outside lays the text out anew
    // just as one from C++ does. Measures is a method because it builds a new object at each call,
    // after settling the size of the letters. The caret and the printed letters are not described.
    Describe<Label>("Label")
        .Base<GradientWidget>()
        .AuthoredProperty<&Label::OutlineFont, &Label::SetOutlineFont>()
        .AuthoredProperty<&Label::BitmapFont, &Label::SetBitmapFont>()
        .AuthoredProperty<&Label::FontSize, &Label::SetFontSize>()
        .AuthoredProperty<&Label::FontStyle, &Label::SetFontStyle>()
        .AuthoredProperty<&Label::Alignment, &Label::SetAlignment>()
        .AuthoredProperty<&Label::Overflow, &Label::SetOverflow>()
        .AuthoredProperty<&Label::OverflowWidth, &Label::SetOverflowWidth>()
        .AuthoredProperty<&Label::MostLines, &Label::SetMostLines>()
        .AuthoredProperty<&Label::ReadsMarks, &Label::SetReadsMarks>()
        .AuthoredProperty<&Label::Effect, &Label::SetEffect>()
        .AuthoredProperty<&Label::EffectColor, &Label::SetEffectColor>()
        .AuthoredProperty<&Label::Text, &Label::SetText>()
        .Method<&Label::Measures>();
}

static void ExposeControls() {
    DescribeEnum<BarDirection>("BarDirection");
    // Current is a static variable. The lambda reads it at the time of the call and returns a
    // copy, and there is no setter. Changed is listed as a field but DragFinished as Transient,
    // and Alpha, though it has a setter, is a Property here and not an AuthoredProperty as in
    // AnchoredRect.
    Describe<ProgressBar>("ProgressBar")
        .Base<Component>()
        .Property<[] { return ProgressBar::Current; }>("Current")
        .Fields<&ProgressBar::Foreground, &ProgressBar::Background, &ProgressBar::Thumb, &ProgressBar::Direction>()
        .AuthoredProperty<&ProgressBar::Value, &ProgressBar::SetValue>()
        .Field<&ProgressBar::Changed>()
        .Transient<&ProgressBar::DragFinished>()
        .Property<&ProgressBar::Alpha, &ProgressBar::SetAlpha>()
        .Method<&ProgressBar::Show>();
    // Adds no members: all that can be reached on a slider comes from ProgressBar, and ScrollBar
    // adds only its size to that.
    Describe<Slider>("Slider").Base<ProgressBar>();
    Describe<ScrollBar>("ScrollBar").Base<Slider>().AuthoredProperty<&ScrollBar::Size, &ScrollBar::SetSize>();
    // Value goes through SetValue, while Changed and Mark are bare fields.
    Describe<Toggle>("Toggle")
        .Base<Component>()
        .AuthoredProperty<&Toggle::Value, &Toggle::SetValue>()
        .Fields<&Toggle::Changed, &Toggle::Mark>();
    Describe<TextInput>("TextInput")
        .Base<Component>()
        .Field<&TextInput::Shown>()
        .AuthoredProperty<&TextInput::Text, &TextInput::SetText>()
        .Fields<&TextInput::Changed, &TextInput::Submitted>();
    Describe<TextList>("TextList").Base<Component>().Field<&TextList::Shown>().Method<&TextList::Add>();
    // FrameIndex can be written, but FrameCount and IsPlaying have getters alone, so playing is
    // changed through Play and Pause.
    Describe<SpriteAnimation>("SpriteAnimation")
        .Base<Component>()
        .Fields<&SpriteAnimation::NamePrefix, &SpriteAnimation::FrameRate, &SpriteAnimation::Loop,
                &SpriteAnimation::Snap>()
        .Property<&SpriteAnimation::FrameIndex, &SpriteAnimation::SetFrameIndex>()
        .Properties<&SpriteAnimation::FrameCount, &SpriteAnimation::IsPlaying>()
        .Methods<&SpriteAnimation::Play, &SpriteAnimation::Pause, &SpriteAnimation::ResetToBeginning>();
    Describe<DragSpin>("DragSpin").Base<Component>().Fields<&DragSpin::Target, &DragSpin::Speed>();
}

static void ExposeLayouts() {
    DescribeEnum<GridArrangement>("GridArrangement");
    // Writing one of these fields moves nothing; Arrange has to be called afterwards. MaxPerLine
    // needs no lower limit, as Arrange takes zero and negative numbers alike to mean any number of
    // cells.
    Describe<Grid>("Grid")
        .Base<Component>()
        .Fields<&Grid::Arrangement, &Grid::MaxPerLine, &Grid::CellWidth, &Grid::CellHeight, &Grid::Pivot,
                &Grid::SkipsInactive>()
        .Property<&Grid::Children>()
        .Method<&Grid::Arrange>();
    // The same holds here: Columns may be zero or less, and new values show only after Arrange.
    Describe<TableLayout>("TableLayout")
        .Base<Component>()
        .Fields<&TableLayout::Columns, &TableLayout::Padding>()
        .Method<&TableLayout::Arrange>();
    // ItemSize alone carries a limit, at least 1. The two indices carry none.
    Describe<WrapContent>("WrapContent")
        .Base<Component>()
        .Field<&WrapContent::ItemSize>("ItemSize", AtLeast(1))
        .Fields<&WrapContent::MinIndex, &WrapContent::MaxIndex, &WrapContent::CullsContent>()
        .Transient<&WrapContent::InitializeItem>()
        .Method<&WrapContent::Wrap>();
}

static void ExposeScrolling() {
    // The three enums are nested in ScrollArea, and the strings keep the outer name before a dot,
    // which sets them apart from enums of the same short name elsewhere.
    DescribeEnum<ScrollArea::Movement>("ScrollArea.Movement");
    DescribeEnum<ScrollArea::DragEffect>("ScrollArea.DragEffect");
    DescribeEnum<ScrollArea::ShowCondition>("ScrollArea.ShowCondition");
    // The fields already begin with a small letter in C++, while the getters begin with a capital,
    // so the strings give the properties the same style as the fields. A function pointer's type
    // carries no default arguments, so values for the parameters are listed in braces: two for
    // RestrictWithinBounds, one for UpdateScrollbars. Takes<bool> picks the overload of the latter
    // with a single bool.
    Describe<ScrollArea>("ScrollArea")
        .Base<Component>()
        .Fields<&ScrollArea::movement, &ScrollArea::customMovement, &ScrollArea::dragEffect,
                &ScrollArea::restrictWithinPanel, &ScrollArea::disableDragIfFits, &ScrollArea::smoothDragStart,
                &ScrollArea::edgeDragEmulation, &ScrollArea::scrollWheelFactor, &ScrollArea::momentumAmount,
                &ScrollArea::horizontalScrollBar, &ScrollArea::verticalScrollBar, &ScrollArea::showScrollBars,
                &ScrollArea::contentPivot>()
        .Transient<&ScrollArea::onDragStarted, &ScrollArea::onDragFinished, &ScrollArea::onMomentumMove,
                   &ScrollArea::onStoppedMoving>()
        .Property<&ScrollArea::Panel>("panel")
        .Property<&ScrollArea::IsDragging>("isDragging")
        .Property<&ScrollArea::CurrentMomentum, &ScrollArea::SetCurrentMomentum>("currentMomentum")
        .Property<&ScrollArea::Bounds>("bounds")
        .Property<&ScrollArea::ShouldMove>("shouldMove")
        .Methods<&ScrollArea::InvalidateBounds, &ScrollArea::DisableSpring, &ScrollArea::MoveRelative,
                 &ScrollArea::MoveAbsolute, &ScrollArea::SetDragAmount, &ScrollArea::ResetPosition,
                 &ScrollArea::UpdatePosition>()
        .Method<&ScrollArea::RestrictWithinBounds>("RestrictWithinBounds", {true, true})
        .Method<Takes<bool>(&ScrollArea::UpdateScrollbars)>("UpdateScrollbars", {true});
    Describe<ScrollView>("ScrollView").Base<ScrollArea>();
    Describe<DragScrollView>("DragScrollView").Base<Component>().Field<&DragScrollView::scrollView>();
    // The threshold is registered with AbsoluteValue, so its sign does not count: -30 stands for
    // 30. Takes chooses the CenterOn that accepts a transform.
    Describe<CenterOnChild>("CenterOnChild")
        .Base<Component>()
        .Fields<&CenterOnChild::springStrength, &CenterOnChild::MoveRatio, &CenterOnChild::isOpenMoveRatio>()
        .Field<&CenterOnChild::nextPageThreshold>("nextPageThreshold", AbsoluteValue)
        .Transient<&CenterOnChild::onFinished, &CenterOnChild::onCenter>()
        .Property<&CenterOnChild::CenteredObject>("centeredObject")
        .Methods<&CenterOnChild::Recenter, Takes<const Ref<Transform>&>(&CenterOnChild::CenterOn)>();
    Describe<PanelSpring>("PanelSpring")
        .Base<Component>()
        .Method<&PanelSpring::Begin>()
        .Fields<&PanelSpring::Target, &PanelSpring::Strength>()
        .Transient<&PanelSpring::Finished>();
}

// The order follows inheritance: AnchoredRect is described before Widget, Widget before
// GradientWidget, and that before Label. A new base belongs ahead of the types built on it.
void ExposeWidgets() {
    ExposeTouches();
    ExposePanels();
    ExposeWidget();
    ExposeSprites();
    ExposeText();
    ExposeControls();
    ExposeLayouts();
    ExposeScrolling();
}

}  // namespace engine
