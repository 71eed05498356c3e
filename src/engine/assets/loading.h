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
    bool Done() const override { return m_Done; }

    const std::string Name;

 protected:
    virtual void Finish() = 0;

 private:
    friend class LoadQueue;
    int m_FramesLeft = 1;
    bool m_Done = false;
};

// The load of one object. Its result is null when there is no such thing, or when it is of another class.
template <class T>
class Loading final : public PendingLoad {
 public:
    using Answer = Callback<const Ref<T>&>;

    Loading(std::string name, std::function<Ref<T>()> load, Answer answer)
        : PendingLoad(std::move(name)), m_Load(std::move(load)), m_Answer(std::move(answer)) {}

    const Ref<T>& Result() const { return m_Result; }

 private:
    void Finish() override {
        // A load that fails answers null.
        Guarded([this] { m_Result = m_Load(); });
        m_Answer(m_Result);
    }

    std::function<Ref<T>()> m_Load;
    Answer m_Answer;
    Ref<T> m_Result;
};

// Finishes the loads on the main thread, in the order of their requests, when calls are due.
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

    // Lets a test decide after how many frames the load of a name answers: 0 inside the request, Never.
    static constexpr int Never = -1;
    std::function<int(const std::string& name)> FramesUntilAnswer;

 private:
    std::vector<std::shared_ptr<PendingLoad>> m_Pending;
    size_t m_BytesRead = 0;
};

}  // namespace engine
