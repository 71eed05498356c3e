#include "sample/server/zone_server.h"

#include <asio/awaitable.hpp>

namespace sample {

static constexpr U32 Loopback = 0x7f000001;

// The attributes of zones: whether they are recommended, and open.
static constexpr U8 Recommended = 2, Ordinary = 0, IsOpen = 1;

struct Zone {
    I16 Id;
    std::string_view Name, Line;
    U8 Attribute;
};
static constexpr Zone s_Zones[] = {{1, "云溪 Brook", "云溪一线 Brook, line 1", Recommended},
                                   {2, "青竹 Bamboo", "青竹一线 Bamboo, line 1", Ordinary}};

struct Notice {
    std::string_view Title, Text;
};
static constexpr Notice s_Notices[] = {
    {"欢迎 Welcome",
     "欢迎来到云溪村，一个小小的示例世界。\\n用 W A S D 或点击地面行走；跟着右上角的任务走。\\n\\n"
     "This village is a small sample world.\\nW A S D or a click to walk; follow the tracker\\nat the upper right."}};

ZoneServer::ZoneServer(asio::io_context& run, int port, const WebServer& web) : Service(run, port), m_Web(web) {}

static Message NoticeList() {
    Message list(20);
    list.Add(U8(0), U16(std::size(s_Notices)));
    for (const Notice& notice : s_Notices) list.Add(I32(0), Text<U8>{notice.Title}, Text<U16>{notice.Text});
    return list;
}

Message ZoneServer::PatchList() const {
    auto patches = m_Web.Patches();
    Message list(13);
    list.Add(U8(0), U16(patches.size()));
    for (const Patch& patch : patches) list.Add(U16(patch.From), U16(patch.To), I32(patch.Size), I32(0));
    return list;
}

Message ZoneServer::ZoneList() const {
    I32 newest = LowestVersion;
    for (const Patch& patch : m_Web.Patches()) newest = std::max(newest, patch.To);

    std::string patches = m_Web.PatchAddress();
    Message list(14);
    list.Add(I16(1), I16(1), I16(1), U8(patches.size()), U8(std::size(s_Zones)), I16(std::size(s_Zones)));
    list.Body += patches;
    for (const Zone& zone : s_Zones) {
        list.Add(U8(0), zone.Id, Text<U8>{zone.Name}, IsOpen, U8(1), zone.Attribute, U8(0), U8(1), U8(0));
        // The program's version and that of the resources; the lowest ones for Android and for iOS.
        list.Add(I32(1), newest).Add(I32(1), I32(LowestVersion)).Add(I32(1), I32(LowestVersion));
    }
    for (const Zone& zone : s_Zones) {
        list.Add(U8(0), I32(zone.Id), Text<U8>{zone.Line}, Loopback, zone.Id);
        list.Add(U16(LoginPort), I16(IsOpen), U16(LoginPort), I16(0));
    }
    return list.Add(Text<U8>{""}, U8(0), U8(0));
}

asio::awaitable<void> ZoneServer::Serve(Client client) {
    while (true) {
        Message message = co_await Receive(client);
        if (message.Id == 1) {
            // The client updates as soon as it knows the zones.
            client->Send(PatchList());
            client->Send(ZoneList());
        } else if (message.Id == 3) {
            client->Send(NoticeList());
        }
    }
}

}  // namespace sample
