#include "audio/voice_manager.h"
#include "engine/assets/instantiate.h"
#include "engine/input/input.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/label.h"
#include "tests/support/content.h"
#include "tests/support/game_shell.h"
#include "tests/support/scripts.h"
#include "tests/support/tables.h"
#include "tests/ui/hud/world_on_screen.h"
#include "ui/widgets/voice/ui_record_operate.h"
#include "ui/widgets/voice/voice_animations.h"
#include "world/main_player_info.h"

namespace {

// Two buttons, for the channels 1 and 2. A message may be 12 seconds long.
struct HoldToTalk : testing::Test, GameShell {
    using Object = engine::Ref<engine::SceneObject>;

    HoldToTalk() {
        InstallFiles({{"AllPrefabs/Configs/VoiceConfig.txt", R"({"max_message_length": 12000,
            "initparams": {"taiwan": {"appId": 12, "appKey": "k", "server": "udp://here", "speech": "False"}},
            "timeout": {"applymessage": 5000, "uploadrecord": 5000, "downloadrecord": 5000, "jointeamroom": 5000,
                        "quitroom": 5000, "speech": 5000}})"}});
        AddText(1220, "{0} left");
        RunScript(R"lua(
            heard = ""
            ChatVoiceManager = {VoiceUploadingTips = function() heard = heard .. "tip " end}
            function Register(recorder, first, second)
                recorder:RegisterButton(first, 1) recorder:RegisterButton(first, 1) recorder:RegisterButton(second, 2)
                recorder:SetCallback(function(_, data) heard = heard .. data.state .. "@" .. data.channelId .. " " end)
            end
        )lua");
        Overlay = engine::Instantiate(MakeTemplate(R"({"components": [{"class": "UIRecordOperate"}], "children": [
            {"name": "CancelBox"}, {"name": "ShortBox"}, {"name": "RecordBox", "children": [
                {"name": "WillEndLabel", "components": [{"class": "Label"}]}]}]})"));
        CallLua("Register", {Overlay->Get<UIRecordOperate>(), First, Second});
        Scene->UserInfo()->GlobalDBID = 7;
        Manager->InitEngine();
        engine::Single<engine::Input>().TouchDown(0, {});
        Wait(1);
    }
    static void Press(const Object& button, bool down) { engine::EventListener::Of(button)->OnPress(down); }
    void Wait(float seconds) { App.Step(int(seconds * 16), 1 / 16.0f); }
    static std::string TakeHeard() { return RunScript("local h = heard heard = '' return h"); }
    bool Shows(const char* part) const { return Overlay->Find(part)->ActiveInTree(); }

    engine::Ref<CVoiceManager> Manager = Ioo::Manager()->Add<CVoiceManager>();
    Object Overlay, First = engine::SceneObject::Create("First"), Second = engine::SceneObject::Create("Second");
};

}  // namespace

TEST_F(HoldToTalk, OnlyAHoldOfSomeLengthIsSent) {
    const struct {
        float seconds, slide;
        const char *box, *heard;
    } cases[] = {{0.5f, 0, nullptr, ""},
                 {0.625f, 0, "ShortBox", "1@1 "},
                 {2, 150, nullptr, "1@1 "},
                 {2, 90, nullptr, "1@1 2@1 "}};
    for (const auto& c : cases) {
        Press(First, true);
        Wait(c.seconds - 0.0625f);
        engine::Single<engine::Input>().TouchMove(0, {0, c.slide});
        Wait(0.0625f);
        EXPECT_EQ(Shows("CancelBox"), c.slide > 100);
        Press(First, false);
        EXPECT_EQ(Shows("ShortBox"), c.box != nullptr);
        engine::Single<engine::Input>().TouchMove(0, {});
        Wait(1.5f);
        EXPECT_FALSE(Manager->recording());
        EXPECT_EQ(TakeHeard(), c.heard) << c.seconds;
    }

    RunScript("ChatManager = {CanChat = function(channel) return channel ~= 1 end}");
    Press(First, true);
    Wait(1);
    EXPECT_FALSE(Overlay->Active());
}

TEST_F(HoldToTalk, ARecordingKeepsItsChannelToTheEnd) {
    Press(Second, true);
    Wait(4);
    Press(First, true);
    Press(First, false);
    EXPECT_TRUE(Shows("RecordBox/WillEndLabel"));
    EXPECT_EQ(Overlay->GetInChildren<engine::Label>()->Text(), "8 left");
    for (int frame = 0; frame < 200 && Overlay->Active(); ++frame) Wait(0.0625f);
    EXPECT_EQ(TakeHeard(), "1@2 2@2 ");

    Press(First, true);
    EXPECT_EQ(TakeHeard(), "-1@1 tip ");
    EXPECT_EQ(Manager->recordingData->channelId, 2);
}

using VoiceIcons = WorldOnScreen;

TEST_F(VoiceIcons, AMessagesIconMovesAndRestsOnItsChosenPicture) {
    Object object = Show(R"({"components": [
        {"class": "Atlas", "Sprites": [{"Name": "wave3"}, {"Name": "wave1"}, {"Name": "other"}, {"Name": "wave2"}]},
        {"class": "Sprite", "Atlas": "T"},
        {"class": "CUIVoiceAnimation", "m_PrefixName": "wave", "m_FrameRate": 10, "m_StopFrameIndex": 2}]})");
    auto icon = object->Get<CUIVoiceAnimation>();
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { Step(); }, "wave2"},
        {[&] { icon->Pause(), Step(); }, "wave3"},
        {[&] { icon->ReResetToBeginning(), Step(); }, "wave1"},
        {[&] { object->SetActive(false); }, "wave3"},
        {[&] { icon->stopFrameIndex = 3, icon->ReResetToBeginning(); }, "wave1"},
    };
    for (const auto& [change, shown] : cases) {
        change();
        EXPECT_EQ(object->Get<engine::Sprite>()->SpriteName(), shown);
    }
}

TEST_F(VoiceIcons, BarsGetNewHeightsNowAndThen) {
    Object object = Show(R"({"components": [{"class": "Widget"}, {"class": "HeightTween", "Style": "PingPong"},
        {"class": "CUIRealTimeVoiceAnimation", "m_TweenHeights": ["T"], "m_UpdateTime": 0.95}]})");
    std::set<float> durations;
    for (int frame = 0; frame < 30; ++frame) {
        Step();
        durations.insert(object->Get<engine::HeightTween>()->Duration);
        EXPECT_NEAR(object->Get<engine::Widget>()->Height(), 20, 14);
    }
    EXPECT_EQ(durations.size(), 3u);
}
