// How the main player gets into the air and down again.
#include "actors/agent_player.h"
#include "behaviour/planner/world_state.h"
#include "combat/skills/skill_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/base/integers.h"
#include "engine/navigation/navigation.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "net/network_manager.h"
#include "scene/map_manager.h"
#include "scripting/flow_tips.h"
#include "scripting/lua_script_mgr.h"
#include "tables/records/map_info.h"
#include "world/base_attribute.h"
#include "world/scene_manager.h"

using engine::Vector3;

namespace {

// Heights from here on stand for a layer, whose bits are their upper half.
constexpr int LayerMarkShift = 16;
constexpr int FlightLayerBit = 0x10, GroundLayerBit = 0x1;

// The search for a landing point: its spheres, one unit larger each, and the attempts in each.
constexpr int IndexFindNum = 100, IndexRandomNum = 150;
constexpr float LandingSearchDepth = 30;
constexpr float LandingReach = 1;

}  // namespace

bool CPlayerWing::Holds(PropKey fact) const {
    return m_AgentPlayer->WorldState->GetBool(fact);
}

bool CPlayerWing::IsOnGround() const {
    return !m_AgentPlayer || m_AgentPlayer->BaseAttribute()->IsFlyMove();
}

bool CPlayerWing::IsMovement() const {
    return !IsMainPlayers() || !m_AgentPlayer->ChangesLayer();
}

bool CPlayerWing::IsCanClickMove() const {
    return IsMovement() && IsOnGround();
}

void CPlayerWing::OnClickWing() {
    if (!IsMainPlayers()) return;
    if (m_AgentPlayer->SkillMng->IsClickWing)
        AskToLand();
    else
        AskToTakeOff();
}

void CPlayerWing::AskToLand() {
    if (m_AgentPlayer->BaseAttribute()->GetAttackState()) return ShowFlowTip(m_SysFlowTipsEventIDNoAttackFall);
    if (!m_MapInfo || !m_MapInfo->IsWalk()) return ShowFlowTip(m_SysFlowTipsEventIDNoSceneFall);
    if (!Holds(PropKey::AttackEnd) && m_AgentPlayer->PlayerWingOpen) m_AgentPlayer->PlayerWingOpen->SendWingFallMsg();
}

void CPlayerWing::AskToTakeOff() {
    if (m_AgentPlayer->BaseAttribute()->GetAttackState()) return ShowFlowTip(m_SysFlowTipsEventIDNoAttackFly);
    if (!m_MapInfo || !m_MapInfo->IsFly()) return ShowFlowTip(m_SysFlowTipsEventIDNoSceneFly);
    if (!Holds(PropKey::AtTargetPos) || Holds(PropKey::AttackTarget) || Holds(PropKey::Giddy)) return;
    m_AgentPlayer->RideMountManager->StateChangeGetOffMount();
    CallLua("CollectBar.InitCollectBar", {1, 0, 0, m_fCollectTime});
    m_AgentPlayer->WorldState->SetWsProperty(PropKey::TypeFlyPrepare, true);
}

bool CPlayerWing::IsPostionSameLayer(Vector3& pos) const {
    int marker = engine::ToInt32(pos.y) >> LayerMarkShift;
    if (marker < 1 || !(marker & (FlightLayerBit | GroundLayerBit))) return true;
    pos.y = float(marker);
    return marker & FlightLayerBit ? !IsOnGround() : IsOnGround();
}

bool CPlayerWing::SetFlyMode(Vector3 pos, Vector3& newPos) {
    ClearMoveData();
    newPos = pos;
    if (!IsMainPlayers()) return true;
    bool sameLayer = IsPostionSameLayer(pos);
    if (!sameLayer && IsOnGround()) {
        m_EWingState = EWingState::TypeStateFlight;
        newPos = m_vecCurrentMoveTarget = pos;
        OnClickWing();
        return false;
    }
    if (!sameLayer) m_EWingState = EWingState::TypeStateFall;
    newPos = m_AgentPlayer->GetAgentPos(pos, IsOnGround());
    return true;
}

void CPlayerWing::SetFlyDifferentLayerMoveMode() {
    if (!IsMainPlayers()) return;
    if (m_EWingState == EWingState::TypeStateFall)
        OnClickWing();
    else if (m_EWingState == EWingState::TypeStateFlight)
        m_AgentPlayer->SetMovePath(Vector3(m_vecCurrentMoveTarget), nullptr);
    ClearMoveData();
}

void CPlayerWing::ClearMoveData() {
    m_EWingState = EWingState::TypeNone;
    m_vecCurrentMoveTarget = Vector3::Zero;
}

void CPlayerWing::SendWingFallMsg() {
    Ioo::NetworkManager()->SendWingFallMsgToServer(GetTargetPosition());
}

Vector3 CPlayerWing::GetTargetPosition() {
    if (IsMainPlayers()) {
        bool isAboveGround = false;
        Vector3 position = m_AgentPlayer->Position();
        VecTargetPos = m_AgentPlayer->GetAgentPos(position, true, isAboveGround);
        if (!isAboveGround) VecTargetPos = RandomPoint(position - Vector3::Up * LandingSearchDepth);
    }
    Logger::Log(engine::Format("GetTargetPosition:::::m_vecTargetPos:::::{0}", VecTargetPos));
    return VecTargetPos;
}

Vector3 CPlayerWing::RandomPoint(const Vector3& center) const {
    auto& random = engine::App::Get().Random;
    const auto& navigation = engine::Single<engine::Navigation>();
    int groundAreas = ~FlyAreaMask();
    for (int radius = 0; radius < IndexFindNum; ++radius) {
        for (int attempt = 0; attempt < IndexRandomNum; ++attempt) {
            if (random.InsideUnitSphere().y >= 0) continue;
            auto ground =
                navigation.Sample(center + random.InsideUnitSphere() * float(radius), LandingReach, groundAreas);
            Vector3 walkable;
            if (!ground || !m_SceneMng->GetMapManager()->IsCurrentPositionMove(*ground, walkable)) continue;
            Logger::Log(engine::Format(
                "{0}RandomPoint:::Success:::find m_IndexFindNum:::{1}::::hit.position:::{2}::m_vecMovePos:::{3}",
                m_AgentPlayer, radius, *ground, walkable));
            return walkable;
        }
    }
    return Vector3::Zero;
}

float CPlayerWing::GetMoveTime(float fFlySpeed, Vector3& moveDir) {
    moveDir = Vector3::Zero;
    if (!m_AgentPlayer) return 0;
    VecTargetPos = m_AgentPlayer->GetAgentPos(VecTargetPos);
    Vector3 way = VecTargetPos - m_AgentPlayer->Position();
    moveDir = way.Normalized();
    return fFlySpeed > 0 ? way.Length() / fFlySpeed : 0;
}
