#pragma once

#include <functional>
#include <future>
#include <map>
#include <string>

// The threads that download, merge and unpack. A thread may outlive the component that started it, but not the run,
// whose end waits for all threads: a component that goes tells its thread to stop.
class WorkerThreads {
 public:
    // Work on one file is done one after the other, so that a thread that was stopped never spoils what the next one
    // writes. Main thread only.
    static void Start(const std::string& file, std::function<void()> work);

 private:
    // The latest work on each file. The last reference to it waits for its end.
    std::map<std::string, std::shared_future<void>> m_Running;
};
