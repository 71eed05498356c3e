#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/json_fwd.h"

// What the configuration server says at start-up: where the zone-list servers are, and whether a tester plays.
class ServerConfig {
 public:
    std::string Type;
    // The zone-list servers as "address:port", each only once.
    std::vector<std::string> SocketIps;
    // What a tester's client writes to the log.
    int LogLevel = 0;
    // 1 for a tester.
    int TestUser = 0;

    // Throws for what is not JSON, for a member that is missing and for one that is no text.
    static std::shared_ptr<ServerConfig> ParseOrNull(const std::string& text);
    // Empty for null; throws for what is neither null nor a text.
    static std::string GetJsonDataToString(const engine::Json& value);

 private:
    void AddServer(const std::string& address, const std::string& port);
};
