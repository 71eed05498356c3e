// A finger for those who have a keyboard. The game sees only touches.
#pragma once

#include <functional>
#include <optional>

#include "engine/maths/vectors.h"

namespace engine {

// W, A, S and D are one finger that goes down on the stick and is dragged their way.
class StickFinger {
 public:
    enum class Way { Up, Left, Down, Right };
    using Place = std::function<std::optional<Vector2>()>;

    void Hold(Way way, bool held) { m_Held[size_t(way)] = held; }
    // Before each frame. The finger follows a stick that moves.
    void Report(const Place& stick);

 private:
    bool m_Held[4] = {};
    bool m_Down = false;
};

}  // namespace engine
