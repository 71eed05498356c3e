/*
 * Reads the zone list that arrives through the socket event, keeps it and hands it on. OnSocket
 * first parses the whole buffer into a ZoneList; Store then drops what this player may not see,
 * adds the rest to the members and publishes Lua tables in Const. After that OnSocket confirms the
 * list to the server, and StartUpdate raises ConnectZLS with the versions of the current zone.
 * When no zones or no lines are held, ZoneError goes out instead. The component listens from Start
 * until OnDestroy.
 */
#include "net/zone_manager.h"

#include "assets/game_zone_info.h"
#include "core/config_file.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/util.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/preferences/preferences.h"
#include "net/net_work_client.h"
#include "net/network_manager.h"
#include "net/protocal.h"

// A whole message, read before any of it counts: one that is cut short changes nothing.
struct CZoneManager::ZoneList {
    int16_t PatcherVersion, ZoneListVersion, BaseVersion;
    std::string VersionPath;
    std::vector<Zone> Zones;
    std::vector<Line> Lines;

    explicit ZoneList(ByteBuffer& buffer);

 private:
    static Zone ReadZone(ByteBuffer& buffer);
    static Line ReadLine(ByteBuffer& buffer);
};

CZoneManager::ZoneList::ZoneList(ByteBuffer& buffer) {
    PatcherVersion = buffer.ReadShort();
    ZoneListVersion = buffer.ReadShort();
    BaseVersion = buffer.ReadShort();
    // The path's length and both counts come before the path itself, so they have to be kept until
    // the texts and records are read.
    int pathLength = buffer.ReadByte();
    int zoneCount = buffer.ReadByte();
    // A count of 0 or below reads no lines, as the loop runs only while it is above 0.
    int lineCount = buffer.ReadShort();
    VersionPath = buffer.ReadString(pathLength);
    while (zoneCount-- > 0) Zones.push_back(ReadZone(buffer));
    while (lineCount-- > 0) Lines.push_back(ReadLine(buffer));
    // The rest means nothing to the client: a text and two bytes.
    buffer.ReadStringEx(buffer.ReadByte());
    buffer.ReadByte();
    buffer.ReadByte();
}

CZoneManager::Zone CZoneManager::ZoneList::ReadZone(ByteBuffer& buffer) {
    auto zone = std::make_shared<ZoneInfo>();
    // This byte and the one after BigZoneId are read only to move on; without them every later
    // field would start a byte too early.
    buffer.ReadByte();
    zone->ZoneId = buffer.ReadShort();
    zone->ZoneName = buffer.ReadStringByByte();
    zone->ZoneState = buffer.ReadByte();
    zone->ZoneLine = buffer.ReadByte();
    zone->ZoneAttrib = buffer.ReadByte();
    zone->ChargeType = buffer.ReadByte();
    zone->BigZoneId = buffer.ReadByte();
    buffer.ReadByte();
    zone->CurFormulaVersion = buffer.ReadInt();
    zone->CurResourceVersion = buffer.ReadInt();
    // Android's, then those of iOS.
    int lowVersions[4];
    // All four are read on every platform, so that the next record starts at the right place. The
    // order is formula, then resource, for each system: iOS takes the entries 2 and 3, any other
    // platform 0 and 1.
    for (int& version : lowVersions) version = buffer.ReadInt();
    bool ios = engine::Single<engine::Device>().Platform == engine::Platform::Ios;
    zone->LowFormulaVersion = lowVersions[ios ? 2 : 0];
    zone->LowResourceVersion = lowVersions[ios ? 3 : 1];
    return zone;
}

CZoneManager::Line CZoneManager::ZoneList::ReadLine(ByteBuffer& buffer) {
    auto line = std::make_shared<ZoneLineInfo>();
    buffer.ReadByte();
    line->NGSID = buffer.ReadInt();
    line->LineName = buffer.ReadStringByByte();
    // The address comes as one number and is kept as text, the form in which the Lua table shows
    // it.
    line->IP = Util::GetIPStrFromUint(buffer.ReadUInt());
    line->ZoneId = buffer.ReadShort();
    line->Port = buffer.ReadUShort();
    line->LineMainState = buffer.ReadShort();
    line->PingPort = buffer.ReadUShort();
    line->LineSubState = buffer.ReadShort();
    return line;
}

namespace {

// Testers enter hidden zones too. False when this player does not see the zone.
bool ApplyState(CZoneManager::ZoneInfo& zone) {
    // ApplyState also rewrites the state, so it has to run before the Lua table is made. For a
    // tester 16, 64 and 128 all become 1. Other players lose zones with 16 or 128, but still see
    // one with 64, with its state set to 0.
    bool tester = Constants::Instance().IsTestUser;
    switch (zone.ZoneState) {
        case CZoneManager::E_BATTLEZONE_HIDE:
        case CZoneManager::E_BATTLEZONE_DEBUGCLOSE:
            zone.ZoneState = CZoneManager::E_BATTLEZONE_OPEN;
            return tester;
        case CZoneManager::E_BATTLEZONE_DEBUG:
            zone.ZoneState = tester ? CZoneManager::E_BATTLEZONE_OPEN : 0;
            return true;
        default:
            return true;
    }
}

// A hidden line keeps its state, also for testers.
bool ApplyState(CZoneManager::ZoneLineInfo& line) {
    // A state of 64 becomes 1 for testers and 0 for others, who still see the line. A state of 128
    // stays 128, and only testers keep the line.
    bool tester = Constants::Instance().IsTestUser;
    if (line.LineMainState == CZoneManager::E_BATTLELINE_DEBUG) {
        line.LineMainState = tester ? CZoneManager::E_BATTLELINE_OPEN : 0;
    }
    return line.LineMainState != CZoneManager::E_BATTLELINE_DEBUGHIDEN || tester;
}

// The name as a text of Lua. Names come from outside: none may end its text early and go on as code.
std::string Quoted(std::string_view name) {
    // Example: O'Neil becomes 'O\'Neil'. A raw line break would end a quoted Lua text with an
    // error, so it is written as an escape.
    std::string text = "'";
    for (char letter : name) {
        switch (letter) {
            case '\\':
            case '\'':
                (text += '\\') += letter;
                break;
            case '\n':
                text += "\\n";
                break;
            case '\r':
                text += "\\r";
                break;
            case '\0':
                // Three digits are needed, because Lua reads up to three after the backslash: a
                // zero byte followed by the letters 12 would otherwise turn into the single
                // character 12.
                text += "\\000";
                break;
            default:
                text += letter;
        }
    }
    return text + "'";
}

std::string LuaText(const CZoneManager::ZoneInfo& zone) {
    // Doubled braces are how fmt writes a single one. The order of the arguments must match the
    // order of the names in the text. CurVersion is the resource version; the formula version is
    // not passed to the scripts.
    return fmt::format(
        "{{ZoneID={},ZoneName={},ZoneState={},ZoneLine={},ZoneAttrib={},ChargeType={},BigZoneID={},CurVersion={}}}",
        zone.ZoneId, Quoted(zone.ZoneName), zone.ZoneState, zone.ZoneLine, zone.ZoneAttrib, zone.ChargeType,
        zone.BigZoneId, zone.CurResourceVersion);
}

std::string LuaText(const CZoneManager::ZoneLineInfo& line) {
    // The IP needs no Quoted, since ReadLine makes it from a number and not from a text of the
    // server.
    return fmt::format("{{NGSID={},Name={},IP='{}',ZoneID={},Port={},LineMainState={},PingPort={},LineSubState={}}}",
                       line.NGSID, Quoted(line.LineName), line.IP, line.ZoneId, line.Port, line.LineMainState,
                       line.PingPort, line.LineSubState);
}

// The table that the login scripts read.
template <class Record>
std::string LuaTable(const std::vector<std::shared_ptr<Record>>& records) {
    // The records keep the order of the list. When all of them were hidden, the result is an empty
    // table.
    std::vector<std::string> texts;
    for (const auto& record : records) texts.push_back(LuaText(*record));
    return "{" + engine::Join(texts, ",") + "}";
}

}  // namespace

void CZoneManager::Awake() {
    // From here on Instance() gives this component.
    engine::Single<engine::Ref<CZoneManager>>() = this;
    m_CurZoneId = engine::Single<engine::Preferences>().GetInt("SelectZoneId");
}

void CZoneManager::Start() {
    EventDispatcher::AddEventListener<uint16_t, std::shared_ptr<ByteBuffer>>(Events::NetWorkEvent::Socket,
                                                                             {this, &CZoneManager::OnSocket});
}

// Event, object and method must be the same as in Start, or the listener would stay registered for
// a component that is gone.
void CZoneManager::OnDestroy() {
    EventDispatcher::RemoveEventListener<uint16_t, std::shared_ptr<ByteBuffer>>(Events::NetWorkEvent::Socket,
                                                                                {this, &CZoneManager::OnSocket});
}

CZoneManager::Zone CZoneManager::GetCurZoneInfo() const {
    // The saved zone may be missing from the list, for instance because it is hidden now, and then
    // the choice falls through. Example: with 7 saved and the zones 3 and 5 in the list, a
    // recommended 3 is taken; if none is recommended, it is 5, the last.
    if (auto* chosen = m_CurZoneId > 0 ? m_AllZoneInfos.TryGet(m_CurZoneId) : nullptr) return *chosen;
    if (!m_RecommendZoneInfos.empty()) return m_RecommendZoneInfos.front();
    return m_AllZoneInfoList.empty() ? nullptr : m_AllZoneInfoList.back();
}

void CZoneManager::OnSocket(uint16_t key, const std::shared_ptr<ByteBuffer>& buffer) {
    if (key != Protocal::E_STOC_UNCOMPRESS_ZLSINFO) return;
    Logger::Log("收到服务端发送给客户端的战区数据,协议ID：" + std::to_string(key));
    // ZoneList throws before Store is entered, so a broken message leaves the members and the
    // published tables as they were.
    Store(ZoneList(*buffer));
    // The server has done its part only now: one whose list can't be read is given up like a silent one.
    NetWorkClient::Instance().Awaits = NetWorkClient::Awaited::Nothing;
    // This looks at everything held so far, not just at this message. It also holds when the
    // server sent zones but all of them were hidden from this player.
    if (m_AllZoneInfos.empty() || m_ZoneLineInfos.empty()) {
        Logger::Log("战区或战线的列表为空！！！！");
        EventDispatcher::TriggerEvent(Events::NetWorkEvent::ZoneError, LET_ZoneError);
        return;
    }
    auto answer = std::make_shared<ByteBuffer>();
    answer->WriteUShort(Protocal::E_CTOS_FINISH);
    Ioo::NetworkManager()->SendMessage(answer);
    Logger::Log("给ZLS发送获取战区信息完成消息,协议ID:" + std::to_string(Protocal::E_CTOS_FINISH));
    StartUpdate();
}

void CZoneManager::Store(ZoneList list) {
    PatcherVersion = list.PatcherVersion;
    ZoneListVersion = list.ZoneListVersion;
    BaseVersion = list.BaseVersion;
    VersionPath = list.VersionPath;
    Const& published = Const::Instance();
    // An empty part of the list leaves the table and size published earlier in place.
    if (!list.Zones.empty()) {
        // Counted before the hidden zones are erased, so this is the number received, not the
        // number of entries in the table.
        published.m_vZoneInfoSize = int(list.Zones.size());
        std::erase_if(list.Zones, [](const Zone& zone) { return !ApplyState(*zone); });
        published.m_vZoneInfo = LuaTable(list.Zones);
    }
    for (const Zone& zone : list.Zones) {
        // By the map's rule the first zone with an id stays, while the two vectors below also take
        // a repeated one.
        m_AllZoneInfos.Add(zone->ZoneId, zone);
        m_AllZoneInfoList.push_back(zone);
        if (zone->ZoneAttrib == ZONE_RECOMMEND) m_RecommendZoneInfos.push_back(zone);
    }
    if (!list.Lines.empty()) {
        published.m_vZoneLineInfoSize = int(list.Lines.size());
        std::erase_if(list.Lines, [](const Line& line) { return !ApplyState(*line); });
        published.m_vZoneLineInfo = LuaTable(list.Lines);
    }
    // The key is the zone's id and not NGSID, so of several lines of one zone the map keeps the
    // first. The published table has them all.
    for (const Line& line : list.Lines) m_ZoneLineInfos.Add(line->ZoneId, line);
}

void CZoneManager::StartUpdate() {
    // Without a zone the event still goes out, with the versions that GameZoneInfo starts with.
    GameZoneInfo versions;
    if (Zone zone = GetCurZoneInfo()) {
        versions.CurFormulaVersion = zone->CurFormulaVersion;
        versions.LowFormulaVersion = zone->LowFormulaVersion;
        versions.CurResourceVersion = zone->CurResourceVersion;
        versions.LowResourceVersion = zone->LowResourceVersion;
    } else {
        Logger::LogError("没有获取到选择的战区！！！！");
    }
    EventDispatcher::TriggerEvent(Events::NetWorkEvent::ConnectZLS, VersionPath, versions);
}
