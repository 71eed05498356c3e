// How an actor finds its ground and its way, and which areas it may enter.
#include "actors/agent.h"
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "behaviour/move_execute_manage.h"
#include "behaviour/planner/goap_manager.h"
#include "combat/skills/attack_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/mathfx.h"
#include "engine/base/format.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/physics/physics.h"
#include "models/ride_mount_manager.h"
#include "scene/map_manager.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "world/monster_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::Vector3;

namespace {

constexpr float DefaultStoppingDistance = 0.1f;

bool CanFindPaths(const Ref<engine::NavigationAgent>& agent) {
    return agent && agent->Enabled() && agent->OnMesh();
}

// A player whom the servers have put into a house or a rock comes out beside it: he could not walk inside.
void LeaveHouse(Agent& actor) {
    constexpr float widest = 20, reach = 200;
    // A hidden player has no ground. He comes out once he is shown.
    if (!actor.IsPlayer() || !actor.NavMeshAgent || !actor.NavMeshAgent->Running()) return;
    actor.NavMeshAgent->StandBeside(widest);
    if (actor.NavMeshAgent->OnMesh()) return;
    // The servers tell no heights, so the player may be below the hill on which the house stands.
    std::array<engine::RayHit, 10> hits;
    engine::Ray down{actor.Position() + Vector3::Up * reach, Vector3::Down};
    int count = engine::Single<engine::Physics>().RaycastAll(down, hits, reach - 1, Agent::GroundLayerMask());
    for (; count > 0; --count) {
        Vector3 hill = hits[size_t(count) - 1].Point;
        if (!engine::Single<engine::Navigation>().Sample(hill, 1, Agent::FlyAreaMask())) return actor.JumpTo(hill);
    }
}

}  // namespace

void Agent::InitializeNavMeshAgent(bool bUpdatePosition) {
    if (bUpdatePosition) SetPosition(GetAgentPos(Position()));
    auto attribute = BaseAttribute();
    bool neverWalks = attribute->BrObjType == BrObjType::Ct_ITEMBOX ||
                      attribute->SecondType == MonsterSecondType::NPC_SECOND_TYPE_CAN_ATTACK_WALL;
    // A rider goes on with the agent of its mount.
    bool rides = NavMeshAgent && Transform != &Placement();
    if (!neverWalks && !rides) NavMeshAgent = Host().GetOrAdd<engine::NavigationAgent>();
    InitializeNavMeshData();
}

void Agent::InitializeNavMeshData() {
    if (!NavMeshAgent) return;
    auto attribute = BaseAttribute();
    engine::NavigationAgent& agent = *NavMeshAgent;
    agent.SetEnabled(false);
    agent.Speed = attribute->MaxRunSpeed;
    agent.Acceleration = 10000;
    agent.AngularSpeed = attribute->MaxRotationSpeed;
    agent.StoppingDistance = DefaultStoppingDistance;
    agent.CrossesLinks = false;
    agent.AutoBraking = false;
    agent.AutoRepath = true;
    agent.Height = BoundHeight;
    agent.BaseOffset = attribute->ModelResInfo ? attribute->ModelResInfo->ModelHud : 0;
    agent.WritesPosition = true;
    agent.WritesRotation = false;
    agent.Avoidance = engine::NavigationAgent::AvoidanceKind::None;
    agent.AvoidancePriority = IsPlayer() ? 40 : 50;
    agent.SetEnabled(true);
    bool isFixed = attribute->BrObjType == BrObjType::Ct_MonsterDoor ||
                   attribute->SecondType == MonsterSecondType::NPC_SECOND_TYPE_ATTACK_STONE;
    if (isFixed) agent.SetEnabled(false);
    LeaveHouse(*this);
}

void Agent::SetMoveSpeed() {
    if (!NavMeshAgent) return;
    auto attribute = BaseAttribute();
    NavMeshAgent->Speed = IsPlayer() || attribute->WalkState == 1 ? attribute->MaxRunSpeed : attribute->MaxWalkSpeed;
}

Vector3 Agent::GetAgentPos(const Vector3& pos) const {
    return GetAgentPos(pos, BaseAttribute()->IsFlyMove());
}

Vector3 Agent::GetAgentPos(const Vector3& pos, bool bIgnoreFlyLayer) const {
    bool found = false;
    return GetAgentPos(pos, bIgnoreFlyLayer, found);
}

Vector3 Agent::GroundUnder(const Vector3& feet) const {
    return GroundUnder(feet, BaseAttribute()->IsFlyMove());
}

void Agent::SetCurrentPosition() {
    SetPosition(GroundUnder(Position()));
    m_IsFixedPostionFly = false;
}

void Agent::JumpTo(const Vector3& position) {
    if (NavMeshAgent) NavMeshAgent->SetEnabled(false);
    SetPosition(position);
    if (NavMeshAgent) NavMeshAgent->SetEnabled(true);
    LeaveHouse(*this);
}

void Agent::KeepToWalkGrid(std::vector<Vector3>& corners) const {
    if (BaseAttribute()->IsFlyMove()) m_MapMng->PullEndBack(corners);
}

std::vector<Vector3> Agent::GetMovePath(const Vector3& targetPos, const Ref<Agent>& target) {
    if (!NavMeshAgent) return {};
    if (!NavMeshAgent->OnMesh()) InitializeNavMeshAgent(true);
    NavMeshAgent->StoppingDistance = DefaultStoppingDistance;
    UpdateRatotion = IsRotation(target);
    AgentMoveTarget = target;
    std::vector<Vector3> corners = target ? PathToActor(*target) : PathToPoint(GetAgentPos(targetPos));
    KeepToWalkGrid(corners);
    return corners;
}

std::vector<Vector3> Agent::PathToActor(const Agent& target) {
    if (auto model = target.BaseAttribute()->ModelResInfo)
        NavMeshAgent->StoppingDistance = model->GetOffsetDistance(target.IsNpc());
    return NavMeshAgent->FindPath(GetAgentPos(target.Position()));
}

std::vector<Vector3> Agent::PathBeside(const Agent& target) {
    Vector3 place = GetAgentPos(target.Position());
    float& stopping = NavMeshAgent->StoppingDistance;
    float reach = stopping + BesideTheGround;
    // An actor that is near enough stays where it is.
    if (Mathfx::Distance(Position(), place) <= reach) return {};
    std::vector<Vector3> corners = NavMeshAgent->FindPathNear(place, reach);
    KeepToWalkGrid(corners);
    if (!corners.empty())
        stopping = std::max(DefaultStoppingDistance, stopping - Mathfx::Distance(corners.back(), place));
    return corners;
}

std::vector<Vector3> Agent::PathToPoint(const Vector3& goal) {
    m_MapMng->SetAutoPathStopDistance();
    if (CanFindPaths(NavMeshAgent)) return FindCorners(goal);
    std::vector<Vector3> unused;
    if (goal != Vector3::Zero) SetPosMove(goal, unused);
    return {};
}

std::vector<Vector3> Agent::FindCorners(const Vector3& goal) const {
    if (IsOtherThanMainPlayer()) return NavMeshAgent->FindPath(goal);
    return engine::Single<engine::Navigation>().FindPathThroughLinks(Position(), goal, NavMeshAgent->AreaMask);
}

std::vector<Vector3> Agent::GetAutoMovePath() {
    if (!CanFindPaths(NavMeshAgent)) return {};
    return FindCorners(BaseAttribute()->VecAutoPathTarget);
}

bool Agent::SetMovePath(const Vector3& targetPos, const Ref<Agent>& target) {
    if (!IsSeek || m_IsFixedPostionFly) return false;
    if (!NavMeshAgent) {
        if (m_baseAttribute) Logger::Log(engine::Format("{0}的NavMeshAgent为 Null！！！！", m_baseAttribute->Name));
        return false;
    }
    m_TargetAgent = target;
    m_Order.reset();
    TargetPos = targetPos;
    SeekPaths = GetMovePath(TargetPos, target);
    if (SeekPaths.empty() && target) SeekPaths = PathBeside(*target);
    m_Point = 1;
    if (SeekPaths.size() < 2 || Distance(Position(), SeekPaths.back()) <= NavMeshAgent->StoppingDistance) {
        AgentOrderMng->CreateOrderStop();
        return false;
    }
    IsMove = AutoMovePath = true;
    BaseAttribute()->VecAutoPathTarget = SeekPaths[1];
    SetStartMove();
    AgentOrderMng->CreateOrderMove(Vector3::Zero);
    return true;
}

void Agent::SetStartMove() {
    if (!NavMeshAgent) return;
    NavMeshAgent->AutoBraking = AutoMovePath;
    BaseAttribute()->Speed = NavMeshAgent->Speed;
    NavMeshAgent->WritesRotation = NavMeshAgent->WritesPosition = true;
    GoapManager->SetGoapState(PropKey::AtTargetPos, true, true);
}

void Agent::MoveFinish() {
    AgentOrderMng->SetMoveStop();
    AutoMovePath = IsMove = false;
    EndOrder();
    if (!SelfMainPlayer) return;
    if (UpdateRatotion && AgentMoveTarget) {
        AgentMoveTarget->AttackManager->SetChangeDir(true);
        AgentMoveTarget->AttackManager->UpdateSkillChangeDir((Position() - AgentMoveTarget->Position()).Normalized());
        UpdateRatotion = false;
    } else if (CameraBackToPlayerUpdate && UpdateNPCDirection) {
        UpdateNPCDirection = false;
        m_MapMng->SetNPCMove();
    }
}

void Agent::MoveBreak() {
    AutoMovePath = IsMove = UpdateRatotion = false;
    m_TargetAgent = nullptr;
    if (NavMeshAgent) NavMeshAgent->Stop();
    // Something has held the actor up, and the servers have seen it arrive.
    if (m_Order && m_Order->Stops && !SelfMainPlayer) JumpTo(GroundUnder(m_Order->Certain));
    // A blow only holds up the walk of a monster. A player's own client ends his walk.
    bool isHeldUp = m_Order && !m_Order->Stops && !IsPlayer() && GoapManager->IsHitState();
    if (!isHeldUp) EndOrder();
    AgentOrderMng->CreateOrderStop();
    AgentOrderMng->SetMoveStop();
}

bool Agent::IsCanGoToTarget(const Vector3& targetPos) const {
    std::vector<Vector3> path;
    return SetMoveState(targetPos, path);
}

bool Agent::IsCanGoToTarget(const Vector3& targetPos, Vector3& lastCorner) const {
    std::vector<Vector3> path;
    bool found = SetMoveState({targetPos.x, 0, targetPos.z}, path);
    lastCorner = found ? path.back() : Vector3::Zero;
    return found;
}

void Agent::SetPosMove(const Vector3& targetPos, std::vector<Vector3>& path) const {
    static constexpr Vector3 steps[] = {{1, 0, 0},   {1, 0, -1}, {1, 0, 1},  {-1, 0, 0},
                                        {-1, 0, -1}, {-1, 0, 1}, {0, 0, -1}, {0, 0, 1}};
    for (const Vector3& step : steps) {
        if (SetMoveState(targetPos + step, path)) return;
    }
    Logger::LogError(
        engine::Format("{0}::::eight direction SetMovePath::::failed  pos is:::{1}", Host().Describe(), targetPos));
}

bool Agent::SetMoveState(const Vector3& pos, std::vector<Vector3>& path) const {
    if (!CanFindPaths(NavMeshAgent)) return false;
    path = NavMeshAgent->FindPath(GetAgentPos(pos));
    return !path.empty();
}

bool Agent::IsRotation(const Ref<Agent>& target) {
    auto npc = engine::As<AgentMonster>(target);
    auto row = npc && npc->IsNpc() && npc->MonsterAttribute ? npc->MonsterAttribute->MonsterInfo() : nullptr;
    return row && row->IsRotation();
}

void Agent::UpdateRotation() {
    auto attribute = BaseAttribute();
    // A walk along a path is ordered without a direction.
    if (attribute->DesiredDirection == Vector3::Zero) return;
    auto rotation = engine::Quaternion::LookRotation(attribute->DesiredDirection);
    if (attribute->IsOnRide && RideMountManager->MountObj)
        RideMountManager->MountObj->Placement().SetRotation(rotation);
    else
        SetRotation(rotation);
}

float Agent::GetRotationTime(float angle) const {
    return RotatableObject() ? std::abs(angle) / BaseAttribute()->MaxRotationSpeed : 0;
}

void Agent::SetRotationEngle(Vector3& start, Vector3& target) {
    if (std::abs(start.y - target.y) <= 180) return;
    if (start.y > 180) start.y -= 360;
    if (target.y > 180) target.y -= 360;
}

void Agent::OnSetPlayerNavType(int monsterLayer, bool isOpen) {
    if (!NavMeshAgent || !(SelfMainPlayer || IsMonster())) return;
    int area = engine::Navigation::MaskOf(monsterLayer);
    NavMeshAgent->AreaMask = isOpen ? NavMeshAgent->AreaMask | area : NavMeshAgent->AreaMask & ~area;
}

bool Agent::TakeAreasOfMainPlayer() {
    auto mainPlayer = Ioo::MainPlayer();
    if (!NavMeshAgent || !mainPlayer || !mainPlayer->NavMeshAgent) return false;
    NavMeshAgent->AreaMask = mainPlayer->NavMeshAgent->AreaMask;
    return true;
}

void Agent::OnSetMonsterLayer() {
    if (TakeAreasOfMainPlayer()) return;
    for (int area = STOP_LEAYER::STOP_LAYER_1; area <= STOP_LEAYER::STOP_LAYER_6; ++area)
        OnSetPlayerNavType(area, true);
}

void Agent::OnSetPlayerNavMesh() {
    if (GuardedArea() != 0) AgentMn->SettleBarriers();
}

int Agent::GuardedArea() {
    auto row = m_baseAttribute && (IsMonster() || IsDoor()) ? MonsterRow() : nullptr;
    return row && row->DeadNavMesh <= LastGuardedArea ? row->DeadNavMesh : 0;
}

int Agent::ShutArea() {
    return (IsDoor() ? !m_IsDoorOpen : IsAlive()) ? GuardedArea() : 0;
}
