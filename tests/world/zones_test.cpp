// Places at which something happens when the main player comes.
#include <gtest/gtest.h>

#include "engine/physics/collider.h"
#include "tables/records/area_info.h"
#include "tests/support/scripts.h"
#include "tests/support/tables.h"
#include "tests/support/world.h"
#include "world/safe_zone_manager.h"
#include "world/trigger_door_button.h"
#include "world/trigger_pet_capture.h"

using engine::Ref;

namespace {

struct Zones : testing::Test, WorldOfActors {
    Ref<AgentPlayer> Player = AddMainPlayer(5);
    Ref<engine::BoxCollider> Body = Player->Host().Add<engine::BoxCollider>();

    // A trigger in front of a new monster.
    template <class T>
    Ref<T> AddTrigger(int crid) {
        auto monster = AddMonster(crid);
        return engine::SceneObject::Create("Trigger", &monster->Placement())->Add<T>();
    }
};

}  // namespace

TEST_F(Zones, TheSafeZoneIsEnteredOnce) {
    Scene->SceneID = 3;
    AddRow(AreaInfo{.Id = 1, .SceneId = 3, .TopRightX = 100, .TopRightZ = 100, .Type = 1});
    AddRow(AreaInfo{.Id = 2, .SceneId = 3, .TopRightX = 10, .TopRightZ = 10, .Type = 64 | 1});
    CSafeZoneManager zones(Player);
    Player->SetPosition({50, 0, 5});
    EXPECT_FALSE(zones.UpdateZoneState());
    Player->SetPosition({5, 0, 5});
    EXPECT_TRUE(zones.UpdateZoneState());
    EXPECT_FALSE(zones.UpdateZoneState());
    EXPECT_TRUE(zones.GetSafeState(false));
    Player->SetPosition({11, 0, 5});
    EXPECT_FALSE(zones.UpdateZoneState());
    EXPECT_FALSE(zones.GetSafeState(false));
}

TEST_F(Zones, TheFirstDoorKeepsTheButton) {
    auto first = AddTrigger<CTriggerDoorButton>(6), second = AddTrigger<CTriggerDoorButton>(7);
    auto user = Scene->UserInfo();
    first->OnTriggerEnter(*Body);
    EXPECT_FALSE(user->m_CurCollectItem);
    Player->Host().Tag = "Player";
    first->OnTriggerEnter(*Body);
    second->OnTriggerEnter(*Body);
    EXPECT_EQ(user->m_CurCollectItem, Scene->Objects.GetSceneObj(6));
    EXPECT_TRUE(user->m_MainPanelShowCollectButtonsState);
    second->OnTriggerExit(*Body);
    second->OnSetTriggerState(false, true);
    EXPECT_EQ(user->m_CurCollectItem, Scene->Objects.GetSceneObj(6)) << "the other one is left, or used up";
    first->Host().SetActive(false);
    EXPECT_FALSE(user->m_CurCollectItem);
    EXPECT_FALSE(Player->m_IsTriggerDoor);
    second->OnTriggerStay(*Body);
    user->m_CurCollectItem = nullptr;
    second->OnTriggerExit(*Body);
    EXPECT_FALSE(Player->m_IsTriggerDoor) << "no other door would offer its button";
}

TEST_F(Zones, LeversAndPetsInAnotherPlaneOfferNoButton) {
    App.SetLayers({"Default", "Player", "Monster", "NotRender"});
    auto lever = AddTrigger<CTriggerDoorButton>(6);
    auto pet = AddTrigger<CTriggerPetCapture>(7);
    pet->AgentMonster = engine::As<AgentMonster>(Scene->Objects.GetSceneObj(7));
    pet->AgentMonster->BaseAttribute()->CapturePetOwnerID = -1;
    Player->Host().Tag = "Player";
    pet->OnTriggerEnter(*Body);
    auto user = Scene->UserInfo();
    for (bool isHidden : {true, false, true}) {
        for (uint32_t crid : {6, 7})
            engine::As<Agent>(Scene->Objects.GetSceneObj(crid))->MoveToLayer(isHidden ? "NotRender" : "Monster");
        lever->OnTriggerStay(*Body);
        App.Step();
        EXPECT_EQ(!user->m_CurCollectItem, isHidden);
        EXPECT_EQ(user->CapturePetList->empty(), isHidden);
    }
}

TEST_F(Zones, AMonsterThatCannotBeCaughtLeavesItsTriggerAlone) {
    LogRecorder exceptions{engine::LogKind::Exception};
    AddTrigger<CTriggerPetCapture>(7)->OnTriggerEnter(*Body);
    App.Step();
    EXPECT_EQ(exceptions.Texts, std::vector<std::string>());
}

TEST_F(Zones, TheScreenShowsTheFirstPetInReach) {
    RunScript("told = 0; Main_MiddleBottom = {RefreshCapturePetInfo = function() told = told + 1 end}");
    std::vector<Ref<CTriggerPetCapture>> triggers;
    for (int crid : {6, 7, 8}) {
        triggers.push_back(AddTrigger<CTriggerPetCapture>(crid));
        triggers.back()->AgentMonster = engine::As<AgentMonster>(Scene->Objects.GetSceneObj(uint32_t(crid)));
        triggers.back()->AgentMonster->BaseAttribute()->CapturePetOwnerID = crid == 8 ? 99 : -1;
        triggers.back()->OnTriggerEnter(*Body);
    }
    EXPECT_EQ(Scene->UserInfo()->CapturePetList->size(), 2u);
    EXPECT_EQ(RunScript("return told"), "1");
    triggers[1]->OnTriggerExit(*Body);
    EXPECT_EQ(RunScript("return told"), "1");
    triggers[0]->Host().SetActive(false);
    EXPECT_EQ(RunScript("return told"), "2");
    // The pet's owner has set it free.
    triggers[2]->AgentMonster->BaseAttribute()->CapturePetOwnerID = -1;
    triggers[2]->OnTriggerRefresh();
    EXPECT_EQ(Scene->UserInfo()->CapturePetList->size(), 1u);
    // Somebody else has caught the pet.
    triggers[2]->AgentMonster->BaseAttribute()->CapturePetOwnerID = 99;
    triggers[2]->OnTriggerRefresh();
    EXPECT_TRUE(Scene->UserInfo()->CapturePetList->empty());
    // A change of shape destroys the player's body without an exit from the trigger.
    triggers[2]->AgentMonster->BaseAttribute()->CapturePetOwnerID = -1;
    triggers[2]->OnTriggerRefresh();
    EXPECT_EQ(Scene->UserInfo()->CapturePetList->size(), 1u);
    engine::DestroyNow(&Body->Host());
    App.Step();
    EXPECT_TRUE(Scene->UserInfo()->CapturePetList->empty());
}
