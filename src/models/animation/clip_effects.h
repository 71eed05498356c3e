// What all models share that show the effects of their clips' events.
#pragma once

#include <memory>

#include "effects/particle_info.h"

struct CAnimatorEffectEvent;

// For an entry whose effect the table lacks.
void ReportMissingClipEffect(const CAnimatorEffectEvent& entry);
// The request for an effect on the model, in the place and direction that the entry says. Null when the table lacks it.
std::shared_ptr<CParticleInfo> ClipEffectOn(const engine::Ref<engine::Transform>& model, int effectId,
                                            const CAnimatorEffectEvent& entry);
