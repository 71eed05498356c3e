// Runs the routines of all components.
#pragma once

#include <memory>
#include <vector>

#include "engine/objects/component.h"
#include "engine/routines/routine.h"

namespace engine {

// One routine: its coroutine, its host, and what it waits for.
struct RoutineState : std::enable_shared_from_this<RoutineState> {
    ~RoutineState();

    std::coroutine_handle<Routine::promise_type> Frame;
    Ref<Component> Host;
    detail::Wait Wait = detail::Wait::None;
    double DueTime = 0;
    int WaitingSinceFrame = 0, WaitingSincePass = 0;
    std::shared_ptr<engine::Operation> Operation;
    std::vector<std::shared_ptr<RoutineState>> Parents;  // wait for this one
    std::shared_ptr<RoutineState> Child;                 // started by being awaited: stops with this one
    bool Started = false;
    bool InSlice = false;
    bool Ended = false;
};

class Routines {
 public:
    // Null when the host's object is not active.
    Routine Start(const Ref<Component>& host, const Routine& routine);
    // The slice that runs goes on to its next wait. A parent that waits for the routine goes on when calls are due.
    void Stop(const Routine& routine);
    void StopAll(const Component& host);

    void RunDue();
    void RunFrameEnd();
    void RunFixedStep();

 private:
    friend class detail::Awaiter;
    using State = std::shared_ptr<RoutineState>;

    void Resume(const State& state);
    void Stop(const State& state);
    template <class Due>
    void ResumeAll(const Due& due);

    std::vector<State> m_Live;  // in order of start; ended ones leave at the next pass
    int m_Pass = 0;             // counts the moments at which routines go on
};

}  // namespace engine
