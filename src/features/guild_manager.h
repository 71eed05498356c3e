#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/date_time.h"
#include "engine/base/ordered_map.h"
#include "engine/base/ref.h"

class CTimeBaseInfo;
namespace engine {
class LuaTable;
}

// The names of the guilds that stand over players' heads. It asks the scripts for those that it lacks, a few at a time.
class CGuildManager : public engine::Referable {
 public:
    // The main player's.
    int GuildId = 0;

    // Takes all guilds that the scripts know: {name, flag, level} by id.
    void SetGuildIdNames(const std::shared_ptr<engine::LuaTable>& luaTable);
    void UpdateAgentGuildName();
    // Empty until the answer has come.
    std::string GetGuildName(int guildId);
    int GetGuildLevel(int guildId) const;
    std::optional<std::string> GetFlagName(int guildId) const;
    std::string GetGuildJobName(int rankId, int kindredType) const;
    // The names stay.
    void ClearData();

 private:
    struct Guild {
        std::string Name, FlagName;
        int Level;
    };

    void RequestNames();
    void RequestLater();
    void OnRequestDue();

    // When names were last asked for, by the device's clock.
    engine::DateTime m_lastRequestNameTime;
    // The guilds whose names are wanted and not yet asked for.
    std::vector<int> m_cachedGuildIds;
    std::shared_ptr<CTimeBaseInfo> m_timeInfo;
    engine::OrderedMap<int, Guild> m_Guilds;
};
