#include "exposed.h"

void ExposeGame() {
    ExposeActors();
    ExposeAssets();
    ExposeCore();
    ExposeFeatures();
    ExposeNet();
    ExposeSdk();
    ExposeTables();
    ExposeWorld();
}
