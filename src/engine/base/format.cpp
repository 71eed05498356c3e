/*
 * Builds a text from a format and its arguments. FormatList copies the plain stretches and hands
 * what stands between two braces to PlaceholderText, which picks the argument and, when a style
 * follows, lets StyledText write it. Styling works on strings of decimal digits instead of doing
 * arithmetic, so rounding goes by the digits that a reader would see.
 */
#include "engine/base/format.h"

#include <charconv>

#include "engine/base/text.h"

namespace engine {

namespace {

struct NumberStyle {
    size_t Digits = 1, Places = 0;
    bool HasCommas = false;
};

NumberStyle ReadStyle(std::string_view text) {
    if (text.find_first_not_of('0') == text.npos) return {text.size(), 0, false};
    // The text has at least one letter here, since an empty style never gets this far. Reading
    // into uint8_t keeps the places at 255 or fewer.
    auto places = TryParse<uint8_t>(text.substr(1));
    if ((text[0] != 'F' && text[0] != 'N') || !places) {
        throw FormatError(fmt::format("expected a number format such as 000, F2 or N0, found \"{}\"", text));
    }
    return {1, *places, text[0] == 'N'};
}

// The shortest decimal digits that read back to the number, without an exponent. Nothing for what is no number.
std::string DecimalDigits(const Value& value) {
    return std::visit(
        [](const auto& data) -> std::string {
            using Data = std::decay_t<decltype(data)>;
            if constexpr (std::is_floating_point_v<Data>) {
                if (!std::isfinite(data)) return "";
                // Room for every double: the largest has 309 digits, and the smallest, with its
                // sign and leading zeros, stays under 330 characters.
                std::array<char, 400> text;
                return {text.data(), std::to_chars(text.begin(), text.end(), data, std::chars_format::fixed).ptr};
            } else if constexpr (std::is_integral_v<Data> && !std::is_same_v<Data, bool>) {
                return std::to_string(data);
            } else {
                return "";
            }
        },
        value.Data());
}

// Cuts the fraction of a decimal number to its places. Halves go up, as people round what they read.
void RoundDigits(std::string& whole, std::string& fraction, size_t places) {
    // Only the first digit cut off decides. 2.675 at two places becomes 2.68, although the double
    // itself lies slightly below the half.
    bool goesUp = fraction.size() > places && fraction[places] >= '5';
    // This also pads: 5 becomes 50 at two places.
    fraction.resize(places, '0');
    // The carry runs from the last decimal leftward and on into the whole part, as long as it
    // meets nines. 9.995 at two places turns 99 into 00 and 9 into 0; the 1 put in front
    // afterwards makes it 10.00.
    for (std::string* part : {&fraction, &whole}) {
        for (size_t i = part->size(); goesUp && i-- > 0;) {
            goesUp = (*part)[i] == '9';
            (*part)[i] = goesUp ? '0' : char((*part)[i] + 1);
        }
    }
    if (goesUp) whole.insert(0, 1, '1');
}

std::string StyledText(const Value& value, std::string_view style) {
    std::string digits = DecimalDigits(value);
    // What is no finite number ignores its style, which isn't even checked.
    if (digits.empty()) return value.ToText();
    NumberStyle wanted = ReadStyle(style);
    bool isNegative = digits[0] == '-';
    size_t point = std::min(digits.find('.'), digits.size());
    std::string whole = digits.substr(isNegative, point - isNegative);
    std::string fraction = point < digits.size() ? digits.substr(point + 1) : "";
    RoundDigits(whole, fraction, wanted.Places);

    // The sign doesn't count as a digit: -7 with 000 gives -007.
    if (whole.size() < wanted.Digits) whole.insert(0, wanted.Digits - whole.size(), '0');
    // Going from right to left keeps the places still to come valid: 1234567 becomes 1234,567 and
    // then 1,234,567.
    for (size_t i = whole.size(); wanted.HasCommas && i > 3;) whole.insert(i -= 3, 1, ',');
    std::string text = fraction.empty() ? whole : whole + "." + fraction;
    // Decided after rounding, so that -0.4 with F0 reads 0 and not -0.
    bool isZero = text.find_first_of("123456789") == text.npos;
    return isNegative && !isZero ? "-" + text : text;
}

// The text for what stands between the braces: a number, and perhaps a colon with a style.
std::string PlaceholderText(std::string_view placeholder, std::span<const Value> arguments) {
    size_t colon = std::min(placeholder.find(':'), placeholder.size());
    auto index = TryParse<size_t>(placeholder.substr(0, colon));
    if (!index) throw FormatError(fmt::format("expected the number of an argument, found {{{}}}", placeholder));
    if (*index >= arguments.size()) {
        throw FormatError(fmt::format("the text asks for argument {}, but there are {}", *index, arguments.size()));
    }
    // Without a colon, or with nothing after it, the style is empty and the argument is written
    // plainly.
    std::string_view style = placeholder.substr(std::min(colon + 1, placeholder.size()));
    return style.empty() ? arguments[*index].ToText() : StyledText(arguments[*index], style);
}

}  // namespace

std::string FormatList(std::string_view format, std::span<const Value> arguments) {
    std::string text;
    size_t next = 0;
    while (true) {
        size_t brace = std::min(format.find_first_of("{}", next), format.size());
        text += format.substr(next, brace - next);
        if (brace == format.size()) return text;
        // Doubled braces are tested before placeholders, so {{0}} gives {0} as plain text. A
        // single closing brace out here has no partner and throws below.
        if (format.substr(brace + 1).starts_with(format[brace])) {
            text += format[brace];
            next = brace + 2;
            continue;
        }
        size_t end = format[brace] == '{' ? format.find('}', brace) : format.npos;
        if (end == format.npos) throw FormatError(fmt::format("a brace stands alone in \"{}\"", format));
        text += PlaceholderText(format.substr(brace + 1, end - brace - 1), arguments);
        next = end + 1;
    }
}

}  // namespace engine
