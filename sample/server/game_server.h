// Lets players into the game, and hands what they send to its subjects.
#pragma once

#include "sample/server/game.h"
#include "sample/server/service.h"

namespace sample {

class GameServer : public Service {
 public:
    GameServer(asio::io_context& run, int port, World& world);

    Game Play;
    // From now on the game's time passes by itself.
    void StartClock();
    // The role's player leaves the world. The connection stays until the client ends it.
    void Dismiss(U32 role);

 private:
    asio::awaitable<void> Serve(Client client) override;
    void OnLeft(const Client& client) override;

    Player& Enter(const Client& client, Message& ticket);
    void Hand(Player& player, Message& message);
    asio::awaitable<void> KeepTime();
};

}  // namespace sample
