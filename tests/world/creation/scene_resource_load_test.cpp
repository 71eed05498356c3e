/*
 * Checks the queue that builds scene resources a few at a time. AddLoadResource enters an item as
 * waiting, UpdateLoadResource starts as many as the load speed allows, and FinishLoadResource
 * takes an item out. Once the awaited items are gone, the callback given to SetLoadProgress runs.
 * Items with plain names build nothing here; the fixture's Finish stands in for the builder's
 * report. Timeouts follow the app's clock, which tests step or set.
 */
#include "world/creation/scene_resource_load.h"

#include <gtest/gtest.h>

#include "engine/base/date_time.h"
#include "engine/members/type_of.h"
#include "net/byte_buffer.h"
#include "tests/support/game_shell.h"
#include "tests/support/log_recorder.h"
#include "tests/support/scripts.h"
#include "tests/support/tables.h"
#include "world/creation/load_order_manager.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using Type = CSceneResourceLoad::ELoadType;
using State = CSceneResourceLoad::ELoadState;
using Speed = CSceneResourceLoad::ELoadSpeedLevel;
using Bar = CLoadProgress::ECompnentType;

namespace {

class SceneResourceLoad : public testing::Test, protected GameShell {
 protected:
    void Add(const std::vector<std::string>& names) {
        for (const std::string& name : names) Queue->AddLoadResource(name, Type::TypeAnimationRes, State::TypeStart);
    }
    void Finish(const std::string& name) {
        Queue->FinishLoadResource(Type::TypeAnimationRes, name, State::TypeCreateFinish);
    }
    // Runs the queue without moving the clock, whereas App.Step does both.
    void Tick(int count = 1) {
        while (count-- > 0) Queue->UpdateLoadResource();
    }
    // All queued items, with a star behind those that are being built.
    std::string Items(Type type = Type::TypeAnimationRes) const {
        std::string names;
        for (const auto& [key, item] : Queue->GetResourceData(type))
            names += item->m_EPlantState == State::TypeGoing ? key + "*" : key;
        return names;
    }
    CSceneResourceLoad::CloadProgressInfo Step(engine::Callback<> next) const {
        return {Bar::TypeHasNoProgressBar, 0, nullptr, Type::TypeAnimationRes, next};
    }
    // The message that announces a world object.
    static std::shared_ptr<ByteBuffer> Message(uint8_t sceneId, int crid) {
        // Only the head is filled: four bytes that do not matter here, the scene's id at offset 4
        // and the object's id at offset 5.
        auto message = std::make_shared<ByteBuffer>();
        message->WriteInt(0);
        message->WriteByte(sceneId);
        message->WriteInt(crid);
        return message;
    }

    engine::Ref<CSceneResourceLoad> Queue = Scene->GetSceneResLoadMng();
};

}  // namespace

TEST_F(SceneResourceLoad, BuildsAFewItemsAtATime) {
    Add({"a", "b", "c", "d", "e"});
    Tick(3);
    // One item at a time is the speed at the start, so further ticks begin nothing until a is
    // reported.
    EXPECT_EQ(Items(), "a*bcde");
    Finish("a");
    // A second report of the same item must change nothing.
    Finish("a");
    EXPECT_EQ(Items(), "bcde");

    Queue->SetLoadSpeed(Speed::TypeLow);
    Tick();
    // TypeLow lets three be built at once, so e has to wait.
    EXPECT_EQ(Items(), "b*c*d*e");
    // An item that is queued again while it is being built starts afresh.
    Add({"c"});
    EXPECT_EQ(Items(), "b*cd*e");
    Finish("b");
    Tick();
    // With b finished and c back at the start, two places are free, and c and e take them.
    EXPECT_EQ(Items(), "c*d*e*");
}

TEST_F(SceneResourceLoad, WaitsTwoSecondsForAnItem) {
    int steps = 0;
    Queue->SetLoadProgress(Step([&] { ++steps; }), Speed::TypeSingleFile);
    Add({"a"});
    // The limit falls between 60 and 70 steps. An item that is given up counts as done, so the
    // next step still comes and loading does not hang on one lost item.
    App.Step(60);
    EXPECT_EQ(Items(), "a*");
    EXPECT_EQ(steps, 0);
    App.Step(10);
    EXPECT_EQ(Items(), "");
    EXPECT_EQ(steps, 1);
}

TEST_F(SceneResourceLoad, ForgetsItemsThatHoldUpTheOthers) {
    LogRecorder log;
    Add({"a"});
    Tick();
    // Nobody reports the item, since it is not queued any more.
    Queue->ClearLoadResource(Type::TypeAnimationRes);
    Add({"b"});
    // At 2.5 seconds the lost item still holds the only place. Just after that the list of items
    // being built is emptied, which is logged, and b starts in the same tick.
    App.Clock.SetNow(2.5);
    Tick();
    EXPECT_EQ(Items(), "b");
    App.Clock.SetNow(2.6);
    Tick();
    EXPECT_EQ(Items(), "b*");
    EXPECT_TRUE(
        log.Has("HandleLoadingResource:::clear all resource:::::TypeAnimationResa|::m_DicLoadingResource:::count:::1"));
}

TEST_F(SceneResourceLoad, PreloadsWaitUntilNothingElseIsQueued) {
    // At this speed there are places to spare, so it is the waiting a alone that holds the preload
    // back.
    Queue->SetLoadSpeed(Speed::TypeVeryHight);
    // The first number is the row's id and the last the number to load, which make the key 7|3.
    auto preload = std::make_shared<CloadInfo>(CloadInfo{7, 65000, 0, 3});
    Queue->AddLoadResource(preload, Type::TypeAdvancedLoadResource, State::TypeStart);
    Add({"a"});
    Tick(2);
    EXPECT_EQ(Queue->GetResourceData(Type::TypeAdvancedLoadResource, "7|3")->m_EPlantState, State::TypeStart);
    Finish("a");
    Tick();
    EXPECT_EQ(Queue->GetResourceData(Type::TypeAdvancedLoadResource, "7|3")->m_EPlantState, State::TypeGoing);
}

TEST_F(SceneResourceLoad, AStepEndsWithTheItemsThatWereQueuedWhenTheFirstWasDone) {
    auto bar = engine::SceneObject::Create("Bar")->Add<engine::ProgressBar>();
    bar->SetValue(0.1f);
    int steps = 0;
    auto step = Step([&] {
        ++steps;
        // The next step may need the same thing again.
        Queue->SetLoadProgress(Step([&] { steps += 10; }), Speed::TypeSingleFile);
        Add({"d", "e"});
    });
    step.CompnentType = Bar::TypeProgressBar;
    step.Value = 0.2f;
    step.UIObject = bar;
    Queue->SetLoadProgress(step, Speed::TypeSingleFile);
    Add({"a", "b", "c", "d"});
    Finish("a");
    // The bar starts at 0.1 and the step is worth 0.2. One of four items is done, so it stands at
    // 0.1 + 0.2 / 4 = 0.15.
    EXPECT_FLOAT_EQ(bar->Value(), 0.15f);
    // The first report has fixed the number of items at four, so the step does not wait for this
    // one; it is dropped from the queue when the step ends.
    Add({"late"});
    Finish("b");
    Finish("c");
    EXPECT_EQ(steps, 0);
    Finish("d");
    EXPECT_EQ(steps, 1);
    EXPECT_FLOAT_EQ(bar->Value(), 0.3f);
    EXPECT_EQ(Items(), "de");
    Finish("d");
    Finish("e");
    EXPECT_EQ(steps, 11);
    // The second step has no bar, so the value stays where the first one left it.
    EXPECT_FLOAT_EQ(bar->Value(), 0.3f);
}

TEST_F(SceneResourceLoad, TellsTheNextStepWhatHasBeenDestroyed) {
    bool isDeleted = false;
    Queue->SetLoadProgress(Step([&] { isDeleted = Queue->IsDeleted(Type::TypeAnimationRes, "a"); }),
                           Speed::TypeSingleFile);
    Add({"a"});
    EXPECT_FALSE(Queue->IsDeleted(Type::TypeAnimationRes, "a"));
    // The callback runs inside this report, so the item must be marked as deleted before that.
    Queue->FinishLoadResource(Type::TypeAnimationRes, "a", State::TypeDeleleFinish);
    EXPECT_TRUE(isDeleted);
}

TEST_F(SceneResourceLoad, AChangeOfTheSceneDropsTheNextStep) {
    bool called = false;
    // Clearing is also allowed while no step is set.
    Queue->ClearLoadProgressEvent();
    Queue->SetLoadProgress(Step([&] { called = true; }), Speed::TypeSingleFile);
    // An empty function still counts as set, so the last check can tell that clearing removed it.
    Scene->UserInfo()->MainPlayerFinish = [] {};
    Add({"a"});
    Queue->ClearLoadProgressEvent();
    Finish("a");
    EXPECT_FALSE(called);
    EXPECT_FALSE(Scene->UserInfo()->MainPlayerFinish);
}

TEST_F(SceneResourceLoad, QueuesTheObjectsOfTheCurrentSceneOnly) {
    // The last number is the seconds. The time noted for object 8 below is in milliseconds within
    // the minute, 5 * 1000 = 5000.
    engine::DateTimeOverride now({2026, 1, 2, 3, 4, 5});
    Scene->SceneID = 3;
    for (int crid : {-7, 8, 9}) Scene->Objects.DicNoDeleteObj->Add(crid, false);
    auto first = Message(3, -7), again = Message(3, -7);
    for (const auto& message : {first, again, Message(4, 8)})
        Queue->AddLoadResource(message, Type::TypeScene, State::TypeStart);
    EXPECT_EQ(Items(Type::TypeScene), "-7");
    // The later message for the same object replaces the earlier one instead of adding a second
    // entry.
    EXPECT_EQ(Queue->GetResourceData(Type::TypeScene, "-7")->m_BaseInfo, engine::Value(again));
    // An object of another scene is not queued, but its message is noted all the same.
    EXPECT_EQ(Scene->Objects.DicNoDeleteObj->Keys(), std::vector{9});
    EXPECT_EQ((*Scene->Objects.TestCreateSceneObjs)[8], 5000);
}

TEST_F(SceneResourceLoad, TellsWhatAWorldObjectIs) {
    LogRecorder errors{engine::LogKind::Error};
    auto message = std::make_shared<ByteBuffer>();
    for (int byte : {1, 0, int(BrObjType::Ct_MonsterDoor), 4, 3}) message->WriteByte(uint8_t(byte));
    message->WriteInt(42);
    // The id stands twice, in the head of the message and as the first field of the creation
    // record behind it, where the id of its table row follows.
    message->WriteInt(42);
    message->WriteUInt(700);
    for (int i = 0; i < 17; ++i) message->WriteByte(0);
    CSceneResourceLoad::HandleSceneLog({Type::TypeScene, "42", message, State::TypeGoing}, false);
    ASSERT_EQ(errors.Texts.size(), 1u);
    EXPECT_EQ(errors.Texts[0],
              "<强制结束加载资源(超时)>Ct_MonsterDoor:::CRID:::42:::1:::NPC_SECOND_TYPE_CAN_OPEN_DOOR:::ExcelID:::700");
    // Logging must leave the reading position at the start, or the next reader would begin in the
    // middle of the message.
    EXPECT_EQ(message->Postion, 0);
}

TEST_F(SceneResourceLoad, TheConstantsSetTheSpeeds) {
    Define(3333, "2");
    // The speeds are taken from the constants when the tables report that they are loaded. TypeLow
    // then allows two items instead of three, while TypeMiddle still has room for all six.
    DataTableManager::Instance().OnFinishLoadTable();
    Add({"a", "b", "c", "d", "e", "f"});
    Queue->SetLoadSpeed(Speed::TypeLow);
    Tick();
    EXPECT_EQ(Items(), "a*b*cdef");
    Queue->SetLoadSpeed(Speed::TypeMiddle);
    Tick();
    EXPECT_EQ(Items(), "a*b*c*d*e*f*");
}

TEST_F(SceneResourceLoad, ScriptsQueueItems) {
    // Scripts pass bare numbers for the enumerators: 3 is the animation type that Items lists, and
    // as a state it reports the item as created. Renumbering the enumerators would break such
    // scripts.
    RunScript(R"(
        local queue = Ioo.SceneManager:GetSceneResLoadMng()
        for _, name in ipairs({'a', 'b'}) do queue:AddLoadResource(name, 3, 1) end
        queue:FinishLoadResource(3, 'a', 3)
    )");
    EXPECT_EQ(Items(), "b");
}
