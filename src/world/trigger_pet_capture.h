#pragma once

#include "engine/objects/component.h"

class AgentMonster;
class AgentPlayer;

// Around a monster that can be caught as a pet: the main player in it can catch the monster.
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

    // The body with which the main player is in it.
    engine::Ref<AgentPlayer> m_Visitor;
    // The monster is in the main player's list because of this.
    bool m_isTriggering = false;
};
