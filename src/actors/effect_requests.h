// Requests for the effects that actors wear.
#pragma once

#include <memory>

#include "effects/particle_info.h"

class Agent;

// Null when the table lacks the effect.
std::shared_ptr<CParticleInfo> EffectOnActor(const Agent& actor, int effectId, ENUM_SING_PLACE place,
                                             ENUM_ASS_OBJ_TYPE binding = ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_ALLWAY);
// An effect between the actor's feet, in the size and place that its model asks for.
std::shared_ptr<CParticleInfo> EffectUnderActor(const Agent& actor, int effectId,
                                                ENUM_ASS_OBJ_TYPE binding = ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_ALLWAY);
void FitEffectToModel(CParticleInfo& request, const Agent& actor);
