// How a list is dragged, coasts and springs back, in real time.
#include "engine/input/screen.h"
#include "engine/maths/interpolation.h"
#include "engine/objects/app.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/progress_bar.h"
#include "engine/widgets/touch_events.h"
#include "ui/widgets/ui_list_view.h"

// How far a pull past an end shows: never as far as the view is long.
static float RubberDelta(float overStretching, float viewSize) {
    if (viewSize <= 0) return 0;
    return std::copysign((1 - 1 / (std::abs(overStretching) * 0.55f / viewSize + 1)) * viewSize, overStretching);
}

void UIListView::LateUpdate() {
    constexpr float SpeedFollowing = 10;
    FollowWindow();
    if (!m_Panel || !m_Content) return;
    float dt = engine::App::Get().Clock.UnscaledDelta();
    // Changes that callbacks make from here on are laid out in the next step.
    bool laysOut = std::exchange(m_Dirty, false);
    if (laysOut) {
        float line = std::exchange(m_LookAtLine, -1);
        InitializeCellLayout(line);
        // A jump that comes during a drag ends the motion; the drag goes on from there.
        if (line >= 0) m_Velocity = m_RollingWay = 0;
        if (line >= 0 && m_Dragging) Grab();
    }
    if (m_Dragging && !m_Renumbered) FollowPointer();
    if (!m_Dragging && !m_Renumbered) Settle(laysOut, dt);
    if (m_Dragging && m_Inertia && dt > 0)
        m_Velocity = engine::Lerp(m_Velocity, (ViewStart() - m_PrevPosition) / dt, dt * SpeedFollowing);

    UpdateScrollBar();
    ApplyReuseCell();
    m_PrevPosition = ViewStart();
}

float UIListView::ViewStart() const {
    engine::Vector3 position = m_Content ? m_Content->LocalPosition() : engine::Vector3();
    return IsVertical() ? position.y : -position.x;
}

void UIListView::SetViewStart(float start) {
    if (!m_Content || start == ViewStart()) return;
    engine::Vector3 position = m_Content->LocalPosition();
    m_Content->SetLocalPosition(IsVertical() ? engine::Vector2(position.x, start)
                                             : engine::Vector2(-start, position.y));
}

void UIListView::ShowFrom(float viewStart) {
    int generation = checksum;
    MoveContentToPosition(viewStart);
    if (checksum == generation) SetViewStart(viewStart);
}

// How far the view must move to show no gap at an end. A list that is shorter than the view keeps to the start.
float UIListView::CalculateOffset(float viewStart) const {
    float gapBefore = m_ContentRect.Start - viewStart;
    // A short stretch with more lines before it is not the whole list.
    bool isShort = m_MinIndex <= 0 && m_ContentRect.Length() < ViewLength();
    if (gapBefore > 0 || isShort) return gapBefore;
    return std::min(0.0f, m_ContentRect.End - viewStart - ViewLength());
}

void UIListView::OnDragStart() {
    if (!Running() || (m_DisableDragIfFits && m_ContentRect.Length() <= ViewLength())) return;
    Grab();
    m_LookAtLine = -1;
    m_Dragging = true;
}

void UIListView::Grab() {
    m_LastEventPosition = engine::Single<engine::TouchEvents>().LastPosition();
    m_ContentStartPosition = m_PrevPosition = ViewStart();
    m_RollingWay = 0;
}

void UIListView::OnScroll(float turns) {
    constexpr float WayOfATurn = 100;
    if (Running()) m_RollingWay -= turns * WayOfATurn;
}

void UIListView::OnAnyPress(Object /*object*/, bool pressed) {
    if (!pressed) m_Dragging = false;
}

void UIListView::FollowPointer() {
    // A pixel of the display, however coarse the picture is.
    float wayPerPixel = 1.5f * engine::Single<engine::Screen>().PixelSize();
    engine::Vector2 moved = engine::Single<engine::TouchEvents>().LastPosition() - m_LastEventPosition;
    float target = m_ContentStartPosition + wayPerPixel * (IsVertical() ? moved.y : -moved.x);
    MoveContentToPosition(target);
    if (m_Renumbered) return;

    float offset = CalculateOffset(target);
    bool stretches = m_DragEffect == DragEffect::Elastic && offset != 0;
    ShowFrom(target + offset - (stretches ? RubberDelta(offset, ViewLength()) : 0));
    if (stretches) ReportEdge(offset);
}

void UIListView::ReportEdge(float offset) {
    const auto& callback = (offset > 0) == IsVertical() ? onUpScrolled : onDownScrolled;
    if (m_ScrollEdge || !callback) return;
    m_ScrollEdge = true;
    Tell(callback);
}

void UIListView::Settle(bool laidOut, float dt) {
    float offset = CalculateOffset(ViewStart());
    if (m_Velocity == 0 && laidOut) return ShowFrom(ViewStart() + offset);
    if (dt <= 0) return;
    if (offset != 0 && m_DragEffect == DragEffect::Elastic)
        SpringBack(offset, dt);
    else if (m_RollingWay != 0)
        Roll(dt);
    else if (m_Velocity != 0)
        Coast(dt);
    else
        Rest();
}

// Letters at rest stay sharp on whole units. An end of the list may lie beside them.
void UIListView::Rest() {
    float whole = std::nearbyint(ViewStart());
    if (whole != ViewStart() && CalculateOffset(whole) == 0) ShowFrom(whole);
}

void UIListView::Coast(float dt) {
    constexpr float LeastSpeed = 1;
    m_Velocity *= std::pow(m_DecelerationRate, dt);
    if (!m_Inertia || !(std::abs(m_Velocity) >= LeastSpeed)) m_Velocity = 0;
    if (m_Velocity == 0) return;

    m_ScrollEdge = false;
    float next = ViewStart() + m_Velocity * dt;
    if (m_DragEffect == DragEffect::Clamped) {
        // Only the list's own ends stop it, not those of the lines that are laid out at the moment.
        MoveContentToPosition(next);
        if (m_Renumbered) return;
        next += CalculateOffset(next);
    }
    ShowFrom(next);
}

// The wheel never pulls the list past an end.
void UIListView::Roll(float dt) {
    constexpr float Strength = 15, Nothing = 1;
    float rest = engine::SpringLerp(m_RollingWay, 0.0f, Strength, dt);
    if (std::abs(rest) < Nothing) rest = 0;
    float next = ViewStart() + std::exchange(m_RollingWay, rest) - rest;
    m_Velocity = 0;
    MoveContentToPosition(next);
    if (m_Renumbered) return;
    float offset = CalculateOffset(next);
    if (offset != 0) m_RollingWay = 0;
    ShowFrom(next + offset);
}

void UIListView::SpringBack(float offset, float dt) {
    // The spring alone would never quite arrive.
    constexpr float Near = 0.1f;
    float target = ViewStart() + offset;
    float next = engine::SmoothDamp(ViewStart(), target, m_Velocity, m_Elasticity, INFINITY, dt);
    if (std::abs(next - target) < Near) {
        next = target;
        m_Velocity = 0;
    }
    m_ScrollEdge = false;
    ShowFrom(next);
}

float UIListView::GetMinLine() const {
    auto line = m_LineRects.find(m_MinIndex / PerLine());
    if (line == m_LineRects.end()) return 0;
    float length = line->second.Length();
    return float(line->first) + (ViewStart() - line->second.Start) / (length != 0 ? length : 1);
}

float UIListView::GetMaxLine() const {
    auto line = m_LineRects.find(m_MaxIndex / PerLine());
    if (line == m_LineRects.end()) return 0;
    float length = line->second.Length();
    return float(line->first + 1) - (line->second.End - (ViewStart() + ViewLength())) / (length != 0 ? length : 1);
}

void UIListView::UpdateScrollBar() {
    // A smaller overlap is only left by rounding: the list just fits.
    constexpr float LeastLines = 0.001f;
    if (!scrollBar) return;
    float first = GetMinLine();
    float linesOutOfView = std::ceil(float(dataCount()) / float(PerLine())) - (GetMaxLine() - first);
    scrollBar->SetValue(linesOutOfView > LeastLines ? first / linesOutOfView : 0);
}
