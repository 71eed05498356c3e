#include "exposed.h"

#include <utility>

void ExposeGame() {
    // The tables outlive a run, so that the next one finds them made.
    static bool done = false;
    if (std::exchange(done, true)) return;
    ExposeActors();
    ExposeAssets();
    ExposeAudio();
    ExposeBehaviour();
    ExposeCombat();
    ExposeCore();
    ExposeEffects();
    ExposeFeatures();
    ExposeModels();
    ExposeNet();
    ExposeScene();
    ExposeScripting();
    ExposeSdk();
    ExposeShell();
    ExposeStory();
    ExposeTables();
    ExposeUi();
    ExposeUiHud();
    ExposeUiWidgets();
    ExposeUiLists();
    ExposeUpdate();
    ExposeWorld();
}
