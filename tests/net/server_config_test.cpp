/*
 * Feeds JSON texts to the parser of the server settings and checks three outcomes: what a good
 * document yields, which entries are dropped, and which documents throw.
 */
#include "net/server_config.h"

#include <gtest/gtest.h>

// Wraps the members in the outer object, so a case spells out only what it varies.
static std::string Detail(const std::string& members) {
    return R"({"type": "full", "detail": {)" + members + "}}";
}

TEST(ServerConfig, ReadsTheServersAndTheTester) {
    auto config = ServerConfig::ParseOrNull(Detail(R"(
        "serverAddress": "10.0.0.1", "serverPort": "5585", "serverAddress2": "b.example", "serverPort2": "80",
        "logLevel": "3", "testUser": "1")"));
    EXPECT_EQ(config->Type, "full");
    EXPECT_EQ(config->SocketIps, (std::vector<std::string>{"10.0.0.1:5585", "b.example:80"}));
    EXPECT_EQ(config->LogLevel, 3);
    EXPECT_EQ(config->TestUser, 1);
}

// An address and port given twice count once, and a null port drops its own pair alone; a testUser
// that is no number reads as 0.
TEST(ServerConfig, LeavesOutRepeatedEmptyAndWrongEntries) {
    auto repeated = ServerConfig::ParseOrNull(Detail(R"(
        "serverAddress": "a", "serverPort": "1", "serverAddress2": "a", "serverPort2": "1",
        "logLevel": "", "testUser": "yes")"));
    EXPECT_EQ(repeated->SocketIps, std::vector<std::string>{"a:1"});
    EXPECT_EQ(repeated->TestUser, 0);

    auto halves = ServerConfig::ParseOrNull(Detail(R"(
        "serverAddress": "a", "serverPort": null, "serverAddress2": "b", "serverPort2": "2",
        "logLevel": null, "testUser": null)"));
    EXPECT_EQ(halves->SocketIps, std::vector<std::string>{"b:2"});

    EXPECT_EQ(ServerConfig::ParseOrNull("")->Type, "");
    EXPECT_EQ(ServerConfig::ParseOrNull(R"({"type": "x", "detail": null})")->Type, "x");
}

// In turn: no JSON, no detail member (a null one is accepted above), a type that is no string,
// members missing from detail, and a port written as a number.
TEST(ServerConfig, RefusesAFaultyDocument) {
    for (const std::string& text : {
             std::string("<html>"),
             std::string(R"({"type": "x"})"),
             std::string(R"({"type": 1, "detail": null})"),
             Detail(R"("serverAddress": "a", "serverPort": "1")"),
             Detail(R"("serverAddress": "a", "serverPort": 1, "serverAddress2": "", "serverPort2": "",
                       "logLevel": "", "testUser": "")"),
         }) {
        EXPECT_ANY_THROW(ServerConfig::ParseOrNull(text)) << text;
    }
}
