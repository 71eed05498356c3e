#include "sdk/sdk_manager.h"

#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/device/java_bridge.h"
#include "engine/lua/lua_state.h"
#include "engine/members/type_of.h"
#include "exposed.h"
#include "sdk/inner_sdk.h"
#include "sdk/login_manager.h"
#include "sdk/sdk_receiver.h"
#include "sdk/sdk_util.h"
#include "sdk/taiwan_sdk.h"
#include "tests/support/log_recorder.h"

using Words = std::vector<std::string>;

namespace {

constexpr const char* LoginReply =
    R"({"result":"1","userId":7,"token":"secret","loginType":"google","extParamter":{"key":"hidden"}})";

struct SdkTest : testing::Test {
    engine::App App;
    engine::RecordingBridge& Java = engine::Single<engine::Java>().Recording();
    LogRecorder Log;
    // The results that callbacks were given: "True 7".
    Words Results;

    SdkTest() {
        ExposeGame();
        auto object = engine::SceneObject::Create("SDKObject");
        object->Add<CTaiwanSDKCallback>();
        object->Add<CSDKReceiver>();
    }
    GameSDK::Callback Record() {
        return [this](const std::shared_ptr<CSDKResultData>& result) {
            auto json = result->data.GetRecord<engine::Json>();
            std::string data = json ? "json " + std::to_string(json->size()) : result->data.ToText();
            Results.push_back((result->result ? "True " : "False ") + data);
        };
    }
    Words TakeResults() { return std::exchange(Results, {}); }
    // The calls since the last time: "Method(a, b)".
    Words TakeCalls() {
        Words calls;
        for (const auto& call : std::exchange(Java.Calls, {})) {
            Words arguments;
            for (const engine::Value& argument : call.Arguments) arguments.push_back(argument.ToText());
            calls.push_back(call.Method + "(" + engine::Join(arguments, ", ") + ")");
        }
        return calls;
    }
    void Reply(const std::string& method, const std::string& text) {
        engine::Single<engine::Java>().Reply("SDKObject", method, text);
        App.Step();
    }
};

}  // namespace

TEST_F(SdkTest, CallsTheNativeSideAsItExpects) {
    GameSDK::CSDKInterface& sdk = CSDKManager::sdk();
    EXPECT_EQ(Java.Calls.back().Class, "com.Pemmick.sdk.implement.SDKExternalInterface");
    EXPECT_EQ(&CSDKManager::sdk(), &sdk);
    TakeCalls();
    const std::string order = R"({"serverId":1,"gameId":2,"userId":3,"productId":"p","gameCustomInfo":null,"amount":1.5,
        "diamondAmount":6,"sdkProductDes":"d","sdkProductName":"城","ext":true,"chargeMoney":9})";
    const struct {
        std::function<void()> act;
        Words calls;
    } cases[] = {
        {[] { CSDKManager::InitSDK(nullptr); }, {"SetSDKLogout(SDKObject, LogoutCallback)"}},
        {[] { CSDKManager::Login(nullptr, {}); }, {"SDKLogin(SDKObject, LoginCallback, )"}},
        {[] { CSDKManager::Logout(nullptr, {}); }, {"SDKLogout(SDKObject, LogoutCallback, )"}},
        {[&] { CSDKManager::RequestPayment(order, nullptr); },
         {"SDKPay(SDKObject, PayCallback, 1, 2, 3, p, , 1.5, 6, d, 城, True)"}},
        {[] { CSDKManager::EventHook("level-25"); }, {}},
    };
    for (const auto& c : cases) {
        c.act();
        EXPECT_EQ(TakeCalls(), c.calls) << &c - cases;
    }
    const struct {
        const char *name, *json;
        Words calls;
    } apis[] = {
        {"createRoleInfo", "{a}", {"SDKCreateRoleInfo({a})"}},
        {"enterGameInfo", "{a}", {"SDKEnterGameInfo({a})"}},
        {"guideFinish", "{a}", {"SDKNoviceTeachFinish({a})"}},
        {"itemOperate", "{a}", {"SDKPropsOperation({a})"}},
        {"diamondOperate", "{a}", {"SDKDiamondOperation({a})"}},
        {"exit", "{a}", {"SDKExit(SDKObject, ExitCallback, )"}},
        {"facebookShare", "{a}", {"facebookShare(SDKObject, FacebookShareCallback, {a})"}},
        {"bindAccount", R"({"type":"2"})", {"SDKBindAccount(SDKObject, BindAccountCallback, 2)"}},
        {"service", R"({"roleName":"n","roleId":3,"serverName":"s","serverId":1})", {"Service(1, s, 3, n)"}},
        {"exitCallback", "{a}", {}},
        {"roleLevelInfo", "{a}", {}},
        {"Exit", "{a}", {}},
        {"", "", {}},
    };
    for (const auto& c : apis) {
        CSDKManager::Call(c.name, c.json, nullptr);
        EXPECT_EQ(TakeCalls(), c.calls) << c.name;
    }
    EXPECT_THROW(CSDKManager::RequestPayment(R"({"serverId":1})", nullptr), std::exception);
    EXPECT_THROW(CSDKManager::Call("service", "{", nullptr), std::exception);
    EXPECT_EQ(TakeCalls(), Words{});
}

TEST_F(SdkTest, TellsOfRepliesWhoeverAskedLast) {
    CSDKManager::InitSDK(Record());
    EXPECT_EQ(TakeResults(), Words{"True "});
    CSDKManager::RegisterLogoutCallback(Record());
    CSDKManager::Logout([](const std::shared_ptr<CSDKResultData>&) { FAIL(); }, {});
    CSDKManager::RequestPayment(R"({"serverId":1,"gameId":2,"userId":3,"productId":4,"gameCustomInfo":5,"amount":6,
        "diamondAmount":7,"sdkProductDes":8,"sdkProductName":9,"ext":10,"chargeMoney":11})",
                                Record());
    CSDKManager::Call("exit", "", Record());
    CSDKManager::Call("facebookShare", "", Record());
    const struct {
        const char *method, *reply;
        Words results;
    } cases[] = {
        {"InitCallback", R"({"result":1})", {"True json 1"}},
        {"InitCallback", R"({"result":2,"a":0})", {"False json 2"}},
        {"PayCallback", R"({"result":"x"})", {"False json 1"}},
        {"LogoutCallback", R"({"result":" 1"})", {R"(True {"result":" 1"})"}},
        {"ExitCallback", "bye", {"True "}},
        {"FacebookShareCallback", R"({"result":0})", {R"(False {"result":0})"}},
        {"OnMessageReceived", R"({"op":"pay","result":1})", {"True json 2"}},
        {"OnMessageReceived", R"({"op":"logout","result":1})", {R"(True {"op":"logout","result":1})"}},
        {"OnMessageReceived", R"({"op":"serverlist","result":1})", {}},
        {"OnMessageReceived", R"({"op":"other","result":1})", {}},
        {"OnMessageReceived", R"({"result":1})", {}},
        // Replies that are not what they should be.
        {"InitCallback", "", {}},
        {"InitCallback", "{", {}},
        {"InitCallback", "[1]", {}},
        {"PayCallback", "{}", {}},
        {"OnMessageReceived", "7", {}},
    };
    for (const auto& c : cases) {
        Reply(c.method, c.reply);
        EXPECT_EQ(TakeResults(), c.results) << c.method << c.reply;
    }
}

TEST_F(SdkTest, KeepsTheLoginForTheScripts) {
    auto params = [] {
        return Words(CSDKManager::GetGameLoginParams({})->begin(), CSDKManager::GetGameLoginParams({})->end());
    };
    const Words nobody(6);
    Reply("LoginCallback", LoginReply);
    CSDKManager::Login(Record(), {});
    for (const char* reply : {R"({"result":0,"userId":7})", R"({"result":1,"userId":7})"})
        Reply("LoginCallback", reply);
    EXPECT_EQ(TakeResults(), Words{"False json 2"});
    EXPECT_EQ(params(), nobody);
    EXPECT_FALSE(CSDKManager::isLogined());

    Reply("LoginCallback", LoginReply);
    EXPECT_EQ(TakeResults(), Words{"True json 5"});
    EXPECT_EQ(params(), (Words{"7", "secret", "google", R"({"key":"hidden"})", "", ""}));
    EXPECT_TRUE(CSDKManager::isLogined());
    Reply("LogoutCallback", "");
    EXPECT_FALSE(CSDKManager::isLogined());
}

TEST_F(SdkTest, BindingAnAccountChangesTheLoginType) {
    const struct {
        int type;
        const char *reply, *loginType;
    } cases[] = {{1, R"({"result":0})", ""},
                 {2, R"({"result":1})", "google"},
                 {3, R"({"result":1})", "google"},
                 {1, R"({"result":1})", "facebook"}};
    for (const auto& c : cases) {
        CSDKManager::Call("bindAccount", fmt::format(R"({{"type":{}}})", c.type), Record());
        Reply("BindAccountCallback", c.reply);
        EXPECT_EQ(CSDKManager::GetString("loginType", ""), c.loginType) << c.type;
        EXPECT_EQ(TakeResults().size(), 1u);
    }
    EXPECT_EQ(CSDKManager::GetString("token", ""), "");
}

TEST_F(SdkTest, WritesItsCallsAndRepliesToTheLogWithoutSecrets) {
    CSDKManager::EventHook("level-25");
    EXPECT_EQ(Log.Texts.back(), "****************CSDKManager.EventHook();level-25\n");
    CSDKManager::Call("a", "{b}", nullptr);
    EXPECT_EQ(Log.Texts.back(), "****************CSDKManager.Call: apiName:a, json:{b}\n");
    GameSDK::CSDKUtil::Log({"a", 1});
    EXPECT_EQ(Log.Texts.back(), "****************a, 1\n");

    const std::string masked = R"({"result":"1","userId":7,"token":"***","loginType":"google","extParamter":"***"})";
    CSDKManager::Login(Record(), {});
    Reply("LoginCallback", LoginReply);
    Reply("OnMessageReceived", LoginReply);
    CSDKManager::Call("a", LoginReply, nullptr);
    const std::string torn(LoginReply, std::string_view(LoginReply).find("secret") + 6);
    Reply("LoginCallback", torn);
    Reply("OnMessageReceived", torn);
    Reply("LogoutCallback", R"({ "result": 1 })");
    for (const std::string& text : {"sdk callback, name:Loginmessage:" + masked, "OnMessageReceived::" + masked,
                                    std::string(R"(sdk callback, name:Logoutmessage:{ "result": 1 })")}) {
        EXPECT_TRUE(Log.Has(text)) << text;
    }
    EXPECT_FALSE(Log.Has("secret"));
    EXPECT_FALSE(Log.Has("hidden"));
}

TEST_F(SdkTest, ScriptsReachItAndTheLoginCameras) {
    auto cameras = engine::SceneObject::Create("Login")->Add<LoginManager>();
    engine::LuaState lua;
    lua.Expose();
    lua.Run(R"(
        assert(CSDKManager.sdkName == CSDKManager.SDK_TW and CSDKManager.sdk.channelName == "Quorlin")
        assert(CSDKManager.GetInt("getMasterId", "") == 0 and not CSDKManager.isLogined)
        CSDKManager.Login(function(reply) user = reply.result and reply.data:Get("userId") end, nil)
        CSDKManager.Logout(nil, {})
        CSDKManager.Call(nil, nil, nil)
        CSDKManager.sdk:Call("exitCallback", "", function(reply) left = reply.result end)
        CSDKManager.onPayResult = function(text) paid = text end
        LoginManager.Instance:SetLoginCameraOff()
    )");
    EXPECT_FALSE(cameras->LoginCamera->Active());
    Reply("LoginCallback", LoginReply);
    Reply("PayCallback", "now");
    Reply("ExitCallback", "");
    lua.Run(R"(
        assert(user == 7 and paid == "now" and left == true)
        local params = CSDKManager.GetGameLoginParams(nil)
        assert(params.Length == 6 and params[0] == "7" and params[1] == "secret")
    )");
}

TEST_F(SdkTest, MayBeCalledWhileTheRunEnds) {
    struct Caller : engine::Component {
        void OnDestroy() override { EXPECT_NO_THROW(CSDKManager::ShowSDKUI()); }
    };
    // The SDK's own object is older than the caller, and gone before it.
    CSDKManager::ShowSDKUI();
    auto last = engine::SceneObject::Create("Last");
    last->Survive();
    last->Add<Caller>();
}

TEST_F(SdkTest, WithoutAPublisherOnlyTheStartSucceeds) {
    GameSDK::CInnerSDK sdk;
    sdk.InitSDK(nullptr);
    sdk.InitSDK(Record());
    sdk.Login(Record(), {});
    EXPECT_EQ(TakeResults(), Words{"True "});
    EXPECT_EQ(TakeCalls(), Words{});
}
