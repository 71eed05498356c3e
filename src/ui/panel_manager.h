#pragma once

#include <memory>

#include "engine/objects/scene_object.h"
#include "ui/panel_id.h"

namespace engine {
class LuaTable;
}

// Shows characters in panels.
// Unfinished.
class C3DSceneUIManager final : public engine::Component {
 public:
    void UpdatePlayerEffects(int /*equipType*/, int /*itemId*/, int /*level*/) {}
};

// Creates, shows and hides the panels.
// Unfinished.
class CPanelManager final : public engine::Component {
 public:
    // A panel that the creation queue is to create.
    struct PanelData {
        PanelData() = default;
        PanelData(int panelID, bool bState, engine::Value bPanelParameter, int causePanelID)
            : PanelID(panelID),
              Active(bState),
              PanelParameter(std::move(bPanelParameter)),
              CausePanelID(causePanelID) {}

        int PanelID = 0;
        bool Active = false;
        engine::Value PanelParameter;
        int CausePanelID = -1;
    };

    void CreateWholePanel(const std::shared_ptr<PanelData>& /*baseInfo*/) {}
    // The table goes to the panel's script; the cause is the panel from which this one is opened.
    void CreatePanel(int /*panelID*/, bool /*isEnable*/, const std::shared_ptr<engine::LuaTable>& /*table*/ = nullptr,
                     int /*causePanelID*/ = -1) {}
    void EnablePanel(int /*panelID*/, const engine::Value& /*bPanelParameter*/, int /*causePanelID*/) {}
    void DisablePanel(int /*panelID*/, int /*causePanelID*/, bool /*dealJumpData*/) {}
    // Whether it has been created, be it hidden or shown.
    bool IsExistsPanel(int /*panelId*/) const { return false; }
    bool IsOpenPanel(int /*panelId*/) const { return false; }
    engine::Ref<engine::SceneObject> GetPanel(int /*panelID*/) const { return nullptr; }

    engine::Ref<C3DSceneUIManager> M_3dSceneUIManager;
    // When the data tables are loaded.
    void Startup() {}

    // What the panels are below.
    engine::Ref<engine::Transform> GuiCamera;
};
