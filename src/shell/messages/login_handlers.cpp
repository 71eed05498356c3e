// The messages of the zone-list and the login server.
#include "core/config_file.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/ref.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "net/broadcast_msg_manager.h"
#include "net/candgs_msg.h"
#include "net/net_work_client.h"
#include "net/notice_manager.h"
#include "net/protocal.h"
#include "scripting/lua_script_mgr.h"
#include "sdk/sdk_manager.h"
#include "shell/game_manager.h"
#include "shell/messages/handlers.h"
#include "ui/panel_manager.h"
#include "update/version_manager.h"
#include "world/agent_manager.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using Body = std::shared_ptr<ByteBuffer>;

static void KeepVersions(NetworkManager&, const Body& body) {
    body->ReadByte();
    for (int count = body->ReadUShort(); count > 0; --count) {
        int low = body->ReadUShort(), high = body->ReadUShort();
        int size = body->ReadInt();
        body->ReadInt();
        CVersionManager::Instance()->SetGameVersion(low, high, size);
    }
}

// The connection to the zone-list server stands: asks for the zones and for the notices.
static void QueryZones(NetworkManager& net, const Body&) {
    net.GameMng->connectionState = 1;
    auto query = std::make_shared<ByteBuffer>();
    query->WriteShort(Protocal::E_CTOS_QUERYINFO);
    query->WriteInt(CSDKManager::GetInt("getMasterId", ""));
    auto platform = engine::Single<engine::Device>().Platform;
    query->WriteByte(platform == engine::Platform::Android ? 1 : platform == engine::Platform::Ios ? 2 : 3);
    net.SendMessage(query);
    Logger::Log(fmt::format("给ZLS发送获取战区数据消息,协议ID:{}", Protocal::E_CTOS_QUERYINFO));

    auto notices = std::make_shared<ByteBuffer>();
    notices->WriteShort(Protocal::E_CTOS_QUERY_NOTICE);
    net.SendMessage(notices);
}

static void ReportZoneListError(NetworkManager&, const Body&) {
    engine::LogError("连接zls报错 !!!!");
    EventDispatcher::TriggerEvent(Events::NetWorkEvent::ZLSError, LoadErrorType::LET_ZlsError);
}

static void EnterGameServer(NetworkManager& net, const Body& body) {
    // The player has turned back before the slow server answered.
    if (net.GameMng && !net.GameMng->EnterWorld()) return;
    uint32_t a = body->ReadUInt(), b = body->ReadUInt();
    std::string address = engine::Join(body->ReadBytes(4), ".");
    uint32_t port = body->ReadUInt(), c = body->ReadUInt();

    // The last game server may have sent more properties after the player had left.
    if (!net.SceneMng->isAlreadyInGame) net.SceneMng->AgentManager->AgentPropBuffs->Clear();

    NetWorkClient& gameServer = NetWorkClient::InstanceGS();
    gameServer.ConnectGS(address, port);
    gameServer.IsConnectGS = true;
    NetWorkClient::Instance().IsOpenConnectGSSwitcher = true;
    auto message = std::make_shared<ByteBuffer>();
    message->WriteShort(GMI_CTOS_LGS_CMD_ENTERWITHCHECKCODE);
    message->WriteUInt(a);
    message->WriteUInt(b);
    message->WriteUInt(c);
    net.SendMessageToGs(message);
}

static void EnterGame(NetworkManager& net, const Body& body) {
    body->ReadInt();
    int result = body->ReadInt();
    uint32_t databaseId = body->ReadUInt();
    Logger::Log(fmt::format("角色进入游戏场景返回,nResult =={}", result));
    Ioo::PanelManager()->DisablePanel(ENUM_PANEL_ENTERGAMEWAITPANEL, -1, true);
    if (result == 0) {
        engine::Need(net.UserInfo).GlobalDBID = databaseId;
        return;
    }
    body->Postion = 0;
    PassOn(E_NTOC_ENTER_GAME_RETURN, body);
}

// Null without the main player's state; broadcasts are dropped then.
static engine::Ref<CBroadcastMsgManager> Broadcasts(NetworkManager& net) {
    return net.UserInfo ? net.UserInfo->BroadcastMsgManager : nullptr;
}

static void AddBroadcast(NetworkManager& net, const Body& body) {
    auto message = std::make_shared<CBroadcastMsgManager::CBroadcastMsg>();
    message->messageID = body->ReadUInt();
    message->targetType = body->ReadByte();
    message->showPos = body->ReadUShort();
    message->minAndMaxLevel = body->ReadUShort();
    message->content = body->ReadString();
    message->startTime = engine::DateTime::FromUnixSeconds(body->ReadInt());
    message->endTime = engine::DateTime::FromUnixSeconds(body->ReadInt());
    message->interval = body->ReadUInt();
    if (auto manager = Broadcasts(net)) manager->AddMsg(message);
}

static void DeleteBroadcasts(NetworkManager& net, const Body& body) {
    auto manager = Broadcasts(net);
    for (int count = manager ? body->Length() / 4 : 0; count > 0; --count) manager->DelMsg(body->ReadUInt());
}

// Scripts may have logged in anew before the player is back at the login.
template <MessageHandlers::Handler handle>
static void AfterReturn(NetworkManager& net, const Body& body) {
    if (net.GameMng && net.GameMng->HasLoginServer())
        net.GameMng->AfterReturn({engine::Ref(&net), [&net, body] { handle(net, body); }});
    else
        handle(net, body);
}

void AddLoginHandlers(MessageHandlers& handlers) {
    handlers.Take({Protocal::ConnectZLS}, QueryZones);
    handlers.Take({Protocal::ConnectZLSException}, ReportZoneListError);
    handlers.Share({Protocal::ConnectNGS}, [](NetworkManager& net, const Body&) { net.GameMng->connectionState = 3; });
    // The scripts get these messages also without a body.
    handlers.Share({Protocal::ConnectNGSException, E_NTOC_LISTROLE_OK}, [](NetworkManager&, const Body&) {});
    handlers.Take({Protocal::E_STOC_GAMEVERSIONLIST}, KeepVersions);
    handlers.Share({Protocal::E_STOC_UNCOMPRESS_ZLSINFO},
                   [](NetworkManager& net, const Body&) { net.GameMng->connectionState = 2; });
    handlers.Take({Protocal::E_STOC_SEND_NOTICE},
                  [](NetworkManager&, const Body& body) { CNoticeManager::Instance()->SetNoticeData(*body); });

    handlers.Take({E_NTOC_ENTER_GAME_RETURN}, AfterReturn<EnterGame>);
    handlers.Take({E_NTOC_GM_BRODCAST}, [](NetworkManager&, const Body& body) {
        body->ReadBytes(5);
        LuaScriptMgr::Instance().CallLuaFunction("BroadcastMsgPanel.BroadCastMsg", {body->ReadString()});
    });
    handlers.Take({E_NTOC_LOOPBROADCAST}, AfterReturn<AddBroadcast>);
    handlers.Take({E_NTOC_DEL_DBBCMSG}, AfterReturn<DeleteBroadcasts>);
    handlers.Take({E_NTOC_ENTER_GAMESERVER_RETURNEX}, AfterReturn<EnterGameServer>);
    handlers.Take({E_NTOC_CHANGE_GS_NO_SCENEID}, [](NetworkManager&, const Body& body) {
        Logger::LogError(fmt::format("角色进入游戏场景失败,场景不存在,sceneID={}", body->ReadUShort()));
    });
}
