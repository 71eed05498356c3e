#pragma once

#include <cmath>

#include "engine/objects/scene_object.h"
#include "engine/widgets/progress_bar.h"

// Keeps two sparks on the rim of a round gauge, as high as it is filled.
class CaculateNuqiPos final : public engine::Component {
 public:
    engine::Ref<engine::SceneObject> leftSpark, rightSpark;

    void Start() override { proBar = Host().Get<engine::ProgressBar>(); }

    // The gauge's template binds this to the bar.
    void caculatePosandSet() {
        if (!proBar) return;
        float y = -m_Radius + 2 * m_Radius * proBar->Value();
        float x = std::sqrt(m_Radius * m_Radius - y * y);
        if (leftSpark) leftSpark->Placement().SetLocalPosition({-x, y, 0});
        if (rightSpark) rightSpark->Placement().SetLocalPosition({x, y, 0});
    }

 private:
    static constexpr float m_Radius = 70;
    engine::Ref<engine::ProgressBar> proBar;
};
