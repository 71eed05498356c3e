#include "engine/base/ordered_map.h"

#include <memory>
#include <random>

#include <gtest/gtest.h>

namespace engine {

template <class K, class V>
static std::string Walked(const OrderedMap<K, V>& map) {
    std::string text;
    for (const auto& [key, value] : map) text += fmt::format("{}={} ", key, value);
    return text;
}

TEST(OrderedMap, WalksInOrderOfFirstInsertion) {
    OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}, {"b", 3}};
    map.Set("a", 4);
    map["c"] = 5;
    EXPECT_EQ(Walked(map), "c=5 a=4 b=3 ");
    EXPECT_FALSE(map.Add("a", 6));
    EXPECT_TRUE(map.Remove("c"));
    EXPECT_FALSE(map.Remove("c"));
    EXPECT_TRUE(map.Add("c", 7));
    EXPECT_EQ(Walked(map), "a=4 b=3 c=7 ");
    EXPECT_EQ(map.First().first, "a");
    EXPECT_EQ(map.Last().second, 7);
    EXPECT_EQ(map.EntryAt(1).first, "b");
    EXPECT_THROW(map.EntryAt(3), std::out_of_range);
    EXPECT_EQ(map.TryGet(std::string_view("d")), nullptr);
}

TEST(OrderedMap, CopiesAndMovesAreWhole) {
    OrderedMap<int, int> map{{1, 1}, {2, 2}, {3, 3}};
    map.Remove(2);
    OrderedMap<int, int> copy = map;
    OrderedMap<int, int> moved = std::move(map);
    moved[1] = 9;
    EXPECT_EQ(Walked(copy), "1=1 3=3 ");
    EXPECT_EQ(Walked(moved), "1=9 3=3 ");
    map.Clear();
    map.Add(4, 4);
    EXPECT_EQ(Walked(map), "4=4 ");
}

// Against a plain list, with removals at every place and additions between them.
TEST(OrderedMap, KeepsItsOrderThroughAnyChange) {
    std::mt19937 random(1);
    OrderedMap<int, int> map;
    std::vector<int> keys;
    for (int step = 0; step < 5000; ++step) {
        if (random() % 5 < (step / 500 % 2 ? 1u : 3u)) {
            if (map.Add(step, step)) keys.push_back(step);
        } else if (!keys.empty()) {
            size_t index = random() % keys.size();
            ASSERT_TRUE(map.Remove(map.EntryAt(index).first));
            keys.erase(keys.begin() + index);
        }
        if (step % 50 == 0) {
            ASSERT_EQ(map.Keys(), keys);
        }
        if (!keys.empty()) {
            ASSERT_EQ(map.Last().second, keys.back());
        }
    }
}

TEST(OrderedMap, CanBeChangedWhileItIsWalked) {
    OrderedMap<int, std::unique_ptr<int>> map;
    for (int i = 0; i < 100; ++i) map.Add(i, std::make_unique<int>(i));
    for (size_t i = 0; i < map.Count();) {
        if (map.EntryAt(i).first % 3) {
            map.Remove(map.EntryAt(i).first);
        } else {
            ++i;
        }
    }
    EXPECT_EQ(map.Count(), 34u);
    for (int key : map.Keys()) {
        if (key % 2) map.Remove(key);
    }
    EXPECT_EQ(map.Count(), 17u);
    for (auto& entry : map) {
        *entry.second += 1;
        map.Remove(map.Last().first);
    }
    EXPECT_EQ(map.Count(), 8u);
}

}  // namespace engine
