// The web side: tells clients where the zone lists are, and hands out patches and the bundles on demand.
#pragma once

#include "sample/server/service.h"

namespace sample {

struct Patch {
    int From, To;
    size_t Size;
};

class WebServer : public Service {
 public:
    // Patches lie in the folder under their platform and versions: Android/1-2/Bundles.zip. What is fetched on demand
    // lies there too: Android/1/WebBundles/.
    WebServer(asio::io_context& run, int port, std::string patches);

    // The port of the zone lists.
    int ZonePort = 0;

    std::vector<Patch> Patches() const;
    std::string PatchAddress() const;

 private:
    asio::awaitable<void> Serve(Client client) override;
    std::string Answer(const std::string& request);

    std::string m_Folder;
};

}  // namespace sample
