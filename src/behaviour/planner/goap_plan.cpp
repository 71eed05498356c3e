#include "behaviour/planner/goap_plan.h"

#include "behaviour/planner/goap_action.h"

void GoapPlan::Activate() {
    CurrentStepIndex = 0;
    BeginStep();
}

void GoapPlan::Deactivate() {
    if (auto action = CurrentAction()) action->Deactivate();
    ActionList.clear();
    CurrentStepIndex = 0;
}

void GoapPlan::Update() {
    if (auto action = CurrentAction()) action->UpdateAction();
}

bool GoapPlan::AdvancePlan() {
    auto action = CurrentAction();
    if (!action) return true;
    action->Deactivate();
    ++CurrentStepIndex;
    return BeginStep();
}

bool GoapPlan::BeginStep() {
    auto action = CurrentAction();
    if (!action) return true;
    if (!action->ValidateContextPreconditions()) return false;
    action->Activate();
    return true;
}

bool GoapPlan::IsPlanStepComplete() const {
    auto action = CurrentAction();
    return !action || action->IsActionComplete();
}

bool GoapPlan::IsPlanStepInterruptible() const {
    auto action = CurrentAction();
    return action && action->Interruptible;
}

bool GoapPlan::IsPlanValid() const {
    auto action = CurrentAction();
    return action && action->ValidateAction();
}
