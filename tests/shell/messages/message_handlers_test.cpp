/*
 * Sends messages through NetworkManager::AddEvent to the full set of handlers and looks at the
 * world after the next frames. Random bodies must not bring it down, places that are not finite
 * must not move an actor, and two messages must reach the scripts without a body. The last test
 * tells by the logged errors which entries into a scene look up its table row.
 */
#include "shell/messages/handlers.h"

#include <random>

#include "audio/music_manage.h"
#include "core/constants.h"
#include "core/time_manager.h"
#include "engine/physics/collider.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "net/notice_manager.h"
#include "net/protocal.h"
#include "net/zone_manager.h"
#include "tables/records/map_info.h"
#include "tests/support/network.h"
#include "tests/support/tables.h"
#include "tests/support/world.h"
#include "ui/panel_manager.h"

// Numbers as messages hold them, most of them small: they get further.
static std::shared_ptr<ByteBuffer> RandomMessage(std::mt19937& random) {
    auto message = std::make_shared<ByteBuffer>();
    for (uint32_t count = random() % 40; count > 0; --count) {
        // One value in eight uses all 32 bits; the others stay below 4 or 300. A value too wide
        // for its field is cut: 299 written as a byte becomes 43.
        uint32_t value = random() % 8 == 0 ? random() : random() % (random() % 2 ? 4 : 300);
        uint32_t width = random() % 3;
        if (width == 0) message->WriteByte(uint8_t(value));
        if (width == 1) message->WriteUShort(uint16_t(value));
        if (width == 2) message->WriteUInt(value);
    }
    return message;
}

// A damaged message is lost, and nothing else with it.
TEST(MessageHandlers, SurviveDamagedMessages) {
    WorldOfActors world;
    world.Shell->Add<CPanelManager>();
    world.Shell->Add<CTimeManager>();
    world.Shell->Add<CMusicManage>();
    const MessageHandlers& handlers = world.Shell->Add<NetworkManager>()->Handlers = AllMessageHandlers();
    world.Shell->Add<CZoneManager>();
    CNoticeManager notices;
    Constants::Instance().SocketUrl = "http://127.0.0.1";
    std::vector<uint16_t> ids;
    for (const auto& [id, handler] : handlers.ById) ids.push_back(id);
    // Sorted so that the fixed seed gives each id the same bodies, whatever order ById has.
    std::sort(ids.begin(), ids.end());

    std::mt19937 random(1);
    std::set<uint16_t> read;
    for (int round = 0; round < 200; ++round) {
        // Some messages take the actors away.
        if (!world.Scene->Objects.GetSceneObj(1)) world.AddMonster(1);
        if (!world.Scene->Objects.GetSceneObj(2)) world.AddPlayer(2, 5);
        if (!world.Scene->Objects.GetSceneObj(3)) world.AddMainPlayer(3);
        for (uint32_t crid : {1, 2, 3}) {
            if (auto actor = world.Scene->Objects.GetSceneObj(crid)) actor->Host().GetOrAdd<engine::BoxCollider>();
        }
        for (uint16_t id : ids) {
            auto message = RandomMessage(random);
            // The client connects to the address in this one: it must be one where nobody listens.
            if (id == E_NTOC_ENTER_GAMESERVER_RETURNEX) {
                message = Message(1, 2, std::vector<uint8_t>{127, 0, 0, 2}, message);
            }
            NetworkManager::AddEvent(id, message);
            world.Step();
            // The test shares the message with the handler, so a position past 0 shows that
            // something was read. The final check needs this for more than half of the ids;
            // otherwise handlers that ignored everything would pass.
            if (message->Postion > 0) read.insert(id);
        }
    }
    // Many have no body, or go on to the scripts unread.
    EXPECT_GT(read.size(), ids.size() / 2);
}

TEST(MessageHandlers, APlaceThatIsNoNumberLosesItsMessage) {
    WorldOfActors world;
    world.Shell->Add<NetworkManager>()->Handlers = AllMessageHandlers();
    auto monster = world.AddMonster(1);
    // The first of the two places is finite, yet the monster must stay at zero: one bad place
    // costs the whole message.
    NetworkManager::AddEvent(GMI_STOC_PLAYER_LEAVE_PLANES,
                             Message(int16_t(2), 1, 5.0f, 0.0f, 5.0f, 1, NAN, 0.0f, 0.0f));
    NetworkManager::AddEvent(GMI_STOC_RECEIVECOMMAND, Message(1, uint8_t(28), INFINITY, 0.0f, uint8_t(0)));
    world.Step(2);
    EXPECT_EQ(monster->Position(), engine::Vector3::Zero);
    // The same kind of message with its good place alone does move the monster, so the earlier one
    // failed for its NAN.
    NetworkManager::AddEvent(GMI_STOC_PLAYER_LEAVE_PLANES, Message(int16_t(1), 1, 5.0f, 0.0f, 5.0f));
    world.Step();
    EXPECT_EQ(monster->Position().x, 5);
}

TEST(MessageHandlers, TwoMessagesReachTheScriptsEvenWithoutABody) {
    NetworkShell shell;
    for (uint16_t id : std::initializer_list<uint16_t>{Protocal::ConnectNGSException, E_NTOC_LISTROLE_OK, 25000})
        NetworkManager::AddEvent(id, nullptr);
    shell.App.Step();
    // The third id, 25000, is not passed on.
    EXPECT_EQ(shell.Passed,
              (std::vector<NetworkShell::Message>{{Protocal::ConnectNGSException, ""}, {E_NTOC_LISTROLE_OK, ""}}));
}

TEST(MessageHandlers, OnlySomeEntriesIntoASceneAskForItsRow) {
    WorldOfActors world;
    world.Shell->Add<NetworkManager>()->Handlers = AllMessageHandlers();
    AddRow(MapInfo{.Id = 1});
    for (auto [kind, asks] : {std::pair(0, true), {1, false}, {2, true}, {3, false}}) {
        // Each kind gets its own number, 4711 to 4714, with no row in the table. An error naming
        // it shows that the row was asked for and cannot come from an earlier kind.
        int scene = 4711 + kind;
        NetworkManager::AddEvent(GMI_STOC_ENTERROOM,
                                 Message(int16_t(scene), int16_t(7), std::vector<uint8_t>(17), uint8_t(kind), -1));
        world.Step();
        EXPECT_EQ(world.Errors.Has(std::to_string(scene)), asks) << kind;
    }
}
