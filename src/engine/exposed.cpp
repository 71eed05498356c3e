/*
 * Calls the folders' registration functions one after another; a new folder's function must be
 * added to ExposeEngine to run with them.
 */
#include "engine/exposed.h"

namespace engine {

void ExposeEngine() {
    ExposeAnimation();
    ExposeAssets();
    ExposeAudio();
    ExposeBase();
    ExposeCameras();
    ExposeDevice();
    ExposeInput();
    ExposeLua();
    ExposeMaths();
    ExposeNavigation();
    ExposeObjects();
    ExposeParticles();
    ExposePhysics();
    ExposeRendering();
    ExposePreferences();
    ExposeSequencer();
    ExposeTweens();
    ExposeWidgets();
}

}  // namespace engine
