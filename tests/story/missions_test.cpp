#include "combat/skills/attack_manager.h"
#include "core/tools/mathfx.h"
#include "net/candgs_msg.h"
#include "scene/flights/spline_controller.h"
#include "story/npc_chat_info.h"
#include "tests/story/story_world.h"
#include "world/command_records.h"
#include "world/update_player_property.h"

using namespace mission;

namespace {

constexpr int Elder = 30, Smith = 31, Wolf = 40, Herb = 41;
constexpr int Kill = 101, Gather = 102, Talk = 103;
constexpr u8 Accepted = 1, Progressed = 2, Completed = 3, Removed = 4, Starred = 5;

struct Quests : Story {
    Quests() {
        User->RoleAttribute->Level = 1;
        RunScript(R"(Module("Main_LeftMiddle", "InitTaskOut ChangeTraceMissionId")
                     Module("CollectBar", "InitCollectBar"))");
    }

    // A mission that is open from the first level on, given by the elder and taken by the smith.
    static MissionInfo& AddMission(int id, int kind, int target = 0, int count = 0) {
        return *AddRow(MissionInfo{.Id = id,
                                   .TaskAcceptProID = 100,
                                   .TaskAcceptCampID = 100,
                                   .LunchKey1 = 1,
                                   .LunchKey1Value1 = 1,
                                   .NpcPublishId = Elder,
                                   .NpcCompleteId = Smith,
                                   .TaskAccept = 1,
                                   .TaskSubmit = 1,
                                   .PubilishMapId = Field,
                                   .TraceMapId = Field,
                                   .CompleteMapId = Field,
                                   .CompleteKey = kind,
                                   .CompleteKeyValue1 = target,
                                   .CompleteKeyValue2 = count});
    }
    static MissionInfo& AddDaily(int id, int slot) {
        AddRow(CMission_Random{.ID = slot, .TaskType = u8(slot)});
        MissionInfo& row = AddMission(id, Kill, Wolf, 1);
        row.TaskType = 2;
        row.TaskRandom = slot;
        row.LunchKey1 = 0;
        return row;
    }
    static void Follow(MissionInfo& row, int former, int condition = 2, int last = 0) {
        row.LunchKey1 = u8(condition);
        row.LunchKey1Value1 = former;
        row.LunchKey1Value2 = last;
    }
    // Gives the mission a place to which the client leads the player by itself.
    static void DoAt(MissionInfo& row, float x, float z) {
        row.TraceAcceptKey = 1;
        row.TraceAcceptValue1 = x;
        row.TraceAcceptValue2 = z;
    }
    void LogIn() {
        Missions.InitMissionData();
        Missions.InitAllMissionsState();
        TakeCalls();
    }
    static std::shared_ptr<ByteBuffer> Change(int id, u8 change, u8 value = 0) {
        return Message(id, change, u8(4), u8(2), u8(0), 77, u8(0), value);
    }
    void Tell(int id, u8 change, u8 value = 0) {
        Receive(GMI_STOC_UPDATE_SINGLE_TASK_IN_LIST, Change(id, change, value));
    }
    State StateOf(int id) const { return Missions.GetMissionState(id); }
    // Whether the player has touched the actor since the last time.
    bool Touched(const engine::Ref<Agent>& actor) {
        std::string touch = Wrote(GMI_CTOS_GS_RECEIVECOMMAND, uint16_t(8), actor->BaseAttribute()->CRID);
        return std::ranges::any_of(Sent({GMI_CTOS_GS_RECEIVECOMMAND}),
                                   [&](auto& sent) { return sent.starts_with(touch); });
    }
    void MoveToAnotherPlane(const engine::Ref<Agent>& actor) {
        actor->BaseAttribute()->PlaneID = 7;
        Scene->AgentManager->SetPlaneAgentLayer(actor);
    }
    static bool Arrives(const engine::Ref<Agent>& hero, const Vector3& place) {
        Play(3);
        return PlayUntil([&] { return !hero->IsMove; }) && Mathfx::Distance(hero->Position(), place) < 0.5f;
    }
};

}  // namespace

TEST_F(Quests, AMissionGoesThroughItsStatesAndTheNpcsShowThem) {
    AddMission(1, Kill, Wolf, 2);
    Follow(AddMission(2, Talk), 1);
    auto elder = Monster({1, 0, 1}, BrObjType::CtNpc, Elder), smith = Monster({3, 0, 1}, BrObjType::CtNpc, Smith);
    auto otherSmith = Monster({5, 0, 1}, BrObjType::CtNpc, Smith);
    LogIn();
    const struct {
        u8 change, value;
        State state, next, elder, smith;
        bool isMarked;
    } steps[] = {
        {0, 0, CanAccept, CannotAccept, CanAccept, Invalid, false},
        {Accepted, 0, Going, CannotAccept, Invalid, Going, true},
        {Removed, 0, CanAccept, CannotAccept, CanAccept, Invalid, false},
        {Accepted, 0, Going, CannotAccept, Invalid, Going, true},
        {Progressed, 1, Going, CannotAccept, Invalid, Going, true},
        {Accepted, 2, Going, CannotAccept, Invalid, Going, true},
        {Progressed, 2, Complete, CannotAccept, Invalid, Complete, false},
        {Completed, 0, Over, CanAccept, CanAccept, Invalid, false},
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(&step - steps);
        Tell(1, step.change, step.value);
        EXPECT_EQ(StateOf(1), step.state);
        EXPECT_EQ(StateOf(2), step.next);
        EXPECT_EQ(elder->MonsterAttribute->MissionState, step.elder);
        EXPECT_EQ(smith->MonsterAttribute->MissionState, step.smith);
        EXPECT_EQ(otherSmith->MonsterAttribute->MissionState, step.smith);
        EXPECT_EQ(Missions.CurTaskMonsterDic->Contains(Wolf), step.isMarked);
        EXPECT_EQ(Calls("InitTaskOut"), fmt::format("Main_LeftMiddle.InitTaskOut(1,{})", step.change));
    }
    Tell(1, Starred);
    EXPECT_EQ(RunScript(R"(local held = missions:GetMissionStructById(1)
        return held.m_yStarLevel, held.m_yLoopTime, held.m_nTaskAward, held == missions.m_AllMissionDic:Get(1),
               missions:GetMissionStateById(1))"),
              "4, 2, 77, True, -1");
}

TEST_F(Quests, AnNpcOffersAMissionThatHasComeWhileItWasBeingMade) {
    AddMission(1, Talk);
    auto record = std::make_shared<MonsterAttribute>();
    record->ExcelID = Elder;
    Begin<AgentMonster>(record, BrObjType::CtNpc, {1, 0, 1});
    LogIn();
    Play(3);
    EXPECT_EQ(record->MissionState, CanAccept);
}

TEST_F(Quests, EachKindIsCompleteByItsOwnColumn) {
    const struct {
        int kind, variant, need;
    } cases[] = {{104, 0, 2}, {106, 2, 2},  {106, 3, 99}, {108, 0, 5}, {110, 1, 2},  {110, 2, 3}, {111, 3, 3},
                 {111, 4, 2}, {112, 0, 99}, {113, 0, 99}, {404, 0, 2}, {402, 0, 99}, {103, 0, 0}};
    MissionInfo& row = AddMission(1, Kill, 0, 2);
    row.CompleteKeyValue3 = 3;
    row.CompleteKeyValue5 = 5;
    LogIn();
    Tell(1, Accepted);
    for (const auto& c : cases) {
        row.CompleteKey = c.kind;
        row.CompleteKeyValue1 = c.variant;
        for (u8 value = 0; value <= 6; ++value) {
            Missions.GetMissionStructById(1)->m_yValue = value;
            EXPECT_EQ(Missions.AnalyzePlayerMissionState(1), value >= c.need ? Complete : Going) << c.kind;
        }
    }
    EXPECT_TRUE(Errors.Has("which type ID is:::402"));
}

TEST_F(Quests, TheListOfTheLoginOpensMissionsAndCountsSharedTargets) {
    for (int id : {1, 2, 3}) AddMission(id, Kill, Wolf, 2);
    AddMission(11, Talk);
    Follow(AddMission(20, Talk), 10, 5, 12);
    Follow(AddMission(21, Talk), 11, 5, 11);
    AddMission(22, Talk).TaskAcceptProID = 3;
    // Ranges may hold far more ids than there are missions.
    Follow(AddMission(23, Talk), 11, 5, INT_MAX);
    Follow(AddMission(24, Talk), 12, 5, INT_MAX);
    auto doing = [](int id, u8 value) { return Message(id, u8(0), value, u8(1), u8(1), 0); };
    Missions.InitMissionData();
    for (int login = 0; login < 2; ++login) {
        Missions.ClearData();
        Receive(GMI_STOC_UPDATE_TASK_LIST, Message(u8(3), doing(1, 0), doing(2, 1), doing(3, 2), int16_t(1), 11));
        Missions.InitAllMissionsState();
        EXPECT_EQ((*Missions.CurTaskMonsterDic)[Wolf], 2);
    }
    for (auto [id, state] : {std::pair(3, Complete),
                             {11, Over},
                             {20, CanAccept},
                             {21, CannotAccept},
                             {22, CannotAccept},
                             {23, CanAccept},
                             {24, CannotAccept}})
        EXPECT_EQ(StateOf(id), state) << id;
    for (int id : {2, 2, 3}) Tell(id, Progressed, 2);
    Tell(2, Completed);
    EXPECT_EQ((*Missions.CurTaskMonsterDic)[Wolf], 1);
    Tell(1, Completed);
    EXPECT_TRUE(Missions.CurTaskMonsterDic->empty());
}

TEST_F(Quests, LevelsOpenAndCompleteMissionsWhileScriptsChangeTheLists) {
    MissionInfo& opened = AddMission(1, Talk);
    Follow(opened, 3, 1);
    opened.TaskAccept = 0;
    for (int id : {2, 3}) AddMission(id, 107, 3);
    LogIn();
    for (int id : {2, 3}) Tell(id, Accepted);
    RunScript("function Main_LeftMiddle.InitTaskOut(id) if id == 2 then missions:DelMission(2) end end");
    User->RoleAttribute->Level = 3;
    for (int level : {2, 3}) Missions.CheckMissionsByLevelUp(level);
    EXPECT_EQ(Sent({GMI_CTOS_LGS_ACCEPT_MISSION}), Texts{Wrote(GMI_CTOS_LGS_ACCEPT_MISSION, 1)});
    EXPECT_EQ(StateOf(3), Complete);
    EXPECT_EQ(Missions.m_allMissionNpcTipState[Smith], Complete);
}

TEST_F(Quests, ACultivationLevelCompletesItsMission) {
    AddMission(1, 115, 2);
    auto hero = Hero();
    LogIn();
    Tell(1, Accepted);
    for (auto [level, state, calls] : {std::tuple(1, Going, ""), {2, Complete, "Main_LeftMiddle.InitTaskOut(1,3)"}}) {
        TakeCalls();
        hero->UpdateActor(NUPL_LEVEL, Message(uint16_t(1), uint16_t(level)), 4);
        EXPECT_EQ(StateOf(1), state);
        EXPECT_EQ(Calls("InitTaskOut"), calls);
    }
    Tell(1, Completed);
    EXPECT_TRUE(Missions.m_NeedCultivateLevelMissionList.empty());
}

TEST_F(Quests, TheFirstFlightIsAskedForOnceTheServersHaveGivenItsTip) {
    auto hero = Hero({1, 0, 1});
    hero->Host().GetOrAdd<SplineInterpolator>();
    auto flight = hero->Host().GetOrAdd<SplineController>();
    flight->m_FlyLineIndex = decltype(flight->m_FlyLineIndex)(2);
    flight->m_ListMovePathPoint->emplace_back().TransformMovePoint = &engine::SceneObject::Create("End")->Placement();
    auto asks = [this] {
        RunScript("missions:SetFirstEnterRoomFlag(0)");
        return std::ranges::count(Sent({GMI_CTOS_GS_RECEIVECOMMAND}),
                                  Wrote(GMI_CTOS_GS_RECEIVECOMMAND, uint16_t(12), u8(1), u8(2), u8(1)));
    };
    Receive(GMI_STOC_ONCE_TIPS, Message(u8(1)));
    EXPECT_EQ(asks(), 0);
    Receive(GMI_STOC_ONCE_TIPS, Message(u8(0)));
    EXPECT_EQ(asks(), 1);
    EXPECT_EQ(flight->m_AgentPlayer, hero);
}

TEST_F(Quests, ADailyOfferTakesItsSlotAndGoesWhenItIsDone) {
    AddDaily(1, 10);
    AddDaily(2, 10).TaskAccept = 0;
    AddMission(3, Talk).LunchKey1 = 0;
    Follow(AddMission(4, Talk), 2);
    LogIn();
    for (int offer : {1, 1}) Receive(GMI_STOC_SYNCHRO_EVMISSIONDATA, Message(u8(1), offer));
    EXPECT_EQ(StateOf(1), CanAccept);
    Receive(GMI_STOC_SYNCHRO_EVMISSIONDATA, Message(u8(3), 99, 3, 2));
    EXPECT_EQ(StateOf(1), Invalid);
    EXPECT_EQ(Missions.m_AllMissionDic.Keys(), std::vector{2});
    EXPECT_EQ(Sent({GMI_CTOS_LGS_ACCEPT_MISSION}), Texts{Wrote(GMI_CTOS_LGS_ACCEPT_MISSION, 2)});
    EXPECT_EQ(Missions.AnalyzePlayerMissionState(4), CanAccept);
    Tell(2, Accepted);
    EXPECT_EQ(Missions.IsHaveEmpireBountyMission(), 2);
    Tell(2, Completed);
    EXPECT_TRUE(Missions.m_AllMissionDic.empty());
}

TEST_F(Quests, ADailyMissionThatIsReplacedUnderWayCanBeAcceptedAnew) {
    for (int id : {1, 2}) AddDaily(id, 10);
    LogIn();
    for (int offer : {1, 2, 1, 1}) {
        Receive(GMI_STOC_SYNCHRO_EVMISSIONDATA, Message(u8(1), offer));
        EXPECT_EQ(StateOf(offer), CanAccept);
        EXPECT_TRUE(Missions.CurTaskMonsterDic->empty());
        Tell(offer, Accepted);
        EXPECT_EQ(StateOf(offer), Going);
    }
}

TEST_F(Quests, ADamagedMessageLosesOnlyItself) {
    AddDaily(1, 10);
    AddMission(2, Talk);
    auto elder = Monster({}, BrObjType::CtNpc, Elder);
    LogIn();
    RunScript("Module('TalkBeyond3DPanel', 'InitTalkInfo')");
    const std::pair<int, std::shared_ptr<ByteBuffer>> messages[] = {
        {GMI_STOC_UPDATE_TASK_LIST, Message(u8(1), 2, 0, 0, int16_t(1), 1)},
        {GMI_STOC_UPDATE_SINGLE_TASK_IN_LIST, Change(2, Accepted)},
        {GMI_STOC_SYNCHRO_EVMISSIONDATA, Message(u8(2), 1, 1)},
        {GMI_STOC_SHOWINQUIRYDLG, Message(u8(0), elder->BaseAttribute()->CRID, 0, 0, u8(1), 5, u8(0), u8(0), u8(0))}};
    for (const auto& [id, whole] : messages) {
        for (int length = 0; length < whole->Length(); ++length) {
            whole->Postion = 0;
            Receive(id, Message(whole->ReadBytes(length)));
        }
    }
    EXPECT_TRUE(Missions.m_AllMissionDic.empty() && Missions.taskRandom.empty());
    EXPECT_EQ(User->NpcChatInfo->m_nNpcLGID, 0);
    EXPECT_EQ(TakeCalls(), "");
    for (u8 change = 0; change <= 6; ++change) Tell(-5, change);
    Receive(GMI_STOC_UPDATE_TASK_LIST, Message(u8(0), int16_t(-1)));
    Tell(2, Accepted);
    EXPECT_EQ(StateOf(2), Complete);
}

TEST_F(Quests, ThePlayerWalksFightsTalksAndGoesOnToTheNextNpc) {
    MissionInfo& row = AddMission(1, Kill, Wolf, 1);
    DoAt(row, 12, 4);
    row.TaskAcceptExecute = row.TraceCompleteKey = 1;
    row.TraceCompleteValue1 = row.TraceCompleteValue2 = 3;
    row.TaskNextId = 2;
    MissionInfo& next = AddMission(2, Talk);
    Follow(next, 1);
    next.TracePubilishKey = 1;
    next.TracePublishiValue1 = next.TracePublishiValue2 = 8;
    next.TaskSubmit = 0;
    auto hero = Hero({1, 0, 1});
    Monster({15, 0, 15}, BrObjType::CtNpc, Smith);
    auto smith = Monster({3, 0, 4}, BrObjType::CtNpc, Smith), elder = Monster({8, 0, 9}, BrObjType::CtNpc, Elder);
    LogIn();

    Tell(1, Accepted);
    EXPECT_FALSE(hero->AttackManager->IsAutoFight);
    EXPECT_TRUE(Arrives(hero, {12, 0, 4}));
    EXPECT_TRUE(hero->AttackManager->IsAutoFight);
    Tell(1, Progressed, 1);
    EXPECT_TRUE(Arrives(hero, {3, 0, 3}));
    EXPECT_TRUE(Touched(smith));
    EXPECT_FALSE(Missions.IsMissionTrace);
    Tell(1, Completed);
    EXPECT_TRUE(Arrives(hero, {8, 0, 8}));
    EXPECT_TRUE(Touched(elder));
    Tell(2, Accepted);
    EXPECT_EQ(Sent({GMI_CTOS_LGS_COMPLETE_MISSION}), Texts{Wrote(GMI_CTOS_LGS_COMPLETE_MISSION, 2)});
}

TEST_F(Quests, AnNpcThatAppearsAfterThePlayerHasArrivedIsSpokenTo) {
    MissionInfo& row = AddMission(1, Talk);
    row.TraceCompleteKey = 1;
    row.TraceCompleteValue1 = row.TraceCompleteValue2 = 5;
    auto hero = Hero({1, 0, 1});
    LogIn();
    Tell(1, Accepted);
    Play(3);
    EXPECT_FALSE(Touched(Monster({5, 0, 6}, BrObjType::CtNpc, Smith)));
    Scene->Objects.DestroySceneObj(NextId - 1);
    auto elsewhere = Monster({5, 0, 6}, BrObjType::CtNpc, Smith);
    MoveToAnotherPlane(elsewhere);
    EXPECT_TRUE(Arrives(hero, {5, 0, 5}));
    EXPECT_FALSE(Touched(elsewhere));
    EXPECT_TRUE(Touched(Monster({5, 0, 6}, BrObjType::CtNpc, Smith)));
    EXPECT_FALSE(Touched(Monster({5, 0, 6}, BrObjType::CtNpc, Smith)));
}

TEST_F(Quests, TheTracedMissionThatIsDoneOnTheWayGivesWayToTheNext) {
    MissionInfo& row = AddMission(1, Kill, Wolf, 1);
    DoAt(row, 12, 4);
    row.TaskAcceptExecute = 1;
    row.TaskNextId = 2;
    MissionInfo& next = AddMission(2, Talk);
    Follow(next, 1);
    next.TracePubilishKey = 1;
    next.TracePublishiValue1 = next.TracePublishiValue2 = 8;
    auto hero = Hero({1, 0, 1});
    LogIn();
    Tell(1, Accepted);
    Play(5);
    Tell(1, Completed);
    EXPECT_TRUE(Arrives(hero, {8, 0, 8}));
    EXPECT_FALSE(hero->AttackManager->IsAutoFight);
}

TEST_F(Quests, AMissionThatLeadsNowhereKeepsTheLeadOnlyIfThePlayerHasChosenIt) {
    constexpr int level = 107;
    for (int id : {1, 2, 3}) AddMission(id, id == 1 ? level : Kill, id == 1 ? 30 : Wolf, 1).TaskAccept = 0;
    DoAt(*Row<MissionInfo>(2), 12, 4);
    DoAt(*Row<MissionInfo>(3), 15, 15);
    auto hero = Hero({1, 0, 1});
    LogIn();
    Tell(1, Accepted);
    EXPECT_EQ(Missions.CurTraceMissionID, 1);
    Tell(2, Accepted);
    EXPECT_TRUE(Arrives(hero, {12, 0, 4}));

    Missions.TraceTypeOperate(1, true, false);
    Tell(3, Accepted);
    EXPECT_EQ(Missions.CurTraceMissionID, 1);
    Missions.ForgetTrace();
    Tell(1, Progressed);
    Tell(3, Progressed);
    EXPECT_EQ(Missions.CurTraceMissionID, 3) << "his choice is over";
}

TEST_F(Quests, ThePlayerGathersWhatIsNearestUntilThereIsEnough) {
    DoAt(AddMission(1, Gather, Herb, 2), 18, 18);
    auto hero = Hero({1, 0, 1});
    MoveToAnotherPlane(Monster({3, 0, 2}, BrObjType::Ct_ITEMBOX, Herb));
    Monster({15, 0, 15}, BrObjType::Ct_ITEMBOX, Herb);
    auto herb = Monster({6, 0, 2}, BrObjType::Ct_ITEMBOX, Herb);
    herb->MonsterAttribute->MonsterType = ENUM_NPC_TYPE_PHONE::NPC_TYPE_GATHER_PHONE;
    LogIn();
    Tell(1, Accepted);
    EXPECT_TRUE(Arrives(hero, herb->Position()));
    EXPECT_TRUE(Touched(herb));
    Tell(1, Progressed, 1);
    EXPECT_TRUE(Touched(herb));
    Tell(1, Progressed, 2);
    EXPECT_FALSE(Touched(herb));
}

TEST_F(Quests, AnItemIsUsedAnywhereInItsAreaAndTheScriptsLearnOfTheArrival) {
    AddRow(AreaInfo{.Id = 4, .DownLeftX = 10, .DownLeftZ = 2, .TopRightX = 12, .TopRightZ = 4});
    MissionInfo& row = AddMission(1, 108, 0, 4);
    row.CompleteKeyValue3 = 9;
    row.CompleteKeyValue5 = row.TraceAcceptKey = row.TaskAcceptExecute = 1;
    auto hero = Hero({1, 0, 1});
    LogIn();
    RunScript("Module('UseTaskItemPanel', 'SetLoadingTime')");
    Tell(1, Accepted);
    EXPECT_EQ(Calls("SetLoadingTime"), "UseTaskItemPanel.SetLoadingTime(9)");
    EXPECT_NEAR(Missions.FindPos.x, 11, 1);
    EXPECT_NEAR(Missions.FindPos.z, 3, 1);
    EXPECT_TRUE(Arrives(hero, Missions.FindPos));
    EXPECT_TRUE(Missions.IsAutoDoTaskAfterReachPos && !hero->AttackManager->IsAutoFight);
}

TEST_F(Quests, AConvoySetsOutFromItsGiverAndItemsAreDeliveredToTheirTaker) {
    MissionInfo& row = AddMission(1, 105, Wolf, 2);
    DoAt(row, 12, 4);
    row.TracePublishiValue1 = row.TracePublishiValue2 = 8;
    row.TraceCompleteValue1 = row.TraceCompleteValue2 = 15;
    AddRow(CUnionConvoy{.MissionID = 1});
    Hero({1, 0, 1});
    LogIn();
    RunScript("Module('EveryDayTaskManager', 'RequestCamionFlllow')");
    Tell(1, Accepted);
    EXPECT_EQ(Calls("Camion"), "EveryDayTaskManager.RequestCamionFlllow()");
    for (auto [kind, progress, whom, x] : {std::tuple(105, 0, Elder, 8), {105, 1, Wolf, 12}, {112, 0, Smith, 15}}) {
        row.CompleteKey = kind;
        Missions.GetMissionStructById(1)->m_yValue = u8(progress);
        Missions.TraceTypeOperate(1, true, false);
        EXPECT_EQ(Missions.FindNpcExcelId, whom);
        EXPECT_EQ(Missions.FindPos.x, x);
    }
}

TEST_F(Quests, AMissionWithoutAnNpcIsHandedInAtOnceAndOnlyACampsMissionFightsOn) {
    for (int slot : {10, 21, 30}) AddDaily(slot, slot).TaskSubmit = 0;
    auto hero = Hero({1, 0, 1});
    LogIn();
    RunScript("DaliyRewardTipsPanel = {OnOpenDaliyRewardTipsPanel = function(row) Record('Reward')(row.Id) end}");
    for (int slot : {10, 21, 30}) {
        User->AutoFightOn();
        Tell(slot, Accepted, 1);
        EXPECT_EQ(hero->AttackManager->IsAutoFight, slot == 21);
        EXPECT_EQ(Calls("Reward"), slot == 10 ? "Reward(10)" : "");
        EXPECT_EQ(Sent({GMI_CTOS_LGS_COMPLETE_MISSION}),
                  slot == 10 ? Texts{} : Texts{Wrote(GMI_CTOS_LGS_COMPLETE_MISSION, slot)});
    }
}

TEST_F(Quests, APointThatNoWayLeadsToGivesWayToTheSecondAndTheStickEndsTheTrace) {
    MissionInfo& row = AddMission(1, Kill, Wolf, 1);
    DoAt(row, 90, 4);
    row.TraceAcceptValue1Second = row.TraceAcceptValue2Second = 15;
    row.TaskAcceptExecute = 1;
    auto hero = Hero({1, 0, 1});
    LogIn();
    Tell(1, Accepted);
    Play(10);
    EXPECT_TRUE(hero->IsMove && Missions.IsMissionTrace);
    EXPECT_EQ(Missions.FindPos.x, 15);
    hero->m_IsTouchMove = true;
    hero->OnTouchMove();
    hero->m_IsTouchMove = false;
    Missions.TraceCurMission();
    Wait(6);
    EXPECT_FALSE(Missions.IsMissionTrace || hero->AttackManager->IsAutoFight);
}

TEST_F(Quests, AnotherSceneIsReachedByItsTransferOrByATeleportOnceThePlayerStands) {
    constexpr int forest = 2;
    AddRow(SceneTransfer{.Id = 1, .LeaveScene = Field, .TargetScene = forest, .TransferId = 1});
    AddRow(AreaInfo{.Id = 1, .DownLeftX = 14, .DownLeftZ = 2, .TopRightX = 16, .TopRightZ = 4});
    Define(2210, "1.5");
    MissionInfo& row = AddMission(1, Kill, Wolf, 1);
    DoAt(row, 5, 9);
    row.TraceMapId = forest;
    auto hero = Hero({1, 0, 1});
    LogIn();
    Tell(1, Accepted);
    Play(10);
    EXPECT_TRUE(hero->IsMove && Missions.IsMissionTrace && User->TargetSceneId == forest);

    row.TraceAcceptType = 4;
    Missions.TraceCurMission();
    EXPECT_EQ(Calls("CollectBar"), "");
    Play(20);
    EXPECT_EQ(Calls("CollectBar"), "CollectBar.InitCollectBar(2,0,1,1.5)");
    RunScript("missions:SendRransmitMsgToServer(1)");
    EXPECT_EQ(Sent({GMI_CTOS_LGS_PLAYER_TRANSMISSION}), Texts{Wrote(GMI_CTOS_LGS_PLAYER_TRANSMISSION, u8(1), 1, -1)});
    Scene->SceneID = forest;
    Missions.TraceCurMission();
    EXPECT_TRUE(Arrives(hero, {5, 0, 9}));
}

TEST_F(Quests, TheBarOfATeleportStartsAtOnceAtRestGivesWayToTheNextTraceAndIsForgottenByDeath) {
    MissionInfo& far = AddMission(1, Kill, Wolf, 1);
    DoAt(far, 5, 9);
    far.TraceMapId = 2;
    far.TraceAcceptType = 5;
    DoAt(AddMission(2, Kill, Wolf, 1), 18, 18);
    Define(2210, "2");
    auto hero = Hero({1, 0, 1});
    LogIn();
    RunScript(R"(function CollectBar.BreakTaskSendBar() missions:BreakTransmitEffect() end)");
    Play(5);
    Tell(1, Accepted);
    EXPECT_EQ(Calls("CollectBar"), "CollectBar.InitCollectBar(2,0,1,2)");
    User->IsTransmitEffect = true;
    Tell(2, Accepted);
    EXPECT_FALSE(User->IsTransmitEffect);

    Play(10);
    hero->SetRoleDeath(0);
    Play(10);
    Missions.CreateSendProgressBar(1);
    EXPECT_TRUE(Missions.IsShouldCreateSendPB);
    hero->BaseAttribute()->Health = 100;
    Scene->ClientReceiveUpDateCmd(Message(hero->BaseAttribute()->CRID, u8(NUCL_RELIVE)));
    EXPECT_TRUE(PlayUntil([&] { return !Missions.IsShouldCreateSendPB; }));
    EXPECT_EQ(Calls("CollectBar"), "");
}

TEST_F(Quests, AStepMayBeAPanelAndDungeonsAndPlanesHoldItBack) {
    MissionInfo& row = AddMission(1, 111, 0, 1);
    row.TaskType = 1;
    row.TraceAcceptType = 2;
    row.TraceAcceptUi = "17_2";
    LogIn();
    Tell(1, Accepted);
    RunScript(R"(Module("OpenUIByEnum", "OpenByParam") ShowSystemFlowTips = Record("Tip")
        Module("ParameterToMessageTextBox", "ContinueTraceMissionInDungeon") calls = {})");
    const std::string traced = "Main_LeftMiddle.ChangeTraceMissionId(1)";
    const struct {
        bool inDungeon, inPlane, fromPanel, skipsQuestion;
        std::string calls;
    } cases[] = {
        {false, false, false, false, traced},
        {false, false, true, false, "OpenUIByEnum.OpenByParam(17_2) " + traced},
        {true, false, false, false, ""},
        {true, false, true, false, "ParameterToMessageTextBox.ContinueTraceMissionInDungeon(1)"},
        {false, true, true, false, "Tip(5603)"},
        {true, false, true, true, "OpenUIByEnum.OpenByParam(17_2) " + traced},
    };
    for (const auto& c : cases) {
        Scene->SceneType = c.inDungeon ? EMapType::MAP_TYPE_FUBEN : EMapType::MAP_TYPE_CITY;
        User->RoleAttribute->PlaneID = c.inPlane;
        Missions.TraceTypeOperate(1, c.fromPanel, c.skipsQuestion);
        EXPECT_EQ(TakeCalls(), c.calls);
    }

    AddPanels({{ENUM_PANEL_SEALPANEL, "Seal"}});
    row.TraceAcceptUi = "7_1";
    row.CompleteKeyValue4 = 152;
    row.CompleteKeyValue5 = 41;
    Missions.TraceTypeOperate(1, true, true);
    EXPECT_TRUE(PlayUntil([&] { return Panels->IsOpenPanel(ENUM_PANEL_SEALPANEL); }));
    EXPECT_EQ(RunScript("return missions.sealMissionData.missionID, missions.sealMissionData.sealCode"), "1, 15241");
}

TEST_F(Quests, AFilmOrAHuntHoldsTheTraceBack) {
    AddRow(CFilmdataInfo{.Id = 50});
    AddMission(1, Kill, Wolf, 1).ReceiveStoryId = 50;
    AddMission(2, Kill, Wolf, 1).CanSubmitStoryId = 51;
    User->GlobalDBID = 1;
    LogIn();
    RunScript("TaskBeyond3DPanel = {IsHuntTask = function(id) return id == 2 and hunt end} hunt = true");
    Tell(1, Accepted);
    EXPECT_EQ(User->MoviePlotID, 50);
    Tell(2, Accepted);
    RunScript("hunt = false");
    Tell(2, Progressed, 1);
    EXPECT_EQ(User->MoviePlotID, 51);
    EXPECT_EQ(Calls("ChangeTrace"), "");
}

TEST_F(Quests, ScriptsGetTheListInOrderWithTextsAndRewards) {
    AddMission(1, Talk).TaskType = 1;
    AddDaily(2, 30);
    AddDaily(3, 10);
    for (int id : {4, 5, 6}) AddMission(id, Kill, Wolf, 1);
    MissionInfo& shown = AddMission(7, Talk);
    shown.TracePubilishShow = 1;
    shown.WordPublishId = shown.RewardsItemId = 9;
    AddText(9, "Hail, {0}");
    AddRow(RewardInfo{
        .Id = 9, .Item3Type = 1, .Item3Id = 500, .Item3Num = 2, .Item4Type = 3, .Item4Id = 1, .Item4Num = 70});
    User->RoleAttribute->Name = "Ann";
    LogIn();
    for (int id : {1, 2, 3, 5}) Tell(id, Accepted);
    Tell(6, Accepted, 1);
    RunScript(R"(function ids(isTrace)
        local list, texts = missions:GetPlayerCurrentMissions(isTrace), {}
        for i = 0, list.Count - 1 do texts[i + 1] = list[i].missionID end
        return table.concat(texts, " ")
    end)");
    const std::pair<const char*, const char*> cases[] = {
        {"ids(false), ids(true)", "6 5 4 7 3 2 1, 6 5 7 3 2 1"},
        {"missions:GetCanAcceptMissionId(false):ReadInt(), missions:GetCanAcceptMissionId(true):ReadInt()", "2, 1"},
        {"missions:GetMissionAcceptTxt(7), missions:GetMissionTraceTxt(0, 7), missions:GetMissionName(8)",
         "Hail, Ann, , "},
        {"missions:GetRewardItemId(7, 3), missions:GetRewardItemId(7, 4), missions:GetRewardItemId(7, 6)",
         "500, 10000, -1"},
        {"missions:GetRewardItemNum(7, 4), missions:GetRewardItemNum(7, 0), missions:GetRewardItemNum(1, 1)",
         "70, 0, -1"},
        {"missions:GetCurrentMissionRewards(9).Count, missions:GetCurrentMissionRewards(9)[0].rewardNums", "1, 2"},
        {"missions:DayMisssionLoopRewardValue(20, 10), missions:DayMisssionLoopRewardValue(21, 10)", "0, 1"},
        {"missions.m_userInfo == user, missions.m_panelMng == Ioo.PanelManager", "True, True"},
        {"missions.m_missionSort.MissionSortType:Insert(0, 3) or ids(true)", "1 2 3 5 6 7"},
    };
    for (auto [script, answer] : cases) EXPECT_EQ(RunScript(std::string("return ") + script), answer) << script;
}

TEST_F(Quests, ScriptsGetTheNumbersOfAMissionAndOfItsNpc) {
    MissionInfo& row = AddDaily(1, 10);
    row.RewardsExp = 50;
    row.CompleteKeyValue6 = 6;
    row.TraceMapId = 2;
    AddRow(CMission_Random{.ID = 5, .StarValue2 = 1.5f});
    AddRow(MapNpc{.Id = 8, .NpcId = Smith, .NpcName = 90});
    auto smith = Monster({}, BrObjType::CtNpc, Smith);
    smith->MonsterAttribute->MapMosterID = 8;
    LogIn();
    Tell(1, Accepted, 3);
    RunScript(fmt::format("smith = {}", smith->BaseAttribute()->CRID));
    // There is no mission 2.
    const std::tuple<const char*, const char*, const char*, const char*> cases[] = {
        {"GetMissionTypeById", "1", "2", "2, -1"},
        {"GetMissionExpById", "1", "2", "50, 0"},
        {"GetMissionCollectIconId", "1", "2", "6, -1"},
        {"GetMissionNeedValueById", "1", "2", "1, 0"},
        {"GetMissionValueById", "1", "2", "3, 0"},
        {"GetDayMissionLoopTimeById", "1", "2", "2, 0"},
        {"GetDayMissionStarById", "1", "2", "4, 0"},
        {"DayMisssionStarRewardValue", "2, 5", "6, 5", "1.5, 1"},
        {"GetMissionNpcSceneId", "1, 1", "3, 1", "1, 2"},
        {"GetNpcNameById", "smith", "999", "90, 0"},
        {"IsRightNpc", "1, 4, smith", "1, 2, smith", "True, False"},
    };
    for (auto [query, one, other, answers] : cases)
        EXPECT_EQ(RunScript(fmt::format("return missions:{0}({1}), missions:{0}({2})", query, one, other)), answers)
            << query;
}

TEST_F(Quests, ADialogueKeepsWhatItHasSlotsForAndListsTheNpcsMissions) {
    AddMission(1, Talk);
    AddMission(2, Talk).NpcCompleteId = Elder;
    auto elder = Monster({}, BrObjType::CtNpc, Elder), wolf = Monster({}, BrObjType::CtMonster, Wolf);
    elder->MonsterAttribute->MapMosterID = 8;
    LogIn();
    Tell(2, Accepted);
    RunScript(
        "TalkBeyond3DPanel = {InitTalkInfo = function(...) talk = {...} end} function Talk(i) return talk[i] end");
    auto talk = [&](const engine::Ref<Agent>& npc, int listsMissions, const std::shared_ptr<ByteBuffer>& rest) {
        RunScript("talk = {}");
        Receive(GMI_STOC_SHOWINQUIRYDLG, Message(u8(0), npc->BaseAttribute()->CRID, 0, listsMissions, rest));
        auto buffer = AskLua("Talk", {1}).GetRecord<ByteBuffer>();
        return buffer ? Wrote(AskLua("Talk", {3}).ToInt(), buffer) : "";
    };
    auto slot = [](int id) { return Message(id, u8(id)); };
    auto parameter = Message(u8(1), 9);
    auto line = [&](int id) { return Message(slot(id), u8(3), parameter, parameter, parameter); };
    auto noReply = Message(u8(0), slot(0));

    EXPECT_EQ(talk(elder, 1, Message(u8(4), line(1), line(2), line(3), line(4), u8(1), u8(6), line(5))),
              Wrote(8, slot(1), slot(2), slot(3), u8(6), slot(5), noReply, noReply, 1, 1, 1, 1, 2, 0));
    EXPECT_EQ(talk(elder, 0, Message(u8(1), line(7), u8(0))),
              Wrote(0, slot(7), slot(0), slot(0), noReply, noReply, noReply, 0));
    EXPECT_EQ(talk(wolf, 1, Message(u8(0), u8(0))), "");
}
