#include "tests/support/animation.h"
#include "engine/input/screen.h"
#include "engine/widgets/debug_overlay.h"
#include "models/animation/animator_extend.h"
#include "models/animation/animator_extend_manage.h"
#include "models/animation/animator_manage.h"
#include "models/animation/bind_model_info.h"
#include "models/animation/motion_state_machine_behaviour.h"
#include "models/animation/play_animator_demo.h"
#include "models/animation/player_on_login_anim.h"
#include "models/animation/player_on_ui_anim.h"
#include "models/animation/skill_transitions.h"
#include "models/global_fun.h"
#include "models/player_ride.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "tables/records/mounts.h"
#include "tables/records/skill_date.h"
#include "tests/models/model_world.h"
#include "tests/support/call_recorder.h"
#include "tests/support/content.h"
#include "tests/support/game_sounds.h"
#include "tests/support/scripts.h"

using engine::Clip;
using engine::SceneObject;

namespace {

struct Clips : ModelWorld {
    // A model with all clips, of which the first is the default one.
    Ref<CMotionManager> MakeModel(const Ref<Clip>& usual = nullptr) {
        auto model = SceneObject::Create("Model");
        model->SetActive(false);
        AddMachine(model, All);
        auto motion = model->Add<CMotionManager>();
        motion->m_AnimationClipDefault = usual ? usual : All[0];
        motion->m_AllAnimations = Records();
        model->SetActive(true);
        return motion;
    }
    std::vector<CMotionManager::Animation> Records() const {
        std::vector<CMotionManager::Animation> records;
        for (const auto& clip : All) records.emplace_back(new CMotionManager::AnimationData)->clip = clip;
        return records;
    }
    static bool IsIn(const CMotionManager& motion, const char* state) {
        return motion.PlayerAnimator->CurrentState().NameHash == engine::StateHash(state);
    }
    // The events of the clip "skill01", as JSON.
    void AddExtension(const std::string& events, float speed = 1) {
        CAnimatorExtendManage::Instance().SetExtension("Moves",
                                                       MakeData<CAnimatorExtend>(ExtensionText(events, speed)));
    }
    static std::string ExtensionText(const std::string& events, float speed) {
        return fmt::format(R"({{"class": "CAnimatorExtend", "ExtensionDataList": [{{"AnimName": "unknown"}},
            {{"AnimName": "skill01", "Speed": {}, "EventList": [{}]}}]}})",
                           speed, events);
    }
    static std::shared_ptr<CAnimatorManage> BindActor(const Ref<CMotionManager>& motion) {
        auto actor = motion->Host().GetOrAdd<AgentMonster>();
        actor->AnimExtensionFile = "Moves";
        auto facade = std::make_shared<CAnimatorManage>(*actor);
        facade->Initialize();
        return facade;
    }

    std::vector<Ref<Clip>> All = {new Clip("Idle", 1), new Clip("skill01", 2), new Clip("RUN_fast", 1),
                                  new Clip("Attack01", 1)};
};

TEST_F(Clips, LoopByTheirNamesAndAreFoundUnderTheirVariants) {
    All.push_back(nullptr);
    auto motion = MakeModel();
    EXPECT_TRUE(Log.Has("::::Index:::4"));
    EXPECT_EQ(All[1]->WrapMode, engine::WrapMode::Once);
    EXPECT_EQ(All[2]->WrapMode, engine::WrapMode::Loop);
    EXPECT_EQ(motion->GetAnimationData("skill01AQ1")->clip, All[1]);
    for (std::string unknown : {"", "AQ", "skill02AQ1", "skill0"}) EXPECT_FALSE(motion->GetAnimationData(unknown));

    EXPECT_FALSE(motion->CrossFade("dance", 0));
    EXPECT_TRUE(Log.Has("ERROR:::CrossFade::name  dose not find::Model:::clipName::dance"));
    EXPECT_EQ(motion->GetCurrentClipName(), "Idle");
}

TEST_F(Clips, JumpOrBlendIntoTheirStateAtTheirSpeed) {
    auto motion = MakeModel();
    motion->CrossFade("RUN_fast", 0, 0, true);
    Step();
    EXPECT_TRUE(IsIn(*motion, "RUN_fast_mirror"));

    motion->defaultTransitionDuration = 0.5f;
    motion->SetSpeed("skill01", -2);
    motion->CrossFade("skill01", -1, 0.25f, false);
    EXPECT_EQ(motion->GetSpeed(), 2);
    EXPECT_EQ(motion->GetCurrentClipTime(), 0.25f);
    Step(2);
    EXPECT_TRUE(IsIn(*motion, "RUN_fast_mirror"));
    Step();
    EXPECT_TRUE(IsIn(*motion, "skill01"));
}

TEST_F(Clips, ArePausedMirroredWhereTheyStandAndStoppedIntoTheDefaultOne) {
    auto motion = MakeModel();
    motion->SetSpeed("skill01", -2);
    motion->Play("skill01");
    Step(4);
    float position = motion->GetCurrentClipPosition();
    EXPECT_NEAR(position, 0.35f, 0.06f);
    motion->Pause();
    Step(5);
    EXPECT_EQ(motion->GetCurrentClipPosition(), position);
    motion->Play();
    EXPECT_EQ(motion->GetSpeed(), 2);

    motion->SetMirror(true);
    Step(3);
    EXPECT_TRUE(IsIn(*motion, "skill01_mirror"));
    EXPECT_NEAR(motion->GetCurrentClipPosition(), position + 0.25f, 0.06f);
    motion->Stop();
    Step(5);
    EXPECT_TRUE(IsIn(*motion, "Idle_mirror"));
    EXPECT_EQ(motion->GetSpeed(), 1);
}

TEST_F(Clips, TellTheirEndOnceOrEachLoopWhileTheirTimeIsCounted) {
    using engine::WrapMode;
    const struct {
        WrapMode mode;
        bool alwaysPlay;
        const char* told;
        float machineSpeed, clipSpeed;
    } cases[] = {{WrapMode::Once, false, "end", 0, 2},
                 {WrapMode::Once, true, "end", 2, 2},
                 {WrapMode::Loop, false, "loop", 2, 2},
                 {WrapMode::PingPong, false, "loop", 2, -2}};
    for (const auto& c : cases) {
        auto motion = MakeModel();
        motion->alwaysPlay = c.alwaysPlay;
        motion->SetWrapMode("skill01", c.mode);
        motion->SetSpeed("skill01", 2);
        motion->Play("skill01");
        std::string told;
        motion->OnAnimationEnd += [&](const CMotionManager::Animation&) { told += "end"; };
        motion->OnAnimationLoop += [&](const CMotionManager::Animation&) { told += "loop"; };
        auto keepTime = [&](int frames) {
            while (frames-- > 0) App.Step(0.3f), motion->UpdateAnimation();
        };
        keepTime(4);
        EXPECT_EQ(std::tuple(told, motion->GetCurrentClipTime()), std::tuple("", 2.0f));
        keepTime(c.mode == WrapMode::Once ? 3 : 1);
        EXPECT_EQ(told, c.told);
        EXPECT_EQ(motion->GetCurrentClipPlayCount(), 1);
        EXPECT_EQ(motion->IsPlaying("skill01"), c.mode != WrapMode::Once);
        EXPECT_EQ(std::pair(motion->GetSpeed(), motion->GetSpeed(All[1])), std::pair(c.machineSpeed, c.clipSpeed));
    }
}

TEST_F(Clips, CopiedByAModelGetNoLaterEventsOfOtherModels) {
    auto copying = MakeModel(), sharing = MakeModel();
    copying->SetNewClip();
    AddExtension(R"({"FireTime": 3})");
    BindActor(MakeModel());
    for (const auto& motion : {copying, sharing}) {
        auto calls = RecordCalls<"OnAnimationEvent">(&motion->Host());
        motion->Play("skill01");
        Step(5);
        EXPECT_TRUE(IsIn(*motion, "skill01"));
        EXPECT_EQ(calls->Calls.size(), motion == sharing);
    }
}

TEST_F(Clips, NeverPlayOnAModelWithoutItsDefaultClip) {
    auto motion = MakeModel(new Clip("Other", 1));
    EXPECT_TRUE(Log.Has(" does not find Default animation clip ::"));
    motion->CrossFade("skill01", 0);
    EXPECT_FALSE(motion->IsPlaying("skill01"));
    EXPECT_FALSE(motion->GetAnimationTransitionDurationRatio("skill01"));
}

TEST_F(Clips, WaitForTheMachineAndThenOnlyTheLastOnePlays) {
    auto motion = MakeModel();
    Names begun;
    motion->OnAnimationBegin += [&](const CMotionManager::Animation& clip) { begun.push_back(clip->clipName); };
    engine::Single<engine::Animation>().HoldsMachines = true;
    motion->CrossFade("skill01", 0);
    motion->CrossFade("RUN_fast", 0);
    Step(3);
    EXPECT_EQ(begun, Names());
    engine::Single<engine::Animation>().HoldsMachines = false;
    Step(2);
    EXPECT_EQ(begun, Names{"RUN_fast"});
}

TEST_F(Clips, GoOverIntoEachOtherAsTheScriptsSay) {
    auto motion = MakeModel();
    SkillTransitions::Instance().m_DicAnimationInfo["Idle"]["Attack01"] = {"0.5", "soon", "1.25"};
    auto given = motion->GetAnimationTransitionDurationRatio("Attack01");
    EXPECT_EQ(std::tuple(given->TransitionPlayRatio, given->TranstionBlendRatio, given->GetAnimationLenth()),
              std::tuple(0.5f, 0.1f, 1.25f));
    EXPECT_TRUE(Log.Has("IsFloatParse:::Fail:::::Content is :::::soon"));

    motion->SetSpeed("skill01", -2);
    EXPECT_EQ(motion->GetAnimationTransitionDurationRatio("skill01")->GetAnimationLenth(), 2);
    EXPECT_EQ(motion->GetSpeed("skill01"), 1);
    EXPECT_EQ(motion->GetAnimationTransitionDurationRatio("dance")->GetAnimationLenth(), 0);
}

TEST_F(Clips, GiveRootBonesBackAlsoWhenTheMeshesWereReadAgainMeanwhile) {
    auto motion = MakeModel();
    auto skin = SceneObject::Create("body", &motion->Placement())->Add<engine::SkinnedRenderer>();
    skin->RootBone = &motion->Placement();
    motion->InitSkinnedMeshRenderData();
    motion->GetAnimationData("skill01")->skinnedMeshRemoveRootBone = true;
    motion->CrossFade("skill01", 0);
    EXPECT_FALSE(skin->RootBone);
    motion->InitSkinnedMeshRenderData();
    motion->CrossFade("Idle", 0);
    EXPECT_EQ(skin->RootBone, &motion->Placement());
}

TEST_F(Clips, GetTheirEventsOnceAndTellTheModelOnceHoweverOftenItIsBound) {
    AddExtension(R"({"FireTime": 15, "EventType": "HideWeaponTrail"})", -0.5f);
    auto other = BindActor(MakeModel());
    auto motion = MakeModel();
    auto calls = RecordCalls<"OnAnimationEvent", "OnAnimationEnter", "OnAnimationExit">(&motion->Host());
    auto stillHeld = BindActor(motion), facade = BindActor(motion);
    EXPECT_EQ(facade->GetAnimationLength("skill01"), 4);
    EXPECT_EQ(facade->GetAnimationLength("skill01", 15), 1);

    facade->CrossFade("skill01", 0, 0, true);
    EXPECT_EQ(calls->Calls.at(0).Argument, engine::Value("Idle"));
    EXPECT_EQ(calls->TakeMethods(), (Names{"OnAnimationExit", "OnAnimationEnter"}));
    Step(9);
    EXPECT_EQ(calls->Calls.size(), 0u);
    Step(3);
    ASSERT_EQ(calls->Calls.size(), 1u);
    EXPECT_EQ(calls->Calls[0].Argument.GetObject<CAnimatorExecuteEventObject>()->AnimName, "skill01");
}

TEST_F(Clips, WithoutSpeedStandStillButHaveTheirLength) {
    AddExtension("", 0);
    auto motion = MakeModel();
    auto facade = BindActor(motion);
    facade->CrossFade("skill01", 0.1f, 0.5f, true);
    EXPECT_EQ(motion->GetSpeed(), 0);
    EXPECT_EQ(facade->GetAnimationLength("skill01"), 2);
    EXPECT_EQ(motion->GetCurrentClipTime(), 1);
}

TEST_F(Clips, ExtensionsAreLoadedAsTheScriptListsThem) {
    AddFile("AllPrefabs/Anim/Moves.asset", ExtensionText(R"({"EffectDataList": [{"EffectId": 7}]})", 2));
    AddFile("AllPrefabs/Anim/Wrong.asset", R"({"class": "Clip"})");
    Publish();
    RunScript(R"(local registry = CAnimatorExtendManage.Instance
        registry:SetFilePath("AllPrefabs/Anim/")
        for _, name in ipairs({"Moves", "Moves", "Wrong"}) do registry:AddExtension(name) end)");
    auto& registry = CAnimatorExtendManage::Instance();
    EXPECT_FALSE(registry.GetExtension("Moves"));
    registry.LoadExtension();
    Step(10);
    EXPECT_EQ(RunScript("local r = CAnimatorExtendManage.Instance return r:GetLoadProgress(), r:IsLoadComplete()"),
              "0.5, False");
    EXPECT_TRUE(Log.Has("Load animation extension Wrong failed, invalid object type."));

    auto event = registry.GetExtension("Moves")->ExtensionDataList.at(1).EventList.at(0);
    auto handedOut = event->RuntimeObject;
    EXPECT_EQ(handedOut->AnimEvent->EffectDataList.at(0).EffectId, 7);
    registry.GetExtension("Moves");
    EXPECT_EQ(event->RuntimeObject, handedOut);
    registry.Shutdown();
    Step();
    EXPECT_FALSE(handedOut);
}

TEST(ClipEffect, TakesItsIdFromTheSkillAndMayBeMeantForOneModel) {
    CAnimatorEffectEvent effect;
    effect.EffectId = 7;
    effect.SubSkillAffectEffect = true;
    auto skill = std::make_shared<SSkillDate>();
    skill->TallyEffect2 = 9;
    EXPECT_EQ(effect.GetEffectID(1, skill), 9);
    EXPECT_EQ(effect.GetEffectID(1, std::shared_ptr<SSkillDate>()), 7);

    effect.IsModelResourceEffect = true;
    EXPECT_FALSE(effect.IsResourceEffect(0));
    effect.ModelResourceID = 1200;
    EXPECT_TRUE(effect.IsResourceEffect(1200));
    EXPECT_FALSE(effect.IsResourceEffect(1201));
}

TEST_F(Clips, OfAMountShowEachEffectOnceInItsLife) {
    AddEffect(7, "Dust");
    Publish();
    AddExtension(R"({"FireTime": 3, "EventType": "PlayEffect", "EffectDataList": [{"EffectId": 7}, {"EffectId": 0}]},
                    {"FireTime": 3, "EventType": "BulletShootPoint"})");
    auto mount = MakeModel()->Host().Add<CPlayerRide>();
    SceneObject::Create("Bip001", &mount->Placement());
    mount->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.AnimationName = "Moves"});
    for (int ride = 0; ride < 2; ++ride) {
        mount->Init(nullptr);
        mount->PlayAnimation("skill01");
        Step(6);
        EXPECT_EQ(EffectsInUse(), 1);
    }
    EXPECT_TRUE(Log.Has("当前特效表中找不到EffectId为：0 的特效！！！！"));
}

TEST_F(Clips, OfWingsShowEffectsAndSoundEachTimeAndMayHideThem) {
    AddEffect(7, "Dust");
    AddSound(4);
    AddExtension(R"({"FireTime": 3, "EventType": "PlayEffect", "EffectDataList": [{"EffectId": 7}]},
                    {"FireTime": 3, "EventType": "PlaySound", "AudioDataList": [{"AudioId": 4}]},
                    {"FireTime": 30, "EventType": "TypeTargetVisible", "TargetVisible": false})");
    auto wing = MakeModel()->Host().Add<CPlayerWing>();
    SceneObject::Create("Bip001", &wing->Placement());
    wing->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.AnimationName = "Moves"});
    wing->Init(Spawn(false));
    for (int beat : {1, 2}) {
        wing->AnimManager->CrossFade("skill01", 0, 0, true);
        Step(6);
        EXPECT_EQ(EffectsInUse(), beat);
        EXPECT_EQ(TakeSounds(&wing->Host()), "4");
    }
    Step(6);
    EXPECT_FALSE(wing->Host().Active());
}

TEST_F(Clips, OfARiderArePlayedByTheMountToo) {
    std::string names =
        R"("m_AnimationClipDefault": "Idle.asset", "m_AllAnimations": [{"clip": "Idle.asset"}, {"clip": "Run.asset"}])";
    MakeBundle({{"Idle.asset", R"({"class": "Clip", "Length": 1})"},
                {"Run.asset", R"({"class": "Clip", "Length": 1})"},
                {"States.asset", R"({"class": "StateMachineAsset", "Clips": ["Idle.asset", "Run.asset"], "States": [
                    {"Name": "Run_mirror", "Clip": "Run.asset", "Behaviours": ["CMotionStateMachineBehaviour"]}]})"}});
    AddModel(40, "Pony",
             R"("children": [{"name": "QIXING_ROOT"}], "components": [
        {"class": "StateMachine", "Asset": "States.asset"}, {"class": "CMotionManager", )" +
                 names + "}]");
    AddRow(CMounts{.Id = 1, .Modelres = 40});
    auto rider = Spawn(false, [](RoleAttribute& role) { role.IsOnRide = true, role.MountID = 1; });
    auto machine = rider->RideMountManager->MountObj->Get<engine::StateMachine>();
    int entered = 0;
    machine->Behaviours<CMotionStateMachineBehaviour>().at(0)->EventOnStateEnter() +=
        [&](Ref<engine::StateMachine>, engine::StateInfo, int) { ++entered; };
    rider->AnimManager->CrossFade("Run", 0, 0, true);
    Step();
    EXPECT_EQ(entered, 1);
}

TEST_F(Clips, AtTheLoginTellTheScriptsAndShowEffectsUntilAScriptClosesThem) {
    AddEffect(7, "Dust");
    AddModel(40, "Shown", R"("children": [])")->AnimationName = "Moves";
    Publish();
    AddExtension(R"({"FireTime": 3, "EventType": "TypeOnLoginEvent"},
        {"FireTime": 3, "EventType": "PlayEffect", "EffectDataList": [{"EffectId": 7, "IsManualPoint": true}, {}]})");
    RunScript("CreateAndSelectRoleScene = {OnAnimationStateExit = function(_, state) Reached = state end}");
    auto model = SceneObject::Create("Model");
    auto machine = AddMachine(model, All);
    auto login = model->Add<CPlayerOnLoginAnim>();
    login->m_AllAnimations = Records();
    login->Init();
    EXPECT_TRUE(Log.Has("Model's CPlayerOnLoginAnim component's modelID is null"));
    login->m_ModelID = 40;
    login->Init();
    login->Init();
    machine->Play("skill01");
    Step(5);
    EXPECT_EQ(RunScript("return Reached"), "skill01_mirror");
    EXPECT_EQ(EffectsInUse(), 1);
    login->CloseAllEffects();
    Step(2);
    EXPECT_EQ(EffectsInUse(), 0);
}

TEST_F(Clips, AtTheLoginAreHeardFromTheModelAndShowTheEffectsOfTheChosenSkill) {
    AddEffect(7, "Dust");
    AddEffect(8, "Flame");
    AddModel(40, "Shown", R"("children": [])")->AnimationName = "Moves";
    AddSound(4);
    Publish();
    AddExtension(R"({"FireTime": 3, "EventType": "PlaySound", "AudioDataList": [{"AudioId": 4}]},
        {"FireTime": 3, "EventType": "PlayEffect", "EffectDataList": [{"EffectId": 7, "BIsAssType": 2},
            {"EffectId": 7, "SubSkillAffectEffect": true, "IsManualPoint": true}]})");
    auto model = SceneObject::Create("Model");
    model->Placement().SetPosition({5, 0, 0});
    auto bone = SceneObject::Create("Bip001", &model->Placement());
    auto login = model->Add<CPlayerOnLoginAnim>();
    login->m_AllAnimations = Records();
    login->m_ModelID = 40;
    AddMachine(model, All)->Play("skill01");
    Give("login", login);
    Give("skill", AddRow(SSkillDate{.Id = 1, .TallyEffect2 = 8}));
    RunScript("login:Init() login:SetSubSkillData(skill, 1, 2, 3)");
    Step(5);
    EXPECT_EQ(TakeSounds(model), "4");
    EXPECT_EQ(engine::AudioListener::Current()->Placement().Position(), engine::Vector3(5, 0, 0));
    EXPECT_EQ(bone->Placement().ChildCount(), 1);
    auto flame = engine::FindActive("Flame(Clone)");
    ASSERT_TRUE(flame);
    EXPECT_EQ(flame->Placement().Position(), engine::Vector3(1, 2, 3));
}

TEST_F(Clips, InAPanelShowTheEffectsThatActorsInstalledOnTheModelsLayer) {
    AddEffect(7, "Dust");
    Publish();
    AddExtension(R"({"FireTime": 3, "EventType": "PlayEffect", "EffectDataList": [{"EffectId": 7, "BIsAssType": 2}]})");
    BindActor(MakeModel());
    auto model = SceneObject::Create("Model");
    model->SetLayer(App.LayerNumber("UI(3D)"));
    auto bone = SceneObject::Create("Bip001", &model->Placement());
    model->Add<CPlayerOnUIAnim>()->Init();
    AddMachine(model, All)->Play("skill01");
    Step(5);
    ASSERT_EQ(bone->Placement().ChildCount(), 1);
    EXPECT_EQ(bone->Placement().Child(0)->Host().Layer(), model->Layer());
}

TEST_F(Clips, ThePreviewOffersTheAttacks) {
    MakeModel()->Host().Add<CPlayAnimatorDemo>();
    Step(2);
    Names shown;
    for (const auto& item : engine::Single<engine::DebugOverlay>().Items()) shown.push_back(item.Text);
    EXPECT_EQ(shown,
              (Names{"Invert Speed", "Rotate False", "Mirror False", "动作名字:::::::::::当前帧数:::: 0", "Attack01"}));
}

TEST_F(Clips, ThePreviewPlaysWhatIsPressedAndCountsItsFrames) {
    auto motion = MakeModel();
    motion->Host().Add<CPlayAnimatorDemo>();
    Step(2);
    const auto& items = engine::Single<engine::DebugOverlay>().Items();
    auto press = [&](const std::string& text) {
        auto button = std::ranges::find(items, text, &engine::DebugOverlay::Item::Text);
        ASSERT_NE(button, items.end()) << text;
        auto& fingers = engine::Single<engine::Input>();
        fingers.TouchDown(0, {20, float(engine::Single<engine::Screen>().Height) - button->Place.y - 10});
        Step();
        fingers.TouchUp(0);
        Step();
    };
    for (const char* button : {"Rotate False", "Mirror False", "Attack01"}) press(button);
    App.Step(5, 0.11f);
    EXPECT_TRUE(IsIn(*motion, "Attack01_mirror"));
    EXPECT_TRUE(Log.Has("Idle has ended.") && Log.Has("Attack01 has started."));
    EXPECT_NEAR(motion->Placement().EulerAngles().y, 20 * 0.95f, 0.01f);
    // The preview stays at the last frame that was seen.
    for (float seconds : {0.0f, 2.0f}) {
        App.Step(seconds);
        EXPECT_EQ(items.at(3).Text, "动作名字::::::Attack01:::::当前帧数:::: 17");
    }
}

TEST_F(Clips, ThePreviewsComboWaitsForEachAttackAtItsSpeed) {
    for (const char* name : {"Attack02", "Attack04"}) All.push_back(new Clip(name, 1));
    auto motion = MakeModel();
    motion->SetSpeed("Attack02", 2);
    auto preview = motion->Host().Add<CPlayAnimatorDemo>();
    Step();
    preview->StartRoutine(preview->PlayAttack());
    std::string played;
    for (int frame = 0; !Log.Has("Time:::end:::") && frame < 20; ++frame, App.Step(0.25f))
        played += motion->GetCurrentClipName().back();
    // The third attack is missing, and takes a frame.
    EXPECT_EQ(played, "11112224444");
}

using Bones = ModelWorld;

TEST_F(Bones, AreFoundByPlaceOrReported) {
    Ref<SceneObject> hero = &Spawn(false)->Host();
    const struct {
        int Place;
        const char *Bone, *Report;
    } cases[] = {
        {1, "Bip001 Head", nullptr},
        {45, "CB_gen", nullptr},
        {29, nullptr,
         "模型ID::1模型名称::Hero部位名称为::::SING_PLACE_LFinger1Wing_BIND要查找的骨骼挂点名称为:::CB_Bip001 L "
         "Finger1"},
        {500, nullptr, "SING_PLACE_OVERHEAD"},
        {600, nullptr, nullptr},
        {-1, nullptr, nullptr},
    };
    for (const auto& c : cases) {
        Log.Texts.clear();
        auto bone = GlobalFun::GetBoneTransformBySingPlace(hero, c.Place);
        EXPECT_EQ(bone ? bone->Name() : "", c.Bone ? c.Bone : "") << c.Place;
        EXPECT_TRUE(c.Report ? Log.Has(c.Report) : Log.Texts.empty()) << c.Place;
    }
}

TEST_F(Bones, ThatLeftTheModelAreNotFoundAnyMore) {
    auto model = SceneObject::Create("Model");
    auto old = SceneObject::Create("WQ_gen", &model->Placement());
    EXPECT_EQ(GlobalFun::GetBoneTransformBySingPlace(model, 27), &old->Placement());
    old->Placement().SetParent(nullptr);
    auto fresh = SceneObject::Create("WQ_gen", &model->Placement());
    EXPECT_EQ(GlobalFun::GetBoneTransformBySingPlace(model, 27), &fresh->Placement());
}

TEST_F(Bones, TakeOverThePropsOfAStandIn) {
    auto standIn = SceneObject::Create("StandIn"), real = SceneObject::Create("Real");
    auto cup = SceneObject::Create("Cup", &SceneObject::Create("RHandBind", &standIn->Placement())->Placement());
    auto hat = SceneObject::Create("Hat", &SceneObject::Create("HairBind", &standIn->Placement())->Placement());
    auto hand = SceneObject::Create("RHandBind", &real->Placement());
    real->Placement().SetPosition({5, 0, 0});
    cup->Placement().SetLocalPosition({1, 2, 3});
    auto props = standIn->Add<CBindModelInfo>();
    props->m_GameObjects = {cup, hat};
    props->GetBindModels();
    props->GetBindModels();
    props->SetBindModels(real);
    EXPECT_EQ(cup->Placement().Parent(), &hand->Placement());
    EXPECT_EQ(cup->Placement().Position(), engine::Vector3(6, 2, 3));
    EXPECT_FALSE(hat->Placement().Parent());
}

}  // namespace
