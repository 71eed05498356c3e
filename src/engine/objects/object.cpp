#include "engine/objects/object.h"

#include "engine/members/class_info.h"
#include "engine/objects/app.h"

namespace engine {

Object::Object() : m_InstanceId(App::Get().m_NextInstanceId++) {}

Object::~Object() = default;

std::string Object::Describe() const {
    return ClassName(typeid(*this));
}

void Destroy(const Ref<Object>& object) {
    if (!object || object->m_DestroyRequested) return;
    object->m_DestroyRequested = true;
    App::Get().m_DestroyRequests.push_back(object);
}

void DestroyAfter(const Ref<Object>& object, float seconds) {
    App& app = App::Get();
    if (object) app.m_DestroyLater.push_back({object, app.Clock.PreciseNow() + double(seconds)});
}

void DestroyNow(const Ref<Object>& object) {
    if (object) object->Dismantle();
}

}  // namespace engine
