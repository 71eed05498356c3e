/*
 * Passes an action from Load through a waiting worker thread into a queue, from which Update runs
 * one per frame. Close wakes the thread to end it and lets Finish remove the object and run the
 * final action.
 */
#include "update/async_load.h"

#include "engine/objects/scene_object.h"
#include "update/worker_threads.h"

void CAsyncLoad::Awake() {
    Host().Survive();
    WorkerThreads::Start(fmt::format("AsyncLoad {}", InstanceId()), [shared = m_Shared] { RunLoads(*shared); });
}

void CAsyncLoad::RunLoads(Shared& shared) {
    std::unique_lock lock(shared.Lock);
    while (true) {
        // The condition is tested under the lock, so a Load made before the thread waits is not
        // missed. Close wins over a load that is still pending.
        shared.Changed.wait(lock, [&] { return shared.IsLoad || !shared.IsRunLoad; });
        if (!shared.IsRunLoad) return;
        shared.ActionQueue.Enqueue(shared.LoadAction);
        shared.IsLoad = false;
    }
}

void CAsyncLoad::Load(const Action& asyncLoad, const Action& finishLoad) {
    m_FinishLoadAction = finishLoad;
    std::lock_guard lock(m_Shared->Lock);
    m_Shared->LoadAction = asyncLoad;
    m_Shared->IsLoad = true;
    m_Shared->Changed.notify_one();
}

void CAsyncLoad::Close() {
    m_IsFinish = true;
    std::lock_guard lock(m_Shared->Lock);
    m_Shared->IsRunLoad = false;
    m_Shared->Changed.notify_one();
}

void CAsyncLoad::Update() {
    Action action;
    if (m_Shared->ActionQueue.TryDequeue(action)) action();
}

engine::Routine CAsyncLoad::Finish() {
    while (!m_IsFinish) co_await engine::NextFrame();
    engine::Destroy(&Host());
    m_FinishLoadAction();
}
