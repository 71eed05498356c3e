#include "features/player_setting_manager.h"

#include <gtest/gtest.h>

#include "engine/cameras/screen_effects.h"
#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/preferences/preferences.h"
#include "engine/rendering/quality.h"
#include "shell/full_screen_option.h"
#include "tests/support/game_shell.h"
#include "tests/support/world.h"

using engine::Single;
using Level = CPlayerSettingManager::GameQualityLevel;

namespace {

class PlayerSettings : public testing::Test, protected GameShell {
 protected:
    void SetDevice(int processors, int memory) {
        auto& device = Single<engine::Device>();
        device.ProcessorCount = processors;
        device.MemoryMegabytes = memory;
    }

    engine::Preferences& Stored = Single<engine::Preferences>();
    CPlayerSettingManager& Settings = *Scene->UserInfo()->PlayerSettingManager;
};

}  // namespace

TEST_F(PlayerSettings, TheDeviceSetsTheFirstQuality) {
    const struct {
        int processors, memory;
        Level quality;
        int players;
    } cases[] = {
        {4, 3072, Level::TYPE_GAME_LEVEL_Low, 5},     {3, 8192, Level::TYPE_GAME_LEVEL_Low, 5},
        {4, 3073, Level::TYPE_GAME_LEVEL_Middle, 18}, {5, 8192, Level::TYPE_GAME_LEVEL_Middle, 18},
        {6, 5119, Level::TYPE_GAME_LEVEL_Middle, 18}, {6, 5120, Level::TYPE_GAME_LEVEL_High, 30},
    };
    for (const auto& c : cases) {
        SetDevice(c.processors, c.memory);
        Stored.Delete("GameQuality");
        Stored.Delete("SameScreenPlayerNumString");
        Settings.InitSettingData();
        EXPECT_EQ(Stored.GetInt("GameQuality"), c.quality) << c.processors << " " << c.memory;
        EXPECT_EQ(Stored.GetInt("SameScreenPlayerNumString"), c.players);
    }
    EXPECT_EQ(Stored.GetInt("IsOpenMusic"), 1);
    EXPECT_FALSE(Stored.Has("isOpenMusicVolumeString"));

    // A stored quality stays, if there is such a quality.
    Stored.SetInt("GameQuality", 3);
    Settings.InitSettingData();
    EXPECT_EQ(Settings.GetCurrentLevel(), Level::TYPE_GAME_LEVEL_High);
    Settings.GameQuality = Level::TYPE_GAME_LEVEL_Low;
    Settings.InitSettingData();
    EXPECT_EQ(Settings.GetCurrentLevel(), Level::TYPE_GAME_LEVEL_Low);
    EXPECT_EQ(Settings.SameScreenPlayerNum, 30);
}

TEST_F(PlayerSettings, ASettingWithoutItsKeyIsTheLatestValueOrTheDefault) {
    Settings.IsShowWing = 0;
    Settings.AutoAttack = 2;
    EXPECT_EQ(Stored.GetInt("IsAutoAttack "), 2);
    EXPECT_FALSE(Settings.IsAutoAttack());
    Stored.SetInt("ShowWingString", 5);
    EXPECT_EQ(Settings.IsShowWing, 5);
    Stored.Delete("ShowWingString");
    Stored.Delete("IsAutoAttack ");
    EXPECT_EQ(Settings.IsShowWing, 5);
    EXPECT_TRUE(Settings.IsAutoAttack());
}

TEST_F(PlayerSettings, TheQualitySetsTheResolutionUpToTheDisplaysOwn) {
    const struct {
        int width, height;
        Level quality;
        int newWidth, newHeight;
    } cases[] = {
        {2340, 1080, Level::TYPE_GAME_LEVEL_Middle, 2340, 1080}, {2340, 1080, Level::TYPE_GAME_LEVEL_Low, 1560, 720},
        {2048, 1536, Level::TYPE_GAME_LEVEL_Middle, 1920, 1440}, {1920, 1080, Level::TYPE_GAME_LEVEL_High, 1920, 1080},
        {1920, 1080, Level::TYPE_GAME_LEVEL_Middle, 1280, 720},  {1280, 720, Level::TYPE_GAME_LEVEL_Low, 1280, 720},
        {2560, 1440, Level::TYPE_GAME_LEVEL_High, 1920, 1080},
    };
    auto& screen = Single<engine::Screen>();
    for (const auto& c : cases) {
        screen.DisplayWidth = c.width;
        screen.DisplayHeight = c.height;
        CPlayerSettingManager settings;
        screen.SetSize(0, 0, false);
        settings.GameQuality = c.quality;
        EXPECT_EQ(std::pair(screen.Width, screen.Height), std::pair(c.newWidth, c.newHeight))
            << c.width << " " << c.quality;
    }
}

TEST_F(PlayerSettings, TheKeyForTheFullScreenKeepsTheResolutionOfTheQuality) {
    engine::SceneObject::Create("Option")->Add<FullScreenOption>();
    Settings.GameQuality = Level::TYPE_GAME_LEVEL_Low;
    auto& screen = Single<engine::Screen>();
    screen.SetSize(800, 600, false);
    Single<engine::Input>().KeyDown(engine::Key::F5);
    App.Step(2);
    EXPECT_EQ(std::tuple(screen.Width, screen.Height, screen.FullScreen), std::tuple(1280, 720, true));
}

TEST_F(PlayerSettings, BackFromTheFullScreenTheWindowFitsTheDisplay) {
    engine::SceneObject::Create("Option")->Add<FullScreenOption>();
    auto& screen = Single<engine::Screen>();
    screen.DisplayWidth = 1024, screen.DisplayHeight = 768;
    screen.SetSize(1024, 768, true);
    Single<engine::Input>().KeyDown(engine::Key::F5);
    App.Step(2);
    EXPECT_EQ(std::tuple(screen.Width, screen.Height, screen.FullScreen), std::tuple(1024, 720, false));
}

TEST_F(PlayerSettings, TheQualitySetsShadowsAndScreenEffects) {
    auto camera = engine::SceneObject::Create("Camera");
    auto sharpening = camera->Add<engine::Sharpening>();
    auto bloom = camera->Add<engine::Bloom>();
    Settings.UpdateCameraEffect(camera);
    const auto& quality = Single<engine::Quality>();
    const struct {
        Level level;
        engine::ShadowQuality shadows;
        float distance;
        bool sharpening, bloom;
    } cases[] = {{Level::TYPE_GAME_LEVEL_High, engine::ShadowQuality::All, 35, true, true},
                 {Level::TYPE_GAME_LEVEL_Middle, engine::ShadowQuality::All, 20, true, false},
                 {Level::TYPE_GAME_LEVEL_Low, engine::ShadowQuality::Off, 20, false, false}};
    for (const auto& c : cases) {
        Settings.GameQuality = c.level;
        if (c.level != Level::TYPE_GAME_LEVEL_Low) Settings.SetShadowQuality(5);
        EXPECT_EQ(quality.Shadows, c.shadows) << c.level;
        EXPECT_EQ(quality.ShadowDistance, c.distance) << c.level;
        EXPECT_EQ(sharpening->Enabled(), c.sharpening) << c.level;
        EXPECT_EQ(bloom->Enabled(), c.bloom) << c.level;
    }
    Settings.SetCameraEffect(1030, true);
    EXPECT_FALSE(sharpening->Enabled());
}

TEST(PlayersOnTheScreen, AreHiddenBeyondTheirNumber) {
    WorldOfActors world;
    auto& settings = *world.Scene->UserInfo()->PlayerSettingManager;
    settings.SameScreenPlayerNum = 2;
    auto self = world.AddMainPlayer(1), second = world.AddPlayer(2, 12), third = world.AddPlayer(3, 13);
    std::vector<engine::Ref<AgentMonster>> pets;
    for (int master : {1, 2, 3}) {
        pets.push_back(world.AddMonster(10 + master));
        pets.back()->BaseAttribute()->MasterCRID = uint32_t(master);
    }
    auto layers = [&] {
        std::string names;
        for (const engine::Ref<Agent>& agent :
             {engine::Ref<Agent>(self), {second}, {third}, {pets[0]}, {pets[1]}, {pets[2]}})
            names += world.App.LayerName(agent->Host().Layer()) + " ";
        return names;
    };
    settings.UpdateSetsameScreenPlayer(nullptr);
    EXPECT_EQ(layers(), "Player Player NotRender Monster Monster NotRender ");

    // Members of the team go first, unless the player has switched that off, be it in an earlier run.
    (*world.Scene->AgentManager->TeamAgentPlayers)[3] = third;
    settings.UpdateSetsameScreenPlayer(nullptr);
    EXPECT_EQ(layers(), "Player NotRender Player Monster NotRender Monster ");
    Single<engine::Preferences>().SetInt("ShowSociatyPlayer", 0);
    settings.UpdateSetsameScreenPlayer(nullptr);
    EXPECT_EQ(layers(), "Player Player NotRender Monster Monster NotRender ");
}
