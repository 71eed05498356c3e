// The game shell with its connections to the servers.
#pragma once

#include <functional>
#include <thread>

#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/time_manager.h"
#include "net/net_work_client.h"
#include "shell/messages/handlers.h"
#include "tests/support/game_shell.h"
#include "tests/support/message_server.h"
#include "ui/panel_manager.h"

inline engine::Ref<NetworkManager> AddNetwork() {
    Constants::Instance().SocketUrl = "http://127.0.0.1";
    auto network = Ioo::Manager()->Add<NetworkManager>();
    network->Handlers = AllMessageHandlers();
    return network;
}

inline void ConnectTo(int port) {
    Constants::Instance().SocketAddress = "127.0.0.1";
    Constants::Instance().SocketPort = port;
    Ioo::NetworkManager()->SendConnect();
}
// Client and server can talk from now on.
inline void ConnectTo(MessageServer& server) {
    ConnectTo(server.Port);
    server.Accept();
}

// All that the client has sent to the server since the last time.
inline std::vector<MessageServer::Message> TakeSentTo(MessageServer& server) {
    constexpr uint16_t endMark = 9;
    auto end = std::make_shared<ByteBuffer>();
    end->WriteUShort(endMark);
    end->WriteByte(0);
    Ioo::NetworkManager()->SendMessage(end);
    std::vector<MessageServer::Message> sent;
    for (auto message = server.ReadMessage(); message.first != endMark; message = server.ReadMessage())
        sent.push_back(message);
    return sent;
}

struct NetworkShell : GameShell {
    NetworkShell() {
        Ioo::Manager()->Add<CPanelManager>();
        Ioo::Manager()->Add<CTimeManager>();
        Network = AddNetwork();
        EventDispatcher::AddEventListener<uint16_t, std::shared_ptr<ByteBuffer>>(Events::NetWorkEvent::Socket,
                                                                                 {this, &NetworkShell::OnSocket});
        App.Step();
    }

    // The messages that went on to the scripts, from where the client had read them to.
    using Message = std::pair<int, std::string>;
    std::vector<Message> Passed;
    std::vector<Message> TakePassed() { return std::exchange(Passed, {}); }
    void OnSocket(uint16_t id, std::shared_ptr<ByteBuffer> body) {
        auto rest = body->ReadBytes();
        Passed.emplace_back(id, std::string(rest.begin(), rest.end()));
    }

    // Runs frames until the condition holds; false after ten seconds.
    bool StepUntil(const std::function<bool()>& isSo) {
        for (auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10); !isSo(); App.Step()) {
            if (std::chrono::steady_clock::now() > end) return false;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }

    engine::Ref<NetworkManager> Network;
};
