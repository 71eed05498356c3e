#include "exposed.h"

void ExposeGame() {
    ExposeAssets();
    ExposeCore();
    ExposeNet();
    ExposeSdk();
    ExposeTables();
}
