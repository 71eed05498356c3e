#pragma once

#include "engine/objects/app.h"
#include "sdk/sdk_interface.h"

namespace engine {
class JavaObject;
}

// The services of the edition for Taiwan: calls a class of the publisher's Android SDK and turns its JSON replies into
// results. A reply or a request that lacks a member is an error of JSON, and nobody is called back.
class CTaiwanSDK final : public GameSDK::CSDKInterface {
    using Text = const std::string&;
    using Callback = GameSDK::Callback;

 public:
    // What a reply's "result" is when all went well.
    static constexpr int SUCCESS = 1;
    static constexpr int GAMEID = 32;

    // Another instance than the facade's.
    static CTaiwanSDK& instance() { return engine::Single<CTaiwanSDK>(); }
    // From now on the new instance hears the replies.
    CTaiwanSDK();

    std::string sdkName() const override;
    std::string channelName() const override { return "Quorlin"; }
    bool useThirdLogin() const override { return true; }
    bool useThirdPayment() const override { return true; }
    bool hasExitUI() const override { return false; }
    bool isLogined() const override { return m_IsLogin; }
    bool isTestUser() const override { return m_IsTestUser; }
    std::string packageUrl() const override { return m_PackageUrl; }

    // Reports success at once; the native side may answer a second time.
    void InitSDK(const Callback& callback) override;
    void RegisterAutoLogin(const Callback& callback) override { m_LoginCallback = callback; }
    void RegisterLogoutCallback(const Callback& callback) override { m_LogoutCallback = callback; }
    void Login(const Callback& callback, const engine::Value& args) override;
    GameSDK::LoginParams GetGameLoginParams(const engine::Value& /*args*/) override { return m_LoginParams; }
    // The registered callback is told, not this one.
    void Logout(const Callback& callback, const engine::Value& args) override;
    void ShowSDKUI() override {}
    void HideSDKUI() override {}
    // Takes the whole order as JSON.
    void RequestPayment(Text order, const Callback& callback) override;
    void EventHook(Text /*eventData*/, const Callback& /*callback*/) override {}
    void ShowExitUI() override {}
    std::string GetURL(Text /*type*/) override { return ""; }
    void GetPackageURL(Text /*data*/, const Callback& callback) override { m_CheckUpdateCallback = callback; }
    // Does nothing for unknown names.
    void Call(Text apiName, Text json, const Callback& callback) override;
    int GetInt(Text /*key*/, Text /*json*/) override { return 0; }
    // Knows "loginType" only.
    std::string GetString(Text key, Text json) override;

 private:
    void OnInit(Text reply);
    void OnLogin(Text reply);
    void OnLogout(Text reply);
    void OnPayResult(Text reply);
    void OnAntiAddiction(Text /*reply*/) {}
    void OnCheckNewVersion(Text /*reply*/) {}
    void OnGetServerList(Text /*reply*/) {}
    void OnAppExit(Text reply);
    void OnBindAccount(Text reply);
    void OnFacebookShare(Text reply);

    bool m_IsLogin = false;
    bool m_IsTestUser = false;
    std::string m_PackageUrl;
    // The kind of account that is being bound: 1 or 2.
    int m_BindLoginType = 0;
    GameSDK::LoginParams m_LoginParams;
    Callback m_InitCallback, m_LoginCallback, m_LogoutCallback, m_PayResultCallback, m_CheckUpdateCallback,
        m_AppExitCallback, m_BindAccountCallback, m_FacebookShareCallback;
    std::shared_ptr<engine::JavaObject> m_NaviteObject;
};
