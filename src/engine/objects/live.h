// Lists of the components that are at work.
#pragma once

#include <map>

#include "engine/objects/app.h"

namespace engine {

// `Single<Live<Camera>>()` holds the components of one kind that are enabled on active objects, by instance id and so
// in order of creation. The kind enters itself in its OnEnable and leaves in its OnDisable.
template <class T>
class Live {
 public:
    void Enter(T& component) { m_List[component.InstanceId()] = &component; }
    void Leave(T& component) { m_List.erase(component.InstanceId()); }
    const std::map<int, T*>& List() const { return m_List; }

 private:
    std::map<int, T*> m_List;
};

}  // namespace engine
