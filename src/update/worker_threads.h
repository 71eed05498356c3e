#pragma once

#include <functional>
#include <future>
#include <map>
#include <string>

// The threads that download, merge and unpack. They may outlive the component that started them, but not the run, whose
// end waits for them: a component that goes tells its thread to stop.
class WorkerThreads {
 public:
    // Work on one file is done one after the other, so that a thread that was stopped never spoils what the next one
    // writes. Main thread only.
    static void Start(const std::string& file, std::function<void()> work);

 private:
    // The latest work on each file. The last reference to it waits for its end.
    std::map<std::string, std::shared_future<void>> m_Running;
};
