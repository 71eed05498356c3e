/*
 * Plays four curves over the time since the component was switched on, and writes position, scale
 * and the children's alpha in each frame. Start stores the resting place and adds a helper
 * component. Once the longest curve is over, Update switches this component off, and the helper
 * switches it on again when the object is next shown.
 */
#include "ui/widgets/animators/ui_update_move.h"

#include "engine/objects/app.h"
#include "engine/widgets/widget.h"

namespace {

// A component that is switched off doesn't hear that its object is shown again; this one listens for it.
class ReplaysWhenShown final : public engine::Component {
 public:
    void OnEnable() override {
        auto move = Host().Get<CUIUpdateMove>();
        // HasEnded is false after a switch-off from outside, which is thus respected.
        if (move && move->HasEnded()) move->SetEnabled(true);
    }
};

}  // namespace

void CUIUpdateMove::Start() {
    Host().GetOrAdd<ReplaysWhenShown>();
    localPos = Placement().LocalPosition();
    localScale = Placement().LocalScale();
    init = true;
}

void CUIUpdateMove::OnEnable() {
    m_Ended = false;
    startTime = engine::App::Get().Clock.RealTime();
    if (init) Show(localPos, localScale, 1);
}

void CUIUpdateMove::Update() {
    float time = engine::App::Get().Clock.FrameTime() - startTime;
    if (time > Duration()) {
        m_Ended = true;
        // There is no return here: the final frame is still shown below.
        SetEnabled(false);
    }
    float scale = scaleCurve.Evaluate(time);
    Show({localPos.x + offsetCurveX.Evaluate(time), localPos.y + offsetCurveY.Evaluate(time), 0}, {scale, scale, 0},
         alphaCurve.Evaluate(time));
}

float CUIUpdateMove::Duration() const {
    float end = 0;
    for (const engine::Curve* curve : {&offsetCurveX, &offsetCurveY, &alphaCurve, &scaleCurve}) {
        // With the default curves the last keys lie at 1, 1, 1 and 0.25, so the duration is 1.
        if (!curve->Keys().empty()) end = std::max(end, curve->Keys().back().Time);
    }
    return end;
}

void CUIUpdateMove::Show(const engine::Vector3& position, const engine::Vector3& scale, float alpha) const {
    Placement().SetLocalPosition(position);
    Placement().SetLocalScale(scale);
    for (const auto& child : Placement().Children()) {
        if (auto widget = child->Host().Get<engine::Widget>()) widget->SetAlpha(alpha);
    }
}
