/*
 * Checks the server's notices and broadcasts. Notices are parsed from a byte buffer and appended
 * to a list, which keeps those read before a message breaks off. Broadcasts carry a time window
 * and an interval; a check compares them with the time manager's clock and hands the due texts to
 * a Lua function, which a test replaces to record them. The clock therefore has to be set before a
 * check.
 */
#include <random>

#include "core/ioo.h"
#include "core/time_manager.h"
#include "net/broadcast_msg_manager.h"
#include "net/byte_buffer.h"
#include "net/notice_manager.h"
#include "scripting/lua_script_mgr.h"
#include "tests/support/bare_shell.h"

using Words = std::vector<std::string>;

static Words TextsOf(const CNoticeManager& notices) {
    Words texts;
    for (const auto& notice : notices.m_NoticeInfos) texts.push_back(notice->Title + "/" + notice->Desc);
    return texts;
}

// No test looks at the fields filled with 9. The text's length takes two bytes, so the 300
// characters used below fit.
static std::vector<uint8_t> WriteNotices(const std::vector<std::pair<std::string, std::string>>& notices) {
    ByteBuffer buffer;
    buffer.WriteByte(9);
    buffer.WriteUShort(uint16_t(notices.size()));
    for (const auto& [title, text] : notices) {
        buffer.WriteInt(9);
        buffer.WriteStringByByte(title);
        buffer.WriteStringByUShort(text);
    }
    return buffer.Buffer();
}

TEST(Notices, AreKeptInTheirOrder) {
    engine::App app;
    EXPECT_FALSE(CNoticeManager::Instance());
    CNoticeManager notices;
    EXPECT_EQ(CNoticeManager::Instance(), &notices);
    EXPECT_FALSE(notices.IsShow());
    // The doubled backslash puts a backslash and an n into the text, which are turned into a line
    // break. A real line break and a lone backslash at the end stay as they are.
    ByteBuffer first(WriteNotices({{"城\\n2", "a\\nb\nc\\"}, {"", std::string(300, 'x')}})),
        second(WriteNotices({{"3", ""}}));
    notices.SetNoticeData(first);
    notices.SetNoticeData(second);
    EXPECT_EQ(TextsOf(notices), (Words{"城\n2/a\nb\nc\\", "/" + std::string(300, 'x'), "3/"}));
    EXPECT_TRUE(notices.IsShow());
}

TEST(Notices, OfADamagedMessageAreReadUpToTheDamage) {
    engine::App app;
    const std::vector<uint8_t> whole = WriteNotices({{"1", "a"}, {"2", "b"}});
    CNoticeManager notices;
    // The second record has 4 + 2 + 3 = 9 bytes with its length prefixes. Cutting 6 leaves 3, too
    // few for its first number.
    ByteBuffer torn(std::vector(whole.begin(), whole.end() - 6));
    EXPECT_THROW(notices.SetNoticeData(torn), ReadError);
    EXPECT_EQ(TextsOf(notices), Words{"1/a"});

    std::mt19937 random(1);
    for (int i = 0; i < 2000; ++i) {
        std::vector<uint8_t> bytes(random() % 40);
        for (uint8_t& byte : bytes) byte = uint8_t(random() % 8 ? random() % 4 : random());
        ByteBuffer buffer(bytes);
        CNoticeManager damaged;
        try {
            damaged.SetNoticeData(buffer);
        } catch (const ReadError&) {
        }
        // A notice takes at least one byte, so a large announced count must not yield more notices
        // than there are bytes.
        EXPECT_LE(damaged.m_NoticeInfos.size(), bytes.size());
    }
}

namespace {

struct BroadcastTest : testing::Test {
    engine::App App;
    engine::Ref<CTimeManager> Time;
    engine::Ref<CBroadcastMsgManager> Broadcasts;

    BroadcastTest() {
        auto shell = engine::SceneObject::Create("Shell");
        Ioo::SetManager(shell->Add<BareShell>());
        Time = shell->Add<CTimeManager>();
        Broadcasts = shell->Add<CBroadcastMsgManager>();
    }
    // The broadcast's id follows from the text.
    std::shared_ptr<CBroadcastMsgManager::CBroadcastMsg> Add(const std::string& text, int start, int end,
                                                             uint32_t interval) {
        auto message = std::make_shared<CBroadcastMsgManager::CBroadcastMsg>();
        // Equal texts get equal ids, and the ids need more than 16 bits: "a" gives 0x10061.
        message->messageID = 0x10000 + uint32_t(text[0]);
        message->content = text;
        message->startTime = engine::DateTime::FromUnixSeconds(start);
        message->endTime = engine::DateTime::FromUnixSeconds(end);
        message->interval = interval;
        Broadcasts->AddMsg(message);
        return message;
    }
};

}  // namespace

TEST_F(BroadcastTest, ShowInTheirWindowAndAgainAfterTheInterval) {
    LuaScriptMgr& lua = LuaScriptMgr::Instance();
    lua.DoString("shown = '' BroadcastMsgPanel = {BroadCastMsg = function(text) shown = shown .. text end}");
    Add("a", 10, 20, 5);
    Add("b", 12, 13, 0);
    Add("c", 0, 9, 0);
    Add("d", 30, 40, 0);
    Add("e", 50, 70, 4'000'000'000);
    // Both ends of the window count: "c" shows at 9, "a" at 10 and again at 20. After 10 the
    // interval of 5 holds "a" back until 15, while 0 lets "b" show at 12 and 13. The first showing
    // doesn't wait, so "e" appears at 60 despite its interval, which is too large for a signed
    // 32-bit number.
    const struct {
        int now;
        const char* shown;
    } checks[] = {{9, "c"},  {10, "a"}, {12, "b"}, {13, "b"}, {14, ""}, {15, "a"},
                  {20, "a"}, {25, ""},  {40, "d"}, {60, "e"}, {61, ""}};
    for (const auto& check : checks) {
        lua.DoString("shown = ''");
        Time->SetCurrentTime(check.now);
        Broadcasts->CheckBroadcastMsg();
        EXPECT_EQ(lua.Read("shown").ToText(), check.shown) << check.now;
    }
    // Broadcasts whose window is over stay in the list.
    EXPECT_EQ(Broadcasts->m_allBroadcastMsg.Count(), 5u);
}

TEST_F(BroadcastTest, AreCheckedWhileThePlayerIsInTheGame) {
    auto message = Add("a", 0, 100, 0);
    // Each call needs a new time, as an equal lastShowTime is the sign that this very step showed
    // the message.
    auto isShownAt = [&](int now) {
        Time->SetCurrentTime(now);
        App.Step(0.2f);
        return message->lastShowTime == Time->GetCurrentTime();
    };
    EXPECT_FALSE(isShownAt(1));
    Broadcasts->StartCheck();
    EXPECT_TRUE(isShownAt(2));
    EXPECT_TRUE(isShownAt(3));
    Broadcasts->StopCheck();
    EXPECT_FALSE(isShownAt(4));
}

TEST_F(BroadcastTest, AreReplacedAndWithdrawnByTheirId) {
    // The first and third share the id 0x10061, so the third replaces the first. Withdrawing
    // 0x0061 must not touch it. At 60 a shown broadcast differs from the initial time of 0.
    auto first = Add("a", 0, 100, 50), other = Add("b", 0, 100, 50), again = Add("a", 0, 100, 50);
    Time->SetCurrentTime(60);
    Broadcasts->DelMsg(other->messageID);
    // The low 16 bits alone are another one.
    Broadcasts->DelMsg(uint16_t(again->messageID));
    Broadcasts->CheckBroadcastMsg();
    const engine::DateTime never = engine::DateTime::FromUnixSeconds(0);
    EXPECT_EQ(first->lastShowTime, never);
    EXPECT_EQ(other->lastShowTime, never);
    EXPECT_NE(again->lastShowTime, never);
}
