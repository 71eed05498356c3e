// Fingers for those who have a mouse and a keyboard. The game sees only touches.
#pragma once

#include <functional>
#include <optional>

#include "engine/maths/vectors.h"

namespace engine {

// The wheel, where no widget takes it, is two fingers that spread or close around the pointer for a few frames.
class WheelFingers {
 public:
    // Turns away from the player are above 0, and spread the fingers.
    void Turn(float turns);
    // Before each frame.
    void Report();

 private:
    void Place(bool beginning) const;

    float m_Frames = 0;  // that the fingers have still to move; below 0 they close
    bool m_Down = false;
    Vector2 m_Middle;
    float m_Reach = 0;  // of each from the middle
};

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
