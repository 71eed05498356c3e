// The sample world's servers, as a program: they run until it is told to end.
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <map>

#include "sample/server/servers.h"

using namespace sample;

static const char* const s_Usage = R"(Usage: servers [--port N] [--patches FOLDER] [--roles FILE] [--lowest VERSION]
               [--delay SERVER=MILLISECONDS] [--cut SERVER=BYTES] [--refuse SERVER]

Runs the servers of the sample world on this machine until it is ended with Ctrl-C.

  --port N           of the web server; those for zones, login and game have the next ones. 5580 unless given
  --patches FOLDER   where the patches lie, as Android/1-2/Bundles.zip, and what clients of each version fetch on
                     demand, as Android/1/WebBundles/...
  --roles FILE       keeps the roles from one run to the next; without it they end with the servers
  --lowest VERSION   clients with older resources must update; 1 unless given

For tests, a SERVER (web, zones, login or game) can misbehave:
  --delay   each answer comes so much later
  --cut     a connection ends after so many bytes of answers
  --refuse  nobody gets a connection
)";

namespace {

struct Arguments {
    Servers::Options Options{.Port = 5580};
    std::map<ServerKind, Fault> Faults;
};

ServerKind KindOf(const std::string& name) {
    static const std::map<std::string, ServerKind> kinds = {{"web", ServerKind::Web},
                                                            {"zones", ServerKind::Zones},
                                                            {"login", ServerKind::Login},
                                                            {"game", ServerKind::Game}};
    auto kind = kinds.find(name);
    if (kind == kinds.end()) throw std::invalid_argument("expected web, zones, login or game, found \"" + name + "\"");
    return kind->second;
}

int NumberOf(const std::string& text) {
    char* end = nullptr;
    long number = std::strtol(text.c_str(), &end, 10);
    if (text.empty() || *end || number < 0) throw std::invalid_argument("expected a number, found \"" + text + "\"");
    return int(number);
}

Arguments Read(int count, char** words) {
    Arguments arguments;
    for (int i = 1; i < count; i += 2) {
        std::string name = words[i];
        if (i + 1 == count) throw std::invalid_argument("expected a value behind " + name);
        std::string value = words[i + 1], server = value.substr(0, value.find('='));
        std::string amount = value.substr(std::min(value.size(), server.size() + 1));
        if (name == "--port") {
            arguments.Options.Port = NumberOf(value);
        } else if (name == "--patches") {
            arguments.Options.Patches = value;
        } else if (name == "--roles") {
            arguments.Options.Roles = value;
        } else if (name == "--lowest") {
            arguments.Options.LowestVersion = NumberOf(value);
        } else if (name == "--delay") {
            arguments.Faults[KindOf(server)].Delay = std::chrono::milliseconds(NumberOf(amount));
        } else if (name == "--cut") {
            arguments.Faults[KindOf(server)].CutAfter = size_t(NumberOf(amount));
        } else if (name == "--refuse") {
            arguments.Faults[KindOf(server)].Refuses = true;
        } else {
            throw std::invalid_argument("there is no option " + name);
        }
    }
    return arguments;
}

}  // namespace

int main(int count, char** words) {
    if (count == 2 && std::string_view(words[1]) == "--help") return std::fputs(s_Usage, stdout), 0;
    Arguments arguments;
    try {
        arguments = Read(count, words);
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "servers: %s\n\n%s", error.what(), s_Usage);
        return 2;
    }

    // The signals are blocked before there are threads, which would take them otherwise.
    sigset_t ends;
    sigemptyset(&ends);
    for (int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&ends, signal);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    try {
        Servers servers(arguments.Options);
        for (const auto& [kind, fault] : arguments.Faults) servers.Misbehave(kind, fault);
        std::printf("The servers run: web %d, zones %d, login %d, game %d. Ctrl-C ends them.\n",
                    servers.Port(ServerKind::Web), servers.Port(ServerKind::Zones), servers.Port(ServerKind::Login),
                    servers.Port(ServerKind::Game));
        std::fflush(stdout);
        int signal;
        sigwait(&ends, &signal);
    } catch (const std::exception& error) {
        std::fprintf(stderr,
                     "The servers can't start: %s.\n"
                     "If the game runs already, another player joins it with build/client --data FOLDER, where FOLDER "
                     "is for his settings and downloads.\n"
                     "If it doesn't, another program uses the port, and has to end first.\n",
                     error.what());
        return 1;
    }
    return 0;
}
