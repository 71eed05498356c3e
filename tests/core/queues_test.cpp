#include <future>
#include <memory>
#include <thread>

#include "core/concurrent_queue.h"
#include "core/lock_free_queue.h"

TEST(LockFreeQueue, KeepsTheOrderAcrossItsEnd) {
    LockFreeQueue<int> queue(4);
    EXPECT_EQ(queue.Dequeue(), 0);
    for (int i = 1; i <= 100; i += 3) {
        for (int j = 0; j < 3; ++j) queue.Enqueue(i + j);
        for (int j = 0; j < 3; ++j) EXPECT_EQ(queue.Dequeue(), i + j);
    }
    EXPECT_TRUE(queue.IsEmpty());
}

TEST(LockFreeQueue, LosesNothingThatSeveralThreadsPutIn) {
    LockFreeQueue<std::shared_ptr<int>> queue(2);
    std::vector<std::jthread> producers;
    for (int i = 0; i < 3; ++i) {
        producers.emplace_back([&queue] {
            for (int j = 1; j <= 500; ++j) queue.Enqueue(std::make_shared<int>(j));
        });
    }
    int sum = 0;
    for (int taken = 0; taken < 1500;) {
        if (auto item = queue.Dequeue()) sum += *item, ++taken;
    }
    EXPECT_EQ(sum, 3 * 500 * 501 / 2);
    EXPECT_TRUE(queue.IsEmpty());
}

TEST(LockFreeQueue, OneFreePlaceEndsTheWait) {
    using namespace std::chrono_literals;
    LockFreeQueue<int> queue;
    for (int i = 0; i < 512; ++i) queue.Enqueue(i);
    auto producer = std::async(std::launch::async, [&queue] { queue.Enqueue(512); });
    EXPECT_EQ(producer.wait_for(20ms), std::future_status::timeout);
    queue.Dequeue();
    EXPECT_EQ(producer.wait_for(10s), std::future_status::ready);
    EXPECT_TRUE(queue.IsFull());
    queue.Close();
}

TEST(LockFreeQueue, GrowsForTheThreadThatCannotWait) {
    LockFreeQueue<int> queue(4);
    queue.Enqueue(0);
    queue.Dequeue();
    for (int i = 1; i <= 9; ++i) queue.EnqueueAtOnce(i);
    for (int i = 1; i <= 9; ++i) EXPECT_EQ(queue.Dequeue(), i);
    EXPECT_TRUE(queue.IsEmpty());
}

TEST(ConcurrentQueue, GivesTheOldestFirst) {
    ConcurrentQueue<int> queue;
    for (int i = 1; i <= 3; ++i) queue.Enqueue(i);
    int item = 0;
    EXPECT_TRUE(queue.TryDequeue(item));
    EXPECT_EQ(item, 1);
    EXPECT_EQ(queue.Count(), 2);
    queue.Clear();
    EXPECT_FALSE(queue.TryDequeue(item));
    EXPECT_EQ(item, 0);
}
