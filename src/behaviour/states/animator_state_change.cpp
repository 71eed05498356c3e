#include "behaviour/states/animator_state_change.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "behaviour/planner/goap_manager.h"
#include "behaviour/states/fight_states.h"
#include "behaviour/states/flight_states.h"
#include "behaviour/states/knock_states.h"
#include "behaviour/states/life_states.h"
#include "behaviour/states/locomotion_states.h"
#include "core/logger.h"

namespace {

struct CAnimatorStateChangeMonster final : CAnimatorStateChange {
    explicit CAnimatorStateChangeMonster(Agent& agent) : CAnimatorStateChange(agent) {}
};

struct CAnimatorStateChangePlayer final : CAnimatorStateChange {
    explicit CAnimatorStateChangePlayer(Agent& agent) : CAnimatorStateChange(agent) {}

    void Initialize() override {
        AddStates<CAnimatorStateMoveTo, CAnimatorStateGather, CAnimatorStateFlyPrepare>();
        CAnimatorStateChange::Initialize();
    }
};

}  // namespace

std::shared_ptr<CAnimatorStateChange> CAnimatorStateChangeManage::Create(Agent& agent) {
    if (dynamic_cast<AgentPlayer*>(&agent)) return std::make_shared<CAnimatorStateChangePlayer>(agent);
    if (dynamic_cast<AgentMonster*>(&agent)) return std::make_shared<CAnimatorStateChangeMonster>(agent);
    Logger::Log("Unknown agent");
    return nullptr;
}

CAnimatorStateChange::CAnimatorStateChange(Agent& agent) : m_Agent(&agent) {}

void CAnimatorStateChange::Initialize() {
    AddStates<CAnimatorStateStand, CAnimatorStateWalk, CAnimatorStateFightMove, CAnimatorStateFightTarget,
              CAnimatorStateFightOver, CAnimatorStateBeat, CAnimatorStateDie, CAnimatorStateAviate, CAnimatorStateBirth,
              CAnimatorStateFlyFall, CAnimatorStateFightKnockMotionless, CAnimatorStateFightKnockBack,
              CAnimatorStateFightKnockFlight, CAnimatorStateFightKnockFlySky, CAnimatorStateFightArriveTarget,
              CAnimatorStateKnockWalk, CAnimatorStateFightToStand>();
    CurrentState = DefaultState();
    CurrentState->OnActivate(nullptr);
    Reset();
}

void CAnimatorStateChange::Reset() {
    for (auto& state : AnimStates) {
        if (!state || state->IsFinished()) continue;
        state->OnDeactivate();
        state->SetFinished(true);
    }
}

void CAnimatorStateChange::OnActorReleased() {
    if (CurrentState) CurrentState->OnActorReleased();
}

void CAnimatorStateChange::HandleAction(const std::shared_ptr<CDynamicObjectAction>& action) {
    if (!action || action->IsFailed() || !CurrentState || CurrentState->HandleNewAction(action)) return;
    // Standing is what an actor does without a command.
    auto next = AnimStates[action->Type];
    if (!next || next == DefaultState()) return;
    CurrentState->Release();
    ProgressToNextStage(next, action);
}

void CAnimatorStateChange::ProgressToNextStage(std::shared_ptr<CAnimatorState> next,
                                               const std::shared_ptr<CDynamicObjectAction>& action) {
    // Leaving a state may begin another one, which is then left too.
    for (CAnimatorState* left = nullptr; left != CurrentState.get();) {
        left = CurrentState.get();
        left->OnDeactivate();
    }
    CurrentState = next;
    next->OnActivate(action);
}

void CAnimatorStateChange::Update() {
    if (!CurrentState) return;
    if (CurrentState->IsFinished())
        CurrentState->OnDeactivate();
    else
        CurrentState->Update();
    // The state may have ended the actor's life, or begun its next.
    if (!m_Agent || m_Agent->AnimFsm.get() != this) return;
    if (m_Agent->GoapManager->CurrentGoal) return;
    if (!IsDefaultState()) ProgressToNextStage(DefaultState(), nullptr);
}
