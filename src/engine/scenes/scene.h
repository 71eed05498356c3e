// An open scene: the roots of its trees.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/app.h"

namespace engine {

class Scene {
 public:
    explicit Scene(std::string name) : Name(std::move(name)) {}

    const std::string Name;

    const std::vector<Transform*>& Roots() const { return m_Roots; }

    // Calls visit(object) on all objects until it answers true.
    template <class Visit>
    bool Walk(bool inactive, const Visit& visit) const {
        for (size_t i = 0; i < m_Roots.size(); ++i) {
            if (m_Roots[i]->Host().Walk(inactive, visit)) return true;
        }
        return false;
    }

 private:
    friend class App;
    friend class Transform;

    std::vector<Transform*> m_Roots;
};

// Any active component of this class in the loaded scenes.
template <class T>
Ref<T> FindComponent() {
    Ref<T> found;
    for (const auto& scene : App::Get().Scenes()) {
        if (scene->Walk(false, [&](const SceneObject& object) { return bool(found = object.Get<T>()); })) break;
    }
    return found;
}

}  // namespace engine
