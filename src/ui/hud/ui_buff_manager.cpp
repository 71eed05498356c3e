#include "ui/hud/ui_buff_manager.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "combat/buffer_property_effect.h"
#include "combat/updata_buff.h"
#include "core/ioo.h"
#include "core/time_manager.h"
#include "engine/base/integers.h"
#include "net/byte_buffer.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/buff_info.h"
#include "world/scene_manager.h"

namespace {

engine::Ref<Agent> BearerOf(int CRID) {
    return engine::As<Agent>(Ioo::SceneManager()->Objects.GetSceneObj(uint32_t(CRID)));
}

// Null for an actor whose buffs no panel shows.
const char* BuffReceiverOf(const engine::Ref<Agent>& agent) {
    if (agent && agent->SelfMainPlayer) return "BuffListPanel.SetPlayerBuffData";
    if (engine::As<AgentPlayer>(agent)) return "BuffListPanel.SetOtherPlayerBuffData";
    return engine::As<AgentMonster>(agent) ? "BuffListPanel.SetBossBuffData" : nullptr;
}

}  // namespace

void UIBuffManager::UpdataBuff(const std::shared_ptr<ByteBuffer>& buffer) {
    CUpdataBuff message;
    if (!buffer || !message.Serialize(*buffer)) return;
    UpdataBuff(std::make_shared<UIBuffInfo>(UIBuffInfo{
        .BuffId = message.m_nStatusID, .CRID = message.m_dwLGID, .Time = message.m_dwTime, .Layer = message.m_yLayer}));
}

void UIBuffManager::UpdataBuff(const std::shared_ptr<UIBuffInfo>& buffInfo) {
    if (!buffInfo) return;
    if (buffInfo->Time >= 1) {
        int now = Ioo::TimerManager()->GetCurrentSeconds();
        // Until the servers first tell the time, the end can't be reckoned. They also tell when the buff is over.
        buffInfo->Time = now > 0 ? engine::WrappingAdd(now, buffInfo->Time) : UIBuffInfo::Endless;
    } else if (buffInfo->Time != UIBuffInfo::Endless) {
        return RemoveBuffInfo(buffInfo->CRID, buffInfo->BuffId);
    }
    AddBuffInfo(buffInfo->CRID, buffInfo);
}

void UIBuffManager::AddBuffInfo(int CRID, const std::shared_ptr<UIBuffInfo>& buffInfo) {
    if (!buffInfo) return;
    if (m_AllUIBuffInfos.size() >= m_ForgetAt) ForgetThoseWhoLeft();
    m_AllUIBuffInfos[CRID][buffInfo->BuffId] = buffInfo;
    UpdateBuffInfos(CRID);
}

// Nobody tells when a buff ends out of sight. One that still lasts is kept, since its bearer may come back.
void UIBuffManager::ForgetThoseWhoLeft() {
    int now = Ioo::TimerManager()->GetCurrentSeconds();
    auto isOver = [now](const auto& buff) {
        return buff.second->Time != UIBuffInfo::Endless && buff.second->Time < now;
    };
    std::erase_if(m_AllUIBuffInfos, [&](const auto& actor) {
        return !BearerOf(actor.first) && std::all_of(actor.second.begin(), actor.second.end(), isOver);
    });
    m_ForgetAt = m_AllUIBuffInfos.size() * 2 + FewActors;
}

void UIBuffManager::RemoveBuffInfo(int CRID, int buffId) {
    if (auto buffs = m_AllUIBuffInfos.find(CRID); buffs != m_AllUIBuffInfos.end()) {
        buffs->second.Remove(buffId);
        if (buffs->second.empty()) m_AllUIBuffInfos.erase(buffs);
    }
    if (auto agent = BearerOf(CRID)) agent->AttributeEffect->DelBuff(buffId);
    UpdateBuffInfos(CRID);
}

void UIBuffManager::UpdateBuffInfos(int CRID) {
    const char* receiver = BuffReceiverOf(BearerOf(CRID));
    if (!receiver) return;
    auto list = std::make_shared<std::vector<std::shared_ptr<UIBuffInfo>>>();
    if (auto buffs = m_AllUIBuffInfos.find(CRID); buffs != m_AllUIBuffInfos.end()) {
        for (const auto& [id, buff] : buffs->second) {
            if (buff->BuffId >= 1 && (buff->Time > 0 || buff->Time == UIBuffInfo::Endless)) list->push_back(buff);
        }
    }
    CallLua(receiver, {list});
}

std::shared_ptr<CBuffInfo> UIBuffManager::GetBuffInfo(int buffId) const {
    return Row<CBuffInfo>(buffId);
}
