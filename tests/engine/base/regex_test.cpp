#include "engine/base/regex.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Regex, MatchesCharactersAnywhere) {
    const struct {
        const char* pattern;
        const char* text;
        bool matches;
    } cases[] = {
        {"铁.剑", "大铁长剑", true},
        {"^.$", "😀", true},
        {"sword", "Sword", false},
        {"", "any", true},
        {"[", "[", false},
        {"a",
         "\xFF"
         "a",
         true},
    };
    for (const auto& c : cases) EXPECT_EQ(Regex(c.pattern).IsMatch(c.text), c.matches) << c.pattern;
    EXPECT_TRUE(Regex("^a+$", Regex::IgnoreCase).IsMatch("aAa"));
    EXPECT_FALSE(Regex("(").IsValid());
}

TEST(Regex, FindsAndReplacesAllMatches) {
    std::string places;
    for (const auto& match : Regex("中+|$").FindAll("a中中b中"))
        places += fmt::format("{}+{} ", match.Start, match.Length);
    EXPECT_EQ(places, "1+6 8+3 11+0 ");
    EXPECT_EQ(Regex("(\\d)(\\d)").Replace("12 34", "$2<long replacement>$1"),
              "2<long replacement>1 4<long replacement>3");
    EXPECT_EQ(Regex("a").Replace("aba", "$"), "$b$");
    EXPECT_EQ(Regex("(").Replace("a(", "x"), "a(");
}

}  // namespace engine
