#pragma once

#include "scene/flights/flight_settings.h"

class AgentPlayer;

// A trigger volume that owns a flight line. The door makes the line known for everybody's flights, and asks the server
// for a flight when the main player walks in.
class CTransferDoor final : public engine::Component {
 public:
    void Awake() override;
    void Start() override;
    void OnTriggerEnter(engine::Collider& other) override;
    void OnDestroy() override;

    // The line as everybody flies it; null without a root.
    std::shared_ptr<FlightSettings> GetSplineController();
    void OnFlyStart(FlyLineIndex flyLineIndex) { ShowBasket(flyLineIndex, true); }
    void OnFlyEnd(FlyLineIndex flyLineIndex) { ShowBasket(flyLineIndex, false); }

    // The parent of the markers.
    engine::Ref<engine::SceneObject> m_FlyRoot;
    FlyType m_FlyType = FlyType::FT_Wing;
    // Shown while a basket is on its way.
    engine::Ref<engine::SceneObject> m_FlyEffect;
    FlyLineIndex m_FlyLineIndex = FlyLineIndex::FLI_1;
    bool m_AutoClose = false;
    // Walking in asks for the flight.
    bool m_bAutoFly = false;
    std::vector<FlightPoint> m_ListMovePathPoint;
    // These settings are for the main player's flights alone.
    bool CameraAutoPlayerMove = false;
    bool m_IsUseFog = false;
    float m_fogStartDistance = 15, m_fogEndDistance = 55;

 private:
    // Null without a root.
    std::shared_ptr<FlightSettings> RegisterLine();
    void OfferFlight(const engine::Ref<AgentPlayer>& player, FlightSettings line) const;
    void EndWalkIntoDoor(AgentPlayer& player) const;
    void ShowBasket(FlyLineIndex line, bool show) const;

    // The authored points, as the one list that all flights on the line share.
    std::shared_ptr<std::vector<FlightPoint>> m_SharedPath;
    bool m_Listening = false;
};
