#include "sdk/sdk_receiver.h"

#include <algorithm>
#include <map>

#include "core/logger.h"
#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/log/log.h"
#include "engine/objects/scene_object.h"
#include "sdk/sdk_manager.h"
#include "sdk/sdk_util.h"

using engine::Json;

void CTaiwanSDKCallback::Awake() {
    Host().Survive();
}

void CTaiwanSDKCallback::InitCallback(Text reply) {
    Log("init", reply);
    CSDKManager::Instance().onInit(reply);
}

void CTaiwanSDKCallback::LoginCallback(Text reply) {
    Log("Login", reply);
    CSDKManager::Instance().onLogin(reply);
}

void CTaiwanSDKCallback::LogoutCallback(Text reply) {
    Log("Logout", reply);
    CSDKManager::Instance().onLogout(reply);
}

void CTaiwanSDKCallback::PayCallback(Text reply) {
    Log("Pay", reply);
    CSDKManager::Instance().onPayResult(reply);
}

void CTaiwanSDKCallback::ExitCallback(Text reply) {
    Log("Exit", reply);
    CSDKManager::Instance().onAppExit(reply);
}

void CTaiwanSDKCallback::BindAccountCallback(Text reply) {
    Log("BindAccount", reply);
    CSDKManager::Call("bindAccountCallbadk", reply, nullptr);
}

void CTaiwanSDKCallback::FacebookShareCallback(Text reply) {
    Log("FacebookShare", reply);
    CSDKManager::Call("FacebookShareCallbadk", reply, nullptr);
}

void CTaiwanSDKCallback::Log(Text name, Text message) {
    Logger::LogStep("sdk callback, name:" + name + "message:" + GameSDK::CSDKUtil::WithoutSecrets(message));
}

void CSDKReceiver::Awake() {
    Host().Survive();
}

void CSDKReceiver::OnMessageReceived(const std::string& json) {
    Logger::LogStep("OnMessageReceived::" + GameSDK::CSDKUtil::WithoutSecrets(json));
    static const std::map<std::string_view, CSDKManager::MessageDelegate CSDKManager::*> slots = {
        {"init", &CSDKManager::onInit},
        {"login", &CSDKManager::onLogin},
        {"logout", &CSDKManager::onLogout},
        {"antiaddiction", &CSDKManager::onAntiAddiction},
        {"newversion", &CSDKManager::onCheckNewVersion},
        {"pay", &CSDKManager::onPayResult},
        {"serverlist", &CSDKManager::onGetServerList},
        {"exit", &CSDKManager::onAppExit}};
    // A reply that can't be read raises no error here, since the error would quote the text in the log.
    Json reply = engine::ParseJsonOrNull(json);
    auto slot = slots.find(reply.is_object() ? engine::JsonToText(reply.value("op", Json())) : "");
    if (slot != slots.end()) (CSDKManager::Instance().*slot->second)(json);
}
