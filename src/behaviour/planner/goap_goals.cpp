// What an actor may want. Each goal is about one fact, and is as relevant as the actor's attributes say.
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/target_manager.h"
#include "behaviour/actor_part.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/planner/goap_manager.h"
#include "behaviour/planner/kinds.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "core/logger.h"
#include "models/player_wing.h"
#include "world/main_player_info.h"

namespace {

// The data that sets one goal apart from another of the same class. Relevancy is a member pointer,
// not a number, so a goal reads the actor's current attribute whenever it is asked.
struct GoalTraits {
    GoapGoalType Type;
    float BaseInitData::*Relevancy;
    PropKey Fact;
    bool Critical = false;
    WorldStateProp::Content Wanted = false;
};

// A goal that is relevant while its fact is raised and the actor lives, and satisfied when the fact is lowered.
class FactGoal : public GoapGoal, protected ActorPart {
 public:
    FactGoal(Agent& agent, const GoalTraits& traits) : GoapGoal(traits.Type), ActorPart(agent), m_Traits(traits) {}

    void InitGoal() override { Critical = m_Traits.Critical; }
    void CalculateGoalRelevancy() override { GoalRelevancy = IsRelevant() ? GetMaxRelevancy() : 0; }
    float GetMaxRelevancy() const override { return (*Attributes()).*m_Traits.Relevancy; }
    bool IsSatisfied() const override { return IsWsSatisfiedForPlanning(*Facts()); }
    bool IsWsSatisfiedForPlanning(const WorldState& worldState) const override {
        // A fact that isn't in the state at all doesn't satisfy the goal, even where the wanted
        // value is false.
        auto fact = worldState.GetWsProperty(m_Traits.Fact);
        return fact && fact->PropValue == m_Traits.Wanted;
    }
    void SetWsSatisfactionForPlanning(WorldState& worldState) const override {
        worldState.SetWsProperty(m_Traits.Fact, m_Traits.Wanted);
    }

 protected:
    // Fits goals whose fact is a need to be dealt with. A goal that wants its fact true has to
    // override this, or it would be relevant just when it is satisfied.
    virtual bool IsRelevant() { return Holds(m_Traits.Fact) && IsAbout(); }

    bool Holds(PropKey fact) const { return Facts()->GetBool(fact); }
    // The actor lives, and its birth is over.
    bool IsAbout() const { return m_Agent->IsAlive() && !Holds(PropKey::InBorn); }
    // The actor is neither on a flight line, nor taking off or landing.
    bool IsInControl() const {
        return IsAbout() && !Holds(PropKey::Fly) && (!m_Agent->PlayerWingOpen || m_Agent->PlayerWingOpen->IsMovement());
    }
    // The goal has been asked for anew. Raises its fact again, which the end of the plan has lowered.
    bool RaiseAgainOnFullBreak(bool raised) {
        if (!Planner()->IsFullStateBreak(m_Traits.Fact)) return false;
        // Without this, IsSatisfied() could be true and ManageGoals() would leave the goal. The
        // value is the opposite of Wanted: false for AtTargetPos, true for a hit.
        Facts()->SetWsProperty(m_Traits.Fact, raised);
        return true;
    }

    const GoalTraits m_Traits;
};

// A goal that is satisfied when its plan has run, whatever has become of the fact.
class PlayedGoal : public FactGoal {
 public:
    using FactGoal::FactGoal;
    bool IsSatisfied() const override { return IsPlanFinished(); }
};

// Never relevant: every way to a point is a walk by order.
class GoapGoalGoto final : public FactGoal {
 public:
    using FactGoal::FactGoal;

    bool IsRelevant() override { return false; }
    void SetDisableTime() override {
        NextEvaluationTime = engine::App::Get().Clock.SceneTime() + Attributes()->GoapGoToDelay;
    }
};

class GoapGoalMove final : public FactGoal {
 public:
    using FactGoal::FactGoal;

    // Unlike the base test this looks for a lowered fact, since arrival is what satisfies the
    // goal. A hit record holds walking back until the end of the reaction removes it.
    bool IsRelevant() override {
        return !Holds(PropKey::AtTargetPos) && IsInControl() && m_Agent->MoveableObject() && BuffsAllowMoving() &&
               !Planner()->IsHitState();
    }
    bool ReplanRequired() override { return RaiseAgainOnFullBreak(false); }
    void Deactivate() override {
        // Taken before the plan is shut down, so that Init() reaches this same record even if the
        // slot has changed by then.
        auto record = Planner()->GetGoapState(PropKey::AtTargetPos);
        FactGoal::Deactivate();
        if (record) record->Init();
    }
};

class GoapGoalAttackMove final : public PlayedGoal {
 public:
    using PlayedGoal::PlayedGoal;

    // Attack control fills in _skill and _target as a candidate. Nothing is handed over yet,
    // because another goal may still win on relevancy. A null skill passes too.
    bool IsRelevant() override {
        return m_Agent->IsAlive() && Holds(PropKey::AttackMove) && Attack()->CreateAttack(_skill, _target, true) &&
               (!_skill || _skill->IsAttackMove());
    }
    // The chosen attack is handed over just before planning, and the members are emptied so that
    // the goal keeps no hold on the skill or target.
    void PreBuildPlan() override { Attack()->SetAttackData(std::exchange(_skill, {}), std::exchange(_target, {})); }
    void PostBuildPlan(bool successful) override {
        // Without a plan the goal is never activated, so no Deactivate() would follow to clear
        // this.
        if (!successful) Attack()->ClearAttackData();
    }
    // A forced interrupt makes the plan invalid, which sends ManageGoals() on to look for a new
    // goal without waiting for an interruptible step.
    bool IsPlanValid() override { return !Attack()->NeedForceInterrupt() && PlayedGoal::IsPlanValid(); }
    void Deactivate() override {
        Attack()->ClearAttackData();
        PlayedGoal::Deactivate();
    }

 private:
    std::shared_ptr<Skill> _skill;
    engine::Ref<Agent> _target;
};

class GoapGoalAttackTarget final : public FactGoal {
 public:
    using FactGoal::FactGoal;

    // Looking has effects: IsUseSkill() may hand a skill and target to attack control and raise or
    // lower facts, even if another goal then wins.
    void CalculateGoalRelevancy() override {
        GoalRelevancy = 0;
        if (!IsInControl() || !IsUseSkill()) return;
        // The index is tested first, so DesiredSkill() isn't asked for a negative one. If the
        // chosen skill isn't the desired one, the attack counts as automatic.
        bool asked = Book()->DesiredSkillIndex >= 0 && m_CurrentSkill == Book()->DesiredSkill();
        GoalRelevancy = RelevancyOf(asked);
    }
    // An upper bound, needed before the skill is known. Say manual is 5 and auto 3: with another
    // goal at 4 a player is still looked at, and drops out if the skill proves automatic, as 3
    // doesn't beat 4.
    float GetMaxRelevancy() const override { return RelevancyOf(Attributes()->IsPlayer); }
    void PostBuildPlan(bool successful) override {
        if (!successful) Attack()->ClearAttackData();
    }

 private:
    float RelevancyOf(bool manual) const {
        return manual ? Attributes()->GoapAttackTargetManualSkillRelevancy
                      : Attributes()->GoapAttackTargetAutoSkillRelevancy;
    }

    // Has attack control choose skill and target. False too while the main player has to run to the target first.
    bool IsUseSkill() {
        if (!Holds(PropKey::AttackTarget)) return false;
        auto attack = Attack();
        // Already in reach: keeps the skill and target set earlier rather than choosing again,
        // unless an interrupt is forced.
        if (attack->IsReachTarget() && !attack->NeedForceInterrupt()) return true;
        engine::Ref<Agent> target;
        if (!attack->CreateAttack(m_CurrentSkill, target, true)) {
            attack->GiveUpFightUnlessAsked();
            return false;
        }
        if (!m_CurrentSkill || m_CurrentSkill->IsAttackMove()) {
            // Skills used on the move are left to GoapGoalAttackMove, which accepts just those or
            // none. Lowering the fact stops this goal from asking again until the fact is raised
            // anew.
            Facts()->SetWsProperty(PropKey::AttackTarget, false);
            return false;
        }
        attack->SetAttackData(m_CurrentSkill, target);
        // The rest is about the main player running up to a target. Other actors, and skills that
        // need no target, may attack straight away.
        if (!m_Agent->SelfMainPlayer || !target || !m_CurrentSkill->NeedTarget()) return true;
        if (Holds(PropKey::TypeFightReachTarget) || !RunsToTargets()) return true;
        if (attack->TargetInAttackRange()) {
            attack->SetReachTargetState(true);
            return true;
        }
        // A player who can't run waits until he can, unless he is sent somewhere else.
        if (BuffsAllowMoving())
            Facts()->SetWsProperty(PropKey::TypeFightReachTarget, true);
        else if (!Holds(PropKey::AtTargetPos))
            attack->GiveUp();
        // Steps back for the run. Goals are added in the order of the enum, so
        // CGoapGoalAttackReachTarget comes later in the list and can see the raised fact in the
        // same pass.
        return false;
    }
    bool RunsToTargets() const {
        if (Attack()->GetCurrentAttackState(AttackManager::EAttackState::TypeManualSelectEnemyTarget)) return true;
        return Attack()->GetCurrentAttackState(AttackManager::EAttackState::TypeAutoAttack) &&
               User()->AutoAttackManager->GetSkillUseType() == CAutoFightManager::ESkillType::TypeSkillAuto;
    }

    std::shared_ptr<Skill> m_CurrentSkill;
};

class GoapGoalAttackEnd final : public FactGoal {
 public:
    using FactGoal::FactGoal;

    // Settles the conflict by writing facts. On wings, Giddy is lowered and this goal can go
    // ahead. Otherwise AttackEnd is lowered, this goal returns false, and GoapGoalGiddy, which
    // waits for AttackEnd to be down, is no longer held up by it.
    bool IsRelevant() override {
        // A take-off and a fall that are both due would wait for each other for ever: the later one holds.
        if (Holds(PropKey::AttackEnd) && Holds(PropKey::Giddy))
            Facts()->SetWsProperty(IsOnWings() ? PropKey::Giddy : PropKey::AttackEnd, false);
        return FactGoal::IsRelevant() && !Holds(PropKey::Fly);
    }
};

class GoapGoalReactToInjury final : public PlayedGoal {
 public:
    using PlayedGoal::PlayedGoal;

    bool IsRelevant() override {
        if (Facts()->GetEvent() != GoapEventType::Injury || !IsAbout() || Holds(PropKey::Fly)) return false;
        if (Attributes()->ReactOnHit) return true;
        // An actor that doesn't react uses the event up here, as no plan of this goal will run for
        // it.
        Facts()->SetWsProperty(PropKey::EventType, GoapEventType::None);
        return false;
    }
};

class GoapGoalReactToDeath final : public PlayedGoal {
 public:
    using PlayedGoal::PlayedGoal;
    bool IsRelevant() override { return Facts()->GetEvent() == GoapEventType::Died && !Holds(PropKey::InBorn); }
};

// An actor that flies along a line, or falls, gives up its attack.
class GoapGoalFly : public FactGoal {
 public:
    using FactGoal::FactGoal;

    void Activate(const std::shared_ptr<GoapPlan>& plan) override {
        FactGoal::Activate(plan);
        m_Agent->TargetMng->SetTarget(nullptr);
        Attack()->ClearAttackData();
    }
};

class GoapGoalGiddy final : public GoapGoalFly {
 public:
    using GoapGoalFly::GoapGoalFly;
    bool IsRelevant() override { return FactGoal::IsRelevant() && !Holds(PropKey::AttackEnd); }
};

class GoapGoalBorn final : public PlayedGoal {
 public:
    using PlayedGoal::PlayedGoal;

    // The base test can't serve here: IsAbout() demands that birth is over.
    bool IsRelevant() override { return Holds(PropKey::InBorn) && m_Agent->IsAlive(); }
    void Activate(const std::shared_ptr<GoapPlan>& plan) override {
        // Comes before the base call, so that the skill is in place when that call starts the
        // plan.
        Attack()->SetAttackData(Book()->BornSkill, nullptr);
        PlayedGoal::Activate(plan);
    }
    void Deactivate() override {
        Attack()->ClearAttackData();
        PlayedGoal::Deactivate();
    }
};

// A hit is held in two places: the fact, which makes the goal relevant, and a record in the
// manager, which IsHitState() reads to hold back walking and the run to a target.
class CGoapGoalAttackHit : public FactGoal {
 public:
    using FactGoal::FactGoal;

    bool ReplanRequired() override { return RaiseAgainOnFullBreak(true); }
    // The record goes however the reaction has ended: it would keep the actor from ever walking again.
    void Deactivate() override {
        FactGoal::Deactivate();
        Planner()->RemoveGoapState(m_Traits.Fact);
    }
};

// The dead are thrown too.
class CGoapGoalAttackHitFlight final : public CGoapGoalAttackHit {
 public:
    using CGoapGoalAttackHit::CGoapGoalAttackHit;
    bool IsRelevant() override { return Holds(m_Traits.Fact) && !Holds(PropKey::InBorn); }
};

class CGoapGoalAttackReachTarget final : public FactGoal {
 public:
    using FactGoal::FactGoal;

    // The run to the target goes on after a hit.
    bool IsRelevant() override { return FactGoal::IsRelevant() && !Planner()->IsHitState(); }
    bool ReplanRequired() override {
        auto book = Book();
        if (book->ESkillBreakType != SkillManager::ESkillBreak::TypeChangeAttackTarget) return false;
        // Uses the signal up. The manager may ask twice in one update, in UpdateCurrentGoal() and
        // again in ManageGoals(), and one change of target should bring one new plan.
        book->ESkillBreakType = SkillManager::ESkillBreak::TypeNone;
        return true;
    }
};

struct GoalKind {
    // Null for a type that nobody pursues.
    std::shared_ptr<GoapGoal> (*Make)(Agent&, const GoalTraits&);
    GoalTraits Traits;
};

template <class Goal>
std::shared_ptr<GoapGoal> MakeGoal(Agent& agent, const GoalTraits& traits) {
    return std::make_shared<Goal>(agent, traits);
}

// Monsters pursue all goals but Goto, players that one too.
class GoapManagerMonster : public GoapManager {
 public:
    using GoapManager::GoapManager;

    void PreInitialize() override {
        // Follow is left out because its row has no maker, and asking for it would log an error.
        for (int type = GoapGoalType::Move; type < GoapGoalType::Count; ++type)
            if (type != GoapGoalType::Follow) AddGoal(GoapGoalType(type));
        for (int type = GoapActionType::GotoAttackRange; type < GoapActionType::Count; ++type)
            AddAction(GoapActionType(type));
    }
};

class GoapManagerPlayer final : public GoapManagerMonster {
 public:
    using GoapManagerMonster::GoapManagerMonster;

    void PreInitialize() override {
        AddGoal(GoapGoalType::Goto);
        GoapManagerMonster::PreInitialize();
    }
};

}  // namespace

std::shared_ptr<GoapGoal> GoapGoalFactory::Create(GoapGoalType type, Agent& agent) {
    using Type = GoapGoalType;
    using Tuning = BaseInitData;
    constexpr bool critical = true;
    // Follow can carry a null attribute pointer because no goal is ever made from its row. The
    // attribute given for AttackTarget isn't read, as that goal overrides both relevancy methods.
    static constexpr GoalKind kinds[] = {
        {MakeGoal<GoapGoalGoto>, {Type::Goto, &Tuning::GoapGotoRelevancy, PropKey::AtTargetPos, !critical, true}},
        {MakeGoal<GoapGoalMove>, {Type::Move, &Tuning::GoapMoveRelevancy, PropKey::AtTargetPos, !critical, true}},
        {MakeGoal<GoapGoalAttackMove>, {Type::AttackMove, &Tuning::GoapAttackMoveRelevancy, PropKey::AttackMove}},
        {MakeGoal<GoapGoalAttackTarget>,
         {Type::AttackTarget, &Tuning::GoapAttackTargetAutoSkillRelevancy, PropKey::AttackTarget}},
        {MakeGoal<GoapGoalAttackEnd>, {Type::AttackEnd, &Tuning::GoapAttackEndRelevancy, PropKey::AttackEnd}},
        {MakeGoal<GoapGoalReactToInjury>,
         {Type::ReactToInjury, &Tuning::GoapReactToInjuryRelevancy, PropKey::EventType, critical, GoapEventType::None}},
        {MakeGoal<GoapGoalReactToDeath>,
         {Type::ReactToDeath, &Tuning::GoapReactToDeathRelevancy, PropKey::EventType, critical, GoapEventType::None}},
        {nullptr, {Type::Follow, nullptr, PropKey::Follow}},
        {MakeGoal<GoapGoalFly>, {Type::Fly, &Tuning::GoapFlyRelevancy, PropKey::Fly, critical}},
        {MakeGoal<GoapGoalBorn>, {Type::Born, &Tuning::GoapBornRelevancy, PropKey::InBorn, critical}},
        {MakeGoal<FactGoal>, {Type::TypeCollect, &Tuning::GoapCollectRelevancy, PropKey::TypeCollect}},
        {MakeGoal<GoapGoalGiddy>, {Type::Giddy, &Tuning::GoapGiddyRelevancy, PropKey::Giddy}},
        {MakeGoal<CGoapGoalAttackHit>,
         {Type::TypeFightHitStraight, &Tuning::GoapAttackHitStraightRelevancy, PropKey::TypeFightHitStraight}},
        {MakeGoal<CGoapGoalAttackHit>,
         {Type::TypeFightHitRetreat, &Tuning::GoapAttackHitRetreatRelevancy, PropKey::TypeFightHitRetreat}},
        {MakeGoal<CGoapGoalAttackHitFlight>,
         {Type::TypeFightHitFlight, &Tuning::GoapAttackHitFlightRelevancy, PropKey::TypeFightHitFlight}},
        {MakeGoal<CGoapGoalAttackHit>,
         {Type::TypeFightHitFlySky, &Tuning::GoapAttackHitFlySkyRelevancy, PropKey::TypeFightHitFlySky}},
        {MakeGoal<CGoapGoalAttackReachTarget>,
         {Type::TypeFightReachTarget, &Tuning::GoapAttackReachTargetRelevancy, PropKey::TypeFightReachTarget}},
        {MakeGoal<CGoapGoalAttackHit>,
         {Type::TypeFightGrabMove, &Tuning::GoapAttackGrabMoveRelevancy, PropKey::TypeFightGrabMove}},
        {MakeGoal<FactGoal>, {Type::TypeFightToStand, &Tuning::GoapFightToStand, PropKey::TypeFightToStand}},
        {MakeGoal<FactGoal>, {Type::TypeFlyPrepare, &Tuning::GoapFlyPrepare, PropKey::TypeFlyPrepare}},
    };
    // Stops the build when a type is added to the enum without a row here, or has two.
    static_assert(HasEachTypeOnce(kinds, Type::Count));
    const GoalKind* kind = FindKind(kinds, type);
    if (!kind || !kind->Make) {
        Logger::LogError("GoapGoalFactory:::::ERROR:::do find::::" + engine::EnumName(type));
        return nullptr;
    }
    auto goal = kind->Make(agent, kind->Traits);
    // Called here rather than in the constructor, where a virtual call wouldn't reach an override
    // in a derived class. It copies Critical from the traits, which GetCriticalGoal() relies on.
    goal->InitGoal();
    return goal;
}

// Casting a pointer gives null on a mismatch, so an agent of neither class falls through to the
// error and gets no manager. The manager shares the agent's WorldState instead of copying it.
std::shared_ptr<GoapManager> GoapManagerFactory::Create(Agent& agent) {
    if (dynamic_cast<AgentPlayer*>(&agent)) return std::make_shared<GoapManagerPlayer>(&agent, agent.WorldState);
    if (dynamic_cast<AgentMonster*>(&agent)) return std::make_shared<GoapManagerMonster>(&agent, agent.WorldState);
    Logger::LogError("Unknown agent");
    return nullptr;
}
