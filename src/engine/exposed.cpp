#include "engine/exposed.h"

namespace engine {

void ExposeEngine() {
    ExposeAnimation();
    ExposeCameras();
    ExposeInput();
    ExposeMaths();
    ExposeNavigation();
    ExposeObjects();
    ExposePhysics();
    ExposeRendering();
    ExposeTweens();
    ExposeWidgets();
}

}  // namespace engine
