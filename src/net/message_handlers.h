#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <unordered_map>

class ByteBuffer;
class NetworkManager;

// What the client does itself with messages that came. All others are for the scripts alone.
struct MessageHandlers {
    using Handler = void (*)(NetworkManager& net, const std::shared_ptr<ByteBuffer>& body);
    using Ids = std::initializer_list<int>;
    struct Entry {
        Handler Handle;
        bool IsShared;
    };

    // The scripts don't see it, unless the handler passes it on.
    void Take(Ids ids, Handler handler) {
        for (int id : ids) ById[uint16_t(id)] = {handler, false};
    }
    // The scripts get it too, and read on where the handler stopped.
    void Share(Ids ids, Handler handler) {
        for (int id : ids) ById[uint16_t(id)] = {handler, true};
    }

    std::unordered_map<uint16_t, Entry> ById;
};

// Passes a message on to the scripts and to all other listeners.
void PassOn(uint16_t id, const std::shared_ptr<ByteBuffer>& body);
