/*
 * Holds back Update by the scene clock, and does the world state sums with which the search takes
 * a step backwards and later plays it forwards.
 */
#include "behaviour/planner/goap_action.h"

#include "engine/objects/app.h"

void GoapAction::Activate() {
    NextUpdateTime = engine::App::Get().Clock.SceneTime() + UpdateInterval;
}

void GoapAction::UpdateAction() {
    float now = engine::App::Get().Clock.SceneTime();
    // With an interval of 0, Update still waits until the clock has moved on.
    if (now <= NextUpdateTime) return;
    NextUpdateTime = now + UpdateInterval;
    Update();
}

void GoapAction::SolvePlanWsVariable(WorldState& currentState, const WorldState& goalState) const {
    for (PropKey key : WorldState::Keys)
        if (WorldEffects.IsWsPropertySet(key)) currentState.SetWsProperty(goalState.GetWsProperty(key));
}

bool GoapAction::ValidateWsEffects(const WorldState& state) const {
    return WorldEffects.GetNumUnsatisfiedWorldStateProps(state) == 0;
}

bool GoapAction::ValidateWsPreconditions(const WorldState& state) const {
    return WorldPreconditions.GetNumUnsatisfiedWorldStateProps(state) == 0;
}
