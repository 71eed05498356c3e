/*
 * Points the data roots into the application package, registers the layers and navigation areas
 * and loads the first scene. It also tells whether loading is hidden from the player.
 */
#include "shell/start_game.h"

#include <stdexcept>

#include "core/ioo.h"
#include "engine/assets/loading.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/navigation/navigation.h"
#include "engine/scenes/scene_loader.h"
#include "shell/game_manager.h"
#include "ui/panel_manager.h"

std::vector<std::string> GameLayers() {
    return {"Default",     "Player",    "Monster", "Item",        "NavMesh",    "NotRender",       "Effect",
            "UI(2D)",      "UI(3D)",    "UI_NPC",  "UI_Effect",   "TerrainObj", "Scene_Occlusion", "Scene_Thing",
            "Scene_Grass", "Scene_Far", "FarView", "LongYuLayer", "Plot"};
}

std::vector<std::string> GameAreas() {
    // The position is the number, counted from 0, so the two empty names hold places 1 and 2:
    // without them Barrier1 would move from 3 to 1.
    return {"Ground", "", "", "Barrier1", "Barrier2", "Barrier3", "Barrier4", "Barrier5", "Barrier6", "Fly"};
}

void StartGame(const std::string& packageFolder) {
    auto& roots = engine::Single<engine::DataRoots>();
    roots.Package = packageFolder + "/package.zip";
    roots.Shipped = roots.Package + "!assets";
    roots.Content = roots.Package + "!content";
    // Checked before a scene is loaded, so that a wrong folder ends in a message that says what to
    // do.
    if (!engine::File::Exists(roots.Package))
        throw std::runtime_error("Expected the application package, package.zip, in " + packageFolder +
                                 ": name its folder with --package, or run ./play, which packs the sample world");
    engine::App::Get().SetLayers(GameLayers());
    engine::Single<engine::Navigation>().SetAreas(GameAreas());
    engine::LoadScene("Splash");
}

bool IsLoadingBehindScreen() {
    if (engine::Single<engine::LoadQueue>().IsEmpty()) return false;
    auto shell = Ioo::GameManager();
    // Until the shell has started, loading counts as hidden, and the panel manager is not asked.
    if (!shell || !shell->IsStarted()) return true;
    auto panels = Ioo::PanelManager();
    return panels->IsOpenPanel(ENUM_PANEL_LOADING) || panels->IsOpenPanel(ENUM_PANEL_CHANGELOADINGPANEL);
}
