#pragma once

#include <memory>

#include "engine/objects/component.h"

// Unfinished.
enum ENUMPANELID { ENUM_PANEL_GMPANEL = 133, ENUM_PANEL_WEBBUNDLE = 255 };

// Creates, shows and hides the panels.
// Unfinished.
class CPanelManager final : public engine::Component {
 public:
    // A panel that the creation queue is to create.
    struct PanelData {
        int PanelID = 0;
    };

    void CreateWholePanel(const std::shared_ptr<PanelData>& /*baseInfo*/) {}
    void CreatePanel(int /*panelId*/, bool /*show*/) {}
    void DisablePanel(int /*panelId*/, int /*causePanelId*/, bool /*dealJumpData*/) {}
    // Whether it has been created, be it hidden or shown.
    bool IsExistsPanel(int /*panelId*/) const { return false; }
    bool IsOpenPanel(int /*panelId*/) const { return false; }

    // What the panels are below.
    engine::Ref<engine::Transform> GuiCamera;
};
