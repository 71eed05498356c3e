#include "engine/base/format.h"

#include <gtest/gtest.h>

#include "engine/base/enum_names.h"
#include "engine/objects/app.h"

namespace engine {

NAMED_ENUM(EFormatTest, None, Some);

TEST(Format, FillsTheTextsOfTheData) {
    const struct {
        const char* format;
        Value argument;
        const char* text;
    } cases[] = {
        {"a {0}, b {0}", 7, "a 7, b 7"},
        {"{{{0}}}", "x", "{x}"},
        {"{0}", nullptr, ""},
        {"{0}", std::optional<std::string>(), ""},
        {"{0}", true, "True"},
        {"{0}", 0.1f, "0.1"},
        {"{0}", 100.0, "100"},
        {"{0}", UINT64_MAX, "18446744073709551615"},
        {"{0}", EFormatTest::Some, "Some"},
        {"{0}", EFormatTest(9), "9"},
        {"{0}", Vector3(1, 2.5f, -3), "(1.0, 2.5, -3.0)"},
        {"{0:000}", 7, "007"},
        {"{0:000}", -7, "-007"},
        {"{0:00}", 1234, "1234"},
        {"{0:00}", "text", "text"},
        {"{0:F2}M", 1.0f, "1.00M"},
        {"{0:F2}", 0.145f, "0.15"},
        {"{0:F2}", -0.001, "0.00"},
        {"{0:F1}", 99.95, "100.0"},
        {"{0:N0}%", 12.5f, "13%"},
        {"{0:N2}", 1234567.891, "1,234,567.89"},
        {"{0:N0}", -123, "-123"},
        {"{0:N0}", INT64_MIN, "-9,223,372,036,854,775,808"},
    };
    for (const auto& c : cases) EXPECT_EQ(Format(c.format, c.argument), c.text) << c.format;
    EXPECT_EQ(Format("{1}{0}{1}", 'a' == 'b', "中"), "中False中");
    EXPECT_EQ(Format("plain"), "plain");
}

TEST(Format, NamesObjectsAndThoseThatAreGone) {
    App app;
    Ref<SceneObject> object = SceneObject::Create("Door");
    EXPECT_EQ(Format("{0}", object), "Door (SceneObject)");
    DestroyNow(object);
    EXPECT_EQ(Format("{0}", object), "null");
}

TEST(Format, RefusesWhatItCannotFill) {
    for (const char* format : {"{1}", "{0", "0}", "{", "{}", "{a}", "{0:Q}", "{0:F}x}", "{-1}"}) {
        EXPECT_THROW(Format(format, 1), FormatError) << format;
    }
}

}  // namespace engine
