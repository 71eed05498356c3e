#include "update/version_manager.h"

#include "tests/support/log_recorder.h"

namespace {

using Patches = std::vector<std::array<int, 3>>;  // from, to, bytes

Patches Numbers(const CVersionManager::Versions& chain) {
    Patches numbers;
    for (const auto& patch : chain) numbers.push_back({patch->LowVersion, patch->HighVersion, patch->Size});
    return numbers;
}

}  // namespace

TEST(VersionManager, FindsTheShortestChainOfPatches) {
    constexpr int Huge = INT32_MAX;
    const struct {
        Patches offered;
        int from, to;
        Patches chain;
        int64_t bytes;
    } cases[] = {
        {{{1, 2, 10}, {1, 3, 20}}, 1, 3, {{1, 3, 20}}, 20},
        // Of two ways of one length, the one that was offered first counts.
        {{{1, 2, 1}, {2, 4, 2}, {1, 3, 4}, {3, 4, 8}}, 1, 4, {{1, 2, 1}, {2, 4, 2}}, 3},
        // No way leads past the wanted version or back before the present one.
        {{{2, 9, 1}, {2, 1, 1}, {1, 3, 1}, {2, 3, 5}}, 2, 3, {{2, 3, 5}}, 5},
        // No way goes round in circles.
        {{{1, 2, 1}, {2, 1, 1}, {2, 2, 1}, {2, 3, 1}}, 1, 3, {{1, 2, 1}, {2, 3, 1}}, 2},
        {{{1, 2, Huge}, {2, 3, Huge}}, 1, 3, {{1, 2, Huge}, {2, 3, Huge}}, 2 * int64_t(Huge)},
    };
    for (const auto& c : cases) {
        engine::App app;
        auto manager = CVersionManager::Instance();
        // The server may offer everything twice.
        for (int times = 0; times < 2; ++times) {
            for (const auto& [low, high, size] : c.offered) manager->SetGameVersion(low, high, size);
        }
        EXPECT_EQ(Numbers(manager->GetRealDownVersions(c.from, c.to)), c.chain);
        EXPECT_EQ(manager->VersionLength(), c.bytes);
    }
}

TEST(VersionManager, TellsOnlyOfAMissingWay) {
    engine::App app;
    LogRecorder errors(engine::LogKind::Error);
    auto manager = CVersionManager::Instance();
    manager->SetGameVersion(1, 2, 10);
    EXPECT_TRUE(manager->GetRealDownVersions(2, 2).empty());
    EXPECT_TRUE(manager->GetRealDownVersions(2, 1).empty());
    EXPECT_TRUE(errors.Texts.empty());
    EXPECT_TRUE(manager->GetRealDownVersions(1, 3).empty());
    EXPECT_EQ(errors.Texts, std::vector<std::string>{"没有找到可以你渴望到的版本号路径：1-3"});
}
