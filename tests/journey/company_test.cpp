// Playing with others, and the panels around it, by touches alone.
#include "actors/agent_player.h"
#include "audio/music_manage.h"
#include "audio/voice_manager.h"
#include "core/ioo.h"
#include "engine/cameras/camera.h"
#include "engine/input/input.h"
#include "engine/rendering/quality.h"
#include "engine/widgets/label.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/sprite.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "scene/cameras/alter_camera.h"
#include "scene/touch_input_provider.h"
#include "shell/game_manager.h"
#include "tests/journey/journey.h"
#include "tests/journey/other_player.h"
#include "ui/panel_manager.h"
#include "ui/widgets/ui_list_cell.h"
#include "world/scene_manager.h"

using sample::ServerKind;

namespace {

class Company : public Journey {
 protected:
    static constexpr int CompanionId = 1900;

    void SetUp() override { EnterWorld(); }
    void TearDown() override { EXPECT_EQ(Failures(), std::vector<std::string>{}); }

    void Open(const std::string& button, const std::string& panel) {
        Click("Main/Company/" + button);
        Await(panel + " is open", [&] { return bool(Shown(panel + "/Close")); });
        Step(3);
    }
    // A player who opens a panel with an input can write at once.
    void Type(const std::string& text) {
        engine::Single<engine::Input>().TypeText(text);
        Step();
    }
    void AwaitReading(const std::string& text) {
        Await("the screen reads " + text, [&] { return Reads(text); });
    }
    void JoinAndFollow(const std::string& leader) {
        Open("Team", "TeamPanel");
        Click("TeamPanel/Join");
        AwaitText("TeamPanel/Leader", "队长 Leader: " + leader);
        Click("TeamPanel/Follow");
    }
    void AwaitMeNear(float x, float z, float distance) {
        Await(fmt::format("the player is at {}, {}", x, z), [&] { return DistanceTo(*Me(), x, z) < distance; });
    }
    void ChangeScene() {
        World.InGame([](sample::Game& game) {
            sample::Player& player = game.Players.front();
            game.Transfer(player, game.World.SafePlaceIn(player.Where().Scene == 1 ? 2 : 1));
        });
        AwaitWorld();
    }

    void HoldTalkButton() {
        Open("Chat", "Chat");
        Drag("Chat/Talk", {});
        Await("it records", [] { return bool(Shown("Chat/Recorder/RecordBox")); });
        Wait(1);
        EXPECT_TRUE(CVoiceManager::Instance()->recording());
        EXPECT_EQ(Loudness(), 0);
    }
    void SendAndHearVoice() {
        HoldTalkButton();
        Release();
        AwaitText("Chat/Line1/Text", Name() + ": 语音 Voice 1.");
        EXPECT_EQ(Loudness(), 1);
        Click("Chat/Line1");
        AwaitReading("playing");
        AwaitReading("click to play");
    }
    static float Loudness() { return Ioo::MusicManager()->GetAudioListenerVolume(); }
    std::string Name() {
        std::string name;
        World.InGame([&](sample::Game& game) { name = game.Players.front().Character.Name; });
        return name;
    }
};

// A recording that something cuts short while the button is held.
class CutRecording : public Company {
 protected:
    void ExpectNothingRecords() {
        Release();
        EXPECT_FALSE(CVoiceManager::Instance()->recording());
        EXPECT_EQ(Loudness(), 1);
    }
    void AwaitLogin() {
        Await("the login is back", [] { return Shown("OnLogin/Login") && Ioo::GameManager()->GetBackState() == 0; });
        // The player's figure and the last effects are gone by then.
        App.Step(100);
    }
    void LoseConnection() {
        for (ServerKind server : {ServerKind::Game, ServerKind::Login}) World.Disconnect(server);
        Await("the connection is lost", [] {
            Ioo::NetworkManager()->SendPingTimeTest();
            return bool(Shown("MessageTextBox/Message"));
        });
        Release();
        Click("MessageTextBox/OK");
        AwaitLogin();
    }
    void LogOut() {
        Ioo::GameManager()->ChangeAccount();
        AwaitLogin();
    }
    void ComeBack() {
        LogIn();
        ChooseRole();
        AwaitWorld();
        Settle(1);
    }
    // The first round loads what stays for good; the second must leave no more than it.
    void CutTwice(const std::function<void()>& leave) {
        Names after[2];
        for (Names& names : after) {
            HoldTalkButton();
            leave();
            ExpectNothingRecords();
            names = AllThatLives();
            ComeBack();
            if (LoadsTakeTime()) break;
        }
        EXPECT_EQ(Changes(after[0], after[1]), "");
        SendAndHearVoice();
    }
};

}  // namespace

TEST_F(Company, FollowsTheCompanionWhoseGuildStandsOverHisHead) {
    JoinAndFollow("阿岚");
    AwaitReading("[云溪会 Brook]");
    EXPECT_TRUE(Shown("Main/Following"));
    Await("he walks away", [] { return DistanceTo(*Actor(CompanionId), 50, 38) < 1; });
    AwaitMeNear(50, 38, 6.1f);

    ChangeScene();
    Await("he leads on in the valley",
          [] { return Actor(CompanionId) && DistanceTo(*Actor(CompanionId), 50, 38) < 1; });
    AwaitMeNear(50, 38, 6.1f);

    Open("Team", "TeamPanel");
    Click("TeamPanel/Join");
    Await("he is gone", [] { return !Actor(CompanionId) && !Shown("Main/Following"); });
}

TEST_F(Company, NothingBehindAnOpenPanelCanBeTouched) {
    Open("Team", "TeamPanel");
    for (const char* button : {"Main/Skills/Roll", "Main/Bag", "Main/Company/Chat"}) Click(button);
    // Without a horse and wings the keys that ask for them bring a tip.
    auto pressKeys = [this] {
        auto& input = engine::Single<engine::Input>();
        for (engine::Key key : {engine::Key::Z, engine::Key::X}) input.KeyDown(key), Step(), input.KeyUp(key), Step();
    };
    pressKeys();
    Wait(1);
    EXPECT_TRUE(Actions(sample::UseSkill).empty());
    EXPECT_FALSE(Shown("BagPanel/Close") || Shown("Chat/Close") || Shown("Main/Tip"));
    Click("TeamPanel/Close");
    Step(2);
    pressKeys();
    EXPECT_TRUE(Shown("Main/Tip"));
}

TEST_F(Company, FollowsAnotherPlayerUntilHeLeaves) {
    auto other = std::make_optional<OtherPlayer>(World);
    auto walkTo = [&](float x, float z) {
        using sample::Packed;
        World.InGame([&](sample::Game& game) {
            const sample::Place& at = game.Players.back().Where();
            other->Send(sample::Message(GMI_CTOS_GS_RECEIVECOMMAND)
                            .Add(uint16_t(sample::Move), Packed(at.X), Packed(at.Z), Packed(x), Packed(z)));
        });
        // The team is known before the leader's figure has been loaded.
        Await("the leader is there", [&] { return Actor(1002) && DistanceTo(*Actor(1002), x, z) < 1; });
        other->Send(
            sample::Message(GMI_CTOS_GS_RECEIVECOMMAND).Add(uint16_t(sample::Stop), Packed(x), Packed(z), uint16_t(0)));
    };
    JoinAndFollow("阿青");
    walkTo(50, 36);
    AwaitMeNear(50, 36, 6.1f);

    // The joystick wins while it is held.
    SteerTo(50, 46);
    AwaitMeNear(50, 36, 2);

    for (uint8_t scene : {sample::Valley, sample::Village}) {
        World.InGame([&](sample::Game& game) { game.Transfer(game.Players.back(), game.World.SafePlaceIn(scene)); });
        other->Ask(sample::Message(GMI_CTOS_GS_ENTERROOM_RETURN), GMI_STOC_CREATE_OBJ);
        AwaitWorld();
        EXPECT_EQ(OnServer().Where.Scene, scene) << "he goes through the door after the leader";
    }

    Open("Team", "TeamPanel");
    Click("TeamPanel/Follow");
    walkTo(50, 34);
    Wait(3);
    EXPECT_GT(DistanceTo(*Me(), 50, 34), 10);

    other.reset();
    Open("Team", "TeamPanel");
    AwaitText("TeamPanel/Leader", "没有队伍");
}

TEST_F(Company, LeadsWhoeverJoinsHimUntilHeEndsTheTeam) {
    constexpr int AskTeam = 11027;
    OtherPlayer other(World);
    Open("Team", "TeamPanel");
    AwaitText("TeamPanel/Leader", "没有队伍");
    other.Send(sample::Message(AskTeam));
    AwaitText("TeamPanel/Leader", "你是队长");
    EXPECT_FALSE(Shown("TeamPanel/Follow"));
    Click("TeamPanel/Join");
    AwaitText("TeamPanel/Leader", "没有队伍");
    World.InGame([](sample::Game& game) { EXPECT_EQ(game.Players.back().Character.Team, 0); });
}

TEST_F(Company, ReadsTheMailAndKeepsItsGuildInTheNextScene) {
    Open("Mail", "MailPanel");
    AwaitText("MailPanel/Text", "来云溪会吧");
    EXPECT_FALSE(Reads("[云溪会 Brook]"));
    Click("MailPanel/Accept");
    AwaitReading("[云溪会 Brook]");
    Await("the invitation is used up", [] { return !Shown("MailPanel/Accept"); });
    ChangeScene();
    AwaitReading("[云溪会 Brook]");
}

TEST_F(Company, SaysALineWithAnEmoji) {
    OtherPlayer other(World);
    Open("Chat", "Chat");
    Type("你好");
    Click("Chat/Emoji");
    Click("Chat/Send");
    AwaitText("Chat/Line1/Text", Name() + ": 你好 ");
    ASSERT_TRUE(Shown("Chat/Line1/Text/Emoji"));
    auto face = Shown("Chat/Line1/Text/Emoji")->Get<engine::Sprite>();
    Await("its picture is there", [&] { return face->Atlas() && face->SpriteName() == "face"; });

    sample::Message heard =
        other.Ask(sample::Message(GMI_CTOS_LGS_CHAT).Add(sample::Text<uint8_t>{"早"}, uint8_t(0), 0), GMI_STOC_CHAT);
    EXPECT_EQ(heard.TakeText<uint8_t>(), Name());
    EXPECT_EQ(heard.TakeText<uint8_t>(), "你好#face");
    AwaitText("Chat/Line2/Text", "阿青: 早");
}

TEST_F(Company, SendsAVoiceMessageUnlessTheFingerSlidesUpOrAPauseComes) {
    HoldTalkButton();
    auto& input = engine::Single<engine::Input>();
    input.MouseMove(input.MousePosition() + engine::Vector2(0, 150));
    Await("it offers to cancel", [] { return bool(Shown("Chat/Recorder/CancelBox")); });
    Release();
    Wait(0.5f);
    Click("Chat/Close");
    HoldTalkButton();
    for (bool paused : {true, false}) App.Pause(paused);
    EXPECT_FALSE(CVoiceManager::Instance()->recording());
    Release();
    Wait(0.5f);
    EXPECT_FALSE(Reads("Voice"));
    Click("Chat/Close");
    SendAndHearVoice();
}

TEST_F(Company, ReadsWhatOthersWriteThoughTheChatIsClosed) {
    OtherPlayer other(World);
    auto say = [&](const std::string& text) {
        other.Send(sample::Message(GMI_CTOS_LGS_CHAT).Add(sample::Text<uint8_t>{text}, uint8_t(0), 0));
    };
    say("[00ff00]");
    AwaitText("Main/Said", "阿青: [00ff00]");
    EXPECT_GT(Shown("Main/Said")->Get<engine::Label>()->PrintedLetters().size(), 8u) << "nobody colours his own lines";
    say(std::string(250, 'm') + " end");
    AwaitReading(" end");
    Open("Chat", "Chat");
    EXPECT_FALSE(Shown("Main/Said"));
    AwaitText("Chat/Line2/Text", "阿青: mmm");
    EXPECT_TRUE(Shown("Chat/Line2/Text")->Get<engine::Label>()->Text().ends_with(" end"));
}

// What the first click closes no longer lies between the second one and the ground.
TEST_F(Company, TheSecondClickOfADoubleClickSendsNobodyAway) {
    auto clickTwice = [this](engine::SceneObject& widget) {
        engine::Vector2 pixel = PixelOf(widget);
        for (int click = 0; click < 2; ++click) {
            DragFrom(pixel, {});
            Release();
        }
        Await("it is closed", [] { return bool(Shown("Main/Bag")); });
        engine::Vector3 place = Me()->Position();
        Wait(1);
        EXPECT_LT(Distance(Me()->Position(), place), 0.1f);
    };
    for (const char* panel : {"TeamPanel", "MailPanel"}) {
        Open(panel[0] == 'T' ? "Team" : "Mail", panel);
        clickTwice(*Shown(panel + std::string("/Close")));
    }
    Click("Main/Bag");
    Await("the bag is open", [this] { return Shown("BagPanel/Close") && Reads("Horse whistle"); });
    Wait(0.5f);
    for (const auto& cell : Shown("BagPanel/Window")->GetAllInChildren<UIListCell>()) {
        if (cell->Host().Find("Name")->Get<engine::Label>()->Text().ends_with("Horse whistle"))
            return clickTwice(cell->Host());
    }
    FAIL() << "there is no whistle";
}

TEST_F(Company, SearchesTheAuction) {
    Open("Auction", "AuctionBuy");
    Type("bamboo");
    AwaitText("AuctionBuy/Found1/Text", "竹叶");
    AwaitText("AuctionBuy/Found2/Text", "竹笋");
    EXPECT_FALSE(Reads("溪石"));
    Type(" s");
    AwaitText("AuctionBuy/Found1/Text", "竹笋");
    EXPECT_FALSE(Reads("竹叶"));
}

TEST_F(Company, WalksWhereTheMapIsClicked) {
    Open("Map", "WorldMapPanel");
    AwaitText("WorldMapPanel/Place", "50,50");
    Await("the map is there", [] { return bool(Shown("WorldMapPanel/Map")->Get<engine::Picture>()->Texture()); });
    // Three units of the map are a step.
    engine::Vector3 south = Shown("WorldMapPanel/Map")->Placement().ToWorld({0, -30, 0});
    DragFrom(engine::Vector2(Ioo::PanelManager()->Get2DCamera()->WorldToScreen(south)), {});
    Release();
    AwaitMeNear(50, 40, 1);
    EXPECT_FALSE(Shown("WorldMapPanel/Map"));
    Open("Map", "WorldMapPanel");
    Wait(0.5f);
    EXPECT_NEAR(Shown("WorldMapPanel/Map/Self")->Placement().LocalPosition().y, -30, 3);
}

TEST_F(Company, ATapOnTwoPlayersWhoStandInOnePlaceSelectsOne) {
    SteerTo(50, 45);
    OtherPlayer one(World), other(World, "阿红");
    Await("both are there", [&] { return Actor(int(1000 + one.Role)) && Actor(int(1000 + other.Role)); });
    Settle(1);
    Tap(*Actor(int(1000 + one.Role)));
    Await("one is selected", [] { return bool(Ioo::SceneManager()->CurrentSelectAgent); });
}

TEST_F(Company, FightsOtherPlayersOnceItIsSetSo) {
    OtherPlayer other(World);
    World.InGame([](sample::Game& game) {
        for (sample::Player& player : game.Players) {
            constexpr uint16_t level = 5, cultivation = 1;
            player.Character.Level = level;
            game.Tell(player.Where().Scene, sample::Change(player.Id(), sample::Property::Level, level, cultivation));
        }
    });
    auto isHurt = [&] {
        bool is = false;
        World.InGame([&](sample::Game& game) { is = game.World.Roles.back().Health < sample::Role::MaxHealth; });
        return is;
    };
    SteerTo(50, 46);
    Await("the other player is there", [&] { return bool(Actor(int(1000 + other.Role))); });
    auto attack = [&] {
        Tap(*Actor(int(1000 + other.Role)));
        Click("Main/Skills/Attack");
    };
    attack();
    Wait(2);
    EXPECT_FALSE(isHurt());
    Open("Settings", "PlayerSettingPanel");
    Click("PlayerSettingPanel/Fights");
    AwaitReading("I fight players");
    Click("PlayerSettingPanel/Close");
    Wait(0.5f);
    attack();
    Await("the other player is hurt", isHurt);
}

TEST_F(Company, ChangesTheSettingsAndLogsOut) {
    Open("Settings", "PlayerSettingPanel");
    Click("PlayerSettingPanel/Music");
    EXPECT_EQ(Ioo::MusicManager()->MusicIsOpen(), 0);
    Click("PlayerSettingPanel/Camera");
    EXPECT_FALSE(Me()->TouchInput->AlterCamera->Is3DCamera());
    for (int clicks = 0; clicks < 2 && !Reads("低 low"); ++clicks) Click("PlayerSettingPanel/Quality");
    EXPECT_EQ(engine::Single<engine::Quality>().Shadows, engine::ShadowQuality::Off);
    Drag("PlayerSettingPanel/Crowd", {-250, 0});
    Release();
    EXPECT_TRUE(Reads("Players shown: 5"));

    Click("PlayerSettingPanel/Logout");
    Await("the login is back", [] { return Shown("OnLogin/Login") && Ioo::GameManager()->GetBackState() == 0; });
    LogIn();
    ChooseRole();
    AwaitWorld();
    Wait(1);
    EXPECT_FALSE(Me()->TouchInput->AlterCamera->Is3DCamera());
    Open("Settings", "PlayerSettingPanel");
    EXPECT_TRUE(Reads("关 off") && Reads("低 low") && Reads("Players shown: 5"));
}

TEST_F(CutRecording, EndsWithTheScene) {
    CutTwice([this] {
        ChangeScene();
        ExpectNothingRecords();
        // The button works in the new scene too.
        HoldTalkButton();
        ChangeScene();
        ExpectNothingRecords();
        LogOut();
        for (const std::string& name : AllThatLives()) {
            EXPECT_FALSE(name.ends_with("_village (Bundle)") || name.ends_with("_valley (Bundle)")) << name;
        }
    });
}

TEST_F(CutRecording, EndsWithTheConnection) {
    CutTwice([this] { LoseConnection(); });
}

TEST_F(CutRecording, EndsAtAReturnToTheLogin) {
    CutTwice([this] { LogOut(); });
}
