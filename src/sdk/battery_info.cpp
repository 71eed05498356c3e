#include "sdk/battery_info.h"

#include "core/logger.h"
#include "engine/device/device.h"
#include "engine/device/java_bridge.h"

float CBatteryInfo::GetBatteryLevelAndroid() {
    if (engine::Single<engine::Device>().Platform != engine::Platform::Android) return 0;
    try {
        engine::JavaBridge& bridge = *engine::Single<engine::Java>().Bridge;
        auto activity = bridge.CurrentActivity();
        auto intent = bridge.LastIntent(*activity, "android.intent.action.BATTERY_CHANGED");
        int level = intent->IntegerExtra("level", -1);
        int scale = intent->IntegerExtra("scale", -1);
        return level == -1 || scale == -1 || scale == 0 ? 0 : float(level) / float(scale);
    } catch (const std::exception& exception) {
        Logger::LogError(std::string("读取android设备电量失败:::") + exception.what());
        return 0;
    }
}
