#include "sdk/local_notification_manager.h"

#include "engine/base/date_time.h"
#include "engine/device/java_bridge.h"
#include "engine/log/log.h"

engine::JavaClass& CLocalNotificationManager::Plugin() {
    if (!pluginClass) pluginClass = engine::Single<engine::Java>().Bridge->FindClass("com.Dovrelle.Kwtn.SDKTools");
    return *pluginClass;
}

void CLocalNotificationManager::Init() {
    if (init) return;
    init = true;
    ClearLocalNotification();
}

void CLocalNotificationManager::ClearLocalNotification() {
    Plugin().CallStatic("RemoveAllLocalNotification");
}

void CLocalNotificationManager::AddLocalNotification(int id, const std::string& content, int64_t deltaSeconds,
                                                     int64_t intervalSeconds) {
    // Throws for a wild number, before anything is scheduled.
    auto time = engine::DateTime::Now() + engine::DateTime::FromUnixSeconds(deltaSeconds).SinceUnixEpoch();
    Plugin().CallStatic("AddLocalNotification", {id, content, deltaSeconds, intervalSeconds});
    engine::LogText("[LocalNotification] Scheduling a new notification of Type: " + std::to_string(id) + " at " +
                    time.ToText() + " with Message: '" + content + "'.");
}

void CLocalNotificationManager::RemoveLocalNotification(int id) {
    Plugin().CallStatic("RemoveLocalNotification", {id});
    engine::LogText("[LocalNotification] Removed scheduled notification of Type: " + std::to_string(id) + ".");
}
