// JSON texts and values. at("name") reads a member and throws when it is absent; members keep their order.
#pragma once

#include <string>
#include <string_view>

#include <nlohmann/json.hpp>

#include "engine/base/json_fwd.h"

namespace engine {

// Null for an empty text. Throws for one that is not JSON, saying where, and for one nested without measure.
Json ParseJson(std::string_view text);
Json ParseJsonOrNull(std::string_view text);

// A value of any kind as a text holds it: without quotes, null as nothing, truth values as True and False, lists and
// objects as JSON.
std::string JsonToText(const Json& value);

}  // namespace engine
