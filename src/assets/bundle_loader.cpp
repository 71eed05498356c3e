#include "assets/bundle_loader.h"

#include "core/logger.h"
#include "core/scheduler.h"
#include "core/tools/utility_tools.h"

CBundleLoader::Request CBundleLoader::CreateBundleInfo(const std::string& path, const OnComplete& onComplete) {
    Request& request = engine::Single<CBundleLoader>().m_BundleInfoList[path];
    if (!request) request = std::make_shared<BundleInfo>();
    if (onComplete) request->OnComplete += onComplete;
    Request result = request;
    LoadNext();
    return result;
}

engine::Routine CBundleLoader::LoadWait(const std::string& path, const OnComplete& onComplete) {
    return UtilityTools::StartCoroutine(Wait(CreateBundleInfo(path, onComplete)));
}

engine::Routine CBundleLoader::Wait(Request request) {
    while (!request->Completed) co_await engine::NextFrame();
}

void CBundleLoader::LoadNext() {
    auto& loader = engine::Single<CBundleLoader>();
    if (loader.m_Loader) return;
    if (loader.m_BundleInfoList.empty()) {
        Scheduler::Remove(&CBundleLoader::OnUpdate);
        return;
    }
    loader.m_Loader = engine::Bundle::OpenAsync(loader.m_BundleInfoList.First().first);
    Scheduler::Update(&CBundleLoader::OnUpdate);
}

void CBundleLoader::OnUpdate() {
    auto& loader = engine::Single<CBundleLoader>();
    if (!loader.m_Loader || !loader.m_Loader->Done()) return;
    engine::Ref<engine::Bundle> bundle = loader.m_Loader->Result();
    Request request = loader.m_BundleInfoList.First().second;
    request->Completed = true;
    loader.m_BundleInfoList.Remove(loader.m_BundleInfoList.First().first);
    loader.m_Loader = nullptr;
    try {
        request->OnComplete(bundle);
    } catch (const std::exception& exception) {
        Logger::LogError(std::string("CBundleLoader.OnUpdate:::Exception:::") + exception.what());
    }
    LoadNext();
}
