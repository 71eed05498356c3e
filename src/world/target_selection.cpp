// The main player's selections: a target, and apart from that an ally.
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/agent_player_event.h"
#include "actors/camp_relation_manager.h"
#include "actors/target_manager.h"
#include "combat/skills/attack_manager.h"
#include "core/ioo.h"
#include "engine/base/ref.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "scripting/lua_script_mgr.h"
#include "tables/records/monster_info.h"
#include "tables/records/table_define.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;

namespace {

// Null for a null monster and for one without attributes, so callers test only the row.
std::shared_ptr<MonsterInfo> RowOf(const Ref<AgentMonster>& monster) {
    return monster && monster->MonsterAttribute ? monster->MonsterAttribute->MonsterInfo() : nullptr;
}

// The message is the id followed by the CRID, in this order. Without a network manager the
// question is dropped silently.
void AskForState(int crid) {
    auto message = std::make_shared<ByteBuffer>();
    message->WriteUShort(GMI_CTOS_LGS_QUERY_PERSONSTATE);
    message->WriteInt(crid);
    if (auto network = Ioo::NetworkManager()) network->SendMessage(message);
}

}  // namespace

// A null target cancels the selection. A target chosen automatically is only stored. One chosen by
// hand also gets its effect, depending on its relation to the main player, and may start an
// attack.
void CSceneManager::OnSetSelectAgentTarget(const Ref<Agent>& target, bool bAutoSelect) {
    if (target == CurrentSelectAgent) return;
    auto mainPlayer = m_UserInfo->GetCurPlayer();
    bool isLost =
        target && mainPlayer && mainPlayer->AgentPlayerEvent && mainPlayer->AgentPlayerEvent->IsLoseTarget(target);
    // A lost or hidden target is refused before anything changes, so the former selection stays.
    // Null passes both tests.
    if (isLost || (target && target->IsHidden())) return;
    if (CurrentSelectAgent) CurrentSelectAgent->OnHideSelectEffect();
    CurrentSelectAgent = target;
    if (!target) return OnSetCancelManualSelectTarget(true);
    if (bAutoSelect) return;

    auto relation = CampRelationManager::Instance().GetCampRelation(mainPlayer, target);
    if (auto monster = engine::As<AgentMonster>(target)) {
        SetAgentMonsterSelectEffect(monster);
        auto row = RowOf(monster);
        if (row && row->MonsterType == 3) AskForState(monster->BaseAttribute()->CRID);
    } else if (auto player = engine::As<AgentPlayer>(target)) {
        if (relation == CampRelationType::Opposed) SetAgentPlayerSelectEffect(player);
        if (relation == CampRelationType::Allied) {
            // An ally becomes the target but is not attacked, so this returns before the attack
            // below.
            AutoSelectTarget = false;
            if (mainPlayer) mainPlayer->TargetMng->SetTarget(target);
            return;
        }
    }
    // The dead, the neutral and the allied stay selected, but no attack begins on them.
    if (!target->IsAlive() || relation != CampRelationType::Opposed || !mainPlayer) return;
    using State = AttackManager::EAttackState;
    // A running auto attack goes on, and the target is only marked as chosen by hand. Otherwise
    // the choice leaves automatic mode and starts the common attack. The target is set in both
    // cases.
    if (mainPlayer->AttackManager->GetCurrentAttackState(State::TypeAutoAttack)) {
        target->BaseAttribute()->ManualSelect = true;
    } else {
        AutoSelectTarget = false;
        mainPlayer->UseIsCommonAttack(true);
    }
    mainPlayer->TargetMng->SetTarget(target);
}

void CSceneManager::OnSetCancelManualSelectTarget(bool bCancelCommonAttack) {
    // From now on targets may be chosen automatically again. With bCancelCommonAttack false, a
    // common attack under way is left alone.
    AutoSelectTarget = true;
    auto mainPlayer = m_UserInfo->GetCurPlayer();
    if (mainPlayer && bCancelCommonAttack) mainPlayer->UseIsCommonAttack(false);
    if (CurrentSelectAgent) {
        CurrentSelectAgent->OnHideSelectEffect();
        CurrentSelectAgent->BaseAttribute()->ManualSelect = false;
    }
    CurrentSelectAgent = nullptr;
    LuaScriptMgr::Instance().CallLuaFunction("Main_MiddleBottom.HideHudOut");
}

// Selection, target manager and attack manager each hold their own reference to the actor, so each
// is cleared separately. The agent must not be null.
void CSceneManager::Deselect(const Ref<Agent>& agent) {
    if (CurrentSelectAgent == agent) OnSetSelectAgentTarget(nullptr, true);
    // Only the reference goes. CurSelectAlliedPlayerId stays, and by it SelectAgain knows the ally
    // when he returns.
    if (CurSelectAlliedPlayer == agent) CurSelectAlliedPlayer = nullptr;
    agent->OnHideSelectEffect();
    auto mainPlayer = m_UserInfo->GetCurPlayer();
    if (!mainPlayer || mainPlayer == agent) return;
    if (mainPlayer->TargetMng->DesiredTarget() == agent) mainPlayer->TargetMng->SetTarget(nullptr);
    ::AttackManager& attacks = *mainPlayer->AttackManager;
    if (attacks.CurrentTarget == agent) attacks.CurrentTarget = nullptr;
    if (attacks.CurrentSelectTarget == agent) attacks.CurrentSelectTarget = nullptr;
}

void CSceneManager::SelectAgain(const Ref<Agent>& agent) {
    auto player = engine::As<AgentPlayer>(agent);
    // If the ally with id 7 was deselected, the id is still 7 and the reference is null. When a
    // player with GlobalDBID 7 comes back, he is selected anew. An id of 0 matches nobody.
    bool isAlly = player && player->RoleAttribute && CurSelectAlliedPlayerId > 0 &&
                  player->RoleAttribute->GlobalDBID == uint32_t(CurSelectAlliedPlayerId);
    if (isAlly) SelectAlliedPlayer(player);
}

// Allied and neutral actors share one effect, opposed ones have another, and for any other
// relation the id is 0.
int CSceneManager::GetSelectEffectID(const Ref<Agent>& agent) const {
    switch (CampRelationManager::Instance().GetCampRelation(m_UserInfo->GetCurPlayer(), agent)) {
        case CampRelationType::Allied:
        case CampRelationType::Neutral:
            return CTableDefine::TypeSelectSelfEffect;
        case CampRelationType::Opposed:
            return CTableDefine::TypeSelectMonsterEffect;
        default:
            return 0;
    }
}

void CSceneManager::SetAgentMonsterSelectEffect(const Ref<AgentMonster>& monster) {
    // The rows of NPCs, boxes and doors have the mark too.
    auto row = monster && monster->IsMonster() ? RowOf(monster) : nullptr;
    // Without the mark a monster gets no effect, but it can still be the selected target.
    if (row && row->SelectedShow) monster->OnSetObjectSelectEffect(GetSelectEffectID(monster));
}

void CSceneManager::SetAgentPlayerSelectEffect(const Ref<AgentPlayer>& player) {
    if (player) player->OnSetObjectSelectEffect(GetSelectEffectID(player));
}

void CSceneManager::ShowPlayerHud(const std::shared_ptr<RoleAttribute>& attribute) {
    engine::Need(attribute);
    // The script takes these values by position, so their order must match its parameters.
    // OnSetCancelManualSelectTarget hides this display again.
    LuaScriptMgr::Instance().CallLuaFunction(
        "Main_MiddleBottom.ShowHudOut",
        {attribute->GlobalDBID, attribute->Name, attribute->Level, attribute->ProID, attribute->GuildId});
}

void CSceneManager::SelectAlliedPlayerByGlobalId(int globalId) {
    if (globalId == CurSelectAlliedPlayerId) return;
    // The id is stored even if the player is not in the scene, so that SelectAgain can find him
    // later. Suppose 5 is selected and 9 is chosen out of sight: the id becomes 9, and 5 loses his
    // ring but stays in CurSelectAlliedPlayer. Choosing 5 again must then draw the ring directly,
    // because SelectAlliedPlayer returns at once for the same player.
    CurSelectAlliedPlayerId = globalId;
    auto player = Objects.GetPlayerByGlobalId(globalId);
    // The player is still the selected one, but has lost his ring to a choice that is out of sight.
    if (player && player == CurSelectAlliedPlayer && !player->SelfMainPlayer)
        SetAgentPlayerSelectEffect(player);
    else if (player)
        SelectAlliedPlayer(player);
    else if (CurSelectAlliedPlayer)
        CurSelectAlliedPlayer->OnHideSelectEffect();
}

void CSceneManager::SelectAlliedPlayer(const Ref<AgentPlayer>& player) {
    if (!player || !player->RoleAttribute || player == CurSelectAlliedPlayer) return;
    CurSelectAlliedPlayerId = int(player->RoleAttribute->GlobalDBID);
    if (CurSelectAlliedPlayer) CurSelectAlliedPlayer->OnHideSelectEffect();
    // Of a hidden player only the id is kept, until SelectAgain brings him back. The main player
    // can select himself, but gets no ring.
    CurSelectAlliedPlayer = player->IsHidden() ? nullptr : player;
    if (CurSelectAlliedPlayer && !player->SelfMainPlayer) SetAgentPlayerSelectEffect(player);
}

void CSceneManager::CancelSelectAlliedPlayer() {
    if (CurSelectAlliedPlayerId < 1) return;
    // The id must go along with the reference, or SelectAgain would select the ally again on his
    // return.
    CurSelectAlliedPlayerId = 0;
    if (CurSelectAlliedPlayer) CurSelectAlliedPlayer->OnHideSelectEffect();
    CurSelectAlliedPlayer = nullptr;
}
