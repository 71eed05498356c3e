#pragma once

#include <memory>
#include <vector>

class GoapAction;

// The steps that lead to a goal, and how far they have come.
class GoapPlan {
 public:
    void PushBack(std::shared_ptr<GoapAction> action) { ActionList.push_back(std::move(action)); }

    void Activate();
    void Deactivate();
    void Update();
    // Ends this step and begins the next. False when that one can't be taken.
    bool AdvancePlan();

    bool IsDone() const { return CurrentStepIndex >= NumberOfSteps(); }
    bool IsPlanStepComplete() const;
    bool IsPlanStepInterruptible() const;
    bool IsPlanValid() const;
    // Null when the plan is done.
    std::shared_ptr<GoapAction> CurrentAction() const { return IsDone() ? nullptr : ActionList[CurrentStepIndex]; }
    int NumberOfSteps() const { return int(ActionList.size()); }

    std::vector<std::shared_ptr<GoapAction>> ActionList;
    int CurrentStepIndex = 0;

 private:
    bool BeginStep();
};
