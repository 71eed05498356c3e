// The servers' property updates: read here, held until their actor has started, and handed to it in batches.
#include "actors/agent.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/base/ref.h"
#include "net/byte_buffer.h"
#include "world/agent_manager.h"
#include "world/scene_manager.h"
#include "world/update_player_property.h"

using engine::Need;

namespace {

constexpr int MostEntries = 255;

}  // namespace

bool AgentManager::ClientReceiveUpDateObj(const std::shared_ptr<ByteBuffer>& buffer) {
    Need(buffer);
    int count = buffer->ReadByte();
    if (uint16_t(buffer->Postion) >= uint16_t(buffer->Length())) return true;
    for (; count > 0; --count) Serialize(buffer);
    return true;
}

void AgentManager::Serialize(const std::shared_ptr<ByteBuffer>& buffer) {
    Need(buffer);
    if (buffer->Length() < 1) return Logger::Log("当前的数据长度为 Null ！！！");
    int start = buffer->Postion;
    int length = buffer->ReadUShort();
    int count = buffer->ReadUShort();
    buffer->ReadUInt();
    auto crid = int(buffer->ReadUInt());
    buffer->ReadUInt();
    if (count > 0) ReadProperties(buffer, crid, count, start + 16, start + length);

    const auto* agent = m_Agents.TryGet(crid);
    if (!agent) return;
    if (!*agent) return Logger::Log(engine::Format("agentCRID为：{0} 的对象BUG！！！", crid));
    if (const auto* held = AgentPropBuffs->TryGet(crid)) (*agent)->UpdataProp(crid, std::shared_ptr(*held));
}

void AgentManager::ReadProperties(const std::shared_ptr<ByteBuffer>& buffer, int crid, int count, int begin, int end) {
    // Where the next entry begins, by the sizes of the entries so far.
    auto expected = uint16_t(begin);
    for (int read = 0; expected < end && read < count; ++read) {
        if (read == MostEntries)
            return Logger::LogError("更新NUPL指令时：！！！！！！！严重出错，超过了255，跳出循环::sNumProps::" +
                                    std::to_string(count));
        if (buffer->Postion != expected)
            Logger::Log(engine::Format("更新NUPL指令时，Buffer位置{0}不是已接收位置sReadBufferSize：{1}",
                                       buffer->Postion, expected));
        if (buffer->Length() - buffer->Postion < 2) continue;
        uint16_t id = buffer->ReadUShort();
        expected = uint16_t(expected + 2);
        if (!IsEndNUPL(id)) continue;
        int size = NUPL_GetPropSize(id);
        if (!IsFixedPropSize(id)) {
            int length = buffer->ReadByte();
            if (length == 0)
                Logger::Log("更新NUPL指令时，非固定大小指令sPropID数据大小<=0，必须调试！" + std::to_string(id));
            size = std::max(length - 1, 0);
            expected = uint16_t(expected + length);
        } else {
            expected = uint16_t(expected + size);
        }
        Hold(crid, {id, std::make_shared<ByteBuffer>(buffer->ReadBytes(size)), uint16_t(size)});
    }
}

void AgentManager::SetPropData(int nActorCRID, uint16_t sPropID, uint16_t sPropSize,
                               const std::shared_ptr<ByteBuffer>& buffer) {
    Need(buffer);
    Hold(nActorCRID, {sPropID, std::make_shared<ByteBuffer>(buffer->Buffer()), sPropSize});
}

void AgentManager::Hold(int crid, InitPropInfo info) {
    auto& held = (*AgentPropBuffs)[crid];
    if (!held) held = std::make_shared<HeldProperties>();
    info.Number = m_SceneManager.Objects.NextNumber();
    held->Set(info.sPropID, std::move(info));
    if (auto overdue = m_SceneManager.Objects.FindOverdue(*AgentPropBuffs)) RemovePropBuff(*overdue);
}

void AgentManager::RemovePropBuff(int agentCRID) {
    AgentPropBuffs->Remove(agentCRID);
}

void AgentManager::HandOver(Agent& actor, uint64_t number) {
    int crid = actor.BaseAttribute()->CRID;
    const auto* held = AgentPropBuffs->TryGet(crid);
    if (!held) return;
    auto older = std::make_shared<HeldProperties>(), newer = std::make_shared<HeldProperties>();
    for (const auto& [id, info] : **held) (info.Number < number ? older : newer)->Set(id, info);
    if (older->Count() == 0) return;
    actor.UpdataProp(crid, older);
    if (newer->Count() > 0) AgentPropBuffs->Set(crid, newer);
}

void AgentManager::ForgetWhatRecordTells(int crid) {
    auto* held = AgentPropBuffs->TryGet(crid);
    if (!held) return;
    for (int told : {NUPL_MAXHP, NUPL_MAXHP0, NUPL_HP, NUPL_RUNSPEED, NUPL_MOVEMODE, NUPL_SKILL_STATE,
                     NUPL_APPEARANCE_ID, NUPL_WING_FLYSTATE, NUPL_VEHICLESTATE, NUPL_MOUNTID, NUPL_PLANES_ID}) {
        (*held)->Remove(told);
    }
}

bool AgentManager::IsFixedPropSize(uint16_t ePropID) const {
    switch (ePropID) {
        case NUPL_LGS_NAME:
        case NUPL_SKILL_STATE:
        case NUPL_SINGLE_STATE_DATA:
        case NUPL_PRAISE_NAME_VIEW:
        case NUPL_FABAO_BUFFER_INFO:
            return false;
        default:
            return true;
    }
}

uint16_t AgentManager::NUPL_GetPropSize(uint16_t ePropID) const {
    static const auto sizes = [] {
        constexpr std::pair<int, int> odd[] = {{1, 12},   {4, 8},   {5, 40},    {108, 69}, {127, 40}, {129, 104},
                                               {134, 40}, {151, 5}, {158, 8},   {163, 4},  {165, 9},  {204, 256},
                                               {205, 72}, {206, 8}, {219, 128}, {222, 8},  {226, 6}};
        std::array<uint16_t, NUPL_END> table;
        table.fill(4);
        for (auto [id, size] : odd) table[size_t(id)] = uint16_t(size);
        for (int id : {23,  24,  25,  26,  27,  28,  104, 107, 109, 110, 111, 112, 113, 116, 118, 119, 128,
                       136, 137, 153, 154, 156, 160, 161, 164, 166, 168, 172, 203, 218, 221, 225, 294, 295}) {
            table[size_t(id)] = 1;
        }
        for (int id : {105, 114, 130, 131, 135, 170, 223, 224}) table[size_t(id)] = 2;
        return table;
    }();
    return ePropID < sizes.size() ? sizes[ePropID] : uint16_t(4);
}
