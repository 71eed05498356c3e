/*
 * Builds the states once, on the first question, and finds them by the hash of their name.
 */
#include "engine/animation/state_machine_asset.h"

#include <zlib.h>

namespace engine {

int StateHash(std::string_view name) {
    return int(crc32(0, reinterpret_cast<const Bytef*>(name.data()), uInt(name.size())));
}

const std::vector<StateMachineAsset::State>& StateMachineAsset::AllStates() {
    if (!m_All.empty()) return m_All;
    for (const MachineState& state : States) Enter(state);
    for (const Ref<Clip>& clip : Clips) {
        if (!clip) continue;
        for (const char* suffix : {"", "_mirror"}) Enter({.Name = clip->Name + suffix, .Clip = clip});
    }
    return m_All;
}

void StateMachineAsset::Enter(const MachineState& state) {
    auto entry = std::make_shared<const MachineState>(state);
    // The first state of a name wins. Listed states are entered before clips, so they take
    // precedence over those that clips would make. The group is not part of the key: two states
    // with one name in different groups collide, and the second is dropped.
    if (m_ByHash.emplace(StateHash(state.Name), entry).second) m_All.push_back(entry);
}

StateMachineAsset::State StateMachineAsset::Find(int hash) {
    AllStates();
    auto found = m_ByHash.find(hash);
    return found == m_ByHash.end() ? nullptr : found->second;
}

StateMachineAsset::State StateMachineAsset::Default() {
    if (State named = Find(StateHash(DefaultState))) return named;
    return AllStates().empty() ? nullptr : AllStates().front();
}

}  // namespace engine
