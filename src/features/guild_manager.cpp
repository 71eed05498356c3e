/*
 * Caches the name, flag and level of guilds by id and asks the scripts for missing names in
 * batches. GetGuildName queues an unknown id in m_cachedGuildIds, then either sends the queue at
 * once or starts one countdown that sends it later. The scripts answer through SetGuildIdNames,
 * which replaces the whole cache and then has the players refresh their guild info. A set
 * m_timeInfo means that a countdown is running, and no second one is started meanwhile.
 */
#include "features/guild_manager.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "core/time_base_info.h"
#include "core/time_manager.h"
#include "engine/base/ref.h"
#include "engine/base/text.h"
#include "engine/log/log.h"
#include "scripting/lua_script_mgr.h"
#include "world/agent_manager.h"
#include "world/scene_manager.h"

static constexpr int SecondsBetweenRequests = 5;
static constexpr const char* RequestTask = "RequestGuildNameEvent";

void CGuildManager::SetGuildIdNames(const std::shared_ptr<engine::LuaTable>& luaTable) {
    auto entries = engine::Need(luaTable).Entries();
    m_Guilds.Clear();
    for (const auto& [key, value] : entries) {
        auto id = engine::TryParse<int>(key.ToText());
        // A value that is not a table becomes null in the cast and is skipped silently, whereas a
        // key that is no number is logged.
        auto guild = std::dynamic_pointer_cast<engine::LuaTable>(value.Get<std::shared_ptr<engine::LuaValue>>());
        if (!id)
            engine::LogError("尝试读取公会ID失败!");
        else if (guild)
            m_Guilds.Set(*id, {guild->Get(1).ToText(), guild->Get(2).ToText(), guild->Get(3).ToInt()});
    }
    // Comes after the loop, so that players who look up their guild find the complete cache.
    UpdateAgentGuildName();
}

void CGuildManager::UpdateAgentGuildName() {
    for (const auto& player : Ioo::SceneManager()->AgentManager->GetAgentPlayers()) {
        if (player) player->InitGuildInfo();
    }
}

std::string CGuildManager::GetGuildName(int guildId) {
    if (const Guild* guild = m_Guilds.TryGet(guildId)) return guild->Name;
    if (guildId <= 0) return "";
    // Many players may share a guild, so an id is queued only once. Ids of 0 or less never get
    // this far.
    if (!std::ranges::count(m_cachedGuildIds, guildId)) m_cachedGuildIds.push_back(guildId);
    auto now = engine::DateTime::Now();
    // If the last request went out at second 100, a call at 103 finds 3 < 5 and starts a countdown
    // that ends at 108. A call at 104 then only adds its id to the queue.
    if ((now - m_lastRequestNameTime).TotalSeconds() >= SecondsBetweenRequests) {
        // First, since the scripts may answer at once, and all players then ask again.
        m_lastRequestNameTime = now;
        RequestNames();
    } else if (!m_timeInfo) {
        RequestLater();
    }
    // The caller shows the name that it gets here, also when the answer came at once and has been shown already.
    const Guild* answered = m_Guilds.TryGet(guildId);
    return answered ? answered->Name : "";
}

void CGuildManager::RequestNames() {
    // The exchange empties the queue before the script runs, so ids queued during the call land in
    // a fresh list and are not lost.
    CallLua("GuildProtocol.RequestGuildName",
            {std::make_shared<std::vector<int>>(std::exchange(m_cachedGuildIds, {}))});
}

void CGuildManager::RequestLater() {
    auto clock = Ioo::TimerManager();
    auto task = std::make_shared<CTimeBaseInfo>();
    task->EventName = RequestTask;
    task->SetOverTimeBySecond(SecondsBetweenRequests);
    task->OverTime = {this, &CGuildManager::OnRequestDue};
    // Removing by name first leaves at most one countdown of this name on the clock.
    clock->RemoveTimeTask(RequestTask);
    clock->AddTimeTask(task);
    m_timeInfo = task;
}

void CGuildManager::OnRequestDue() {
    // Cleared first, since GetGuildName starts no new countdown while this is set.
    m_timeInfo = nullptr;
    RequestNames();
}

int CGuildManager::GetGuildLevel(int guildId) const {
    const Guild* guild = m_Guilds.TryGet(guildId);
    // A guild that is not in the cache counts as level 1.
    return guild ? guild->Level : 1;
}

std::optional<std::string> CGuildManager::GetFlagName(int guildId) const {
    const Guild* guild = m_Guilds.TryGet(guildId);
    // The empty optional tells an unknown guild from one whose flag name is empty.
    return guild ? std::optional(guild->FlagName) : std::nullopt;
}

std::string CGuildManager::GetGuildJobName(int rankId, int kindredType) const {
    // A negative rank gives an empty name without asking the scripts.
    return rankId < 0 ? "" : AskLua("GuildManager.GetJobTitleName", {rankId, kindredType}).ToText();
}

void CGuildManager::ClearData() {
    // The clock drops its countdowns at the login; waiting for this one would end all later requests.
    m_timeInfo = nullptr;
    CallLua("GuildManager.ClearData");
}
