/*
 * Gives goals their shared life cycle: Activate() starts a plan, UpdateGoal() runs it step by
 * step, and Deactivate() drops it, clears the relevancy and sets when the goal may be chosen
 * again.
 */
#include "behaviour/planner/goap_goal.h"

#include "behaviour/planner/goap_plan.h"
#include "engine/objects/app.h"

void GoapGoal::Activate(const std::shared_ptr<GoapPlan>& plan) {
    Active = true;
    CurrentPlan = plan;
    plan->Activate();
}

void GoapGoal::Deactivate() {
    GoapGoal::Reset();
    SetDisableTime();
}

bool GoapGoal::UpdateGoal() {
    auto plan = CurrentPlan;
    if (!plan) return false;
    plan->Update();
    return !plan->IsPlanStepComplete() || plan->AdvancePlan();
}

bool GoapGoal::IsDisabled() const {
    return NextEvaluationTime > engine::App::Get().Clock.SceneTime();
}

void GoapGoal::SetDisableTime() {
    NextEvaluationTime = 0;
}

bool GoapGoal::IsPlanValid() {
    auto plan = CurrentPlan;
    return plan && plan->IsPlanValid();
}

bool GoapGoal::IsPlanFinished() const {
    return !CurrentPlan || CurrentPlan->IsDone();
}

bool GoapGoal::IsPlanInterruptible() const {
    return !CurrentPlan || CurrentPlan->IsPlanStepInterruptible();
}

void GoapGoal::ReplanReset() {
    Active = false;
    // Moved out first, so CurrentPlan is already null while the plan shuts down, and a second call
    // finds nothing to deactivate.
    if (auto plan = std::move(CurrentPlan)) plan->Deactivate();
}

void GoapGoal::Reset() {
    ReplanReset();
    ClearGoalRelevancy();
}
