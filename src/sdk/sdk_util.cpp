#include "sdk/sdk_util.h"

#include "core/logger.h"
#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/device/java_bridge.h"

using engine::Ref;
using engine::SceneObject;
using engine::Single;

namespace GameSDK {

// Carries the routines.
class CSDKUtil::_InnerBehaviour final : public engine::Component {};

Ref<CSDKUtil::_InnerBehaviour> CSDKUtil::Behaviour() {
    struct Slot {
        Ref<_InnerBehaviour> m_Behaviour;
        Slot() {
            auto object = SceneObject::Create("_SDKUtil");
            object->Marks = SceneObject::NotEditable;
            object->Survive();
            m_Behaviour = object->Add<_InnerBehaviour>();
        }
    };
    return Single<Slot>().m_Behaviour;
}

void CSDKUtil::Log(const engine::Value::List& args) {
    Behaviour();  // there from the first use on
    std::vector<std::string> texts;
    for (const engine::Value& arg : args) texts.push_back(arg.ToText());
    Logger::LogStep("****************" + engine::Join(texts, ", ") + "\n", engine::LogKind::Log);
}

Ref<SceneObject> CSDKUtil::gameObject() {
    return &Behaviour()->Host();
}

engine::Routine CSDKUtil::StartCoroutine(const engine::Routine& routine) {
    return Behaviour()->StartRoutine(routine);
}

void CSDKUtil::StopCoroutine(const engine::Routine& routine) {
    Behaviour()->StopRoutine(routine);
}

std::string CSDKUtil::deviceName() {
    return Single<engine::Device>().Name;
}

std::string CSDKUtil::deviceId() {
    return Single<engine::Device>().UniqueId;
}

std::string CSDKUtil::deviceType() {
    return Single<engine::Device>().Type;
}

std::string CSDKUtil::IMEI() {
    return Single<engine::Java>().Bridge->FindClass("com.Ilvaro.Zvlq.SDKTools")->CallStatic("GetIMEI").ToText();
}

std::string CSDKUtil::WithoutSecrets(const std::string& reply) {
    constexpr const char* Secrets[] = {"token", "extParamter"};
    if (std::ranges::none_of(Secrets, [&](const char* secret) { return engine::Contains(reply, secret); }))
        return reply;
    engine::Json json = engine::ParseJsonOrNull(reply);
    if (!json.is_object()) return "***";
    for (const char* secret : Secrets) {
        if (json.contains(secret)) json[secret] = "***";
    }
    return engine::JsonToText(json);
}

}  // namespace GameSDK
