#include "engine/services.h"

#include "engine/assets/loading.h"
#include "engine/navigation/navigation.h"
#include "engine/objects/app.h"
#include "engine/physics/physics.h"

namespace engine {

void AddServices(App& app) {
    app.AddService(Single<LoadQueue>());
    // Agents walk before the triggers are looked at.
    app.AddService(Single<Navigation>());
    app.AddService(Single<Physics>());
}

}  // namespace engine
