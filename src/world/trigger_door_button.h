#pragma once

#include "engine/objects/component.h"

class AgentMonster;

// The volume around a door's handle or a collection point. While the main player stands in it, the main screen has a
// button to gather.
class CTriggerDoorButton final : public engine::Component {
 public:
    void Awake() override;
    void OnDisable() override;
    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerStay(engine::Collider& other) override;
    void OnTriggerExit(engine::Collider& other) override;

    void OnSetTriggerState(bool mState, bool mType);

 private:
    engine::Ref<AgentMonster> FindMonster();
    void TakeButtonAway();
    // Null hides the button.
    static void ShowButton(const engine::Ref<AgentMonster>& toGather);

    engine::Ref<AgentMonster> m_selfMonset;
    // The main screen shows the button for this place.
    bool m_HasShownButton = false;
};
