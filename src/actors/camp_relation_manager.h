#pragma once

#include <optional>

#include "actors/camp_type.h"
#include "engine/base/ref.h"
#include "engine/objects/app.h"
#include "tables/kinds/camp_relation_type.h"
#include "world/object_kinds.h"

class Agent;

// How each camp stands towards each other.
class CampRelationMatrix {
 public:
    // The row is the camp that acts. Neutral, with an error, for what is no camp.
    static CampRelationType GetRelation(CampType row, CampType col);
};

// Tells friends from enemies: by the players' PK modes, then by joined camps and guilds, and last by the camps.
class CampRelationManager {
 public:
    static CampRelationManager& Instance() { return engine::Single<CampRelationManager>(); }
    static bool IsValidCamp(CampType camp);

    // How the first stands towards the second. Creatures count as their masters.
    CampRelationType GetCampRelation(const engine::Ref<Agent>& pUser, const engine::Ref<Agent>& pBeUser);
    CampRelationType GetCampRelation(CampType campA, CampType campB) const;
    // Kinds of objects that never fight are allied.
    CampRelationType GetCampRelation(CampType campA, CampType campB, BrObjType eType) const;
    // Players below this level are no one's enemies.
    int CofLevel();

 private:
    struct CAgentRelationBaseInfo;

    // Nothing where no rule decides.
    std::optional<CampRelationType> PKRelation(const CAgentRelationBaseInfo& user, const CAgentRelationBaseInfo& other);

    int m_cofLevel = 1;
};
