#pragma once

#include <string>
#include <utility>
#include <vector>

// What components tell of themselves, in its order.
inline std::vector<std::string> s_Events;

// Those since the last time.
inline std::vector<std::string> TakeEvents() {
    return std::exchange(s_Events, {});
}
