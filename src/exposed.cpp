#include "exposed.h"

void ExposeGame() {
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
