// The steps of an actor's plans. Each gives the action states one command, and is over when that has ended.
#include <vector>

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "behaviour/action_commands.h"
#include "behaviour/action_control_manage.h"
#include "behaviour/actor_part.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/planner/goap_manager.h"
#include "behaviour/planner/kinds.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "core/logger.h"
#include "features/team_manager.h"
#include "tables/records/monster_info.h"
#include "tables/records/skill_main.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"

namespace {

using ActionType = CDynamicObjectActionManage::ActionType;
using engine::Vector3;

// What the search knows of an action, and the command that it sends.
struct ActionTraits {
    GoapActionType Type;
    ActionType Command;
    PropKey Fact;
    // The value that InitAction promises to the search and that the base Deactivate writes into
    // the facts.
    WorldStateProp::Content Effect = false;
    float Cost = 1;
    int Precedence = 100;
    bool Interruptible = false;
};

// An action that sends its command when it begins, and lowers its fact when it ends.
class CommandAction : public GoapAction, protected ActorPart {
 public:
    CommandAction(Agent& agent, const ActionTraits& traits)
        : GoapAction(traits.Type), ActorPart(agent), m_Traits(traits) {}

    void InitAction() override {
        WorldEffects.SetWsProperty(m_Traits.Fact, m_Traits.Effect);
        Cost = m_Traits.Cost;
        Precedence = m_Traits.Precedence;
        Interruptible = m_Traits.Interruptible;
    }
    // A subclass that sends a command of its own calls Begin instead of this, or two commands
    // would go out.
    void Activate() override {
        Begin();
        SendAction();
    }
    // Lets go of the command without stopping it. Subclasses that skip this must decide for
    // themselves what becomes of the fact.
    void Deactivate() override {
        m_action = nullptr;
        Facts()->SetWsProperty(m_Traits.Fact, m_Traits.Effect);
    }
    // Without a command, a step counts as neither over here nor failed below, so one that hasn't
    // sent any yet keeps running.
    bool IsActionComplete() override { return m_action && !m_action->IsEnable(); }
    bool ValidateAction() override { return !m_action || !m_action->IsFailed(); }

 protected:
    // What made the last step interruptible does not hold for this one.
    void Begin() {
        GoapAction::Activate();
        Interruptible = m_Traits.Interruptible;
    }
    void SendAction() { SendAction(CDynamicObjectActionManage::Create(m_Traits.Command)); }
    void SendAction(const std::shared_ptr<CDynamicObjectAction>& command) {
        // Completion and failure are read from the command sent last; an earlier one is no longer
        // watched.
        m_action = command;
        Give(command);
    }
    void Give(const std::shared_ptr<CDynamicObjectAction>& command) { m_Agent->AgentActionManager->ActionAdd(command); }
    void SendMoveTo(const Vector3& position) {
        auto command = CDynamicObjectActionManage::Create<CDynamicObjectActionMoveTo>();
        command->MoveType = CDynamicObjectActionMoveTo::EMoveType::Forward;
        command->Motion = MotionType::TypeRun_1;
        command->FinalPosition = position;
        SendAction(command);
    }
    template <class Command>
    void SendReaction() {
        auto command = CDynamicObjectActionManage::Create<Command>();
        command->Attacker = Attributes()->Attacker;
        command->Impuls = Attributes()->Impuls;
        SendAction(command);
    }

    // A skill is asked for, on the spot or on the run, and could be played now.
    bool AttackIsReady() const {
        std::shared_ptr<Skill> skill;
        engine::Ref<Agent> target;
        return (Facts()->GetBool(PropKey::AttackTarget) || Facts()->GetBool(PropKey::AttackMove)) &&
               Attack()->CreateAttack(skill, target, false);
    }
    // A current target is enough while no skill is chosen, but a chosen skill that needs no target
    // makes this false.
    bool HasTargetToReach() const {
        auto attack = Attack();
        return (!attack->Skill || attack->Skill->NeedTarget()) && attack->CurrentTarget;
    }
    bool IsMonsterOfRank(MonsterInfo::EMonsterState rank) const {
        auto monster = engine::As<AgentMonster>(m_Agent);
        auto row = monster && monster->MonsterAttribute ? monster->MonsterAttribute->MonsterInfo() : nullptr;
        return row && row->GetMonsterState() == rank;
    }
    // Null for all but the main player.
    engine::Ref<CAutoFightManager> AutoFight() const { return AsMainPlayer() ? User()->AutoAttackManager : nullptr; }

    const ActionTraits m_Traits;
    std::shared_ptr<CDynamicObjectAction> m_action;
};

class GoapActionGoto final : public CommandAction {
 public:
    using CommandAction::CommandAction;

    void Activate() override {
        Begin();
        SendMoveTo(_finalPos = Attributes()->DesiredPosition);
    }
    void Update() override {
        if (Attributes()->DesiredPosition != _finalPos) SendMoveTo(_finalPos = Attributes()->DesiredPosition);
    }

 private:
    Vector3 _finalPos;
};

class GoapActionGoToAttackRange final : public CommandAction {
 public:
    using CommandAction::CommandAction;

    void Activate() override { Begin(); }
    // The fact is left alone, since the step can also end with the target still out of range.
    void Deactivate() override { m_action = nullptr; }
    void Update() override {
        if (!HasTargetToReach()) return;
        Vector3 target = Attack()->CurrentTarget->Position();
        if (Attack()->TargetInAttackRange()) {
            FaceTowards(target);
        } else if (std::abs(target.x - _targetPos.x) > Drift || std::abs(target.z - _targetPos.z) > Drift) {
            // Aimed at x 10, a target at 10.4 keeps the old run, and one at 10.6 starts a new one.
            // A change in y doesn't count.
            _targetPos = target;
            // The run stops short of the target by the attack range: with a direction of length 1,
            // a target 10 ahead and a range of 3, it ends 7 ahead.
            SendMoveTo(m_Agent->GetAgentPos(target - FaceTowards(target) * Attack()->GetAttackRange()));
        }
    }
    bool IsActionComplete() override { return Attack()->TargetInAttackRange() || CommandAction::IsActionComplete(); }
    bool ValidateAction() override {
        if (!Attack()->CanAttack() || !CommandAction::ValidateAction()) return false;
        // AtTargetPos is false while a move is wanted, the condition under which GoapActionMove is
        // valid. The move then wins, and the skill is broken off.
        if (Facts()->GetBool(PropKey::AtTargetPos)) return true;
        Book()->InerruptSkill();
        return false;
    }

 private:
    // How far the target may move before it is aimed at anew.
    static constexpr float Drift = 0.5f;

    Vector3 FaceTowards(const Vector3& target) {
        Vector3 direction = LevelDirectionTo(target);
        m_Agent->SetRotation(engine::Quaternion::LookRotation(direction));
        return direction;
    }

    Vector3 _targetPos;
};

class GoapActionMove final : public CommandAction {
 public:
    using CommandAction::CommandAction;

    void Activate() override {
        CommandAction::Activate();
        // The same object serves the next walk too, so the mark left by the last one has to go.
        m_bAttackMoveBreak = false;
    }
    bool IsActionComplete() override {
        // Comes before the question about the attack, so that a walk ended by these leaves
        // m_bAttackMoveBreak false, even with an attack ready.
        if (Book()->IsClickFastFly || Planner()->IsFullStateBreak(PropKey::AtTargetPos)) return true;
        if (AttackIsReady()) return m_bAttackMoveBreak = true;
        return Facts()->GetBool(PropKey::Giddy) || !BuffsAllowMoving() || Planner()->IsHitState() ||
               Facts()->GetBool(PropKey::AttackEnd) || CommandAction::IsActionComplete();
    }
    bool ValidateAction() override {
        if (Planner()->IsFullStateBreak(PropKey::AtTargetPos)) return false;
        return !Facts()->GetBool(PropKey::AtTargetPos) && CommandAction::ValidateAction();
    }
    void Deactivate() override {
        // A path that is walked to its end has stopped by itself.
        bool arrived = CommandAction::IsActionComplete();
        // Drops m_action, after which the base IsActionComplete would say no; that is why it was
        // asked before.
        CommandAction::Deactivate();
        if (auto fight = AutoFight()) fight->SetMoveTime();
        if (m_Agent->SelfMainPlayer) User()->TeamManager->EnableFollowTime();
        if (arrived || GoesOn()) return;
        // The walk was cut short and doesn't go on, so a stand has to take its place, with the
        // fact that caused it.
        auto stand = CDynamicObjectActionManage::Create<CDynamicObjectActionStand>();
        stand->EBreakMoveType = m_bAttackMoveBreak ? PropKey::AttackTarget : PropKey::AtTargetPos;
        Give(stand);
    }

 private:
    // The actor goes on, along the path that has been ordered since, or after a flight along a line.
    bool GoesOn() const {
        return m_Agent->AutoMovePath &&
               (Planner()->IsFullStateBreak(PropKey::AtTargetPos) || Facts()->GetBool(PropKey::Fly));
    }

    // The walk has ended for an attack.
    bool m_bAttackMoveBreak = false;
};

class GoapActionAttackMove final : public CommandAction {
 public:
    using CommandAction::CommandAction;

    void Activate() override {
        Attack()->BeginAttack();
        CommandAction::Activate();
    }
    // Follows the attack as it plays; Begin sets the trait's value again for the next one.
    void Update() override { Interruptible = Attack()->Interruptible(); }
    bool ValidateAction() override { return Attack()->CanAttack() && CommandAction::ValidateAction(); }
    bool ValidateContextPreconditions() override { return Attack()->Skill != nullptr; }
    void Deactivate() override {
        Attack()->EndAttack();
        CommandAction::Deactivate();
        // Comes last, because the base lowers AttackMove: a request made before that would be
        // lost.
        Book()->AskAgain();
    }
};

class GoapActionAttackTarget final : public CommandAction {
 public:
    using CommandAction::CommandAction;

    void Activate() override {
        Begin();
        Attack()->BeginAttack();
        m_AttackTarget = Attributes()->Attacker;
        m_CurrentSkill = Attack()->Skill;
        SendAction();
    }
    void Update() override {
        // No event at all counts as hurt, as does Injury; InInjury, which GoapActionInjury sets
        // with its answer, doesn't.
        bool hurt = !Facts()->IsWsPropertySet(PropKey::EventType) || Facts()->GetEvent() == GoapEventType::Injury;
        if (!hurt || !IsMonsterOfRank(MonsterInfo::EMonsterState::TypeSmallMonster)) return;
        Interruptible = true;
        Book()->InerruptSkill();
    }
    // More than a question: a hit to which the attack yields also breaks off the skill here.
    bool IsActionComplete() override {
        if (!Planner()->IsHitState() || !YieldsToHits()) return CommandAction::IsActionComplete();
        Book()->InerruptSkill();
        return true;
    }
    bool ValidateAction() override {
        return (m_Agent->SelfMainPlayer || Attack()->CanAttack()) && CommandAction::ValidateAction();
    }
    // A refusal has effects, even though the search asks this while it lists neighbours and again
    // when it tests a plan: AttackTarget is lowered, so the facts stop asking for an attack that
    // can't begin.
    bool ValidateContextPreconditions() override {
        if (Attack()->CanAttack() && Attack()->Skill) return true;
        Attack()->SetReachTargetState(false);
        Facts()->SetWsProperty(PropKey::AttackTarget, false);
        // Other actors look for no new target, and their skill would be asked for again in every frame.
        if (!m_Agent->SelfMainPlayer) Attack()->GiveUpFight();
        return false;
    }
    // The attack may go on, and then the fact stays.
    void Deactivate() override {
        Attack()->SetReachTargetState(false);
        m_action = nullptr;
        Attack()->EndAttack();
        if (auto fight = AutoFight()) fight->AutoFight();
        Attack()->GiveUpFightUnlessAsked();
    }

 private:
    // A player always yields. A monster yields if its skill can be broken and the main player was
    // its attacker when the attack began; with another attacker, or none, it carries on.
    bool YieldsToHits() const {
        if (m_Agent->IsPlayer()) return true;
        return m_Agent->IsMonster() && m_CurrentSkill && m_CurrentSkill->SkillMain &&
               m_CurrentSkill->SkillMain->IsCanBreak() && m_AttackTarget && m_AttackTarget->SelfMainPlayer;
    }

    // The last attacker of this actor when the attack began.
    engine::Ref<Agent> m_AttackTarget;
    std::shared_ptr<Skill> m_CurrentSkill;
};

class CGoapActionAttackReachTarget final : public CommandAction {
 public:
    using CommandAction::CommandAction;

    void Activate() override {
        m_fUpdateTime = CheckInterval;
        if (auto fight = AutoFight()) {
            fight->ExecuteCheckTarget();
            Book()->ESkillBreakType = SkillManager::ESkillBreak::TypeNone;
        }
        Begin();
        // With the target in range already there is no need to run, and IsActionComplete ends the
        // step.
        if (HasTargetToReach() && !Attack()->TargetInAttackRange()) SendAction();
    }
    void Update() override {
        // Takes off one frame for each call, so UpdateInterval has to stay 0: a longer one would
        // leave frames uncounted. With frames of 0.4 seconds, the count goes 0.6, 0.2, -0.2, and
        // the third call sets out anew.
        m_fUpdateTime -= engine::App::Get().Clock.Delta();
        if (m_fUpdateTime < 0 && !Book()->AutoMoveBreak) Activate();
    }
    bool IsActionComplete() override {
        auto target = Attack()->CurrentTarget;
        return !target || !target->IsAlive() || Book()->AutoMoveBreak || !BuffsAllowMoving() ||
               Planner()->IsHitState() || Attack()->TargetInAttackRange() || Attack()->NeedForceInterrupt() ||
               CommandAction::IsActionComplete();
    }
    void Deactivate() override {
        // The run counts as having reached its target however it ended, even with the target lost,
        // unless AutoMoveBreak is set.
        if (Book()->AutoMoveBreak)
            Attack()->ClearAttackDataWhenBreak();
        else
            Attack()->SetReachTargetState(true);
        // Lowered only after the test above; left up, it would end the next run at once and keep
        // Update from setting out.
        Book()->AutoMoveBreak = false;
        CommandAction::Deactivate();
    }

 private:
    // Seconds after which the run sets out anew, to where the target is by then.
    static constexpr float CheckInterval = 1;

    float m_fUpdateTime = CheckInterval;
};

class GoapActionInjury final : public CommandAction {
 public:
    using CommandAction::CommandAction;

    void Activate() override {
        Begin();
        AnswerNewHit();
    }
    void Update() override {
        // A dead actor has to make way for its death, and a boss with a skill for its attack.
        if (!m_Agent->IsAlive() || (IsMonsterOfRank(MonsterInfo::EMonsterState::TypeBoss) && Attack()->Skill))
            Interruptible = true;
        AnswerNewHit();
    }
    bool ValidateAction() override { return CommandAction::ValidateAction() && m_Agent->IsAlive(); }
    bool ValidateContextPreconditions() override {
        return Facts()->GetEvent() == GoapEventType::Injury && m_Agent->IsAlive();
    }
    void Deactivate() override {
        m_action = nullptr;
        // The event is cleared only if it is still the one answered here; a new Injury or a Died
        // that came in meanwhile must stay for the next plan.
        if (Facts()->GetEvent() == GoapEventType::InInjury) CommandAction::Deactivate();
    }

 private:
    // Turns Injury into InInjury, so that one hit gets one beat. A further hit that sets Injury
    // again during the step gets a beat of its own, and the step then waits for that one.
    void AnswerNewHit() {
        if (Facts()->GetEvent() != GoapEventType::Injury) return;
        SendReaction<CDynamicObjectActionBeat>();
        Facts()->SetWsProperty(PropKey::EventType, GoapEventType::InInjury);
    }
};

class GoapActionDeath final : public CommandAction {
 public:
    using CommandAction::CommandAction;

    void Activate() override {
        Begin();
        SendReaction<CDynamicObjectActionDie>();
        // The event is used up at the start, not at the end, so the same death can't bring this
        // step into another plan.
        Facts()->SetWsProperty(PropKey::EventType, GoapEventType::None);
        Attributes()->DontUpdate = true;
    }
    // Injury and Death have the same effect, cost and precedence; the event decides which of them
    // a plan may hold.
    bool ValidateContextPreconditions() override { return Facts()->GetEvent() == GoapEventType::Died; }
};

class GoapActionBorn final : public CommandAction {
 public:
    using CommandAction::CommandAction;

    bool IsActionComplete() override { return !Attributes()->IsPlayBorn() || CommandAction::IsActionComplete(); }
    bool ValidateAction() override {
        // AtTargetPos is false when a move is wanted, and that drops the plan.
        return Attributes()->IsPlayBorn() && Facts()->GetBool(PropKey::AtTargetPos) && CommandAction::ValidateAction();
    }
    void Deactivate() override {
        Attack()->EndAttack();
        CommandAction::Deactivate();
    }
};

class CGoapActionCollect final : public CommandAction {
 public:
    using CommandAction::CommandAction;

    bool ValidateAction() override {
        // A wanted move or attack drops the gathering as no longer valid, where
        // CGoapActionFightToStand below takes a move or a ready attack as its regular end.
        return Facts()->GetBool(PropKey::AtTargetPos) && !Facts()->GetBool(PropKey::AttackTarget) &&
               CommandAction::ValidateAction();
    }
};

class CGoapActionFightToStand final : public CommandAction {
 public:
    using CommandAction::CommandAction;

    bool IsActionComplete() override {
        return !Facts()->GetBool(PropKey::AtTargetPos) || AttackIsReady() || CommandAction::IsActionComplete();
    }
};

// The reaction to a hit that moves its victim. The same hit again starts it over, and a stronger one ends it.
class CGoapActionAttackHit final : public CommandAction {
 public:
    using CommandAction::CommandAction;

    bool IsActionComplete() override {
        if (IsHitAgain()) return true;
        // Just the facts behind this one in order of strength are asked, so a weaker hit doesn't
        // cut a stronger reaction short.
        for (PropKey stronger : StrongerReactions())
            if (auto record = Planner()->GetGoapState(stronger); record && record->GoapGoalStateBreak) return true;
        return CommandAction::IsActionComplete();
    }
    bool ValidateAction() override {
        // A repeated flight isn't a failure: it ends the step through IsActionComplete and leaves
        // the plan valid. For the other reactions a repeat fails here as well.
        return (m_Traits.Fact == PropKey::TypeFightHitFlight || !IsHitAgain()) && CommandAction::ValidateAction();
    }

 private:
    bool IsHitAgain() {
        if (!Planner()->IsFullStateBreak(m_Traits.Fact)) return false;
        Facts()->SetWsProperty(m_Traits.Fact, true);
        return true;
    }
    std::span<const PropKey> StrongerReactions() const {
        // From weakest to strongest. It is static because the span returned points into it.
        static constexpr PropKey byStrength[] = {PropKey::TypeFightHitStraight, PropKey::TypeFightHitRetreat,
                                                 PropKey::TypeFightHitFlySky, PropKey::TypeFightGrabMove,
                                                 PropKey::TypeFightHitFlight};
        // For TypeFightHitRetreat this leaves FlySky, GrabMove and Flight; for TypeFightHitFlight,
        // the last, nothing. Each fact used with this class must be in the list, or the span would
        // start past its end.
        return {std::ranges::find(byStrength, m_Traits.Fact) + 1, std::end(byStrength)};
    }
};

struct ActionKind {
    std::shared_ptr<GoapAction> (*Make)(Agent&, const ActionTraits&);
    ActionTraits Traits;
};

// Wraps the constructor of an action class in a function of one common signature, whose address
// the table can hold.
template <class Action>
std::shared_ptr<GoapAction> MakeAction(Agent& agent, const ActionTraits& traits) {
    return std::make_shared<Action>(agent, traits);
}

}  // namespace

std::shared_ptr<GoapAction> GoapActionFactory::Create(GoapActionType type, Agent& agent) {
    using Type = GoapActionType;
    // A row gives type, command, fact, effect, cost, precedence and interruptible, and what it
    // leaves out comes from ActionTraits: AttackEnd gets false, 1, 100 and false. Goto and Move
    // both bring about AtTargetPos at cost 5; for an actor with both, precedence 70 puts Goto
    // before Move with 30.
    static constexpr ActionKind kinds[] = {
        {MakeAction<GoapActionGoto>, {Type::Goto, ActionType::MoveTo, PropKey::AtTargetPos, true, 5, 70, true}},
        {MakeAction<GoapActionGoToAttackRange>,
         {Type::GotoAttackRange, ActionType::MoveTo, PropKey::InAttackRange, true, 3, 70, true}},
        {MakeAction<GoapActionMove>, {Type::Move, ActionType::TypeWalk, PropKey::AtTargetPos, true, 5, 30}},
        {MakeAction<GoapActionAttackMove>,
         {Type::AttackMove, ActionType::TypeFightMove, PropKey::AttackMove, false, 2, 0}},
        {MakeAction<GoapActionAttackTarget>,
         {Type::AttackTarget, ActionType::TypeFightTarget, PropKey::AttackTarget, false, 2, 50}},
        {MakeAction<CommandAction>, {Type::AttackEnd, ActionType::TypeFightOver, PropKey::AttackEnd}},
        {MakeAction<GoapActionInjury>, {Type::Injury, ActionType::TypeBeat, PropKey::EventType, GoapEventType::None}},
        {MakeAction<GoapActionDeath>, {Type::Death, ActionType::TypeDie, PropKey::EventType, GoapEventType::None}},
        {MakeAction<CommandAction>, {Type::Fly, ActionType::TypeAviate, PropKey::Fly}},
        {MakeAction<GoapActionBorn>, {Type::Born, ActionType::TypeBirth, PropKey::InBorn, false, 1, 90}},
        {MakeAction<CGoapActionCollect>, {Type::TypeCollect, ActionType::TypeGather, PropKey::TypeCollect}},
        {MakeAction<CommandAction>, {Type::Giddy, ActionType::TypeFlyFall, PropKey::Giddy, false, 1, 100, true}},
        {MakeAction<CGoapActionAttackHit>,
         {Type::TypeFightHitStraight, ActionType::TypeFightKonckMotionless, PropKey::TypeFightHitStraight}},
        {MakeAction<CGoapActionAttackHit>,
         {Type::TypeFightHitRetreat, ActionType::TypeFightKnockBack, PropKey::TypeFightHitRetreat}},
        {MakeAction<CGoapActionAttackHit>,
         {Type::TypeFightHitFlight, ActionType::TypeFightKnockFlight, PropKey::TypeFightHitFlight}},
        {MakeAction<CGoapActionAttackHit>,
         {Type::TypeFightHitFlySky, ActionType::TypeFightKnockFlySky, PropKey::TypeFightHitFlySky}},
        {MakeAction<CGoapActionAttackReachTarget>,
         {Type::TypeFightReachTarget, ActionType::TypeFightArriveTarget, PropKey::TypeFightReachTarget}},
        {MakeAction<CGoapActionAttackHit>,
         {Type::TypeFightGrabMove, ActionType::TypeKnockWalk, PropKey::TypeFightGrabMove}},
        {MakeAction<CGoapActionFightToStand>,
         {Type::TypeFightToStand, ActionType::TypeFightToStand, PropKey::TypeFightToStand}},
        {MakeAction<CommandAction>, {Type::TypeFlyPrepare, ActionType::TypeFlyPrepare, PropKey::TypeFlyPrepare}},
    };
    // A new action type without a row stops the build here.
    static_assert(HasEachTypeOnce(kinds, Type::Count));
    const ActionKind* kind = FindKind(kinds, type);
    if (!kind) {
        Logger::LogError("Unknown GoapAction::::" + engine::EnumName(type));
        return nullptr;
    }
    auto action = kind->Make(agent, kind->Traits);
    // Until this has run, the effects are empty, and BuildActionsEffectsTable would find the
    // action under no fact.
    action->InitAction();
    return action;
}
