/*
 * Plays a mount's clips, moves it to the place bound to a kind of animation and limits how often
 * clip effects play. Init stores the rider, whom IsMainPlayers consults; the maps of effects and
 * places keep their state between calls.
 */
#include "models/player_ride.h"

#include "actors/agent.h"
#include "models/animation/animator_extend.h"
#include "models/animation/animator_manage.h"

static constexpr float MountFade = 0.2f;

void CPlayerRide::Init(const engine::Ref<::Agent>& player) {
    BindClips(BrObjType::CtRide);
    Agent = player;
}

void CPlayerRide::PlayAnimation(const std::string& name) {
    // Scripts may take the manager away, or ask a mount that nobody has ridden yet.
    if (AnimManager) AnimManager->CrossFade(name, MountFade, 0, true);
}

void CPlayerRide::AddEffectByAnimation(const CAnimatorBaseEvent& event, const std::string& animName) {
    for (const CAnimatorEffectEvent& entry : event.EffectDataList) {
        // The insertion fails for an id this clip has already recorded, and that ends the whole
        // event: entries behind it are not looked at.
        if (!m_DicEffect[animName].insert(entry.EffectId).second) return;
        PlayClipEffect(entry);
    }
}

bool CPlayerRide::IsMainPlayers() const {
    return Agent && Agent->SelfMainPlayer;
}

void CPlayerRide::SetBindPlace(CAnimatorState::EAnimationType type, const engine::Vector3& pos) {
    // Does not overwrite: if a type has height 1 and is given height 2, it keeps 1, and the next
    // line applies 1.
    m_DicBindPlace.emplace(type, pos);
    SetBindPos(type);
}

// A type without a bound place leaves the mount where it stands.
void CPlayerRide::SetBindPos(CAnimatorState::EAnimationType type) {
    if (auto found = m_DicBindPlace.find(type); found != m_DicBindPlace.end())
        Placement().SetLocalPosition(found->second);
}
