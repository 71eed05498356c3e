#include "sample/server/game_server.h"

#include <algorithm>
#include <asio.hpp>
#include <cmath>

#include "sample/server/records.h"

namespace sample {

enum : int {
    CHECK_IN = 11944,
    CLOCK_REQUEST = 11967,
    IN_SCENE = 16003,
    ACTION = 16028,
    SERVER_TIME = 22042,
    CLOCK_ANSWER = 22769,
};
// Kinds of actions and commands.
enum : U8 { Stop = 0, Move = 2, UseSkill = 3, Damage = 62 };

static constexpr float DoorWidth = 2, SkillDamage = 20;
static constexpr std::chrono::seconds Pace(2);

GameServer::GameServer(asio::io_context& run, int port, World& world) : Service(run, port), m_World(world) {
    asio::co_spawn(run, Live(), asio::detached);
}

asio::awaitable<void> GameServer::Serve(Client client) {
    Player& player = m_Players[client];
    while (true) {
        Message message = co_await Receive(client);
        if (message.Id == CHECK_IN) {
            Enter(client, player, message);
        } else if (message.Id == CLOCK_REQUEST) {
            client->Send(Message(CLOCK_ANSWER).Add(message.Take<I64>()));
        } else if (!player.Character) {
            continue;
        } else if (message.Id == IN_SCENE) {
            Appear(client, player);
        } else if (message.Id == ACTION && player.InScene) {
            Act(client, player, message);
        }
    }
}

void GameServer::OnLeft(const Client& client) {
    auto player = m_Players.extract(client);
    if (player) Disappear(client, player.mapped());
}

void GameServer::Enter(const Client& client, Player& player, Message& ticket) {
    U32 role = ticket.Take<U32>();
    player.Character = m_World.Admit(role, ticket.Take<U32>());
    if (!player.Character) throw std::runtime_error("the ticket is not good");
    client->Send(Message(SERVER_TIME).Add(I64(time(nullptr))));
    client->Send(PossessionsOf(*player.Character));
    client->Send(SceneToEnter(player.Character->Where));
}

void GameServer::Appear(const Client& client, Player& player) {
    player.InScene = true;
    U8 scene = player.Character->Where.Scene;
    client->Send(CreationOf(*player.Character));
    for (const Inhabitant& one : m_World.Inhabitants) {
        if (one.Where.Scene == scene && one.Health > 0) client->Send(CreationOf(one));
    }
    for (const auto& [other, neighbour] : m_Players) {
        if (other == client || !neighbour.InScene || neighbour.Character->Where.Scene != scene) continue;
        client->Send(CreationOf(*neighbour.Character));
    }
    Tell(scene, CreationOf(*player.Character), client);
}

void GameServer::Disappear(const Client& client, Player& player) {
    if (!std::exchange(player.InScene, false)) return;
    Tell(player.Character->Where.Scene, RemovalOf(player.Character->ObjectId()), client);
}

void GameServer::Act(const Client& client, Player& player, Message& action) {
    Place& where = player.Character->Where;
    I32 id = player.Character->ObjectId();
    U16 kind = action.Take<U16>();
    if (kind == Stop) {
        where.X = Unpacked(action.Take<U16>());
        where.Z = Unpacked(action.Take<U16>());
        U16 direction = action.Take<U16>();
        constexpr U8 FromClient = 1;
        Tell(where.Scene, Command(id, Stop).Add(Packed(where.X), Packed(where.Z), direction, FromClient), client);
        GoThroughDoor(client, player);
    } else if (kind == Move) {
        Place from = where;
        from.X = Unpacked(action.Take<U16>());
        from.Z = Unpacked(action.Take<U16>());
        where.X = Unpacked(action.Take<U16>());
        where.Z = Unpacked(action.Take<U16>());
        Tell(where.Scene, sample::Walk(id, from, where), client);
        GoThroughDoor(client, player);
    } else if (kind == UseSkill) {
        // How and from where to where; then on whom.
        action.TakeBytes(14);
        Hit(player, action.Take<I32>());
    }
}

static bool IsClose(const Place& one, const Place& other) {
    return one.Scene == other.Scene && std::hypot(one.X - other.X, one.Z - other.Z) < DoorWidth;
}

void GameServer::GoThroughDoor(const Client& client, Player& player) {
    Place& where = player.Character->Where;
    auto door = std::ranges::find_if(m_World.Doors, [&](const Door& one) { return IsClose(one.From, where); });
    if (door == m_World.Doors.end()) return;
    Disappear(client, player);
    where = door->To;
    client->Send(SceneToEnter(where));
}

void GameServer::Hit(const Player& attacker, I32 target) {
    auto monster = std::ranges::find(m_World.Inhabitants, target, &Inhabitant::ObjectId);
    if (monster == m_World.Inhabitants.end() || monster->Kind != Kind::Monster || monster->Health <= 0) return;
    monster->Health = std::max(0.0f, monster->Health - SkillDamage);
    bool dies = monster->Health == 0;

    constexpr U8 NotRebound = 1, OfHealth = 1;
    Message damage = Command(target, Damage);
    damage.Add(U8(0), NotRebound, I32(dies ? -1 : 0), OfHealth, attacker.Character->ObjectId(), SkillDamage);
    if (dies) damage.Add(U16(0), U32(0));
    Tell(monster->Where.Scene, damage.Add(U8(0)));
    Tell(monster->Where.Scene, HealthOf(target, monster->Health));
    if (dies) Tell(monster->Where.Scene, Message(21006).Add(U8(0), target));
}

void GameServer::Tell(U8 scene, const Message& message, const Client& except) {
    for (const auto& [client, player] : m_Players) {
        if (client != except && player.InScene && player.Character->Where.Scene == scene) client->Send(message);
    }
}

asio::awaitable<void> GameServer::Live() {
    asio::steady_timer clock(m_Run);
    for (int step = 0;; ++step) {
        clock.expires_after(Pace);
        co_await clock.async_wait(asio::use_awaitable);
        for (Inhabitant& one : m_World.Inhabitants) {
            if (one.Health <= 0) {
                one.Health = one.MaxHealth;
                Tell(one.Where.Scene, CreationOf(one));
            } else if (one.Walks) {
                Walk(one, step);
            }
        }
    }
}

// To and fro in front of its home.
void GameServer::Walk(Inhabitant& monster, int step) {
    Place from = monster.Where;
    monster.Where.X = monster.Home.X + (step % 2 ? 0.0f : 3.0f);
    Tell(monster.Where.Scene, sample::Walk(monster.ObjectId, from, monster.Where));
}

}  // namespace sample
