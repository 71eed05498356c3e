// What the client does itself with messages that came.
#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>

class ByteBuffer;
class NetworkManager;

// Whether the message also goes on to the scripts; they read on where the handler stopped.
enum class ForScripts { No, Yes };

using MessageHandler = ForScripts (*)(NetworkManager& net, const std::shared_ptr<ByteBuffer>& body);
// By message id. Every other message is for the scripts alone.
using MessageHandlers = std::unordered_map<uint16_t, MessageHandler>;

// Of the zone-list and the login server.
void AddLoginHandlers(MessageHandlers& handlers);
