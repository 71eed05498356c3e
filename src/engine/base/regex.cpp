#include "engine/base/regex.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

namespace engine {

static PCRE2_SPTR Units(std::string_view text) {
    return reinterpret_cast<PCRE2_SPTR>(text.data() ? text.data() : "");
}

Regex::Regex(std::string_view pattern, int options) {
    uint32_t flags = PCRE2_UTF | PCRE2_MATCH_INVALID_UTF;
    if (options & IgnoreCase) flags |= PCRE2_CASELESS;
    flags |= options & Literal ? PCRE2_LITERAL : PCRE2_UCP;
    int error;
    size_t place;
    m_Code.reset(pcre2_compile(Units(pattern), pattern.size(), flags, &error, &place, nullptr), pcre2_code_free);
}

bool Regex::IsMatch(std::string_view text) const {
    if (!IsValid()) return false;
    std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> match(
        pcre2_match_data_create_from_pattern(m_Code.get(), nullptr), pcre2_match_data_free);
    return pcre2_match(m_Code.get(), Units(text), text.size(), 0, 0, match.get(), nullptr) >= 0;
}

std::vector<Regex::Match> Regex::FindAll(std::string_view text) const {
    std::vector<Match> matches;
    if (!IsValid()) return matches;
    // A substitution that changes nothing walks all matches, empty ones and line ends included.
    std::unique_ptr<pcre2_match_context, decltype(&pcre2_match_context_free)> context(
        pcre2_match_context_create(nullptr), pcre2_match_context_free);
    auto keep = [](pcre2_substitute_callout_block* found, void* list) {
        size_t start = found->ovector[0];
        static_cast<std::vector<Match>*>(list)->push_back({start, found->ovector[1] - start});
        return 0;
    };
    pcre2_set_substitute_callout(context.get(), keep, &matches);
    std::string unused(text.size() + 1, 0);
    size_t length = unused.size();
    pcre2_substitute(m_Code.get(), Units(text), text.size(), 0, PCRE2_SUBSTITUTE_GLOBAL, nullptr, context.get(),
                     Units("$0"), 2, reinterpret_cast<PCRE2_UCHAR*>(unused.data()), &length);
    return matches;
}

std::string Regex::Replace(std::string_view text, std::string_view replacement) const {
    if (!IsValid()) return std::string(text);
    uint32_t options = PCRE2_SUBSTITUTE_GLOBAL | PCRE2_SUBSTITUTE_OVERFLOW_LENGTH | PCRE2_SUBSTITUTE_UNSET_EMPTY;
    std::string result(text.size() + replacement.size() + 1, 0);
    while (true) {
        size_t length = result.size();
        int count =
            pcre2_substitute(m_Code.get(), Units(text), text.size(), 0, options, nullptr, nullptr, Units(replacement),
                             replacement.size(), reinterpret_cast<PCRE2_UCHAR*>(result.data()), &length);
        if (count == PCRE2_ERROR_NOMEMORY) {
            result.resize(length);
        } else if (count == PCRE2_ERROR_BADREPLACEMENT && !(options & PCRE2_SUBSTITUTE_LITERAL)) {
            options |= PCRE2_SUBSTITUTE_LITERAL;
        } else if (count < 0) {
            return std::string(text);
        } else {
            result.resize(length);
            return result;
        }
    }
}

}  // namespace engine
