/*
 * Checks that a web request calls back once with its text or its error, and that a form is sent as
 * an encoded body. The requests advance while the app is stepped, so each wait is a loop of steps.
 */
#include "assets/async_www.h"

#include "tests/support/http_server.h"

TEST(AsyncWWW, AnswersOnceAlsoAfterAFailure) {
    engine::App app;
    HttpServer server;
    server.Serve("/config", {.Body = "text"});
    std::vector<std::string> answers;
    auto note = [&](engine::Request& request) {
        answers.push_back(request.Error().empty() ? request.Text() : "failed");
    };
    for (const std::string& address : {server.Address("/config"), server.RefusingAddress()}) {
        CAsyncWWW::WhenDone(address, note);
        // The request lives in a scene object named after its address. It must exist before the
        // first step, and its disappearance marks the end of the request.
        std::string name = "AsyncWWW(" + address + ")";
        EXPECT_TRUE(engine::FindActive(name));
        while (engine::FindActive(name)) app.Step();
    }
    EXPECT_EQ(answers, (std::vector<std::string>{"text", "failed"}));

    CAsyncWWW::WhenDone(server.Address("/form"), note, CAsyncWWW::Form{{"name", "value"}});
    while (answers.size() < 3) app.Step();
    EXPECT_EQ(server.Requests().back().Body, "name=value");
}
