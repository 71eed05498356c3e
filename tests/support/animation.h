// Animated objects in one line.
#pragma once

#include "engine/animation/state_machine.h"

// The machine has a state for each clip, and one with "_mirror" after its name.
inline engine::Ref<engine::StateMachine> AddMachine(const engine::Ref<engine::SceneObject>& object,
                                                    std::vector<engine::Ref<engine::Clip>> clips) {
    engine::Ref<engine::StateMachine> machine = object->Add<engine::StateMachine>();
    machine->SetAsset(new engine::StateMachineAsset(std::move(clips)));
    return machine;
}
