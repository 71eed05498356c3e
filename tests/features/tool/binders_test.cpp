#include "engine/animation/state_machine.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/center_on_child.h"
#include "engine/widgets/label.h"
#include "engine/widgets/panel.h"
#include "models/animation/motion_state_machine_behaviour.h"
#include "tests/features/feature_world.h"
#include "tests/support/content.h"
#include "ui/widgets/scrolling/ui_accelerate_spring_panel.h"
#include "ui/widgets/scrolling/ui_wrap_content_ex.h"
#include "ui/widgets/tween_position_ex.h"
#include "ui/widgets/ui_erase_texture.h"

namespace {

// The scripts know the object as `card`.
struct ToolBinders : Features {
    ToolBinders() {
        RunScript("T, first, second = CCommonTool, hear('first'), hear('second')");
        Give("card", Card);
        Errors.Texts.clear();
    }

    engine::Ref<engine::SceneObject> Card = engine::SceneObject::Create("Card");
};

}  // namespace

TEST_F(ToolBinders, ATweenTellsEveryFunctionThatWasBoundUntilAllAreTakenOut) {
    Card->Add<engine::Label>();
    const struct {
        const char *binder, *start, *complaint;
        std::function<void()> add;
    } cases[] = {
        {"TweenPositionOnFinishEvent", "CTweenPositionEx.NewBegin(card, 0.5, nowhere, nowhere, 0, false)",
         "CardCTweenPositionEx doesn't find", [&] { Card->Add<CTweenPositionEx>(); }},
        {"TweenPositionOriginalOnFinishEvent", "T.TweenPositionBegin(card, 0.5, 0, 0, 0, 0, 1, 2, 3)",
         "CardCTweenPosition doesn't find", [&] { Card->Add<engine::PositionTween>(); }},
        {"TweenScaleOnFinishEvent", "T.TweenScaleNewBegin(card, 0.5, 2, 2, 2, 1, 1, 1, 0)",
         "CardCTweenScale doesn't find", [&] { Card->Add<engine::ScaleTween>(); }},
        {"TweenAlphaOnFinishEvent", "T.TweenAlphaNewBegin(card, 0.5, 0.25, 1, 0)", "Card",
         [&] { Card->Add<engine::AlphaTween>(); }},
    };
    RunScript(std::string(ScriptVectors) + "nowhere = Vector3.New(0, 0, 0)");
    for (const auto& c : cases) {
        SCOPED_TRACE(c.binder);
        Errors.Texts.clear();
        RunScript(fmt::format("bind = T.{} function start() {} end bind(card, first, 1)", c.binder, c.start));
        EXPECT_TRUE(Errors.Has(c.complaint));
        c.add();
        RunScript("start() bind(card, first, 1) bind(card, nil, 1) bind(card, second, 1) bind(card, first, 1)");
        Wait(1);
        Expect({{"told()", "first; second; first"}});
        RunScript("start() bind(card, first, 1) bind(card, second, 0)");
        Wait(1);
        Expect({{"told()", ""}});
    }
    EXPECT_EQ(Card->Placement().LocalPosition(), engine::Vector3(1, 2, 3));
    EXPECT_EQ(Card->Get<engine::Label>()->Alpha(), 0.25f);
}

TEST_F(ToolBinders, ATurnTellsWhichCardItWas) {
    RunScript(R"(
        T.TweenRotationBegin(card, 0.5, 0.5, 0, 0, 0, 0, 90, 0)
        T.TweenRotationOnFinishEvent(card, function(object, index) hear(object.Name)(index) end, 1, 3))");
    Wait(0.75f);
    Expect({{"told()", ""}});
    Wait(0.5f);
    Expect({{"told()", "Card 3"}});
    EXPECT_NEAR(Card->Placement().LocalEulerAngles().y, 90, 0.01f);
}

TEST_F(ToolBinders, CentringTellsAllFunctionsAndAListOrASpringOnlyTheLast) {
    RunScript("T.OnAddListSpringPanelObjectEvent(card, first, 1) T.AccelerateSpringOnFinishEvent(card, first, 1)");
    EXPECT_TRUE(Errors.Has("CardCUIWrapContentEx does find"));
    EXPECT_TRUE(Errors.Has("CardCUIAccelerateSpringPanel doesn't find"));
    // No component starts to move by itself.
    Card->SetActive(false);
    auto centring = Card->Add<engine::CenterOnChild>();
    auto list = Card->Add<CUIWrapContentEx>();
    auto spring = Card->Add<CUIAccelerateSpringPanel>();
    RunScript(R"(
        for _, f in ipairs{first, second, first} do T.OnAddSpringPanelObjectEvent(card, f, 1) end
        T.OnAddSpringPanelObjectEvent(card, first, 0)
        for _, f in ipairs{first, second} do T.AccelerateSpringOnFinishEvent(card, f, 1) end
        for kind, name in ipairs{"rests", "passes", "never"} do
            T.OnAddListSpringPanelObjectEvent(card, first, kind)
            T.OnAddListSpringPanelObjectEvent(card, function(item) hear(name)(item.Name) end, kind)
        end)");
    centring->onFinished();
    Expect({{"told()", "first; second"}});
    list->OnUpdateCenterObject(Card);
    list->OnCenterObject(Card);
    spring->onFinished();
    Expect({{"told()", "passes Card; rests Card; second"}});
    RunScript("T.AccelerateSpringOnFinishEvent(card, second, 0) T.OnAddListSpringPanelObjectEvent(card, nil, 1)");
    EXPECT_FALSE(spring->onFinished || list->OnCenterObject);
}

TEST_F(ToolBinders, AScratchCardGetsItsTargetOnlyWithAFunction) {
    RunScript("T.SetEraseProgressCallBack(card, first, 0.5, true)");
    EXPECT_EQ(Errors.Texts, std::vector<std::string>());
    Card->SetActive(false);
    auto scratch = Card->Add<CUIEraseTexture>();
    for (const char* clearing : {"first, 0.25, false", "nil, 0.25, true"}) {
        RunScript("T.SetEraseProgressCallBack(card, first, 0.5, true)");
        scratch->EraseMoveProgress();
        RunScript(fmt::format("T.SetEraseProgressCallBack(card, {})", clearing));
        scratch->EraseMoveProgress();
        Expect({{"told()", "first"}});
        EXPECT_EQ(scratch->TargetProgess, 0.5f);
    }
}

TEST_F(ToolBinders, TheLastFunctionWaitsForThePanelsOfTheNextScene) {
    RunScript("T.OpenPanelCallLuaFunc(first) T.OpenPanelCallLuaFunc(function() second() error('broken') end)");
    Expect({{"T.OpenPanelCallLuaFunc(nil) == nil, told()", "True, "}});
    EXPECT_NO_THROW(Scene->OpenPanelSendByServer());
    Expect({{"told()", "second"}});
}

TEST_F(ToolBinders, TheRoleSelectionHearsWhenAModelLeavesAState) {
    RunScript("T.AnimationOnFinishEvent(nil, 1) T.AnimationOnFinishEvent(card, 1)");
    EXPECT_EQ(Errors.Texts,
              (std::vector<std::string>{
                  "function name::AnimationOnFinishEvent::object is null",
                  "function name::AnimationOnFinishEvent::Card object does not have animator component"}));
    auto& files = MakeBundle({{"Idle.asset", R"({"class": "Clip", "Length": 1})"},
                              {"States.asset", R"({"class": "StateMachineAsset", "Clips": ["Idle.asset"], "States": [
        {"Name": "Bow", "Clip": "Idle.asset", "Behaviours": ["CMotionStateMachineBehaviour"]}]})"}});
    auto machine = Card->Add<engine::StateMachine>();
    machine->SetAsset(files.Load<engine::StateMachineAsset>("States"));
    Give("bow", engine::StateHash("Bow"));
    RunScript(R"(CreateAndSelectRoleScene = {OnAnimationStateExit = function(animator, state, ...)
        hear(animator.Name)(tostring(state.NameHash == bow), select("#", ...))
    end})");
    for (auto [type, told] : {std::pair(2, "Card true 0"), {0, ""}}) {
        RunScript(fmt::format("T.AnimationOnFinishEvent(card, {})", type));
        for (const char* state : {"Bow", "Idle"}) machine->Play(state), Wait(0.1f);
        Expect({{"told()", told}});
    }
}

TEST_F(ToolBinders, OneFunctionAtATimeHearsTheServersMinutes) {
    auto passMinute = [&] {
        Ioo::TimerManager()->SetCurrentTime(Today - Today % 60 + 59);
        Wait(1.5f);
        return RunScript("return told()");
    };
    RunScript("T.AddOrRemoveOnPassMinuteEvent(first, true) T.AddOrRemoveOnPassMinuteEvent(second, true)");
    RunScript("T.AddOrRemoveOnPassMinuteEvent(nil, false)");
    std::string told = passMinute();
    EXPECT_EQ(told, fmt::format("second {} 14", Ioo::TimerManager()->GetCurrentTime().Hour()));
    RunScript("T.AddOrRemoveOnPassMinuteEvent(first, false)");
    EXPECT_EQ(passMinute(), "");
}
