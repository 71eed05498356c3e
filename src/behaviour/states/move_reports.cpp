/*
 * Turns the main player's walking into move messages, each with a start point and a predicted
 * target. Begin stores the look-ahead distance, records a baseline of place, yaw and due time, and
 * sends at once. SendServerMove then measures every frame against that baseline and decides
 * whether to send again. The target is the far point if it can be entered, or else the result of
 * probing step by step.
 */
#include "behaviour/states/move_reports.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/base/integers.h"
#include "net/network_manager.h"
#include "scene/map_manager.h"
#include "world/scene_manager.h"

using engine::Vector3;

namespace {

constexpr float ReportInterval = 0.25f;
constexpr float SharpTurn = 15;
constexpr int MostProbes = 7;

std::pair<int, int> CellOf(const Vector3& point) {
    return {engine::ToInt32(point.x), engine::ToInt32(point.z)};
}

}  // namespace

void MoveReports::Begin(int moveNum) {
    m_iMoveNum = moveNum;
    SetInitPos();
    EnableSendMoveMsg();
}

void MoveReports::SendServerMove() {
    auto player = AsMainPlayer();
    if (!player) return;
    player->UpdateSkillTouchMoveDirection(false);
    // Before the interval is up, only a turn of more than 15 degrees gets through, and not while
    // AutoMovePath is set.
    if (engine::App::Get().Clock.SceneTime() <= m_fMoveStartTime) {
        if (player->AutoMovePath || std::abs(player->Rotation().EulerAngles().y - m_fStartYaw) <= SharpTurn) return;
    }
    // Must come before SetInitPos, because the message starts from the old m_fMoveStartPosition.
    if (player->Position() != m_fMoveStartPosition) EnableSendMoveMsg();
    SetInitPos();
}

void MoveReports::SetInitPos() {
    m_fMoveStartPosition = m_Agent->Position();
    m_fMoveStartTime = engine::App::Get().Clock.SceneTime() + ReportInterval;
    m_fStartYaw = m_Agent->Rotation().EulerAngles().y;
}

void MoveReports::EnableSendMoveMsg() {
    if (!m_Agent->SelfMainPlayer) return;
    if (m_Agent->AutoMovePath && m_Agent->SeekPaths.size() > 1) Attributes()->MoveDir = m_Agent->Forward();
    Vector3 target = PredictTarget();
    if (auto network = Ioo::NetworkManager())
        network->SendMoveMsgToServer(m_fMoveStartPosition.x, m_fMoveStartPosition.z, target.x, target.z);
}

Vector3 MoveReports::PredictTarget() const {
    Vector3 direction = Attributes()->MoveDir;
    Vector3 ahead = m_Agent->Position() + direction * float(m_iMoveNum);
    if (IsOnWings() || m_Agent->SceneMng->GetMapManager()->IsCanPassCurrentPosition(ahead)) return ahead;
    return ProbeAhead(direction);
}

Vector3 MoveReports::ProbeAhead(const Vector3& direction) const {
    auto map = m_Agent->SceneMng->GetMapManager();
    Vector3 position = m_Agent->Position(), farthest = position;
    // A blocked first step does not end the probe. With steps 1 to 3 free and step 4 blocked in
    // another cell, the third point is returned.
    for (int step = 1; step <= std::min(m_iMoveNum, MostProbes); ++step) {
        Vector3 point = position + direction * float(step);
        if (map->IsCanPassCurrentPosition(point))
            farthest = point;
        else if (step > 1 && CellOf(point) != CellOf(farthest))
            return farthest;
    }
    // With just the last step left, the servers get the whole way.
    return m_iMoveNum == MostProbes + 1 ? position + direction * float(m_iMoveNum) : farthest;
}
