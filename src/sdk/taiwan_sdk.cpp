#include "sdk/taiwan_sdk.h"

#include <map>

#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/device/java_bridge.h"
#include "engine/members/type_of.h"
#include "sdk/sdk_manager.h"

using engine::Json;
using engine::JsonToText;
using engine::ParseJson;

namespace {

// The object of the first scene that hears the replies.
constexpr const char* Receiver = "SDKObject";

// The place of the login's type among the login parameters.
constexpr size_t LoginType = 2;

std::string Read(const Json& json, const char* member) {
    return JsonToText(json.at(member));
}

// A reply that is no JSON lacks all members. The reader's own error would quote the text, and with it the player's
// token, in the log.
Json ParseReply(const std::string& reply) {
    return engine::ParseJsonOrNull(reply);
}

bool Succeeded(const Json& reply) {
    return engine::TryParse<int>(Read(reply, "result")) == CTaiwanSDK::SUCCESS;
}

// The callback is a copy, since the function that it calls may register another one.
void Report(GameSDK::Callback callback, bool success, const engine::Value& data) {
    if (callback) callback(std::make_shared<CSDKResultData>(CSDKResultData{success, data}));
}

void ReportJson(const GameSDK::Callback& callback, const std::string& reply) {
    if (!callback) return;
    auto json = std::make_shared<Json>(ParseReply(reply));
    Report(callback, Succeeded(*json), json);
}

void ReportText(const GameSDK::Callback& callback, const std::string& reply) {
    if (callback) Report(callback, Succeeded(ParseReply(reply)), reply);
}

}  // namespace

CTaiwanSDK::CTaiwanSDK()
    : m_PackageUrl("https://play.google.com/store/apps/details?id=com.Rk355.Morl"),
      m_LoginParams(std::make_shared<GameSDK::LoginParams::element_type>()) {
    auto native = engine::Single<engine::Java>().Bridge->FindClass("com.Pemmick.sdk.implement.SDKExternalInterface");
    m_NaviteObject = native->New();
    CSDKManager& manager = CSDKManager::Instance();
    manager.onInit = {this, &CTaiwanSDK::OnInit};
    manager.onLogin = {this, &CTaiwanSDK::OnLogin};
    manager.onLogout = {this, &CTaiwanSDK::OnLogout};
    manager.onPayResult = {this, &CTaiwanSDK::OnPayResult};
    manager.onAntiAddiction = {this, &CTaiwanSDK::OnAntiAddiction};
    manager.onCheckNewVersion = {this, &CTaiwanSDK::OnCheckNewVersion};
    manager.onGetServerList = {this, &CTaiwanSDK::OnGetServerList};
    manager.onAppExit = {this, &CTaiwanSDK::OnAppExit};
}

std::string CTaiwanSDK::sdkName() const {
    return CSDKManager::SDK_TW;
}

void CTaiwanSDK::InitSDK(const Callback& callback) {
    m_InitCallback = callback;
    Report(callback, true, "");
    m_NaviteObject->Call("SetSDKLogout", {Receiver, "LogoutCallback"});
}

void CTaiwanSDK::Login(const Callback& callback, const engine::Value& /*args*/) {
    m_IsLogin = false;
    m_LoginCallback = callback;
    m_NaviteObject->Call("SDKLogin", {Receiver, "LoginCallback", ""});
}

void CTaiwanSDK::Logout(const Callback& /*callback*/, const engine::Value& /*args*/) {
    m_IsLogin = false;
    m_NaviteObject->Call("SDKLogout", {Receiver, "LogoutCallback", ""});
}

void CTaiwanSDK::RequestPayment(Text order, const Callback& callback) {
    m_PayResultCallback = callback;
    Json json = ParseJson(order);
    Read(json, "chargeMoney");  // must be there too
    engine::JavaArguments arguments = {Receiver, "PayCallback"};
    for (const char* member : {"serverId", "gameId", "userId", "productId", "gameCustomInfo", "amount", "diamondAmount",
                               "sdkProductDes", "sdkProductName", "ext"}) {
        arguments.push_back(Read(json, member));
    }
    m_NaviteObject->Call("SDKPay", arguments);
}

void CTaiwanSDK::Call(Text apiName, Text json, const Callback& callback) {
    // The reports hand the JSON on as it is.
    static const std::map<std::string_view, const char*> reports = {{"createRoleInfo", "SDKCreateRoleInfo"},
                                                                    {"enterGameInfo", "SDKEnterGameInfo"},
                                                                    {"guideFinish", "SDKNoviceTeachFinish"},
                                                                    {"itemOperate", "SDKPropsOperation"},
                                                                    {"diamondOperate", "SDKDiamondOperation"}};
    if (auto report = reports.find(apiName); report != reports.end()) {
        m_NaviteObject->Call(report->second, {json});
    } else if (apiName == "exitCallback") {
        m_AppExitCallback = callback;
    } else if (apiName == "exit") {
        m_AppExitCallback = callback;
        m_NaviteObject->Call("SDKExit", {Receiver, "ExitCallback", ""});
    } else if (apiName == "service") {
        Json player = ParseJson(json);
        m_NaviteObject->Call("Service", {Read(player, "serverId"), Read(player, "serverName"), Read(player, "roleId"),
                                         Read(player, "roleName")});
    } else if (apiName == "bindAccount") {
        m_BindAccountCallback = callback;
        m_BindLoginType = engine::Parse<int>(Read(ParseJson(json), "type"));
        m_NaviteObject->Call("SDKBindAccount", {Receiver, "BindAccountCallback", std::to_string(m_BindLoginType)});
    } else if (apiName == "facebookShare") {
        m_FacebookShareCallback = callback;
        m_NaviteObject->Call("facebookShare", {Receiver, "FacebookShareCallback", json});
    } else if (apiName == "bindAccountCallbadk") {
        OnBindAccount(json);
    } else if (apiName == "FacebookShareCallbadk") {
        OnFacebookShare(json);
    }
}

std::string CTaiwanSDK::GetString(Text key, Text /*json*/) {
    return key == "loginType" ? (*m_LoginParams)[LoginType] : "";
}

void CTaiwanSDK::OnInit(Text reply) {
    ReportJson(m_InitCallback, reply);
}

void CTaiwanSDK::OnLogin(Text reply) {
    if (!m_LoginCallback) return;
    Json json = ParseReply(reply);
    if (Succeeded(json)) {
        // The texts are kept only if the reply has all of them.
        std::string texts[] = {Read(json, "userId"), Read(json, "token"), Read(json, "loginType"),
                               Read(json, "extParamter")};
        std::ranges::move(texts, m_LoginParams->begin());
        m_IsLogin = true;
    }
    ReportJson(m_LoginCallback, reply);
}

void CTaiwanSDK::OnLogout(Text reply) {
    m_IsLogin = false;
    ReportText(m_LogoutCallback, reply);
}

void CTaiwanSDK::OnPayResult(Text reply) {
    ReportJson(m_PayResultCallback, reply);
}

void CTaiwanSDK::OnAppExit(Text /*reply*/) {
    Report(m_AppExitCallback, true, nullptr);
}

void CTaiwanSDK::OnBindAccount(Text reply) {
    bool success = Succeeded(ParseReply(reply));
    if (success && m_BindLoginType == 2) (*m_LoginParams)[LoginType] = "google";
    if (success && m_BindLoginType == 1) (*m_LoginParams)[LoginType] = "facebook";
    ReportText(m_BindAccountCallback, reply);
}

void CTaiwanSDK::OnFacebookShare(Text reply) {
    ReportText(m_FacebookShareCallback, reply);
}
