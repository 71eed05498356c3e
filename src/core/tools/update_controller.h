#pragma once

// Lets who asks in every frame act no more than so many times per second of game time.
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
