/*
 * Finds an object's listener through GetOrAdd, so later calls share it.
 */
#include "engine/widgets/event_listener.h"

namespace engine {

Ref<EventListener> EventListener::Of(const Ref<SceneObject>& object) {
    return object->GetOrAdd<EventListener>();
}

}  // namespace engine
