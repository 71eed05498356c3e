#pragma once

#include "engine/objects/component.h"

class AgentMonster;
class AgentPlayer;

// The volume around a monster that can be caught as a pet, by the main player who stands in it.
class CTriggerPetCapture final : public engine::Component {
 public:
    void Update() override;
    void OnDisable() override;
    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerExit(engine::Collider& other) override;
    // The monster may have got or lost an owner.
    void OnTriggerRefresh();

    engine::Ref<::AgentMonster> AgentMonster;

 private:
    void Enter(AgentPlayer& player);
    void Leave();
    void LeaveList();

    // The main player's body in the volume.
    engine::Ref<AgentPlayer> m_Visitor;
    // This trigger has put the monster into the main player's list.
    bool m_isTriggering = false;
};
