#include "engine/services.h"

#include "engine/assets/loading.h"
#include "engine/objects/app.h"
#include "engine/physics/physics.h"

namespace engine {

void AddServices(App& app) {
    app.AddService(Single<LoadQueue>());
    app.AddService(Single<Physics>());
}

}  // namespace engine
