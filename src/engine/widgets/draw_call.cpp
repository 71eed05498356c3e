/*
 * Makes the filled lists the drawn mesh by a swap and empties the old ones for the next fill.
 */
#include "engine/widgets/draw_call.h"

#include <utility>

namespace engine {

void DrawCall::Upload() {
    std::swap(m_Mesh, Lists);
    Lists.Clear();
    ++m_Version;
    // Counted after the swap, as Lists is empty by now.
    size_t count = m_Mesh.Vertices.size();
    auto leaveOutMisfit = [&](auto& channel) {
        if (channel.size() != count) channel.clear();
    };
    leaveOutMisfit(m_Mesh.SecondCoordinates);
    leaveOutMisfit(m_Mesh.uv3);
    leaveOutMisfit(m_Mesh.Normals);
    leaveOutMisfit(m_Mesh.Tangents);
}

}  // namespace engine
