#pragma once

#include <vector>

#include "engine/widgets/panel.h"

// Keeps only those children of a grid active that lie in or near the window of the engine's scroll view above it.
class UIWrapGrid final : public engine::Component {
 public:
    void Start() override { InitGrid(); }

    // To be called again whenever children have come or gone.
    void InitGrid();
    void WrapContent();

 private:
    void OnMove(const engine::Ref<engine::Panel>& /*panel*/) { WrapContent(); }

    engine::Ref<engine::Panel> mPanel;
    bool mHorizontal = false;
    std::vector<engine::Ref<engine::Transform>> mChildren;
};
