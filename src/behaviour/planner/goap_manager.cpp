/*
 * Chooses which goal an actor pursues and finds the actions that lead to it. Update() first runs
 * the current goal's plan, then lets a critical goal break in, and otherwise keeps, replans or
 * replaces the goal. Goals are compared by relevancy, and the winner's plan comes from an A*
 * search over a map set up from this manager. One goal at most is current, and it is deactivated
 * before another takes its place.
 */
#include "behaviour/planner/goap_manager.h"

#include <algorithm>
#include <stdexcept>

#include "actors/agent.h"
#include "behaviour/planner/a_star_goap.h"
#include "behaviour/planner/goap_plan.h"
#include "core/logger.h"
#include "engine/base/format.h"

namespace {

constexpr PropKey HitReactions[] = {PropKey::TypeFightHitFlight, PropKey::TypeFightHitFlySky,
                                    PropKey::TypeFightHitRetreat, PropKey::TypeFightGrabMove,
                                    PropKey::TypeFightHitStraight};

}  // namespace

// Kept between searches. BuildPlan() unpacks the fields by position, so their order here has to
// match the names there.
struct GoapManager::Search {
    AStarGoapMap Map;
    AStarStorage Storage;
    AStarGoapGoal Goal;
    AStarEngine Engine;
};

void GoapManager::CGoapGoalStateBreak::Log() const {
    Logger::LogStep(engine::Format("m_bGoapGoalStateBreak:::::{0}:::m_bGoapGoalConditionState:::{1}",
                                   GoapGoalStateBreak, GoapGoalConditionState));
}

GoapManager::GoapManager(const engine::Ref<Agent>& agent, std::shared_ptr<WorldState> facts)
    : _agent(agent), m_Facts(std::move(facts)), m_Search(std::make_unique<Search>()) {}

GoapManager::~GoapManager() = default;

// Kept out of the constructor, where the virtual PreInitialize() wouldn't reach a derived class.
// The actions have to be added before the table of their effects is built.
void GoapManager::Initialize() {
    PreInitialize();
    m_Search->Map.Initialise(*this);
    m_Search->Map.BuildActionsEffectsTable();
}

void GoapManager::Reset() {
    DropCurrentGoal();
    for (auto& goal : _goalList) goal->Reset();
}

void GoapManager::AddGoal(GoapGoalType type) {
    if (!IsGoalInGoalList(type)) AddGoal(GoapGoalFactory::Create(type, *_agent));
}

void GoapManager::AddGoal(const std::shared_ptr<GoapGoal>& goal) {
    if (goal && !IsGoalInGoalList(goal->GoalType)) _goalList.push_back(goal);
}

bool GoapManager::IsGoalInGoalList(GoapGoalType type) const {
    return std::ranges::any_of(_goalList, [&](const auto& goal) { return goal->GoalType == type; });
}

void GoapManager::AddAction(GoapActionType type) {
    AddAction(GoapActionFactory::Create(type, *_agent));
}

void GoapManager::AddAction(const std::shared_ptr<GoapAction>& action) {
    if (!action) return;
    // A type out of range throws in at(), and a second action of the same type throws below,
    // whereas a second goal of one type is quietly ignored.
    auto& slot = _actionList.at(action->Type);
    if (slot) throw std::invalid_argument("The planner has the action " + engine::EnumName(action->Type) + " already");
    slot = action;
}

std::shared_ptr<GoapAction> GoapManager::GetAction(GoapActionType type) const {
    return size_t(type) < _actionList.size() ? _actionList[type] : nullptr;
}

void GoapManager::SetGoapState(PropKey key, const std::shared_ptr<CGoapGoalStateBreak>& info) {
    if (size_t(key) < m_DicGoapState.size()) m_DicGoapState[key] = info;
}

void GoapManager::SetGoapState(PropKey key, bool bBreak, bool bCondition) {
    SetGoapState(key, std::make_shared<CGoapGoalStateBreak>(bBreak, bCondition));
}

std::shared_ptr<GoapManager::CGoapGoalStateBreak> GoapManager::GetGoapState(PropKey key) const {
    return size_t(key) < m_DicGoapState.size() ? m_DicGoapState[key] : nullptr;
}

bool GoapManager::IsFullStateBreak(PropKey key) const {
    auto record = GetGoapState(key);
    return record && record->IsFullStateBreak();
}

bool GoapManager::IsHitState() const {
    return std::ranges::any_of(HitReactions, [&](PropKey key) { return m_DicGoapState[key] != nullptr; });
}

bool GoapManager::IsKnockedAway() const {
    return std::ranges::any_of(HitReactions, [&](PropKey key) {
        return key != PropKey::TypeFightHitStraight && m_DicGoapState[key] != nullptr;
    });
}

// Both have to go: a record left behind would still block walking, and a fact left raised would
// still call for the reaction.
void GoapManager::ForgetHits() {
    for (PropKey key : HitReactions) {
        RemoveGoapState(key);
        m_Facts->SetWsProperty(key, false);
    }
}

void GoapManager::Update() {
    UpdateCurrentGoal();
    ManageGoals();
}

void GoapManager::UpdateCurrentGoal() {
    auto goal = CurrentGoal;
    if (!goal) return;
    if (!goal->UpdateGoal()) return DropCurrentGoal();
    // Comes before the test for the end. If replanning fails, the goal is left with no plan, which
    // counts as finished, so the next line drops it.
    if (goal->ReplanRequired()) ReplanCurrentGoal();
    if (goal->IsPlanFinished()) DropCurrentGoal();
}

void GoapManager::ManageGoals() {
    if (FindCriticalGoal()) return;
    auto goal = CurrentGoal;
    if (goal && goal->ReplanRequired()) {
        if (ReplanCurrentGoal()) return;
    } else if (goal && goal->IsPlanValid() && !goal->IsSatisfied()) {
        if (goal->IsPlanInterruptible()) FindMostImportantGoal();
        return;
    }
    FindNewGoal();
}

bool GoapManager::FindCriticalGoal() {
    auto goal = GetCriticalGoal();
    if (!goal || goal == CurrentGoal) return false;
    DropCurrentGoal();
    CreatePlan(goal);
    // True even when no plan was found, so no other goal is tried in this update.
    return true;
}

void GoapManager::FindMostImportantGoal() {
    if (!CurrentGoal) return;
    // The bar is the current goal's relevancy, and the test is strict: at 3, another goal at 3
    // changes nothing and one at 4 takes over.
    auto goal = GetMostImportantGoal(CurrentGoal->GoalRelevancy);
    if (!goal || goal == CurrentGoal) return;
    DropCurrentGoal();
    CreatePlan(goal);
}

void GoapManager::FindNewGoal() {
    DropCurrentGoal();
    if (auto goal = GetMostImportantGoal(0)) CreatePlan(goal);
}

std::shared_ptr<GoapGoal> GoapManager::GetCriticalGoal() {
    std::shared_ptr<GoapGoal> best;
    float highest = 0;
    for (auto& goal : _goalList) {
        if (!goal->Critical || goal->IsDisabled()) continue;
        // An active goal keeps the relevancy it was chosen with, as looking again could change
        // facts and attack beneath its running plan.
        if (!goal->Active) goal->CalculateGoalRelevancy();
        if (goal->GoalRelevancy > highest) best = goal, highest = goal->GoalRelevancy;
    }
    return best;
}

std::shared_ptr<GoapGoal> GoapManager::GetMostImportantGoal(float minRelevancy) {
    std::shared_ptr<GoapGoal> best;
    float highest = minRelevancy;
    for (auto& goal : _goalList) {
        // Passes over a goal that can't win before looking at it: with highest at 5, a goal whose
        // maximum is 5 isn't calculated.
        if (goal->IsDisabled() || !(highest < goal->GetMaxRelevancy())) continue;
        if (!goal->Active) goal->CalculateGoalRelevancy();
        if (goal->GoalRelevancy > highest) best = goal, highest = goal->GoalRelevancy;
    }
    return best;
}

void GoapManager::CreatePlan(const std::shared_ptr<GoapGoal>& goal) {
    goal->PreBuildPlan();
    auto plan = BuildPlan(goal);
    goal->PostBuildPlan(plan != nullptr);
    if (!plan) return;
    CurrentGoal = goal;
    goal->Activate(plan);
}

bool GoapManager::ReplanCurrentGoal() {
    auto goal = CurrentGoal;
    if (!goal) return false;
    // PreBuildPlan() and PostBuildPlan() are not called on this path. On failure the goal stays
    // current without a plan, and the caller has to move on.
    goal->ReplanReset();
    auto plan = BuildPlan(goal);
    if (plan) goal->Activate(plan);
    return plan != nullptr;
}

void GoapManager::DropCurrentGoal() {
    if (auto goal = CurrentGoal) goal->Deactivate();
    CurrentGoal = nullptr;
}

std::shared_ptr<GoapPlan> GoapManager::BuildPlan(const std::shared_ptr<GoapGoal>& goal) {
    if (!goal) return nullptr;
    auto& [map, storage, searchGoal, search] = *m_Search;
    map.Initialise(*this);
    searchGoal.Initialise(map, *goal);
    search.Setup(searchGoal, storage, map);
    search.RunAStar();
    // A result without a parent is the root itself, which stands for no action, so a plan that is
    // returned is never empty.
    if (!search.CurrentNode || !search.CurrentNode->Parent) return nullptr;

    auto plan = std::make_shared<GoapPlan>();
    // Goes from the found node up to the root and adds actions in that order: found node C with
    // parent B, whose parent is the root, gives the plan C, B.
    for (const AStarNode* node = search.CurrentNode; node->Parent; node = node->Parent) {
        auto action = map.GetAction(node->NodeId);
        if (!action) {
            Logger::LogError(
                engine::Format("[BuildPlan] cannot find action, {0}{1}", _agent ? _agent->Name() : "", goal->GoalType));
            return nullptr;
        }
        plan->PushBack(action);
    }
    return plan;
}
