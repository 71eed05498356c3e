// The messages of the game server.
#include "actors/agent_player.h"
#include "audio/music_manage.h"
#include "combat/skills/attack_manager.h"
#include "core/event_dispatcher.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/time_manager.h"
#include "effects/play_effect_type.h"
#include "engine/base/integers.h"
#include "engine/base/ref.h"
#include "engine/members/type_of.h"
#include "features/danger_scene_boss_manager.h"
#include "features/items/bag_manager.h"
#include "models/ride_mount_manager.h"
#include "net/candgs_msg.h"
#include "net/net_work_client.h"
#include "scripting/lua_script_mgr.h"
#include "shell/game_manager.h"
#include "shell/messages/handlers.h"
#include "story/films/movie_plot_event.h"
#include "story/missions/mission_manager.h"
#include "story/missions/mission_tip_manager.h"
#include "story/npc_chat_info.h"
#include "tables/find.h"
#include "tables/records/map_info.h"
#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"
#include "ui/hud/ui_buff_manager.h"
#include "ui/hud/ui_hud.h"
#include "ui/panel_manager.h"
#include "world/agent_manager.h"
#include "world/command_records.h"
#include "world/creation/scene_resource_load.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

using Body = std::shared_ptr<ByteBuffer>;
using engine::Need;
using engine::Ref;

// Gives the handlers a reference by way of Need, so they do not test the pointer themselves.
CMainPlayerInfo& User(NetworkManager& net) {
    return Need(net.UserInfo);
}

// The result can be null, for an unknown id or for an object that is no Agent, so callers test it
// before use.
Ref<Agent> FindAgent(NetworkManager& net, uint32_t CRID) {
    return engine::As<Agent>(net.SceneMng->Objects.GetSceneObj(CRID));
}

// What the player gained, as the scripts tell it.
enum class Gain { UnboundCoins = 1, BoundCoins, UnboundDiamonds, BoundDiamonds, Stamina, Exploits, Item };

// The scripts get the kind as a number, counted from 1 in the order of Gain: 20 points of stamina
// arrive as 1, 5, 20. A new kind inserted in the middle would shift the numbers after it. Only
// Item adds a fourth argument, the item's id.
void TellGain(Gain kind, const engine::Value& amount, const engine::Value& item = {}) {
    engine::Value::List arguments = {1, int(kind), amount};
    if (kind == Gain::Item) arguments.push_back(item);
    LuaScriptMgr::Instance().CallLuaFunction("GetTispInfoByItemType", arguments);
}

// The numbers of a damaged message may lie too far apart for the result, which then wraps.
int64_t Difference(int64_t a, int64_t b) {
    // Overflow of signed numbers is undefined in C++, while unsigned subtraction wraps by
    // definition. Ordinary values come out as usual: 5 and 7 give -2.
    return int64_t(uint64_t(a) - uint64_t(b));
}

// Tells gains and passes over losses and equal values: from 100 to 150 tells 50, from 150 to 100
// tells nothing. Callers have to call it before they store the new value, or there is no
// difference left to see.
void TellIncrease(Gain kind, int64_t before, int64_t now) {
    if (now > before) TellGain(kind, Difference(now, before));
}

// Objects and actors.

void EnterScene(NetworkManager& net, const Body& body) {
    // The order of reads is the layout of the message. Variables declared in one statement are
    // initialised from left to right, so the scene is read before the logic. Two reads as
    // arguments of one call would have no fixed order. The other handlers rely on the same rule.
    int16_t scene = body->ReadShort(), logic = body->ReadShort();
    // These bytes are not used, but they have to be read to reach the flag behind them.
    body->ReadBytes(16);
    bool isLoaded = body->ReadByte() == 1;
    uint8_t kind = body->ReadByte();
    int activity = body->ReadInt();
    Logger::Log(fmt::format("iGMI_STOC_ENTERROOM:::dScene_idPhy:::{}idScene_idGrp:::{}", scene, logic));
    Logger::Log(fmt::format("角色进入游戏场景,GMI_STOC_ENTERROOM::::idScene_idPhy =={}::::bNeedJmp == 1:::{}", scene,
                            isLoaded ? "True" : "False"));

    // The server does not know yet.
    if (auto game = Ioo::GameManager(); game && game->HasLeftWorld()) return;

    // Kinds other than 0 and 2 look up no map, so the plot below is skipped for them. The same
    // happens with an activity of -1 and with a map of another category.
    auto map = kind == 0 || kind == 2 ? Row<MapInfo>(scene) : nullptr;
    if (map && activity != -1 && map->Category == EMapType::MAP_TYPE_FUBEN) {
        net.SceneMng->OnIsPlayPlot(activity);
    }
    // The flag decides who acts next: with 1 the client loads the scene now, with anything else it
    // just answers the server with the same two numbers.
    if (isLoaded)
        net.SceneMng->LoadScene(scene, logic, activity);
    else
        net.SendEnterRoomReturn(scene, logic);
}

void FireBullet(NetworkManager& net, const Body& body) {
    Ref<AgentPlayer> player = User(net).GetCurPlayer();
    // Without a player the rest of the message is left unread and the bullet is dropped.
    if (!player) return;
    uint32_t role = body->ReadUInt();
    int skill = body->ReadInt(), bullet = body->ReadInt();
    float x = body->ReadFinite(), z = body->ReadFinite();
    player->AttackManager->JewelFireBullet(role, skill, bullet, x, z);
}

void LetNpcSpeak(NetworkManager& net, const Body& body) {
    Ref<Agent> speaker = FindAgent(net, body->ReadUInt());
    uint32_t text = body->ReadUInt(), duration = body->ReadUInt();
    // An unknown speaker is passed over: the actor may not exist on this client.
    if (speaker) speaker->NPCSay(int(text), float(duration));
}

void MoveActors(NetworkManager& net, const Body& body) {
    constexpr float AtOnce = 0;
    // The whole message is read before anybody moves: one with a bad place moves nobody.
    std::vector<Body> orders;
    // A count of zero or less gives no orders, and the handler ends without moving anybody.
    for (int count = body->ReadShort(); count > 0; --count) {
        int crid = body->ReadInt();
        float x = body->ReadFinite();
        // The middle coordinate is not passed on, but reading it keeps the place in the message
        // and still rejects a bad number.
        body->ReadFinite();
        float z = body->ReadFinite();
        // Builds a command in the form that the scene manager takes from the server, so that moved
        // actors go through the same path as any other command. Actor 7 with the place (3, 1, 8)
        // becomes 7, NUCL_GRAB, 0, 3, 8.
        auto order = std::make_shared<ByteBuffer>();
        order->WriteInt(crid);
        order->WriteByte(NUCL_GRAB);
        for (float value : {AtOnce, x, z}) order->WriteFloat(value);
        orders.push_back(order);
    }
    // Commands wait for actors that are still being made.
    for (const Body& order : orders) net.SceneMng->ClientReceiveUpDateCmd(order);
}

// A bonus of 0 leaves the last text empty, so no team line is shown. The caller has to make sure
// that the agent and its HUD are there.
void ShowExperience(const Ref<Agent>& agent, int64_t amount, uint32_t bonus = 0) {
    agent->HUD->AddFloatText(UIHUDFloatType::GetExp, std::to_string(amount), TextConstant(CTableDefine::TypeGetExpTxt),
                             bonus == 0 ? "" : TextConstant(CTableDefine::TypeTeamTxt) + std::to_string(bonus));
}

void GainExperience(NetworkManager& net, const Body& body) {
    constexpr int Killer = 0, Team = 29;
    int64_t amount = body->ReadInt64();
    int kind = body->ReadByte();
    // What follows the kind depends on it: Killer is followed by the id of an agent, Team by the
    // bonus, and for other kinds nothing more is read.
    if (kind == Killer) {
        Ref<Agent> agent = FindAgent(net, body->ReadUInt());
        if (agent && agent->HUD) ShowExperience(agent, amount);
    } else if (kind == Team) {
        Ref<AgentPlayer> player = User(net).GetCurPlayer();
        if (!player || !player->HUD) return;
        uint32_t bonus = body->ReadUInt();
        // The amount includes the bonus, so the two are shown apart: 120 with a bonus of 20
        // appears as 100 and 20.
        ShowExperience(player, Difference(amount, bonus), bonus);
    } else if (auto play = User(net).PlayGetExpEffect) {
        play(int(amount));
    }
}

// Currencies and other values of the main player.

void SetUnboundCoins(NetworkManager& net, const Body& body) {
    // Skipped to reach the balance, as is the number between the balance and the gain.
    body->ReadBytes(16);
    int64_t coins = body->ReadInt64();
    body->ReadInt64();
    int64_t gain = body->ReadInt64();
    User(net).NotBindCoin = coins;
    // The server sends the gain itself here, so it is not worked out from the old balance. Zero
    // and negative values are not told.
    if (gain > 0) TellGain(Gain::UnboundCoins, gain);
}

void SetBoundCoins(NetworkManager& net, const Body& body) {
    body->ReadByte();
    bool isShown = body->ReadByte() == 1;
    int64_t coins = body->ReadInt64();
    body->ReadInt64();
    // Compares with the old balance and therefore has to run before the assignment. The message
    // can switch the hint off, but the balance is stored either way.
    if (isShown) TellIncrease(Gain::BoundCoins, User(net).BindCoin, coins);
    User(net).BindCoin = coins;
}

// One message serves two purposes: kinds 5 and 6 set a balance, 7 and 8 report on a payment. Any
// other kind is read and ignored.
void ChangeDiamonds(NetworkManager& net, const Body& body) {
    enum { Unbound = 5, Bound = 6, Paid = 7, PaymentFailed = 8 };
    constexpr const char* Note = "（以服务器为准）";
    int kind = body->ReadInt(), value = body->ReadInt(), amount = body->ReadInt();
    if (kind == Unbound || kind == Bound) {
        // The reference picks the balance once, so comparing and storing cannot hit different
        // ones. Unbound diamonds that go from 30 to 50 tell a gain of 20.
        int64_t& diamonds = kind == Unbound ? User(net).NotBindDiamond : User(net).BindDiamond;
        TellIncrease(kind == Unbound ? Gain::UnboundDiamonds : Gain::BoundDiamonds, diamonds, value);
        diamonds = value;
    } else if (kind == Paid) {
        // A payment is just logged. The balance is left alone here and changes with a message of
        // kind 5 or 6.
        Logger::LogStep(fmt::format("充值成功，充值金额：{}当前金额：{}{}", amount, value, Note));
    } else if (kind == PaymentFailed) {
        // The value tells two failures apart: anything but 0 is logged as an unknown kind of
        // payment, while 0 makes the amount the error number. The summary below is logged in both
        // cases.
        Logger::LogError(value != 0 ? fmt::format("充值错误：根本没这个充值类型{}", value)
                                    : fmt::format("充值错误：充值错误值<%d>{}", amount));
        Logger::LogError(fmt::format("充值失败，充值金额：{}当前金额：{}{}", amount, value, Note));
    }
}

void SetStamina(NetworkManager& net, const Body& body) {
    int stamina = body->ReadInt(), reason = body->ReadInt();
    auto role = User(net).RoleAttribute;  // scripts may replace it
    // Gains are told for the reasons 4 to 7. With any other reason the new stamina is stored
    // without a hint.
    if (reason >= 4 && reason <= 7) TellIncrease(Gain::Stamina, Need(role).Thew, stamina);
    // Writes through the local copy of the pointer, so it reaches the object that was compared
    // above even if the scripts have put another in its place meanwhile.
    Need(role).Thew = stamina;
}

void SetExploits(NetworkManager& net, const Body& body) {
    int64_t exploits = body->ReadInt64(), all = body->ReadInt64();
    auto role = User(net).RoleAttribute;  // scripts may replace it
    // Only the current exploits are compared and told; the total is stored without a hint.
    TellIncrease(Gain::Exploits, Need(role).N64Exploits, exploits);
    role->N64Exploits = exploits;
    role->N64AllExploits = all;
}

void SetBattlePower(NetworkManager& net, const Body& body) {
    float power = body->ReadFloat();
    RoleAttribute& role = Need(User(net).RoleAttribute);
    // Stands before the early return below, so the value is noted even when the rounded change is
    // 0.
    if (role.CRID < 0) role.BattlePowerBeforeRecord = power;
    float& current = role.BattlePower;
    // Rounds the difference, and a change of 0 leaves the stored power as it was, so small steps
    // add up. From 100 to 100.4 nothing happens and 100 stays; a following 100.8 is compared with
    // 100 and counts as 1.
    int change = engine::RoundToInt32(power - current);
    if (change == 0) return;
    // Has to be taken before the next line overwrites the old power through the reference.
    bool isHigher = power > current;
    current = power;
    if (auto play = User(net).PlayFightValue) play(engine::ToInt32(power), isHigher, change);
    // Reached only when the rounded change is not 0, so the message goes no further for smaller
    // ones.
    PassOn(GMI_STOC_ATTACK_FIGHT_ABILITY, body);
}

void TellDroppedItems(NetworkManager&, const Body& body) {
    body->ReadByte();
    for (int count = body->ReadInt(); count > 0; --count) {
        uint32_t item = body->ReadUInt();
        uint16_t number = body->ReadUShort();
        // Not used, but each entry ends with it, and the next item would be read from the wrong
        // place without this.
        body->ReadInt();
        // The number stands as the amount and the item's id as the extra argument: three pieces of
        // item 500 arrive as 1, 7, 3, 500.
        TellGain(Gain::Item, number, item);
    }
}

void SetBagSize(NetworkManager& net, const Body& body) {
    CBagManager& bag = Need(User(net).BagManager);
    body->ReadByte();
    // The message counts one more than the client stores: 41 becomes 40.
    bag.BagCount = body->ReadByte() - 1;
    bag.SetEmptyCellCount(bag.BagCount);
    bag.BagNum = Constant<int>(CTableDefine::BagMaxNum);
    // The time is part of the message only when this byte is 1. Otherwise the earlier unlock time
    // and its task stay as they are.
    if (body->ReadByte() == 1) {
        bag.UnlockTime = body->ReadInt64();
        bag.SetBagUnlockTimeTask();
    }
    // Set before the scripts are called, so that their refresh finds the bag's numbers complete.
    bag.AlreadySetBagNum = true;
    LuaScriptMgr::Instance().CallLuaFunction("BagPanel.RefreshBagRedHint");
}

// Events of the world.

void UpdateBosses(NetworkManager& net, const Body& body) {
    enum { Replace = 1, Refresh = 2 };
    constexpr int MostBosses = 10;
    CDangerSceneBossManager& bosses = Need(User(net).DangerSceneBossMng);
    int mode = body->ReadByte(), count = body->ReadByte();
    bosses.alreadySetBossInfo = false;
    // Replace starts from an empty list. Every other mode merges: bosses in the message are set by
    // id, and those it does not name stay.
    if (mode == Replace) bosses.m_AllDangerBossInfoDic.Clear();
    // Reads ten bosses at most. With a count of 12 the last two are left unread, which does no
    // harm as nothing is read after the loop.
    for (int i = 0; i < std::min(count, MostBosses); ++i) {
        auto boss = std::make_shared<CDangerSceneBossManager::DangerBossInfo>();
        boss->excelID = body->ReadUInt();
        boss->aliveType = body->ReadByte();
        // The state decides what follows: a living boss (1) has a place of two coordinates, any
        // other has the time of its return. Reading the wrong one would spoil the entry and those
        // after it.
        if (boss->aliveType == 1) {
            float x = body->ReadFinite(), y = body->ReadFinite();
            boss->refreshPos = {x, y};
        } else {
            boss->refreshTime = Ioo::TimerManager()->SetTime(body->ReadInt64());
            Logger::LogStep("获得野外Boss刷新时间");
        }
        bosses.m_AllDangerBossInfoDic.Set(boss->excelID, boss);
    }
    // The scripts redraw the list only after a Refresh and only while the main panel is open. In
    // other modes the data is just stored.
    if (mode == Refresh && Ioo::PanelManager()->IsOpenPanel(ENUM_PANEL_MAIN)) {
        LuaScriptMgr::Instance().CallLuaFunction("Main.RefreshDangerBossInfo");
    }
}

void WarnOfBoss(NetworkManager& net, const Body&) {
    auto play = User(net).PlayBossWarning;
    // Without somebody to show the warning the music is not changed either.
    if (!play) return;
    Ioo::MusicManager()->LoadMusic(Constant<int>(CTableDefine::DuplicateBossMusicId), nullptr, nullptr);
    play(PLAYEFFECTTYPE::BOSSWARNING);
}

void TellRegistration(NetworkManager&, const Body& body) {
    uint32_t state = body->ReadUInt(), id = body->ReadUInt(), count = body->ReadUInt();
    // States other than 1 are ignored. The handler only writes to the log, where an id of 0 means
    // that the registration is closed.
    if (state != 1) return;
    Logger::LogStep(id != 0 ? fmt::format("通知报名的所有人：：状态:{}报名ID:{}报名人数:{}", state, id, count)
                            : "通知报名的所有人关闭报名：：报名ID:0");
}

void ConfirmRegistration(NetworkManager& net, const Body& body) {
    uint32_t id = body->ReadUInt();
    uint16_t result = body->ReadUShort();
    // A result of 1 means that the player is already in an activity. It is logged, and the server
    // gets no answer.
    if (result == 1) return Logger::LogStep("已经有活动了，不能报名");
    auto message = std::make_shared<ByteBuffer>();
    // The order of the writes is the layout of the answer: the message id first, then the two
    // short numbers, and the registration's id as an unsigned int at the end.
    message->WriteUShort(GMI_CTOS_LGS_UPDATE_REGISTER);
    message->WriteUShort(2);
    message->WriteUShort(result);
    message->WriteUInt(id);
    net.SendMessage(message);
}

void ShowLeader(NetworkManager& net, const Body& body) {
    int x = body->ReadInt(), y = body->ReadInt(), z = body->ReadInt();
    // The mark stands 4 above the place that was sent: a y of 10 becomes 14. The addition wraps,
    // so a huge y from the message does not cause signed overflow. The place has to be stored
    // before CreateLeaderEffect, which takes no arguments.
    User(net).LeaderEndPos = {float(x), float(engine::WrappingAdd(y, 4)), float(z)};
    User(net).CreateLeaderEffect();
}

void PlayFilm(NetworkManager&, const Body& body) {
    MoviePlotEvent::Request(body->ReadInt());
}

void MeasurePing(NetworkManager& net, const Body& body) {
    // The message brings a time in ticks that is subtracted from the local clock, so the result is
    // a delay only if that time came from the same clock.
    engine::TimeSpan delay{Difference(engine::DateTime::Now().Ticks(), body->ReadInt64())};
    // The scripts or panels may have set no callback, and then the measured delay is dropped.
    if (auto refresh = User(net).MainPanelRefreshPingValue) refresh(delay.TotalMilliseconds());
}

}  // namespace

// Ties each message id to what handles it. Short cases stand here as lambdas, longer ones are the
// functions above. Two handlers registered with Take, the battle power and the received command,
// call PassOn themselves because they send the message on under a condition. An id that is to be
// ignored still gets an empty handler in the last entry.
void AddGameHandlers(MessageHandlers& handlers) {
    // The scene and its objects.
    handlers.Take({GMI_STOC_ENTERROOM}, EnterScene);
    handlers.Take({GMI_STOC_CREATE_OBJ, GMI_STOC_ACTIVE_OBJ}, [](NetworkManager& net, const Body& body) {
        using Queue = CSceneResourceLoad;
        // Nothing is created here. The whole message goes into the loading queue, which makes the
        // object in its own time, so later messages may speak of objects that are not there yet.
        net.SceneMng->GetSceneResLoadMng()->AddLoadResource(body, Queue::ELoadType::TypeScene,
                                                            Queue::ELoadState::TypeStart);
    });
    handlers.Take({GMI_STOC_UPDATE_OBJ}, [](NetworkManager&, const Body& body) {
        Need(AgentManager::Instance()).ClientReceiveUpDateObj(body);
    });
    handlers.Take({GMI_STOC_DESTROY_OBJ}, [](NetworkManager& net, const Body& body) {
        // Read in a statement of its own: the order in which the arguments of a call are evaluated
        // is not fixed, and two reads inside the call below could swap kind and id.
        uint8_t kind = body->ReadByte();
        net.SceneMng->Objects.DestroySceneObj(kind, body->ReadInt());
    });
    handlers.Take({GMI_STOC_DISACTIVE_OBJ}, [](NetworkManager& net, const Body& body) {
        // This message has no kind, so the id is its first number, unlike in the message above.
        net.SceneMng->Objects.DestroySceneObj(body->ReadInt());
    });
    handlers.Take({GMI_STOC_RECEIVECOMMAND}, [](NetworkManager& net, const Body& body) {
        // The scene manager comes first, and the message is passed on only if it does not take the
        // command.
        if (!net.SceneMng->ClientReceiveUpDateCmd(body)) PassOn(GMI_STOC_RECEIVECOMMAND, body);
    });
    handlers.Take({GMI_STOC_OBJ_ORB_BULLET_CREAYE}, FireBullet);
    handlers.Take({GMI_STOC_CHANGE_GS}, [](NetworkManager&, const Body&) {
        // The game server leaves, and another one takes over.
        NetWorkClient::InstanceGS().IsConnectGS = false;
        // Cleared together with the connection flag, so that the client does not go on waiting for
        // an answer from the server that has left.
        NetWorkClient::InstanceGS().Awaits = NetWorkClient::Awaited::Nothing;
    });
    handlers.Take({GMI_STOC_PACK_CMD_NPCSAY}, LetNpcSpeak);
    handlers.Take({GMI_STOC_GET_EXP}, GainExperience);
    handlers.Take({GMI_STOC_PLAYER_LEAVE_PLANES}, MoveActors);
    handlers.Take({GMI_STOC_ABNORMITY_DATA},
                  [](NetworkManager& net, const Body& body) { net.SceneMng->UIBuffManager->UpdataBuff(body); });
    handlers.Take({GMI_STOC_CHANGEVEHICLESTATE_RETURN}, [](NetworkManager& net, const Body& body) {
        // Without a player the message is dropped unread.
        if (Ref<AgentPlayer> player = User(net).GetCurPlayer()) Need(player->RideMountManager).StoCGetOnMount(body);
    });

    // The main player.
    handlers.Take({GMI_STOC_INIT_PLAYERDATA},
                  [](NetworkManager& net, const Body& body) { User(net).DealMainPlayerInfo(body); });
    handlers.Share({GMI_STOC_SETMONEY}, SetUnboundCoins);
    handlers.Share({GMI_STOC_SET_BINDMONEY}, SetBoundCoins);
    handlers.Share({GMI_STOC_CHANGE_GOLD_RESERVE}, ChangeDiamonds);
    handlers.Share({GMI_STOC_THEW_CHANGE}, SetStamina);
    handlers.Share({GMI_STOC_EXPLOITUPDATESYNCHROCLIENT}, SetExploits);
    handlers.Take({GMI_STOC_ATTACK_FIGHT_ABILITY}, SetBattlePower);
    handlers.Take({GMI_STOC_DROP_ITEM_LIST}, TellDroppedItems);
    handlers.Take({GMI_STOC_SYNCHRO_BAGCELL_DATA}, SetBagSize);
    handlers.Take({CMI_STOC_LIMIT_LEVEL_INFO},
                  [](NetworkManager& net, const Body& body) { User(net).UnlockLevel = body->ReadInt(); });
    handlers.Take({GMI_STOC_RETURN_BUYTHEW_ISSUCCESS}, [](NetworkManager& net, const Body& body) {
        // Skips the first byte; the number of purchases is in the second.
        body->ReadByte();
        Need(User(net).RoleAttribute).BuyThewNum = body->ReadByte();
    });
    handlers.Share({GMI_STOC_UPDATE_SKILL_LIST},
                   [](NetworkManager& net, const Body& body) { User(net).UpdateSkillList(body); });
    // Both messages have the same reader, which is not told which of the two has come.
    handlers.Share({GMI_STOC_SKILL_SHORTCUTBAR_DATA, GMI_STOC_SKILL_SHORTCUTBAR_UNLOCK},
                   [](NetworkManager& net, const Body& body) { User(net).UpdateSkillShortcutList(body); });

    // Missions, dialogues and events.
    handlers.Take({GMI_STOC_UPDATE_TASK_LIST}, [](NetworkManager& net, const Body& body) {
        // The manager reads several messages through one method, so the id has to go along with
        // the body. The next entry does the same for a single mission.
        Need(User(net).MissionManager).ClientExplain_MapMessage(GMI_STOC_UPDATE_TASK_LIST, body);
    });
    handlers.Take({GMI_STOC_UPDATE_SINGLE_TASK_IN_LIST}, [](NetworkManager& net, const Body& body) {
        Need(User(net).MissionManager).ClientExplain_MapMessage(GMI_STOC_UPDATE_SINGLE_TASK_IN_LIST, body);
    });
    handlers.Take({GMI_STOC_SYNCHRO_EVMISSIONDATA},
                  [](NetworkManager& net, const Body& body) { Need(User(net).MissionManager).DayMissionInfo(body); });
    handlers.Take({GMI_STOC_ONCE_TIPS}, [](NetworkManager& net, const Body& body) {
        // Kept in a variable because it is used twice; a second read would take the following
        // byte.
        uint8_t flag = body->ReadByte();
        Need(Need(User(net).MissionManager).MissionTipMng).SetFirstEnterRoomTip(flag);
        Logger::LogStep(fmt::format("E_CANDGS_MSG.GMI_STOC_ONCE_TIPS::flag::::{}", flag));
    });
    handlers.Take({GMI_STOC_SHOWINQUIRYDLG}, [](NetworkManager& net, const Body& body) {
        Need(User(net).NpcChatInfo).ClientExplain_ShowInquiryDlg(body);
    });
    handlers.Take({GMI_STOC_SCENE_STORY_DATA}, PlayFilm);
    handlers.Take({GMI_STOC_BOSS_REFRESH_MSG}, UpdateBosses);
    handlers.Take({GMI_STOC_LGS_BOOS_WILL_CREATE}, WarnOfBoss);
    handlers.Take({GMI_STOC_ACTIVITY_REGISTER_UPDATE}, TellRegistration);
    handlers.Take({GMI_STOC_CONFIRM_REGISTER}, ConfirmRegistration);
    handlers.Take({GMI_STOC_SEND_LEADER_INFO}, ShowLeader);
    handlers.Take({GMI_STOC_CLOSE_LEADER_INFO},
                  [](NetworkManager& net, const Body&) { User(net).CloseLeaderEffect(); });

    // This answer sets the client's clock to the time it carries. The next one leaves the clock
    // alone and measures the delay.
    handlers.Take({GMI_STOC_PING_TEST_RETURN},
                  [](NetworkManager&, const Body& body) { Ioo::TimerManager()->SetCurrentTime(body->ReadInt64()); });
    handlers.Take({GMI_STOC_REQUEST_PING_RETURN}, MeasurePing);
    // The scores are not read; the log merely notes that the message has come.
    handlers.Take({GMI_STOC_DOUSHENTING_SCORE_DATA}, [](NetworkManager&, const Body&) {
        Logger::LogStep(fmt::format("OnSocket::_event.Key:::{}", int(GMI_STOC_DOUSHENTING_SCORE_DATA)));
    });
    // Neither the client nor the scripts want these messages.
    handlers.Take({GMI_STOC_PICK_ITEM, GMI_STOC_SCRIPT_ANIMATION, GMI_STOC_ACTIVITY_OPEN_TIME_INFO,
                   GMI_STOC_SEND_BULLET_TRACE, GMI_STOC_SYNCHRO_THEWTIME_TOCLIENT, GMI_STOC_ALL_JINGMAI_INFO,
                   GMI_STOC_ONE_XUEWEI_INFO, GMI_STOC_JINGMAI_ERROR_MSG, GMI_STOC_PET_ONE_XUEWEI_INFO},
                  [](NetworkManager&, const Body&) {});
}
