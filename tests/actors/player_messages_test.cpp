#include <gtest/gtest.h>

#include "actors/agent_player_event.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "net/candgs_msg.h"
#include "story/missions/mission_manager.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_main.h"
#include "tests/actors/cast.h"
#include "tests/support/network.h"
#include "tests/support/scripts.h"

namespace {

using Bytes = std::vector<uint8_t>;
using u8 = uint8_t;
using u16 = uint16_t;

struct PlayerMessages : testing::Test {
    PlayerMessages() {
        ConnectTo(Server);
        engine::NavigationMesh::MakeFlat(std::vector(20, std::string(20, '.')));
        Hero = Actors.Hero({5, 0, 5});
        TakeCommands();
    }

    // The bodies of the commands that the main player has sent since the last time.
    std::vector<Bytes> TakeCommands() {
        std::vector<Bytes> commands;
        for (const auto& [id, body] : TakeSentTo(Server))
            if (id == GMI_CTOS_GS_RECEIVECOMMAND) commands.emplace_back(body.begin(), body.end());
        return commands;
    }
    static Bytes Touch(const engine::Ref<Agent>& touched, u16 x, u16 z) {
        return Message(u16(8), touched->BaseAttribute()->CRID, x, z, u16(0))->Buffer();
    }

    NetworkShell Shell;
    MessageServer Server;
    Cast Actors;
    engine::Ref<AgentPlayer> Hero;
};

}  // namespace

TEST_F(PlayerMessages, AStopTellsPlaceAndDirection) {
    for (auto [yaw, direction] : {std::pair(0.0f, u16(0)), {90.0f, u16(5760)}, {270.0f, u16(17280)}}) {
        Hero->SetPosition({100, 0, 50});
        Hero->SetRotation(engine::Quaternion::Euler(0, yaw, 0));
        Hero->AgentPlayerEvent->EventMoveOrStop(true);
        Hero->AgentPlayerEvent->EventMoveOrStop(false);
        EXPECT_EQ(TakeCommands(),
                  std::vector<Bytes>{Message(u16(0), u16(2000), u16(1000), direction, u8(5))->Buffer()});
    }
}

TEST_F(PlayerMessages, AWalkToAnNpcIsMovesAStopAndATouch) {
    auto npc = Actors.Monster({15, 0, 5}, BrObjType::CtNpc);
    Hero->SetMovePath({}, npc);
    EXPECT_TRUE(Cast::PlayUntil([&] { return !Hero->IsMove; }));
    Cast::Play(5);
    auto commands = TakeCommands();
    ASSERT_GE(commands.size(), 3u);
    EXPECT_EQ(commands.front().size(), 10u);
    EXPECT_EQ(commands.front()[0], 2);
    auto x = u16(Hero->Position().x * 20 + 0.5f);
    EXPECT_EQ(std::ranges::count(commands, Message(u16(0), x, u16(100), u16(5760), u8(5))->Buffer()), 1);
    EXPECT_EQ(std::ranges::count(commands, Touch(npc, 300, 100)), 1);
}

TEST_F(PlayerMessages, OnlyWhatIsWantedIsGathered) {
    auto herb = Actors.Monster({6, 0, 7}, BrObjType::Ct_ITEMBOX, 40);
    auto touch = [&] {
        Hero->AgentPlayerEvent->EventTouch(herb);
        return TakeCommands();
    };
    const std::vector<Bytes> request{Touch(herb, 120, 140)};
    herb->MonsterAttribute->MonsterType = ENUM_NPC_TYPE_PHONE::NPC_TYPE_GATHER_PHONE;
    EXPECT_TRUE(touch().empty());

    herb->MonsterAttribute->SecondType = MonsterSecondType::NPC_SECOND_TYPE_MIJINGXUNBAO_COLLECTION;
    EXPECT_EQ(touch(), request);
    auto missions = Shell.Scene->UserInfo()->MissionManager;
    EXPECT_FALSE(missions->agentMonster);

    herb->MonsterAttribute->SecondType = MonsterSecondType::NPC_SECOND_TYPE_COMMON;
    missions->CanCollectDic->Set(40, 1);
    EXPECT_EQ(touch(), request);
    EXPECT_TRUE(missions->agentMonster == herb);

    herb->MonsterAttribute->MonsterType = ENUM_NPC_TYPE_PHONE::NPC_TYPE_MONST_PHONE;
    EXPECT_TRUE(touch().empty());

    RunScript("CollectBar = {InitCollectBar = function(...) bar = table.concat({...}, ' ') end}");
    Hero->AgentPlayerEvent->EventGather(1, 7, 99, 3, 500, 600);
    EXPECT_EQ(RunScript("return bar"), "1 2 99 3 500 600");
}

TEST_F(PlayerMessages, SkillsAreCountedAndNameTheirTargetOnlyWhenTheyNeedOne) {
    auto monster = Actors.Monster({8, 0, 5});
    Hero->AgentPlayerEvent->EventSkillStartCooldown();
    EXPECT_TRUE(TakeCommands().empty()) << "no skill";

    auto skill = std::make_shared<Skill>(7, 1, 0, 0, SkillIndexPlayer(5));
    skill->SkillMain = std::make_shared<SSkillMain>();
    skill->SkillMain->ID = 7;
    skill->SkillDate = std::make_shared<SSkillDate>();
    skill->SkillDate->BackCd = 4;
    skill->SkillDate->PlayTarget = 2;
    skill->VecManualSelectPosition = {8, 0, 5};
    skill->ManualSelectPosition = true;
    Hero->AttackManager->Skill = skill;
    Hero->AttackManager->CurrentTarget = monster;
    Hero->AttackManager->SkillIndex = 41;
    Shell.App.Clock.SetNow(2);
    int index = 41;
    for (bool needsTarget : {true, false}) {
        skill->SkillDate->NeedTarget = u8(needsTarget ? NeedTargetType::NTT_Three : NeedTargetType::NTT_One);
        engine::Vector3 aim = Hero->SkillMng->GetMoveSkillTargetPosition();
        Hero->AgentPlayerEvent->EventSkillStartCooldown();
        auto expected = Message(u16(3), u8(0), u8(0), u16(aim.x * 20 + 0.5f), u16(aim.z * 20 + 0.5f), u16(100),
                                u16(100), 0.0f, needsTarget ? monster->BaseAttribute()->CRID : -1, u16(7), index, u8(1),
                                u16(2000), u8(needsTarget ? 0 : 1));
        EXPECT_EQ(TakeCommands(), std::vector<Bytes>{expected->Buffer()});
        EXPECT_EQ(Hero->SkillMng->ShiYongSkillIndex, index++);
    }
    EXPECT_EQ(Shell.Scene->UserInfo()->GetSkillCoolDownOverTime(7), 6);
}
