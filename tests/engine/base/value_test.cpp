#include "engine/base/value.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Value, IsReadByItsContent) {
    const struct {
        Value value;
        int number;
    } cases[] = {
        {nullptr, 0}, {2.9, 2}, {-2.9f, -2}, {true, 1}, {" 12 ", 12}, {"-2147483648", INT32_MIN}, {int64_t(1) << 32, 0},
    };
    for (const auto& c : cases) EXPECT_EQ(c.value.ToInt(), c.number) << c.value.ToText();
    EXPECT_TRUE(Value("True").ToBool() && Value(0.5).ToBool());
    EXPECT_FALSE(Value("false").ToBool() || Value(0).ToBool() || Value().ToBool());
    EXPECT_EQ(Value("1.5").ToFloat(), 1.5f);
}

TEST(Value, ATextThatDoesNotFitIsRefused) {
    for (const char* text : {"", "4294967297", "12a", "1.5"})
        EXPECT_THROW(Value(text).ToInt(), ConversionError) << text;
    for (const char* text : {"", "1e39", "one"}) EXPECT_THROW(Value(text).ToFloat(), ConversionError) << text;
    EXPECT_THROW(Value("").ToBool(), ConversionError);
}

}  // namespace engine
