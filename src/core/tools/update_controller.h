#pragma once

// Limits an action that is asked for in every frame to so many times per second of game time.
class UpdateController {
 public:
    explicit UpdateController(float fps);

    // Whether it is time again.
    bool Update();
    // The next Update answers true.
    void Reset();

 private:
    float m_NextTime = 0;
    float m_WaitTime;
};
