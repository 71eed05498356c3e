#include "engine/routines/routines.h"

#include "engine/log/log.h"
#include "engine/objects/app.h"

namespace engine {

RoutineState::~RoutineState() {
    if (Frame) Frame.destroy();
}

Routine Routine::promise_type::get_return_object() {
    auto state = std::make_shared<RoutineState>();
    state->Frame = std::coroutine_handle<promise_type>::from_promise(*this);
    m_State = state.get();
    return Routine(std::move(state));
}

bool Routine::Running() const {
    return m_State && m_State->Started && !m_State->Ended;
}

bool detail::Awaiter::await_ready() const noexcept {
    if (m_Wait == Wait::Operation) return !m_Operation || m_Operation->Done();
    if (m_Wait == Wait::Routine) return !m_Child.m_State || m_Child.m_State->Ended;
    return false;
}

bool detail::Awaiter::await_suspend(std::coroutine_handle<Routine::promise_type> handle) {
    RoutineState& state = *handle.promise().m_State;
    auto& routines = Single<Routines>();
    if (m_Wait == Wait::Routine) {
        std::shared_ptr<RoutineState> child = m_Child.m_State;
        if (!child->Started) {
            // A stopped slice ends at this wait, whatever it waits for; also when the child has stopped the slice.
            if (!state.Ended) routines.Start(state.Host, m_Child);
            if (state.Ended) return true;
            if (!child->Started || child->Ended) return false;
            state.Child = child;
        }
        child->Parents.push_back(state.shared_from_this());
    }
    const engine::Clock& clock = App::Get().Clock;
    state.Wait = m_Wait;
    state.Operation = m_Operation;
    state.DueTime = clock.PreciseNow() + double(m_Seconds) - Clock::Tolerance;
    state.WaitingSinceFrame = clock.FrameCount();
    state.WaitingSincePass = routines.m_Pass;
    return true;
}

Routine Routines::Start(const Ref<Component>& host, const Routine& routine) {
    if (!routine.m_State || routine.m_State->Started) return routine;
    if (!host || !host->Host().ActiveInTree()) {
        LogWarning("A routine cannot start on " + (host ? host->Describe() : "null") + ": its object is not active",
                   host);
        return nullptr;
    }
    State state = routine.m_State;
    state->Host = host;
    state->Started = true;
    m_Live.push_back(state);
    Resume(state);
    return routine;
}

void Routines::Resume(const State& state) {
    if (state->Ended) return;
    state->Wait = detail::Wait::None;
    state->Operation = nullptr;
    state->Child = nullptr;
    state->InSlice = true;
    state->Frame.resume();
    state->InSlice = false;
    if (std::exception_ptr exception = std::exchange(state->Frame.promise().m_Exception, nullptr)) {
        Guarded([&] { std::rethrow_exception(exception); });
    }
    if (!state->Ended && !state->Frame.done()) return;
    state->Ended = true;
    std::exchange(state->Frame, nullptr).destroy();
    for (const State& parent : std::exchange(state->Parents, {})) Resume(parent);
}

void Routines::Stop(const Routine& routine) {
    if (routine.m_State) Stop(routine.m_State);
}

void Routines::Stop(const State& state) {
    if (state->Ended) return;
    state->Ended = true;
    if (State child = std::exchange(state->Child, nullptr)) {
        std::erase(child->Parents, state);
        Stop(child);
    }
    // A running slice keeps its coroutine, and the coroutine's parents, until it has come to its next wait.
    if (state->InSlice) return;
    if (state->Frame) std::exchange(state->Frame, nullptr).destroy();
    for (const State& parent : std::exchange(state->Parents, {})) {
        parent->Wait = detail::Wait::NextFrame;
        parent->WaitingSinceFrame = -1;
    }
}

void Routines::StopAll(const Component& host) {
    for (const State& state : std::vector<State>(m_Live)) {
        if (state->Host.Identity() == Ref<const Component>(&host).Identity()) Stop(state);
    }
}

template <class Due>
void Routines::ResumeAll(const Due& due) {
    std::erase_if(m_Live, [](const State& state) { return state->Ended; });
    int pass = ++m_Pass;
    // New routines join at the end, and wait for the next pass.
    for (size_t i = 0, count = m_Live.size(); i < count; ++i) {
        const RoutineState& state = *m_Live[i];
        if (!state.Ended && !state.InSlice && state.WaitingSincePass < pass && due(state)) Resume(State(m_Live[i]));
    }
}

void Routines::RunDue() {
    const Clock& clock = App::Get().Clock;
    ResumeAll([&](const RoutineState& state) {
        switch (state.Wait) {
            case detail::Wait::NextFrame:
                return state.WaitingSinceFrame < clock.FrameCount();
            case detail::Wait::Seconds:
                return state.WaitingSinceFrame < clock.FrameCount() && state.DueTime <= clock.PreciseNow();
            case detail::Wait::Operation:
                return state.Operation->Done();
            default:
                return false;
        }
    });
}

void Routines::RunFrameEnd() {
    ResumeAll([](const RoutineState& state) { return state.Wait == detail::Wait::EndOfFrame; });
}

void Routines::RunFixedStep() {
    ResumeAll([](const RoutineState& state) { return state.Wait == detail::Wait::FixedStep; });
}

}  // namespace engine
