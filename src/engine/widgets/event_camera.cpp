/*
 * Picks out of the switched-on cameras those that have a view and ranks them by depth.
 */
#include "engine/widgets/event_camera.h"

namespace engine {

Ref<EventCamera> EventCamera::Main() {
    auto cameras = InOrder();
    return cameras.empty() ? nullptr : cameras.front();
}

std::vector<Ref<EventCamera>> EventCamera::InOrder() {
    std::vector<Ref<EventCamera>> cameras;
    for (const auto& [id, camera] : Single<Live<EventCamera>>().List()) {
        if (camera->View()) cameras.push_back(camera);
    }
    // The comparison reads View unchecked, so cameras without one must be gone by now.
    std::stable_sort(cameras.begin(), cameras.end(),
                     [](const auto& a, const auto& b) { return a->View()->Depth > b->View()->Depth; });
    return cameras;
}

}  // namespace engine
