#pragma once

#include "sdk/sdk_manager.h"

namespace GameSDK {

// Stands in for a publisher's SDK in a build that has none. Starting it succeeds; everything else does nothing.
class CInnerSDK final : public CSDKInterface {
    using Text = const std::string&;

 public:
    std::string sdkName() const override { return CSDKManager::SDK_Inner; }
    std::string channelName() const override { return "nosdk"; }
    bool useThirdLogin() const override { return false; }
    bool useThirdPayment() const override { return false; }
    bool hasExitUI() const override { return false; }
    bool isLogined() const override { return false; }
    bool isTestUser() const override { return true; }
    std::string packageUrl() const override { return ""; }

    void InitSDK(const Callback& callback) override {
        callback(std::make_shared<CSDKResultData>(CSDKResultData{true, nullptr}));
    }
    void RegisterAutoLogin(const Callback&) override {}
    void RegisterLogoutCallback(const Callback&) override {}
    void Login(const Callback&, const engine::Value&) override {}
    LoginParams GetGameLoginParams(const engine::Value&) override { return nullptr; }
    void Logout(const Callback&, const engine::Value&) override {}
    void ShowSDKUI() override {}
    void HideSDKUI() override {}
    void RequestPayment(Text, const Callback&) override {}
    void EventHook(Text, const Callback&) override {}
    void ShowExitUI() override {}
    std::string GetURL(Text) override { return ""; }
    void GetPackageURL(Text, const Callback&) override {}
    void Call(Text, Text, const Callback&) override {}
    int GetInt(Text, Text) override { return 0; }
    std::string GetString(Text, Text) override { return ""; }
};

}  // namespace GameSDK
