#pragma once

#include "engine/tweens/tween_kinds.h"
#include "story/seal/seal_mission_data.h"
#include "story/seal/seal_screen.h"

namespace engine {
struct Touch;
}

// The screen of the seal that makes its lines as it needs them, and lets them grow by tweens. It follows one finger,
// and judges the attempt when the finger lifts. The lines of an attempt show only when it was right.
class CUISealMng final : public SealScreen {
 public:
    using SealMissionData = ::SealMissionData;

    CUISealMng() : SealScreen("05423") {}

    // The angle of a line to the point so many steps on, in degrees, as its own point's object sees it.
    static float GetRotationByDelta(int num);

    void OnDisable() override;
    void Update() override;

    // The template of the lines, with a scale tween. At the scale 1 it spans the diameter.
    engine::Ref<engine::SceneObject> line;
    // The guide's marks, by the points' numbers, and its hand, with a position tween.
    std::vector<engine::Ref<engine::SceneObject>> guidePointData;
    engine::Ref<engine::SceneObject> GuideHandObj;
    // How fast lines grow, in diameters per second.
    float playSpeed = 8, guidePlaySpeed = 3;
    // For how many seconds the guide's whole figure stays, and is away.
    float guideWaitTime = 2, guideDontShowTime = 2;

 private:
    struct LineData {
        engine::Ref<engine::SceneObject> lineObj;
        float length;
        // The point at which the line starts.
        int belongsPoint;

        engine::Ref<engine::ScaleTween> Tween() const { return lineObj->GetOrAdd<engine::ScaleTween>(); }
    };
    using Lines = std::vector<LineData>;

    // The outcome of the last judging, on whichever screen.
    static bool& checkResult();

    void OnPress(bool state, int order) override;
    void DragOver(int order) override;
    void DrawLine(int order);
    // Adds a line from the last point, unless that is -1, to the next one, which becomes the last. The line has no
    // length yet.
    void Extend(Lines& lines, int& last, int next);
    // Each line, once played, grows and then tells its number.
    void PrepareTweens(const Lines& lines, float speed, void (CUISealMng::*grown)(size_t));
    void SetState(int point, bool isLit);

    void InitGuide() override;
    engine::Routine PlayGuide(bool isNeedWait);
    void PlayGuideFirstPoint();
    void PlayNextGuideTween(size_t order);
    void PlayGuideLine(size_t order, int handGoal);
    void PlayGuideFinish();
    void CloseAllGuideEffect();
    void StopPlayGuide();
    void GuideReset();
    void ShowGuidePoint(int point, bool isShown) const;
    // Hides the guide's marks and its hand.
    void HideGuidePointers() const;
    // The point's place in the space in which the hand moves.
    engine::Vector3 PlaceOfPoint(int point);

    void TakeFinger(const std::vector<engine::Touch>& touches);
    void FollowFinger(const engine::Touch& touch);
    bool CheckCode();
    void PlayEffectByResult();
    void PlayNextTween(size_t order);
    bool IsReplayOver() const;
    void PlayEffect();
    engine::Routine PlayFinalEffect();
    void PutOutPoints();
    void Reset();

    // The attempt, and the guide: their lines and their last points.
    std::vector<int> answerCode;
    Lines answerQueueLineData, guideQueueLineData;
    int curIndex = -1, guideIndex = -1;

    bool isClicking = false, alreadySetfinger = false;
    int fingerId = 0;
    // The result is being shown, and touches join nothing.
    bool isPlayingTween = false;
    bool isPlayingGuideTween = false;
    // The attempt was right, and its last effect has begun.
    bool successCode = false, alreadySetfinal = false;
    // When the lines of a right attempt began to grow, and how long they take.
    float successTime = 0, durationTime = 0;
};
