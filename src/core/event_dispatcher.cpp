#include "core/event_dispatcher.h"

#include <algorithm>
#include <stdexcept>

#include "core/logger.h"
#include "engine/objects/app.h"

std::unique_ptr<EventController::Listeners> EventController::OnListenerAdding(std::string_view eventType,
                                                                              const std::type_info& signature) {
    auto* listeners = m_TheRouter.TryGet(eventType);
    if (!listeners || (*listeners)->Signature == signature) return nullptr;
    if ((*listeners)->Count() == 0) return TakeOut(eventType);
    throw std::invalid_argument(
        fmt::format("The listeners of \"{}\" take other arguments than the one to be added", eventType));
}

bool EventController::OnListenerRemoving(std::string_view eventType, const std::type_info& signature) {
    auto* listeners = m_TheRouter.TryGet(eventType);
    return listeners && (*listeners)->Signature == signature;
}

void EventController::OnListenerRemoved(std::string_view eventType) {
    if ((*m_TheRouter.TryGet(eventType))->Count() == 0) m_TheRouter.Remove(eventType);
}

std::unique_ptr<EventController::Listeners> EventController::TakeOut(std::string_view eventType) {
    std::unique_ptr<Listeners> listeners = std::move(*m_TheRouter.TryGet(eventType));
    m_TheRouter.Remove(eventType);
    return listeners;
}

// Exceptions carry no stack trace, so that nothing stands behind the line feed.
void EventController::ReportFailure(const std::string& message) {
    Logger::LogError("TriggerEvent::::::" + message + "\n");
}

bool EventController::ContainsEvent(std::string_view eventType) {
    std::lock_guard lock(m_Mutex);
    return m_TheRouter.Contains(eventType);
}

void EventController::MarkAsPermanent(std::string_view eventType) {
    std::lock_guard lock(m_Mutex);
    m_PermanentEvents.emplace_back(eventType);
}

void EventController::Cleanup() {
    std::vector<std::unique_ptr<Listeners>> removed;  // freed after the lock
    std::lock_guard lock(m_Mutex);
    for (const std::string& eventType : m_TheRouter.Keys()) {
        if (std::ranges::count(m_PermanentEvents, eventType) == 0) removed.push_back(TakeOut(eventType));
    }
}

void EventController::Reset() {
    {
        std::lock_guard lock(m_Mutex);
        m_PermanentEvents.clear();
    }
    Cleanup();
}

EventController& EventDispatcher::Controller() {
    static EventController& m_EventController = *new EventController;
    return m_EventController;
}

EventController& EventDispatcher::OfThisRun() {
    struct Listening {
        ~Listening() { Controller().Reset(); }
    };
    engine::Single<Listening>();
    return Controller();
}

void LuaEventDispatcher::AddEventListener(const std::string& eventType, engine::Callback<> func) {
    EventDispatcher::AddEventListener(eventType, std::move(func));
}

void LuaEventDispatcher::RemoveEventListener(const std::string& eventType, const engine::Callback<>& func) {
    EventDispatcher::RemoveEventListener(eventType, func);
}

void LuaEventDispatcher::TriggerEvent(const std::string& eventType) {
    EventDispatcher::TriggerEvent(eventType);
}

void LuaEventDispatcher::TriggerEvent(const std::string& eventType, const std::shared_ptr<engine::LuaTable>& data) {
    EventDispatcher::TriggerEvent(eventType, data);
}

void LuaEventDispatcher::TriggerByteBufferEvent(const std::string& eventType,
                                                const std::shared_ptr<ByteBuffer>& buffer) {
    EventDispatcher::TriggerEvent(eventType, buffer);
}
