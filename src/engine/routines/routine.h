// Work that spreads over frames, written as a C++20 coroutine.
#pragma once

#include <coroutine>
#include <exception>
#include <memory>

#include "engine/base/ref.h"

namespace engine {

class Component;
class Routines;
struct RoutineState;

// Something that finishes in a later frame: a load, a request. Awaited in a routine, or asked.
class Operation {
 public:
    virtual ~Operation() = default;
    virtual bool Done() const = 0;
    virtual float Progress() const { return Done() ? 1.0f : 0.0f; }
};

// The kind of moment at which a routine goes on. Exactly one constructor each, so that none is made by braces.
struct NextFrame {
    NextFrame() {}
};
struct EndOfFrame {
    EndOfFrame() {}
};
struct FixedStep {
    FixedStep() {}
};
struct Seconds {
    explicit Seconds(float seconds) : Length(seconds) {}
    float Length;
};

namespace detail {
class Awaiter;
}

// A coroutine that `Component::StartRoutine` runs at once up to its first co_await. Write it as a member function
// that takes its data by value; never as a capturing lambda. It may await NextFrame(), EndOfFrame(), Seconds(0.1f),
// FixedStep(), another routine, or an operation. As a value it is a handle: copies lead to the same routine.
class Routine {
 public:
    class promise_type;

    Routine() = default;
    Routine(std::nullptr_t) {}
    explicit Routine(std::shared_ptr<RoutineState> state) : m_State(std::move(state)) {}

    // Started, and neither ended nor stopped.
    bool Running() const;
    explicit operator bool() const { return m_State != nullptr; }
    friend bool operator==(const Routine& a, const Routine& b) { return a.m_State == b.m_State; }

 private:
    friend class Routines;
    friend class detail::Awaiter;
    std::shared_ptr<RoutineState> m_State;
};

namespace detail {

enum class Wait { None, NextFrame, EndOfFrame, FixedStep, Seconds, Routine, Operation };

// Suspends the routine until the scheduler finds its moment come.
class Awaiter {
 public:
    Awaiter(Wait wait, float seconds = 0) : m_Wait(wait), m_Seconds(seconds) {}
    explicit Awaiter(std::shared_ptr<Operation> operation)
        : m_Wait(Wait::Operation), m_Operation(std::move(operation)) {}
    explicit Awaiter(Routine routine) : m_Wait(Wait::Routine), m_Child(std::move(routine)) {}

    bool await_ready() const noexcept;
    // False goes on at once: a child that ends in its first slice does not suspend its parent.
    bool await_suspend(std::coroutine_handle<Routine::promise_type> handle);
    void await_resume() const noexcept {}

 private:
    Wait m_Wait;
    float m_Seconds = 0;
    std::shared_ptr<Operation> m_Operation;
    Routine m_Child;
};

}  // namespace detail

class Routine::promise_type {
 public:
    Routine get_return_object();
    std::suspend_always initial_suspend() const noexcept { return {}; }
    std::suspend_always final_suspend() const noexcept { return {}; }
    void return_void() const {}
    void unhandled_exception() { m_Exception = std::current_exception(); }

    detail::Awaiter await_transform(NextFrame) { return {detail::Wait::NextFrame}; }
    detail::Awaiter await_transform(EndOfFrame) { return {detail::Wait::EndOfFrame}; }
    detail::Awaiter await_transform(FixedStep) { return {detail::Wait::FixedStep}; }
    detail::Awaiter await_transform(const Seconds& wait) { return {detail::Wait::Seconds, wait.Length}; }
    detail::Awaiter await_transform(const Routine& routine) { return detail::Awaiter(routine); }
    template <class T>
    requires std::is_convertible_v<T*, Operation*> detail::Awaiter await_transform(
        const std::shared_ptr<T>& operation) {
        return detail::Awaiter(std::shared_ptr<Operation>(operation));
    }

 private:
    friend class detail::Awaiter;
    friend class engine::Routines;
    RoutineState* m_State = nullptr;  // owns the coroutine's frame, and so this
    std::exception_ptr m_Exception;
};

}  // namespace engine
