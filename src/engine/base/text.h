// Text is UTF-8 everywhere. Lengths and places that users see count UTF-16 units, as the scripts and tables do.
// What is not valid UTF-8 reads as U+FFFD. For "starts with" and "ends with" std::string has members.
#pragma once

#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include <fmt/format.h>

namespace engine {

// The text with U+FFFD for what is not UTF-8.
std::string ValidText(std::string_view text);
std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view text);

int Utf16Length(std::string_view text);
// Half a surrogate pair at either end becomes U+FFFD. A range outside the text throws std::out_of_range.
std::string Substring(std::string_view text, int start, int length);
std::string Substring(std::string_view text, int start);
// -1 when the part is not there.
int IndexOf(std::string_view text, std::string_view part);
int LastIndexOf(std::string_view text, std::string_view part);

// By UTF-16 units, whatever the language: below, equal to or above 0.
int CompareOrdinal(std::string_view a, std::string_view b);
inline bool Contains(std::string_view text, std::string_view part) {
    return text.find(part) != text.npos;
}
bool ContainsIgnoringCase(std::string_view text, std::string_view part);

// Takes all of Unicode's white space off both ends.
std::string Trim(std::string_view text);
// Changes the letters A to Z only, as names of files and bundles are compared.
std::string LowerCase(std::string_view text);
std::string ReplaceAll(std::string_view text, std::string_view old, std::string_view replacement);

enum class EmptyParts { Keep, Drop };
std::vector<std::string> Split(std::string_view text, std::string_view separator, EmptyParts empty = EmptyParts::Keep);
std::vector<std::string> Split(std::string_view text, char separator, EmptyParts empty = EmptyParts::Keep);
std::vector<std::string> SplitIgnoringCase(std::string_view text, std::string_view separator);

// Texts or numbers.
template <class List>
std::string Join(const List& parts, std::string_view separator) {
    return fmt::format("{}", fmt::join(parts, separator));
}

bool ReadNumber(std::string_view text, int64_t& number);
bool ReadNumber(std::string_view text, uint64_t& number);
bool ReadNumber(std::string_view text, float& number);
bool ReadNumber(std::string_view text, double& number);

// The decimal number that the whole text is, with white space around it allowed: an integer of any width, a float or
// a double. Nothing when it is something else or does not fit.
template <class Number>
std::optional<Number> TryParse(std::string_view text) {
    if constexpr (std::is_floating_point_v<Number>) {
        Number number = 0;
        return ReadNumber(text, number) ? std::optional(number) : std::nullopt;
    } else {
        std::conditional_t<std::is_signed_v<Number>, int64_t, uint64_t> number = 0;
        if (!ReadNumber(text, number) || !std::in_range<Number>(number)) return {};
        return static_cast<Number>(number);
    }
}

// Like TryParse, but throws std::invalid_argument.
template <class Number>
Number Parse(std::string_view text) {
    if (auto number = TryParse<Number>(text)) return *number;
    throw std::invalid_argument(fmt::format("expected a number, found \"{}\"", text));
}

// GB2312 lacks many characters: each of those becomes "?".
std::string EncodeGb2312(std::string_view text);
std::string DecodeGb2312(std::string_view bytes);

}  // namespace engine
