#include "sample/server/servers.h"

#include <array>
#include <asio.hpp>
#include <future>
#include <thread>

#include "sample/server/game_server.h"
#include "sample/server/keepsakes.h"
#include "sample/server/login_server.h"
#include "sample/server/zone_server.h"

namespace sample {

struct Servers::Parts {
    explicit Parts(const Options& options)
        : Web(Run, options.Port, options.Patches),
          Zones(Run, Next(options, 1), Web),
          Login(Run, Next(options, 2), Everything),
          Game(Run, Next(options, 3), Everything),
          Roles(options.Roles) {
        Web.ZonePort = Zones.Port();
        Zones.LoginPort = Login.Port();
        Zones.LowestVersion = options.LowestVersion;
        Login.GamePort = Game.Port();
        Login.LoggedOut = [this](U32 role) { Game.Dismiss(role); };
        if (!Roles.empty()) Remember(Game.Play, Roles);
        if (options.HasClock) Game.StartClock();
        Thread = std::jthread([this] { Run.run(); });
    }
    ~Parts() {
        Run.stop();
        if (Thread.joinable()) Thread.join();
        if (!Roles.empty()) WriteDown(Game.Play, Roles);
    }
    static int Next(const Options& options, int place) { return options.Port == 0 ? 0 : options.Port + place; }

    // Goes last: it holds what the services still wait for.
    asio::io_context Run;
    World Everything;
    WebServer Web;
    ZoneServer Zones;
    LoginServer Login;
    GameServer Game;
    std::string Roles;
    std::array<Service*, 4> All = {&Web, &Zones, &Login, &Game};
    std::jthread Thread;
};

Servers::Servers(const Options& options) : m_Parts(std::make_unique<Parts>(options)) {}

Servers::~Servers() = default;

void Servers::Run(const std::function<void()>& task) const {
    std::packaged_task<void()> guarded(task);
    asio::post(m_Parts->Run, [&] { guarded(); });
    guarded.get_future().get();
}

int Servers::Port(ServerKind kind) const {
    return m_Parts->All[size_t(kind)]->Port();
}

void Servers::Misbehave(ServerKind kind, const Fault& fault) {
    Run([&] { m_Parts->All[size_t(kind)]->Misbehave(fault); });
}

void Servers::Disconnect(ServerKind kind) {
    Run([&] { m_Parts->All[size_t(kind)]->Disconnect(); });
}

void Servers::Pass(float seconds) {
    InGame([&](Game& game) { game.Pass(seconds); });
}

void Servers::InGame(const std::function<void(Game&)>& task) {
    Run([&] { task(m_Parts->Game.Play); });
}

std::vector<Message> Servers::Received(ServerKind kind) const {
    std::vector<Message> messages;
    Run([&] { messages = m_Parts->All[size_t(kind)]->Received(); });
    return messages;
}

void Servers::ForgetReceived() {
    Run([&] {
        for (Service* service : m_Parts->All) service->ForgetReceived();
    });
}

}  // namespace sample
