/*
 * Keeps two lists, methods named by a template and handlers added by code, and calls them in that
 * order. Methods are looked up by name at each raise, so a wrong name shows only then, as a log
 * entry, and the calls after it still happen.
 */
#include "engine/widgets/bound_event.h"

#include "engine/log/log.h"
#include "engine/members/type_of.h"
#include "engine/objects/scene_object.h"

namespace engine {

void BoundEvent::Add(const Callback<>& handler) {
    if (handler && std::find(m_Handlers.begin(), m_Handlers.end(), handler) == m_Handlers.end()) {
        m_Handlers.push_back(handler);
    }
}

void BoundEvent::Remove(const Callback<>& handler) {
    // Takes out every equal entry, also those that AddAgain has repeated.
    std::erase(m_Handlers, handler);
}

void BoundEvent::Clear() {
    Methods.clear();
    m_Handlers.clear();
}

void BoundEvent::Set(const Callback<>& handler) {
    Clear();
    Add(handler);
}

// The control, or its object where the method asks for one.
static Value ArgumentFor(const MethodInfo& method, const Ref<Component>& sender) {
    const FunctionInfo& function = *method.Function;
    bool takesObject = function.Count > 1 && function.Parameters[1].Type->Class == &ClassOf<SceneObject>();
    return takesObject && sender ? Value(Ref<SceneObject>(&sender->Host())) : Value(sender);
}

void BoundEvent::Raise(const Ref<Component>& sender) const {
    // The calls may change both lists, and destroy the control that holds them.
    auto methods = Methods;
    auto handlers = m_Handlers;
    for (const BoundMethod& bound : methods) {
        // A method without a target is passed over without a log entry.
        if (!bound.Target) continue;
        auto [info, target] = Identify(*bound.Target);
        const MethodInfo* method = info ? info->FindMethod(bound.Method, target) : nullptr;
        if (method)
            Guarded([&, target = target] { method->Call(target, ArgumentFor(*method, sender)); });
        else
            LogError(bound.Target->Describe() + " has no method \"" + bound.Method + "\" to be bound to " +
                         (sender ? sender->Describe() : "a control"),
                     bound.Target);
    }
    // These run even if one of the methods above has cleared the event, since the copy was taken
    // before.
    for (const Callback<>& handler : handlers) Guarded([&] { handler(); });
}

}  // namespace engine
