#include "exposed.h"

void ExposeGame() {
    ExposeAssets();
    ExposeCore();
    ExposeFeatures();
    ExposeNet();
    ExposeSdk();
    ExposeTables();
    ExposeWorld();
}
