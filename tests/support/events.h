#pragma once

#include <string>
#include <utility>
#include <vector>

// What components tell of themselves, in order.
inline std::vector<std::string> s_Events;

// The events since the last time.
inline std::vector<std::string> TakeEvents() {
    return std::exchange(s_Events, {});
}
