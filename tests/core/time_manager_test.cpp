/*
 * Drives the game's clock, its countdowns and the connection's keep-alive messages by stepping a
 * simulated application, so that elapsed time is exact and nothing waits. Most tests share a
 * fixture that puts the manager on an object beside a bare shell. A test sets the clock, registers
 * countdowns whose callbacks write down what they hear, steps some frames and compares the notes.
 * The last two tests build other shells, one with panels and one with a connection to a message
 * server.
 */
#include "core/time_manager.h"

#include <map>

#include "core/ioo.h"
#include "core/time_base_info.h"
#include "net/candgs_msg.h"
#include "tests/support/bare_shell.h"
#include "tests/support/log_recorder.h"
#include "tests/support/network.h"
#include "tests/support/panels.h"
#include "tests/support/tables.h"

using Words = std::vector<std::string>;

namespace {

struct TimeManagerTest : testing::Test {
    engine::App App;
    engine::Ref<CTimeManager> Time;
    LogRecorder Errors{engine::LogKind::Error};

    TimeManagerTest() {
        auto shell = engine::SceneObject::Create("GameManager");
        Ioo::SetManager(shell->Add<BareShell>());
        // Added only after the shell has been made known through Ioo. The empty frame that follows
        // lets the new components run once without using up any time.
        Time = shell->Add<CTimeManager>();
        App.Step(0.0f);
    }

    static void AddUnit(int id, const std::string& text) {
        AddText(id, text);
        // One number serves twice: as the id of the text, and as the define entry that holds this
        // id as a string.
        Define(id, std::to_string(id));
    }
    static std::shared_ptr<CTimeBaseInfo> MakeCountdown(const std::string& name, int seconds) {
        auto info = std::make_shared<CTimeBaseInfo>();
        info->EventName = name;
        info->ShowType = CTimeBaseInfo::EShowType::TypeNumberFive;
        info->SetOverTimeBySecond(seconds);
        return info;
    }
};

}  // namespace

TEST_F(TimeManagerTest, TheClockFollowsRealTimeASecondAtATime) {
    Time->SetCurrentTime(0);
    // Game time stands still from here on, so whatever the clock gains comes from real time.
    App.Clock.TimeScale = 0;
    App.Step(1.0f);
    EXPECT_EQ(Time->GetCurrentSeconds(), 0);
    App.Step(0.25f);
    EXPECT_EQ(Time->GetCurrentSeconds(), 1);
    // After a stall the clock catches up.
    App.Step(5.0f);
    // 6.25 seconds have passed by now, yet the clock shows 2, because one frame advances it by one
    // second at most. The ten frames of no length below work off the backlog: four of them bring
    // it to 6, and the last quarter is not enough for another second.
    EXPECT_EQ(Time->GetCurrentSeconds(), 2);
    App.Step(10, 0);
    EXPECT_EQ(Time->GetCurrentSeconds(), 6);
}

TEST_F(TimeManagerTest, TellsOfEveryNewMinute) {
    Words minutes;
    Time->m_OnPassMinute += [&](int hour, int minute) { minutes.push_back(fmt::format("{}:{}", hour, minute)); };
    // This is 12:59:58, and setting it reports nothing. Four frames of 1.25 seconds then give four
    // ticks, the second of which reaches 13:00:00. The numbers are passed unpadded, hence "13:0".
    Time->SetCurrentTime(12 * 3600 + 59 * 60 + 58);
    App.Step(4, 1.25f);
    EXPECT_EQ(minutes, Words{"13:0"});
}

TEST_F(TimeManagerTest, ReadsTheClockInManyForms) {
    Time->SetCurrentTime(1520240829);  // 2018-03-05 09:07:09, a Monday
    EXPECT_EQ(Time->GetCurrentWeekDay(), 1);
    EXPECT_EQ(Time->GetCurrentMilliSeconds(), 1520240829000);
    // Midnight of that day: the 32829 seconds between the two stamps are 9 hours, 7 minutes and 9
    // seconds.
    EXPECT_EQ(Time->GetTodayZeroTimestamp(), 1520208000);
    // Ticks are a ten-millionth of a second and are counted from the year 1, so one second after
    // the Unix epoch adds 10000000 to the epoch's own count.
    EXPECT_EQ(Time->SetTime(1), 621355968010000000);
    EXPECT_EQ(Time->GetTime(1520240829), "2018-3-5");
    EXPECT_EQ(Time->FormatTime(1520240829, "MM/dd HH:mm"), "03/05 09:07");
}

TEST_F(TimeManagerTest, ACountdownShowsItsTimeAndEnds) {
    Time->SetCurrentTime(0);
    Words texts;
    auto info = MakeCountdown("boss", 2);
    info->UpdateTime = [&](const std::string& text) { texts.push_back(text); };
    info->OverTime = [&] { texts.push_back("over"); };
    Time->AddTimeTask(info);
    // The name is the key. A second countdown called "boss" is refused with an error, and the one
    // registered first stays in place with its callbacks.
    Time->AddTimeTask(MakeCountdown("boss", 9));
    auto late = MakeCountdown("late", -3);
    // An end that already lies in the past is shown as zero, not as a negative number.
    late->UpdateTime = [](const std::string& text) { EXPECT_EQ(text, "0"); };
    Time->AddTimeTask(late);
    EXPECT_EQ(Errors.Texts, Words{"m_DicAllTimeInfo ContainsKey  AddTimeTask:::::fail:::boss"});
    EXPECT_EQ(Time->GetTimeTask("boss"), info);
    App.Step(4, 1.25f);
    // The end is told through OverTime alone, so no "0" is written before "over". By then the
    // manager has also let go of the countdown, as the next check shows.
    EXPECT_EQ(texts, (Words{"2", "1", "over"}));
    EXPECT_FALSE(Time->GetTimeTask("boss"));
}

TEST_F(TimeManagerTest, ACountdownThatACallbackStartsAnewGoesOn) {
    auto first = MakeCountdown("first", 1), anew = MakeCountdown("second", 9);
    // Both countdowns of one second fall due in the same frame. The callback swaps "second" for a
    // new one in the middle of that pass, so the manager must not end or remove by name what it
    // had found due before the callback ran.
    first->OverTime = [&] {
        Time->RemoveTimeTask("second");
        Time->AddTimeTask(anew);
    };
    Time->AddTimeTask(first);
    Time->AddTimeTask(MakeCountdown("second", 1));
    App.Step(1.25f);
    EXPECT_EQ(Time->GetTimeTask("second"), anew);
}

TEST_F(TimeManagerTest, NoCountdownIsHeardOnceACallbackHasClearedThem) {
    auto first = MakeCountdown("first", 1), second = MakeCountdown("second", 1);
    // Empties the collection while the manager is going through it. The other countdown is due in
    // the same frame and must stay silent, both then and in the frame after.
    first->OverTime = [&] { Time->ClearData(); };
    second->OverTime = [] { ADD_FAILURE(); };
    Time->AddTimeTask(first);
    Time->AddTimeTask(second);
    App.Step(2, 1.25f);
    EXPECT_FALSE(Time->GetTimeTask("first"));
}

TEST_F(TimeManagerTest, WritesRemainingTimeInManyForms) {
    const char* const units[] = {"d", "h", "m", "s", "", "H", "M", "S"};
    // The units take consecutive ids from TypeDay on. The fifth is left empty, and the capital
    // letters after it are the set that form 10 writes, as in "62M".
    for (int i = 0; i < 8; ++i) AddUnit(CTableDefine::TypeDay + i, units[i]);
    const struct {
        int type, seconds;
        const char* text;
    } cases[] = {
        {0, 3725, ""},       {1, 3725, "3725s"}, {2, 59, "59s"},        {2, 3725, "62m5s"},
        {3, 3725, "1h2m5s"}, {3, 65, "1m5s"},    {4, 3725, "01:02:05"}, {4, 65, "01:05"},
        {5, 3725, "3725"},   {6, 3725, "01:02"}, {6, 65, "01:05"},      {8, 3725, "62:05"},
        {8, 5, "00:05"},     {9, 3600, "1h"},    {9, 200000, "2d"},     {9, 59, "59s"},
        {9, 0, ""},          {10, 3725, "62M"},  {10, 59, "59S"},       {11, 3725, "1h2m"},
        {11, 3605, "1h5s"},  {11, 3600, "1h"},   {11, 86400, "1d0m"},   {11, 90000, "1d1h"},
        {11, 86520, "1d2m"}, {11, 65, "1m5s"},   {11, 59, ""},
    };
    CTimeBaseInfo info;
    // Kept from one case to the next. An empty result expected after "59s" therefore needs the
    // callback to be called with an empty text, not to be left out.
    std::string text;
    info.UpdateTime = [&](const std::string& written) { text = written; };
    for (const auto& c : cases) {
        info.ShowType = c.type;
        info.SetTimeText(engine::TimeSpan::FromSeconds(c.seconds));
        EXPECT_EQ(text, c.text) << c.type << " " << c.seconds;
    }
}

TEST(CTimeBaseInfo, AClosedPanelGetsNoText) {
    PanelShell shell;
    shell.AddPanels({{7, "Boss"}});
    CTimeBaseInfo info;
    info.PanelMng = shell.Panels;
    info.PanelID = 7;
    // Puts in a fresh callback, writes a time of zero and tells whether the callback was reached.
    auto getsText = [&] {
        bool got = false;
        info.UpdateTime = [&](const std::string&) { got = true; };
        info.SetTimeText({});
        return got;
    };
    // A panel that is registered but not yet created does not hold the text back; one that exists
    // and is closed does.
    EXPECT_TRUE(getsText());
    shell.Create(7, false);
    EXPECT_FALSE(getsText());
    shell.Create(7);
    EXPECT_TRUE(getsText());
}

TEST(CTimeManager, KeepsTheConnectionAliveInRealTimeUntilItIsCleared) {
    NetworkShell shell;
    MessageServer server;
    ConnectTo(server);
    shell.App.Step();
    // The messages of so many seconds, by their id.
    auto sentIn = [&](int seconds) {
        shell.App.Step(seconds, 1.0f);
        // Sends a message that serves as an end mark: the loop reads up to its id and leaves it
        // out of the result. Everything sent during the steps comes before it.
        shell.Network->SendCreateRoleReturn(0);
        std::map<int, Words> bodies;
        for (auto message = server.ReadMessage(); message.first != GMI_CTOS_GS_CLIENT_CREATEOBJREADY;
             message = server.ReadMessage()) {
            bodies[message.first].push_back(message.second);
        }
        return bodies;
    };
    // Drops what was sent while connecting, so that the counts below start clean.
    sentIn(1);

    engine::DateTimeOverride time(engine::DateTime(2018, 3, 5));
    // Taken under the fixed date, so all 21 messages must carry this same value, its low four
    // bytes first and then its high four.
    const auto ticks = uint64_t(engine::DateTime::Now().Ticks());
    shell.App.Clock.TimeScale = 0;
    Ioo::TimerManager()->OnRefreshTime();
    // The repeated call must not start a second series, which would double the counts.
    Ioo::TimerManager()->OnRefreshTime();
    auto sent = sentIn(62);
    EXPECT_EQ(sent[GMI_CTOS_PING_TEST].size(), 2u);
    EXPECT_EQ(sent[GMI_CTOS_REQUEST_PING],
              Words(21, MessageServer::Number(uint32_t(ticks), 4) + MessageServer::Number(uint32_t(ticks >> 32), 4)));
    Ioo::TimerManager()->ClearData();
    EXPECT_TRUE(sentIn(62).empty());
}
