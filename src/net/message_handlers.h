// What the client does itself with messages that came.
#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>

#include "engine/base/ref.h"

class ByteBuffer;
class NetworkManager;

// Whether the message also goes on to the scripts; they read on where the handler stopped.
enum class ForScripts { No, Yes };

using MessageHandler = ForScripts (*)(NetworkManager& net, const std::shared_ptr<ByteBuffer>& body);
// By message id. Every other message is for the scripts alone.
using MessageHandlers = std::unordered_map<uint16_t, MessageHandler>;

// Of the zone-list and the login server.
void AddLoginHandlers(MessageHandlers& handlers);
void AddGameHandlers(MessageHandlers& handlers);

// For a service that a handler can't do without: the message is lost where there is none.
template <class T>
T& Need(const std::shared_ptr<T>& service) {
    if (service) return *service;
    throw engine::NullReference();
}
