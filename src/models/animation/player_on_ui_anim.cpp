/*
 * Turns the PlayEffect events of a panel model's clips into effects: each entry with an id above 0
 * becomes a request, gets its bone and is built. Init must come first, as building goes through
 * the manager it fetches.
 */
#include "models/animation/player_on_ui_anim.h"

#include "core/ioo.h"
#include "models/animation/animator_extend.h"
#include "world/scene_manager.h"

void CPlayerOnUIAnim::Init() {
    m_SceneMng = Ioo::SceneManager();
}

void CPlayerOnUIAnim::OnAnimationEvent(const engine::Ref<engine::Object>& eventObject) {
    auto fired = CAnimatorExecuteEventObject::From(eventObject);
    auto event = fired ? fired->AnimEvent : nullptr;
    if (!event || event->EventType != CAnimatorExecuteType::PlayEffect) return;
    for (const CAnimatorEffectEvent& entry : event->EffectDataList) {
        auto request = entry.EffectId > 0 ? RequestOf(entry.EffectId, entry) : nullptr;
        if (!request) continue;
        AttachToBone(*request);
        Build(request);
    }
}
