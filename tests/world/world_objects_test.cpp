// How objects come into the world, follow the server, and leave it.
#include <gtest/gtest.h>

#include "actors/agent_query.h"
#include "engine/rendering/blob_shadow.h"
#include "features/player_setting_manager.h"
#include "tests/support/scripts.h"
#include "tests/support/world_messages.h"
#include "world/command_records.h"
#include "world/update_player_property.h"

using engine::Ref;

namespace {

struct WorldObjects : testing::Test, WorldOfActors {
    template <class... Entries>
    bool Update(int crid, int count, const Entries&... entries) {
        auto update = Message(uint8_t(1), ObjectUpdate(crid, count, entries...));
        return Scene->AgentManager->ClientReceiveUpDateObj(update);
    }
    template <class... Values>
    bool Command(int crid, int kind, const Values&... values) {
        return Scene->ClientReceiveUpDateCmd(Message(crid, uint8_t(kind), values...));
    }
};

constexpr auto Hp = uint16_t(NUPL_HP), MaxHp = uint16_t(NUPL_MAXHP), ExtraHp = uint16_t(NUPL_MAXHP0);

}  // namespace

TEST_F(WorldObjects, AnActorIsThereWhenItHasStarted) {
    auto monster = Bind<AgentMonster>(std::make_shared<MonsterAttribute>(), BrObjType::CtMonster, 7);
    Step();
    EXPECT_FALSE(Scene->Objects.GetSceneObj(7));
    Step();
    EXPECT_EQ(Scene->Objects.GetSceneObj(7), monster);
    EXPECT_EQ(Scene->AgentManager->Find(7), monster);
}

TEST_F(WorldObjects, UpdatesForAnObjectThatIsStillToComeWait) {
    Update(7, 2, Hp, 60.0f, MaxHp, 200.0f);
    // A later value takes the place of the earlier one.
    Update(7, 2, Hp, 55.0f, ExtraHp, 50.0f);
    EXPECT_TRUE(Scene->AgentManager->AgentPropBuffs->Contains(7));
    auto monster = AddMonster(7);
    EXPECT_EQ(monster->BaseAttribute()->Health, 55);
    EXPECT_EQ(monster->BaseAttribute()->MaxHealth, 250);
    EXPECT_FALSE(Scene->AgentManager->AgentPropBuffs->Contains(7));

    Scene->Objects.DestroySceneObj(3, 8);
    AddMonster(8);
    EXPECT_FALSE(Scene->Objects.GetSceneObj(8));
    EXPECT_FALSE(Scene->AgentManager->Find(8));
    EXPECT_FALSE(Scene->Objects.DicNoDeleteObj->Contains(8));
}

TEST_F(WorldObjects, WhatHasComeBeforeAnObjectTakesPlaceInItsOrder) {
    constexpr uint8_t air = 0x10, ground = 0;
    auto move = [&](int crid) { Update(crid, 1, uint16_t(NUPL_MOVEMODE), air); };
    auto put = [&](int crid) { Command(crid, NUCL_SETPOS, 5.0f, 5.0f, ground); };
    // Commands wait only for objects that have been announced.
    for (int crid : {7, 8}) Scene->Objects.CreateObjs->push_back(crid);
    move(7), put(7);
    put(8), move(8);
    EXPECT_EQ(AddMonster(7)->BaseAttribute()->MoveLayerMode, ground);
    EXPECT_EQ(AddMonster(8)->BaseAttribute()->MoveLayerMode, air);
}

TEST_F(WorldObjects, ABadPropertyLosesOnlyItself) {
    auto monster = AddMonster(7);
    auto held = std::make_shared<HeldProperties>();
    auto add = [&](uint16_t id, const std::shared_ptr<ByteBuffer>& value) {
        held->Set(id, {id, value, uint16_t(value->Length())});
    };
    add(NUPL_LEVEL, Message(uint8_t(1)));
    add(NUPL_HP, Message(40.0f));
    Errors.Texts.clear();
    monster->UpdataProp(7, held);
    EXPECT_EQ(monster->BaseAttribute()->Health, 40);
    EXPECT_EQ(Errors.Texts.size(), 3u);

    // Unknown ids have no value.
    Update(7, 2, uint16_t(400), Hp, 30.0f);
    EXPECT_EQ(monster->BaseAttribute()->Health, 30);
}

TEST_F(WorldObjects, StatesAreUnpackedFromTheirHeader) {
    auto monster = AddMonster(7);
    (*monster->BaseAttribute()->Bit1024StateHeader)[9] = 1;
    auto value = Message(uint8_t(0x05));
    for (int i = 0; i < 15; ++i) value->WriteByte(0);
    for (int byte : {2, 0x01, 0, 0x80, 0}) value->WriteByte(uint8_t(byte));
    monster->UpdateActor(NUPL_SKILL_STATE, value, uint16_t(value->Length()));
    std::vector<size_t> states;
    for (size_t i = 0; i < 1024; ++i) {
        if ((*monster->BaseAttribute()->Bit1024StateHeader)[i]) states.push_back(i);
    }
    EXPECT_EQ(states, (std::vector<size_t>{0, 23}));
}

TEST_F(WorldObjects, CommandsThatTheClientDoesNotHandleGoToTheScripts) {
    auto message = Message(99, uint8_t(NUCL_IDLE), uint16_t(1));
    EXPECT_FALSE(Scene->ClientReceiveUpDateCmd(message));
    EXPECT_EQ(message->Postion, 5);

    AddPlayer(5, 50);
    auto monster = AddMonster(6);
    EXPECT_TRUE(Command(5, NUCL_DEATH));
    EXPECT_FALSE(Command(5, NUCL_SCALING, 2.0f, 0.0f, 0.0f));
    EXPECT_FALSE(Command(6, NUCL_MOUNT));
    EXPECT_FALSE(Command(6, NUCL_CHANGE_PET_ACTION, uint8_t(2)));
    EXPECT_TRUE(monster->IsAttackState());
}

TEST_F(WorldObjects, APlayerWhoIsFarOffIsPutInPlace) {
    auto player = AddPlayer(5, 50);
    Command(5, NUCL_IDLE, uint16_t(0), uint16_t(20 * 5), uint16_t(0), uint8_t(0));
    EXPECT_EQ(player->Position(), engine::Vector3::Zero);
    Command(5, NUCL_IDLE, uint16_t(0), uint16_t(20 * 12), uint16_t(0), uint8_t(0));
    EXPECT_EQ(player->Position(), engine::Vector3(0, 0, 12));
}

TEST_F(WorldObjects, APullWithoutSpeedMovesOnlyAPlayerWhoIsFarAway) {
    auto player = AddPlayer(5, 50);
    AddMonster(6);
    for (auto [type, to, z] : {std::tuple(10, 1, 0), {10, 5, 5}, {3, 6, 6}}) {
        Command(5, NUCL_BEAT_BACK, 6, uint8_t(type), uint16_t(0), uint16_t(0), uint16_t(0), uint16_t(20 * to));
        EXPECT_EQ(player->Position(), engine::Vector3(0, 0, float(z))) << to;
    }
}

TEST_F(WorldObjects, OnlyTheActorThatIsMovedChangesItsLayer) {
    auto player = AddMainPlayer(5);
    auto monster = AddMonster(6);
    Command(6, NUCL_SETPOS, 3.0f, 4.0f, uint8_t(0x10));
    EXPECT_EQ(monster->Position(), engine::Vector3(3, 0, 4));
    EXPECT_FALSE(monster->BaseAttribute()->IsFlyMove());
    EXPECT_TRUE(player->BaseAttribute()->IsFlyMove());
}

TEST_F(WorldObjects, ABossGrowsInSteps) {
    auto boss = AddMonster(6);
    Command(6, NUCL_SCALING, 2.0f, 0.0f, 0.0f);
    Step(4);
    EXPECT_GT(boss->Placement().LocalScale().x, 1.2f);
    EXPECT_LT(boss->Placement().LocalScale().x, 1.9f);
    Step(20);
    EXPECT_NEAR(boss->Placement().LocalScale().x, 2, 0.11f);
}

TEST_F(WorldObjects, SeveralBossesGrowAtOnce) {
    auto first = AddMonster(6), second = AddMonster(7);
    Command(6, NUCL_SCALING, 2.0f, 0.0f, 0.0f);
    Step(4);
    Command(7, NUCL_SCALING, 3.0f, 0.0f, 0.0f);
    EXPECT_THROW(Command(7, NUCL_SCALING, NAN, 0.0f, 0.0f), std::domain_error);
    Step(20);
    EXPECT_NEAR(first->Placement().LocalScale().x, 2, 0.11f);
    EXPECT_NEAR(second->Placement().LocalScale().x, 3, 0.21f);
}

TEST_F(WorldObjects, ABossThatTakesOnItsRealSizeGrowsNoFurther) {
    auto boss = AddMonster(6);
    Command(6, NUCL_SCALING, 2.0f, 0.0f, 0.0f);
    Step(4);
    Update(6, 1, uint16_t(NUPL_SCALING), 1.0f);
    Step(10);
    EXPECT_EQ(boss->Placement().LocalScale().x, 1);
}

TEST_F(WorldObjects, TheMainPlayerIsKnown) {
    auto player = AddMainPlayer(5);
    auto other = AddPlayer(6, 60);
    EXPECT_TRUE(player->SelfMainPlayer);
    EXPECT_FALSE(other->SelfMainPlayer);
    EXPECT_EQ(Scene->UserInfo()->GetCurPlayer(), player);
    EXPECT_EQ(Scene->Objects.GetPlayerByGlobalId(60), other);
    EXPECT_FALSE(Scene->Objects.GetPlayerByGlobalId(0));
    auto roles = Scene->Objects.SceneRoleAttributes();
    EXPECT_EQ(roles->size(), 2u);
    EXPECT_EQ(Scene->Objects.SceneRoleAttributes(), roles);
}

TEST_F(WorldObjects, OnlyActorsOfTheSamePlaneAreSeen) {
    AddMainPlayer(5);
    auto here = AddMonster(6), away = AddMonster(7);
    auto shadow = away->Host().Add<engine::BlobShadow>();
    auto seen = [&](const Ref<AgentMonster>& monster) { return App.LayerName(monster->Host().Layer()) == "Monster"; };
    Update(6, 1, uint16_t(NUPL_PLANES_ID), 3);
    EXPECT_FALSE(seen(here));
    Update(5, 1, uint16_t(NUPL_PLANES_ID), 3);
    EXPECT_TRUE(seen(here));
    EXPECT_FALSE(seen(away));
    EXPECT_FALSE(shadow->Enabled());
    Update(5, 1, uint16_t(NUPL_PLANES_ID), 0);
    EXPECT_FALSE(seen(here));
    EXPECT_TRUE(seen(away));
    EXPECT_TRUE(shadow->Enabled());
}

TEST_F(WorldObjects, TheLimitOfPlayersHidesTheLastOnes) {
    Scene->UserInfo()->PlayerSettingManager->SameScreenPlayerNum = 3;
    auto first = AddPlayer(6, 60), second = AddPlayer(7, 70);
    AddMainPlayer(5);
    auto last = AddPlayer(8, 80);
    auto record = std::make_shared<MonsterAttribute>();
    record->MasterCRID = 8;
    auto pet = Bind<AgentMonster>(record, BrObjType::CtMonster, 9);
    Step(2);
    auto seen = [&] {
        return fmt::format("{:d}{:d}{:d}{:d}", !first->IsHidden(), !second->IsHidden(), !last->IsHidden(),
                           !pet->IsHidden());
    };
    EXPECT_EQ(seen(), "1100");
    Update(7, 1, uint16_t(NUPL_PLANES_ID), 3);
    EXPECT_EQ(seen(), "1011") << "one has left for another plane";
    Update(7, 1, uint16_t(NUPL_PLANES_ID), 0);
    EXPECT_EQ(seen(), "1100");
    for (int crid : {5, 8}) Update(crid, 1, uint16_t(NUPL_TEAM_ID), 4);
    EXPECT_EQ(seen(), "1011") << "the team goes first";
    Update(5, 1, uint16_t(NUPL_TEAM_ID), 0);
    EXPECT_EQ(seen(), "1100");
    Scene->Objects.DestroySceneObj(8);
    EXPECT_FALSE(pet->IsHidden()) << "its master has left it behind";

    for (int crid : {5, 6}) Update(crid, 1, uint16_t(NUPL_PLANES_ID), 3);
    Scene->UserInfo()->PlayerSettingManager->UpdateSetsameScreenPlayer(nullptr);
    EXPECT_FALSE(first->IsHidden()) << "planes have no limit";
}

TEST_F(WorldObjects, ActorsThatCameBeforeTheMainPlayerAreHiddenByHisPlane) {
    auto monster = AddMonster(6);
    Scene->UserInfo()->RoleAttribute->PlaneID = 3;
    AddMainPlayer(5);
    EXPECT_TRUE(monster->IsHidden());
}

TEST_F(WorldObjects, ASearchFindsLivingPlayersInReach) {
    auto searcher = AddMainPlayer(5);
    auto near = AddPlayer(6, 60), high = AddPlayer(7, 70), far = AddPlayer(8, 80), dead = AddPlayer(9, 90);
    AddMonster(10);
    near->SetPosition({3, 0, 4});
    high->SetPosition({0, 50, 0});
    far->SetPosition({3, 0, 5});
    dead->BaseAttribute()->Health = 1.001f;
    AgentQuery query{
        .Operator = searcher, .RelationType = CampRelationType::Allied, .MaxSqrDistance = 25, .IncludeOperator = false};
    std::vector<Ref<Agent>> found = {far};
    Scene->AgentManager->QueryAgent(query, found);
    EXPECT_EQ(found, (std::vector<Ref<Agent>>{near, high}));
    query.MaxSqrDistance = 0;
    query.IncludeOperator = true;
    Scene->AgentManager->QueryAgent(query, found);
    EXPECT_EQ(found, (std::vector<Ref<Agent>>{searcher, near, high, far}));
}

TEST_F(WorldObjects, AnAllyCanBeSelectedBeforeHeIsSeen) {
    Scene->SelectAlliedPlayerByGlobalId(60);
    EXPECT_FALSE(Scene->CurSelectAlliedPlayer);
    auto player = AddPlayer(6, 60);
    EXPECT_EQ(Scene->CurSelectAlliedPlayer, player);
    Scene->CancelSelectAlliedPlayer();
    EXPECT_FALSE(Scene->CurSelectAlliedPlayer);
    EXPECT_EQ(Scene->CurSelectAlliedPlayerId, 0);
}

TEST_F(WorldObjects, NothingIsLeftOfAScene) {
    Scene->UserInfo()->RoleAttribute->TeamID = 3;
    AddMainPlayer(5);
    EXPECT_EQ(Scene->AgentManager->TeamAgentPlayers->Count(), 1u);
    auto monster = AddMonster(6);
    // A monster whose camp has changed goes, too.
    monster->BaseAttribute()->Camp = CampType::Invalid;
    Scene->UserInfo()->CapturePetList->push_back(monster);
    Scene->ReleaseSceneData();
    Step();
    EXPECT_FALSE(monster);
    EXPECT_TRUE(Scene->UserInfo()->CapturePetList->empty());
    EXPECT_EQ(Scene->Objects.CreateSceneObjs->Count(), 0u);
    EXPECT_TRUE(Scene->AgentManager->GetAgentPlayers().empty());
    EXPECT_EQ(Scene->AgentManager->TeamAgentPlayers->Count(), 0u);
    EXPECT_EQ(Scene->UserInfo()->RoleAttribute->CRID, -1);
}

TEST_F(WorldObjects, AChangeOfSceneDuringAnotherWaits) {
    Scene->LoadScene(1, 10, -1);
    Scene->isAlreadyInGame = true;
    Scene->LoadScene(2, 20, -1);
    Scene->LoadScene(3, 30, 7);
    EXPECT_EQ(Scene->SceneID, 1);
    Scene->SetIsInGame(true);
    EXPECT_TRUE(Scene->NeedToLoadNextScene());
    Scene->LoadNextScene();
    EXPECT_EQ(Scene->SceneID, 3);
    EXPECT_EQ(Scene->LastSceneID, 1);
    EXPECT_EQ(Scene->ActivityID, 7);
    EXPECT_FALSE(Scene->NeedToLoadNextScene());
}

TEST_F(WorldObjects, ScriptsCannotTakeAwayWhatTheWorldStandsOn) {
    AddMainPlayer(5);
    EXPECT_EQ(RunScript(R"(
        local scene = Ioo.SceneManager
        local user = scene.UserInfo
        local refused = 0
        local function try(call)
            if not pcall(call) then refused = refused + 1 end
        end
        try(function() scene.CreateObjs = nil end)
        try(function() user.TransferIds = nil end)
        try(function() user.RoleAttribute = nil end)
        try(function() scene:ClientReceiveUpDateCmd(nil) end)
        try(function() scene:CreateSceneObj(nil) end)
        try(function() scene:ShowPlayerHud(nil) end)
        try(function() user:UpdateSkillList(nil) end)
        try(function() user:GetCurPlayer():ShowDamage(nil) end)
        scene:SelectAlliedPlayer(nil)
        scene:ReleaseSceneData()
        scene:ClearData()
        return refused)"),
              "8");
}
