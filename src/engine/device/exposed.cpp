/*
 * Registers the device and its two enums, with the run's single Device as "Instance". The plain
 * values are read-only from outside; the clipboard goes through its getter and setter, which
 * choose between SDL and the stored text.
 */
#include "engine/exposed.h"
#include "engine/device/device.h"
#include "engine/members/describe.h"
#include "engine/objects/app.h"

namespace engine {

void ExposeDevice() {
    DescribeEnum<Platform>("Platform");
    DescribeEnum<Reachability>("Reachability");
    Describe<Device>("Device")
        .Property<[]() -> Device& { return Single<Device>(); }>("Instance")
        .ReadOnly<&Device::Platform, &Device::Name, &Device::Type, &Device::OperatingSystem, &Device::UniqueId,
                  &Device::MemoryMegabytes, &Device::ProcessorCount, &Device::QualityLevel, &Device::Battery,
                  &Device::Reachability>()
        .Property<&Device::PlatformText>()
        .Property<&Device::ClipboardText, &Device::SetClipboardText>()
        .Methods<&Device::Vibrate, &Device::OpenAddress, &Device::PlayFilm>();
}

}  // namespace engine
