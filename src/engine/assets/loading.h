// Loads that answer later.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/callback.h"
#include "engine/objects/app.h"
#include "engine/routines/routine.h"

namespace engine {

// One load that is under way. Routines await it.
class PendingLoad : public Operation, public std::enable_shared_from_this<PendingLoad> {
 public:
    explicit PendingLoad(std::string name) : Name(std::move(name)) {}

    const std::string Name;

 protected:
    // False while there is more to do. A large load goes on only as long as the queue says that it may.
    virtual bool GoOn() = 0;

 private:
    friend class LoadQueue;
    int m_FramesLeft = 1;
};

// The load of one object. Its result is null when there is no such thing, or when it is of another class.
template <class T>
class Loading final : public PendingLoad {
 public:
    using Answer = Callback<const Ref<T>&>;

    Loading(std::string name, std::function<Ref<T>()> load, Answer answer)
        : PendingLoad(std::move(name)), m_Load(std::move(load)), m_Answer(std::move(answer)) {}

    bool Done() const override { return m_Done; }
    const Ref<T>& Result() const { return m_Result; }

 private:
    bool GoOn() override {
        m_Done = true;
        // A load that fails answers null.
        Guarded([this] { m_Result = m_Load(); });
        m_Answer(m_Result);
        return true;
    }

    std::function<Ref<T>()> m_Load;
    Answer m_Answer;
    Ref<T> m_Result;
    bool m_Done = false;
};

// Does the loads on the main thread, in the order of their requests, when calls are due. One that takes several frames
// lets the others go first.
class LoadQueue final : public FrameService {
 public:
    void Enter(const std::shared_ptr<PendingLoad>& load);
    // For a load that answers inside the request.
    void Finish(PendingLoad& load);
    void OnCalls() override;

    bool IsEmpty() const { return m_Pending.empty(); }

    // A frame stops loading once it has read so many bytes. The limit is no time, so that runs repeat exactly.
    size_t BytesPerFrame = 1 << 20;
    void CountBytes(size_t bytes) { m_BytesRead += bytes; }
    bool MayGoOn() const { return m_BytesRead < BytesPerFrame; }

    // Whether a load must wait for what it has given to other threads, and not come back in a later frame.
    bool IsAwaited() const { return m_IsAwaited || RunsRepeat; }
    // For tests whose runs are to repeat exactly: how fast the threads are makes no difference.
    bool RunsRepeat = false;

    // Lets a test decide after how many frames the load of a name answers: 0 inside the request, Never.
    static constexpr int Never = -1;
    std::function<int(const std::string& name)> FramesUntilAnswer;

 private:
    static bool GoOn(PendingLoad& load);

    std::vector<std::shared_ptr<PendingLoad>> m_Pending;
    size_t m_BytesRead = 0;
    bool m_IsAwaited = false;
};

}  // namespace engine
