#include "net/message_handlers.h"

#include <random>

#include "net/candgs_msg.h"
#include "net/notice_manager.h"
#include "tests/support/network.h"

// What a server may send in error ends as a lost message.
TEST(MessageHandlers, SurviveDamagedMessages) {
    NetworkShell shell;
    new CNoticeManager;
    MessageHandlers handlers;
    AddLoginHandlers(handlers);
    AddGameHandlers(handlers);
    handlers.erase(E_NTOC_ENTER_GAMESERVER_RETURNEX);  // connects to what it reads
    std::vector<uint16_t> ids;
    for (const auto& [id, handler] : handlers) ids.push_back(id);
    std::sort(ids.begin(), ids.end());

    std::mt19937 random(1);
    for (int round = 0; round < 200; ++round) {
        for (uint16_t id : ids) {
            std::vector<uint8_t> body(random() % 200);
            // Small numbers get further.
            for (uint8_t& byte : body) byte = uint8_t(random() % 2 ? 0 : random() % 2 ? random() % 4 : random());
            NetworkManager::AddEvent(id, std::make_shared<ByteBuffer>(body));
            shell.App.Step();
        }
    }
    EXPECT_FALSE(shell.Passed.empty());
}
