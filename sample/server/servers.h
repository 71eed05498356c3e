// All servers that the client needs, on the loopback interface and on a thread of their own.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "sample/server/fault.h"
#include "sample/server/message.h"

namespace sample {

class Game;

enum class ServerKind { Web, Zones, Login, Game };

class Servers {
 public:
    struct Options {
        int Port = 0;              // of the web server; the others have the next ones. 0 takes any that are free
        std::string Patches = {};  // the folder with the patches, if there are any
        int LowestVersion = 1;     // who has older resources must update
        std::string Roles = {};    // the file that keeps them from one run to the next, if they are to last
        bool HasClock = true;      // without one, time passes in the game only by Pass
    };

    // Throws when a port is taken.
    explicit Servers(const Options& options);
    ~Servers();

    int Port(ServerKind kind) const;
    void Misbehave(ServerKind kind, const Fault& fault);
    // Ends all connections of the server; new ones are welcome.
    void Disconnect(ServerKind kind);

    // Lets so much time pass in the game.
    void Pass(float seconds);
    // Looks at the game, or changes it, on the servers' thread.
    void InGame(const std::function<void(Game&)>& task);

    // The messages that clients have sent so far, in order.
    std::vector<Message> Received(ServerKind kind) const;
    void ForgetReceived();

 private:
    struct Parts;
    // Runs the task on the servers' thread.
    void Run(const std::function<void()>& task) const;

    std::unique_ptr<Parts> m_Parts;
};

}  // namespace sample
