#pragma once

#include <memory>
#include <vector>

#include "engine/base/ref.h"
#include "engine/maths/vectors.h"

class Agent;
class ByteBuffer;
class CSceneManager;

// How far the main player turned while it used a skill.
// Unfinished.
class CCTOSSkillChangeDir {
 public:
    // Begins anew.
    void InitDir(const engine::Quaternion& /*rotation*/) {}
    // Whom the turn swept.
    std::vector<engine::Ref<Agent>> GetAllCollideAgent(CSceneManager& /*sceneMng*/, float /*fDistance*/) { return {}; }
    // The message about it; null for a turn that is too small.
    std::shared_ptr<ByteBuffer> DirCmd() const { return nullptr; }
};
