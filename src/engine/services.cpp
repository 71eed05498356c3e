#include "engine/services.h"

#include "engine/objects/app.h"

namespace engine {

void AddServices(App& /*app*/) {}

}  // namespace engine
