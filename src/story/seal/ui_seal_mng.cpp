/*
 * Follows one finger over the seal's points, judges their order when it lifts, and loops a guide
 * until a touch stops it. Joined points go through DrawLine, which records them and makes lines of
 * no length. The lift leads through CheckCode to PlayEffectByResult, where a right attempt grows
 * its lines one by one before the last effect. PlayFinalEffect ends in Reset, which closes the
 * panel after a success; after a failure the guide starts again.
 */
#include "story/seal/ui_seal_mng.h"

#include "engine/assets/instantiate.h"
#include "engine/base/text.h"
#include "engine/input/input.h"

using engine::Vector3;

namespace {

constexpr Vector3 NoLength{0, 1, 1};

// Stops the tween at its beginning.
void Rewind(engine::Tween& tween) {
    tween.SetEnabled(false);
    tween.ToBeginning();
}

}  // namespace

bool& CUISealMng::checkResult() {
    struct Shared {
        bool IsRight = false;
    };
    return engine::Single<Shared>().IsRight;
}

float CUISealMng::GetRotationByDelta(int num) {
    // Steps backwards become the matching steps forwards, so num must be above -6. From 5 to 4 is
    // -1, which becomes 5 and gives 5 * 30 - 180 = -30 degrees.
    return float((num < 0 ? num + c_pointNums : num) % c_pointNums * 30 - 180);
}

void CUISealMng::OnDisable() {
    // The guide is reset first, so that nothing is sent for an attempt whose effect has not ended.
    GuideReset();
    Reset();
    StopRoutines();
}

void CUISealMng::Update() {
    // A second way to the last effect, beside the end of the last tween; alreadySetfinal keeps the
    // two from both starting it.
    if (successCode && !alreadySetfinal && IsReplayOver()) return PlayEffect();
    const auto& touches = engine::Single<engine::Input>().Touches();
    if (!std::ranges::all_of(touches, &engine::Touch::Over) && !std::exchange(isClicking, true)) Show(cursor, true);
    TakeFinger(touches);
    auto touch = std::ranges::find(touches, fingerId, &engine::Touch::FingerId);
    if (alreadySetfinger && touch != touches.end()) FollowFinger(*touch);
}

// A finger that comes down takes over.
void CUISealMng::TakeFinger(const std::vector<engine::Touch>& touches) {
    auto touch = std::ranges::find_if(touches, [this](const engine::Touch& candidate) {
        return candidate.Phase == engine::TouchPhase::Began || (!alreadySetfinger && !candidate.Over());
    });
    if (touch == touches.end()) return;
    alreadySetfinger = true;
    fingerId = touch->FingerId;
    // StopRoutines would also end a result effect that is still running, so it is called only to
    // stop the guide.
    if (!isPlayingGuideTween) return;
    StopRoutines();
    StopPlayGuide();
}

void CUISealMng::FollowFinger(const engine::Touch& touch) {
    MoveCursor(touch.Position);
    if (!touch.Over()) return;
    alreadySetfinger = isClicking = false;
    Show(cursor, false);
    CheckCode();
    PlayEffectByResult();
}

void CUISealMng::OnPress(bool state, int order) {
    if (state) DragOver(order);
}

void CUISealMng::DragOver(int order) {
    if (successCode || isPlayingTween) return;
    PlaySound(JoinedSound);
    DrawLine(order);
}

void CUISealMng::DrawLine(int order) {
    if (order == curIndex) return;
    SetState(order, true);
    answerCode.push_back(order);
    Extend(answerQueueLineData, curIndex, order);
}

void CUISealMng::Extend(Lines& lines, int& last, int next) {
    int start = std::exchange(last, next);
    if (start == -1 || start == next) return;
    LineData made{engine::Instantiate(line, &Point(start).pointObj->Placement()), GetLineLengthByDelta(next - start),
                  start};
    engine::Transform& placement = made.lineObj->Placement();
    placement.SetLocalPosition({});
    placement.SetLocalEulerAngles({0, 0, GetRotationByDelta(next - start)});
    placement.SetLocalScale(NoLength);
    // Switched off before the object becomes active, so that the line does not grow until its
    // tween is played.
    made.Tween()->SetEnabled(false);
    made.lineObj->SetActive(true);
    lines.push_back(made);
}

void CUISealMng::PrepareTweens(const Lines& lines, float speed, void (CUISealMng::*grown)(size_t)) {
    for (size_t order = 0; order < lines.size(); ++order) {
        auto tween = lines[order].Tween();
        tween->From = NoLength;
        tween->To = {lines[order].length, 1, 1};
        tween->Duration = lines[order].length / speed;
        tween->Finished.Set({engine::Ref(this), [this, grown, order] { (this->*grown)(order); }});
        Rewind(*tween);
    }
}

void CUISealMng::SetState(int point, bool isLit) {
    SealPointData& data = Point(point);
    if (std::exchange(data.m_state, isLit) == isLit) return;
    Show(data.activeEffect, isLit);
    // A point that lights up plays its success effect only if the outcome is right, and one that
    // goes out plays its fail effect only if it is wrong. While the outcome is false, lighting a
    // point just shows activeEffect.
    if (isLit == checkResult()) Play(isLit ? data.successEffect : data.failEffect);
}

void CUISealMng::InitGuide() {
    for (int point : ReadCode()) Extend(guideQueueLineData, guideIndex, point);
    if (guideQueueLineData.empty()) return;
    PrepareTweens(guideQueueLineData, guidePlaySpeed, &CUISealMng::PlayNextGuideTween);
    StartRoutine(PlayGuide(false));
}

engine::Routine CUISealMng::PlayGuide(bool isNeedWait) {
    isPlayingGuideTween = true;
    if (isNeedWait)
        co_await engine::Seconds(guideWaitTime);
    else
        co_await engine::EndOfFrame();
    if (!isPlayingGuideTween) co_return;
    CloseAllGuideEffect();
    if (isNeedWait) co_await engine::Seconds(guideDontShowTime);
    PlayGuideFirstPoint();
}

void CUISealMng::PlayGuideFirstPoint() {
    // A failed attempt starts the guide even when the code gave no lines.
    if (guideQueueLineData.empty()) return;
    isPlayingGuideTween = true;
    PlayGuideLine(0, guideQueueLineData.size() > 1 ? guideQueueLineData[1].belongsPoint : guideIndex);
}

// Along the last line the hand heads for the first point, whether the figure is closed or not.
void CUISealMng::PlayNextGuideTween(size_t order) {
    size_t count = guideQueueLineData.size();
    if (order + 1 == count) return PlayGuideFinish();
    PlayGuideLine(order + 1, guideQueueLineData[(order + 2) % count].belongsPoint);
}

void CUISealMng::PlayGuideLine(size_t order, int handGoal) {
    const LineData& segment = guideQueueLineData[order];
    ShowGuidePoint(segment.belongsPoint, true);
    segment.Tween()->PlayForward();
    if (!GuideHandObj) return;
    auto hand = GuideHandObj->GetOrAdd<engine::PositionTween>();
    hand->From = PlaceOfPoint(segment.belongsPoint);
    hand->To = PlaceOfPoint(handGoal);
    // The same time as the line's own tween, so that both arrive together.
    hand->Duration = segment.length / guidePlaySpeed;
    Rewind(*hand);
    GuideHandObj->SetActive(true);
    hand->PlayForward();
}

Vector3 CUISealMng::PlaceOfPoint(int point) {
    const engine::Transform& placement = Point(point).pointObj->Placement();
    auto space = placement.Parent()->Parent();
    return space ? space->ToLocal(placement.Position()) : placement.Position();
}

void CUISealMng::PlayGuideFinish() {
    ShowGuidePoint(guideIndex, true);
    StopRoutines();
    StartRoutine(PlayGuide(true));
}

void CUISealMng::ShowGuidePoint(int point, bool isShown) const {
    if (point >= 0 && point < std::ssize(guidePointData)) Show(guidePointData[size_t(point)], isShown);
}

void CUISealMng::HideGuidePointers() const {
    for (const LineData& segment : guideQueueLineData) ShowGuidePoint(segment.belongsPoint, false);
    ShowGuidePoint(guideIndex, false);
    Show(GuideHandObj, false);
}

void CUISealMng::CloseAllGuideEffect() {
    HideGuidePointers();
    for (const LineData& segment : guideQueueLineData) {
        Rewind(*segment.Tween());
        // StopPlayGuide switches the lines off; here they come back without length, ready to grow.
        segment.lineObj->SetActive(true);
    }
    if (auto hand = GuideHandObj ? GuideHandObj->Get<engine::PositionTween>() : nullptr) Rewind(*hand);
}

void CUISealMng::StopPlayGuide() {
    isPlayingGuideTween = false;
    HideGuidePointers();
    for (const LineData& segment : guideQueueLineData) Show(segment.lineObj, false);
}

void CUISealMng::GuideReset() {
    HideGuidePointers();
    for (const LineData& segment : std::exchange(guideQueueLineData, {})) engine::DestroyNow(segment.lineObj);
    guideIndex = -1;
    successCode = isPlayingGuideTween = false;
}

bool CUISealMng::CheckCode() {
    checkResult() = engine::Join(answerCode, "") == code;
    // A later wrong judging does not take a success back; only the two resets clear it.
    successCode |= checkResult();
    return checkResult();
}

void CUISealMng::PlayEffectByResult() {
    isPlayingTween = true;
    if (!checkResult()) return PlayEffect();
    successTime = Now();
    durationTime = 0;
    // For 05423 the lengths are 0.5, 0.5, 0.87 and 0.5, about 2.37 diameters in all, or 0.3
    // seconds at the speed 8.
    for (const LineData& segment : answerQueueLineData) durationTime += segment.length / playSpeed;
    PrepareTweens(answerQueueLineData, playSpeed, &CUISealMng::PlayNextTween);
    if (!answerQueueLineData.empty()) answerQueueLineData.front().Tween()->PlayForward();
}

void CUISealMng::PlayNextTween(size_t order) {
    if (order + 1 == answerQueueLineData.size()) return PlayEffect();
    answerQueueLineData[order + 1].Tween()->PlayForward();
}

bool CUISealMng::IsReplayOver() const {
    // A right code of one point has no lines, so no tween ends and Update has to start the effect
    // from here.
    if (answerQueueLineData.empty() || Now() >= successTime + durationTime) return true;
    const LineData& last = answerQueueLineData.back();
    return last.lineObj->Placement().LocalScale().x >= last.length;
}

void CUISealMng::PlayEffect() {
    if (alreadySetfinal) return;
    StopRoutines();
    StartRoutine(PlayFinalEffect());
}

engine::Routine CUISealMng::PlayFinalEffect() {
    // Kept before the wait, since the flag is shared and may change meanwhile.
    bool isRight = checkResult();
    alreadySetfinal = isRight;
    if (!isRight) PutOutPoints();
    auto effect = isRight ? successEffect : failEffect;
    Play(effect);
    PlaySound(isRight ? SucceededSound : FailedSound);
    float seconds = effect ? effect->Duration : 0;
    co_await engine::Seconds(seconds);
    if (!isRight) StartRoutine(PlayGuide(false));
    // Has to follow the wait, because it lets touches join points again and, after a success,
    // closes the panel.
    Reset();
}

void CUISealMng::PutOutPoints() {
    // The last point need not start a line, so the loop below could miss it.
    if (curIndex != -1) SetState(curIndex, false);
    for (const LineData& segment : answerQueueLineData) SetState(segment.belongsPoint, false);
}

void CUISealMng::Reset() {
    // Must run before the outcome is cleared below: SetState would otherwise take a right attempt
    // for a wrong one and play the fail effects. It also needs the lines and curIndex.
    PutOutPoints();
    for (const LineData& segment : std::exchange(answerQueueLineData, {})) engine::DestroyNow(segment.lineObj);
    curIndex = -1;
    answerCode.clear();
    alreadySetfinal = alreadySetfinger = checkResult() = isPlayingTween = false;
    // Comes last, since closing the panel leads here again.
    if (std::exchange(successCode, false)) Complete();
}
