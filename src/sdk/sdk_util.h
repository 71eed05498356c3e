#pragma once

#include <string>

#include "engine/base/value.h"
#include "engine/objects/scene_object.h"

namespace GameSDK {

// For code of the SDKs: a log line, the device's names, and an object that runs routines for those who have none.
class CSDKUtil {
 public:
    static void Log(const engine::Value::List& args);
    // A reply for the log. With the login's token and extra parameter anyone could play on the account.
    static std::string WithoutSecrets(const std::string& reply);

    static engine::Ref<engine::SceneObject> gameObject();
    static engine::Routine StartCoroutine(const engine::Routine& routine);
    static void StopCoroutine(const engine::Routine& routine);

    static std::string deviceName();
    static std::string deviceId();
    static std::string deviceType();
    static std::string IMEI();

 private:
    class _InnerBehaviour;
    static engine::Ref<_InnerBehaviour> Behaviour();
};

}  // namespace GameSDK
