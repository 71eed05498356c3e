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
        .ReadOnly<&Device::Platform>("Platform")
        .ReadOnly<&Device::Name>("Name")
        .ReadOnly<&Device::Type>("Type")
        .ReadOnly<&Device::OperatingSystem>("OperatingSystem")
        .ReadOnly<&Device::UniqueId>("UniqueId")
        .ReadOnly<&Device::MemoryMegabytes>("MemoryMegabytes")
        .ReadOnly<&Device::ProcessorCount>("ProcessorCount")
        .ReadOnly<&Device::QualityLevel>("QualityLevel")
        .ReadOnly<&Device::Battery>("Battery")
        .ReadOnly<&Device::Reachability>("Reachability")
        .Property<&Device::PlatformText>("PlatformText")
        .Property<&Device::ClipboardText, &Device::SetClipboardText>("ClipboardText")
        .Method<&Device::Vibrate>("Vibrate")
        .Method<&Device::OpenAddress>("OpenAddress")
        .Method<&Device::PlayFilm>("PlayFilm");
}

}  // namespace engine
