#pragma once

// How full the device's battery is, from 0 to 1; 0 where that cannot be told.
class CBatteryInfo {
 public:
    static float GetBatteryLevel() { return GetBatteryLevelAndroid(); }
    static float GetBatteryLevelAndroid();
    static float GetBatteryLevelIOS() { return 0; }
};
