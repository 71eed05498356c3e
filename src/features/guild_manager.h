#pragma once

#include <optional>
#include <string>

// Unfinished.
class CGuildManager {
 public:
    std::string GetGuildName(int /*guildId*/) { return {}; }
    std::optional<std::string> GetFlagName(int /*guildId*/) const { return std::nullopt; }
    int GetGuildLevel(int /*guildId*/) const { return 1; }
    std::string GetGuildJobName(int /*rankId*/, int /*kindredType*/) const { return {}; }
    void ClearData() {}
};
