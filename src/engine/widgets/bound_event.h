// What a control calls when something happens to it.
#pragma once

#include <string>
#include <vector>

#include "engine/base/callback.h"

namespace engine {

class Component;

// A method of a component that a template names. It is called with the control that raises the event, or with the
// control's object, when it takes one of them, else without.
struct BoundMethod {
    Ref<Component> Target;
    std::string Method;
};

// The methods that a template has bound, in their order, then the handlers that code has added. Every call is guarded.
class BoundEvent {
 public:
    std::vector<BoundMethod> Methods;

    // Adds the handler unless it is there already.
    void Add(const Callback<>& handler);
    // Adds the handler even when it is there already: it is called as often as it was added.
    void AddAgain(const Callback<>& handler) { m_Handlers.push_back(handler); }
    void Remove(const Callback<>& handler);
    // Removes the handlers and the methods.
    void Clear();
    // Leaves this handler as the only one.
    void Set(const Callback<>& handler);

    void Raise(const Ref<Component>& sender) const;
    explicit operator bool() const { return !Methods.empty() || !m_Handlers.empty(); }

 private:
    std::vector<Callback<>> m_Handlers;
};

}  // namespace engine
