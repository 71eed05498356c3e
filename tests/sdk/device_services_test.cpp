#include "engine/base/date_time.h"
#include "engine/device/device.h"
#include "engine/device/java_bridge.h"
#include "sdk/account_extensions.h"
#include "sdk/battery_info.h"
#include "sdk/local_notification_manager.h"
#include "sdk/login_manager.h"
#include "sdk/sdk_util.h"
#include "tests/support/log_recorder.h"

using Words = std::vector<std::string>;

TEST(Battery, IsReadFromAndroid) {
    engine::App app;
    LogRecorder log;
    auto& intents = engine::Single<engine::Java>().Recording().Intents;
    const std::string action = "android.intent.action.BATTERY_CHANGED";
    intents[action] = {{"level", 57}, {"scale", 100}};
    EXPECT_EQ(CBatteryInfo::GetBatteryLevel(), 0);
    engine::Single<engine::Device>().Platform = engine::Platform::Android;
    const struct {
        std::map<std::string, int> extras;
        float level;
    } cases[] = {{{{"level", 57}, {"scale", 100}}, 0.57f},
                 {{{"level", 57}}, 0},
                 {{{"scale", 100}}, 0},
                 {{{"level", 57}, {"scale", 0}}, 0}};
    for (const auto& c : cases) {
        intents[action] = c.extras;
        EXPECT_EQ(CBatteryInfo::GetBatteryLevel(), c.level) << &c - cases;
    }
    EXPECT_EQ(log.Texts, Words{});
    intents.clear();
    EXPECT_EQ(CBatteryInfo::GetBatteryLevel(), 0);
    EXPECT_TRUE(log.Has("读取android设备电量失败:::There has been no intent"));
}

TEST(LocalNotifications, AreScheduledByTheDevice) {
    engine::App app;
    LogRecorder log;
    engine::DateTimeOverride now(engine::DateTime(2018, 3, 5, 23, 59, 0));
    auto& java = engine::Single<engine::Java>().Recording();
    auto notifications = engine::SceneObject::Create("Scene")->Add<CLocalNotificationManager>();
    notifications->Init();
    notifications->Init();
    notifications->AddLocalNotification(7, "城", 90, 3600);
    notifications->RemoveLocalNotification(7);
    EXPECT_THROW(notifications->AddLocalNotification(8, "", INT64_MAX, 0), std::out_of_range);

    Words calls;
    for (const auto& call : java.Calls) {
        EXPECT_EQ(call.Class, "com.Dovrelle.Kwtn.SDKTools");
        calls.push_back(call.Method + "(" + engine::Value(call.Arguments).ToText() + ")");
    }
    EXPECT_EQ(calls, (Words{"RemoveAllLocalNotification()", "AddLocalNotification(7, 城, 90, 3600)",
                            "RemoveLocalNotification(7)"}));
    EXPECT_EQ(log.Texts, (Words{"[LocalNotification] Scheduling a new notification of Type: 7 at 2018-03-06 00:00:30 "
                                "with Message: '城'.",
                                "[LocalNotification] Removed scheduled notification of Type: 7."}));
}

TEST(LoginCameras, AreSwitchedAndReplacedWhereMissing) {
    engine::App app;
    LogRecorder log;
    auto cameras = engine::SceneObject::Create("Login")->Add<LoginManager>();
    EXPECT_EQ(LoginManager::Instance(), cameras);
    EXPECT_EQ(log.Texts, (Words{"选择角色摄像机不存在", "创建角色摄像机不存在", "登陆摄像机不存在"}));
    EXPECT_EQ(cameras->CreateRoleCamera->Name, "创建角色摄像机");

    cameras->SetLoginCameraOff();
    EXPECT_FALSE(cameras->LoginCamera->Active());
    engine::DestroyNow(cameras->SelectRoleCamera);
    cameras->SetLoginCameraShow();
    EXPECT_TRUE(cameras->LoginCamera->Active());
    EXPECT_FALSE(cameras->CreateRoleCamera->Active());
}

TEST(Accounts, KnowMailAddresses) {
    const struct {
        const char* address;
        bool valid;
    } cases[] = {
        {"ann@example.com", true},
        {"A.b-c+1@mail-2.Example.co.uk", true},
        {"\"a b\\\"c\"@example.com", true},
        {"!#$%&'*+-/=?^_`{|}~@a.org", true},
        {"", false},
        {"@example.com", false},
        {".ann@example.com", false},
        {"ann..b@example.com", false},
        {"ann.@example.com", false},
        {"ann@example", false},
        {"ann@-example.com", false},
        {"ann@example.c0m", false},
        {"ann@example.com.", false},
        {"ann b@example.com", false},
        {"ann@example.com\n", false},
        {"\"a\"b\"@example.com", false},
        {"x ann@example.com", false},
    };
    for (const auto& c : cases) EXPECT_EQ(AccountExtensions::IsValidEmailAddress(c.address), c.valid) << c.address;
}

static engine::Routine CountFrames(int* frames) {
    while (true) {
        co_await engine::NextFrame();
        ++*frames;
    }
}

TEST(SdkUtilities, RunARoutineWithoutAComponent) {
    engine::App app;
    int frames = 0;
    engine::Routine counting = GameSDK::CSDKUtil::StartCoroutine(CountFrames(&frames));
    EXPECT_EQ(GameSDK::CSDKUtil::gameObject()->Name, "_SDKUtil");
    app.Step(3);
    EXPECT_GE(frames, 2);
    GameSDK::CSDKUtil::StopCoroutine(counting);
    frames = 0;
    app.Step(3);
    EXPECT_EQ(frames, 0);
}
