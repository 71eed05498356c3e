#include "effects/shake_manager.h"

#include "core/ioo.h"
#include "core/logger.h"
#include "engine/cameras/camera.h"
#include "scene/cameras/camera_controller.h"
#include "scene/cameras/shown_cameras.h"
#include "tables/find.h"
#include "tables/records/scene_camera.h"
#include "world/scene_manager.h"

void CShakeManager::InitShakeData() {
    for (const auto& [id, row] : Rows<CshakeInfo>()) {
        auto& steps = m_AllShakeInfo[row->TypeID];
        if (!steps) steps = std::make_shared<Steps>();
        steps->push_back(row);
    }
}

std::shared_ptr<CShakeManager::Steps> CShakeManager::GetShakeDataByTypeID(int typeId) const {
    auto found = m_AllShakeInfo.find(typeId);
    if (found != m_AllShakeInfo.end()) return found->second;
    Logger::Log("不存在的震动数据");
    return nullptr;
}

void CShakeManager::SetCameraShakeData(int shakeId, bool isMove) {
    if (!m_cameraObj) {
        auto camera = m_SceneMng.GetMainCamera();
        if (!camera) return;
        m_cameraObj = &camera->Host();
    }
    auto rig = m_cameraObj->GetOrAdd<CameraController>();
    // A camera move lends the camera for the shake, but not to follow the player.
    bool follows = isMove && !ShownCameras::Get().IsRigHeldBy(CameraUser::Move);
    // Only the end of a shake lets the camera follow again, and a shake without rows never begins.
    if (m_AllShakeInfo.contains(shakeId)) rig->CameraIsMove = follows;
    rig->SetEnabled(true);
    rig->SetShakeCameraData(shakeId);
}

void GoShakeCamera(int shakeId, bool isMove) {
    Ioo::User()->GetShakeManager->SetCameraShakeData(shakeId, isMove);
}
