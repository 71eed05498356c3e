// The ridge behind the valley and the beast that lives there are not in the package: the player is asked, and the
// client fetches them from the web server.
#include "assets/asset_manager.h"
#include "assets/asset_path.h"
#include "core/ioo.h"
#include "engine/files/file.h"
#include "engine/scenes/scene_loader.h"
#include "sample/server/game.h"
#include "shell/game_manager.h"
#include "tests/journey/journey.h"
#include "update/on_demand/web_bundle_manager.h"

using sample::ServerKind;

namespace {

class OnDemand : public Journey {
 protected:
    static constexpr uint8_t Village = 1, Valley = 2, Ridge = 3;

    OnDemand() { EnterWorld(); }

    void Transfer(uint8_t scene) {
        World.InGame([&](sample::Game& game) { game.Transfer(game.Players.back(), game.World.SafePlaceIn(scene)); });
    }
    void Agree() {
        AwaitText("WebDownloadPanel/Message", "霜岭要先下载");
        Click("WebDownloadPanel/Button_OK");
    }
    // The player sets out for the ridge, and no byte comes.
    void WaitForTheRidge() {
        World.Misbehave(ServerKind::Web, {.Refuses = true});
        Transfer(Ridge);
        Agree();
        Wait(1);
    }
    void LetItCome() {
        World.Misbehave(ServerKind::Web, {});
        Await("all is fetched", [this] {
            // After some attempts in vain the client asks again.
            if (Shown("WebDownloadPanel/Button_OK")) Click("WebDownloadPanel/Button_OK");
            return CWebBundleManager::Instance()->IsComplete();
        });
        Wait(2);
    }
};

}  // namespace

TEST_F(OnDemand, TheFirstWayToTheRidgeFetchesIt) {
    GoTo(Valley);
    SteerTo(62, 24);
    Agree();
    AwaitWorld();
    EXPECT_EQ(engine::ActiveSceneName(), "ridge");
    Await("the beast is there", [] { return bool(engine::FindActive("Monster000007")); });
    SteerTo(50, 22);
    AwaitWorld();
    EXPECT_EQ(engine::ActiveSceneName(), "valley");
    GoTo(Ridge);
    EXPECT_EQ(Failures(), std::vector<std::string>{});
}

TEST_F(OnDemand, ADamagedSceneIsFetchedAnew) {
    Transfer(Ridge);
    Agree();
    AwaitWorld();
    GoTo(Valley);
    auto ridge = Ioo::AssetBundleManager()->LKGManifest->AllAssetBundles["scene_ridge"];
    std::string file = AssetPath::GetAssetBundlePath(ridge);
    std::vector<uint8_t> bytes = engine::File::ReadBytes(file);
    constexpr size_t EndOfArchive = 22;
    bytes[bytes.size() - EndOfArchive] ^= 1;
    engine::File::WriteBytes(file, bytes);

    Transfer(Ridge);
    Await("the login is open", [] { return Ioo::GameManager()->GetBackState() == 0 && Shown("OnLogin/Login"); });
    Wait(3);
    ComeBack();
    EXPECT_EQ(engine::ActiveSceneName(), "ridge");
}

TEST_F(OnDemand, APlayerWhoDeclinesIsAskedAgainOnTheNextVisit) {
    Transfer(Ridge);
    AwaitText("WebDownloadPanel/Message", "霜岭要先下载");
    Click("WebDownloadPanel/Back");
    Await("the login is open", [] { return bool(Shown("OnLogin/Login")); });
    Wait(3);
    LogIn();
    ChooseRole();
    Agree();
    AwaitWorld();
    EXPECT_EQ(engine::ActiveSceneName(), "ridge");
}

TEST_F(OnDemand, APlayerWhoTurnsBackDuringADownloadStaysAtTheLogin) {
    WaitForTheRidge();
    Leave(Break::ReturnToLogin);
    LetItCome();
    EXPECT_EQ(engine::ActiveSceneName(), "scene_start");
    ComeBack();
    EXPECT_EQ(engine::ActiveSceneName(), "ridge");
}

TEST_F(OnDemand, APlayerWhoIsSentElsewhereDuringADownloadStaysThere) {
    WaitForTheRidge();
    Leave(Break::ReturnToLogin);
    LogIn();
    ChooseRole();
    Agree();
    Transfer(Village);
    AwaitWorld();
    LetItCome();
    EXPECT_EQ(engine::ActiveSceneName(), "village");
}
