#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/objects/app.h"

class ByteBuffer;

// Keeps the zones that the zone-list server offers, and their lines to the game servers. Its list starts the resource
// update, and the login scripts show it.
class CZoneManager final : public engine::Component {
 public:
    // Bits of the servers' states.
    enum E_BATTLE_STATE {
        E_BATTLEZONE_OPEN = 1,
        E_BATTLEZONE_CROWD = 2,
        E_BATTLEZONE_BUSY = 4,
        E_BATTLEZONE_FULL = 8,
        E_BATTLEZONE_HIDE = 16,
        E_BATTLEZONE_DEBUG = 64,
        E_BATTLEZONE_DEBUGCLOSE = 128,
    };
    enum E_BLINE_STATE {
        E_BATTLELINE_OPEN = 1,
        E_BATTLELINE_CROWD = 2,
        E_BATTLELINE_BUSY = 4,
        E_BATTLELINE_FULL = 8,
        E_BATTLELINE_DEBUG = 64,
        E_BATTLELINE_DEBUGHIDEN = 128,
    };
    enum ZONE_ENUM { ZONE_NEW = 1, ZONE_RECOMMEND = 2, ZONE_EXP_1 = 4, ZONE_EXP_2 = 8, ZONE_HOT = 16 };

    // One zone, as players choose it.
    struct ZoneInfo {
        int ZoneId = 0;
        std::string ZoneName;
        uint8_t ZoneState = 0, ZoneLine = 0, ZoneAttrib = 0, ChargeType = 0;
        int BigZoneId = 0;
        int CurFormulaVersion = 0, LowFormulaVersion = 0, CurResourceVersion = 0, LowResourceVersion = 0;
    };
    // One game server of a zone.
    struct ZoneLineInfo {
        int NGSID = 0;
        std::string LineName, IP;
        int ZoneId = 0, Port = 0, LineMainState = 0, PingPort = 0, LineSubState = 0;
    };
    using Zone = std::shared_ptr<ZoneInfo>;
    using Line = std::shared_ptr<ZoneLineInfo>;

    static engine::Ref<CZoneManager> Instance() { return engine::Single<engine::Ref<CZoneManager>>(); }

    int16_t PatcherVersion = 0, ZoneListVersion = 0, BaseVersion = 0;
    // Where the patches of the resources are.
    std::string VersionPath;
    // Every further list adds to the zones and lines. By zone, the first one stays.
    engine::OrderedMap<int, Zone> m_AllZoneInfos;
    std::vector<Zone> m_AllZoneInfoList, m_RecommendZoneInfos;
    engine::OrderedMap<int, Line> m_ZoneLineInfos;
    std::vector<Zone> m_SaveZoneInfos;
    // The player's last choice, which the login scripts remember.
    int m_CurZoneId = 0;

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

    // The player's last choice, else the first recommended zone, else the last of all; null when there is none.
    Zone GetCurZoneInfo() const;
    void OnSocket(uint16_t key, const std::shared_ptr<ByteBuffer>& buffer);

 private:
    struct ZoneList;
    void Store(ZoneList list);
    void StartUpdate();
};
