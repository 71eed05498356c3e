#pragma once

#include <array>
#include <memory>
#include <string>

#include "engine/base/callback.h"
#include "engine/base/value.h"

// What became of an SDK operation.
struct CSDKResultData {
    bool result = false;
    // The reply's JSON or its text, as each operation says.
    engine::Value data;
};

namespace GameSDK {

using Callback = engine::Callback<const std::shared_ptr<CSDKResultData>&>;
// User id, token, login type, extra parameter, and two that nobody fills.
using LoginParams = std::shared_ptr<std::array<std::string, 6>>;

// The publisher's account, payment and reporting services. Each edition of the game has its own. The lists of further
// arguments are for editions that want some; nil will do.
class CSDKInterface {
 public:
    virtual ~CSDKInterface() = default;

    virtual std::string sdkName() const = 0;
    virtual std::string channelName() const = 0;
    virtual bool useThirdLogin() const = 0;
    virtual bool useThirdPayment() const = 0;
    // Whether ShowExitUI asks the player if they want to leave.
    virtual bool hasExitUI() const = 0;
    virtual bool isLogined() const = 0;
    virtual bool isTestUser() const = 0;
    // The game's page in the store.
    virtual std::string packageUrl() const = 0;

    virtual void InitSDK(const Callback& callback) = 0;
    virtual void RegisterAutoLogin(const Callback& callback) = 0;
    virtual void RegisterLogoutCallback(const Callback& callback) = 0;
    virtual void Login(const Callback& callback, const engine::Value& args) = 0;
    virtual LoginParams GetGameLoginParams(const engine::Value& args) = 0;
    virtual void Logout(const Callback& callback, const engine::Value& args) = 0;
    virtual void ShowSDKUI() = 0;
    virtual void HideSDKUI() = 0;
    virtual void RequestPayment(const std::string& productId, const Callback& callback) = 0;
    virtual void EventHook(const std::string& eventData, const Callback& callback) = 0;
    virtual void ShowExitUI() = 0;
    virtual std::string GetURL(const std::string& type) = 0;
    virtual void GetPackageURL(const std::string& data, const Callback& callback) = 0;
    virtual void Call(const std::string& apiName, const std::string& json, const Callback& callback) = 0;
    virtual int GetInt(const std::string& key, const std::string& json) = 0;
    virtual std::string GetString(const std::string& key, const std::string& json) = 0;
};

}  // namespace GameSDK
