/*
 * Grades the device by its memory and processor count and tells whether its memory is scarce,
 * reading both values from the engine at each call and keeping nothing.
 */
#include "core/player_setting_manager.h"

#include "core/logger.h"
#include "engine/device/device.h"
#include "engine/objects/app.h"

using enum CPlayerSettingManager::GameQualityLevel;

namespace {

// In MB. The limits are multiples of it.
constexpr int BaseMemorySize = 1024;

}  // namespace

CPlayerSettingManager::GameQualityLevel CPlayerSettingManager::GetCurrentModileSetting() const {
    const engine::Device& device = engine::Single<engine::Device>();
    int memory = device.MemoryMegabytes, processors = device.ProcessorCount;
    Logger::Log(
        fmt::format("GetCurrentAndroidQualitySetting::SystemInfo.systemMemorySize:::{}::::SystemInfo."
                    "processorCount:::{}",
                    memory, processors));
    // The weaker value decides: 8 processors with 3072 MB still give Low, and 4 processors with
    // 8192 MB give Middle.
    if (processors < 4 || memory <= 3 * BaseMemorySize) return TYPE_GAME_LEVEL_Low;
    if (processors < 6 || memory < 5 * BaseMemorySize) return TYPE_GAME_LEVEL_Middle;
    return TYPE_GAME_LEVEL_High;
}

bool CPlayerSettingManager::IsClearResource() const {
    return engine::Single<engine::Device>().MemoryMegabytes <= 2 * BaseMemorySize;
}
