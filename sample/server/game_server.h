// Lets players walk and fight in the world, and tells each of them what goes on in their scene.
#pragma once

#include <map>

#include "sample/server/service.h"
#include "sample/server/world.h"

namespace sample {

class GameServer : public Service {
 public:
    GameServer(asio::io_context& run, int port, World& world);

 private:
    struct Player {
        Role* Character = nullptr;
        bool InScene = false;  // not while its client loads
    };

    asio::awaitable<void> Serve(Client client) override;
    void OnLeft(const Client& client) override;

    void Enter(const Client& client, Player& player, Message& ticket);
    void Appear(const Client& client, Player& player);
    void Disappear(const Client& client, Player& player);
    void Act(const Client& client, Player& player, Message& action);
    void GoThroughDoor(const Client& client, Player& player);
    void Hit(const Player& attacker, I32 target);

    // To everybody in the scene.
    void Tell(U8 scene, const Message& message, const Client& except = nullptr);
    // Monsters walk about, and come back after their death.
    asio::awaitable<void> Live();
    void Walk(Inhabitant& monster, int step);

    World& m_World;
    std::map<Client, Player> m_Players;
};

}  // namespace sample
