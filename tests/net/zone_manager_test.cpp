/*
 * Drives the zone manager with server messages built byte by byte, and looks at what comes out:
 * Lua table texts in Const, the manager's own maps, and the events that start an update or report
 * an error. The fixture sets up a small shell with the message handlers, so a list enters by the
 * socket event as it would in the client. Restart gives a case a new manager, while Errors and
 * Versions keep what earlier lists left.
 */
#include "net/zone_manager.h"

#include <random>

#include "assets/game_zone_info.h"
#include "core/config_file.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "engine/device/device.h"
#include "engine/lua/lua_state.h"
#include "engine/preferences/preferences.h"
#include "net/network_manager.h"
#include "net/protocal.h"
#include "scripting/lua_script_mgr.h"
#include "shell/messages/handlers.h"
#include "tests/support/bare_shell.h"
#include "tests/support/log_recorder.h"

namespace {

struct SentZone {
    int Id = 1;
    std::string Name = "a";
    uint8_t State = 1, Attrib = 0;
};
struct SentLine {
    int ZoneId = 1;
    int16_t State = 1;
    std::string Name = "line";
};

// Lays out a whole list: versions, lengths and counts, the path, the zones, the lines and a tail.
// Counts come before what they count, so the order of the writes is the format. The bytes of 99
// turn up in no expected text.
std::shared_ptr<ByteBuffer> Write(const std::vector<SentZone>& zones, const std::vector<SentLine>& lines) {
    auto buffer = std::make_shared<ByteBuffer>();
    for (int version : {1, 2, 3}) buffer->WriteShort(int16_t(version));
    const std::string path = "http://patch/城";
    // In bytes, not characters: the last character of the path takes three in UTF-8.
    buffer->WriteByte(uint8_t(path.size()));
    buffer->WriteByte(uint8_t(zones.size()));
    buffer->WriteShort(int16_t(lines.size()));
    buffer->WriteBytes({path.begin(), path.end()});
    for (const SentZone& zone : zones) {
        buffer->WriteByte(99);
        buffer->WriteShort(int16_t(zone.Id));
        buffer->WriteStringByByte(zone.Name);
        for (int value : {int(zone.State), 5, int(zone.Attrib), 6, 7, 99}) buffer->WriteByte(uint8_t(value));
        // Each version tells its zone and its place: zone 4 sends 410, 420, 431, 432, 441 and 442,
        // so a wrong pick shows where it came from.
        for (int version : {10, 20, 31, 32, 41, 42}) buffer->WriteInt(zone.Id * 100 + version);
    }
    for (const SentLine& line : lines) {
        buffer->WriteByte(99);
        buffer->WriteInt(77);
        buffer->WriteStringByByte(line.Name);
        buffer->WriteUInt(0xC0000201);
        buffer->WriteShort(int16_t(line.ZoneId));
        buffer->WriteUShort(60000);
        buffer->WriteShort(line.State);
        buffer->WriteUShort(50000);
        buffer->WriteShort(8);
    }
    // The damaged list below is also cut within this tail, so the manager must read to the last
    // byte before it publishes anything.
    buffer->WriteStringByByte("tail");
    buffer->WriteByte(0);
    buffer->WriteByte(0);
    return buffer;
}

struct ZoneManagerTest : testing::Test {
    engine::App App;
    LogRecorder Log;
    engine::Ref<CZoneManager> Zones;
    // The path and the versions that the update was given.
    std::string Path;
    std::optional<GameZoneInfo> Versions;
    std::vector<LoadErrorType> Errors;

    ZoneManagerTest() {
        auto shell = engine::SceneObject::Create("Shell");
        Ioo::SetManager(shell->Add<BareShell>());
        shell->Add<NetworkManager>()->Handlers = AllMessageHandlers();
        EventDispatcher::AddEventListener<std::string, GameZoneInfo>(
            Events::NetWorkEvent::ConnectZLS, [this](const std::string& path, const GameZoneInfo& versions) {
                Path = path;
                Versions = versions;
            });
        EventDispatcher::AddEventListener<LoadErrorType>(Events::NetWorkEvent::ZoneError,
                                                         [this](LoadErrorType error) { Errors.push_back(error); });
        Restart();
    }
    void Restart() {
        // The old manager goes at once, so that it does not hear the next list beside the new one.
        // There is none yet when the constructor calls this.
        if (Zones) engine::DestroyNow(Zones);
        Zones = engine::SceneObject::Create("Tools")->Add<CZoneManager>();
        App.Step();
    }
    static void Receive(const std::shared_ptr<ByteBuffer>& buffer, uint16_t id = Protocal::E_STOC_UNCOMPRESS_ZLSINFO) {
        EventDispatcher::TriggerEvent(Events::NetWorkEvent::Socket, id, buffer);
    }
};

}  // namespace

TEST_F(ZoneManagerTest, PublishesTheListAndStartsTheUpdate) {
    // A list under this other message id starts no update. It has one line more than the next, so
    // the counts of two below also show that the lists are not added up.
    Receive(Write({{3, "a"}, {4, "b", 2, CZoneManager::ZONE_RECOMMEND}}, {{3}, {3, 1, "second"}, {4}}),
            Protocal::E_STOC_GAMEVERSIONLIST);
    EXPECT_FALSE(Versions);
    Receive(Write({{3, "a"}, {4, "b", 2, CZoneManager::ZONE_RECOMMEND}}, {{3}, {3, 1, "second"}}));

    const Const& published = Const::Instance();
    EXPECT_EQ(published.m_vZoneInfo,
              "{{ZoneID=3,ZoneName='a',ZoneState=1,ZoneLine=5,ZoneAttrib=0,ChargeType=6,BigZoneID=7,CurVersion=320},"
              "{ZoneID=4,ZoneName='b',ZoneState=2,ZoneLine=5,ZoneAttrib=2,ChargeType=6,BigZoneID=7,CurVersion=420}}");
    EXPECT_EQ(published.m_vZoneInfoSize, 2);
    EXPECT_EQ(published.m_vZoneLineInfo,
              "{{NGSID=77,Name='line',IP='192.0.2.1',ZoneID=3,Port=60000,LineMainState=1,PingPort=50000,"
              "LineSubState=8},{NGSID=77,Name='second',IP='192.0.2.1',ZoneID=3,Port=60000,LineMainState=1,"
              "PingPort=50000,LineSubState=8}}");
    EXPECT_EQ(published.m_vZoneLineInfoSize, 2);
    // Keyed by zone: of zone 3's two lines the first stays.
    ASSERT_EQ(Zones->m_ZoneLineInfos.Count(), 1u);
    EXPECT_EQ(Zones->m_ZoneLineInfos[3]->LineName, "line");

    EXPECT_TRUE(Log.Has("给ZLS发送获取战区信息完成消息,协议ID:2"));
    EXPECT_EQ(Path, "http://patch/城");
    ASSERT_TRUE(Versions);
    EXPECT_EQ(Versions->CurFormulaVersion, 410);
    EXPECT_EQ(Versions->CurResourceVersion, 420);
    EXPECT_EQ(Versions->LowFormulaVersion, 431);
    EXPECT_EQ(Versions->LowResourceVersion, 432);
}

TEST_F(ZoneManagerTest, TakesTheLowestVersionsOfIos) {
    engine::Single<engine::Device>().Platform = engine::Platform::Ios;
    Receive(Write({{1}}, {{1}}));
    ASSERT_TRUE(Versions);
    // On iOS the lowest versions come from the last pair, 41 and 42, instead of 31 and 32.
    EXPECT_EQ(Versions->LowFormulaVersion, 141);
    EXPECT_EQ(Versions->LowResourceVersion, 142);
}

TEST_F(ZoneManagerTest, HidesSomeZonesAndLinesFromAllButTesters) {
    const int hidden = -1;
    // States are compared whole, not bit by bit: 16 hides a zone from players and 64 shows them 0,
    // yet 80, which is 64 + 16, passes unchanged. Testers get 1 for the zone states 16, 64 and
    // 128, but a line's 128 stays as it is for them.
    const struct {
        uint8_t state;
        int forPlayers, forTesters;
    } zones[] = {{2, 2, 2}, {16, hidden, 1}, {128, hidden, 1}, {64, 0, 1}, {80, 80, 80}},
      lines[] = {{4, 4, 4}, {64, 0, 1}, {128, hidden, 128}};
    for (bool tester : {false, true}) {
        Constants::Instance().IsTestUser = tester;
        for (const auto& c : zones) {
            Restart();
            Receive(Write({{1, "a", c.state}}, {{1}}));
            auto* zone = Zones->m_AllZoneInfos.TryGet(1);
            EXPECT_EQ(zone ? (*zone)->ZoneState : hidden, tester ? c.forTesters : c.forPlayers) << int(c.state);
            EXPECT_EQ(Const::Instance().m_vZoneInfo == "{}", !zone) << int(c.state);
        }
        for (const auto& c : lines) {
            Restart();
            Receive(Write({{1}}, {{1, c.state}}));
            auto* line = Zones->m_ZoneLineInfos.TryGet(1);
            EXPECT_EQ(line ? (*line)->LineMainState : hidden, tester ? c.forTesters : c.forPlayers) << int(c.state);
        }
    }
}

TEST_F(ZoneManagerTest, ChoosesTheRememberedZoneElseARecommendedOneElseTheLast) {
    // Two zones are recommended and neither is the last, so a result of 2 can only mean the first
    // of them. The remembered 9 and 0 are in neither list.
    const std::vector<SentZone> plain = {{1}, {2}, {3}}, recommended = {{1}, {2, "b", 1, 2}, {4, "c", 1, 2}, {3}};
    const struct {
        int remembered;
        const std::vector<SentZone>& zones;
        int chosen;
    } cases[] = {{1, recommended, 1}, {9, recommended, 2}, {0, recommended, 2}, {9, plain, 3}};
    for (const auto& c : cases) {
        engine::Single<engine::Preferences>().SetInt("SelectZoneId", c.remembered);
        Restart();
        EXPECT_FALSE(Zones->GetCurZoneInfo());
        Receive(Write(c.zones, {{1}}));
        EXPECT_EQ(Zones->GetCurZoneInfo()->ZoneId, c.chosen) << &c - cases;
    }
}

TEST_F(ZoneManagerTest, AnEmptyListIsAnErrorAndIsNotAnswered) {
    // No zones, a zone that is hidden from players, and no lines: each of the three raises the
    // error once.
    const std::shared_ptr<ByteBuffer> lists[] = {Write({}, {{1}}), Write({{1, "a", 16}}, {{1}}), Write({{1}}, {})};
    for (const auto& list : lists) {
        Restart();
        Receive(list);
    }
    EXPECT_EQ(Errors, std::vector(3, LET_ZoneError));
    EXPECT_FALSE(Versions);
    EXPECT_FALSE(Log.Has("协议ID:2"));
}

TEST_F(ZoneManagerTest, ANameIsNeverRunAsCode) {
    // The length is given because the text holds a zero byte. The 7 after it matters: Lua takes up
    // to three decimal digits in an escape, so a zero written as \0 would swallow it and become
    // \07.
    const std::string name("'}} broken = true --\\\r\n\0007", 25);
    Receive(Write({{1, name}}, {{1, 1, name}}));
    engine::LuaState& lua = *LuaScriptMgr::Instance().lua;
    lua.SetGlobal("name", name);
    lua.SetGlobal("zones", Const::Instance().m_vZoneInfo);
    lua.SetGlobal("lines", Const::Instance().m_vZoneLineInfo);
    // Runs both texts as Lua and compares the names that come back. If the quote in the name
    // closed the string, the rest would set broken.
    lua.Run(
        "assert(loadstring('return ' .. zones)()[1].ZoneName == name)"
        "assert(loadstring('return ' .. lines)()[1].Name == name) assert(not broken)");
}

TEST_F(ZoneManagerTest, ADamagedListChangesNothing) {
    const std::vector<uint8_t> whole = Write({{1}, {2}}, {{1}, {2}})->Buffer();
    // Cuts the list at each length short of the whole; none of these may publish, start an update
    // or even count as the error of an empty list.
    for (size_t length = 0; length < whole.size(); ++length) {
        Receive(std::make_shared<ByteBuffer>(std::vector(whole.begin(), whole.begin() + ptrdiff_t(length))));
    }
    EXPECT_TRUE(Zones->m_AllZoneInfoList.empty());
    EXPECT_EQ(Zones->VersionPath, "");
    EXPECT_EQ(Const::Instance().m_vZoneInfo, "");
    EXPECT_FALSE(Versions);
    EXPECT_TRUE(Errors.empty());

    // The fixed seed gives the same bytes on every run. Nothing is checked inside the loop: the
    // manager has to get through the damage and still take the whole list afterwards.
    std::mt19937 random(1);
    for (int i = 0; i < 2000; ++i) {
        std::vector<uint8_t> bytes = whole;
        for (int changes = 0; changes < 4; ++changes) bytes[random() % bytes.size()] = uint8_t(random());
        Receive(std::make_shared<ByteBuffer>(bytes));
    }
    Receive(std::make_shared<ByteBuffer>(whole));
    EXPECT_TRUE(Zones->m_AllZoneInfos.Contains(2));
}
