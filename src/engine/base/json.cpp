/*
 * Reads JSON texts and writes values back as plain text. ParseJson measures the nesting before the
 * parser runs, because the later recursion over a very deep value could exhaust the stack.
 */
#include "engine/base/json.h"

#include <fmt/format.h>

#include "engine/base/text.h"

namespace engine {

Json ParseJson(std::string_view text) {
    if (Trim(text).empty()) return Json();
    // Copying, printing and reading a value all go down by recursion.
    constexpr int GreatestDepth = 200;
    int depth = 0;
    bool inText = false;
    for (size_t i = 0; i < text.size(); ++i) {
        char letter = text[i];
        if (letter == '"') inText = !inText;
        // Skips the escaped letter, so that \" doesn't end the text. Brackets inside texts don't
        // count as levels.
        if (letter == '\\') ++i;
        if (!inText) depth += (letter == '[' || letter == '{') - (letter == ']' || letter == '}');
        if (depth > GreatestDepth)
            throw std::invalid_argument(
                fmt::format("expected JSON of at most {} levels, found a deeper one", GreatestDepth));
    }
    return Json::parse(text);
}

// Broken, too deeply nested and empty texts all give null here; a caller can't tell them apart.
Json ParseJsonOrNull(std::string_view text) try { return ParseJson(text); } catch (const std::exception&) {
    return Json();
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
            // Bytes that are not valid UTF-8 are replaced; by default dump would throw for them.
            return value.dump(-1, ' ', false, Json::error_handler_t::replace);
    }
}

}  // namespace engine
