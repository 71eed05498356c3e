#include "engine/exposed.h"

namespace engine {

void ExposeEngine() {
    ExposeCameras();
    ExposeMaths();
    ExposeObjects();
    ExposeRendering();
}

}  // namespace engine
