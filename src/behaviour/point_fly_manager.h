#pragma once

#include <memory>
#include <unordered_map>

#include "engine/base/ref.h"
#include "scene/flights/flight_settings.h"

class Agent;

// Knows the flight lines that the scene's doors have announced, and puts players on them.
class CPointFlyManager : public engine::Referable {
 public:
    CPointFlyManager();

    // The first line of a number stays.
    void OnSaveSpline(FlyLineIndex index, std::shared_ptr<FlightSettings> line);
    // The flight begins so many seconds into the line.
    void SetSplineRoot(const engine::Ref<Agent>& agentPlayer, int index, float time);
    void Clear() { m_DicSplineControllers.clear(); }

 private:
    std::unordered_map<int, std::shared_ptr<FlightSettings>> m_DicSplineControllers;
};
