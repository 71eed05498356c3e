// The guard around every callback that the engine makes.
#pragma once

#include <exception>

namespace engine {

// Writes the exception that is being handled to the log.
void ReportException();

// Runs the call; an exception ends it, is logged, and goes no further.
template <class Function>
void Guarded(Function&& call) {
    try {
        call();
    } catch (const std::exception&) {
        ReportException();
    }
}

}  // namespace engine
