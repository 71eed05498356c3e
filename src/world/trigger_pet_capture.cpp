#include "world/trigger_pet_capture.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/physics/collider.h"
#include "scripting/lua_script_mgr.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;

namespace {

std::vector<Ref<Agent>>& CaptureList() {
    return *Ioo::User()->CapturePetList;
}

// The screen shows the first monster of the list.
void FirstHasChanged() {
    LuaScriptMgr::Instance().CallLuaFunction("Main_MiddleBottom.RefreshCapturePetInfo");
}

}  // namespace

void CTriggerPetCapture::OnTriggerEnter(engine::Collider& other) {
    auto player = other.Host().Get<AgentPlayer>();
    // Triggers reach disabled components too.
    if (Enabled() && player && player->SelfMainPlayer) Enter(*player);
}

void CTriggerPetCapture::Enter(AgentPlayer& player) {
    m_Visitor = &player;
    if (!AgentMonster || !player.RoleAttribute) return;
    int owner = AgentMonster->BaseAttribute()->CapturePetOwnerID;
    bool isOthers = owner != -1 && owner != int64_t(player.RoleAttribute->GlobalDBID);
    if (isOthers || AgentMonster->IsHidden()) return LeaveList();
    auto& list = CaptureList();
    if (std::find(list.begin(), list.end(), AgentMonster) != list.end()) return;
    list.push_back(AgentMonster);
    m_isTriggering = true;
    if (list.size() == 1) FirstHasChanged();
}

void CTriggerPetCapture::OnTriggerExit(engine::Collider& other) {
    auto player = other.Host().Get<AgentPlayer>();
    if (player && player == m_Visitor) Leave();
}

void CTriggerPetCapture::Update() {
    // A change of shape destroys the visitor's body, and no exit is told.
    bool isGone = m_Visitor.Identity() != 0 && !m_Visitor;
    if (isGone) Leave();
    // The monster has gone out of sight, or come back.
    if (m_Visitor && AgentMonster && m_isTriggering == AgentMonster->IsHidden()) Enter(*m_Visitor);
}

void CTriggerPetCapture::Leave() {
    m_Visitor = nullptr;
    LeaveList();
}

void CTriggerPetCapture::LeaveList() {
    auto& list = CaptureList();
    auto found = std::find(list.begin(), list.end(), AgentMonster);
    if (found == list.end()) return;
    bool wasFirst = found == list.begin();
    list.erase(found);
    m_isTriggering = false;
    if (wasFirst) FirstHasChanged();
}

void CTriggerPetCapture::OnTriggerRefresh() {
    if (m_Visitor) Enter(*m_Visitor);
}

void CTriggerPetCapture::OnDisable() {
    // A disabled trigger is told of no exit, so the visitor is forgotten here.
    m_Visitor = nullptr;
    if (m_isTriggering && Ioo::MainPlayer()) Leave();
}
