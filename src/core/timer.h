#pragma once

#include <memory>
#include <vector>

#include "engine/objects/scene_object.h"

// Calls back after a time, once or again and again, after some frames, or at the end of this one.
class Timer final : public engine::Component {
 public:
    // One timer. What AddTimer returns is its handle.
    struct TimerProc {
        // Seconds between two calls.
        float duration = 0;
        // Seconds until the next one.
        float time = 0;
        // How many calls are left; 0 stands for one too, less for any number.
        int loop = -1;
        // Whether it counts game time; else real time.
        bool beScale = true;
        engine::Callback<> Call = [] {};

        void SubTime(float deltaTime, float noScaleTime) { time -= beScale ? deltaTime : noScaleTime; }
    };
    using Handle = std::shared_ptr<TimerProc>;

    // The run's, on an object of its own.
    static engine::Ref<Timer> Instance();

    // Begins to count with the next update.
    Handle AddTimer(float duration, int loop, engine::Callback<> call, bool beScale = false);
    // Starts over with new values, also from its own call. Brings back a timer that has ended, but not one whose
    // removal is still to come.
    void ResetTimer(const Handle& timer, float duration, int loop, engine::Callback<> call, bool beScale);
    void StopTimer(const Handle& proc);
    // Timers that were added since the last update go on.
    void StopAllTimer();

    // Calls the action after so many frames; with none to wait for, at once.
    void Yield(int frame, engine::Callback<> action);
    void WaitEndOfFrame(engine::Callback<> action);

    void OnUpdate(float deltaTime);
    void Update() override;
    void OnDestroy() override;

 private:
    void Advance(const Handle& timer, float deltaTime, float realDelta);
    engine::Routine CountFrames(int frame, engine::Callback<> action);
    engine::Routine CallAtFrameEnd(engine::Callback<> action);

    std::vector<Handle> list;
    // These two take effect when the next update begins.
    std::vector<Handle> addList, delList;
    // The timer whose call is running, until it is reset.
    Handle m_Calling;
};
