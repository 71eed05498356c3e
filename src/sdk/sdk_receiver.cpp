#include "sdk/sdk_receiver.h"

#include <algorithm>
#include <map>

#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/log/log.h"
#include "engine/objects/scene_object.h"
#include "sdk/sdk_manager.h"

using engine::Json;

namespace {

// The reply for the log. With the login's token and extra parameter anyone could play on the account.
std::string WithoutSecrets(const std::string& reply) {
    constexpr const char* Secrets[] = {"token", "extParamter"};
    if (std::ranges::none_of(Secrets, [&](const char* secret) { return engine::Contains(reply, secret); }))
        return reply;
    Json json = engine::ParseJsonOrNull(reply);
    if (!json.is_object()) return "***";
    for (const char* secret : Secrets) {
        if (json.contains(secret)) json[secret] = "***";
    }
    return engine::JsonToText(json);
}

}  // namespace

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
    engine::LogError("sdk callback, name:" + name + "message:" + WithoutSecrets(message));
}

void CSDKReceiver::Awake() {
    Host().Survive();
}

void CSDKReceiver::OnMessageReceived(const std::string& json) {
    engine::LogError("OnMessageReceived::" + WithoutSecrets(json));
    static const std::map<std::string_view, CSDKManager::MessageDelegate CSDKManager::*> slots = {
        {"init", &CSDKManager::onInit},
        {"login", &CSDKManager::onLogin},
        {"logout", &CSDKManager::onLogout},
        {"antiaddiction", &CSDKManager::onAntiAddiction},
        {"newversion", &CSDKManager::onCheckNewVersion},
        {"pay", &CSDKManager::onPayResult},
        {"serverlist", &CSDKManager::onGetServerList},
        {"exit", &CSDKManager::onAppExit}};
    // Without an error of the reader, which would quote the text.
    Json reply = engine::ParseJsonOrNull(json);
    auto slot = slots.find(reply.is_object() ? engine::JsonToText(reply.value("op", Json())) : "");
    if (slot != slots.end()) (CSDKManager::Instance().*slot->second)(json);
}
