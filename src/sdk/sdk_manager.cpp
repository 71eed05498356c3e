#include "sdk/sdk_manager.h"

#include "sdk/sdk_util.h"
#include "sdk/taiwan_sdk.h"

using GameSDK::CSDKUtil;

GameSDK::CSDKInterface& CSDKManager::sdk() {
    auto& edition = Instance().m_sdk;
    if (!edition) {
        // The one made last hears the replies.
        CTaiwanSDK::instance();
        edition = std::make_unique<CTaiwanSDK>();
    }
    return *edition;
}

void CSDKManager::InitSDK(const Callback& callback) {
    CSDKUtil::Log({"CSDKManager.InitSDK();"});
    sdk().InitSDK(callback);
}

void CSDKManager::RegisterAutoLogin(const Callback& callback) {
    CSDKUtil::Log({"CSDKManager.RegisterAutoLogin();"});
    sdk().RegisterAutoLogin(callback);
}

void CSDKManager::RegisterLogoutCallback(const Callback& callback) {
    CSDKUtil::Log({"CSDKManager.RegisterLogoutCallback();"});
    sdk().RegisterLogoutCallback(callback);
}

void CSDKManager::Login(const Callback& callback, const engine::Value& args) {
    CSDKUtil::Log({"CSDKManager.Login();"});
    sdk().Login(callback, args);
}

GameSDK::LoginParams CSDKManager::GetGameLoginParams(const engine::Value& args) {
    CSDKUtil::Log({"CSDKManager.GetGameLoginParams();"});
    return sdk().GetGameLoginParams(args);
}

void CSDKManager::Logout(const Callback& callback, const engine::Value& args) {
    CSDKUtil::Log({"CSDKManager.Logout();"});
    sdk().Logout(callback, args);
}

void CSDKManager::ShowSDKUI() {
    CSDKUtil::Log({"CSDKManager.ShowSDKUI();"});
    sdk().ShowSDKUI();
}

void CSDKManager::HideSDKUI() {
    CSDKUtil::Log({"CSDKManager.HideSDKUI();"});
    sdk().HideSDKUI();
}

void CSDKManager::RequestPayment(Text productId, const Callback& callback) {
    CSDKUtil::Log({"CSDKManager.RequestPayment();" + productId});
    sdk().RequestPayment(productId, callback);
}

void CSDKManager::EventHook(Text eventName, const Callback& callback) {
    CSDKUtil::Log({"CSDKManager.EventHook();" + eventName});
    sdk().EventHook(eventName, callback);
}

void CSDKManager::ShowExitUI() {
    CSDKUtil::Log({"CSDKManager.ShowExitUI();"});
    sdk().ShowExitUI();
}

std::string CSDKManager::GetURL(Text type) {
    CSDKUtil::Log({"CSDKManager.GetURL();"});
    return sdk().GetURL(type);
}

void CSDKManager::GetPackageURL(Text data, const Callback& callback) {
    CSDKUtil::Log({"CSDKManager.GetPackageURL();"});
    sdk().GetPackageURL(data, callback);
}

void CSDKManager::Call(Text apiName, Text json, const Callback& callback) {
    CSDKUtil::Log({"CSDKManager.Call: apiName:" + apiName + ", json:" + CSDKUtil::WithoutSecrets(json)});
    sdk().Call(apiName, json, callback);
}
