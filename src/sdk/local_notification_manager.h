#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/objects/component.h"

namespace engine {
class JavaClass;
}

// The reminders that the device shows while the game is closed. The scripts schedule them.
class CLocalNotificationManager final : public engine::Component {
 public:
    // Whether those of earlier runs have been cleared.
    bool init = false;

    void Awake() override { Plugin(); }

    // Clears them, once in a run.
    void Init();
    void ClearLocalNotification();
    void AddLocalNotification(int id, const std::string& content, int64_t deltaSeconds, int64_t intervalSeconds);
    void RemoveLocalNotification(int id);

 private:
    // Throws while the device has no such class.
    engine::JavaClass& Plugin();

    std::shared_ptr<engine::JavaClass> pluginClass;
};
