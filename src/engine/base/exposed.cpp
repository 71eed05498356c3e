/*
 * Describes the text functions and the Json type to scripts. Members read through Get pass through
 * ToValue, which unwraps texts, truth values and numbers, while Parse returns even a lone number
 * as a Json.
 */
#include "engine/exposed.h"
#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/members/describe.h"

namespace engine {

namespace {

// Holds the text functions for scripts: Text.Length("...")
struct Text {};

// Kinds that scripts have values for arrive as such; lists and objects as Json.
Value ToValue(const Json& json) {
    switch (json.type()) {
        case Json::value_t::null:
            return {};
        case Json::value_t::boolean:
            return json.get<bool>();
        case Json::value_t::string:
            return json.get<std::string>();
        case Json::value_t::array:
        case Json::value_t::object:
            // A script gets its own copy of the list or object, so changes to it don't reach the
            // Json it was read from.
            return std::make_shared<Json>(json);
        default:
            // Integers land here too and become doubles, which are exact only up to 2^53.
            return json.get<double>();
    }
}

}  // namespace

void ExposeBase() {
    using View = std::string_view;
    Describe<Text>("Text")
        .Method<&Utf16Length>("Length")
        .Methods<Takes<View, int>(&Substring), Takes<View, int, int>(&Substring), &IndexOf, &Trim>()
        .Method<&ReplaceAll>("Replace")
        .Method<[](View text, View separator) { return Split(text, separator); }>("Split");
    // Get throws for an absent name or index, as at does. A negative index becomes a huge size_t
    // and so fails the same way.
    Describe<Json>("Json")
        .Text<&JsonToText>()
        .Method<[](View text) { return std::make_shared<Json>(ParseJson(text)); }>("Parse")
        .Method<&JsonToText>("ToText")
        .Property<[](const Json& self) { return int(self.size()); }>("Count")
        .Method<[](const Json& self, const std::string& name) { return self.contains(name); }>("Has")
        .Method<[](const Json& self, const std::string& name) { return ToValue(self.at(name)); }>("Get")
        .Method<[](const Json& self, int index) { return ToValue(self.at(size_t(index))); }>("Get");
}

}  // namespace engine
