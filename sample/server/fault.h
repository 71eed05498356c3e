#pragma once

#include <chrono>
#include <cstddef>
#include <optional>

namespace sample {

// How a server misbehaves.
struct Fault {
    std::chrono::milliseconds Delay{};    // before each answer
    std::optional<size_t> CutAfter = {};  // a connection ends after so many bytes of answers
    bool Refuses = false;                 // nobody gets a connection
};

}  // namespace sample
