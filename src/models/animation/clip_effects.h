// Requests for the effects that a model's clips ask for.
#pragma once

#include <memory>

#include "effects/particle_info.h"

struct CAnimatorEffectEvent;

// Reports an entry whose effect the table lacks.
void ReportMissingClipEffect(const CAnimatorEffectEvent& entry);
// The request for an effect on the model, in the place and direction that the entry says. Null when the table lacks it.
std::shared_ptr<CParticleInfo> ClipEffectOn(const engine::Ref<engine::Transform>& model, int effectId,
                                            const CAnimatorEffectEvent& entry);
