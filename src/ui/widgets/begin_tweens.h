// Tweens that start anew and keep the callbacks for their end. A missing one is added to the object, except the
// position's. Scripts know these under the same names.
#pragma once

#include "engine/objects/component.h"

namespace engine {
class AlphaTween;
class PositionTween;
class RotationTween;
class ScaleTween;
}  // namespace engine

engine::Ref<engine::PositionTween> TweenPositionBegin(const engine::Ref<engine::SceneObject>& obj, float duration,
                                                      float delay, float fromX, float fromY, float fromZ, float toX,
                                                      float toY, float toZ);
engine::Ref<engine::RotationTween> TweenRotationBegin(const engine::Ref<engine::SceneObject>& obj, float duration,
                                                      float delay, float fromX, float fromY, float fromZ, float toX,
                                                      float toY, float toZ);
engine::Ref<engine::AlphaTween> TweenAlphaNewBegin(const engine::Ref<engine::SceneObject>& obj, float duration,
                                                   float to, float from, float delay);
engine::Ref<engine::ScaleTween> TweenScaleNewBegin(const engine::Ref<engine::SceneObject>& obj, float duration,
                                                   float toX, float toY, float toZ, float fromX, float fromY,
                                                   float fromZ, float delay);
