/*
 * Gives the app the engine's shared services, from input and loading through motion to sound and
 * the window. They come from Single, so the app works with the same objects that other code
 * reaches that way, such as the LoadQueue and the Window that scene content uses.
 */
#include "engine/services.h"

#include "engine/animation/clip_player.h"
#include "engine/assets/loading.h"
#include "engine/audio/audio.h"
#include "engine/device/java_bridge.h"
#include "engine/input/input.h"
#include "engine/navigation/navigation.h"
#include "engine/network/request.h"
#include "engine/objects/app.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/physics.h"
#include "engine/preferences/preferences_saver.h"
#include "engine/sequencer/sequencer.h"
#include "engine/tweens/tween.h"
#include "engine/widgets/debug_overlay.h"
#include "engine/widgets/touch_events.h"
#include "engine/widgets/widget_layout.h"
#include "engine/window/window.h"

namespace engine {

void AddServices(App& app) {
    app.AddService(Single<Input>());
    app.AddService(Single<Java>());
    app.AddService(Single<TouchEvents>());
    app.AddService(Single<LoadQueue>());
    app.AddService(Single<Requests>());
    app.AddService(Single<PreferencesSaver>());
    app.AddService(Single<Navigation>());
    app.AddService(Single<Physics>());
    app.AddService(Single<Tweens>());
    // Brings the OnMotion of Sequencers into the frame; without it a playing sequencer would get
    // no further than the step inside Play.
    app.AddService(Single<Sequencers>());
    app.AddService(Single<Animation>());
    app.AddService(Single<ParticleMotion>());
    app.AddService(Single<WidgetLayout>());
    app.AddService(Single<DebugOverlay>());
    app.AddService(Single<Audio>());
    app.AddService(Single<Window>());
}

}  // namespace engine
