// What all models share that show the effects of their clips' events.
#pragma once

#include "engine/objects/transform.h"

struct CAnimatorEffectEvent;
class CParticleInfo;

// For an entry whose effect the table lacks.
void ReportMissingClipEffect(const CAnimatorEffectEvent& entry);
// Ties the requested effect to the model in the way that the entry says.
void TieClipEffect(CParticleInfo& request, const CAnimatorEffectEvent& entry, engine::Transform& model);
