#include "sdk/login_manager.h"

#include "core/logger.h"

void LoginManager::Awake() {
    engine::Single<engine::Ref<LoginManager>>() = this;
    auto require = [](Camera& camera, const std::string& name) {
        if (camera) return;
        Logger::LogError(name + "不存在");
        camera = engine::SceneObject::Create(name);
    };
    require(SelectRoleCamera, "选择角色摄像机");
    require(CreateRoleCamera, "创建角色摄像机");
    require(LoginCamera, "登陆摄像机");
}

void LoginManager::SetLoginCameraShow() {
    if (LoginCamera) LoginCamera->SetActive(true);
    if (SelectRoleCamera) SelectRoleCamera->SetActive(false);
    if (CreateRoleCamera) CreateRoleCamera->SetActive(false);
}

void LoginManager::SetLoginCameraOff() {
    if (LoginCamera) LoginCamera->SetActive(false);
}
