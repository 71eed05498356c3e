/*
 * Runs each piece of work on its own thread, which first waits for the earlier work on the same
 * file.
 */
#include "update/worker_threads.h"

#include "engine/base/guard.h"
#include "engine/objects/app.h"

void WorkerThreads::Start(const std::string& file, std::function<void()> work) {
    auto& running = engine::Single<WorkerThreads>().m_Running;
    std::erase_if(running, [](const auto& entry) {
        return entry.second.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    });
    std::shared_future<void>& latest = running[file];
    // The new thread holds the earlier future, so that replacing it here does not block.
    latest = std::async(std::launch::async, [earlier = latest, work = std::move(work)] {
        if (earlier.valid()) earlier.wait();
        engine::Guarded(work);
    });
}
