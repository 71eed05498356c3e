#pragma once

#include "engine/base/ordered_map.h"
#include "story/seal/seal_screen.h"

// The screen of the seal whose lines are all there beforehand. Everything follows from the clock, frame by frame: the
// guide that draws the figure again and again, the player's stroke, and what comes of it.
class NewSealMng final : public SealScreen {
 public:
    NAMED_ENUM(ShowState, Show_Guide, Drawing, PlayingSuccess, PlayingFail);
    static constexpr float radiusPixel = 350;

    NewSealMng() : SealScreen("15241") {}

    void Start() override;
    void Update() override;

    // The guide's mark, which travels along the figure.
    engine::Ref<engine::Transform> guide;
    // The parent of the lines: its child "ab" leads from the point a to the point b. At the scale 1 a line spans the
    // diameter.
    engine::Ref<engine::Transform> linesParent;
    // The line from the last point that was joined to the finger.
    engine::Ref<engine::Transform> dragLine;
    // The speeds of the drawing, in diameters per second.
    float showGuideLineSpeed = 3, showSuccessLineSpeed = 8;
    // For how many seconds the guide is away, the whole figure stays, and the results are shown.
    float allGuideNotShowTime = 1, allGuideShowTime = 2;
    float showFailTime = 1.1f, showSuccessTime = 1.3f;

    ShowState showState = ShowState::Show_Guide;
    // The points that this attempt has joined.
    std::string answerCode;

 private:
    struct Segment {
        int From, To;
        float Length;
    };
    // How far a pen has got along the figure.
    struct Progress {
        size_t Index;
        float Length;
    };

    void InitData();
    void InitGuide() override;
    void OnPress(bool state, int order) override;
    void DragOver(int order) override;

    void AnimateGuide();
    void DrawGuide(float length);
    void ShowFigure(bool isShown);
    void FollowTouch(engine::Vector2 position);
    void BeginDrawing();
    void Join(int order);
    void Judge();
    void AnimateFailure();
    void AnimateSuccess();
    void WaitForGuide();

    // Shows the lines up to so many diameters along the figure.
    Progress DrawLines(float length);
    void ShowLine(const Segment& segment, bool isShown, float length);
    // Null where the template has no such line.
    engine::Ref<engine::Transform> LineOf(int from, int to) const;
    void Light(int point, bool isLit) { Show(Point(point).activeEffect, isLit); }

    engine::OrderedMap<std::string, engine::Ref<engine::Transform>> allLines;
    std::vector<Segment> m_Segments;
    // The length of all lines together, in diameters. 0 for a figure that is not closed, which has neither a guide nor
    // a replay.
    float m_GuideLength = 0;
    float startShowGuideTime = 0, startShowFailTime = 0, startShowSuccessTime = 0;
    bool alreayPlayedSuccess = false, alreayPlayedFail = false;
};
