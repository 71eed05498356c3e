/*
 * Collects patches in two lists and finds the chain with the fewest of them between two versions.
 * A request indexes the patches of both lists by the version they start from, then searches
 * forward from the current version, noting for each version the patch that reached it first. The
 * chain is read backwards out of these notes, and its size in bytes stays in a member for the
 * caller to ask for afterwards.
 */
#include "update/version_manager.h"

#include <algorithm>

#include "core/logger.h"
#include "engine/objects/app.h"

engine::Ref<CVersionManager> CVersionManager::Instance() {
    auto& instance = engine::Single<engine::Ref<CVersionManager>>();
    if (!instance) instance = engine::SceneObject::Create("VersionManager")->Add<CVersionManager>();
    return instance;
}

void CVersionManager::Awake() {
    Host().Survive();
}

void CVersionManager::OnDestroy() {
    m_GameVersions.clear();
    m_SpanVersions.clear();
}

void CVersionManager::SetGameVersion(int lowVersion, int highVersion, int size) {
    m_GameVersions.push_back(std::make_shared<VersionInfo>(lowVersion, highVersion, size));
}

void CVersionManager::SetSpanVersion(int lowVersion, int highVersion, int size) {
    m_SpanVersions.push_back(std::make_shared<VersionInfo>(lowVersion, highVersion, size));
}

CVersionManager::Versions CVersionManager::GetRealDownVersions(int curGameVersion, int wantVersion) {
    if (curGameVersion >= wantVersion) return {};
    Outgoing outgoing;
    for (const Versions* list : {&m_GameVersions, &m_SpanVersions}) {
        for (const auto& patch : *list) {
            // Patches that stick out of the range are dropped: from 3 to 7, 2-4 and 5-8 go, 3-5
            // and 5-7 stay.
            if (patch->HighVersion <= wantVersion && patch->LowVersion >= curGameVersion)
                outgoing[patch->LowVersion].push_back(patch);
        }
    }

    m_VersionLength = 0;
    Reached reached;
    if (!FindPath(curGameVersion, wantVersion, outgoing, reached)) {
        Logger::LogError(fmt::format("没有找到可以你渴望到的版本号路径：{}-{}", curGameVersion, wantVersion));
        return {};
    }
    Versions chain;
    // Reached maps 7 to 5-7 and 5 to 3-5, so the walk goes from 7 to 5 to 3 and ends.
    for (int version = wantVersion; version != curGameVersion;) {
        chain.push_back(reached.at(version));
        m_VersionLength += chain.back()->Size;
        version = chain.back()->LowVersion;
    }
    // The walk has collected the last patch first.
    std::ranges::stable_sort(chain, {}, &VersionInfo::LowVersion);
    return chain;
}

// Breadth first, so that the first way found has the fewest patches.
bool CVersionManager::FindPath(int from, int want, const Outgoing& outgoing, Reached& reached) {
    std::vector<int> next{from};
    // An index, since IsAccessiblePath appends to the list during the loop, which may move its
    // storage.
    for (size_t i = 0; i < next.size(); ++i) {
        if (IsAccessiblePath(next[i], want, outgoing, reached, next)) return true;
    }
    return false;
}

bool CVersionManager::IsAccessiblePath(int version, int want, const Outgoing& outgoing, Reached& reached,
                                       std::vector<int>& next) {
    auto patches = outgoing.find(version);
    if (patches == outgoing.end()) return false;
    for (const auto& patch : patches->second) {
        // The first patch to reach a version stays. Skipping the rest also ends the search when
        // patches form a loop.
        if (!reached.try_emplace(patch->HighVersion, patch).second) continue;
        if (patch->HighVersion == want) return true;
        if (outgoing.contains(patch->HighVersion)) next.push_back(patch->HighVersion);
    }
    return false;
}
