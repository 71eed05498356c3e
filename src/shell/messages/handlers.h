#pragma once

#include "net/message_handlers.h"

// Handlers for the messages of the zone-list and the login server.
void AddLoginHandlers(MessageHandlers& handlers);
void AddGameHandlers(MessageHandlers& handlers);

// What the shell hands to the message pump.
inline MessageHandlers AllMessageHandlers() {
    MessageHandlers all;
    AddLoginHandlers(all);
    AddGameHandlers(all);
    return all;
}
