#pragma once

#include "engine/objects/component.h"

class AgentMonster;
class AgentPlayer;

// Around a door's handle or a collection point: while the main player stands in it, the main screen has a button to
// gather.
class CTriggerDoorButton final : public engine::Component {
 public:
    void Awake() override;
    void OnDisable() override;
    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerExit(engine::Collider& other) override;

    void OnSetTriggerState(bool mState, bool mType);
    // True takes the button away.
    void OnChangeAttackButtonState(bool state);

 private:
    engine::Ref<AgentMonster> FindMonster();
    void Leave(AgentPlayer& player);

    engine::Ref<AgentMonster> m_selfMonset;
    bool m_isTriggering = false;
};
