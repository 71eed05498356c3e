#include "engine/device/java_bridge.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/members/describe.h"
#include "tests/support/log_recorder.h"

namespace engine {
namespace {

class Receiver : public Component {
 public:
    void LoginCallback(const std::string& text) { Texts.push_back(text); }
    std::vector<std::string> Texts;
};

TEST(Java, HandsRepliesToTheNamedObjectWhenTheFrameBegins) {
    App app;
    Describe<Receiver>("Receiver").Base<Component>().Method<&Receiver::LoginCallback>();
    LogRecorder log;
    Ref<Receiver> receiver = SceneObject::Create("sdk")->Add<Receiver>();

    auto& java = Single<Java>();
    std::thread([&] { java.Reply("sdk", "LoginCallback", "ok"); }).join();
    java.Reply("sdk", "PayCallback", "");
    java.Reply("nobody", "PayCallback", "");
    EXPECT_TRUE(receiver->Texts.empty());
    app.Step();
    EXPECT_EQ(receiver->Texts, std::vector<std::string>{"ok"});
    EXPECT_EQ(log.Texts.size(), 2u);
}

TEST(Java, WritesDownCallsAndAnswersWhatItWasTold) {
    App app;
    RecordingBridge& bridge = Single<Java>().Recording();
    bridge.MissingClasses = {"Lost"};
    bridge.Answers["GetId"] = "id";
    bridge.Intents["battery"] = {{"level", 57}};

    EXPECT_THROW(bridge.FindClass("Lost"), BridgeError);
    auto tools = bridge.FindClass("Tools");
    EXPECT_EQ(tools->CallStatic("GetId").ToText(), "id");
    tools->New({1, "a"})->Call("Run", {int64_t(2)});
    EXPECT_THROW(tools->CallStatic("Run", JavaArguments(14)), BridgeError);
    auto intent = bridge.LastIntent(*bridge.CurrentActivity(), "battery");
    EXPECT_EQ(intent->IntegerExtra("level", -1), 57);
    EXPECT_EQ(intent->IntegerExtra("scale", -1), -1);
    ASSERT_EQ(bridge.Calls.size(), 3u);
    EXPECT_EQ(bridge.Calls[1].Method, "new");
    EXPECT_EQ(bridge.Calls[2].Arguments[0], Value(int64_t(2)));
}

}  // namespace
}  // namespace engine
