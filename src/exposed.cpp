#include "exposed.h"

void ExposeGame() {
    ExposeCore();
    ExposeTables();
}
