#include "engine/base/ref.h"

#include <vector>

namespace engine {

// Slots are used again under the next generation; their memory stays for the life of the process, so that a
// reference can always be tested.
uint32_t* Referable::s_Chunks[1 << 14];

namespace {
std::vector<uint32_t>& FreeSlots() {
    static std::vector<uint32_t> slots;
    return slots;
}
// Slot 0 stays unused: in its first generation it would pass for a reference that was never set.
uint32_t s_NextSlot = 1;
}  // namespace

Referable::Referable() {
    std::vector<uint32_t>& free = FreeSlots();
    if (free.empty()) {
        m_Slot = s_NextSlot++;
        uint32_t*& chunk = s_Chunks[m_Slot >> ChunkBits];
        if (!chunk) chunk = new uint32_t[1 << ChunkBits]();
    } else {
        m_Slot = free.back();
        free.pop_back();
    }
    m_Generation = Generation(m_Slot);
}

void Referable::CutReferences() {
    uint32_t& generation = s_Chunks[m_Slot >> ChunkBits][m_Slot & ((1 << ChunkBits) - 1)];
    if (generation != m_Generation) return;
    ++generation;
    FreeSlots().push_back(m_Slot);
}

}  // namespace engine
