#include "update/async_step.h"

#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "engine/files/file.h"
#include "update/download_error.h"

engine::Routine AsyncStep::Report() {
    while (!m_Flags->IsDone) co_await engine::EndOfFrame();
    m_Callback(true);
    m_IsEnd = true;
    engine::Destroy(&Host());
}

void AsyncStep::OnPause(bool paused) {
    if (!paused) return;
    Logger::LogError(m_PauseText);
    EventDispatcher::TriggerEvent(Events::DownloadEvent::DownloadError, DE_AssetInitError1);
    // The step is destroyed at once, since one that ends in this frame must not report any more.
    engine::DestroyNow(&Host());
}

void AsyncStep::OnDestroy() {
    m_Flags->IsStop = true;
    if (m_IsEnd) DeleteInput();
}

void AsyncStep::ClearDownAssets(const std::string& folder) {
    engine::Folder::Delete(folder);
    engine::Folder::Create(folder);
}

void AsyncStep::Fail(const std::string& folder) {
    engine::Guarded([&] { ClearDownAssets(folder); });
    EventDispatcher::TriggerEvent(Events::DownloadEvent::DownloadError, DE_AssetInitError2);
}
