#pragma once

#include "engine/objects/app.h"

// Keeps the records of buffs that have ended for the next ones.
// Unfinished.
class CBufferPropertyPool {
 public:
    static CBufferPropertyPool& Instance() { return engine::Single<CBufferPropertyPool>(); }

    void Startup() {}
    void Shutdown() {}
};
