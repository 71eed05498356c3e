/*
 * Runs registered callbacks from the Executor component, whose Update calls Execute. m_Tasks is
 * the register that Add and Remove search, while m_TaskList holds the order of running. A timed
 * task leaves m_TaskList while its action runs and returns with a new time, unless it has been
 * cancelled.
 */
#include "core/scheduler.h"

#include <algorithm>

#include "core/tools/utility_tools.h"
#include "engine/objects/app.h"

class Scheduler::Executor final : public engine::Component {
 public:
    void Update() override { engine::Single<Scheduler>().Execute(); }
};

Scheduler::Scheduler() {
    UtilityTools::AddComponent<Executor>();
}

int64_t Scheduler::GetTimer(bool ignoreTimeScale) {
    const engine::Clock& clock = engine::App::Get().Clock;
    return ignoreTimeScale ? clock.TickCount() : int64_t(clock.PreciseNow() * 1000);
}

int Scheduler::Add(Action action, int interval, int repeatCount, bool ignoreTimeScale) {
    Scheduler& scheduler = engine::Single<Scheduler>();
    for (const TaskRef& task : scheduler.m_Tasks) {
        if (task->action == action) return task->id;
    }
    auto task = std::make_shared<Task>(Task{++scheduler.m_UniqueId, repeatCount, interval,
                                            GetTimer(ignoreTimeScale) + interval, std::move(action), ignoreTimeScale});
    scheduler.m_Tasks.push_back(task);
    scheduler.Insert(task);
    return task->id;
}

void Scheduler::Insert(const TaskRef& task) {
    auto firstTimed =
        std::ranges::find_if(m_TaskList, [](const TaskRef& other) { return other->repeat != EveryFrame; });
    auto place = firstTimed;
    if (task->repeat != EveryFrame) {
        place = std::upper_bound(firstTimed, m_TaskList.end(), task,
                                 [](const TaskRef& a, const TaskRef& b) { return a->nextExecTime < b->nextExecTime; });
    }
    m_TaskList.insert(place, task);
}

// The flag reaches those that still hold the task, such as the copied list in Execute and a
// running RunTimed.
bool Scheduler::Cancel(const TaskRef& task) {
    task->destroyed = true;
    std::erase(m_TaskList, task);
    return std::erase(m_Tasks, task) > 0;
}

bool Scheduler::Remove(const Action& action) {
    Scheduler& scheduler = engine::Single<Scheduler>();
    auto task = std::ranges::find_if(scheduler.m_Tasks, [&](const TaskRef& other) { return other->action == action; });
    // Cancel gets a copy, because a reference into m_Tasks would change its target while the
    // erasing shifts the elements.
    return task != scheduler.m_Tasks.end() && scheduler.Cancel(TaskRef(*task));
}

bool Scheduler::Remove(int& taskId) {
    Scheduler& scheduler = engine::Single<Scheduler>();
    auto task = std::ranges::find(scheduler.m_Tasks, taskId, &Task::id);
    if (task == scheduler.m_Tasks.end()) return false;
    taskId = 0;
    return scheduler.Cancel(TaskRef(*task));
}

// A task that throws ends the frame's pass; the rest waits for the next frame.
void Scheduler::Execute() {
    const int64_t realNow = GetTimer(true), gameNow = GetTimer(false);
    // The pass walks a copy, since actions may add or remove tasks. It does not stop at the first
    // task that is not due: times of two clocks are sorted together, so a later one may be.
    for (const TaskRef& task : std::vector<TaskRef>(m_TaskList)) {
        // A task whose object is gone ends.
        if (!task->action) Cancel(task);
        if (task->destroyed) continue;
        int64_t now = task->ignoreTimeScale ? realNow : gameNow;
        if (task->repeat == EveryFrame)
            task->action();
        else if (now >= task->nextExecTime)
            RunTimed(task, now);
    }
}

void Scheduler::RunTimed(const TaskRef& task, int64_t now) {
    std::erase(m_TaskList, task);
    // Read before the count falls, because 0 would then mean for ever. The last run is cancelled
    // before its action, so that the action can add the same callback anew.
    bool last = task->repeat == 1;
    if (task->repeat > 0) --task->repeat;
    if (last) Cancel(task);

    auto putBack = [&] {
        if (task->destroyed) return;
        // Counts from this pass and not from the due time: due at 1000 and run at 1030, an
        // interval of 100 gives 1130.
        task->nextExecTime = now + task->interval;
        Insert(task);
    };
    try {
        task->action();
    } catch (...) {
        putBack();
        throw;
    }
    putBack();
}

void Scheduler::Proxy::Destroy() {
    if (!engine::App::Exists() || engine::App::Quitting()) return;
    // Ids count up and are not used again, so those of ended tasks just find nothing.
    for (size_t i = m_TaskIds.size(); i-- > 0;) Scheduler::Remove(m_TaskIds[i]);
    m_TaskIds.clear();
}
