#include "engine/exposed.h"

namespace engine {

void ExposeEngine() {
    ExposeAnimation();
    ExposeCameras();
    ExposeMaths();
    ExposeObjects();
    ExposeRendering();
    ExposeTweens();
}

}  // namespace engine
