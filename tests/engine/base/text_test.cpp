#include "engine/base/text.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Text, CountsAndCutsInUtf16Units) {
    const std::string text = "a中😀b";
    EXPECT_EQ(Utf16Length(text), 5);
    EXPECT_EQ(IndexOf(text, "b"), 4);
    EXPECT_EQ(IndexOf(text, "c"), -1);
    EXPECT_EQ(LastIndexOf("中a中", "中"), 2);
    EXPECT_EQ(Substring(text, 1, 3), "中😀");
    EXPECT_EQ(Substring(text, 2, 1), "\uFFFD");
    EXPECT_EQ(Substring(text, 3), "\uFFFDb");
    EXPECT_EQ(Substring(text, 5), "");
    EXPECT_THROW(Substring(text, 3, 3), std::out_of_range);
    EXPECT_THROW(Substring(text, 6), std::out_of_range);
    EXPECT_THROW(Substring(text, 1, -1), std::out_of_range);
}

TEST(Text, TakesAnyBytes) {
    for (const char* broken : {"\xE4\xB8", "\xFF\xFE", "\x80", "\xC0\xAF", "\xED\xA0\x80", "a\xF0\x9F"}) {
        EXPECT_EQ(FromUtf16(ToUtf16(broken)).substr(broken[0] == 'a', 3), "\uFFFD");
        Trim(broken);
        ContainsIgnoringCase(broken, "a");
        ContainsIgnoringCase("a", broken);
        SplitIgnoringCase(broken, "a");
        EncodeGb2312(broken);
        DecodeGb2312(broken);
    }
}

TEST(Text, ComparesByUnit) {
    EXPECT_LT(CompareOrdinal("B", "a"), 0);
    EXPECT_LT(CompareOrdinal("a", "ab"), 0);
    EXPECT_EQ(CompareOrdinal("中", "中"), 0);
    EXPECT_LT(CompareOrdinal("😀", "！"), 0);
}

TEST(Text, FindsAndSplitsIgnoringCase) {
    EXPECT_TRUE(ContainsIgnoringCase("Player_HEAD_01", "head"));
    EXPECT_TRUE(ContainsIgnoringCase("straße É", "é"));
    EXPECT_TRUE(ContainsIgnoringCase("a", ""));
    EXPECT_FALSE(ContainsIgnoringCase("abc", "a.c"));
    EXPECT_EQ(SplitIgnoringCase("1and2AND3aNd", "And"), (std::vector<std::string>{"1", "2", "3", ""}));
}

TEST(Text, SplitsAndJoins) {
    const struct {
        const char* text;
        EmptyParts empty;
        std::vector<std::string> parts;
    } cases[] = {
        {"a,,b,", EmptyParts::Keep, {"a", "", "b", ""}},
        {"a,,b,", EmptyParts::Drop, {"a", "b"}},
        {"", EmptyParts::Keep, {""}},
        {"", EmptyParts::Drop, {}},
    };
    for (const auto& c : cases) EXPECT_EQ(Split(c.text, ',', c.empty), c.parts) << c.text;
    EXPECT_EQ(Split("a::b:c", "::"), (std::vector<std::string>{"a", "b:c"}));
    EXPECT_EQ(Join(std::vector{1, -2, 3}, ","), "1,-2,3");
    EXPECT_EQ(ReplaceAll("Door(Clone)(Clone)", "(Clone)", ""), "Door");
}

TEST(Text, TrimsAllWhiteSpace) {
    EXPECT_EQ(Trim("\t\u3000 a b\u00A0\r\n"), "a b");
    EXPECT_EQ(Trim(" \u2003 "), "");
}

TEST(Text, ReadsNumbersStrictly) {
    for (const char* wrong : {"", " ", "+", "1 2", "12a", "1.5", "0x10", "2147483648", "+-1", "--1"}) {
        EXPECT_EQ(TryParse<int>(wrong), std::nullopt) << wrong;
    }
    EXPECT_EQ(TryParse<int>(" -2147483648\n"), INT32_MIN);
    EXPECT_EQ(TryParse<int>("+007"), 7);
    EXPECT_EQ(TryParse<uint8_t>("256"), std::nullopt);
    EXPECT_EQ(TryParse<uint64_t>("18446744073709551615"), UINT64_MAX);
    EXPECT_EQ(TryParse<uint32_t>("-1"), std::nullopt);
    EXPECT_THROW(Parse<int>("x"), std::invalid_argument);

    for (const char* wrong : {"", "1,5", "nan", "inf", "1e99", "1f", ".", "1.2.3"}) {
        EXPECT_EQ(TryParse<float>(wrong), std::nullopt) << wrong;
    }
    EXPECT_EQ(TryParse<float>(" +.5e1 "), 5.0f);
    EXPECT_EQ(TryParse<float>("1e-99"), 0.0f);
    EXPECT_EQ(TryParse<double>("0.1"), 0.1);
}

TEST(Text, PassesThroughGb2312) {
    EXPECT_EQ(EncodeGb2312("a中"), "a\xD6\xD0");
    EXPECT_EQ(DecodeGb2312(EncodeGb2312("你好, 😀한é!")), "你好, ??é!");
}

}  // namespace engine
