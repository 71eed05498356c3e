#pragma once

#include "engine/maths/curve.h"
#include "engine/objects/component.h"

// Lets its object grow, float and fade, in real time, each time that the object or the component is switched on. Then
// the component switches itself off.
class CUIUpdateMove final : public engine::Component {
    using Keys = std::vector<engine::Curve::Key>;

 public:
    // The curves run over seconds.
    engine::Curve offsetCurveX{Keys{{0, 0}, {1, 50}}};
    engine::Curve offsetCurveY{Keys{{0, 0}, {0.5f, 100}, {1, 0}}};
    // Fades the widgets of the direct children.
    engine::Curve alphaCurve{Keys{{0.5f, 1}, {1, 0}}};
    engine::Curve scaleCurve{Keys{{0, 0}, {0.25f, 1}}};

    // The movement is over, and nobody else has switched the component off.
    bool HasEnded() const { return m_Ended; }

    void Start() override;
    void OnEnable() override;
    void Update() override;

 private:
    float Duration() const;
    void Show(const engine::Vector3& position, const engine::Vector3& scale, float alpha) const;

    float startTime = 0;
    // Place and scale in the first frame.
    engine::Vector3 localPos, localScale;
    bool init = false;
    bool m_Ended = false;
};
