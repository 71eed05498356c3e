/*
 * Runs the seal's drawing puzzle as a state machine driven by Update. Show_Guide repeats the
 * demonstration, Drawing gathers the joined points in answerCode, and once no finger is down Judge
 * picks PlayingSuccess or PlayingFail, both of which lead back through WaitForGuide. The widgets'
 * events join the points, while FollowTouch stretches a loose line to the finger. InitGuide cuts
 * the code into segments that the guide and the replay share, and each animation works out its
 * picture from the time since a stored start.
 */
#include "story/seal/new_seal_mng.h"

#include "core/logger.h"
#include "engine/input/input.h"
#include "engine/maths/interpolation.h"

using engine::Vector3;

void NewSealMng::Start() {
    // The state and the table of lines are made ready before the base class hooks up the points,
    // so that no event finds them unprepared.
    InitData();
    allLines.Clear();
    if (linesParent) {
        for (const auto& line : linesParent->Children()) allLines.Set(line->Name(), line);
    }
    SealScreen::Start();
}

void NewSealMng::InitData() {
    showState = ShowState::Show_Guide;
    answerCode.clear();
    alreayPlayedSuccess = alreayPlayedFail = false;
}

void NewSealMng::InitGuide() {
    m_Segments.clear();
    m_GuideLength = 0;
    startShowGuideTime = Now() + allGuideNotShowTime;
    std::vector<int> points = ReadCode();
    // Each pair of neighbours makes one segment: "0123450" has seven points and gives six.
    for (size_t i = 1; i < points.size(); ++i)
        m_Segments.push_back({points[i - 1], points[i], GetLineLengthByDelta(points[i] - points[i - 1])});
    // Only the length stays 0 here. The segments are kept, so a correct answer to an open figure
    // still lights its lines at the end. The test of the size also keeps front and back off an
    // empty list.
    if (points.size() < 3 || points.front() != points.back()) return;
    for (const Segment& segment : m_Segments) m_GuideLength += segment.Length;
}

void NewSealMng::Update() {
    if (showState == ShowState::Show_Guide) AnimateGuide();
    if (showState == ShowState::PlayingFail) AnimateFailure();
    if (showState == ShowState::PlayingSuccess) AnimateSuccess();

    // A finger that is lifting does not count: it may be the tap that opened the screen.
    const auto& touches = engine::Single<engine::Input>().Touches();
    auto touch = std::ranges::find_if_not(touches, &engine::Touch::Over);
    // A finger that is still down when a result has finished playing starts a new attempt at once,
    // because FollowTouch leaves Show_Guide.
    if (touch != touches.end())
        FollowTouch(touch->Position);
    else if (showState == ShowState::Drawing)
        Judge();
}

// The figure grows, stays, and is away for a while.
void NewSealMng::AnimateGuide() {
    // A length above 0 also means that there are segments, which the code below relies on.
    if (m_GuideLength <= 0 || Now() <= startShowGuideTime) return;
    float drawTime = m_GuideLength / showGuideLineSpeed;
    // With a length of 3 and the default speed and times, a round is 1 second of drawing, 2 of
    // standing and 1 of absence. After 5.5 seconds the remainder is 1.5, so the whole figure is
    // shown.
    float time = std::fmod(Now() - startShowGuideTime, drawTime + allGuideNotShowTime + allGuideShowTime);
    if (time < drawTime) return DrawGuide(time * showGuideLineSpeed);
    bool isShown = time <= drawTime + allGuideShowTime;
    ShowFigure(isShown);
    Show(guide, isShown);
    if (isShown && guide) guide->SetLocalPosition(Point(m_Segments.back().To).pointObj->Placement().LocalPosition());
}

void NewSealMng::DrawGuide(float length) {
    Progress pen = DrawLines(length);
    // Each point is written once, since lighting it anew restarts its effect.
    std::array<bool, c_pointNums> isLit = {};
    for (size_t i = 0; i <= pen.Index; ++i) isLit[size_t(m_Segments[i].From)] = true;
    const Segment& current = m_Segments[pen.Index];
    // The point ahead stays dark until the pen arrives, even if the figure has passed it before.
    // On the last segment that point is the start of the closed figure, so it stays lit.
    if (pen.Index + 1 < m_Segments.size()) isLit[size_t(current.To)] = false;
    for (const Segment& segment : m_Segments) Light(segment.From, isLit[size_t(segment.From)]);

    Show(guide, true);
    Vector3 from = Point(current.From).pointObj->Placement().LocalPosition();
    Vector3 to = Point(current.To).pointObj->Placement().LocalPosition();
    if (guide) guide->SetLocalPosition(engine::Lerp(from, to, pen.Length / current.Length));
}

NewSealMng::Progress NewSealMng::DrawLines(float length) {
    Progress pen{0, length};
    // With segments of 0.5 each, a length of 1.2 uses up two and leaves the pen 0.2 into the
    // third, at index 2. The last segment is never left, so the index stays valid even when the
    // length overshoots. There must be at least one segment.
    while (pen.Index + 1 < m_Segments.size() && pen.Length >= m_Segments[pen.Index].Length)
        pen.Length -= m_Segments[pen.Index++].Length;
    for (size_t i = 0; i < m_Segments.size(); ++i)
        ShowLine(m_Segments[i], i <= pen.Index, i == pen.Index ? pen.Length : m_Segments[i].Length);
    return pen;
}

void NewSealMng::ShowFigure(bool isShown) {
    for (const Segment& segment : m_Segments) {
        Light(segment.From, isShown);
        Light(segment.To, isShown);
        ShowLine(segment, isShown, segment.Length);
    }
}

void NewSealMng::ShowLine(const Segment& segment, bool isShown, float length) {
    auto line = LineOf(segment.From, segment.To);
    Show(line, isShown);
    if (line) line->SetLocalScale({length, 1, 1});
}

engine::Ref<engine::Transform> NewSealMng::LineOf(int from, int to) const {
    // The direction counts: from 0 to 1 is the child "01", and from 1 to 0 is "10".
    const auto* line = allLines.TryGet(std::to_string(from) + std::to_string(to));
    return line ? *line : nullptr;
}

void NewSealMng::BeginDrawing() {
    // Both a touch and a press on a point call this, in whichever order they come, and only the
    // first has an effect. It also keeps a touch from breaking into a result that is playing.
    if (showState != ShowState::Show_Guide) return;
    showState = ShowState::Drawing;
    Show(dragLine, true);
    ShowFigure(false);
}

void NewSealMng::FollowTouch(engine::Vector2 position) {
    BeginDrawing();
    if (showState != ShowState::Drawing) return;
    MoveCursor(position);
    Show(guide, false);
    if (!dragLine || !cursor) return;
    // Without a joined point the loose line has nowhere to start, so it is shrunk to nothing.
    if (answerCode.empty()) return dragLine->SetLocalScale({0, 1, 1});
    Vector3 start = Point(answerCode.back() - '0').pointObj->Placement().LocalPosition();
    engine::Vector2 way(cursor->LocalPosition() - start);
    dragLine->SetLocalPosition(start);
    dragLine->SetLocalEulerAngles({0, 0, std::atan2(way.y, way.x) * engine::RadiansToDegrees});
    // At the scale 1 the line spans the diameter of 700, so a finger 350 away from the point gives
    // 0.5.
    dragLine->SetLocalScale({way.Length() / (2 * radiusPixel), 1, 1});
}

void NewSealMng::OnPress(bool state, int order) {
    // Letting go is ignored here, since Update notices it from the touches.
    if (!state) return;
    BeginDrawing();
    if (showState == ShowState::Drawing) Join(order);
}

void NewSealMng::DragOver(int order) {
    if (showState != ShowState::Drawing) return;
    if (answerCode.empty()) return Join(order);
    int last = answerCode.back() - '0';
    // Resting on the last point does not join it twice. Earlier points may be joined again, as a
    // closed figure such as "0123450" has to end where it began.
    if (order == last) return;
    Join(order);
    Show(LineOf(last, order), true);
}

void NewSealMng::Join(int order) {
    PlaySound(JoinedSound);
    // One digit for each point lets Judge compare the answer with the code directly, and lets the
    // last point be read back from the last character.
    answerCode += char('0' + order);
    Light(order, true);
}

void NewSealMng::Judge() {
    Show(dragLine, false);
    // All lines are hidden, not just those of the figure, because the player may have drawn
    // others.
    for (const auto& [name, line] : allLines) Show(line, false);
    // The start and the direction matter too: "1234501" draws the same hexagon as "0123450" but
    // fails.
    bool isSuccess = answerCode == code;
    showState = isSuccess ? ShowState::PlayingSuccess : ShowState::PlayingFail;
    (isSuccess ? startShowSuccessTime : startShowFailTime) = Now();
    alreayPlayedSuccess = alreayPlayedFail = false;
    PlaySound(isSuccess ? SucceededSound : FailedSound);
}

void NewSealMng::AnimateFailure() {
    // The exchange lets this block run once per attempt, and Judge clears the flag for the next
    // one.
    if (!std::exchange(alreayPlayedFail, true)) {
        for (char digit : answerCode) {
            Light(digit - '0', false);
            Play(Point(digit - '0').failEffect);
        }
        Play(failEffect);
    }
    if (Now() >= startShowFailTime + showFailTime) WaitForGuide();
}

// The figure is drawn once more, quickly, and then shines. However long a frame is, both happen before the screen
// closes.
void NewSealMng::AnimateSuccess() {
    float time = Now() - startShowSuccessTime, replayTime = m_GuideLength / showSuccessLineSpeed;
    if (time <= 0) return;
    if (time < replayTime) {
        DrawLines(time * showSuccessLineSpeed);
    } else if (!std::exchange(alreayPlayedSuccess, true)) {
        // The last frame of the replay usually stops short of the end, so the lines are set to
        // their full length here.
        for (const Segment& segment : m_Segments) ShowLine(segment, true, segment.Length);
        for (char digit : answerCode) Play(Point(digit - '0').successEffect);
        Play(successEffect);
    } else if (time > replayTime + showSuccessTime) {
        ShowFigure(false);
        Logger::LogStep("发送完成信息，关闭界面，重置数据");
        Complete();
        // The reset follows even though the panel has just been told to close, so the next opening
        // starts with the guide and an empty answer.
        WaitForGuide();
    }
}

void NewSealMng::WaitForGuide() {
    InitData();
    startShowGuideTime = Now() + allGuideNotShowTime;
}
