// What carries an actor, and how the servers' orders end it or lead on from it.
//
// | what carries the actor    | how that is known            | where it leaves the actor                     |
// | ------------------------- | ---------------------------- | --------------------------------------------- |
// | a walk that was ordered   | m_Order                      | at the goal of a stop, else where it has come |
// | a dash                    | IsDashing                    | at its aim                                    |
// | a knock or a pull         | GoapManager::IsKnockedAway   | at SkillManager::KnockTo                      |
// | a take-off or a landing   | ChangesLayer                 | above or below                                |
// | a flight along a line     | the fact Fly                 | at the last point of the line                 |
// PutAt ends whatever it is, so an order that names a place need not know it.
//
// Whoever adds a kind of movement gives it its end in PutAt (two kinds end in AgentPlayer::PutAt), lets SendTo and
// FinishOrders wait for it, calls TakeUpOrder as its state ends, and tells in TakeOver where the next body begins.
// IsMove means that a walk is ordered, and not that the actor walks yet: that is Walks.
#include "actors/agent.h"
#include "behaviour/move_execute_manage.h"
#include "behaviour/planner/goap_manager.h"
#include "behaviour/states/animator_state.h"
#include "behaviour/states/animator_state_change.h"
#include "combat/buffer_property_effect.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "engine/navigation/navigation_agent.h"
#include "scene/flights/spline_controller.h"
#include "world/role_attribute.h"

using engine::Vector3;
using Kind = CAnimatorState::ActionType;

// An actor whose body is new has no state yet, and stands.
static bool IsIn(Kind kind, const Agent& actor) {
    auto state = actor.CurrentAnimState();
    return state && state->Kind == kind;
}

void Agent::PutAt(const Vector3& position) {
    m_Order.reset();
    if (IsDashing()) EndSkill(position);
    EndBlow();
    JumpTo(position);
    AutoMovePath ? MoveBreak() : AgentOrderMng->CreateOrderStop();
}

bool Agent::Walks() const {
    return IsIn(Kind::TypeWalk, *this) && !CurrentAnimState()->IsFinished();
}

bool Agent::IsDashing() const {
    auto carries = [](const std::shared_ptr<Skill>& skill) { return skill && skill->IsMoveSkill(); };
    // A dash may have to wait for the end of a blow.
    return carries(SkillMng->PendingSkill()) || (carries(AttackManager->Skill) && IsIn(Kind::TypeFightTarget, *this));
}

void Agent::EndSkill(const Vector3& place) {
    if (!WorldState->GetBool(PropKey::AttackTarget)) return;
    // The main player tells the servers where his dash has been cut short.
    if (IsDashing()) JumpTo(place);
    AttackManager->GiveUpFight();
    if (IsIn(Kind::TypeFightTarget, *this)) AnimFsm->Reset();
}

void Agent::EndBlow() {
    // The dead fall as their last blow throws them.
    if (!IsAlive()) return;
    if (GoapManager->IsHitState()) AnimFsm->Reset();
    GoapManager->ForgetHits();
}

bool Agent::EndFlight() {
    // The main player's flight ends by itself, and the servers are told.
    if (SelfMainPlayer || !WorldState->GetBool(PropKey::Fly)) return false;
    if (IsIn(Kind::TypeAviate, *this)) AnimFsm->Reset();
    Host().Get<SplineController>()->Clear();
    ForgetFlight();
    return true;
}

void Agent::ForgetFlight() {
    // A player who came into sight on this line may walk again, and does not fly the line once more in his next shape.
    m_IsFixedPostionFly = false;
    if (auto role = std::dynamic_pointer_cast<RoleAttribute>(m_baseAttribute)) role->IsFlying = 0;
    // The planner would lower this fact later, and a player who flies neither sets out nor mounts.
    WorldState->SetWsProperty(PropKey::Fly, false);
}

void Agent::SendTo(const WalkOrder& order) {
    if (IsAway()) return FollowHidden(order);
    // Whoever walks already is about where the servers have him.
    if (!Walks()) m_OrderFrame = engine::App::Get().Clock.FrameCount();
    SetMovePath(order.Goal, nullptr);
    m_Order = order;
    if (ChangesLayer() || GoapManager->IsKnockedAway()) return;
    // A stunned actor can't walk to where the servers have stopped it.
    if (IsMove && order.Stops && !AttributeEffect->BuffManager->IsMove()) return FinishOrders();
    if (IsMove) return;
    // The servers have seen the actor arrive also where no way leads here.
    bool isGround = false;
    Vector3 place = GetAgentPos(order.Certain, BaseAttribute()->IsFlyMove(), isGround);
    if (order.Stops && isGround && !SelfMainPlayer) JumpTo(place);
    EndOrder();
}

void Agent::FollowHidden(const WalkOrder& order) {
    PutAt(GroundUnder(order.Certain));
    m_Order = order;
    m_HiddenSince = TimeOfOrders();
    if (order.Stops || !AttributeEffect->BuffManager->IsMove()) EndOrder();
}

void Agent::CatchUp() {
    if (!m_HiddenSince || !m_Order || !NavMeshAgent) return;
    double seconds = TimeOfOrders() - *std::exchange(m_HiddenSince, {});
    SetMoveSpeed();
    if (!m_Order->Stops) m_Order->Certain = FollowWay(m_Order->Goal, NavMeshAgent->Speed * float(seconds));
    GoOnFromCertain();
}

void Agent::LiveAt(std::optional<double> past) {
    m_Past = past;
    if (past) return;
    CatchUp();
    m_HiddenSince.reset();
}

bool Agent::IsAway() const {
    return m_Past || !Host().ActiveInTree();
}

double Agent::TimeOfOrders() const {
    return m_Past.value_or(engine::App::Get().Clock.PreciseFrameTime());
}

void Agent::GoOnFromCertain() {
    JumpTo(GroundUnder(m_Order->Certain));
    TakeUpOrder();
}

Vector3 Agent::FollowWay(const Vector3& goal, float distance) {
    Vector3 place = Position(), feet = place - Vector3::Up * NavMeshAgent->BaseOffset;
    for (const Vector3& corner :
         engine::Single<engine::Navigation>().FindPath(feet, GetAgentPos(goal), NavMeshAgent->AreaMask)) {
        Vector3 way = corner - place;
        way.y = 0;
        float length = way.Length();
        if (length > 0) SetRotation(engine::Quaternion::LookRotation(way));
        if (length > distance) return place + way * (distance / length);
        distance -= length;
        place = corner;
    }
    return place;
}

bool Agent::ChangesLayer() const {
    return WorldState->GetBool(PropKey::Giddy) || WorldState->GetBool(PropKey::AttackEnd);
}

void Agent::TakeUpOrder() {
    if (m_Order) SendTo(WalkOrder(*m_Order));
}

void Agent::StopHere(const std::optional<engine::Quaternion>& facing) {
    CatchUp();
    m_Order = {Position(), Position(), true, facing};
    AgentOrderMng->CreateOrderStop();
    if (!IsMove) EndOrder();
}

void Agent::EndOrder() {
    auto order = std::exchange(m_Order, {});
    if (order && order->Stops && order->Facing) SetRotation(*order->Facing);
}

void Agent::FinishOrders() {
    CatchUp();
    // A knock goes on to its end first.
    if (!m_Order || GoapManager->IsKnockedAway()) return;
    if (m_Order->Stops) return MoveBreak();
    // An actor that has walked meanwhile is about where the servers have it.
    if (m_OrderFrame == engine::App::Get().Clock.FrameCount()) GoOnFromCertain();
    if (!AttributeEffect->BuffManager->IsMove()) MoveBreak();
}
