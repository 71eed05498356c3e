#pragma once

// The ids of the zone-list server's messages, three of the login server's, and the events of the connections, which
// reach the client as if they were messages.
struct Protocal {
    static constexpr int E_CTOS_QUERYINFO = 1;
    static constexpr int E_CTOS_FINISH = 2;
    static constexpr int E_CTOS_QUERY_NOTICE = 3;
    static constexpr int E_STOC_GAMEVERSIONLIST = 13;
    static constexpr int E_STOC_UNCOMPRESS_ZLSINFO = 14;
    static constexpr int E_STOC_SEND_NOTICE = 20;

    static constexpr int ConnectZLS = 100;
    static constexpr int ConnectNGS = 101;
    static constexpr int Exception = 102;  // never raised
    static constexpr int ConnectZLSException = 103;
    static constexpr int ConnectNGSException = 104;
    static constexpr int Disconnect = 105;  // never raised

    static constexpr int E_CTON_LOGIN = 4001;
    static constexpr int E_CTON_ACTIVE_GMRIGHT = 4010;
    static constexpr int E_CTON_USER_ADD_GOLD_BY_COST_MONEY = 4219;
};
