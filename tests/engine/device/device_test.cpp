#include "engine/device/device.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Device, OpensOnlyWebPages) {
    Device device;
    for (const char* address : {"file:///usr/bin/true", "/usr/bin/true", "https://www.example.com", "steam://run/1"})
        device.OpenAddress(address);
    EXPECT_EQ(device.OpenedAddresses, std::vector<std::string>{"https://www.example.com"});
}

}  // namespace engine
