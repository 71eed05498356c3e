// Fills the placeholders of the data's texts: "{0} of {1:000}", with "{{" and "}}" for braces.
#pragma once

#include <array>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/value.h"

namespace engine {

// Thrown for a malformed placeholder, and for one whose argument is missing.
struct FormatError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::string FormatList(std::string_view format, std::span<const Value> arguments);

// Every argument is written as Value::ToText does it. Numbers also take "000" (at least three digits), "F2" (two
// decimal places) and "N2" (the same, with commas between the thousands).
template <class... Arguments>
std::string Format(std::string_view format, const Arguments&... arguments) {
    return FormatList(format, std::array<Value, sizeof...(Arguments)>{Value(arguments)...});
}

}  // namespace engine
