#pragma once

#include <mutex>
#include <queue>
#include <utility>

// A queue without a bound that carries work from other threads to the main thread.
template <class T>
class ConcurrentQueue {
 public:
    void Enqueue(T item) {
        std::lock_guard lock(m_Lock);
        m_Queue.push(std::move(item));
    }

    // False, and an empty item, when there is none.
    bool TryDequeue(T& item) {
        std::lock_guard lock(m_Lock);
        if (m_Queue.empty()) return item = T(), false;
        item = std::move(m_Queue.front());
        m_Queue.pop();
        return true;
    }

    int Count() const {
        std::lock_guard lock(m_Lock);
        return int(m_Queue.size());
    }

    void Clear() {
        std::queue<T> dropped;  // freed after the lock
        std::lock_guard lock(m_Lock);
        std::swap(dropped, m_Queue);
    }

 private:
    mutable std::mutex m_Lock;
    std::queue<T> m_Queue;
};
