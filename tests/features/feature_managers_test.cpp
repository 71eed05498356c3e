#include "combat/skills/attack_manager.h"
#include "engine/widgets/label.h"
#include "features/danger_scene_boss_manager.h"
#include "features/fashion_manager.h"
#include "features/mail_manager.h"
#include "features/player_setting_manager.h"
#include "features/team_manager.h"
#include "net/candgs_msg.h"
#include "tests/actors/cast.h"
#include "tests/features/feature_world.h"
#include "tests/support/game_sounds.h"

TEST_F(Features, OnlineRewardsAreDueOrCountedDown) {
    for (auto [id, seconds] : {std::pair(1, 60), {2, 103}}) {
        auto row = AddRow(CRewardOl{decltype(CRewardOl::Id)(id)});
        row->GetValue = seconds;
    }
    RunScript(R"(
        OnlineTimePanel = {TimeOverRedHintCheck = hear("due")}
        rewards = user.RewardManager
        rewards.OnlineTime, rewards.ServerSendOnlineTime = 100, 1700000000
        rewards:DealServerData(-2147450880))");
    Expect({{"each(rewards:GetState(5, 4)), rewards.EveryDayLoginState, rewards:IsCanGetReward()",
             "1 0 1 0, -32768, False"},
            {"rewards:IsCanShowOnlineRedHint()", "True"}});
    RunScript("rewards.OnlineRewardGetState = 1");
    Expect({{"rewards:IsCanShowOnlineRedHint()", "False"}});
    Wait(5);
    Expect({{"told(), rewards:IsCanShowOnlineRedHint()", "due, True"}});
}

TEST_F(Features, LevelAndOfflineRewardsAreDueFromTheirLevelOn) {
    for (auto [id, level] : {std::pair(1, 10), {2, 30}, {3, 31}}) AddRow(CRewardLv{id})->GetValue = level;
    Define(3531, "25");
    AddRow(COfflineExp{.Level = 30, .MinTime = 600});
    DataTableManager::Instance().OnFinishLoadTable();
    RunScript(R"(
        rewards = user.RewardManager
        function byLevel(level, claimed)
            user.RoleAttribute.Level, rewards.RewardLvGetState = level, claimed
            return rewards:IsCanShowLevelupRewardRedHint()
        end
        function offline(level, time, result)
            user.RoleAttribute.Level, rewards.OfflineTimeLeft, rewards.OfflineResult = level, time, result
            return rewards:IsCanShowOfflineRewardRedHint()
        end)");
    Expect({{"byLevel(99, rewards.RewardLvGetState), byLevel(9, 0)", "False, False"},
            {"byLevel(30, 1), byLevel(30, 2), byLevel(30, 3), byLevel(31, 3)", "True, True, False, True"},
            {"offline(30, 599, 0), offline(30, 600, 0), offline(30, 600, 3)", "False, True, False"},
            {"offline(24, 600, 0), offline(25, 0, 0)", "False, True"}});
}

TEST_F(Features, ActivitiesKeepTheirFirstRecordAndTheirCounts) {
    RunScript(R"(
        activities = user.ActivityManager
        for most = 5, 6 do
            local activity = ActivityBaseInfo.New()
            activity.ActivityID, activity.MaxPaticipateCountPerDay = 1, most
            activities:AddActivity(activity)
        end
        activities:ChangeActivity(1, 3))");
    Expect({{"activities:GetJoinTime(1), activities:GetMaxJoinTime(1), activities:GetJoinTime(2)", "3, 5, 0"}});
    EXPECT_TRUE(Errors.Has("no activity info which id is::::2"));
    Expect({{"activities:ChangeActivity(1, 4, 9) or activities:GetJoinTime(1), activities:GetMaxJoinTime(1)", "4, 9"}});
}

TEST_F(Features, MailsAreOrderedAsTextsAndGoOnlyWithTheirContent) {
    MailManager& mails = *User->GetMailManager;
    for (const char* id : {"10", "9", "100"}) {
        auto mail = std::make_shared<MailInfo>();
        mail->m_n64MailID = id;
        mails.AddMialInServer(mail);
    }
    auto ids = [&] {
        std::string text;
        for (const auto& mail : mails.GetAllMail()) text += mail->m_n64MailID + " ";
        return text;
    };
    mails.DeleteMailByID("9");
    EXPECT_EQ(ids(), "9 100 10 ");
    mails.AddMailInServerContent(mails.GetAllMail()[0]);
    mails.DeleteMailByID("9");
    EXPECT_EQ(ids(), "100 10 ");
    mails.UpdateMailState("10");
    EXPECT_TRUE(mails.IsCanAddHint());
    mails.UpdateMailState("100");
    EXPECT_FALSE(mails.IsCanAddHint());
}

TEST_F(Features, MailIsNewUntilItIsListedAndKeepsItsFirstContent) {
    MailManager& mails = *User->GetMailManager;
    auto counts = [&] { return std::tuple(mails.MaxMailCount, mails.NotReadMail, mails.IsNewMail); };
    mails.UpdatePlayerMailCount(50, 1);
    mails.UpdatePlayerMailCount(60, 0);
    EXPECT_EQ(counts(), std::tuple(60, 0, true));
    mails.GetAllMail();
    EXPECT_FALSE(mails.IsNewMail);
    for (int count : {1, 2}) mails.AddPlayerMail(count);

    auto read = std::make_shared<MailInfo>(MailInfo{.m_n64MailID = "7", .m_eState = 9});
    for (const auto& mail : {read, std::make_shared<MailInfo>(MailInfo{.m_n64MailID = "7"})}) {
        EXPECT_TRUE(mails.AddMialInServer(mail));
        mails.AddMailInServerContent(mail);
    }
    EXPECT_FALSE(mails.IsCanAddHint());
    EXPECT_EQ(mails.GetMailContent("7"), read);
    mails.ClearData();
    EXPECT_FALSE(mails.GetMailContent("7"));
    EXPECT_EQ(counts(), std::tuple(60, 3, true));
}

TEST_F(Features, TakingAttachedItemsSoundsLikeFailureIfOneFailed) {
    InstallFiles({AddSoundRow(4010), AddSoundRow(4073)});
    for (auto [result, sound] : {std::pair(3, "4073"), {65, "4010"}}) {
        MailManager::IsMailSuccess(uint16_t(result));
        EXPECT_EQ(TakeSounds(), sound);
    }
}

TEST_F(Features, TheBossToShowIsTheHighestThatLives) {
    auto dead = [](uint32_t id) { return Message(id, uint8_t(0), int64_t(Today)); };
    auto alive = [](uint32_t id) { return Message(id, uint8_t(1), 1.0f, 2.0f); };
    NetworkManager::AddEvent(GMI_STOC_BOSS_REFRESH_MSG, Message(uint8_t(1), uint8_t(3), dead(5), alive(4), alive(3)));
    App.Step();
    Expect({{"user.DangerSceneBossMng:GetBossInfo().excelID", "4"}});
    NetworkManager::AddEvent(GMI_STOC_BOSS_REFRESH_MSG, Message(uint8_t(2), uint8_t(2), dead(4), dead(3)));
    App.Step();
    Expect({{"user.DangerSceneBossMng:GetBossInfo().excelID", "5"}});
}

TEST_F(Features, CataloguesAreBuiltWhenTheTablesAreLoaded) {
    AddRow(CAuctionInfo{1, 1, 3, 10, 11, 0, 0, 135, 10, 55});
    AddRow(CAuctionInfo{2, 1, 5, 10, 12, 0, 0, 0, 20, 10});
    AddText(1, "红宝石");
    for (int id : {20800, 20801}) {
        auto row = AddItem(id, 1);
        row->IsAuction = row->NameTextID = 1;
    }
    AddRow(CIndividuationInfo{1231, 1, 500, 700, 1});
    AddRow(CIndividuationInfo{1232, 1, 501, 701, 1});
    AddRow(CIndividuationInfo{1311, 2, 600, 0, 1});
    AddRow(CLifeSkillsCreate{1, 4, 1, 10, 2, 0, 31, 2, 0, 0, 33, 5});
    AddRow(CLifeSkillsCreate{2, 4, 5, 20, 1})->PreviewId = 9;
    AddRow(CLifeSkillsCreate{3, 4, 9, 30, 2});
    AddRow(CLifeSkillsCreatePreview{9, 41, 1, 0, 0, 43, 3});
    DataTableManager::Instance().OnFinishLoadTable();
    RunScript("auction, crafts, looks = user.AuctionManager, user.LifeSkillManager, Ioo.SceneManager.IndividuationMng");
    Expect({
        {"each(auction:GetMainTypeInfos(), 'Type'), each(auction:GetMainTypeTxtIds(), 'Type'), "
         "each(auction:GetSubTypeTxtIds(1))",
         "1, 3, 11 12"},
        {"each(auction:GetSubTypeInfos(1), 'Type'), auction:GetSubTypeInfos(1)[1].TextId, auction:GetAuctionInfo(1, 4) "
         "== nil",
         "3 5, 12, True"},
        {"each(auction:GetQualitys(1, 3)), each(auction:GetLevels(1, 3)), auction:GetLevels(1, 5).Count",
         "1 3 5, 10 20 30 40 50, 0"},
        {"each(auction:GetPropTextInfos('宝')[0].ExcelIds), auction:GetPropTextInfos('').Count", "20800 20801, 1"},
        {"auction:GetPropTextInfos('红.').Count, auction:GetPropTextInfos('+').Count, "
         "auction:GetPropTextInfos('\\255').Count",
         "0, 0, 0"},
        {"looks:GetHairResID(1, 2), looks:GetHairColorResID(1, 2, 1), looks:GetHeadResID(1, 0), looks:GetHeadResID(1, "
         "1)",
         "500, 701, 600, 0"},
        {"each(crafts:GetLifeSkillParts(4)), each(crafts:GetLifeSkillLevels(4, 8, 2))", "2 1, 10"},
        {"each(crafts:GetLifeSkillProductionMaterials(1), 'Num'), each(crafts:GetPreviewOutputItems(4), 'Level')",
         "2 5, 1 3"},
    });
}

TEST_F(Features, CraftsFindTheirLevelsAndRecipes) {
    AddRow(CLifeSkills{.ID = 1, .MaxLevel = 9});
    for (auto [id, level] : {std::pair(101, 1), {102, 2}, {103, 2}, {201, 2}}) {
        AddRow(CLifeSkillsLvup{.ID = uint16_t(id), .Level = uint8_t(level)});
        AddRow(CLifeSkillsLvupPreview{.ID = uint16_t(id)});
    }
    // Id, craft, the level that it needs, the product's level and part.
    AddRow(CLifeSkillsCreate{1, 2, 5, 20, 1});
    AddRow(CLifeSkillsCreate{2, 1, 5, 20, 2})->PreviewId = 8;
    AddRow(CLifeSkillsCreate{3, 1, 5, 10, 1})->PreviewId = 9;
    AddRow(CLifeSkillsCreate{4, 1, 5, 20, 1});
    AddRow(CLifeSkillsCreatePreview{9, 41, 1, 0, 0, 43, 3})->CreateItem12 = 52;
    DataTableManager::Instance().OnFinishLoadTable();
    RunScript("crafts = user.LifeSkillManager");
    Expect({
        {"crafts:GetLifeSkill(1).MaxLevel, crafts:GetLifeSkill(2) == nil", "9, True"},
        {"crafts:GetLifeSkillLvup(103).Level, crafts:GetLifeSkillLvup(1, 2).ID, crafts:GetLifeSkillLvup(2, 1) == nil",
         "2, 102, True"},
        {"each(crafts:GetLifeSkillsLvupPreviews(1), 'ID'), crafts:GetLifeSkillsLvupPreviews(3).Count",
         "101 102 103, 0"},
        {"crafts:GetItemLevelToLifeSkillsCreate(1, 20, 1).ID, crafts:GetSkillLevelToLifeSkillsCreate(1, 5, 1).ID",
         "4, 3"},
        {"crafts:GetSkillLevelToLifeSkillsCreate(1, 6, 1) == nil", "True"},
        {"each(crafts:GetOutputItems(3), 'ExcelId'), crafts:GetOutputItems(2).Count, crafts:GetOutputItems(7).Count",
         "41 43 52, 0, 0"},
    });
}

TEST_F(Features, TheWardrobeOffersTheActiveFashionsOfAProfessionAndSlot) {
    const uint8_t rows[][4] = {{5, 1, 3, 1}, {4, 1, 3, 0}, {3, 2, 3, 1}, {2, 1, 4, 1}, {1, 1, 3, 2}};
    for (auto [id, profession, slot, active] : rows)
        AddRow(CFashion{.Id = id, .Role = profession, .Type = slot, .Activate = active});
    DataTableManager::Instance().OnFinishLoadTable();
    RunScript("fashions = user.FashionManager");
    Expect({{"each(fashions:GetFashionInfos(1, 3), 'Id'), fashions:GetFashionInfos(9, 3).Count", "5 1, 0"},
            {"fashions:IsFashionExist()", "False"}});
    User->RoleAttribute->FashionWeaponId = 2;
    Expect({{"fashions:IsFashionExist()", "True"}});
}

TEST_F(Features, OnlyAKnownFashionIsPutOn) {
    auto player = AddMainPlayer();
    AddRow(CFashion{8});
    RunScript("FashionPanel = {UpdateFashion = hear('slot')}");
    for (auto [id, mode, worn] : {std::tuple(8, 1, 8u), {9, 1, 8u}, {8, 3, 0u}}) {
        User->FashionManager->UpdateFashion(player, Message(3, id, 0, mode));
        EXPECT_EQ(User->RoleAttribute->FashionClothesId, worn);
        EXPECT_EQ(User->FashionManager->IsFashionExist(player, 2), worn != 0);
    }
    Expect({{"told()", "slot 3; slot 3"}});
}

TEST_F(Features, GuildNamesAreAskedForInBatchesAlsoAfterANewLogin) {
    engine::DateTimeOverride standstill(engine::DateTime(2020, 1, 1));
    RunScript(R"(
        guilds = user.GuildManager
        GuildProtocol = {RequestGuildName = function(ids) hear(each(ids))() end}
        for _, id in ipairs{1, 2, 3, 2, 0} do guilds:GetGuildName(id) end)");
    Expect({{"told()", "1"}});
    Wait(6);
    RunScript("guilds:SetGuildIdNames{[2] = {'Owls', 'O', 4}, x = {}, [3] = 5} guilds:GetGuildName(3)");
    Expect({{"told(), guilds:GetGuildName(2), guilds:GetGuildLevel(2), guilds:GetGuildLevel(3)", "2 3, Owls, 4, 1"}});
    EXPECT_TRUE(Errors.Has("尝试读取公会ID失败!"));
    RunScript("Ioo.TimerManager:ClearData() guilds:ClearData() guilds:GetGuildName(4)");
    Wait(6);
    Expect({{"told()", "3 4"}});
}

TEST_F(Features, ThePlayerFightsByHimselfInADungeonThatIsNoBattleField) {
    AddMainPlayer();
    RunScript("dungeons = user.DungeonManager");
    Expect({{"dungeons:GetDungeonIDByMapID(4)", "-1"}});
    RunScript(R"(
        DungeonManager = {GetDungeonIDByMapID = function(map) return map + 10 end}
        BattleFieldManager = {IsInBattleFieldScene = function() return place == "field" end}
        EatChickenManager = {IsInEatChickenScene = function() return place == "survival" end})");
    Expect({{"dungeons:GetDungeonIDByMapID(4)", "14"}});
    const struct {
        EMapType map;
        const char* place;
        int setting;
        bool fights;
    } cases[] = {
        {EMapType::NONE, "town", 1, false},
        {EMapType::MAP_TYPE_FUBEN, "field", 1, false},
        {EMapType::MAP_TYPE_FUBEN, "survival", 1, false},
        {EMapType::MAP_TYPE_FUBEN, "cave", 0, false},
        {EMapType::MAP_TYPE_FUBEN, "cave", 1, true},
    };
    for (const auto& c : cases) {
        Scene->SceneType = c.map;
        User->PlayerSettingManager->AutoAttack = c.setting;
        RunScript(fmt::format("place = '{}' dungeons:CheckAutoFight()", c.place));
        EXPECT_EQ(User->GetCurPlayer()->AttackManager->IsAutoFight, c.fights) << c.place;
    }
}

TEST_F(Features, TheLettersOfTheFollowingTextBobInAWave) {
    AddText(1, "跟随中");
    auto sign = engine::SceneObject::Create("Sign");
    auto label = engine::SceneObject::Create("Label", &sign->Placement())->Add<engine::Label>();
    auto effect = label->Host().Add<CTeamFollowEffect>();
    effect->TextId = 1;
    effect->m_Label = label;
    float advance = label->Measures().WidthOf(U'中') + 5, left = -float(3 * int(advance) / 2);
    Wait(0.25f);
    auto letters = sign->GetAllInChildren<engine::Label>();
    ASSERT_EQ(letters.size(), 3u) << "the label itself is hidden";
    EXPECT_EQ(letters[1]->Text(), "随");
    auto place = [&](int i) { return letters[i]->Placement().LocalPosition(); };
    EXPECT_GT(place(0).y, place(1).y);
    EXPECT_FLOAT_EQ(place(0).x, left + advance);
    EXPECT_EQ(place(2), engine::Vector3(left + 2 * advance, 0, 0)) << "its turn has not come";
    Wait(1);
    EXPECT_LT(place(0).y, 2) << "it is down again";
    EXPECT_FLOAT_EQ(place(2).x, left + 3 * advance);
}
