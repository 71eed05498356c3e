// Lists of the components that are at work.
#pragma once

#include <map>
#include <vector>

#include "engine/objects/app.h"

namespace engine {

// `Single<Live<Camera>>()` holds the components of one kind that are enabled on active objects, by instance id and so
// in order of creation. The kind enters itself in its OnEnable and leaves in its OnDisable. An AudioSource is there
// only while it plays or is paused.
template <class T>
class Live {
 public:
    void Enter(T& component) { m_List[component.InstanceId()] = &component; }
    void Leave(T& component) { m_List.erase(component.InstanceId()); }
    const std::map<int, T*>& List() const { return m_List; }
    // A copy of the list, for calls that may change it or destroy what is in it.
    std::vector<Ref<T>> Snapshot() const {
        std::vector<Ref<T>> components;
        components.reserve(m_List.size());
        for (const auto& [id, component] : m_List) components.push_back(component);
        return components;
    }

 private:
    std::map<int, T*> m_List;
};

}  // namespace engine
