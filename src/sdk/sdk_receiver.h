#pragma once

#include "engine/objects/component.h"

// Hears the native side's replies, on the first scene's object "SDKObject": a method for each kind.
class CTaiwanSDKCallback final : public engine::Component {
    using Text = const std::string&;

 public:
    void Awake() override;

    void InitCallback(Text reply);
    void LoginCallback(Text reply);
    void LogoutCallback(Text reply);
    void PayCallback(Text reply);
    void ExitCallback(Text reply);
    void BindAccountCallback(Text reply);
    void FacebookShareCallback(Text reply);

    // The account's secrets stay out of the log.
    static void Log(Text name, Text message);
};

// Hears replies of all kinds, told apart by their "op".
class CSDKReceiver final : public engine::Component {
 public:
    void Awake() override;
    void OnMessageReceived(const std::string& json);
};
