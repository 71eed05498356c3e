#include "core/ioo.h"
#include "engine/device/java_bridge.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "sdk/sdk_manager.h"
#include "sdk/sdk_receiver.h"
#include "shell/game_manager.h"
#include "tests/journey/journey.h"

using LogFile = Journey;

TEST_F(LogFile, TellsOfTheLoginButNotItsToken) {
    CloseNotice();
    engine::SceneObject::Create("SDKObject")->Add<CTaiwanSDKCallback>();
    // At this level plain messages are written too.
    App.Log().Filter = engine::LogKind::Log;
    CSDKManager::Login([](const std::shared_ptr<CSDKResultData>&) {}, {});
    engine::Single<engine::Java>().Reply(
        "SDKObject", "LoginCallback",
        R"({"result":"1","userId":7,"token":"opensesame","loginType":"google","extParamter":"opensesame"})");
    App.Step();
    ASSERT_EQ((*CSDKManager::GetGameLoginParams({}))[1], "opensesame");
    TypeAccount();
    LogIn();
    CreateRole();
    AwaitWorld();

    std::string log =
        engine::File::ReadText(engine::Single<engine::DataRoots>().Writable + "/" + Ioo::GameManager()->StrFileName);
    for (const char* part : {"Log created at: ", R"("token":"***")", "ConnectNGS::::"})
        EXPECT_NE(log.find(part), std::string::npos) << part;
    EXPECT_EQ(log.find("opensesame"), std::string::npos);
}
