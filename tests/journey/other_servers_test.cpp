// What other servers may send, and those of the sample world don't.
#include "actors/agent_player.h"
#include "engine/base/text.h"
#include "net/candgs_msg.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "tests/journey/journey.h"

namespace {

// Each test enters the world first, then pushes hand-made messages to the first player of the
// sample game and reads the outcome off the screen. TearDown demands an empty list of failures, so
// a message that shows the right text but makes the client complain still fails the test.
class OtherServers : public Journey {
 protected:
    void SetUp() override { EnterWorld(); }
    void TearDown() override { EXPECT_EQ(Failures(), std::vector<std::string>{}); }

    void Send(const sample::Message& message) {
        World.InGame([&](sample::Game& game) { game.Players.front().Send(message); });
    }
    void AwaitReading(const std::string& text) {
        Await("the screen reads " + text, [&] { return Reads(text); });
    }
};

}  // namespace

TEST_F(OtherServers, APlayerWhoseIdLiesAboveTwoBillionsCanGetUp) {
    // Yields the bytes of an id as a message body holds them, so that one id can be swapped for
    // another inside a finished record.
    auto bytes = [](int id) { return sample::Message(0).Add(id).Body; };
    // 0x80000001 is 2147483649 as an unsigned number, but -2147483647 as an int, so a check for
    // positive ids would turn it away.
    int usual = OnServer().ObjectId(), high = int(0x80000001);
    sample::Message record = sample::CreationOf(OnServer());
    record.Body = engine::ReplaceAll(record.Body, bytes(usual), bytes(high));
    // The old figure goes before the record arrives, so the player is made anew under the high id.
    Send(sample::RemovalOf(usual));
    Send(record);
    Await("he is there again", [&] { return Actor(high) && Actor(high) == Me(); });

    Send(sample::HealthChange(high, high, -sample::Role::MaxHealth, true));
    Send(sample::Change(high, sample::Property::Health, 0.0f));
    Await("he can get up", [] { return bool(Shown("PlayerRevivePanel/Revive")); });
}

TEST_F(OtherServers, TheMainScreenShowsANewNameAndLevelByThemselves) {
    int me = OnServer().ObjectId();
    // The name follows its length in one byte. The two characters take six bytes in UTF-8, and the
    // 7 is one more than that.
    constexpr auto lengthAndName = "\7新名";
    Send(sample::ChangeToBytes(me, sample::Property::Name, lengthAndName));
    AwaitText("Main/Player/Name", "新名");
    // The second level is lower than the first, so the screen must follow a fall as well as a
    // rise.
    for (uint16_t level : {7, 3}) {
        Send(sample::Change(me, sample::Property::Level, level, uint16_t(1)));
        AwaitReading(fmt::format("Level {}", level));
    }
}

TEST_F(OtherServers, BuffsThatComeAlongIntoASceneAreNamedWhileTheyLast) {
    constexpr int mending = 2;
    auto mendFor = [&](int seconds) {
        for (const auto& message : sample::BuffChange(OnServer().ObjectId(), mending, seconds)) Send(message);
        AwaitText("Main/Player/Buffs", "回春");
    };
    mendFor(100);
    GoTo(sample::Valley);
    AwaitText("Main/Player/Buffs", "回春");
    // He is in the valley now, so each round makes a real change: to the village with one second
    // left, back to the valley with four.
    for (int seconds : {1, 4}) {
        mendFor(seconds);
        GoTo(seconds == 1 ? sample::Village : sample::Valley);
        Await("it is over", [] { return !Shown("Main/Player/Buffs"); });
    }
}

TEST_F(OtherServers, EquipmentThatIsFoundIsNamed) {
    constexpr uint32_t redCoat = 1500011;
    Send(sample::Message(GMI_STOC_DROP_ITEM_LIST).Add(uint8_t(0), 1, redCoat, uint16_t(1), 0));
    AwaitReading("Got 红袍");
}

TEST_F(OtherServers, ProgressOfAMissionThatIsNotHeldChangesNothing) {
    constexpr uint8_t progress = 2;
    constexpr int fight = 1001, gathering = 1002;
    Send(sample::Message(GMI_STOC_UPDATE_TASK_LIST).Add(uint8_t(0), int16_t(1), fight));
    Send(sample::Message(GMI_STOC_UPDATE_SINGLE_TASK_IN_LIST)
             .Add(gathering, progress, uint8_t(0), uint8_t(0), uint8_t(0), 0, uint8_t(0), uint8_t(1)));
    // The text should be the same as before, so waiting for it alone would prove nothing. The
    // pause gives both messages time to arrive.
    Wait(0.2f);
    AwaitText("Main/Tracker/Step", "找村长谈谈");
}
