// What the scripts' panels ask about missions.
#include "actors/agent_monster.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/base/sorting.h"
#include "features/items/item_attribute.h"
#include "features/items/item_tables.h"
#include "net/byte_buffer.h"
#include "story/missions/mission_manager.h"
#include "story/missions/mission_rules.h"
#include "tables/find.h"
#include "tables/records/map_npc.h"
#include "tables/records/mission_info.h"
#include "tables/records/reward_info.h"
#include "tables/records/txt_info.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

// Entries of any other kind are money.
constexpr int ItemReward = 1;

// An element of the list, counted from 1; null outside the list.
template <class List>
const typename List::value_type* Numbered(const List& list, int number) {
    return number >= 1 && size_t(number) <= list.size() ? &list[size_t(number) - 1] : nullptr;
}

std::shared_ptr<RewardInfo> RewardOf(const std::shared_ptr<MissionInfo>& row) {
    return row && row->RewardsItemId > 0 ? Row<RewardInfo>(row->RewardsItemId) : nullptr;
}

std::shared_ptr<MapNpc> MapRowOfNpc(int crid) {
    auto npc = engine::As<AgentMonster>(Ioo::SceneManager()->Objects.GetSceneObj(uint32_t(crid)));
    return npc && npc->MonsterAttribute ? npc->MonsterAttribute->MapNpc() : nullptr;
}

}  // namespace

std::vector<std::shared_ptr<MissionInfo>> MissionManager::OpenMissions(bool isTracePanel) const {
    std::vector<std::shared_ptr<MissionInfo>> open;
    for (const auto& [id, row] : m_AllMissions) {
        if (!row || GetMissionState(id) != mission::CanAccept) continue;
        if (!isTracePanel || row->TracePubilishShow == 1) open.push_back(row);
    }
    return open;
}

std::vector<std::shared_ptr<MisssionLuaStruct>> MissionManager::GetPlayerCurrentMissions(bool isTracePanel) const {
    std::vector<std::shared_ptr<MisssionLuaStruct>> list;
    auto add = [&](int id, State state) {
        list.push_back(std::make_shared<MisssionLuaStruct>(MisssionLuaStruct{id, state, FindRow(id)}));
    };
    for (int id : m_AllMissionDic.Keys()) {
        State state = GetMissionState(id);
        if (state != mission::Invalid && state != mission::Over && state != mission::CanAccept) add(id, state);
    }
    for (const auto& row : OpenMissions(isTracePanel)) add(row->Id, mission::CanAccept);
    engine::StableMergeSort(list,
                            [this](auto& first, auto& second) { return m_missionSort->Compare(*first, *second); });
    return list;
}

MissionManager::Buffer MissionManager::GetCanAcceptMissionId(bool isTracePanel) {
    for (const auto& row : OpenMissions(false)) {
        if (row->CompleteKey == mission::Kind::E_MSSN_TYPE_BASE_LEVELUP) AwaitLevel(row->CompleteKey, row->Id);
    }
    auto open = OpenMissions(isTracePanel);
    auto buffer = std::make_shared<ByteBuffer>();
    buffer->WriteInt(int(open.size()));
    for (const auto& row : open) buffer->WriteUInt(uint32_t(row->Id));
    return buffer;
}

std::string MissionManager::GetMissionName(int id) const {
    auto row = GetMission(id);
    return row ? Text(row->TaskNameId) : "";
}

std::string MissionManager::GetMissionTraceTxt(int state, int missionid) const {
    auto row = FindRow(missionid);
    if (!row) return "";
    if (state == mission::CanAccept) return Text(row->PubilishTraceId);
    if (state == mission::Going) return Text(row->AcceptTraceId);
    return state == mission::Complete ? Text(row->CompleteTraceId) : "";
}

std::string MissionManager::GetMissionAcceptTxt(int nMissionId) const {
    auto row = GetMission(nMissionId);
    return row ? GetNpcInquiry(row->WordPublishId) : "";
}

std::string MissionManager::GetMissionCompleteTxt(int nMissionId) const {
    auto row = GetMission(nMissionId);
    return row ? GetNpcInquiry(row->WordCompleteId) : "";
}

std::string MissionManager::GetNpcInquiry(int nInquiry) const {
    return engine::Format(Text(nInquiry), m_userInfo.RoleAttribute->Name);
}

int MissionManager::HeldValue(int id, uint8_t MissionStruct::*value, const char* what) const {
    if (Held held = GetMissionStructById(uint32_t(id))) return (*held).*value;
    Logger::LogError(
        engine::Format("m_AllMissionDic does not contain this mission({0}) which mission ID is{1}", what, id));
    return 0;
}

int MissionManager::GetMissionValueById(uint32_t id) const {
    return HeldValue(int(id), &MissionStruct::m_yValue, "count");
}

int MissionManager::GetDayMissionLoopTimeById(int id) const {
    return HeldValue(id, &MissionStruct::m_yLoopTime, "loop");
}

int MissionManager::GetDayMissionStarById(int id) const {
    return HeldValue(id, &MissionStruct::m_yStarLevel, "star");
}

int MissionManager::GetRewardItemId(int nMissionId, int nIdx) const {
    auto reward = RewardOf(GetMission(nMissionId));
    if (!reward) return -1;
    auto entries = reward->Entries();
    const auto* entry = Numbered(entries, nIdx);
    if (!entry) return -1;
    return entry->Type == ItemReward ? GetProfessionItemId(entry->Id) : GetMoneyId(entry->Type);
}

int MissionManager::GetRewardItemNum(int nMissionId, int nIdx) const {
    auto reward = RewardOf(GetMission(nMissionId));
    if (!reward) return -1;
    auto entries = reward->Entries();
    const auto* entry = Numbered(entries, nIdx);
    return entry ? entry->Num : 0;
}

std::vector<std::shared_ptr<MissionRewardStruct>> MissionManager::GetCurrentMissionRewards(int index) const {
    std::vector<std::shared_ptr<MissionRewardStruct>> rewards;
    auto reward = index != 0 ? Row<RewardInfo>(index) : nullptr;
    if (!reward) return rewards;
    for (const RewardInfo::Entry& entry : reward->Entries()) {
        if (entry.Id < 1 || entry.Type != ItemReward) continue;
        auto item = std::make_shared<ItemAttribute>(GetProfessionItemId(entry.Id));
        rewards.push_back(std::make_shared<MissionRewardStruct>(MissionRewardStruct{ItemReward, item, entry.Num}));
    }
    return rewards;
}

float MissionManager::DayMisssionStarRewardValue(int starValue, int RandomID) const {
    auto row = Row<CMission_Random>(RandomID);
    if (!row) return 1;
    std::array factors{row->StarValue1, row->StarValue2, row->StarValue3, row->StarValue4, row->StarValue5};
    const float* factor = Numbered(factors, starValue);
    return factor ? *factor : 1;
}

float MissionManager::DayMisssionLoopRewardValue(int loop, int RandomID) const {
    auto row = Row<CMission_Random>(RandomID);
    if (!row) return 1;
    std::array factors{row->TaskValue1,  row->TaskValue2,  row->TaskValue3,  row->TaskValue4,  row->TaskValue5,
                       row->TaskValue6,  row->TaskValue7,  row->TaskValue8,  row->TaskValue9,  row->TaskValue10,
                       row->TaskValue11, row->TaskValue12, row->TaskValue13, row->TaskValue14, row->TaskValue15,
                       row->TaskValue16, row->TaskValue17, row->TaskValue18, row->TaskValue19, row->TaskValue20};
    const float* factor = Numbered(factors, loop);
    return factor ? *factor : 1;
}

int MissionManager::IsHaveEmpireBountyMission() const {
    for (int id : m_AllMissionDic.Keys()) {
        State state = GetMissionState(id);
        auto row = state == mission::Going || state == mission::Complete ? GetMission(id) : nullptr;
        if (row && mission::DailySlotOf(*row).value_or(0) == mission::DailySlot::EXP) return id;
    }
    return 0;
}

int MissionManager::GetNpcNameById(int ncrid) const {
    auto row = MapRowOfNpc(ncrid);
    return row ? row->NpcName : 0;
}

int MissionManager::GetNpcExcelIdById(int ncrid) const {
    auto row = MapRowOfNpc(ncrid);
    return row ? row->NpcId : 0;
}

bool MissionManager::IsRightNpc(int nMissionId, int nMissionState, int nNpcCrid) const {
    return FindRow(nMissionId) && GetMissionNpcExcelIdById(nMissionState, nMissionId) == GetNpcExcelIdById(nNpcCrid);
}
