#include "tests/behaviour/animated_arena.h"

namespace {

// Its actors stand below one object, which films switch off.
struct HiddenWorld : AnimatedArena {
    HiddenWorld() {
        WolfRow->HpKey = MonsterInfo::EMonsterHpKeyState::TypeYeWaiMonster;
        AddHero();
    }
    template <class Actor>
    Ref<Actor> Settle(const Ref<Actor>& actor) {
        actor->Placement().SetParent(&World->Placement());
        return actor;
    }
    void HideFor(float seconds) {
        World->SetActive(false);
        Play(int(seconds * 30));
        World->SetActive(true);
        Play(2);
    }

    Ref<engine::SceneObject> World = engine::SceneObject::Create("World");
};

}  // namespace

TEST_F(HiddenWorld, TakesInWhoeverArrivesMeanwhile) {
    World->SetActive(false);
    auto attribute = std::make_shared<MonsterAttribute>();
    attribute->CRID = 70;
    attribute->ExcelID = Wolf;
    attribute->BrObjType = BrObjType::CtMonster;
    attribute->Health = attribute->MaxHealth = 100;
    auto late = engine::SceneObject::Create("Late", &World->Placement())->Add<AgentMonster>();
    late->SetAgentAttribute(attribute);
    Play(5);
    EXPECT_FALSE(Scene->GetSceneObj(70));
    HideFor(1);
    Play(3);
    EXPECT_EQ(Scene->GetSceneObj(70), late);
    EXPECT_TRUE(late->LoadFinish);
}

TEST_F(HiddenWorld, HasItsBossesItsDeadAndItsRunnersAgainAsTheyWouldBe) {
    auto boss = Settle(Animated(AddWolf({0, 0, 5}))), dead = Settle(Animated(AddWolf({0, 0, 9})));
    auto machine = dead->Host().Get<engine::StateMachine>();
    dead->SetRoleDeath(0);
    EXPECT_TRUE(Enters(dead, Kind::TypeDie));
    Play(20);
    int lying = machine->CurrentState().NameHash;
    HideFor(2);
    EXPECT_EQ(machine->CurrentState().NameHash, lying);
    EXPECT_GT(machine->CurrentState().NormalizedTime, 0.9f);
    EXPECT_EQ(*Scene->BossAgentWaitList, std::vector<Ref<Agent>>{boss});
}

TEST_F(HiddenWorld, LosesItsDeadInTheirTime) {
    auto wolf = Settle(AddWolf({0, 0, 5}));
    int crid = wolf->BaseAttribute()->CRID;
    World->SetActive(false);
    Scene->DestroySceneObj(uint8_t(0), crid);
    Play(60);
    EXPECT_FALSE(Scene->GetSceneObj(uint32_t(crid)));
}
