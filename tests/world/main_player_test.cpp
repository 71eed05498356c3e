// What the client knows of the character that is logged in.
#include <gtest/gtest.h>

#include "combat/skills/skill.h"
#include "features/player_setting_manager.h"
#include "tables/records/map_info.h"
#include "tests/support/scripts.h"
#include "tests/support/tables.h"
#include "tests/support/world_messages.h"

namespace {

struct MainPlayer : testing::Test, WorldOfActors {
    MainPlayer() { ExposeGame(); }

    std::shared_ptr<CMainPlayerInfo> User = Scene->UserInfo();
    std::shared_ptr<RoleAttribute> Role = User->RoleAttribute;

    // The fields that every server sends; those that the test reads have values.
    static Body EnterGame() {
        constexpr uint32_t noFriendsNoGuilds = 5;
        return Message(Zeros(16), uint16_t(300), uint16_t(2), int64_t(11), int64_t(12), -13, 14, uint16_t(9), 1.5f,
                       Zeros(11 * 4 + 2 * 4 + 17 * 4), 2.5f, uint8_t(3), 70, Zeros(2), 0.0f, 900.0f, 4, Zeros(28),
                       noFriendsNoGuilds, Zeros(36), 3.5f, uint8_t(2), uint8_t(1), Zeros(16), 20);
    }
};

}  // namespace

TEST_F(MainPlayer, EntersTheGameWithWhatTheServerTells) {
    Role->HuntMagicMoney = 99;
    User->PlayerSettingManager->IsCloseTeamInvite = 1;
    User->DealMainPlayerInfo(Message(EnterGame(), 31, 32));
    EXPECT_EQ(Role->CultivateLv, 44);
    EXPECT_EQ(User->NotBindCoin, 11);
    EXPECT_EQ(User->BindCoin, 12);
    EXPECT_EQ(User->NotBindDiamond, -13);
    EXPECT_EQ(User->BindDiamond, 14);
    EXPECT_EQ(Role->Ap, 1.5f);
    EXPECT_EQ(Role->AddDamageByPsn, 2.5f);
    EXPECT_EQ(Role->Thew, 70);
    EXPECT_EQ(Role->BattlePower, 900);
    EXPECT_EQ(User->PlayerSettingManager->IsCloseFrientInvite, 1);
    EXPECT_EQ(User->PlayerSettingManager->IsCloseTeamInvite, 0);
    EXPECT_EQ(Role->ZHONGDUKX, 3.5f);
    EXPECT_FALSE(Role->IsGetGuildWelfare);
    EXPECT_TRUE(Role->IsGetMilitaryReward);
    EXPECT_EQ(Role->CurHonourValue, 20);
    // The last four numbers of the message may be missing.
    EXPECT_EQ(Role->CurSignUpActivityID, 31);
    EXPECT_EQ(Role->LastLevelUpTime, 32);
    EXPECT_EQ(Role->HuntMagicMoney, 0);

    EXPECT_THROW(User->DealMainPlayerInfo(Message(Zeros(100))), ReadError);
    EXPECT_EQ(User->BindCoin, 12);
}

TEST_F(MainPlayer, LeavesTheNextCharacterAFreshState) {
    AddMainPlayer(5);
    User->BindDiamond = User->NotBindDiamond = 7;
    User->ClearData();
    EXPECT_NE(User->RoleAttribute, Role);
    EXPECT_FALSE(User->GetCurPlayer());
    EXPECT_EQ(User->NotBindDiamond, 0);
    EXPECT_EQ(User->BindDiamond, 7);
}

TEST_F(MainPlayer, HasTheSkillBookOfTheServer) {
    auto skills = Message(uint8_t(15));
    for (int i = 0; i < 15; ++i) {
        for (int value : {i == 14 ? 100 : 100 + i, 3, i}) skills->WriteInt(value);
    }
    User->UpdateSkillList(skills);
    EXPECT_EQ(User->CacheSkilllvData->Count(), 14u);
    EXPECT_TRUE(Errors.Has("ReadAllSkill:::repeat skill ID:::100"));
    EXPECT_EQ(User->GetSubSkillIndex(100), 0);
    const std::pair<int, SkillIndexPlayer> slots[] = {{103, SkillIndexPlayer::SkillSerial4},
                                                      {106, SkillIndexPlayer::SkillCommon},
                                                      {113, SkillIndexPlayer::SkillRoll}};
    for (auto [id, slot] : slots) EXPECT_EQ(User->GetSkillLevelData(id)->ESkillIndexPlayer, slot) << id;
    User->UpdateSkillList(Message());
    EXPECT_EQ(User->GetSkillLevel(100), 0);

    User->OnSkillCoolDown(100, 0.15f);
    User->OnSkillCoolDown(101, 0);
    EXPECT_TRUE(User->IsCoolingDownSkill(100));
    EXPECT_FALSE(User->IsCoolingDownSkill(101));
    Step(2);
    EXPECT_FALSE(User->HasCoolingDownSkill());
}

TEST_F(MainPlayer, KeepsItsRouteUntilTheActorIsThere) {
    User->SetSeekData(true, 2, {});
    *User->TransferIds = {1, 2};
    Step();
    EXPECT_FALSE(User->SelfSeek);
    EXPECT_EQ(User->TransferIds->size(), 2u);
    // In the next scene the rest of the way is looked for anew.
    AddRow(SceneTransfer{.Id = 1, .LeaveScene = 3, .TargetScene = 2});
    Scene->SceneID = 3;
    AddMainPlayer(5);
    User->SelfSeek = true;
    Step();
    EXPECT_EQ(*User->TransferIds, std::vector{3});
}

TEST_F(MainPlayer, KeepsTheFirstRecordOfEachKindOfRevival) {
    EXPECT_EQ(RunScript(R"(
        local user = Ioo.SceneManager.UserInfo
        local revivals = user.GetReveiveManager
        for times = 1, 2 do
            local record = ReviveDate.New()
            record.nRebornType, record.nRebornTimes = 4, times
            revivals:OnSetReviveDate(record)
        end
        local times = revivals:GetReviveDate(4).nRebornTimes
        user:ClearData()
        return times, revivals:GetReviveDate(4) == nil)"),
              "1, True");
    EXPECT_TRUE(Errors.Has("not revive data "));
}

TEST_F(MainPlayer, IsInABattleOfSurvivalOnlyWhenTheScriptsSaySo) {
    const std::pair<std::string, const char*> cases[] = {
        {"return true", "True"}, {"", "False"}, {"error('lost')", "False"}};
    for (const auto& [body, answer] : cases) {
        EXPECT_EQ(RunScript("EatChickenManager = {IsInEatChickenScene = function() " + body +
                            " end} return Ioo.SceneManager:IsInEatChickenScene()"),
                  answer);
    }
}
