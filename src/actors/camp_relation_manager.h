#pragma once

#include "engine/base/ref.h"
#include "engine/objects/app.h"
#include "tables/kinds/camp_relation_type.h"

class Agent;

// Tells friends from enemies.
// Unfinished.
class CampRelationManager {
 public:
    static CampRelationManager& Instance() { return engine::Single<CampRelationManager>(); }

    CampRelationType GetCampRelation(const engine::Ref<Agent>& /*user*/, const engine::Ref<Agent>& /*other*/) const {
        return CampRelationType::Allied;
    }
};
