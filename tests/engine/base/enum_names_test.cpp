#include "engine/base/enum_names.h"

#include <gtest/gtest.h>

NAMED_ENUM(EEnumNamesTest, None, First = 10, Second, Negative = -5, Mask = 1 << 4, Same = First);

namespace engine {

struct EnumNamesHost {
    NAMED_ENUM(EKind, None,  // as in any enum
               Player = 3);
    EKind Kind = EKind::Player;
};
enum class Plain { None };

static_assert(NamedEnum<EEnumNamesTest> && NamedEnum<EnumNamesHost::EKind>);
static_assert(!NamedEnum<Plain> && !NamedEnum<int>);

TEST(EnumNames, NameWhatTheCompilerCounts) {
    std::string text;
    for (const auto& [name, value] : EnumNamesOf(EEnumNamesTest()).Entries())
        text += fmt::format("{}={} ", name, value);
    EXPECT_EQ(text, "None=0 First=10 Second=11 Negative=-5 Mask=16 Same=10 ");
    EXPECT_EQ(EnumNamesOf(EEnumNamesTest()).Type(), "EEnumNamesTest");
    EXPECT_EQ(EnumName(EEnumNamesTest::Second), "Second");
    EXPECT_EQ(EnumName(EEnumNamesTest::Same), "First");
    EXPECT_EQ(EnumName(EEnumNamesTest(12)), "12");
    EXPECT_EQ(EnumName(EnumNamesHost().Kind), "Player");
}

TEST(EnumNames, AreReadInTheirExactCaseOrAsNumbers) {
    using EKind = EnumNamesHost::EKind;
    EXPECT_EQ(ParseEnum<EKind>("Player"), EKind::Player);
    EXPECT_EQ(ParseEnum<EKind>("3"), EKind::Player);
    EXPECT_EQ(ParseEnum<EKind>("player"), std::nullopt);
    EXPECT_EQ(ParseEnum<EKind>(""), std::nullopt);
    EXPECT_TRUE(IsDefinedEnum(EKind::None));
    EXPECT_FALSE(IsDefinedEnum(EKind(1)));
}

}  // namespace engine
