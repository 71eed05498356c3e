// Regular expressions over the characters of UTF-8 text.
#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct pcre2_real_code_8;

namespace engine {

// Not anchored. An expression that can't be understood is not valid and matches nothing.
class Regex {
 public:
    enum Options { None = 0, IgnoreCase = 1, Literal = 2 };

    // In bytes of the text.
    struct Match {
        size_t Start, Length;
    };

    explicit Regex(std::string_view pattern, int options = None);

    bool IsValid() const { return m_Code != nullptr; }
    bool IsMatch(std::string_view text) const;
    std::vector<Match> FindAll(std::string_view text) const;
    // Replaces every match; "$1" stands for what the first pair of parentheses took.
    std::string Replace(std::string_view text, std::string_view replacement) const;

 private:
    std::shared_ptr<pcre2_real_code_8> m_Code;
};

}  // namespace engine
