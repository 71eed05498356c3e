#include "engine/network/address.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Address, GivesHostAndPort) {
    const struct {
        const char* text;
        const char* host;
        int port;
    } cases[] = {
        {"http://res.example.com/a?b#c", "res.example.com", 80},
        {"https://203.0.113.5:8080/", "203.0.113.5", 8080},
        {"http://[64:ff9b::c0a8:201]:5585", "64:ff9b::c0a8:201", 5585},
    };
    for (const auto& c : cases) {
        Address address = Address::Parse(c.text);
        EXPECT_EQ(address.Host, c.host);
        EXPECT_EQ(address.Port, c.port);
    }
    for (const char* text : {"", "example.com", "http://", "http://a:b/", "http://a b/"}) {
        EXPECT_THROW(Address::Parse(text), AddressError) << text;
    }
}

TEST(EscapeAddress, LeavesEscapesAndSeparators) {
    const struct {
        const char* text;
        const char* escaped;
    } cases[] = {
        {"http://h:1/a-b/c?d=e&f#g", "http://h:1/a-b/c?d=e&f#g"},
        {"http://h/1-2-中 x", "http://h/1-2-%E4%B8%AD%20x"},
        {"http://h/%20%e4%2", "http://h/%20%e4%252"},
        {"http://h/100%", "http://h/100%25"},
    };
    for (const auto& c : cases) EXPECT_EQ(EscapeAddress(c.text), c.escaped);
    EXPECT_EQ(EscapeName("Ann/中?%20#%"), "Ann%2F%E4%B8%AD%3F%20%23%25");
}

TEST(FileAddress, LeadsBackToThePath) {
    for (const char* path : {"/data/a b/100%25#?.txt", "/app/中.zip!assets/Android/manifest"}) {
        std::string address = FileAddress(path);
        EXPECT_EQ(EscapeAddress(address), address);
        EXPECT_EQ(PathOfAddress(address), path);
    }
    EXPECT_EQ(PathOfAddress("http://h/a"), std::nullopt);
}

TEST(FollowAddress, TakesWholeAndRelativeTargets) {
    const struct {
        const char* target;
        const char* followed;
    } cases[] = {
        {"https://other/x", "https://other/x"},
        {"/x y", "http://h:1/x%20y"},
        {"x", "http://h:1/a/x"},
        {"//other/x", "http://other/x"},
    };
    for (const auto& c : cases) EXPECT_EQ(FollowAddress("http://h:1/a/b?c", c.target), c.followed);
}

}  // namespace engine
