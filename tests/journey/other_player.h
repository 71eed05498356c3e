// A player without a client.
#pragma once

#include "sample/server/servers.h"
#include "tests/support/message_server.h"

// Somebody else, who makes a role and stands in the village until the connection ends.
class OtherPlayer {
 public:
    explicit OtherPlayer(const sample::Servers& world) {
        using sample::Message;
        m_Connection.Connect(world.Port(sample::ServerKind::Login));
        Ask(Message(4001).Add(sample::Text<int32_t>{"邻居"}, 0), 5001);
        Message created = Ask(Message(4007).Add(uint8_t(1), sample::Text<uint8_t>{"阿青"}), 5007);
        created.Take<int32_t>();
        Role = created.Take<uint32_t>();
        Message pass = Ask(Message(4004).Add(Role), 5126);
        m_Connection.Connect(world.Port(sample::ServerKind::Game));
        Ask(Message(11944, std::string(pass.TakeBytes(8))), 21002);
        Ask(Message(16003), 21003);
    }

    uint32_t Role;

    void Send(const sample::Message& message) { m_Connection.Write(sample::FramesOf(message)); }
    // Skips all messages up to the answer.
    sample::Message Ask(const sample::Message& question, int answer) {
        Send(question);
        while (true) {
            auto [id, body] = m_Connection.ReadMessage();
            if (id == answer) return sample::Message(id, body);
        }
    }

 private:
    MessagePeer m_Connection;
};
