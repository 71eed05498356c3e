#include "engine/exposed.h"

namespace engine {

void ExposeEngine() {
    ExposeMaths();
    ExposeObjects();
}

}  // namespace engine
