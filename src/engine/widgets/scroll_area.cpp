#include "engine/widgets/scroll_area.h"

#include "engine/base/integers.h"
#include "engine/maths/interpolation.h"
#include "engine/widgets/center_on_child.h"
#include "engine/widgets/panel_spring.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/touch_events.h"
#include "engine/widgets/widget_root.h"
#include "engine/widgets/widget_tools.h"

namespace engine {

namespace {

// How wide the border is that fades out.
Vector2 SoftnessOf(const Panel& panel) {
    return panel.Clipping() == Clipping::Soft ? panel.Softness : Vector2();
}

}  // namespace

void SlideContent(const SceneObject& panel, const Vector3& way) {
    Transform& placement = panel.Placement();
    placement.SetLocalPosition(placement.LocalPosition() + way);
    if (Ref<Panel> clipped = panel.Get<Panel>()) clipped->SetClipOffset(clipped->ClipOffset() - Vector2(way));
    if (Ref<ScrollArea> area = panel.Get<ScrollArea>()) area->UpdateScrollbars(false);
}

void SettleContent(const SceneObject& panel) {
    Transform& placement = panel.Placement();
    Vector3 position = placement.LocalPosition();
    placement.SetLocalPosition({std::nearbyint(position.x), std::nearbyint(position.y), position.z});
    Ref<Panel> clipped = panel.Get<Panel>();
    if (!clipped) return;
    Vector2 offset = clipped->ClipOffset();
    clipped->SetClipOffset({std::nearbyint(offset.x), std::nearbyint(offset.y)});
}

void ScrollArea::Awake() {
    Ref<engine::Panel> panel = Panel();
    if (panel && panel->Clipping() == Clipping::None) panel->SetClipping(Clipping::ConstrainOnly);
}

void ScrollArea::OnEnable() {
    auto attach = [&](const Ref<ProgressBar>& bar, bool shown) {
        bar->Changed.Add(Callback<>(this, &ScrollArea::OnScrollBar));
        bar->SetAlpha(showScrollBars == ShowCondition::Always || shown ? 1 : 0);
    };
    if (horizontalScrollBar) attach(horizontalScrollBar, ShouldMoveHorizontally());
    if (verticalScrollBar) attach(verticalScrollBar, ShouldMoveVertically());
}

void ScrollArea::SetCurrentMomentum(const Vector3& momentum) {
    m_Momentum = momentum;
    m_ShouldMove = true;
}

bool ScrollArea::CanMoveHorizontally() const {
    return movement == Movement::Horizontal || movement == Movement::Unrestricted ||
           (movement == Movement::Custom && customMovement.x != 0);
}

bool ScrollArea::CanMoveVertically() const {
    return movement == Movement::Vertical || movement == Movement::Unrestricted ||
           (movement == Movement::Custom && customMovement.y != 0);
}

const engine::Bounds& ScrollArea::Bounds() const {
    if (!m_Bounds) m_Bounds = WidgetBounds(&Placement(), &Placement(), Culled);
    return *m_Bounds;
}

bool ScrollArea::ShouldMoveHorizontally() const {
    Ref<engine::Panel> panel = Panel();
    return panel && RoundToInt32(Bounds().Size().x + 2 * SoftnessOf(*panel).x - panel->Width()) > 0;
}

bool ScrollArea::ShouldMoveVertically() const {
    Ref<engine::Panel> panel = Panel();
    return panel && RoundToInt32(Bounds().Size().y + 2 * SoftnessOf(*panel).y - panel->Height()) > 0;
}

bool ScrollArea::SticksOut() const {
    Ref<engine::Panel> panel = Panel();
    if (!panel) return true;
    Vector4 region = panel->FinalRegion();
    Vector2 screen = WidgetRoot::ScreenSize();
    float halfWidth = region.z == 0 ? screen.x : region.z / 2, halfHeight = region.w == 0 ? screen.y : region.w / 2;
    Vector3 min = Bounds().Min(), max = Bounds().Max();
    return (CanMoveHorizontally() && (min.x < region.x - halfWidth || max.x > region.x + halfWidth)) ||
           (CanMoveVertically() && (min.y < region.y - halfHeight || max.y > region.y + halfHeight));
}

void ScrollArea::Press(bool pressed) {
    TouchEvents& touches = Single<TouchEvents>();
    if (touches.Scheme() == ControlScheme::Controller) return;
    if (pressed && smoothDragStart) {
        m_DragStarted = false;
        m_DragStartOffset = {};
    }
    if (!Running()) return;
    if (!pressed && touches.Current() && touches.Current()->Id == m_DragId) m_DragId = NoTouch;
    InvalidateBounds();
    m_ShouldMove = ShouldMove();
    if (!m_ShouldMove) return;
    m_Pressed = pressed;
    if (pressed)
        Grab();
    else
        LetGo();
}

void ScrollArea::Grab() {
    const auto& touch = Single<TouchEvents>().Current();
    m_Held = touch ? touch->Pressed : nullptr;
    m_Momentum = {};
    m_Scroll = 0;
    DisableSpring();
    m_LastPoint = Single<TouchEvents>().LastHitPoint();
    m_DragPlane = {-Placement().Forward(), m_LastPoint};
    SettleContent(Host());
    if (smoothDragStart) return;
    m_DragStarted = true;
    m_DragStartOffset = {};
    onDragStarted.Raise();
}

void ScrollArea::LetGo() {
    if (centerOnChild) return centerOnChild->Recenter();
    if (Restricts()) RestrictWithinBounds(dragEffect == DragEffect::None, CanMoveHorizontally(), CanMoveVertically());
    onDragFinished.Raise();
    if (!m_ShouldMove) onStoppedMoving.Raise();
}

void ScrollArea::Drag() {
    TouchEvents& touches = Single<TouchEvents>();
    auto touch = touches.Current();
    if (!touch || touches.Scheme() == ControlScheme::Controller || !Running() || !m_ShouldMove) return;
    if (m_DragId == NoTouch) m_DragId = touch->Id;
    touch->Click = ClickMode::UnlessMoved;
    if (smoothDragStart && !m_DragStarted) {
        m_DragStarted = true;
        m_DragStartOffset = touch->TotalMovement;
        onDragStarted.Raise();
    }

    auto point = touch->PointOn(m_DragPlane, smoothDragStart ? m_DragStartOffset : Vector2());
    if (!point) return;
    const Transform& placement = Placement();
    Vector3 way = placement.DirectionToWorld(Allowed(placement.DirectionToLocal(*point - m_LastPoint)));
    m_LastPoint = *point;
    Vector3 faster = m_Momentum + way * (momentumAmount * 0.01f);
    m_Momentum = dragEffect == DragEffect::None ? Vector3() : Lerp(m_Momentum, faster, 0.67f);
    Follow(way);
    onMomentumMove.Raise();
    if (Restricts() && dragEffect != DragEffect::MomentumAndSpring) {
        RestrictWithinBounds(true, CanMoveHorizontally(), CanMoveVertically());
    }
}

void ScrollArea::Follow(const Vector3& way) {
    Ref<engine::Panel> panel = Panel();
    bool beyondLimits = panel && edgeDragEmulation && dragEffect == DragEffect::MomentumAndSpring &&
                        panel->ConstrainOffset(Vector2(Bounds().Min()), Vector2(Bounds().Max())).Length() > 1;
    if (beyondLimits) m_Momentum *= 0.5f;
    MoveAbsolute(beyondLimits ? way * 0.5f : way);
}

Vector3 ScrollArea::Allowed(const Vector3& way) const {
    if (movement == Movement::Custom) return {way.x * customMovement.x, way.y * customMovement.y};
    return {CanMoveHorizontally() ? way.x : 0, CanMoveVertically() ? way.y : 0};
}

void ScrollArea::Scroll(float delta) {
    if (!Running() || scrollWheelFactor == 0) return;
    DisableSpring();
    // Scripts may have filled the view since the content came to rest.
    if (!m_ShouldMove) InvalidateBounds();
    m_ShouldMove |= ShouldMove();
    if ((m_Scroll < 0) != (delta < 0)) m_Scroll = 0;
    m_Scroll += delta * scrollWheelFactor;
}

void ScrollArea::LateUpdate() {
    float seconds = App::Get().Clock.UnscaledDelta();
    FadeScrollbars(seconds);
    // What the user holds may end, or be switched off, and then does not tell of the release.
    if (m_Pressed && !Single<TouchEvents>().IsPressed(m_Held)) {
        m_DragId = NoTouch;
        Press(false);
        m_Pressed = false;
    }
    if (!m_ShouldMove) return;
    if (m_Pressed) {
        m_Scroll = 0;
        SpringDampen(m_Momentum, 9, seconds);
    } else if (m_Momentum.Length() > 0.0001f || m_Scroll != 0) {
        Glide(seconds);
    } else {
        ComeToRest();
    }
}

void ScrollArea::Glide(float seconds) {
    // The rest of the wheel's turns would never quite end.
    constexpr float Nothing = 1e-4f;
    float push = m_Scroll * 0.05f;
    m_Momentum -= Placement().DirectionToWorld(Allowed({push, push}));
    m_Scroll = SpringLerp(m_Scroll, 0.0f, 20, seconds);
    if (std::abs(m_Scroll) < Nothing) m_Scroll = 0;
    MoveAbsolute(SpringDampen(m_Momentum, 9, seconds));

    if (Restricts()) {
        if (!centerOnChild || !centerOnChild->Running()) {
            RestrictWithinBounds(false, CanMoveHorizontally(), CanMoveVertically());
        } else if (centerOnChild->ChoosesAtRelease()) {
            m_Momentum = {};
            m_Scroll = 0;
        } else {
            centerOnChild->Recenter();
        }
    }
    onMomentumMove.Raise();
}

void ScrollArea::ComeToRest() {
    m_Scroll = 0;
    m_Momentum = {};
    Ref<PanelSpring> spring = Host().Get<PanelSpring>();
    if (spring && spring->Enabled()) return;
    SettleContent(Host());
    m_ShouldMove = false;
    onStoppedMoving.Raise();
}

void ScrollArea::FadeScrollbars(float seconds) {
    if (showScrollBars == ShowCondition::Always) return;
    bool atRest = m_DragId == NoTouch && m_Momentum.Length() <= 0.01f;
    bool mayShow = showScrollBars != ShowCondition::WhenDragging || !atRest;
    auto fade = [&](ProgressBar& bar, bool shown) {
        float alpha = bar.Alpha(), next = Clamp01(alpha + seconds * (shown ? 6.0f : -3.0f));
        if (next != alpha) bar.SetAlpha(next);
    };
    if (horizontalScrollBar) fade(*horizontalScrollBar, mayShow && ShouldMoveHorizontally());
    if (verticalScrollBar) fade(*verticalScrollBar, mayShow && ShouldMoveVertically());
}

Vector3 ScrollArea::CalculateConstrainOffset(Vector2 min, Vector2 max) const {
    return Panel()->ConstrainOffset(min, max);
}

bool ScrollArea::RestrictWithinBounds(bool instant, bool horizontal, bool vertical) {
    if (!Panel()) return false;
    Vector3 way = CalculateConstrainOffset(Vector2(Bounds().Min()), Vector2(Bounds().Max()));
    if (!horizontal) way.x = 0;
    if (!vertical) way.y = 0;
    if (way.SquaredLength() <= 0.1f) return false;
    if (!instant && dragEffect == DragEffect::MomentumAndSpring) {
        PanelSpring::Begin(&Host(), Placement().LocalPosition() + way, 8);
        return true;
    }
    MoveRelative(way);
    if (std::abs(way.x) > 0.01f) m_Momentum.x = 0;
    if (std::abs(way.y) > 0.01f) m_Momentum.y = 0;
    m_Scroll = 0;
    return true;
}

void ScrollArea::DisableSpring() {
    if (Ref<PanelSpring> spring = Host().Get<PanelSpring>()) spring->SetEnabled(false);
}

void ScrollArea::MoveRelative(const Vector3& way) {
    SlideContent(Host(), way);
}

void ScrollArea::MoveAbsolute(const Vector3& way) {
    MoveRelative(Placement().ToLocal(way) - Placement().ToLocal({}));
}

void ScrollArea::SetDragAmount(float x, float y, bool updateScrollbars) {
    Ref<engine::Panel> panel = Panel();
    if (!panel) return;
    DisableSpring();
    Vector3 min = Bounds().Min(), max = Bounds().Max();
    if (min.x == max.x || min.y == max.y) return;
    Vector4 region = panel->FinalRegion();
    Vector2 half(region.z / 2, region.w / 2), soft = SoftnessOf(*panel);
    Vector2 center(region.x, region.y), next = center;
    if (CanMoveHorizontally()) next.x = Lerp(min.x + half.x - soft.x, max.x - half.x + soft.x, x);
    if (CanMoveVertically()) next.y = Lerp(max.y - half.y + soft.y, min.y + half.y - soft.y, y);
    if (!updateScrollbars) Placement().SetLocalPosition(Placement().LocalPosition() + (center - next));
    panel->SetClipOffset(next - Vector2(panel->BaseRegion().x, panel->BaseRegion().y));
    SettleContent(Host());
    if (updateScrollbars) UpdateScrollbars(m_DragId == NoTouch);
}

void ScrollArea::ResetPosition() {
    // Scripts reset the view as their panel opens, while the parts of the panel still wake up one after the other.
    SetEnabled(Enabled());
    if (!Running()) return;
    InvalidateBounds();
    Vector2 pivot = OffsetOf(contentPivot);
    SetDragAmount(pivot.x, 1 - pivot.y, false);
    SetDragAmount(pivot.x, 1 - pivot.y, true);
}

void ScrollArea::UpdatePosition() {
    if (m_IgnoresBars || (!horizontalScrollBar && !verticalScrollBar)) return;
    m_IgnoresBars = true;
    InvalidateBounds();
    Vector2 pivot = OffsetOf(contentPivot);
    SetDragAmount(horizontalScrollBar ? horizontalScrollBar->Value() : pivot.x,
                  verticalScrollBar ? verticalScrollBar->Value() : 1 - pivot.y, false);
    UpdateScrollbars(true);
    m_IgnoresBars = false;
}

void ScrollArea::OnScrollBar() {
    if (m_IgnoresBars) return;
    m_IgnoresBars = true;
    SetDragAmount(horizontalScrollBar ? horizontalScrollBar->Value() : 0,
                  verticalScrollBar ? verticalScrollBar->Value() : 0, false);
    m_IgnoresBars = false;
}

void ScrollArea::UpdateScrollbars(bool recalculateBounds) {
    Ref<engine::Panel> panel = Panel();
    if (!panel) return;
    if (recalculateBounds) InvalidateBounds();
    if (!horizontalScrollBar && !verticalScrollBar) return;
    if (recalculateBounds) m_ShouldMove = ShouldMove();

    Vector4 region = panel->FinalRegion();
    Vector2 soft = SoftnessOf(*panel);
    Vector3 min = Bounds().Min(), max = Bounds().Max();
    auto update = [&](const Ref<ProgressBar>& bar, float low, float high, float center, float size, float softness,
                      bool inverted) {
        if (!bar || high <= low) return;
        float half = float(RoundToInt32(size) / 2) - softness;
        UpdateScrollbars(bar, center - half - low, high - center - half, high - low, 2 * half, inverted);
    };
    update(horizontalScrollBar, min.x, max.x, region.x, region.z, soft.x, false);
    update(verticalScrollBar, min.y, max.y, region.y, region.w, soft.y, true);
}

void ScrollArea::UpdateScrollbars(const Ref<ProgressBar>& bar, float contentMin, float contentMax, float contentSize,
                                  float viewSize, bool inverted) {
    if (!bar) return;
    bool ignoredBars = std::exchange(m_IgnoresBars, true);
    bool larger = contentSize > viewSize;
    float before = Clamp01((larger ? contentMin : -contentMin) / contentSize);
    float after = Clamp01((larger ? contentMax : -contentMax) / contentSize);
    float share = before + after > 0.001f ? before / (before + after) : 1;
    bar->SetValue(inverted ? 1 - share : share);
    if (!larger && contentSize > 0) {
        before = Clamp01(before / contentSize);
        after = Clamp01(after / contentSize);
    }
    if (Ref<ScrollBar> scrollBar = As<ScrollBar>(bar)) scrollBar->SetSize(1 - before - after);
    m_IgnoresBars = ignoredBars;
}

}  // namespace engine
