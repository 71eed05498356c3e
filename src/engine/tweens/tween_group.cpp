/*
 * Searches the target and everything below it for tweens of the group number, puts each at the
 * side it has to start from and then plays it in the given direction.
 */
#include "engine/tweens/tween_group.h"

#include "engine/tweens/tween.h"

namespace engine {

void TweenGroup::Play(bool forward) {
    const SceneObject& root = Target ? *Target : Host();
    for (const Ref<Tween>& tween : root.GetAllInChildren<Tween>()) {
        if (!tween || tween->Group != Group) continue;
        forward ? tween->ToBeginning() : tween->ToEnd();
        forward ? tween->PlayForward() : tween->PlayBack();
    }
}

}  // namespace engine
