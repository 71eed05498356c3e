#pragma once

#include <atomic>
#include <memory>
#include <string>

#include "engine/base/callback.h"
#include "engine/objects/scene_object.h"

// A step of the update that a thread of its own carries out. The component, on an object of its own, tells of its end
// and then deletes what the step has used up; the thread may outlive it. The error of a step that fails goes over the
// event bus.
class AsyncStep : public engine::Component {
 public:
    void Awake() override { Host().Survive(); }
    void Start() override { StartRoutine(Report()); }
    // Interrupts the step. Its input stays for the next try.
    void OnPause(bool paused) override;
    void OnDestroy() override;

    // Leaves the folder of the downloads empty.
    static void ClearDownAssets(const std::string& folder);

 protected:
    // All that thread and component share.
    struct Flags {
        std::atomic<bool> IsDone = false, IsStop = false;
    };

    explicit AsyncStep(const char* pauseText) : m_PauseText(pauseText) {}
    virtual void DeleteInput() = 0;

    // The thread's way to say that the update can't go on.
    static void Fail(const std::string& folder);

    std::shared_ptr<Flags> m_Flags = std::make_shared<Flags>();
    engine::Callback<bool> m_Callback;

 private:
    engine::Routine Report();

    const char* m_PauseText;
    bool m_IsEnd = false;
};
