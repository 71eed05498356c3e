#include "engine/services.h"

#include "engine/assets/loading.h"
#include "engine/objects/app.h"

namespace engine {

void AddServices(App& app) {
    app.AddService(Single<LoadQueue>());
}

}  // namespace engine
