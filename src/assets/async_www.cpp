#include "assets/async_www.h"

#include "engine/log/log.h"
#include "engine/objects/scene_object.h"

void CAsyncWWW::WhenDone(const std::string& url, const Answer& callback, const std::optional<Form>& form) {
    WhenDone(std::make_shared<engine::Request>(url, form), callback);
}

void CAsyncWWW::WhenDone(const std::shared_ptr<engine::Request>& www, const Answer& callback) {
    if (!www) return engine::LogError("AsyncWWW WhenDone www is null");
    if (!callback) return engine::LogError("AsyncWWW WhenDone callback is null");
    auto component = engine::SceneObject::Create("AsyncWWW(" + www->Address + ")")->Add<CAsyncWWW>();
    component->m_WWW = www;
    component->m_Callback = callback;
}

void CAsyncWWW::Start() {
    StartRoutine(Wait());
}

engine::Routine CAsyncWWW::Wait() {
    co_await m_WWW;
    // The object goes even when the callback fails.
    engine::Destroy(&Host());
    m_Callback(*m_WWW);
    m_WWW = nullptr;
}
