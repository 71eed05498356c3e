/*
 * Drives NetworkManager inside a NetworkShell, with MessageServer objects playing the login and
 * game servers. Requests are read back and compared byte by byte. Incoming messages are queued
 * with AddEvent and handled in App.Step; then the tests look at the player's state, at script
 * variables or at shell.Passed, which collects what the manager passes on. Messages on a
 * connection arrive in order, so a call that must send nothing is checked through the next
 * expected message: a stray one would be read in its place.
 */
#include "net/network_manager.h"

#include "actors/agent_player.h"
#include "features/danger_scene_boss_manager.h"
#include "net/broadcast_msg_manager.h"
#include "net/candgs_msg.h"
#include "story/missions/mission_manager.h"
#include "story/missions/mission_tip_manager.h"
#include "tests/support/log_recorder.h"
#include "tests/support/network.h"
#include "tests/support/scripts.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"

using Messages = std::vector<NetworkShell::Message>;

// A body of numbers with their widths in bytes.
static std::shared_ptr<ByteBuffer> BodyOf(std::initializer_list<std::pair<int64_t, int>> numbers) {
    // Low byte first, so {-1, 2} gives ff ff. Widths above 8 are filled with zeros, because
    // shifting a 64-bit value by 64 or more is undefined.
    auto body = std::make_shared<ByteBuffer>();
    for (auto [value, width] : numbers) {
        for (int i = 0; i < width; ++i) body->WriteByte(i < 8 ? uint8_t(value >> 8 * i) : uint8_t(0));
    }
    return body;
}

static std::shared_ptr<ByteBuffer> BodyOf(float number) {
    auto body = std::make_shared<ByteBuffer>();
    body->WriteFloat(number);
    return body;
}

TEST(NetworkManager, SendsEveryRequestAsTheServerTakesIt) {
    NetworkShell shell;
    MessageServer server;
    ConnectTo(server);
    NetworkManager& network = *shell.Network;
    // 65.541 s are 65541 ms, which is 65536 + 5, so a two-byte time wraps to the 5 near the end of
    // the skill request.
    shell.App.Clock.SetNow(65.541);

    auto expect = [&](int id, std::initializer_list<std::pair<int64_t, int>> numbers) {
        auto body = BodyOf(numbers);
        auto [sentId, sentBody] = server.ReadMessage();
        EXPECT_EQ(sentId, id);
        EXPECT_EQ(std::vector<uint8_t>(sentBody.begin(), sentBody.end()), body->Buffer()) << id;
    };
    // Coordinates are sent times 20: 10, 20 and 12.5 become 200, 400 and 250.
    network.SendMoveMsgToServer(10, 20, 12.5f, 20);
    expect(GMI_CTOS_GS_RECEIVECOMMAND, {{2, 2}, {200, 2}, {400, 2}, {250, 2}, {400, 2}});
    // The angle goes out in 64ths of a degree: pi is 180 degrees, and 180 * 64 = 11520.
    network.SendMoveStopMsgToServer(10, 20, 3.1415927f);
    expect(GMI_CTOS_GS_RECEIVECOMMAND, {{0, 2}, {200, 2}, {400, 2}, {11520, 2}, {5, 1}});
    // The second pair of coordinates is written before the first. 0.5f isn't scaled but sent as
    // its float bits, 0x3f000000.
    network.SendUseSkillMsg(7, 1, 9, 10, 20, 12.5f, 20, 0.5f, -1, 1);
    expect(GMI_CTOS_GS_RECEIVECOMMAND, {{3, 2},
                                        {0, 2},
                                        {250, 2},
                                        {400, 2},
                                        {200, 2},
                                        {400, 2},
                                        {0x3f000000, 4},
                                        {-1, 4},
                                        {7, 2},
                                        {9, 4},
                                        {1, 1},
                                        {5, 2},
                                        {1, 1}});
    network.SendTouchMsgToServer(77, 10, 20, 0);
    expect(GMI_CTOS_GS_RECEIVECOMMAND, {{8, 2}, {77, 4}, {200, 2}, {400, 2}, {0, 2}});
    network.SendCollectionMsgToServer(1, 2, 77);
    expect(GMI_CTOS_GS_RECEIVECOMMAND, {{18, 2}, {1, 1}, {77, 4}, {2, 1}, {-1, 4}});
    network.SendPingTimeTest();
    expect(GMI_CTOS_PING_TEST, {{1, 4}});
    // Operation 2 sends nothing, which the id 0 marks. A message from it would turn up in the
    // check of operation 3.
    for (auto [operation, id] : {std::pair<int, int>(0, GMI_CTOS_QUERY_TASKLIST),
                                 {1, GMI_CTOS_LGS_ACCEPT_MISSION},
                                 {2, 0},
                                 {3, GMI_CTOS_LGS_COMPLETE_MISSION},
                                 {4, GMI_CTOS_LGS_DEL_TASK}}) {
        network.OpPlayerMission(5, operation);
        if (id) expect(id, {{5, 4}});
    }
    network.SendCreateRoleReturn(77);
    expect(GMI_CTOS_GS_CLIENT_CREATEOBJREADY, {{77, 4}});
    network.SendWingFlyMsgToServer();
    expect(GMI_CTOS_LGS_VEHICLE_INFO, {{1, 1}});
    // The middle coordinate, 9, is left out; 0.5 and 2 are sent as float bits.
    network.SendWingFallMsgToServer({0.5f, 9, 2});
    expect(GMI_CTOS_LGS_VEHICLE_INFO, {{2, 1}, {0x3f000000, 4}, {0x40000000, 4}});
    // An empty list sends nothing. The count is a single byte, so 256 items go out as 255 and 1,
    // and the first body has 1 + 255 * 4 = 1021 bytes.
    network.SendPickItems({});
    network.SendPickItems({7, 9});
    expect(GMI_CTOS_GS_PICK_ITEM, {{2, 1}, {7, 4}, {9, 4}});
    network.SendPickItems(std::vector<int>(256, 1));
    EXPECT_EQ(server.ReadMessage().second.size(), 1u + 255 * 4);
    expect(GMI_CTOS_GS_PICK_ITEM, {{1, 1}, {1, 4}});
    // A player who takes part in an activity already can't register for another.
    for (int result : {1, 2}) NetworkManager::AddEvent(GMI_STOC_CONFIRM_REGISTER, BodyOf({{77, 4}, {result, 2}}));
    // Two results are handled here but one request comes back; a second would disturb the next
    // check.
    shell.App.Step();
    expect(GMI_CTOS_LGS_UPDATE_REGISTER, {{2, 2}, {2, 2}, {77, 4}});
    // Only a main player in its own shape can fly.
    network.SendFlyMsgToServer(9, 9, 9);
    // The calls with 9, 9, 9 must stay silent: the first comes before there is a main player, the
    // last after ChangeID is set.
    auto player = engine::SceneObject::Create("Player")->Add<AgentPlayer>();
    player->m_baseAttribute = network.UserInfo->RoleAttribute;
    network.UserInfo->InitMainPlayerBaseInfo(player);
    network.SendFlyMsgToServer(1, 2, 3);
    expect(GMI_CTOS_GS_RECEIVECOMMAND, {{12, 2}, {1, 1}, {2, 1}, {3, 1}});
    player->m_baseAttribute->ChangeID = 1;
    network.SendFlyMsgToServer(9, 9, 9);
    // The server names a scene that the client is in already.
    NetworkManager::AddEvent(GMI_STOC_ENTERROOM, BodyOf({{3, 2}, {-1, 2}, {0, 16}, {0, 1}, {0, 1}, {-1, 4}}));
    shell.App.Step();
    expect(GMI_CTOS_GS_ENTERROOM_RETURN, {{1, 1}, {1, 1}, {3, 2}, {-1, 2}, {1, 2}, {2, 2}});
}

TEST(NetworkManager, FindsTheServerOfEachMessage) {
    NetworkShell shell;
    MessageServer login, game;
    ConnectTo(login);
    auto send = [&](int id) { shell.Network->SendMessage(BodyOf({{id, 2}})); };
    send(10000);
    EXPECT_EQ(login.ReadMessage().first, 10000);

    auto handOver = [&](int port) {
        // The bytes 127, 0, 0, 1 are the loopback address, and the port follows. The numbers 1, 2
        // and 3 around them come back in the check-code message, which has to be the first one on
        // the new connection.
        NetworkManager::AddEvent(E_NTOC_ENTER_GAMESERVER_RETURNEX,
                                 BodyOf({{1, 4}, {2, 4}, {127, 1}, {0, 2}, {1, 1}, {port, 4}, {3, 4}, {0, 13}}));
        shell.App.Step();
    };
    handOver(game.Port);
    game.Accept();
    EXPECT_EQ(game.ReadMessage(),
              MessageServer::Message(GMI_CTOS_LGS_CMD_ENTERWITHCHECKCODE, std::string("\1\0\0\0\2\0\0\0\3\0\0\0", 12)));
    // Both ends of the range 10000 to 19999 go to the game server, their neighbours to the login
    // server, which stays connected.
    for (int id : {10000, 9999, 19999, 20000}) send(id);
    for (int id : {10000, 19999}) EXPECT_EQ(game.ReadMessage().first, id);
    for (int id : {9999, 20000}) EXPECT_EQ(login.ReadMessage().first, id);

    // Messages to the next server are dropped until it is known.
    NetworkManager::AddEvent(GMI_STOC_CHANGE_GS, BodyOf({}));
    shell.App.Step();
    send(GMI_CTOS_PING_TEST);
    Listener refusing(Listener::Refuses);
    // Cut to 16 bits, 65536 + game.Port would be the working game port, so it has to fail like the
    // refusing one. A new recorder in each pass keeps the first error from satisfying the second
    // check.
    for (int port : {refusing.Port, 65536 + game.Port}) {
        LogRecorder log;
        handOver(port);
        EXPECT_TRUE(log.Has("clientSocket is null")) << port;
    }
    handOver(game.Port);
    game.Accept();
    send(GMI_CTOS_VERSION);
    EXPECT_EQ(game.ReadMessage().first, GMI_CTOS_LGS_CMD_ENTERWITHCHECKCODE);
    EXPECT_EQ(game.ReadMessage().first, GMI_CTOS_VERSION);
}

TEST(NetworkManager, HandlesItsMessagesAndPassesOthersOn) {
    NetworkShell shell;
    auto& user = *shell.Network->UserInfo;
    RunScript("gains = {} function GetTispInfoByItemType(...) table.insert(gains, {...}) end");
    // AddEvent just queues; Step handles the message. Taking the passed messages each time keeps
    // the results of the calls apart.
    auto receive = [&](int id, const std::shared_ptr<ByteBuffer>& body) {
        NetworkManager::AddEvent(uint16_t(id), body);
        shell.App.Step();
        return shell.TakePassed();
    };
    EXPECT_EQ(receive(25000, BodyOf({{7, 1}})), Messages({{25000, "\7"}}));

    // The second number decides: with 0 the id is stored and the message ends here, with 3 all 4 +
    // 4 + 4 + 5 = 17 bytes are passed on and the id stays 77.
    EXPECT_EQ(receive(E_NTOC_ENTER_GAME_RETURN, BodyOf({{1, 4}, {0, 4}, {77, 4}, {0, 5}})), Messages());
    EXPECT_EQ(receive(E_NTOC_ENTER_GAME_RETURN, BodyOf({{1, 4}, {3, 4}, {88, 4}, {0, 5}}))[0].second.size(), 17u);
    EXPECT_EQ(user.GlobalDBID, 77u);

    // Five numbers are read and the one byte left is passed on; "\11" is octal for 9. The next
    // body lacks the fifth number, and its 1 must not reach NotBindCoin: a message that breaks off
    // changes nothing.
    EXPECT_EQ(receive(GMI_STOC_SETMONEY, BodyOf({{0, 8}, {0, 8}, {500, 8}, {0, 8}, {20, 8}, {9, 1}})),
              Messages({{GMI_STOC_SETMONEY, "\11"}}));
    EXPECT_EQ(receive(GMI_STOC_SETMONEY, BodyOf({{0, 8}, {0, 8}, {1, 8}, {0, 8}})), Messages());
    EXPECT_EQ(user.NotBindCoin, 500);
    // The rise from 0 to 30 is reported to the script as a gain; the fall to 10 is stored
    // silently.
    receive(GMI_STOC_SET_BINDMONEY, BodyOf({{0, 1}, {1, 1}, {30, 8}, {0, 8}}));
    receive(GMI_STOC_SET_BINDMONEY, BodyOf({{0, 1}, {1, 1}, {10, 8}, {0, 8}}));
    EXPECT_EQ(user.BindCoin, 10);
    receive(GMI_STOC_CHANGE_GOLD_RESERVE, BodyOf({{5, 4}, {40, 4}, {0, 4}}));
    receive(GMI_STOC_CHANGE_GOLD_RESERVE, BodyOf({{6, 4}, {50, 4}, {0, 4}}));
    // Both values are stored, but the one followed by 4 is reported as a gain and the one followed
    // by 8 isn't.
    receive(GMI_STOC_THEW_CHANGE, BodyOf({{60, 4}, {4, 4}}));
    receive(GMI_STOC_THEW_CHANGE, BodyOf({{90, 4}, {8, 4}}));
    EXPECT_EQ(user.RoleAttribute->Thew, 90);
    receive(GMI_STOC_EXPLOITUPDATESYNCHROCLIENT, BodyOf({{70, 8}, {700, 8}}));
    receive(GMI_STOC_DROP_ITEM_LIST, BodyOf({{0, 1}, {1, 4}, {30001, 4}, {3, 2}, {0, 4}}));
    RunScript(R"(
        local found = {}
        for _, gain in ipairs(gains) do table.insert(found, table.concat(gain, ' ')) end
        assert(table.concat(found, ', ') ==
               '1 1 20, 1 2 30, 1 3 40, 1 4 50, 1 5 60, 1 6 70, 1 7 3 30001', table.concat(found, ', ')))");

    std::vector<int> changes;
    user.PlayFightValue = [&](int, bool, int change) { changes.push_back(change); };
    // Values are rounded before they are compared: 100.4 is still 100 and nothing happens, 101.5
    // becomes 102, a change of 2, and 104 adds 2 more.
    user.RoleAttribute->BattlePower = 100;
    EXPECT_EQ(receive(GMI_STOC_ATTACK_FIGHT_ABILITY, BodyOf(100.4f)), Messages());
    EXPECT_EQ(receive(GMI_STOC_ATTACK_FIGHT_ABILITY, BodyOf(101.5f)), Messages({{GMI_STOC_ATTACK_FIGHT_ABILITY, ""}}));
    receive(GMI_STOC_ATTACK_FIGHT_ABILITY, BodyOf(104.0f));
    EXPECT_EQ(changes, std::vector({2, 2}));

    for (int id : {GMI_STOC_ALL_JINGMAI_INFO, GMI_STOC_PET_ONE_XUEWEI_INFO, GMI_STOC_ACTIVITY_OPEN_TIME_INFO,
                   GMI_STOC_SEND_BULLET_TRACE, GMI_STOC_DOUSHENTING_SCORE_DATA})
        EXPECT_EQ(receive(id, BodyOf({{0, 8}})), Messages());
}

TEST(NetworkManager, HandsSmallMessagesToTheirOwners) {
    NetworkShell shell;
    auto& user = *shell.Network->UserInfo;
    RunScript("BroadcastMsgPanel = {BroadCastMsg = function(text) shown = text end}");
    double ping = 0;
    user.MainPanelRefreshPingValue = [&](double milliseconds) { ping = milliseconds; };
    NetworkManager::AddEvent(E_NTOC_GM_BRODCAST, BodyOf({{0, 5}, {1, 4}, {'a', 1}}));
    NetworkManager::AddEvent(CMI_STOC_LIMIT_LEVEL_INFO, BodyOf({{40, 4}, {0, 9}}));
    NetworkManager::AddEvent(GMI_STOC_RETURN_BUYTHEW_ISSUCCESS, BodyOf({{1, 1}, {3, 1}}));
    NetworkManager::AddEvent(GMI_STOC_ONCE_TIPS, BodyOf({{0, 1}}));
    NetworkManager::AddEvent(GMI_STOC_SCENE_STORY_DATA, BodyOf({{10010, 4}}));
    NetworkManager::AddEvent(GMI_STOC_PING_TEST_RETURN, BodyOf({{86400, 8}}));
    // A tick is 100 ns, so 600,000,000 of them are 60 s. The ping must come from the real clock,
    // as the message before has just set the game's time to 1970. The wide tolerance allows for a
    // slow run.
    NetworkManager::AddEvent(GMI_STOC_REQUEST_PING_RETURN,
                             BodyOf({{engine::DateTime::Now().Ticks() - 600'000'000, 8}}));
    shell.App.Step();
    EXPECT_EQ(RunScript("return shown"), "a");
    EXPECT_EQ(user.UnlockLevel, 40);
    EXPECT_EQ(user.RoleAttribute->BuyThewNum, 3);
    EXPECT_TRUE(user.MissionManager->MissionTipMng->GetFirstEnterRoomTip({}));
    EXPECT_EQ(user.MoviePlotID, 10010);
    EXPECT_EQ(Ioo::TimerManager()->GetCurrentTime(), engine::DateTime(1970, 1, 2, 0, 0, 0));
    EXPECT_NEAR(ping, 60'000, 10'000);
    EXPECT_EQ(shell.Passed, Messages());
}

TEST(NetworkManager, LetsGoOfTheSkillAtAPauseAndPingsAfterItInTheGame) {
    NetworkShell shell;
    MessageServer server;
    ConnectTo(server);
    int hidden = 0;
    shell.Network->UserInfo->HideSkillTouch = [&] { ++hidden; };
    // The role request at the end of each pass is a marker. The ping stands between the two
    // markers, so it belongs to the pass in the game, while the skill is let go in both.
    for (bool isInGame : {false, true}) {
        shell.Scene->SetIsInGame(isInGame);
        shell.App.Pause(true);
        shell.App.Pause(false);
        shell.Network->SendCreateRoleReturn(1);
    }
    EXPECT_EQ(hidden, 2);
    for (int id : {GMI_CTOS_GS_CLIENT_CREATEOBJREADY, GMI_CTOS_PING_TEST, GMI_CTOS_GS_CLIENT_CREATEOBJREADY})
        EXPECT_EQ(server.ReadMessage().first, id);
}

TEST(NetworkManager, KeepsBroadcastsUntilTheyAreWithdrawn) {
    NetworkShell shell;
    for (int64_t id : {70000, 70001, 4464}) {  // the last two bytes of 70000 are 4464
        auto body = BodyOf({{id, 4}, {1, 1}, {2, 2}, {3, 2}});
        body->WriteString("text");
        body->WriteBytes(BodyOf({{60, 4}, {120, 4}, {5, 4}})->Buffer());
        NetworkManager::AddEvent(E_NTOC_LOOPBROADCAST, body);
    }
    // The last id is one byte short, so reading fails there. The two withdrawals before it have
    // taken effect by then, and 4464 stays. Comparing ids by 16 bits would remove it too, as 70000
    // - 65536 = 4464.
    NetworkManager::AddEvent(E_NTOC_DEL_DBBCMSG, BodyOf({{70000, 4}, {70001, 4}, {4464, 3}}));
    shell.App.Step();
    auto& broadcasts = shell.Network->UserInfo->BroadcastMsgManager->m_allBroadcastMsg;
    EXPECT_EQ(broadcasts.Keys(), std::vector<uint32_t>{4464});
    EXPECT_EQ(broadcasts.EntryAt(0).second->content, "text");
    EXPECT_EQ(broadcasts.EntryAt(0).second->endTime, engine::DateTime::FromUnixSeconds(120));

    // Without the main player's state broadcasts are dropped, and the frame goes on.
    shell.Network->UserInfo = nullptr;
    // That 25000 still arrives in the same Step shows that the handlers give up without throwing.
    NetworkManager::AddEvent(E_NTOC_LOOPBROADCAST, BodyOf({{0, 25}}));
    NetworkManager::AddEvent(E_NTOC_DEL_DBBCMSG, BodyOf({{4464, 4}}));
    NetworkManager::AddEvent(25000, BodyOf({}));
    shell.App.Step();
    EXPECT_EQ(shell.Passed, Messages({{25000, ""}}));
}

TEST(NetworkManager, ScriptsSendAndReceive) {
    NetworkShell shell;
    MessageServer server;
    ConnectTo(server);
    shell.App.Step();
    shell.TakePassed();
    *shell.Network->UserInfo->TransferIds = {7, 9};  // some list of numbers
    // AddEvent works as a method and as a plain function. SendSkillChangeDir puts up with nil,
    // whereas SendMessage and AddMsg must raise a Lua error. 11051 is the task list query that the
    // server reads below.
    RunScript(R"(
        local net = Ioo.NetworkManager
        net:AddEvent(25000, ByteBuffer.New({1}))
        NetworkManager.AddEvent(25001, ByteBuffer.New({2}))
        net:SendPickItems(net.UserInfo.TransferIds)
        local message = ByteBuffer.New()
        message:WriteUShort(11051)
        net:SendMessage(message)
        assert(net.SceneMng.SceneID == -1 and net.UserInfo.GlobalDBID == 0)
        assert(net:SendSkillChangeDir(nil, 1) == nil)
        assert(not pcall(net.SendMessage, net, nil))
        assert(not pcall(net.UserInfo.BroadcastMsgManager.AddMsg, net.UserInfo.BroadcastMsgManager, nil))
    )");
    EXPECT_EQ(server.ReadMessage(),
              MessageServer::Message(GMI_CTOS_GS_PICK_ITEM, std::string("\2\7\0\0\0\t\0\0\0", 9)));
    EXPECT_EQ(server.ReadMessage(), MessageServer::Message(GMI_CTOS_QUERY_TASKLIST, ""));
    shell.App.Step();
    EXPECT_EQ(shell.Passed, Messages({{25000, "\1"}, {25001, "\2"}}));
}

TEST(NetworkManager, KeepsTheFirstTenBosses) {
    NetworkShell shell;
    auto body = BodyOf({{1, 1}, {12, 1}});
    // Of the keys 0 to 11 the first ten stay. In record 0 the eight bytes hold two floats, low
    // half first: 0x3f000000 is 0.5 and 0x40000000 is 2. In the others they hold seconds, and 60
    // becomes the ticks of one minute past midnight in 1970.
    for (uint32_t i = 0; i < 12; ++i) {
        body->WriteUInt(i);
        body->WriteByte(i == 0);
        body->WriteInt64(i == 0 ? 0x40000000'3f000000 : 60);
    }
    NetworkManager::AddEvent(GMI_STOC_BOSS_REFRESH_MSG, body);
    shell.App.Step();
    auto& bosses = shell.Network->UserInfo->DangerSceneBossMng->m_AllDangerBossInfoDic;
    EXPECT_EQ(bosses.size(), 10u);
    EXPECT_EQ((*bosses.TryGet(0))->refreshPos, engine::Vector2(0.5f, 2));
    EXPECT_EQ((*bosses.TryGet(9))->refreshTime, engine::DateTime(1970, 1, 1, 0, 1, 0).Ticks());
}

TEST(NetworkManager, ALostMessageEndsOnlyItsFrame) {
    NetworkShell shell;
    for (int id = 0; id < 40; ++id) NetworkManager::AddEvent(uint16_t(25000 + id), BodyOf({}));
    // Three bytes where four are needed make the handler fail, which ends this Step after 40
    // messages. The rest stays queued for the next Step, where the null body is skipped and 25041
    // still gets through.
    NetworkManager::AddEvent(CMI_STOC_LIMIT_LEVEL_INFO, BodyOf({{1, 3}}));
    NetworkManager::AddEvent(25040, nullptr);
    NetworkManager::AddEvent(25041, BodyOf({}));
    shell.App.Step();
    EXPECT_EQ(shell.Passed.size(), 40u);
    for (size_t i = 0; i < shell.Passed.size(); ++i) EXPECT_EQ(shell.Passed[i].first, 25000 + int(i));
    shell.App.Step();
    EXPECT_EQ(shell.Passed.size(), 41u);
    EXPECT_EQ(shell.Passed.back().first, 25041);
}
