#pragma once

#include <condition_variable>
#include <memory>
#include <mutex>

#include "core/concurrent_queue.h"
#include "engine/objects/component.h"

// Hands loads from a thread of its own back to the main thread, which runs one in each frame.
class CAsyncLoad final : public engine::Component {
 public:
    using Action = engine::Callback<>;

    // The second action runs once, after Close.
    void Load(const Action& asyncLoad, const Action& finishLoad);
    // The component's object goes with it.
    void Close();

    void Awake() override;
    void Start() override { StartRoutine(Finish()); }
    void Update() override;
    void OnDestroy() override { Close(); }

 private:
    // The data that both threads use; the flags and the action under the lock.
    struct Shared {
        std::mutex Lock;
        std::condition_variable Changed;
        bool IsRunLoad = true, IsLoad = false;
        Action LoadAction;
        ConcurrentQueue<Action> ActionQueue;
    };
    static void RunLoads(Shared& shared);
    engine::Routine Finish();

    std::shared_ptr<Shared> m_Shared = std::make_shared<Shared>();
    bool m_IsFinish = false;
    Action m_FinishLoadAction;
};
