#include "actors/camp_relation_manager.h"

#include "actors/agent_monster.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "tables/find.h"
#include "tables/records/map_info.h"
#include "tables/records/table_define.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;

// What a relation takes from one side.
struct CampRelationManager::CAgentRelationBaseInfo {
    using Mode = BaseAttribute::ENUM_PK_CHANGE_TYPE;

    explicit CAgentRelationBaseInfo(const Ref<Agent>& agent) {
        const auto& attribute = agent->m_baseAttribute;
        if (!attribute) return;
        Camp = attribute->Camp;
        JoinCampType = attribute->JoinCampType;
        GuildId = attribute->GuildId;
        KillingValue = attribute->KillingValue;
        Kind = agent->BrType;
        RoleLevel = attribute->Level;
        TeamFriend = IsPlayer() && !agent->SelfMainPlayer && agent->IsTeamFriend(agent);
        PKType = attribute->GetFightModelType();
        if (auto* role = dynamic_cast<RoleAttribute*>(attribute.get())) {
            GlobalDBID = role->GlobalDBID;
            TeamId = role->TeamID;
        }
    }

    bool IsPlayer() const { return Kind == BrObjType::CtPlayer; }
    // The relation by a mode that fights all, other guilds or other camps; nothing for the other modes.
    std::optional<CampRelationType> GetRelationType(Mode mode, const CAgentRelationBaseInfo& other) const;

    CampType Camp = CampType::Invalid;
    uint8_t JoinCampType = 0;
    int GuildId = 0, TeamId = 0;
    int KillingValue = 0;
    BrObjType Kind = BrObjType(0);
    int RoleLevel = 0;
    // In the main player's team.
    bool TeamFriend = false;
    Mode PKType = Mode::PK_SWITCH_NONE;
    uint32_t GlobalDBID = 0;
};

namespace {

CampRelationType AlliedIf(bool allied) {
    return allied ? CampRelationType::Allied : CampRelationType::Opposed;
}

bool IsCreature(BrObjType kind) {
    return kind == BrObjType::CtMonster || kind == BrObjType::CtNumen || kind == BrObjType::Ct_CAMION;
}

Ref<Agent> MasterOrSelf(const Ref<Agent>& agent) {
    auto monster = IsCreature(agent->BrType) ? engine::As<AgentMonster>(agent) : nullptr;
    auto master = monster ? engine::As<Agent>(monster->GetMasterAgent()) : nullptr;
    return master ? master : agent;
}

// Between a player and a monster that both belong to guilds.
std::optional<CampRelationType> GuildRelation(const Agent& a, const Agent& b) {
    int guild = a.BaseAttribute()->GuildId, otherGuild = b.BaseAttribute()->GuildId;
    bool isMixed = (a.IsPlayer() && b.IsMonster()) || (a.IsMonster() && b.IsPlayer());
    if (!isMixed || guild <= 0 || otherGuild <= 0) return std::nullopt;
    return AlliedIf(guild == otherGuild);
}

bool MapAllowsFights() {
    auto scene = Ioo::SceneManager();
    return scene && scene->MapInfo && !scene->MapInfo->IsLockPeace();
}

}  // namespace

CampRelationType CampRelationMatrix::GetRelation(CampType row, CampType col) {
    constexpr auto A = CampRelationType::Allied, O = CampRelationType::Opposed, N = CampRelationType::Neutral;
    static constexpr CampRelationType matrix[CampType::Count][CampType::Count] = {
        {A, O, A, N, O, A, A, A, A},  // CT_Allied_P
        {O, O, A, N, O, A, A, A, A},  // CT_Opposed_P
        {A, A, A, A, A, A, A, A, A},  // CT_Allied_N
        {N, N, A, A, A, N, A, A, A},  // CT_Neutral_N
        {O, O, A, A, A, O, A, A, O},  // CT_Opposed_N
        {A, O, A, N, O, A, A, A, A},  // CT_Buddy_N
        {A, A, A, A, A, A, A, O, A},  // CT_Arena_One
        {A, A, A, A, A, A, O, A, A},  // CT_Arena_Two
        {A, A, A, A, O, A, A, A, A},  // CT_Trail
    };
    if (CampRelationManager::IsValidCamp(row) && CampRelationManager::IsValidCamp(col)) return matrix[row][col];
    Logger::LogError("GetRelation::Error:::row::::" + engine::EnumName(row) + "::::col::" + engine::EnumName(col));
    return N;
}

bool CampRelationManager::IsValidCamp(CampType camp) {
    return camp > CampType::Invalid && camp < CampType::Count;
}

int CampRelationManager::CofLevel() {
    if (m_cofLevel <= 1) m_cofLevel = Constant<int>(CTableDefine::TypeFightModelUnlock);
    return m_cofLevel;
}

CampRelationType CampRelationManager::GetCampRelation(CampType campA, CampType campB) const {
    if (IsValidCamp(campA) && campA == campB) return CampRelationType::Allied;
    return CampRelationMatrix::GetRelation(campA, campB);
}

CampRelationType CampRelationManager::GetCampRelation(CampType campA, CampType campB, BrObjType eType) const {
    bool fights = IsCreature(eType) || eType == BrObjType::CtPlayer;
    return fights ? GetCampRelation(campA, campB) : CampRelationType::Allied;
}

CampRelationType CampRelationManager::GetCampRelation(const Ref<Agent>& pUser, const Ref<Agent>& pBeUser) {
    if (!pUser || !pBeUser || pUser == pBeUser) return CampRelationType::Allied;
    const CAgentRelationBaseInfo user(MasterOrSelf(pUser)), other(MasterOrSelf(pBeUser));
    if (auto relation = PKRelation(user, other)) return *relation;
    if (user.JoinCampType != 0 && other.JoinCampType != 0) return AlliedIf(user.JoinCampType == other.JoinCampType);
    if (auto relation = GuildRelation(*pUser, *pBeUser)) return *relation;
    return GetCampRelation(user.Camp, other.Camp, other.Kind);
}

std::optional<CampRelationType> CampRelationManager::PKRelation(const CAgentRelationBaseInfo& user,
                                                                const CAgentRelationBaseInfo& other) {
    using Mode = CAgentRelationBaseInfo::Mode;
    if (!user.IsPlayer() || !other.IsPlayer()) return std::nullopt;
    bool isProtected = std::min(user.RoleLevel, other.RoleLevel) < CofLevel();
    if (isProtected || other.TeamFriend || user.TeamFriend || user.GlobalDBID == other.GlobalDBID)
        return CampRelationType::Allied;
    if (user.PKType == Mode::PK_SWITCH_TEAM_NEW) return AlliedIf(user.TeamId > 0 && user.TeamId == other.TeamId);
    if (user.PKType != Mode::PK_SWITCH_PEACE_NEW) return user.GetRelationType(user.PKType, other);
    // A peaceful player may fight murderers in the same mode, and whoever would fight him, but nobody in the team mode.
    if (other.PKType == Mode::PK_SWITCH_PEACE_NEW) return AlliedIf(other.KillingValue < 1 || !MapAllowsFights());
    return user.GetRelationType(other.PKType, other).value_or(CampRelationType::Allied);
}

std::optional<CampRelationType> CampRelationManager::CAgentRelationBaseInfo::GetRelationType(
    Mode mode, const CAgentRelationBaseInfo& other) const {
    switch (mode) {
        case Mode::PK_SWITCH_ALL_NEW:
            return CampRelationType::Opposed;
        case Mode::PK_SWITCH_GUILD_NEW:
            return AlliedIf(GuildId >= 1 && GuildId == other.GuildId);
        case Mode::PK_SWITCH_TYPE_CAMP:
            return AlliedIf(JoinCampType != 0 && JoinCampType == other.JoinCampType);
        default:
            return std::nullopt;
    }
}
