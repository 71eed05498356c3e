#pragma once

#include <memory>
#include <string>

#include "engine/assets/bundle.h"
#include "engine/base/ordered_map.h"

// Opens bundle files one after the other, in the order of the requests.
class CBundleLoader {
 public:
    using OnComplete = engine::Callback<const engine::Ref<engine::Bundle>&>;

    // The callback gets null when the file can't be opened.
    static void Load(const std::string& path, const OnComplete& onComplete) { CreateBundleInfo(path, onComplete); }
    // Ends once the file is open, or can't be opened.
    static engine::Routine LoadWait(const std::string& path, const OnComplete& onComplete);

 private:
    struct BundleInfo {
        bool Completed = false;
        engine::Multicast<const engine::Ref<engine::Bundle>&> OnComplete;
    };
    using Request = std::shared_ptr<BundleInfo>;

    static Request CreateBundleInfo(const std::string& path, const OnComplete& onComplete);
    static engine::Routine Wait(Request request);
    static void LoadNext();
    static void OnUpdate();

    // The first one is under way.
    std::shared_ptr<engine::Loading<engine::Bundle>> m_Loader;
    engine::OrderedMap<std::string, Request> m_BundleInfoList;
};
