#include "engine/assets/loading.h"

namespace engine {

void LoadQueue::Enter(const std::shared_ptr<PendingLoad>& load) {
    if (FramesUntilAnswer) load->m_FramesLeft = FramesUntilAnswer(load->Name);
    if (load->m_FramesLeft == 0)
        Finish(*load);
    else if (load->m_FramesLeft != Never)
        m_Pending.push_back(load);
}

void LoadQueue::OnCalls() {
    m_BytesRead = 0;
    // Loads that are asked for meanwhile wait for the next frame.
    auto pending = std::exchange(m_Pending, {});
    std::vector<std::shared_ptr<PendingLoad>> later, unfinished;
    for (const auto& load : pending) {
        if (load->m_FramesLeft > 1)
            --load->m_FramesLeft, later.push_back(load);
        else if (!MayGoOn())
            later.push_back(load);
        else if (!GoOn(*load))
            unfinished.push_back(load);
    }
    later.insert(later.end(), unfinished.begin(), unfinished.end());
    m_Pending.insert(m_Pending.begin(), later.begin(), later.end());
}

void LoadQueue::Finish(PendingLoad& load) {
    bool wasAwaited = std::exchange(m_IsAwaited, true);
    while (!GoOn(load)) {
    }
    m_IsAwaited = wasAwaited;
}

bool LoadQueue::GoOn(PendingLoad& load) {
    bool isOver = true;
    Guarded([&] { isOver = load.GoOn(); });
    return isOver;
}

}  // namespace engine
