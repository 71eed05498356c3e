#include "sample/server/game_server.h"

#include <algorithm>
#include <asio.hpp>

#include "sample/server/records.h"
#include "sample/server/subjects.h"

namespace sample {

enum : int {
    CHECK_IN = 11944,
    CLOCK_REQUEST = 11967,
    IN_SCENE = 16003,
    ACTION = 16028,
    MAIN_SCREEN_SHOWN = 16043,
    SERVER_TIME = 22042,
    CLOCK_ANSWER = 22769,
};

GameServer::GameServer(asio::io_context& run, int port, World& world) : Service(run, port), Play(world) {
    Play.Messages[IN_SCENE] += [this](Player& player, Message&) {
        // The client repeats this message when a change of the scene was overtaken, and has dropped what it got
        // meanwhile.
        Play.Disappear(player);
        Play.Appear(player);
    };
    Play.Messages[MAIN_SCREEN_SHOWN] += [this](Player& player, Message&) { Play.Ready(player); };
    Play.Messages[ACTION] += [this](Player& player, Message& action) {
        auto kind = Play.Actions.find(action.Take<U16>());
        if (kind != Play.Actions.end() && player.InScene && player.IsAlive()) kind->second(player, action);
    };
    AddSubjects(Play);
}

asio::awaitable<void> GameServer::Serve(Client client) {
    Player* player = nullptr;
    while (true) {
        Message message = co_await Receive(client);
        if (message.Id == CLOCK_REQUEST) {
            client->Send(Message(CLOCK_ANSWER).Add(message.Take<I64>()));
        } else if (player) {
            Hand(*player, message);
        } else if (message.Id == CHECK_IN) {
            player = &Enter(client, message);
        }
    }
}

void GameServer::Hand(Player& player, Message& message) {
    if (auto wanted = Play.Messages.find(message.Id); wanted != Play.Messages.end()) wanted->second(player, message);
}

Player& GameServer::Enter(const Client& client, Message& ticket) {
    U32 id = ticket.Take<U32>();
    Role* role = Play.World.Admit(id, ticket.Take<U32>());
    if (!role) throw std::runtime_error("the ticket is not good");
    // A role is played once: whoever has it already must go.
    Dismiss(id);
    for (const Player& player : Play.Players) {
        if (player.Character.Id == id) player.Client->Close();
    }
    Player& player = Play.Players.emplace_back(Player{client, *role});
    player.Send(Message(SERVER_TIME).Add(I64(time(nullptr))));
    player.Send(PossessionsOf(*role));
    Play.Entered(player);
    player.Send(SceneToEnter(role->Where));
    return player;
}

void GameServer::OnLeft(const Client& client) {
    auto player = std::ranges::find(Play.Players, client, &Player::Client);
    if (player == Play.Players.end()) return;
    Play.Disappear(*player);
    Play.Left(*player);
    Play.Players.erase(player);
}

void GameServer::Dismiss(U32 role) {
    for (Player& player : Play.Players) {
        if (player.Character.Id == role) Play.Disappear(player);
    }
}

void GameServer::StartClock() {
    asio::co_spawn(m_Run, KeepTime(), asio::detached);
}

asio::awaitable<void> GameServer::KeepTime() {
    constexpr std::chrono::milliseconds Pace(50);
    asio::steady_timer clock(m_Run, Pace);
    while (true) {
        co_await clock.async_wait(asio::use_awaitable);
        clock.expires_at(clock.expiry() + Pace);
        Play.Pass(std::chrono::duration<float>(Pace).count());
    }
}

}  // namespace sample
