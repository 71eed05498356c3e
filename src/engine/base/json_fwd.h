#pragma once

#include <nlohmann/json_fwd.hpp>

namespace engine {

// Keeps the order of members.
using Json = nlohmann::ordered_json;

}  // namespace engine
