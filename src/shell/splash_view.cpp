/*
 * Starts the publisher's SDK and loads the next scene at once, unless the SDK is SDK_Tarsk, for
 * which LoadNextScene has to be called from elsewhere.
 */
#include "shell/splash_view.h"

#include "core/logger.h"
#include "engine/scenes/scene_loader.h"
#include "sdk/sdk_manager.h"
#include "sdk/sdk_util.h"

using GameSDK::CSDKUtil;

void CSplashView::Start() {
    CSDKManager::InitSDK({this, &CSplashView::OnSDKInitCallback});
    if (CSDKManager::sdkName() != CSDKManager::SDK_Tarsk) LoadNextScene();
}

void CSplashView::LoadNextScene() {
    engine::LoadScene(m_NextScene);
}

void CSplashView::OnSDKInitCallback(const std::shared_ptr<CSDKResultData>& result) {
    CSDKUtil::Log({result->result ? "SDK Init::True" : "SDK Init::False"});
    // A failure is logged and nothing more; it does not stop the scene change.
    if (!result->result) Logger::LogError("严重错误, " + CSDKManager::sdkName() + " SDK初始化失败");
}
