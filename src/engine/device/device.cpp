#include "engine/device/device.h"

#include <SDL.h>
#include <sys/utsname.h>
#include <unistd.h>

#include "engine/base/codecs.h"
#include "engine/files/file.h"
#include "engine/log/log.h"

namespace engine {

Device::Device() {
    utsname system{};
    uname(&system);
    Name = system.nodename;
    Type = "Desktop";
    OperatingSystem = std::string(system.sysname) + " " + system.release;
    // The machine's own id is nobody's business; its digest tells machines apart as well.
    UniqueId = LowerHex(Md5(File::TryReadText("/etc/machine-id").value_or(Name)));
    ProcessorCount = int(sysconf(_SC_NPROCESSORS_ONLN));
    MemoryMegabytes = int(sysconf(_SC_PHYS_PAGES) / (1024 * 1024 / sysconf(_SC_PAGESIZE)));
}

const char* Device::PlatformText() const {
    return Platform == Platform::Ios ? "ios" : "android";
}

std::string Device::ClipboardText() const {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return m_Clipboard;
    char* text = SDL_GetClipboardText();
    std::string result = text ? text : "";
    SDL_free(text);
    return result;
}

void Device::SetClipboardText(const std::string& text) {
    m_Clipboard = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

void Device::OpenAddress(const std::string& address) {
    // Scripts name the address, and other kinds of addresses may start a program.
    if (!address.starts_with("http://") && !address.starts_with("https://"))
        return LogError("Expected the address of a web page, found \"" + address + "\"");
    OpenedAddresses.push_back(address);
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_OpenURL(address.c_str());
}

}  // namespace engine
