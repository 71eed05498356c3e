#include "world/trigger_door_button.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/physics/collider.h"
#include "models/player_ride.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Ref;

// The player whose body or mount the collider is.
static Ref<AgentPlayer> PlayerOf(engine::Collider& collider) {
    if (collider.Host().Tag != "Player") return nullptr;
    if (auto mount = collider.Host().Get<CPlayerRide>()) return engine::As<AgentPlayer>(mount->Agent);
    return collider.Host().Get<AgentPlayer>();
}

void CTriggerDoorButton::Awake() {
    if (auto monster = FindMonster()) monster->m_currentTriggerButton = this;
}

// The spawner may add the actor only after the trigger has woken, so the monster is looked for until it is there.
Ref<AgentMonster> CTriggerDoorButton::FindMonster() {
    auto parent = Placement().Parent();
    if (!m_selfMonset && parent) m_selfMonset = parent->Host().Get<AgentMonster>();
    return m_selfMonset;
}

void CTriggerDoorButton::OnTriggerEnter(engine::Collider& other) {
    auto player = PlayerOf(other);
    if (!player || !player->SelfMainPlayer || player->m_IsTriggerDoor || !FindMonster()) return;
    if (FindMonster()->IsHidden()) return;
    ShowButton(FindMonster());
    m_HasShownButton = player->m_IsTriggerDoor = true;
}

// The player may have come here while another place still had the button, or while the monster was out of sight.
void CTriggerDoorButton::OnTriggerStay(engine::Collider& other) {
    if (FindMonster() && FindMonster()->IsHidden()) return TakeButtonAway();
    OnTriggerEnter(other);
}

void CTriggerDoorButton::OnTriggerExit(engine::Collider& other) {
    auto player = PlayerOf(other);
    if (player && player->SelfMainPlayer) TakeButtonAway();
}

void CTriggerDoorButton::OnDisable() {
    TakeButtonAway();
}

void CTriggerDoorButton::TakeButtonAway() {
    auto user = Ioo::User();
    if (!std::exchange(m_HasShownButton, false) || !user) return;
    // The button may belong to another place by now, to which the player has gone. Scripts clear the item while he is
    // still here.
    if (user->m_CurCollectItem && user->m_CurCollectItem != FindMonster()) return;
    ShowButton(nullptr);
    if (auto player = Ioo::MainPlayer()) player->m_IsTriggerDoor = false;
}

void CTriggerDoorButton::ShowButton(const Ref<AgentMonster>& toGather) {
    auto user = Ioo::User();
    if (!user) return;
    user->m_MainPanelShowCollectButtonsState = bool(toGather);
    user->m_CurCollectItem = toGather;
    if (user->DelegateSetMainPanelCollectButtonState) user->DelegateSetMainPanelCollectButtonState();
}

void CTriggerDoorButton::OnSetTriggerState(bool mState, bool mType) {
    FindMonster();
    if (auto collider = Host().Get<engine::Collider>()) {
        collider->SetIsTrigger(mState);
        Host().SetActive(mState);
    }
    if (mType) TakeButtonAway();
}
