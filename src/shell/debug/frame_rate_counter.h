#pragma once

#include "engine/widgets/debug_overlay.h"

// Shows testers how many frames there are in a second.
class FrameRateCounter final : public engine::OverlayComponent {
 public:
    void OnOverlay(engine::DebugOverlay& overlay) override;

 private:
    int m_Frames = 0;
    float m_Seconds = 0;
    std::string m_Text;
};
