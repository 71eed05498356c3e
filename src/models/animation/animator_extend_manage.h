#pragma once

#include <string>

#include "engine/objects/app.h"

// The animation extensions: what happens along with the clips of the models.
// Unfinished.
class CAnimatorExtendManage {
 public:
    static CAnimatorExtendManage& Instance() { return engine::Single<CAnimatorExtendManage>(); }

    // Queues all extensions.
    void Startup() {}
    void Shutdown() {}
    // Loads an extension and reports it to the creation queue.
    void LoadExtension(const std::string& /*fileName*/) {}
};
