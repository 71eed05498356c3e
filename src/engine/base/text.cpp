#include "engine/base/text.h"

#include <charconv>
#include <cmath>
#include <cstdlib>
#include <iterator>

#include <iconv.h>
#include <utf8.h>

#include "engine/base/regex.h"

namespace engine {

constexpr char32_t ReplacementCharacter = 0xFFFD;

std::string ValidText(std::string_view text) {
    if (utf8::is_valid(text.begin(), text.end())) return std::string(text);
    std::string valid;
    utf8::replace_invalid(text.begin(), text.end(), std::back_inserter(valid), ReplacementCharacter);
    return valid;
}

std::u16string ToUtf16(std::string_view text) {
    std::string valid = ValidText(text);
    std::u16string units;
    units.reserve(valid.size());
    utf8::unchecked::utf8to16(valid.begin(), valid.end(), std::back_inserter(units));
    return units;
}

std::string FromUtf16(std::u16string_view text) {
    auto isLead = [](char32_t unit) { return unit >= 0xD800 && unit < 0xDC00; };
    auto isTrail = [](char32_t unit) { return unit >= 0xDC00 && unit < 0xE000; };
    std::string result;
    result.reserve(text.size());
    for (size_t i = 0; i < text.size(); ++i) {
        char32_t character = text[i];
        if (isLead(character) && i + 1 < text.size() && isTrail(text[i + 1])) {
            character = 0x10000 + ((character - 0xD800) << 10) + (text[++i] - 0xDC00);
        } else if (isLead(character) || isTrail(character)) {
            character = ReplacementCharacter;
        }
        utf8::append(character, std::back_inserter(result));
    }
    return result;
}

int Utf16Length(std::string_view text) {
    return static_cast<int>(ToUtf16(text).size());
}

std::string Substring(std::string_view text, int start, int length) {
    std::u16string units = ToUtf16(text);
    int64_t end = int64_t{start} + length;
    if (start < 0 || length < 0 || end > static_cast<int64_t>(units.size())) {
        throw std::out_of_range(
            fmt::format("the text has {} characters, asked for {} from {}", units.size(), length, start));
    }
    return FromUtf16(std::u16string_view(units).substr(start, length));
}

std::string Substring(std::string_view text, int start) {
    return Substring(text, start, Utf16Length(text) - start);
}

static int PlaceInUnits(std::string_view text, size_t place) {
    return place == text.npos ? -1 : Utf16Length(text.substr(0, place));
}
int IndexOf(std::string_view text, std::string_view part) {
    return PlaceInUnits(text, text.find(part));
}
int LastIndexOf(std::string_view text, std::string_view part) {
    return PlaceInUnits(text, text.rfind(part));
}

int CompareOrdinal(std::string_view a, std::string_view b) {
    return ToUtf16(a).compare(ToUtf16(b));
}

bool ContainsIgnoringCase(std::string_view text, std::string_view part) {
    return Regex(part, Regex::Literal | Regex::IgnoreCase).IsMatch(text);
}

std::string Trim(std::string_view text) {
    auto isSpace = [](char32_t c) {
        return (c >= 0x09 && c <= 0x0D) || c == 0x20 || c == 0x85 || c == 0xA0 || c == 0x1680 ||
               (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
    };
    std::string valid = ValidText(text);
    auto start = valid.begin();
    auto end = valid.end();
    while (start != end && isSpace(utf8::unchecked::peek_next(start))) utf8::unchecked::next(start);
    while (start != end) {
        auto last = end;
        if (!isSpace(utf8::unchecked::prior(last))) break;
        end = last;
    }
    return {start, end};
}

std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower) c = c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c;
    return lower;
}

std::string ReplaceAll(std::string_view text, std::string_view old, std::string_view replacement) {
    return old.empty() ? std::string(text) : Join(Split(text, old), replacement);
}

std::vector<std::string> Split(std::string_view text, std::string_view separator, EmptyParts empty) {
    std::vector<std::string> parts;
    size_t start = 0;
    while (start != text.npos) {
        size_t end = separator.empty() ? text.npos : text.find(separator, start);
        std::string_view part = text.substr(start, end - start);
        if (!part.empty() || empty == EmptyParts::Keep) parts.emplace_back(part);
        start = end == text.npos ? end : end + separator.size();
    }
    return parts;
}

std::vector<std::string> Split(std::string_view text, char separator, EmptyParts empty) {
    return Split(text, std::string_view(&separator, 1), empty);
}

std::vector<std::string> SplitIgnoringCase(std::string_view text, std::string_view separator) {
    std::vector<std::string> parts;
    size_t start = 0;
    if (!separator.empty()) {
        for (const Regex::Match& match : Regex(separator, Regex::Literal | Regex::IgnoreCase).FindAll(text)) {
            parts.emplace_back(text.substr(start, match.Start - start));
            start = match.Start + match.Length;
        }
    }
    parts.emplace_back(text.substr(start));
    return parts;
}

// Cuts the white space and a plus sign, which std::from_chars doesn't take.
static std::string_view NumberIn(std::string_view text) {
    constexpr std::string_view Space = " \t\n\v\f\r";
    text.remove_prefix(std::min(text.find_first_not_of(Space), text.size()));
    text = text.substr(0, text.find_last_not_of(Space) + 1);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    return text;
}

template <class Number>
static bool ReadInteger(std::string_view text, Number& number) {
    text = NumberIn(text);
    const char* end = text.data() + text.size();
    auto [stop, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stop == end;
}
bool ReadNumber(std::string_view text, int64_t& number) {
    return ReadInteger(text, number);
}
bool ReadNumber(std::string_view text, uint64_t& number) {
    return ReadInteger(text, number);
}

template <class Number>
static bool ReadFloat(std::string_view text, Number& number) {
    text = NumberIn(text);
    if (text.find_first_not_of("0123456789.eE+-") != text.npos) return false;
    const char* end = text.data() + text.size();
    auto [stop, error] = std::from_chars(text.data(), end, number);
    if (stop != end) return false;
    if (error != std::errc::result_out_of_range) return error == std::errc();
    // A number that is too large fails, one that is too small is 0.
    number = 0;
    return std::abs(std::strtold(std::string(text).c_str(), nullptr)) < 1;
}
bool ReadNumber(std::string_view text, float& number) {
    return ReadFloat(text, number);
}
bool ReadNumber(std::string_view text, double& number) {
    return ReadFloat(text, number);
}

// Converts character by character; what the other encoding lacks or can't read becomes "?".
static std::string Convert(std::string_view text, const char* from, const char* to) {
    iconv_t converter = iconv_open(to, from);
    if (converter == iconv_t(-1)) throw std::runtime_error(fmt::format("the system can't convert {} to {}", from, to));
    std::string result(text.size() * 3, 0);
    char* in = const_cast<char*>(text.data());
    char* out = result.data();
    size_t inLeft = text.size();
    size_t outLeft = result.size();
    while (inLeft > 0 && iconv(converter, &in, &inLeft, &out, &outLeft) == size_t(-1)) {
        *out++ = '?';
        --outLeft;
        do {
            ++in;
            --inLeft;
        } while (inLeft > 0 && (*in & 0xC0) == 0x80);
    }
    iconv_close(converter);
    result.resize(out - result.data());
    return result;
}

std::string EncodeGb2312(std::string_view text) {
    return Convert(ValidText(text), "UTF-8", "GB2312");
}
std::string DecodeGb2312(std::string_view bytes) {
    return Convert(bytes, "GB2312", "UTF-8");
}

}  // namespace engine
