// Delivers named events from whoever raises them to everyone who listens.
#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/ordered_map.h"

class ByteBuffer;
namespace engine {
class LuaTable;
}

// The listeners of all events. All of one event take the same arguments; the first one decides which. Listeners come
// and go on the main thread; events are raised on any.
class EventController {
 public:
    // EventDispatcher::AddEventListener<float>(Events::AssetLoadEvent::Load, {this, &AssetLoading::OnLoad})
    template <class... A>
    using Listener = std::type_identity_t<engine::Callback<A...>>;

    // Throws when the event has listeners that take other arguments.
    template <class... A>
    void AddEventListener(std::string_view eventType, Listener<A...> listener) {
        if (!listener) return;
        std::unique_ptr<Listeners> replaced;
        std::lock_guard lock(m_Mutex);
        replaced = OnListenerAdding(eventType, typeid(void(A...)));
        auto& listeners = m_TheRouter[eventType];
        if (!listeners) listeners = std::make_unique<Typed<A...>>();
        static_cast<Typed<A...>&>(*listeners).List += std::move(listener);
    }

    // The one that was added last, when there are several equal ones.
    template <class... A>
    void RemoveEventListener(std::string_view eventType, const Listener<A...>& listener) {
        engine::Multicast<A...> removed;  // freed after the lock, since that may run anything
        std::lock_guard lock(m_Mutex);
        if (!OnListenerRemoving(eventType, typeid(void(A...)))) return;
        auto& list = static_cast<Typed<A...>&>(**m_TheRouter.TryGet(eventType)).List;
        removed = list;
        list -= listener;
        OnListenerRemoved(eventType);
    }

    // Calls all present listeners, in the order in which they came. If one throws, the error is logged and the next is
    // called. Listeners that take other arguments are left out.
    template <class... A>
    void TriggerEvent(std::string_view eventType, const A&... arguments) {
        engine::Multicast<A...> list;
        size_t strangers = 0;
        {
            std::lock_guard lock(m_Mutex);
            auto* listeners = m_TheRouter.TryGet(eventType);
            if (!listeners) return;
            if ((*listeners)->Signature == typeid(void(A...)))
                list = static_cast<Typed<A...>&>(**listeners).List;
            else
                strangers = (*listeners)->Count();
        }
        list.ForEach([&](const engine::CallTarget<A...>& listener) {
            try {
                listener.Call(arguments...);
            } catch (const std::exception& exception) {
                ReportFailure(exception.what());
            }
        });
        if constexpr (sizeof...(A) == 0) {
            while (strangers-- > 0) ReportFailure("The listener takes arguments, and the event has none");
        }
    }

    bool ContainsEvent(std::string_view eventType);
    // The event's listeners survive Cleanup.
    void MarkAsPermanent(std::string_view eventType);
    void Cleanup();
    // Forgets everything.
    void Reset();

    // The listeners of one event.
    struct Listeners {
        explicit Listeners(const std::type_info& signature) : Signature(signature) {}
        virtual ~Listeners() = default;
        // How many listeners there are; one whose object is gone doesn't count.
        virtual size_t Count() const = 0;

        const std::type_info& Signature;
    };
    using Router = engine::OrderedMap<std::string, std::unique_ptr<Listeners>>;
    const Router& TheRouter() const { return m_TheRouter; }

 private:
    template <class... A>
    struct Typed final : Listeners {
        Typed() : Listeners(typeid(void(A...))) {}
        size_t Count() const override {
            size_t count = 0;
            List.ForEach([&](const auto&) { ++count; });
            return count;
        }

        engine::Multicast<A...> List;
    };

    // Listeners of another kind that are all gone make room, and are freed after the lock.
    std::unique_ptr<Listeners> OnListenerAdding(std::string_view eventType, const std::type_info& signature);
    bool OnListenerRemoving(std::string_view eventType, const std::type_info& signature);
    void OnListenerRemoved(std::string_view eventType);
    std::unique_ptr<Listeners> TakeOut(std::string_view eventType);
    static void ReportFailure(const std::string& message);

    std::mutex m_Mutex;
    Router m_TheRouter;
    std::vector<std::string> m_PermanentEvents;
};

// The one event bus of the client.
class EventDispatcher {
 public:
    template <class... A>
    static void AddEventListener(std::string_view eventType, EventController::Listener<A...> listener) {
        OfThisRun().AddEventListener<A...>(eventType, std::move(listener));
    }
    template <class... A>
    static void RemoveEventListener(std::string_view eventType, const EventController::Listener<A...>& listener) {
        Controller().RemoveEventListener<A...>(eventType, listener);
    }
    // The arguments must be of exactly the types that the listeners take.
    template <class... A>
    static void TriggerEvent(std::string_view eventType, const A&... arguments) {
        Controller().TriggerEvent<A...>(eventType, arguments...);
    }
    static void MarkAsPermanent(std::string_view eventType) { OfThisRun().MarkAsPermanent(eventType); }
    static void Cleanup() { Controller().Cleanup(); }
    static const EventController::Router& TheRouter() { return Controller().TheRouter(); }

 private:
    // Outlives the run, since workers may raise events while it ends.
    static EventController& Controller();
    // The controller that is emptied when the run ends.
    static EventController& OfThisRun();
};

// The event bus as scripts use it: they hear events without arguments only.
class LuaEventDispatcher {
 public:
    static void AddEventListener(const std::string& eventType, engine::Callback<> func);
    static void RemoveEventListener(const std::string& eventType, const engine::Callback<>& func);
    static void TriggerEvent(const std::string& eventType);
    static void TriggerEvent(const std::string& eventType, const std::shared_ptr<engine::LuaTable>& data);
    static void TriggerByteBufferEvent(const std::string& eventType, const std::shared_ptr<ByteBuffer>& buffer);
};
