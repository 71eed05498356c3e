#pragma once

#include "engine/objects/app.h"
#include "sdk/sdk_interface.h"

// The one way to the publisher's services, for the client and its scripts. Writes down every call and hands it to the
// edition's own object.
class CSDKManager {
    using Text = const std::string&;
    using Callback = GameSDK::Callback;

 public:
    static CSDKManager& Instance() { return engine::Single<CSDKManager>(); }

    // What the native side reports, as JSON. The edition's object listens.
    using MessageDelegate = engine::Callback<const std::string&>;
    MessageDelegate onLogin, onLogout, onInit, onPayResult, onAntiAddiction, onCheckNewVersion, onGetServerList,
        onAppExit;

    // Where editions differ, the client compares sdkName with these.
    static constexpr const char* SDK_Inner = "inner";
    static constexpr const char* SDK_Tarsk = "Tarsk";
    static constexpr const char* SDK_Ombrel = "Ombrel";
    static constexpr const char* SDK_TW = "Quorlin";

    // The edition's object, made at its first use.
    static GameSDK::CSDKInterface& sdk();

    static std::string sdkName() { return sdk().sdkName(); }
    static std::string channelName() { return sdk().channelName(); }
    static bool useThirdLogin() { return sdk().useThirdLogin(); }
    static bool useThirdPayment() { return sdk().useThirdPayment(); }
    static bool isLogined() { return sdk().isLogined(); }
    static std::string packageUrl() { return sdk().packageUrl(); }

    static void InitSDK(const Callback& callback);
    static void RegisterAutoLogin(const Callback& callback);
    static void RegisterLogoutCallback(const Callback& callback);
    static void Login(const Callback& callback, const engine::Value& args);
    static GameSDK::LoginParams GetGameLoginParams(const engine::Value& args);
    static void Logout(const Callback& callback, const engine::Value& args);
    static void ShowSDKUI();
    static void HideSDKUI();
    static void RequestPayment(Text productId, const Callback& callback);
    static void EventHook(Text eventName, const Callback& callback = nullptr);
    static void ShowExitUI();
    static std::string GetURL(Text type);
    static void GetPackageURL(Text data, const Callback& callback);
    static void Call(Text apiName, Text json, const Callback& callback);
    static int GetInt(Text key, Text json) { return sdk().GetInt(key, json); }
    static std::string GetString(Text key, Text json) { return sdk().GetString(key, json); }

 private:
    std::unique_ptr<GameSDK::CSDKInterface> m_sdk;
};
