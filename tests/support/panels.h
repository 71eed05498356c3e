// The game shell with panels of a test's own.
#pragma once

#include "engine/assets/asset_store.h"
#include "engine/widgets/widget_root.h"
#include "tables/find.h"
#include "tables/records/panel_name_info.h"
#include "tests/support/game_shell.h"
#include "tests/support/scripts.h"
#include "tests/support/tables.h"
#include "ui/panel_manager.h"

// The panels' modules write down all calls but those of every frame.
struct PanelShell : GameShell {
    PanelShell() {
        auto root = engine::SceneObject::Create("UIRoot(2D)");
        root->Tag = "UI(2D)";
        root->Add<engine::WidgetRoot>();
        root->Survive();
        LetScriptsRecord();
        RunScript(R"lua(
            function Module(name, functions, result)
                _G[name] = _G[name] or {}
                for f in functions:gmatch("%a+") do _G[name][f] = Record(name .. "." .. f, result) end
            end
            Module("Event", "DispatchEvent")
            Module("RedHintMng", "RefreshPanelRedHintsState")
        )lua");
        Ioo::Manager()->Survive();
        Assets->Host().Survive();
        Panels = Ioo::Manager()->Add<CPanelManager>();
        App.Step(3);
    }

    // Adds panels with templates of the same names.
    void AddPanels(const std::vector<std::pair<int, std::string>>& panels) {
        std::vector<std::string> templates;
        for (const auto& [id, name] : panels) {
            AddRow(CPanelNameInfo{.m_Id = id, .m_ResourcePath = name, .m_IsCanEscape = 1});
            AddRow(CCreatePanelPara{
                .Id = id, .IsShowBorder = 1, .RelationWithMainPanel = 1, .RelationWithHud = 1, .IsShowMainCamera = 1});
            RunScript("Module('" + name + "', 'Awake OnEnable Start OnDisable functionParameter OnCloseClick')");
            templates.push_back("AllPrefabs/UI/" + name);
        }
        Install(templates);
    }
    static CCreatePanelPara& PanelRow(int panelID) { return *Row<CCreatePanelPara>(panelID); }

    // Creates the panel, and runs frames until it is there.
    void Create(int panelID, bool isEnable = true, int causePanelID = -1) {
        Panels->CreatePanel(panelID, isEnable, nullptr, causePanelID);
        App.Step(30);
    }
    std::vector<int> Open() const {
        std::vector<int> open = Panels->GetOpenedPanelIds();
        std::erase_if(open, [this](int panelID) { return Panels->IsOpenPanel(panelID) == 0; });
        return open;
    }

    engine::Ref<CPanelManager> Panels;
};
