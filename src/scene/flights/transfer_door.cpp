#include "scene/flights/transfer_door.h"

#include "actors/agent_player.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/physics/collider.h"
#include "net/network_manager.h"
#include "scene/flights/spline_controller.h"
#include "scene/scene_tools.h"
#include "world/base_attribute.h"
#include "world/scene_manager.h"

void CTransferDoor::Awake() {
    if (m_FlyEffect) m_FlyEffect->SetActive(false);
}

void CTransferDoor::Start() {
    EventDispatcher::AddEventListener<FlyLineIndex>(Events::FlyEvent::FlyStart, {this, &CTransferDoor::OnFlyStart});
    EventDispatcher::AddEventListener<FlyLineIndex>(Events::FlyEvent::FlyEnd, {this, &CTransferDoor::OnFlyEnd});
    m_Listening = true;
    RegisterLine();
}

void CTransferDoor::OnDestroy() {
    if (!m_Listening) return;
    EventDispatcher::RemoveEventListener<FlyLineIndex>(Events::FlyEvent::FlyStart, {this, &CTransferDoor::OnFlyStart});
    EventDispatcher::RemoveEventListener<FlyLineIndex>(Events::FlyEvent::FlyEnd, {this, &CTransferDoor::OnFlyEnd});
}

std::shared_ptr<FlightSettings> CTransferDoor::GetSplineController() {
    if (!m_FlyRoot) return nullptr;
    m_FlyRoot->SetActive(true);
    auto line = std::make_shared<FlightSettings>();
    if (!m_SharedPath) m_SharedPath = std::make_shared<std::vector<FlightPoint>>(m_ListMovePathPoint);
    line->m_ListMovePathPoint = m_SharedPath;
    line->SplineRoot = m_FlyRoot;
    line->m_AutoClose = m_AutoClose;
    line->OrientationMode = eOrientationMode::TANGENT;
    line->m_fogStartDistance = m_fogStartDistance;
    line->m_fogEndDistance = m_fogEndDistance;
    line->m_FlyType = m_FlyType;
    line->m_FlyLineIndex = m_FlyLineIndex;
    return line;
}

std::shared_ptr<FlightSettings> CTransferDoor::RegisterLine() {
    auto line = GetSplineController();
    if (line) EventDispatcher::TriggerEvent(Events::FlyEvent::SaveSpline, m_FlyLineIndex, line);
    return line;
}

void CTransferDoor::ShowBasket(FlyLineIndex line, bool show) const {
    if (m_FlyType == FlyType::FT_Basket && line == m_FlyLineIndex && m_FlyEffect) m_FlyEffect->SetActive(show);
}

void CTransferDoor::OnTriggerEnter(engine::Collider& other) {
    auto line = RegisterLine();
    auto actor = other.Host().Get<Agent>();
    if (!line || !actor) return;
    Logger::Log("OnTriggerEnter::::Other::::" + other.Describe());

    auto player = Ioo::MainPlayer();
    if (actor != player) return;
    Logger::Log("OnTriggerEnter::::m_MainPlayer::::" + player->Describe());
    OfferFlight(player, *line);
    EndWalkIntoDoor(*player);
}

// The flight itself begins when the server says so.
void CTransferDoor::OfferFlight(const engine::Ref<AgentPlayer>& player, FlightSettings line) const {
    auto controller = player->Host().Get<SplineController>();
    if (!controller) return;
    line.CameraAutoPlayerMove = CameraAutoPlayerMove;
    line.m_IsUseFog = m_IsUseFog;
    controller->TakeLine(line, player);
    Logger::Log("OnTriggerEnter::::splineController:::OK::::" + controller->Describe());
    if (!m_bAutoFly) return;

    Logger::Log("====OnTriggerEnter::::splineController:::OK::::");
    if (player->BaseAttribute()->IsChangeModelState()) return;
    controller->SetSplineInterp();
    if (auto network = Ioo::NetworkManager()) network->SendFlyMsgToServer(FlyState::Asked, uint8_t(m_FlyLineIndex), 1);
}

void CTransferDoor::EndWalkIntoDoor(AgentPlayer& player) const {
    using engine::Vector3;
    auto volume = Host().Get<engine::Collider>();
    if (!volume || player.TargetPos == Vector3::Zero || player.TargetSceneId != Ioo::SceneManager()->SceneID) return;
    // The goals of walks have no height, whereas the door may stand on a hill.
    engine::Bounds door = volume->WorldBounds();
    Vector3 goal(player.TargetPos.x, door.Center.y, player.TargetPos.z);
    if (!door.Intersects({goal, Vector3::One * 2})) return;
    player.TargetSceneId = 0;
    player.TargetPos = {};
}
