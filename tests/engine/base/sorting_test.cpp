#include "engine/base/sorting.h"

#include <memory>
#include <random>

#include <gtest/gtest.h>

namespace engine {

TEST(StableMergeSort, KeepsEqualItemsInOrder) {
    std::vector<std::string> words{"b2", "a1", "c", "b1", "a2", "b3", "a0"};
    StableMergeSort(words, [](const std::string& a, const std::string& b) { return a[0] - b[0]; });
    EXPECT_EQ(words, (std::vector<std::string>{"a1", "a2", "a0", "b2", "b1", "b3", "c"}));
}

TEST(StableMergeSort, LosesNothingWhateverTheComparerSays) {
    std::mt19937 random(1);
    for (int count = 2; count < 40; ++count) {
        std::vector<std::unique_ptr<int>> list;
        for (int i = 0; i < count; ++i) list.push_back(std::make_unique<int>(i));
        StableMergeSort(list, [&](auto& a, auto& b) { return int(random() % 3) - 1 + 0 * (*a + *b); });
        auto refuse = [](auto&, auto&) -> int { throw std::runtime_error("no"); };
        EXPECT_THROW(StableMergeSort(list, refuse), std::runtime_error);
        int sum = 0;
        for (const auto& item : list) sum += *item;
        EXPECT_EQ(sum, count * (count - 1) / 2);
    }
}

}  // namespace engine
