// What the user does to the window.
#pragma once

#include <cstdint>
#include <tuple>
#include <vector>

#include "engine/window/stick_finger.h"

struct SDL_Window;
union SDL_Event;
struct SDL_KeyboardEvent;
struct SDL_TouchFingerEvent;

namespace engine {

// Turns the events of SDL into the engine's input.
class WindowEvents {
 public:
    // Takes all events that wait. True when the window is out of sight after them.
    bool Take(SDL_Window& window);
    // Once before each frame.
    void MoveStickFinger(const StickFinger::Place& stick) { m_Stick.Report(stick); }

 private:
    void FollowSize(SDL_Window& window);
    void Take(const SDL_Event& event, SDL_Window& window);
    void TakeKey(const SDL_KeyboardEvent& event);
    void TakeFinger(const SDL_TouchFingerEvent& event);
    // A number for each finger that is down, the lowest free one.
    int FingerNumber(int64_t finger);

    std::vector<int64_t> m_Fingers;  // by number, None where it is free
    StickFinger m_Stick;
    std::tuple<int, int, bool> m_Size;  // of the window, and whether it is full screen
    bool m_Writes = true;               // whether the key that was pressed last is part of a text
    bool m_Hidden = false;
};

}  // namespace engine
