#include "engine/exposed.h"

namespace engine {

void ExposeEngine() {
    ExposeAnimation();
    ExposeCameras();
    ExposeMaths();
    ExposeNavigation();
    ExposeObjects();
    ExposeRendering();
    ExposeTweens();
    ExposePhysics();
}

}  // namespace engine
