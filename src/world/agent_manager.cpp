/*
 * Keeps the actors of a scene and decides who is shown, who is listed with the main player's team
 * and who is found by a search. An actor is filed by its CRID and, by object identity, under its
 * camp; the two must change together, as searches walk the camps while most other passes walk the
 * ids. Visibility runs through Hide, which gathers the reasons for hiding an actor and moves it
 * between layers. When the main player's plane or team changes, the registered actors are judged
 * anew, since they are measured against him.
 */
#include "world/agent_manager.h"

#include "actors/agent.h"
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/agent_query.h"
#include "actors/camp_relation_manager.h"
#include "actors/slow_motion.h"
#include "assets/asset_manager.h"
#include "assets/resource_manager.h"
#include "behaviour/planner/world_state.h"
#include "combat/buffer_property_effect.h"
#include "combat/skills/attack_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/mathfx.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "engine/base/format.h"
#include "engine/cameras/camera.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/rendering/renderer.h"
#include "features/guild_manager.h"
#include "features/player_setting_manager.h"
#include "models/look/player_change_equip.h"
#include "scripting/lua_script_mgr.h"
#include "story/missions/mission_manager.h"
#include "tables/find.h"
#include "tables/records/model_res_info.h"
#include "tables/records/table_define.h"
#include "ui/hud/ui_hud.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;

namespace {

constexpr const char* HiddenLayer = "NotRender";

// The layer on which an actor of this kind is seen, and to which Hide returns it once no reason to
// hide it is left.
std::string LayerOf(BrObjType kind) {
    switch (kind) {
        case BrObjType::CtMonster:
        case BrObjType::CtNumen:
        case BrObjType::Ct_CAMION:
        case BrObjType::CtNpc:
            return "Monster";
        case BrObjType::CtPlayer:
            return "Player";
        case BrObjType::Ct_ITEMBOX:
        case BrObjType::Ct_MonsterDoor:
        case BrObjType::CtItem:
        case BrObjType::CtBuild:
            return "Item";
        default:
            return "Default";
    }
}

std::string LayerName(const engine::SceneObject& object) {
    return engine::App::Get().LayerName(object.Layer());
}

// Both ends are excluded, so that a camp that passes can be used as an index into m_AgentList.
bool IsCamp(CampType camp) {
    return camp > CampType::Invalid && camp < CampType::Count;
}

// An actor without the property counts as already born.
bool IsBeingBorn(const Agent& agent) {
    auto born = agent.WorldState->GetWsProperty(PropKey::InBorn);
    return born && born->GetBool();
}

// 0 stands for no team, also when there is no player or its attributes are of another type.
// Callers ask for at least 1, or else all players without a team would be team mates.
int TeamOf(const Ref<AgentPlayer>& player) {
    auto role = player ? std::dynamic_pointer_cast<RoleAttribute>(player->m_baseAttribute) : nullptr;
    return role ? role->TeamID : 0;
}

}  // namespace

// The shared lists are made here because the methods use them without a check.
AgentManager::AgentManager(CSceneManager& scene)
    : AgentPropBuffs(std::make_shared<decltype(AgentPropBuffs)::element_type>()),
      TeamAgentPlayers(std::make_shared<decltype(TeamAgentPlayers)::element_type>()),
      SociatyAgentPlayers(std::make_shared<decltype(SociatyAgentPlayers)::element_type>()),
      m_SceneManager(scene) {}

AgentManager::~AgentManager() = default;

std::shared_ptr<AgentManager> AgentManager::Instance() {
    auto scene = Ioo::SceneManager();
    return scene ? scene->AgentManager : nullptr;
}

void AgentManager::AddAgent(const Ref<Agent>& agent) {
    if (!agent) return Logger::LogError("[AddAgent] invalid agent.");
    CampType camp = agent->BaseAttribute()->Camp;
    // An actor without a usable camp is not registered at all, so that neither Find nor a search
    // meets it.
    if (!IsCamp(camp))
        return Logger::Log(
            engine::Format("[AddAgent] invalid camp ({0}) ({1}).", agent->Host().Name, engine::EnumName(camp)));
    int crid = agent->BaseAttribute()->CRID;
    // An actor that got another model is added again.
    if (const auto* old = m_Agents.TryGet(crid)) RemoveFromCamps(*old);
    m_Agents.Set(crid, agent);
    AddTeamAgentPlayer(agent);
    AddSociatyAgentPlayer(agent);
    // The key is the object, not its CRID. An actor that comes back as another object under the
    // same CRID would leave its old entry here if it were not taken out above.
    m_AgentList[size_t(camp)].Set(agent.Identity(), agent);

    auto user = m_SceneManager.UserInfo();
    if (agent->SelfMainPlayer && user->InitMainPanelShow) user->InitMainPanelShow();
    // He has to be in m_Agents by now, since the passes in MeetMainPlayer reach him through it,
    // too.
    if (agent->SelfMainPlayer) MeetMainPlayer(agent);
    UpdateSetsameScreenPlayer(agent);
    IsShowAgent(agent);
    // The names on the actor's head-up display may have come, or changed, since the display was made.
    auto player = engine::As<AgentPlayer>(agent);
    if (player && user->GuildManager->GetFlagName(agent->BaseAttribute()->GuildId)) player->InitGuildInfo();
    agent->ShowRelation();
    agent->OnSetPlayerNavMesh();
}

// The actors that were there before the main player still have to be judged by his plane, team and camp.
void AgentManager::MeetMainPlayer(const Ref<Agent>& mainPlayer) {
    for (int crid : m_Agents.Keys()) {
        if (auto agent = Find(crid)) IsShowAgent(agent);
    }
    TeamChanged(mainPlayer);
    RelationsChanged(mainPlayer);
}

void AgentManager::RelationsChanged(const Ref<Agent>& agent) {
    if (!agent) return;
    for (int crid : m_Agents.Keys()) {
        auto other = Find(crid);
        // A change of the main player touches his relation to everyone, so all displays are
        // renewed; a change of another actor touches only its own.
        if (other && (other == agent || agent->SelfMainPlayer)) other->ShowRelation();
    }
    agent->OnUpDateNumenHpColor();
    auto mainPlayer = m_SceneManager.UserInfo()->GetCurPlayer();
    if (mainPlayer) mainPlayer->AttackManager->MakePeace();
}

void AgentManager::TeamChanged(const Ref<Agent>& player) {
    for (int crid : m_Agents.Keys()) {
        auto other = Find(crid);
        // If the main player changes team, every membership may change, as it is measured against
        // his team. For another player only that player's own entry is settled.
        if (!other || (other != player && !player->SelfMainPlayer)) continue;
        // The adding methods do nothing when the team does not match, so without the removal a
        // player who has left the team would stay listed.
        RemoveTeamAgentPlayer(crid);
        RemoveSociatyAgentPlayer(crid);
        AddTeamAgentPlayer(other);
        AddSociatyAgentPlayer(other);
    }
    UpdateSetsameScreenPlayer(player);
}

// The shut area in which the player stands; 0 while there is open ground beside him.
static int AreaAround(const AgentPlayer& player, const std::set<int>& shut) {
    // In world units: less than the gap that a navigation agent bridges by itself.
    constexpr float Beside = 0.8f;
    const auto& navigation = engine::Single<engine::Navigation>();
    // Begins with what the player may walk on now and takes out the shut areas: a mask of 1101
    // without a shut area of 0100 leaves 1001 in binary.
    int open = player.NavMeshAgent->AreaMask;
    for (int area : shut) open &= ~navigation.MaskOf(area);
    // Any remaining ground within reach means that he is not enclosed, even if a shut area is just
    // as near.
    if (shut.empty() || navigation.Sample(player.Position(), Beside, open)) return 0;
    auto isHere = [&](int area) {
        return navigation.Sample(player.Position(), Beside, navigation.MaskOf(area)).has_value();
    };
    // The set is sorted, so that of several shut areas beside him the one with the lowest number
    // is taken.
    auto around = std::ranges::find_if(shut, isHere);
    return around == shut.end() ? 0 : *around;
}

void AgentManager::LetMainPlayerOut() {
    // There is work only while an area is held open for him. SettleBarriers then looks at his
    // position again and shuts the area once open ground is beside him.
    if (m_LetsOut != 0) SettleBarriers();
}

// Works out afresh which areas are shut, rather than following single barriers as they come and
// go. The area in which the main player stands is left open for the time being, as he could not
// walk out of it otherwise.
void AgentManager::SettleBarriers() {
    auto user = m_SceneManager.UserInfo();
    auto mainPlayer = user->GetCurPlayer();
    std::set<int> shut;
    for (const auto& [crid, agent] : m_Agents) {
        // Barriers count only in the main player's plane. An actor that shuts nothing reports 0.
        int area = agent && agent->BaseAttribute()->SharesPlaneWith(*user->RoleAttribute) ? agent->ShutArea() : 0;
        if (area != 0) shut.insert(area);
    }
    // Areas stay in this set until ClearAgent, because a barrier that is gone no longer shows up
    // in the shut ones and its area still has to be opened. If 5 was shut before and now only 6
    // is, the loop below opens 5 and shuts 6. The set grows even without a main player, so that a
    // later call knows these areas.
    m_GuardedAreas.insert(shut.begin(), shut.end());
    if (!mainPlayer || !mainPlayer->NavMeshAgent) return;
    m_LetsOut = AreaAround(*mainPlayer, shut);
    // When he is not enclosed this erases 0, which is never in the set.
    shut.erase(m_LetsOut);
    int before = mainPlayer->NavMeshAgent->AreaMask;
    for (int area : m_GuardedAreas) user->OnSetPlayerNavMesh(area, !shut.contains(area));
    // Only areas that he has gained matter to the monsters. In binary, going from 0011 to 0101
    // leaves 0100, so they are told; going from 0011 to 0001 leaves 0 and ends here.
    if ((mainPlayer->NavMeshAgent->AreaMask & ~before) == 0) return;
    for (const auto& [crid, agent] : m_Agents) {
        if (agent && agent->IsMonster()) agent->TakeAreasOfMainPlayer();
    }
}

void AgentManager::RemoveAgent(const Ref<Agent>& agent) {
    if (!agent) return Logger::Log("[RemoveAgent] invalid agent.");
    agent->OnHideSelectEffect();
    RemoveFromCamps(agent);
    CampType camp = agent->BaseAttribute()->Camp;
    // Unlike in AddAgent, a bad camp is only logged: all camps have been searched above, and the
    // other lists go by CRID.
    if (!IsCamp(camp))
        Logger::Log(
            engine::Format("[RemoveAgent] invalid camp ({0}) ({1}).", agent->Host().Name, engine::EnumName(camp)));
    int crid = agent->BaseAttribute()->CRID;
    m_Agents.Remove(crid);
    RemoveTeamAgentPlayer(crid);
    RemoveSociatyAgentPlayer(crid);
    UpdateSetsameScreenPlayer(nullptr);
}

void AgentManager::RemoveFromCamps(const Ref<Agent>& agent) {
    // The actor's camp may have changed, or become none, since the actor was added.
    for (auto& camp : m_AgentList) camp.Remove(agent.Identity());
}

void AgentManager::ClearAgent() {
    m_Agents.Clear();
    m_GuardedAreas.clear();
    m_LetsOut = 0;
    for (auto& camp : m_AgentList) camp.Clear();
    // The main player's friends stay listed as long as their actors live.
    for (const auto& players : {TeamAgentPlayers, SociatyAgentPlayers}) {
        for (int crid : players->Keys()) {
            // An entry whose actor has been destroyed is still there, but holds an empty
            // reference.
            if (!*players->TryGet(crid)) players->Remove(crid);
        }
    }
    // The bundle manager may already be gone when the scene ends; the cache is emptied all the
    // same.
    if (auto bundles = Ioo::AssetBundleManager()) {
        for (const auto& [path, material] : m_DicHairMaterial) bundles->UnloadAsset(path, material);
    }
    m_DicHairMaterial.Clear();
}

// To be called once the attributes hold the new camp. The old one is passed in, as it can no
// longer be read from the actor.
void AgentManager::AgentCampChanged(const Ref<Agent>& agent, CampType oldCamp) {
    if (!agent) return Logger::LogError("[AgentCampChanged] invalid agent.");
    auto complain = [&](const char* which, CampType camp) {
        Logger::LogError(engine::Format("[AgentCampChanged] invalid {0} [{1}][{2}].", which, agent->Host().Name,
                                        engine::EnumName(camp)));
    };
    // Both camps are checked before either list is touched, since both serve as an index.
    if (!IsCamp(oldCamp)) return complain("oldCamp", oldCamp);
    CampType camp = agent->BaseAttribute()->Camp;
    if (!IsCamp(camp)) return complain("newCamp", camp);
    m_AgentList[size_t(oldCamp)].Remove(agent.Identity());
    m_AgentList[size_t(camp)].Set(agent.Identity(), agent);
}

// Null for an unknown CRID as well as for an actor that was destroyed while registered, so that
// callers need just one check.
Ref<Agent> AgentManager::Find(int crid) const {
    const auto* agent = m_Agents.TryGet(crid);
    return agent ? *agent : nullptr;
}

std::vector<Ref<AgentPlayer>> AgentManager::GetAgentPlayers() const {
    std::vector<Ref<AgentPlayer>> players;
    for (const auto& [crid, agent] : m_Agents) {
        if (auto player = engine::As<AgentPlayer>(agent)) players.push_back(player);
    }
    return players;
}

Ref<Agent> AgentManager::GetAgentPlayerByCrid(int crid) const {
    // Null, too, when the CRID belongs to an actor that is not a player.
    return engine::As<AgentPlayer>(Find(crid));
}

void AgentManager::AddTeamAgentPlayer(const Ref<Agent>& agent) {
    auto player = engine::As<AgentPlayer>(agent);
    int team = TeamOf(player);
    if (team >= 1 && team == m_SceneManager.UserInfo()->RoleAttribute->TeamID)
        TeamAgentPlayers->Set(agent->BaseAttribute()->CRID, player);
}

void AgentManager::RemoveTeamAgentPlayer(int CRID) {
    TeamAgentPlayers->Remove(CRID);
}

void AgentManager::AddSociatyAgentPlayer(const Ref<Agent>& agent) {
    auto player = engine::As<AgentPlayer>(agent);
    int team = TeamOf(player);
    const auto& mainPlayer = m_SceneManager.UserInfo()->RoleAttribute;
    if (team < 1 || team != mainPlayer->TeamID) return;
    int crid = agent->BaseAttribute()->CRID;
    // The same team as in TeamAgentPlayers, but without the main player. If he is 7 and player 9
    // is in his team, that list holds 7 and 9, this one only 9.
    if (crid != mainPlayer->CRID) SociatyAgentPlayers->Set(crid, player);
}

void AgentManager::RemoveSociatyAgentPlayer(int CRID) {
    SociatyAgentPlayers->Remove(CRID);
}

void AgentManager::UpdateSetsameScreenPlayer(const Ref<Agent>& _agent) {
    m_SceneManager.UserInfo()->PlayerSettingManager->UpdateSetsameScreenPlayer(_agent);
}

void AgentManager::IsShowAgent(const Ref<Agent>& _agent) {
    // Being in another plane is just one reason to be hidden: an actor in the main player's plane
    // may stay hidden for another.
    SetAgentLayer(_agent, m_SceneManager.UserInfo()->RoleAttribute->SharesPlaneWith(*_agent->BaseAttribute()));
}

void AgentManager::SetAgentLayer(const Ref<Agent>& _agent, bool isShow) {
    if (!_agent) return;
    Hide(_agent, ActorHider::Plane, !isShow);
    // While the actor is hidden, its shadow stays off.
    if (isShow) _agent->SetShadowState(true);
}

// Sets or withdraws one reason and then acts on all of them together. An actor hidden by both
// Plane and Crowd stays hidden when only Crowd is withdrawn. Callers may repeat a call, since a
// visible actor on its right layer is left alone.
void AgentManager::Hide(const Ref<Agent>& agent, ActorHider hider, bool hides) {
    agent->HiddenBy.By(hider, hides);
    // Asked before the move below, so that wasHidden tells how the actor was until now.
    bool isHidden = bool(agent->HiddenBy), wasHidden = agent->IsHidden();
    std::string layer = isHidden ? HiddenLayer : LayerOf(agent->BrType);
    // A hidden actor is moved anew each time, so that what it has put on meanwhile is hidden, too.
    if (!isHidden && LayerName(agent->Host()) == layer) return;
    if (isHidden) agent->SetShadowState(false);
    agent->MoveToLayer(layer);
    Logger::Log(engine::Format("<color=#FF0000>对象名称：{0} 所设置层级：{1}</color>", agent->Host().Name, layer));
    if (isHidden) {
        // A hidden boss no longer hears the clip event that would end its slow motion.
        if (SlowingBoss() == &*agent) EndSlowMotion();
        m_SceneManager.Deselect(agent);
        // The script is called only if the hidden actor was the current boss; hiding any other
        // actor leaves the boss display alone.
        if (m_SceneManager.CurrentBossAgent != agent) return;
        m_SceneManager.CurrentBossAgent = nullptr;
        return (void)CallLua("Main_MiddleTop.HideBossHudOut");
    }
    // An actor that merely had the wrong layer, such as one just added, is done here. What follows
    // makes up for what hiding took away.
    if (!wasHidden) return;
    agent->SetShadowState(true);
    m_SceneManager.SelectAgain(agent);
    // Buffs that the actor has gained out of sight still lack their effects. The dead get theirs when they are revived.
    if (agent->IsAlive() && !agent->BaseAttribute()->IsOnRide) agent->AttributeEffect->BuffManager->ShowBuffEffects();
}

// Sets the layer before the monster is registered. It can only hide: a monster that should be seen
// keeps the layer it has.
void AgentManager::SetAgentMonsterLayer(const Ref<AgentMonster>& _agent) {
    auto master =
        _agent->IsSummon() ? m_SceneManager.Objects.GetSceneObj(_agent->BaseAttribute()->MasterCRID) : nullptr;
    bool isInPlane = m_SceneManager.UserInfo()->RoleAttribute->SharesPlaneWith(*_agent->BaseAttribute());
    // All other reasons to hide the monster are looked at when it registers.
    if (master ? LayerName(master->Host()) == HiddenLayer : !isInPlane) _agent->MoveToLayer(HiddenLayer);
}

// To be called after an actor's plane has changed. For the main player all actors are judged
// again, as each is compared with him; for anyone else only that actor is.
void AgentManager::SetPlaneAgentLayer(const Ref<Agent>& _agent) {
    auto user = m_SceneManager.UserInfo();
    auto player = engine::As<AgentPlayer>(_agent);
    auto role = player ? std::dynamic_pointer_cast<RoleAttribute>(player->m_baseAttribute) : nullptr;
    if (!role || !user->IsCurPlayer(role->GlobalDBID)) {
        IsShowAgent(_agent);
        // The player takes one of the places on the screen, or frees one.
        if (player) UpdateSetsameScreenPlayer(_agent);
        return _agent->OnSetPlayerNavMesh();
    }

    bool inPlane = user->IsPlane();
    SetPlaneEffect(inPlane ? CTableDefine::CameraWeiMianEnter : CTableDefine::CameraWeiMianExit);
    for (int crid : m_Agents.Keys()) {
        auto agent = Find(crid);
        if (!agent) continue;
        // The limit of players on the screen ends here.
        if (inPlane) Hide(agent, ActorHider::Crowd, false);
        IsShowAgent(agent);
    }
    // Which barriers count depends on his plane, so that areas may open or shut with the change.
    SettleBarriers();
    if (inPlane) {
        // The target stays the same, but is set again now that the areas he may walk on are
        // settled.
        player->SetSeekTarget(player->TargetSceneId, player->TargetPos);
    } else {
        // Puts the limit on visible players, which the loop lifts inside a plane, into force
        // again.
        UpdateSetsameScreenPlayer(_agent);
        CallLua("Main.PlaneMainRestoreMain");
    }
    user->MissionManager->TraceCurMission();
}

// Takes two lookups: the id names a row of constants, whose content is the id of the effect. Each
// failure is logged with the id that was looked for at that step. Without a camera nothing is
// shown and nothing logged.
void AgentManager::SetPlaneEffect(int id) {
    auto constant = Row<CTableDefine>(id);
    if (!constant) return Logger::LogError(engine::Format("请检查public_data表中的Id为：{0} 的数据是否存在！！！", id));
    auto camera = m_SceneManager.GetMainCamera();
    if (!camera) return;
    int effectId = constant->GetIntContent();
    auto effect = EffectOn(&camera->Placement(), effectId, ENUM_SING_PLACE::SING_PLACE_BIP);
    if (!effect) return Logger::LogError(engine::Format("请检查effects表中的Id为：{0} 的数据是否存在！！！", effectId));
    if (!effect->ParticleObjName.empty()) m_SceneManager.ParticleMng->BuildParticle(effect);
}

void AgentManager::QueryAgent(const AgentQuery& query, std::vector<Ref<Agent>>& result) const {
    // Cleared before the checks, so that a caller who uses the same list again never sees old
    // hits, even when there is no searcher.
    result.clear();
    if (!query.Operator || !query.Operator->m_baseAttribute) return;
    const Agent& searcher = *query.Operator;
    engine::Vector3 center = searcher.Position();
    auto passes = [&](const Ref<Agent>& agent) {
        // The camp lists may still hold references to actors that have been destroyed.
        if (!agent) return false;
        if (!searcher.m_baseAttribute->SharesPlaneWith(*agent->BaseAttribute())) return false;
        // Friends can be healed also while the limit of players hides them.
        if (query.RelationType != CampRelationType::Allied && agent->IsHidden()) return false;
        if (!IsDealWithSuccess(query, agent) || !query.IsSameLayer(agent) || !agent->Running()) return false;
        if (!agent->IsAlive() || IsBeingBorn(*agent)) return false;
        // The main player is let through without the team test.
        if (query.IsFriendTeam && !agent->SelfMainPlayer && !searcher.IsTeamFriend(agent)) return false;
        if (agent->Invulnerable()) return false;
        // The limit is a squared distance, which saves the root: a reach of 5 is given as 25, and
        // an actor exactly 5 away still passes. 0 or less means no limit.
        if (query.MaxSqrDistance > 0 && Mathfx::SqrDistance(agent->Position(), center) > query.MaxSqrDistance)
            return false;
        return query.IncludeOperator || agent != query.Operator;
    };
    // The hits come camp by camp and not by distance; who needs the nearest has to compare them.
    for (const auto& camp : m_AgentList) {
        for (const auto& [id, agent] : camp) {
            if (passes(agent)) result.push_back(agent);
        }
    }
}

bool AgentManager::IsDealWithSuccess(const AgentQuery& query, const Ref<Agent>& currentAgent) const {
    if (!currentAgent) return false;
    // The main player is settled without a look at the relation: he is found by searches for
    // allies and by no others.
    if (currentAgent->SelfMainPlayer) return query.RelationType == CampRelationType::Allied;
    // Searches for allies find players only, so an allied monster is left out whatever its
    // relation.
    if (query.RelationType == CampRelationType::Allied && !engine::As<AgentPlayer>(currentAgent)) return false;
    return IsFightOK(query.Operator, currentAgent, query.RelationType);
}

bool AgentManager::IsFightOK(const Ref<Agent>& self, const Ref<Agent>& otherPlayer, CampRelationType type) const {
    return CampRelationManager::Instance().GetCampRelation(self, otherPlayer) == type;
}

// Lets the setters below get by with one check. A missing actor is an error and is logged under
// the caller's name; an actor that is not a player is passed over in silence.
Ref<UIHUD> AgentManager::DisplayOfPlayer(const Ref<Agent>& agent, const char* caller) const {
    if (!agent) {
        Logger::LogError(engine::Format("[{0}] invalid agent.", caller));
        return nullptr;
    }
    return engine::As<AgentPlayer>(agent) ? agent->HUD : nullptr;
}

void AgentManager::SetGuildWarTeamId(const Ref<Agent>& agent, uint8_t ID) {
    if (auto display = DisplayOfPlayer(agent, "SetGuildWarTeamId")) display->Tell(&UIHUDFix::SetGuildWarTeamID, ID);
}

void AgentManager::SetGuildWarWeaponSp(const Ref<Agent>& agent, int ID) {
    if (auto display = DisplayOfPlayer(agent, "SetGuildWarWeaponSp")) display->Tell(&UIHUDFix::SetGuildWarWeaponSp, ID);
}

void AgentManager::SetBorderWarLetterSp(const Ref<Agent>& agent, int taskID) {
    if (auto display = DisplayOfPlayer(agent, "SetBorderWarLetterSp"))
        display->Tell(&UIHUDFix::SetBorderWarLetterSp, taskID);
}

void AgentManager::SetVipLv(const Ref<Agent>& agent, uint8_t vipLv) {
    if (auto display = DisplayOfPlayer(agent, "SetVipLv")) display->Tell(&UIHUDFix::SetVipLv, vipLv);
}

void AgentManager::SetMaterial(const std::shared_ptr<CModelResInfo>& modelRes,
                               const Ref<engine::SkinnedRenderer>& MeshRender,
                               const Ref<CPlayerChangeEquip>& changeEquip) {
    if (!MeshRender) return;
    const std::string& path = engine::Need(modelRes).PathChangeRes;
    const auto* cached = m_DicHairMaterial.TryGet(path);
    // A cached material may have been destroyed since; then the entry is empty and the material is
    // loaded again.
    if (cached && *cached) {
        MeshRender->SetMaterial(*cached);
        return;
    }
    if (!MeshRender->Mesh || !Ioo::ResourceManager()) return;
    // Counts the loads under way for this change of equipment. It is raised before the request, so
    // that OnCreateMaterial finds it raised however soon it is called.
    if (changeEquip) ++changeEquip->ChangingCount;
    auto param = std::make_shared<CHandleParam>();
    param->AssetName = path;
    param->EngineObject = MeshRender;
    param->SystemObj = changeEquip;
    Ioo::ResourceManager()->LoadResource(path, {this, &AgentManager::OnCreateMaterial}, param);
}

void AgentManager::OnCreateMaterial(const Ref<engine::Object>& loadedObject,
                                    const std::shared_ptr<CHandleParam>& param) {
    // The renderer may have been destroyed while the material was loading.
    auto renderer = engine::As<engine::SkinnedRenderer>(param->EngineObject);
    if (!loadedObject || !renderer)
        return Logger::LogError("OnCreateMaterial::do not find resource:::" + param->AssetName);
    auto changeEquip = param->SystemObj.GetObject<CPlayerChangeEquip>();
    if (changeEquip && changeEquip->ChangingCount > 0) --changeEquip->ChangingCount;
    auto material = engine::As<engine::Material>(loadedObject);
    // Another material may have been chosen for the renderer during the load, and a late arrival
    // must not replace it. It is cached below all the same, under its own path.
    if (!changeEquip || !changeEquip->IsMaterialOutdated(renderer, param->AssetName)) renderer->SetMaterial(material);
    m_DicHairMaterial.Set(param->AssetName, material);
}

int AgentManager::Tips2() {
    // Read from the table when first needed and then kept. A value of 1 or less counts as not yet
    // read, so that such a constant is looked up at every call.
    if (m_tips2 <= 1) m_tips2 = Constant<int>(CTableDefine::TypeNotAttackNewPlayer);
    return m_tips2;
}
