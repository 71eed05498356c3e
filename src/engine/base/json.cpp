#include "engine/base/json.h"

#include <fmt/format.h>

#include "engine/base/text.h"

namespace engine {

Json ParseJson(std::string_view text) {
    return Trim(text).empty() ? Json() : Json::parse(text);
}

std::string JsonToText(const Json& value) {
    switch (value.type()) {
        case Json::value_t::null:
            return "";
        case Json::value_t::string:
            return value.get<std::string>();
        case Json::value_t::boolean:
            return value.get<bool>() ? "True" : "False";
        case Json::value_t::number_float:
            return fmt::format("{}", value.get<double>());
        default:
            return value.dump(-1, ' ', false, Json::error_handler_t::replace);
    }
}

}  // namespace engine
