#include "exposed.h"

#include <utility>

void ExposeGame() {
    // The tables outlive a run, so that the next one finds them made.
    static bool done = false;
    if (std::exchange(done, true)) return;
    ExposeActors();
    ExposeAssets();
    ExposeCore();
    ExposeFeatures();
    ExposeNet();
    ExposeScripting();
    ExposeSdk();
    ExposeTables();
    ExposeUi();
    ExposeWorld();
}
