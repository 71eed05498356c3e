#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/objects/component.h"

// A patch: it makes the resources of one version those of a later one. The same numbers may come more than once, so
// patches are told apart by identity.
struct VersionInfo {
    VersionInfo(int low, int high, int size) : LowVersion(low), HighVersion(high), Size(size) {}

    int LowVersion;
    // The version that the patch leads to; the patch's files are named after it.
    int HighVersion;
    // The size of the archive in bytes.
    int Size;
};

// Keeps the patches that the zone-list server offers, and finds the chain that leads from one version to another.
class CVersionManager final : public engine::Component {
 public:
    using Versions = std::vector<std::shared_ptr<VersionInfo>>;

    // Made at first use.
    static engine::Ref<CVersionManager> Instance();

    void SetGameVersion(int lowVersion, int highVersion, int size);
    void SetSpanVersion(int lowVersion, int highVersion, int size);

    // The fewest patches that lead there, in their order. Empty when there is no way, or nothing to do.
    Versions GetRealDownVersions(int curGameVersion, int wantVersion);
    // How many bytes the chain that was searched for last takes.
    int64_t VersionLength() const { return m_VersionLength; }

    void Awake() override;
    void OnDestroy() override;

 private:
    // The patches that start from a version, and the one by which a version was reached first.
    using Outgoing = std::unordered_map<int, Versions>;
    using Reached = std::unordered_map<int, std::shared_ptr<VersionInfo>>;

    static bool FindPath(int from, int want, const Outgoing& outgoing, Reached& reached);
    static bool IsAccessiblePath(int version, int want, const Outgoing& outgoing, Reached& reached,
                                 std::vector<int>& next);

    Versions m_GameVersions, m_SpanVersions;
    int64_t m_VersionLength = 0;
};
