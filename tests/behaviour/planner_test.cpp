// The planner's core, with goals and actions of the tests' own and without an actor.
#include <gtest/gtest.h>

#include "behaviour/action_commands.h"
#include "behaviour/planner/goap_manager.h"
#include "behaviour/planner/goap_plan.h"
#include "tests/support/log_recorder.h"

namespace {

using Steps = std::vector<int>;
constexpr PropKey Wish = PropKey::Idling, Means = PropKey::InBlock, OtherWish = PropKey::InDodge;

// An action that raises one fact, and may need another.
struct Deed : GoapAction {
    Deed(int type, WorldState& facts, PropKey effect) : GoapAction(GoapActionType(type)), Facts(facts), Effect(effect) {
        WorldEffects.SetWsProperty(effect, true);
    }
    void InitAction() override {}
    void Activate() override { ++Begun; }
    bool IsActionComplete() override {
        if (Done) Facts.SetWsProperty(Effect, true);
        return Done;
    }
    bool ValidateContextPreconditions() override { return Possible; }

    WorldState& Facts;
    PropKey Effect;
    bool Possible = true, Done = false;
    int Begun = 0;
};

struct Desire : GoapGoal {
    Desire(int type, const WorldState& facts, PropKey key) : GoapGoal(GoapGoalType(type)), Facts(facts), Key(key) {}
    void CalculateGoalRelevancy() override { GoalRelevancy = IsSatisfied() ? 0 : Relevancy; }
    float GetMaxRelevancy() const override { return Relevancy; }
    bool IsSatisfied() const override { return Facts.GetBool(Key); }
    bool IsWsSatisfiedForPlanning(const WorldState& state) const override { return state.GetBool(Key); }
    void SetWsSatisfactionForPlanning(WorldState& state) const override { state.SetWsProperty(Key, true); }
    bool ReplanRequired() override { return std::exchange(Again, false); }

    const WorldState& Facts;
    PropKey Key;
    float Relevancy = 10;
    bool Again = false;
};

struct Mind {
    Mind() { Facts->Initialize(); }

    std::shared_ptr<Deed> Can(int type, PropKey effect) {
        auto deed = std::make_shared<Deed>(type, *Facts, effect);
        Planner.AddAction(deed);
        return deed;
    }
    std::shared_ptr<Desire> Wants(int type, PropKey key) {
        auto desire = std::make_shared<Desire>(type, *Facts, key);
        Planner.AddGoal(desire);
        return desire;
    }

    std::shared_ptr<WorldState> Facts = std::make_shared<WorldState>();
    GoapManager Planner{nullptr, Facts};
};

struct Planning : testing::Test {
    engine::App App;
};

}  // namespace

TEST_F(Planning, FactsReadAsNothingWhenUnsetOrOfAnotherKind) {
    WorldState facts, empty, copy;
    EXPECT_FALSE(facts.GetBool(PropKey::AtTargetPos));
    facts.Initialize();
    EXPECT_TRUE(facts.GetBool(PropKey::AtTargetPos));
    EXPECT_EQ(facts.GetNumWorldStateDifferences(empty), 24);
    EXPECT_EQ(empty.GetNumUnsatisfiedWorldStateProps(facts), 0);

    // The pool hands out facts that were of another kind before.
    facts.SetWsProperty(PropKey::EventType, GoapEventType::Died);
    facts.SetWsProperty(PropKey::OrderType, CDynamicObjectMove::EOrderType::TypeMove);
    copy.Initialize();
    copy.CopyWorldState(facts);
    EXPECT_EQ(copy.GetNumWorldStateDifferences(facts), 0);
    EXPECT_EQ(copy.GetWsProperty(PropKey::OrderType)->PropertyValue(), "TypeMove");
    EXPECT_FALSE(copy.GetBool(PropKey::EventType));
    EXPECT_EQ(copy.GetWsProperty(PropKey::AtTargetPos)->GetEvent(), GoapEventType::None);
}

TEST_F(Planning, TheSearchFindsTheCheapestPlanOrEnds) {
    struct Offer {
        PropKey Effect;
        float Cost;
        int Precedence = 0;
        PropKey Needs = PropKey::Invalid;
        bool Possible = true;
    };
    const struct {
        const char* Name;
        std::vector<Offer> Offers;
        Steps Plan;
    } cases[] = {
        {"the cheaper", {{Wish, 5}, {Wish, 2}}, {1}},
        {"the higher precedence", {{Wish, 2, 30}, {Wish, 2, 70}, {Wish, 2, 50}}, {1}},
        {"only what is possible", {{Wish, 5}, {Wish, 2, 0, PropKey::Invalid, false}}, {0}},
        {"the means first", {{Wish, 9}, {Wish, 1, 0, Means}, {Means, 1}}, {2, 1}},
        {"no detour that costs more", {{Wish, 3}, {Wish, 1, 0, Means}, {Means, 5}}, {0}},
        {"nothing leads there", {{Means, 1}}, {}},
        {"the means are missing", {{Wish, 1, 0, Means}}, {}},
    };
    for (const auto& c : cases) {
        Mind mind;
        for (int type = 0; const Offer& offer : c.Offers) {
            auto deed = mind.Can(type++, offer.Effect);
            deed->Cost = offer.Cost;
            deed->Precedence = offer.Precedence;
            deed->Possible = offer.Possible;
            if (offer.Needs != PropKey::Invalid) deed->WorldPreconditions.SetWsProperty(offer.Needs, true);
        }
        mind.Planner.Initialize();
        auto goal = mind.Wants(0, Wish);
        Steps found;
        if (auto plan = mind.Planner.BuildPlan(goal))
            for (const auto& step : plan->ActionList) found.push_back(step->Type);
        EXPECT_EQ(found, c.Plan) << c.Name;

        mind.Facts->SetWsProperty(Wish, true);
        EXPECT_FALSE(mind.Planner.BuildPlan(goal)) << c.Name;
    }
}

TEST_F(Planning, TheSearchEndsWhenActionsUndoEachOther) {
    Mind mind;
    mind.Can(0, Wish)->WorldPreconditions.SetWsProperty(Wish, CDynamicObjectMove::EOrderType::TypeMove);
    mind.Can(1, Wish)->WorldPreconditions.SetWsProperty(Wish, GoapEventType::Died);
    mind.Planner.Initialize();
    EXPECT_FALSE(mind.Planner.BuildPlan(mind.Wants(0, Wish)));
}

TEST_F(Planning, AGoalTakesOverByItsRelevancyOrAsACriticalOne) {
    const struct {
        float Relevancy;
        bool Critical, Interruptible, TakesOver;
    } cases[] = {{20, false, true, true}, {10, false, true, false}, {20, false, false, false}, {1, true, false, true}};
    for (const auto& c : cases) {
        Mind mind;
        auto running = mind.Can(0, Wish);
        running->Interruptible = c.Interruptible;
        mind.Can(1, OtherWish)->Interruptible = false;
        auto first = mind.Wants(0, Wish), second = mind.Wants(1, OtherWish);
        mind.Planner.Initialize();
        mind.Planner.Update();
        ASSERT_EQ(mind.Planner.CurrentGoal, first);

        second->Relevancy = c.Relevancy;
        second->Critical = c.Critical;
        mind.Planner.Update();
        EXPECT_EQ(mind.Planner.CurrentGoal, c.TakesOver ? second : first) << c.Relevancy;
        EXPECT_EQ(first->Active, !c.TakesOver);
        // The next goal begins in the frame in which a plan ends.
        running->Done = true;
        mind.Planner.Update();
        EXPECT_EQ(mind.Planner.CurrentGoal, second);
    }
}

TEST_F(Planning, APlanRunsStepByStepAndStartsOverWhenAsked) {
    Mind mind;
    auto last = mind.Can(0, Wish), first = mind.Can(1, Means);
    last->WorldPreconditions.SetWsProperty(Means, true);
    auto goal = mind.Wants(0, Wish);
    mind.Planner.Initialize();
    auto begunAfterUpdate = [&] { return mind.Planner.Update(), Steps{first->Begun, last->Begun}; };

    EXPECT_EQ(begunAfterUpdate(), (Steps{1, 0}));
    goal->Again = true;
    EXPECT_EQ(begunAfterUpdate(), (Steps{2, 0}));
    first->Done = true;
    EXPECT_EQ(begunAfterUpdate(), (Steps{2, 1}));
    last->Done = true;
    mind.Planner.Update();
    EXPECT_FALSE(mind.Planner.CurrentGoal);
}

TEST_F(Planning, ACommandIsReusedOnlyWhenNobodyHoldsIt) {
    using Pool = CDynamicObjectActionManage;
    auto held = Pool::Create<CDynamicObjectActionMoveTo>();
    held->FinalPosition = {1, 2, 3};
    Pool::Return(held);
    EXPECT_NE(Pool::Create<CDynamicObjectActionMoveTo>(), held);
    EXPECT_TRUE(held->IsUnused());

    held = nullptr;
    auto again = Pool::Create<CDynamicObjectActionMoveTo>();
    EXPECT_TRUE(again->IsEnable());
    EXPECT_EQ(again->FinalPosition, engine::Vector3(1, 2, 3));

    for (int kind = 0; kind < Pool::ActionType::Count; ++kind)
        EXPECT_EQ(Pool::Create(Pool::ActionType(kind))->Type, kind);
    LogRecorder log;
    EXPECT_FALSE(Pool::Create(Pool::ActionType::Count));
    EXPECT_TRUE(log.Has("Unknown AgentAction!::::::Count"));
}
