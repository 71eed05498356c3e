#pragma once

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <utility>
#include <vector>

// A ring that carries work from other threads to the main thread. Putting something in waits while the ring is full;
// taking something out never waits.
template <class T>
class LockFreeQueue {
 public:
    explicit LockFreeQueue(int count = 512) : items(size_t(count)) {}

    bool IsEmpty() const {
        std::lock_guard lock(m_Lock);
        return head == tail;
    }
    bool IsFull() const {
        std::lock_guard lock(m_Lock);
        return tail - head >= items.size();
    }

    void Enqueue(T item) {
        std::unique_lock lock(m_Lock);
        // The wait is short, since a waiting thread is only woken when half of the ring is free.
        while (!m_Closed && tail - head >= items.size()) m_Room.wait_for(lock, std::chrono::milliseconds(1));
        if (!m_Closed) items[tail++ % items.size()] = std::move(item);
    }
    // The thread that takes things out can't wait for itself: a full ring grows.
    void EnqueueAtOnce(T item) {
        std::lock_guard lock(m_Lock);
        if (tail - head < items.size()) {
            items[tail++ % items.size()] = std::move(item);
            return;
        }
        size_t oldest = head % items.size();
        items.insert(items.begin() + ptrdiff_t(oldest), std::move(item));
        head = oldest + 1;
        tail = head + items.size();
    }

    // An empty item when there is none.
    T Dequeue() {
        T item{};
        std::lock_guard lock(m_Lock);
        if (head == tail) return item;
        std::swap(item, items[head++ % items.size()]);
        // Waking a thread for each free place takes longer than the work itself.
        if (tail - head == items.size() / 2) m_Room.notify_all();
        return item;
    }

    // Drops what is in it.
    void Clear() {
        std::vector<T> dropped(items.size());  // freed after the lock
        std::lock_guard lock(m_Lock);
        std::swap(dropped, items);
        head = tail = 0;
        m_Room.notify_all();
    }
    // Drops what is in the ring and all that other threads still bring: nobody waits any more.
    void Close() {
        {
            std::lock_guard lock(m_Lock);
            m_Closed = true;
        }
        Clear();
    }

 private:
    mutable std::mutex m_Lock;
    std::condition_variable m_Room;
    std::vector<T> items;
    // Modulo the ring's size, the places of the oldest item and of the next one to come.
    size_t head = 0, tail = 0;
    bool m_Closed = false;
};
