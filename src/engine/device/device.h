// The device that the client runs on.
#pragma once

#include <string>
#include <vector>

#include "engine/base/enum_names.h"

namespace engine {

NAMED_ENUM(Platform, Other, Android, Ios);
NAMED_ENUM(Reachability, None, Carrier, LocalNetwork);

// What the device says of itself, and the little that it does on request. The values are those of this machine; a test
// sets them as it likes. One for the run.
class Device {
 public:
    Device();

    engine::Platform Platform = Platform::Other;
    std::string Name, Type, OperatingSystem;
    // The same in every run on this machine.
    std::string UniqueId;
    int MemoryMegabytes = 0;
    int ProcessorCount = 1;
    int QualityLevel = 0;
    // 0 to 1; 0 when unknown.
    float Battery = 0;
    engine::Reachability Reachability = Reachability::LocalNetwork;

    // "ios", and "android" for everything else: any other device runs the Android edition.
    const char* PlatformText() const;

    std::string ClipboardText() const;
    void SetClipboardText(const std::string& text);
    void Vibrate() { ++VibrationCount; }
    void OpenAddress(const std::string& address);
    // The film ends at once where nothing can play it.
    void PlayFilm(const std::string& path) { Films.push_back(path); }

    // What has been asked for, in order.
    int VibrationCount = 0;
    std::vector<std::string> OpenedAddresses, Films;

 private:
    std::string m_Clipboard;
};

}  // namespace engine
