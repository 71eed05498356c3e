// Knows the accounts and their roles, and sends players on to the game server.
#pragma once

#include <functional>

#include "sample/server/service.h"
#include "sample/server/world.h"

namespace sample {

class LoginServer : public Service {
 public:
    LoginServer(asio::io_context& run, int port, World& world);

    int GamePort = 0;
    // Called with the role that was played.
    std::function<void(U32 role)> LoggedOut;

 private:
    asio::awaitable<void> Serve(Client client) override;
    Message RolesOf(const std::string& account) const;
    Message Create(const std::string& account, Message& request);
    // False when there is no such role.
    bool Enter(const Client& client, const std::string& account, U32 role);

    World& m_World;
};

}  // namespace sample
