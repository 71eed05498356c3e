#pragma once

#include "engine/maths/vectors.h"

// Unfinished.
class CActivityManager {
 public:
    // After the next change of the scene the player goes on to this place.
    bool IsSeekEvent = false;
    int SceneID = -1;
    engine::Vector3 m_bossPos;

    void ClearData() {}
};
