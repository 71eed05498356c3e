// Tells clients which zones there are, which patches, and what is new.
#pragma once

#include "sample/server/web_server.h"

namespace sample {

class ZoneServer : public Service {
 public:
    ZoneServer(asio::io_context& run, int port, const WebServer& web);

    // The port of the login server.
    int LoginPort = 0;
    // Clients with older resources have to update; the others may.
    int LowestVersion = 1;

 private:
    asio::awaitable<void> Serve(Client client) override;

    Message PatchList() const;
    Message ZoneList() const;

    const WebServer& m_Web;
};

}  // namespace sample
