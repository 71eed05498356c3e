// Which states a model can be in.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/animation/clip.h"

namespace engine {

// The CRC-32 of a name, by which states, their paths and their tags are known.
int StateHash(std::string_view name);

struct MachineState {
    std::string Name;
    // States of one group are entered and left together.
    std::string Group = {};
    Ref<engine::Clip> Clip = {};
    float Speed = 1;
    // Counts where the clip has the default WrapMode.
    bool Loops = false;
    std::string Tag = {};
    // The names of classes derived from StateBehaviour. Every machine gets its own ones.
    std::vector<std::string> Behaviours = {};

    // "Group.Name"
    std::string Path() const { return Group.empty() ? Name : Group + "." + Name; }
};

// Shared by all machines that have these states.
class StateMachineAsset final : public Asset {
 public:
    StateMachineAsset() = default;
    explicit StateMachineAsset(std::vector<Ref<Clip>> clips) : Clips(std::move(clips)) {}

    // The lists are read when the first machine asks for a state. Each clip makes two states, unless they are listed
    // below: one of its name, and one with "_mirror" appended.
    std::vector<Ref<Clip>> Clips;
    std::vector<MachineState> States;
    // The state in which machines begin; the first one when there is none of this name.
    std::string DefaultState;

    using State = std::shared_ptr<const MachineState>;
    const std::vector<State>& AllStates();
    // Null when there is none.
    State Find(int hash);
    State Default();

 private:
    void Enter(const MachineState& state);

    std::vector<State> m_All;
    std::unordered_map<int, State> m_ByHash;
};

}  // namespace engine
