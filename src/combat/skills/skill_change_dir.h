#pragma once

#include <memory>
#include <vector>

#include "engine/base/ref.h"
#include "engine/maths/vectors.h"

class Agent;
class ByteBuffer;
class CSceneManager;

// How far the main player has turned during a skill. A ray strikes all that the turn swept, and the server is told.
class CCTOSSkillChangeDir {
 public:
    // Begins a new turn.
    void InitDir(const engine::Quaternion& rotation);
    void UpdateDir(float deltaDegrees);
    // The monsters that the turn swept. A narrow sweep is widened first.
    std::vector<engine::Ref<Agent>> GetAllCollideAgent(CSceneManager& sceneMng, float fDistance);
    // The message about the turn; null for a turn that is too small.
    std::shared_ptr<ByteBuffer> DirCmd();

    // Yaws in degrees.
    float CurrentDir = 0, MinDir = 0, MaxDir = 0;
};
