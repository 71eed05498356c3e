#pragma once

#include <array>
#include <memory>
#include <set>
#include <vector>

#include "actors/camp_type.h"
#include "engine/base/ordered_map.h"
#include "engine/base/ref.h"
#include "tables/kinds/camp_relation_type.h"

class Agent;
class AgentMonster;
class AgentPlayer;
class ByteBuffer;
class CPlayerChangeEquip;
class CSceneManager;
class UIHUD;
enum class ActorHider;
struct AgentQuery;
struct CHandleParam;
struct CModelResInfo;
namespace engine {
class Material;
class Object;
class SkinnedRenderer;
}  // namespace engine

// A property that is held until its actor has started.
struct InitPropInfo {
    uint16_t sPropID = 0;
    // Holds exactly the bytes of the value.
    std::shared_ptr<ByteBuffer> buffer;
    uint16_t sPropSize = 0;
    // Tells which kept commands are older.
    uint64_t Number = 0;
};
// Properties by their id, in the order in which they first came.
using HeldProperties = engine::OrderedMap<int, InitPropInfo>;

// All living actors, by CRID and by camp. The manager also reads the servers' property updates, and decides which
// actors are seen.
class AgentManager : public engine::Referable {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    explicit AgentManager(CSceneManager& scene);
    ~AgentManager();
    // The current scene manager's.
    static std::shared_ptr<AgentManager> Instance();

    // Property updates.
    bool ClientReceiveUpDateObj(const std::shared_ptr<ByteBuffer>& buffer);
    void Serialize(const std::shared_ptr<ByteBuffer>& buffer);
    void SetPropData(int nActorCRID, uint16_t sPropID, uint16_t sPropSize, const std::shared_ptr<ByteBuffer>& buffer);
    uint16_t NUPL_GetPropSize(uint16_t ePropID) const;
    bool IsFixedPropSize(uint16_t ePropID) const;
    bool IsEndNUPL(uint16_t sPropID) const { return sPropID <= 300; }
    void RemovePropBuff(int agentCRID);
    // Hands an actor that starts up the properties that have come before the number.
    void HandOver(Agent& actor, uint64_t number);
    // Drops the held health, states, shape, movement, mount and plane: a creation record tells them too, and is newer.
    void ForgetWhatRecordTells(int crid);
    // Held properties by CRID. They outlive the scene, since updates may come before the next scene's objects.
    std::shared_ptr<engine::OrderedMap<int, std::shared_ptr<HeldProperties>>> AgentPropBuffs;

    void AddAgent(const Ref<Agent>& agent);
    void RemoveAgent(const Ref<Agent>& agent);
    void ClearAgent();
    void AgentCampChanged(const Ref<Agent>& agent, CampType oldCamp);
    // Null for an unknown CRID.
    Ref<Agent> Find(int crid) const;
    std::vector<Ref<AgentPlayer>> GetAgentPlayers() const;
    Ref<Agent> GetAgentPlayerByCrid(int crid) const;

    void AddTeamAgentPlayer(const Ref<Agent>& agent);
    void RemoveTeamAgentPlayer(int CRID);
    void AddSociatyAgentPlayer(const Ref<Agent>& agent);
    void RemoveSociatyAgentPlayer(int CRID);
    std::shared_ptr<engine::OrderedMap<int, Ref<AgentPlayer>>> TeamAgentPlayers, SociatyAgentPlayers;

    // An actor is seen while nobody hides it. Whoever is hidden is deselected.
    void Hide(const Ref<Agent>& agent, ActorHider hider, bool hides);
    // Decides anew which players the limit on the screen hides.
    void UpdateSetsameScreenPlayer(const Ref<Agent>& _agent);
    // Shows the actor exactly while it is in the main player's plane.
    void IsShowAgent(const Ref<Agent>& _agent);
    void SetAgentLayer(const Ref<Agent>& _agent, bool isShow);
    void SetAgentMonsterLayer(const Ref<AgentMonster>& _agent);
    void SetPlaneAgentLayer(const Ref<Agent>& _agent);
    void SetPlaneEffect(int id);

    // After a change of an actor's team, guild, camp, mode, level or kills, its name gets the colour of the new
    // relation. A change of the main player's concerns all actors.
    void RelationsChanged(const Ref<Agent>& agent);
    void TeamChanged(const Ref<Agent>& player);
    // An area is shut to the main player exactly while a living guard or a shut door of his plane holds it. An area
    // that is shut around him stays open until he has left it.
    void SettleBarriers();
    void LetMainPlayerOut();

    // Fills the result anew with the actors that pass.
    void QueryAgent(const AgentQuery& query, std::vector<Ref<Agent>>& result) const;
    bool IsDealWithSuccess(const AgentQuery& query, const Ref<Agent>& currentAgent) const;
    bool IsFightOK(const Ref<Agent>& self, const Ref<Agent>& otherPlayer, CampRelationType type) const;

    void SetGuildWarTeamId(const Ref<Agent>& agent, uint8_t ID);
    void SetGuildWarWeaponSp(const Ref<Agent>& agent, int ID);
    void SetBorderWarLetterSp(const Ref<Agent>& agent, int taskID);
    void SetVipLv(const Ref<Agent>& agent, uint8_t vipLv);

    void SetMaterial(const std::shared_ptr<CModelResInfo>& modelRes, const Ref<engine::SkinnedRenderer>& MeshRender,
                     const Ref<CPlayerChangeEquip>& changeEquip);
    int Tips2();

 private:
    void Hold(int crid, InitPropInfo info);
    void ReadProperties(const std::shared_ptr<ByteBuffer>& buffer, int crid, int count, int begin, int end);
    void RemoveFromCamps(const Ref<Agent>& agent);
    void MeetMainPlayer(const Ref<Agent>& mainPlayer);
    // The head-up display of a player; null for other actors.
    Ref<UIHUD> DisplayOfPlayer(const Ref<Agent>& agent, const char* caller) const;
    void OnCreateMaterial(const Ref<engine::Object>& loadedObject, const std::shared_ptr<CHandleParam>& param);

    engine::OrderedMap<int, Ref<Agent>> m_Agents;
    // The actors of each camp, by their identity.
    std::array<engine::OrderedMap<uint64_t, Ref<Agent>>, CampType::Count> m_AgentList;
    engine::OrderedMap<std::string, Ref<engine::Material>> m_DicHairMaterial;
    // The areas that somebody has shut in this scene.
    std::set<int> m_GuardedAreas;
    // The shut area that the main player still has to leave; 0 for none.
    int m_LetsOut = 0;
    int m_tips2 = 1;
    CSceneManager& m_SceneManager;
};
