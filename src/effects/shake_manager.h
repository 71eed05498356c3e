#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/objects/scene_object.h"

class CSceneManager;
struct CshakeInfo;

// Knows the kinds of camera shake, each a sequence of table rows, and starts them on the main camera.
class CShakeManager {
 public:
    using Steps = std::vector<std::shared_ptr<CshakeInfo>>;

    explicit CShakeManager(CSceneManager& scene) : m_SceneMng(scene) {}

    void InitShakeData();
    // Answers with the same list at every call; null for a type without rows.
    std::shared_ptr<Steps> GetShakeDataByTypeID(int typeId) const;
    void SetCameraShakeData(int shakeId, bool isMove);
    // The rows stay for the whole run.
    void ClearData() {}

 private:
    std::map<int, std::shared_ptr<Steps>> m_AllShakeInfo;
    engine::Ref<engine::SceneObject> m_cameraObj;
    CSceneManager& m_SceneMng;
};

// Shakes the main camera, as scripts ask for it, too.
void GoShakeCamera(int shakeId, bool isMove);
