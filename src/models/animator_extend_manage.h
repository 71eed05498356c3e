#pragma once

#include <string>

#include "engine/objects/app.h"

// The animation extensions: what happens along with the clips of the models.
// Unfinished.
class CAnimatorExtendManage {
 public:
    static CAnimatorExtendManage& Instance() { return engine::Single<CAnimatorExtendManage>(); }

    // Loads an extension and reports it to the creation queue.
    void LoadExtension(const std::string& /*fileName*/) {}
};
