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

static void ExposeTouches() {
    DescribeEnum<ClickMode>("ClickMode");
    DescribeEnum<ControlScheme>("ControlScheme");
    Describe<BoundMethod>("BoundMethod").Field<&BoundMethod::Target>("Target").Field<&BoundMethod::Method>("Method");
    Describe<BoundEvent>("BoundEvent")
        .Field<&BoundEvent::Methods>("Methods")
        .Method<&BoundEvent::Add>("Add")
        .Method<&BoundEvent::AddAgain>("AddAgain")
        .Method<&BoundEvent::Remove>("Remove")
        .Method<&BoundEvent::Clear>("Clear")
        .Method<&BoundEvent::Set>("Set");
    Describe<EventCamera>("EventCamera")
        .Base<Component>()
        .Property<&EventCamera::Main>("Main")
        .Property<&EventCamera::View>("View");
    Describe<EventListener>("EventListener")
        .Base<Component>()
        .Method<&EventListener::Of>("Of")
        .Transient<&EventListener::Click>("Click")
        .Transient<&EventListener::Press>("Press")
        .Transient<&EventListener::Hover>("Hover")
        .Transient<&EventListener::DragStart>("DragStart")
        .Transient<&EventListener::Drag>("Drag")
        .Transient<&EventListener::DragOver>("DragOver")
        .Transient<&EventListener::DragEnd>("DragEnd");
    Describe<ActiveTouch>("ActiveTouch")
        .ReadOnly<&ActiveTouch::Id>("Id")
        .ReadOnly<&ActiveTouch::Position>("Position")
        .ReadOnly<&ActiveTouch::TotalMovement>("TotalMovement")
        .ReadOnly<&ActiveTouch::Pressed>("Pressed")
        .ReadOnly<&ActiveTouch::Under>("Under")
        .Transient<&ActiveTouch::Click>("Click");
    Describe<TouchEvents>("TouchEvents")
        .PropertyOfTheRun<&TouchEvents::Current>("Current")
        .PropertyOfTheRun<&TouchEvents::LastPosition>("LastPosition")
        .PropertyOfTheRun<&TouchEvents::LastHitPoint>("LastHitPoint")
        .PropertyOfTheRun<&TouchEvents::Hovered>("Hovered")
        .PropertyOfTheRun<&TouchEvents::Selected, &TouchEvents::Select>("Selected")
        .PropertyOfTheRun<&TouchEvents::IsOverWidget>("IsOverWidget")
        .PropertyOfTheRun<&TouchEvents::Scheme>("Scheme")
        .OfTheRun<&TouchEvents::IsPressed>("IsPressed")
        .OfTheRun<&TouchEvents::ClearTouches>("ClearTouches");
}

static void ExposePanels() {
    DescribeEnum<Clipping>("Clipping");
    Describe<WidgetRoot>("WidgetRoot")
        .Base<Component>()
        .Field<&WidgetRoot::ManualWidth>("ManualWidth", AtLeast(1))
        .Field<&WidgetRoot::ManualHeight>("ManualHeight", AtLeast(1))
        .Property<&WidgetRoot::ActiveHeight>("ActiveHeight")
        .Property<&WidgetRoot::ScreenSize>("ScreenSize");
    Describe<Anchor>("Anchor")
        .Field<&Anchor::Target>("Target")
        .Field<&Anchor::Relative>("Relative")
        .Field<&Anchor::Offset>("Offset");
    Describe<AnchoredRect>("AnchoredRect")
        .Base<Component>()
        .Field<&AnchoredRect::LeftAnchor>("LeftAnchor")
        .Field<&AnchoredRect::BottomAnchor>("BottomAnchor")
        .Field<&AnchoredRect::RightAnchor>("RightAnchor")
        .Field<&AnchoredRect::TopAnchor>("TopAnchor")
        .AuthoredProperty<&AnchoredRect::Alpha, &AnchoredRect::SetAlpha>("Alpha")
        .Property<&AnchoredRect::IsAnchored>("IsAnchored")
        .Property<&AnchoredRect::LocalCorners>("LocalCorners")
        .Property<&AnchoredRect::WorldCorners>("WorldCorners")
        .Method<&AnchoredRect::ResetAnchors>("ResetAnchors")
        .Method<&AnchoredRect::UpdateAnchors>("UpdateAnchors")
        .Method<&AnchoredRect::MoveBy>("MoveBy");
    Describe<Panel>("Panel")
        .Base<AnchoredRect>()
        .Property<[] { return Panel::All(); }>("All")
        .AuthoredProperty<&Panel::Depth, &Panel::SetDepth>("Depth")
        .AuthoredProperty<&Panel::Clipping, &Panel::SetClipping>("Clipping")
        .AuthoredProperty<&Panel::BaseRegion, &Panel::SetBaseRegion>("BaseRegion")
        .AuthoredProperty<&Panel::ClipOffset, &Panel::SetClipOffset>("ClipOffset")
        .Field<&Panel::Softness>("Softness")
        .Field<&Panel::SoftBorderInside>("SoftBorderInside")
        .Property<&Panel::FinalRegion>("FinalRegion")
        .Property<&Panel::Width>("Width")
        .Property<&Panel::Height>("Height")
        .Transient<&Panel::ClipMoved>("ClipMoved")
        .AuthoredProperty<&Panel::IsGrayScale, &Panel::SetIsGrayScale>("isGrayScale")
        .Field<&Panel::GeneratesNormals>("GeneratesNormals")
        .AuthoredProperty<&Panel::GeneratesSecondCoordinates, &Panel::SetGeneratesSecondCoordinates>(
            "GeneratesSecondCoordinates")
        .Method<&Panel::ConstrainOffset>("ConstrainOffset")
        .Method<&Panel::InvalidateAll>("InvalidateAll")
        .Method<&Panel::Refresh>("Refresh");
}

static void ExposeWidget() {
    DescribeEnum<Pivot>("Pivot");
    Describe<Widget>("Widget")
        .Base<AnchoredRect>()
        .AuthoredProperty<&Widget::Color, &Widget::SetColor>("Color")
        .AuthoredProperty<&Widget::Depth, &Widget::SetDepth>("Depth")
        .AuthoredProperty<&Widget::Width, &Widget::SetWidth>("Width")
        .AuthoredProperty<&Widget::Height, &Widget::SetHeight>("Height")
        .AuthoredProperty<&Widget::Pivot, &Widget::SetPivot>("Pivot")
        .AuthoredProperty<&Widget::BrightnessAmount, &Widget::SetBrightnessAmount>("brightnessAmount")
        .AuthoredProperty<&Widget::SaturationAmount, &Widget::SetSaturationAmount>("saturationAmount")
        .AuthoredProperty<&Widget::ContrastAmount, &Widget::SetContrastAmount>("contrastAmount")
        .Property<&Widget::Border>("Border")
        .Property<&Widget::Panel>("Panel")
        .Property<&Widget::PivotOffset>("PivotOffset")
        .Method<&Widget::SetSize>("SetSize")
        .Method<&Widget::ResizeToPixels>("ResizeToPixels")
        .Method<&Widget::Invalidate>("Invalidate")
        .Method<&Widget::UpdateNow>("UpdateNow")
        .Method<&NextDepth>("NextDepth")
        .Method<Takes<const Ref<Transform>&>(&WidgetBounds)>("Bounds");
}

static void ExposeSprites() {
    Describe<GradientWidget>("GradientWidget")
        .Base<Widget>()
        .AuthoredProperty<&GradientWidget::AppliesGradient, &GradientWidget::SetAppliesGradient>("AppliesGradient")
        .AuthoredProperty<&GradientWidget::GradientTop, &GradientWidget::SetGradientTop>("GradientTop")
        .AuthoredProperty<&GradientWidget::GradientBottom, &GradientWidget::SetGradientBottom>("GradientBottom");
    DescribeEnum<SpriteType>("SpriteType");
    DescribeEnum<Flip>("Flip");
    DescribeEnum<FillDirection>("FillDirection");
    DescribeEnum<PartMode>("PartMode");
    DescribeEnum<ColorChangeDirection>("ColorChangeDirection");
    Describe<AtlasSprite>("AtlasSprite")
        .Field<&AtlasSprite::Name>("Name")
        .Field<&AtlasSprite::X>("X")
        .Field<&AtlasSprite::Y>("Y")
        .Field<&AtlasSprite::Width>("Width")
        .Field<&AtlasSprite::Height>("Height")
        .Field<&AtlasSprite::Border>("Border")
        .Field<&AtlasSprite::Padding>("Padding");
    Describe<Atlas>("Atlas")
        .Base<Component>()
        .Field<&Atlas::Texture>("Texture")
        .Field<&Atlas::Material>("Material")
        .Field<&Atlas::Sprites>("Sprites");
    Describe<BasicSprite>("BasicSprite")
        .Base<GradientWidget>()
        .AuthoredProperty<&BasicSprite::Type, &BasicSprite::SetType>("Type")
        .AuthoredProperty<&BasicSprite::Flip, &BasicSprite::SetFlip>("Flip")
        .AuthoredProperty<&BasicSprite::FillAmount, &BasicSprite::SetFillAmount>("FillAmount")
        .AuthoredProperty<&BasicSprite::FillDirection, &BasicSprite::SetFillDirection>("FillDirection")
        .AuthoredProperty<&BasicSprite::InvertsFill, &BasicSprite::SetInvertsFill>("InvertsFill")
        .AuthoredProperty<&BasicSprite::DrawnPart, &BasicSprite::SetDrawnPart>("DrawnPart")
        .Field<&BasicSprite::mColorChangeDirection>("mColorChangeDirection")
        .Field<&BasicSprite::radialCircleCenterPos>("radialCircleCenterPos")
        .Field<&BasicSprite::radialCircleRadius>("radialCircleRadius")
        .AuthoredProperty<&BasicSprite::LeftMode, &BasicSprite::SetLeftMode>("LeftMode")
        .AuthoredProperty<&BasicSprite::BottomMode, &BasicSprite::SetBottomMode>("BottomMode")
        .AuthoredProperty<&BasicSprite::RightMode, &BasicSprite::SetRightMode>("RightMode")
        .AuthoredProperty<&BasicSprite::TopMode, &BasicSprite::SetTopMode>("TopMode")
        .AuthoredProperty<&BasicSprite::CenterMode, &BasicSprite::SetCenterMode>("CenterMode");
    Describe<Sprite>("Sprite")
        .Base<BasicSprite>()
        .AuthoredProperty<&Sprite::Atlas, &Sprite::SetAtlas>("Atlas")
        .AuthoredProperty<&Sprite::SpriteName, &Sprite::SetSpriteName>("SpriteName");
    Describe<Picture>("Picture")
        .Base<BasicSprite>()
        .AuthoredProperty<&Picture::Texture, &Picture::SetTexture>("Texture")
        .AuthoredProperty<&Picture::Material, &Picture::SetMaterial>("Material")
        .AuthoredProperty<&Picture::OwnBorder, &Picture::SetBorder>("Border");
    Describe<CutPicture>("CutPicture")
        .Base<Asset>()
        .Field<&CutPicture::Texture>("Texture")
        .Field<&CutPicture::Rectangle>("Rectangle")
        .Field<&CutPicture::Border>("Border");
    Describe<SingleSprite>("SingleSprite")
        .Base<BasicSprite>()
        .AuthoredProperty<&SingleSprite::Shown, &SingleSprite::SetShown>("Shown");
}

static void ExposeText() {
    DescribeEnum<FontStyle>("FontStyle");
    DescribeEnum<Overflow>("Overflow");
    DescribeEnum<TextAlignment>("TextAlignment");
    DescribeEnum<TextEffect>("TextEffect");
    Describe<OutlineFont>("OutlineFont").Base<Asset>();
    Describe<FontLetter>("FontLetter")
        .Field<&FontLetter::Character>("Character")
        .Field<&FontLetter::X>("X")
        .Field<&FontLetter::Y>("Y")
        .Field<&FontLetter::Width>("Width")
        .Field<&FontLetter::Height>("Height")
        .Field<&FontLetter::OffsetX>("OffsetX")
        .Field<&FontLetter::OffsetY>("OffsetY")
        .Field<&FontLetter::Advance>("Advance");
    Describe<BitmapFont>("BitmapFont")
        .Base<Component>()
        .Field<&BitmapFont::Texture>("Texture")
        .Field<&BitmapFont::Material>("Material")
        .Field<&BitmapFont::Size>("Size", AtLeast(1))
        .Field<&BitmapFont::Letters>("Letters")
        .Field<&BitmapFont::Wrapped>("Wrapped")
        .Field<&BitmapFont::WrappedStyle>("WrappedStyle");
    Describe<TextMeasures>("TextMeasures")
        .Property<&TextMeasures::LineHeight>("LineHeight")
        .Method<[](const TextMeasures& self, int letter) { return self.WidthOf(char32_t(letter)); }>("WidthOf")
        .Method<&TextMeasures::SizeOf>("SizeOf")
        .Method<&TextMeasures::Wrap>("Wrap")
        .Method<&TextMeasures::MarkLength>("MarkLength");
    Describe<Label>("Label")
        .Base<GradientWidget>()
        .AuthoredProperty<&Label::OutlineFont, &Label::SetOutlineFont>("OutlineFont")
        .AuthoredProperty<&Label::BitmapFont, &Label::SetBitmapFont>("BitmapFont")
        .AuthoredProperty<&Label::FontSize, &Label::SetFontSize>("FontSize")
        .AuthoredProperty<&Label::FontStyle, &Label::SetFontStyle>("FontStyle")
        .AuthoredProperty<&Label::Alignment, &Label::SetAlignment>("Alignment")
        .AuthoredProperty<&Label::Overflow, &Label::SetOverflow>("Overflow")
        .AuthoredProperty<&Label::OverflowWidth, &Label::SetOverflowWidth>("OverflowWidth")
        .AuthoredProperty<&Label::MostLines, &Label::SetMostLines>("MostLines")
        .AuthoredProperty<&Label::ReadsMarks, &Label::SetReadsMarks>("ReadsMarks")
        .AuthoredProperty<&Label::Effect, &Label::SetEffect>("Effect")
        .AuthoredProperty<&Label::EffectColor, &Label::SetEffectColor>("EffectColor")
        .AuthoredProperty<&Label::Text, &Label::SetText>("Text")
        .Method<&Label::Measures>("Measures");
}

static void ExposeControls() {
    DescribeEnum<BarDirection>("BarDirection");
    Describe<ProgressBar>("ProgressBar")
        .Base<Component>()
        .Property<[] { return ProgressBar::Current; }>("Current")
        .Field<&ProgressBar::Foreground>("Foreground")
        .Field<&ProgressBar::Background>("Background")
        .Field<&ProgressBar::Thumb>("Thumb")
        .Field<&ProgressBar::Direction>("Direction")
        .AuthoredProperty<&ProgressBar::Value, &ProgressBar::SetValue>("Value")
        .Field<&ProgressBar::Changed>("Changed")
        .Transient<&ProgressBar::DragFinished>("DragFinished")
        .Property<&ProgressBar::Alpha, &ProgressBar::SetAlpha>("Alpha")
        .Method<&ProgressBar::Show>("Show");
    Describe<Slider>("Slider").Base<ProgressBar>();
    Describe<ScrollBar>("ScrollBar").Base<Slider>().AuthoredProperty<&ScrollBar::Size, &ScrollBar::SetSize>("Size");
    Describe<Toggle>("Toggle")
        .Base<Component>()
        .AuthoredProperty<&Toggle::Value, &Toggle::SetValue>("Value")
        .Field<&Toggle::Changed>("Changed")
        .Field<&Toggle::Mark>("Mark");
    Describe<TextInput>("TextInput")
        .Base<Component>()
        .Field<&TextInput::Shown>("Shown")
        .AuthoredProperty<&TextInput::Text, &TextInput::SetText>("Text")
        .Field<&TextInput::Changed>("Changed")
        .Field<&TextInput::Submitted>("Submitted");
    Describe<TextList>("TextList").Base<Component>().Field<&TextList::Shown>("Shown").Method<&TextList::Add>("Add");
    Describe<SpriteAnimation>("SpriteAnimation")
        .Base<Component>()
        .Field<&SpriteAnimation::NamePrefix>("NamePrefix")
        .Field<&SpriteAnimation::FrameRate>("FrameRate")
        .Field<&SpriteAnimation::Loop>("Loop")
        .Field<&SpriteAnimation::Snap>("Snap")
        .Property<&SpriteAnimation::FrameIndex, &SpriteAnimation::SetFrameIndex>("FrameIndex")
        .Property<&SpriteAnimation::FrameCount>("FrameCount")
        .Property<&SpriteAnimation::IsPlaying>("IsPlaying")
        .Method<&SpriteAnimation::Play>("Play")
        .Method<&SpriteAnimation::Pause>("Pause")
        .Method<&SpriteAnimation::ResetToBeginning>("ResetToBeginning");
    Describe<DragSpin>("DragSpin")
        .Base<Component>()
        .Field<&DragSpin::Target>("Target")
        .Field<&DragSpin::Speed>("Speed");
}

static void ExposeLayouts() {
    DescribeEnum<GridArrangement>("GridArrangement");
    Describe<Grid>("Grid")
        .Base<Component>()
        .Field<&Grid::Arrangement>("Arrangement")
        .Field<&Grid::MaxPerLine>("MaxPerLine")
        .Field<&Grid::CellWidth>("CellWidth")
        .Field<&Grid::CellHeight>("CellHeight")
        .Field<&Grid::Pivot>("Pivot")
        .Field<&Grid::SkipsInactive>("SkipsInactive")
        .Property<&Grid::Children>("Children")
        .Method<&Grid::Arrange>("Arrange");
    Describe<TableLayout>("TableLayout")
        .Base<Component>()
        .Field<&TableLayout::Columns>("Columns")
        .Field<&TableLayout::Padding>("Padding")
        .Method<&TableLayout::Arrange>("Arrange");
    Describe<WrapContent>("WrapContent")
        .Base<Component>()
        .Field<&WrapContent::ItemSize>("ItemSize", AtLeast(1))
        .Field<&WrapContent::MinIndex>("MinIndex")
        .Field<&WrapContent::MaxIndex>("MaxIndex")
        .Field<&WrapContent::CullsContent>("CullsContent")
        .Transient<&WrapContent::InitializeItem>("InitializeItem")
        .Method<&WrapContent::Wrap>("Wrap");
}

static void ExposeScrolling() {
    DescribeEnum<ScrollArea::Movement>("ScrollArea.Movement");
    DescribeEnum<ScrollArea::DragEffect>("ScrollArea.DragEffect");
    DescribeEnum<ScrollArea::ShowCondition>("ScrollArea.ShowCondition");
    Describe<ScrollArea>("ScrollArea")
        .Base<Component>()
        .Field<&ScrollArea::movement>("movement")
        .Field<&ScrollArea::customMovement>("customMovement")
        .Field<&ScrollArea::dragEffect>("dragEffect")
        .Field<&ScrollArea::restrictWithinPanel>("restrictWithinPanel")
        .Field<&ScrollArea::disableDragIfFits>("disableDragIfFits")
        .Field<&ScrollArea::smoothDragStart>("smoothDragStart")
        .Field<&ScrollArea::edgeDragEmulation>("edgeDragEmulation")
        .Field<&ScrollArea::scrollWheelFactor>("scrollWheelFactor")
        .Field<&ScrollArea::momentumAmount>("momentumAmount")
        .Field<&ScrollArea::horizontalScrollBar>("horizontalScrollBar")
        .Field<&ScrollArea::verticalScrollBar>("verticalScrollBar")
        .Field<&ScrollArea::showScrollBars>("showScrollBars")
        .Field<&ScrollArea::contentPivot>("contentPivot")
        .Transient<&ScrollArea::onDragStarted>("onDragStarted")
        .Transient<&ScrollArea::onDragFinished>("onDragFinished")
        .Transient<&ScrollArea::onMomentumMove>("onMomentumMove")
        .Transient<&ScrollArea::onStoppedMoving>("onStoppedMoving")
        .Property<&ScrollArea::Panel>("panel")
        .Property<&ScrollArea::IsDragging>("isDragging")
        .Property<&ScrollArea::CurrentMomentum, &ScrollArea::SetCurrentMomentum>("currentMomentum")
        .Property<&ScrollArea::Bounds>("bounds")
        .Property<&ScrollArea::ShouldMove>("shouldMove")
        .Method<&ScrollArea::InvalidateBounds>("InvalidateBounds")
        .Method<&ScrollArea::RestrictWithinBounds>("RestrictWithinBounds", {true, true})
        .Method<&ScrollArea::DisableSpring>("DisableSpring")
        .Method<&ScrollArea::MoveRelative>("MoveRelative")
        .Method<&ScrollArea::MoveAbsolute>("MoveAbsolute")
        .Method<&ScrollArea::SetDragAmount>("SetDragAmount")
        .Method<&ScrollArea::ResetPosition>("ResetPosition")
        .Method<&ScrollArea::UpdatePosition>("UpdatePosition")
        .Method<Takes<bool>(&ScrollArea::UpdateScrollbars)>("UpdateScrollbars", {true});
    Describe<ScrollView>("ScrollView").Base<ScrollArea>();
    Describe<DragScrollView>("DragScrollView").Base<Component>().Field<&DragScrollView::scrollView>("scrollView");
    Describe<CenterOnChild>("CenterOnChild")
        .Base<Component>()
        .Field<&CenterOnChild::springStrength>("springStrength")
        .Field<&CenterOnChild::nextPageThreshold>("nextPageThreshold", AbsoluteValue)
        .Field<&CenterOnChild::MoveRatio>("MoveRatio")
        .Field<&CenterOnChild::isOpenMoveRatio>("isOpenMoveRatio")
        .Transient<&CenterOnChild::onFinished>("onFinished")
        .Transient<&CenterOnChild::onCenter>("onCenter")
        .Property<&CenterOnChild::CenteredObject>("centeredObject")
        .Method<&CenterOnChild::Recenter>("Recenter")
        .Method<Takes<const Ref<Transform>&>(&CenterOnChild::CenterOn)>("CenterOn");
    Describe<PanelSpring>("PanelSpring")
        .Base<Component>()
        .Method<&PanelSpring::Begin>("Begin")
        .Field<&PanelSpring::Target>("Target")
        .Field<&PanelSpring::Strength>("Strength")
        .Transient<&PanelSpring::Finished>("Finished");
}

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
