#pragma once

class CSceneManager;

// Shakes the camera.
// Unfinished.
class CShakeManager {
 public:
    explicit CShakeManager(CSceneManager& /*scene*/) {}

    void InitShakeData() {}
    void ClearData() {}
};
