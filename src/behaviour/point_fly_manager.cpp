#include "behaviour/point_fly_manager.h"

#include "actors/agent.h"
#include "behaviour/planner/world_state.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "scene/flights/spline_controller.h"
#include "world/base_attribute.h"

CPointFlyManager::CPointFlyManager() {
    EventDispatcher::AddEventListener<FlyLineIndex, std::shared_ptr<FlightSettings>>(
        Events::FlyEvent::SaveSpline, {this, &CPointFlyManager::OnSaveSpline});
}

void CPointFlyManager::OnSaveSpline(FlyLineIndex index, std::shared_ptr<FlightSettings> line) {
    if (line) m_DicSplineControllers.try_emplace(index, std::move(line));
}

void CPointFlyManager::SetSplineRoot(const engine::Ref<Agent>& agentPlayer, int index, float time) {
    auto known = m_DicSplineControllers.find(index);
    if (known == m_DicSplineControllers.end())
        return Logger::Log(engine::Format("m_SplineControllers:{0} is null!!!", FlyLineIndex(index)));
    if (!agentPlayer) return;
    auto line = known->second;
    auto controller = agentPlayer->Host().GetOrAdd<SplineController>();
    controller->TakeLine(*line, agentPlayer);
    controller->SetSplineInterp(time);
    if (agentPlayer->BaseAttribute()->IsChangeModelState()) return;
    agentPlayer->WorldState->SetWsProperty(PropKey::Fly, true);
    // What the player has done since he landed may follow at once.
    if (controller->SecondsLeft() <= 0) controller->Land();
}
