// Notices that the game server sends unasked, as the player sees them.
#include "actors/agent_player.h"
#include "core/ioo.h"
#include "net/candgs_msg.h"
#include "sample/server/game.h"
#include "tests/journey/journey.h"
#include "world/main_player_info.h"

TEST_F(Journey, TheServerLetsAnNpcSpeakGivesExperienceAndWarnsOfABoss) {
    constexpr int32_t Elder = 1, Line = 1;
    EnterWorld();
    std::vector<int> warnings;
    Ioo::User()->PlayBossWarning = [&](int kind) { warnings.push_back(kind); };
    World.InGame([](sample::Game& game) {
        sample::Player& player = game.Players.front();
        player.Send(sample::Message(GMI_STOC_PACK_CMD_NPCSAY).Add(Elder, Line, uint32_t(3)));
        player.Send(sample::Message(GMI_STOC_LGS_BOOS_WILL_CREATE));
        game.GiveExperience(player, 37);
    });
    Await("the elder speaks", [] { return bool(Actor(Elder)->ChatBladderSay); });
    Await("the experience rises over the head", [&] { return Reads("37"); });
    EXPECT_EQ(warnings.size(), 1u);
    EXPECT_EQ(Failures(), std::vector<std::string>{});
}

TEST_F(Journey, TheMainScreenSaysWhenNoLevelFollows) {
    EnterWorld();
    World.InGame([](sample::Game& game) { game.GiveExperience(game.Players.front(), 1500); });
    AwaitText("Main/Experience/Text", "满级");
}
