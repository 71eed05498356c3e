// Calls of components' methods after a time, once or again and again.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/callback.h"

namespace engine {

class Component;

class TimedCalls {
 public:
    // A negative period calls once, 0 once per frame.
    void Schedule(const Ref<Component>& host, const std::string& key, Callback<> call, float first, float period,
                  bool realTime);
    void Cancel(const Component& host, const std::string& key);
    void CancelAll(const Component& host);
    bool IsPending(const Component& host, const std::string& key) const;

    // What is scheduled from here on waits for the next frame.
    void BeginPhase();
    void RunDue();

 private:
    struct Entry {
        Ref<Component> Host;
        std::string Key;
        Callback<> Call;
        double Due, Period;
        bool RealTime;
        bool Over;
    };
    void Run(Entry& entry);

    std::vector<std::unique_ptr<Entry>> m_Entries;  // the ended ones leave at the next phase
    size_t m_InPhase = 0;
};

}  // namespace engine
