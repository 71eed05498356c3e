// A player without a client.
#pragma once

#include "net/candgs_msg.h"
#include "net/protocal.h"
#include "sample/server/servers.h"
#include "tests/support/message_server.h"

// Another player, who makes a role or has one, and stands in the village until the connection ends.
class OtherPlayer {
 public:
    explicit OtherPlayer(const sample::Servers& world, const char* account = "阿青", uint32_t role = 0) : Role(role) {
        using sample::Message;
        m_Connection.Connect(world.Port(sample::ServerKind::Login));
        Ask(Message(Protocal::E_CTON_LOGIN).Add(sample::Text<int32_t>{account}, 0), E_NTOC_LOGIN_RETURN);
        if (Role == 0) {
            Message made = Ask(Message(4007).Add(uint8_t(1), sample::Text<uint8_t>{account}), E_NTOC_CREATEROLE_RETURN);
            made.Take<int32_t>();
            Role = made.Take<uint32_t>();
        }
        Message pass = Ask(Message(4004).Add(Role), E_NTOC_ENTER_GAMESERVER_RETURNEX);
        m_Connection.Connect(world.Port(sample::ServerKind::Game));
        Ask(Message(GMI_CTOS_LGS_CMD_ENTERWITHCHECKCODE, std::string(pass.TakeBytes(8))), GMI_STOC_ENTERROOM);
        Ask(Message(GMI_CTOS_GS_ENTERROOM_RETURN), GMI_STOC_CREATE_OBJ);
    }

    uint32_t Role;

    void Send(const sample::Message& message) { m_Connection.Write(sample::FramesOf(message)); }
    // Skips all messages up to the answer.
    sample::Message Ask(const sample::Message& question, int answer) {
        Send(question);
        return sample::Message(answer, m_Connection.ReadBody(answer));
    }

 private:
    MessagePeer m_Connection;
};
