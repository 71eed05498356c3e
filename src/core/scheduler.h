#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/callback.h"

// Calls back in every frame, or after some milliseconds, once or again and again. A task is known by its id and by its
// callback; no callback has two.
class Scheduler {
 public:
    using Action = engine::Callback<>;

    // Runs the action in every frame.
    static int Update(Action action) { return Add(std::move(action), 0, EveryFrame); }
    static int Timeout(Action action, int interval = 0, bool ignoreTimeScale = true) {
        return Add(std::move(action), interval, 1, ignoreTimeScale);
    }
    // Runs the action for ever, unless a number of runs is given.
    static int Interval(Action action, int interval, int repeatCount = 0) {
        return Add(std::move(action), interval, repeatCount);
    }
    static int Interval(Action action, int interval, bool ignoreTimeScale) {
        return Add(std::move(action), interval, 0, ignoreTimeScale);
    }
    static int Interval(Action action, int interval, int repeatCount, bool ignoreTimeScale) {
        return Add(std::move(action), interval, repeatCount, ignoreTimeScale);
    }
    // The new task's id. A callback that has a task already keeps it as it is.
    static int Add(Action action, int interval, int repeatCount, bool ignoreTimeScale = true);

    // False when there is no such task.
    static bool Remove(const Action& action);
    // Sets the id to 0.
    static bool Remove(int& taskId);

    // Milliseconds of real time, or of game time.
    static int64_t GetTimer(bool ignoreTimeScale = true);

    // Cancels all tasks that were made through it when its own life ends.
    class Proxy {
     public:
        Proxy() = default;
        Proxy(const Proxy&) = delete;
        ~Proxy() { Destroy(); }

        int EnterFrame(Action action) { return Update(std::move(action)); }
        int Update(Action action) { return Keep(Scheduler::Update(std::move(action))); }
        template <class... A>
        int Timeout(Action action, A... options) {
            return Keep(Scheduler::Timeout(std::move(action), options...));
        }
        template <class... A>
        int Interval(Action action, int interval, A... options) {
            return Keep(Scheduler::Interval(std::move(action), interval, options...));
        }
        bool Remove(const Action& action) { return Scheduler::Remove(action); }
        bool Remove(int& taskId) { return Scheduler::Remove(taskId); }
        void Destroy();

     private:
        int Keep(int taskId) { return m_TaskIds.push_back(taskId), taskId; }

        std::vector<int> m_TaskIds;
    };

    Scheduler();

 private:
    class Executor;
    static constexpr int EveryFrame = -1;

    struct Task {
        int id;
        int repeat;  // EveryFrame, 0 for ever, else the number of runs that are left
        int interval;
        int64_t nextExecTime;
        Action action;
        bool ignoreTimeScale;
        bool destroyed = false;
    };
    using TaskRef = std::shared_ptr<Task>;

    void Insert(const TaskRef& task);
    bool Cancel(const TaskRef& task);
    void Execute();
    void RunTimed(const TaskRef& task, int64_t now);

    int m_UniqueId = 0;
    // The tasks of every frame first, then the others by time.
    std::vector<TaskRef> m_TaskList;
    // All tasks that have not ended, also while they run.
    std::vector<TaskRef> m_Tasks;
};
