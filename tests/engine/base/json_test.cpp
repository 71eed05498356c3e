#include "engine/base/json.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Json, TellsWhereATextIsBad) {
    EXPECT_TRUE(ParseJson("").is_null());
    EXPECT_THROW(ParseJson("{}").at("absent"), std::exception);
    EXPECT_THROW(ParseJson("[\"\xFF\"]"), std::exception);
    try {
        ParseJson("{\n \"a\": }");
        FAIL();
    } catch (const std::exception& error) {
        EXPECT_NE(std::string(error.what()).find("line 2, column 7"), std::string::npos) << error.what();
    }
}

TEST(Json, ValuesOfAnyKindHaveAText) {
    const struct {
        const char* json;
        const char* text;
    } cases[] = {
        {"\"a\\\"b\"", "a\"b"},
        {"12", "12"},
        {"18446744073709551615", "18446744073709551615"},
        {"0.1", "0.1"},
        {"10.0", "10"},
        {"true", "True"},
        {"null", ""},
        {"{\"b\": [1, null], \"a\": \"x\"}", "{\"b\":[1,null],\"a\":\"x\"}"},
    };
    for (const auto& c : cases) EXPECT_EQ(JsonToText(ParseJson(c.json)), c.text);
}

}  // namespace engine
