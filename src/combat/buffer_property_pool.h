#pragma once

#include <deque>
#include <memory>

#include "engine/objects/app.h"

class CBaseBufferProperty;

// Keeps the records of buffs that have ended for the next ones, oldest first.
class CObjectBufferPool {
 public:
    static CObjectBufferPool& Instance() { return engine::Single<CObjectBufferPool>(); }

    std::shared_ptr<CBaseBufferProperty> GetBuff();
    void ReturnBuff(const std::shared_ptr<CBaseBufferProperty>& buff);
    void Clear() { _pool.clear(); }

 private:
    std::deque<std::shared_ptr<CBaseBufferProperty>> _pool;
};

// The part of the buff pool that the game shell sees.
class CBufferPropertyPool {
 public:
    static CBufferPropertyPool& Instance() { return engine::Single<CBufferPropertyPool>(); }

    void Startup() { CObjectBufferPool::Instance().Clear(); }
    void Shutdown() { CObjectBufferPool::Instance().Clear(); }
};
