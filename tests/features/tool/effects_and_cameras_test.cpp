#include "effects/shake_manager.h"
#include "engine/cameras/camera.h"
#include "engine/cameras/screen_effects.h"
#include "engine/particles/particle_system.h"
#include "scene/cameras/camera_controller.h"
#include "scene/cameras/login_camera_controller.h"
#include "tests/features/feature_world.h"
#include "world/creation/pool_manage.h"

using ToolEffects = Features;

TEST_F(ToolEffects, PlayInTheSceneOrInAPanelAndEndWithIt) {
    CNewSpawnPool& pool = *Scene->PoolMng->Particle;
    InstallFiles({{pool.AssetPath + "Glow.prefab", R"({"name": "Glow", "components": [
                       {"class": "ParticleSystem", "Duration": 1, "Loops": true, "SortingOrder": 3}]})"}});
    AddRow(EffectInfo{5})->EffectName = "Glow";
    auto playing = [&] { return pool.GetAllPrefabNum(CNewSpawnPool::EResourceType::TypeShow); };
    auto icon = engine::SceneObject::Create("Icon");
    RunScript(R"(
        function play(parent)
            CCommonTool.CreateUIEffect(parent, 5, 100, function(object) glow = object end, 40)
            CCommonTool.CreateUIEffect(parent, 5, 200, 41)
            CCommonTool.CreateUIEffect(parent, 6, 100, hear("unknown"), 40)
        end
        CCommonTool.CreateSceneEffect(6, 0, 0, 0))");
    CallLua("play", {engine::Ref(&icon->Placement())});
    Ioo::PanelManager()->ClearPanelEffect(40);
    Wait(0.5f);
    EXPECT_EQ(playing(), 1) << "one was still loading when its panel closed";
    Ioo::PanelManager()->ClearPanelEffect(41);

    CallLua("play", {engine::Ref(&icon->Placement())});
    Wait(0.5f);
    EXPECT_EQ(icon->Layer(), App.LayerNumber("UI(2D)"));
    std::multiset<int> orders;
    for (const auto& particles : icon->GetAllInChildren<engine::ParticleSystem>())
        orders.insert(particles->SortingOrder);
    EXPECT_EQ(orders, (std::multiset{103, 203}));
    Expect({{"glow ~= nil, told()", "True, "}});
    Ioo::PanelManager()->ClearPanelEffect(40);
    Wait(0.5f);
    EXPECT_EQ(playing(), 1);

    Ioo::PanelManager()->ClearPanelEffect(41);
    RunScript("CCommonTool.CreateSceneEffect(5, 1, 2, 3)");
    Wait(0.5f);
    ASSERT_EQ(playing(), 1);
    EXPECT_EQ(engine::FindActive("Glow")->Placement().Position(), engine::Vector3(1, 2, 3));
}

TEST_F(ToolEffects, ScriptsSwitchTheCamerasAndTheirScreenEffects) {
    RunScript("T = CCommonTool function take(object) login = object end");
    Expect({{"pcall(T.HandleMotionBlur, 1), pcall(T.HandleGrayscale, 1), (pcall(T.OnSetMainCameraShow, true))",
             "True, True, False"}});
    auto addCamera = [](const char* tag) {
        auto object = engine::SceneObject::Create(tag);
        object->Tag = tag;
        object->Add<engine::Camera>();
        return object;
    };
    auto world = addCamera("MainCamera"), panels = addCamera("UI(2D)");
    Scene->SetMainCamera();

    RunScript("T.HandleMotionBlur(1) T.HandleGrayscale(1)");
    auto blur = world->Get<engine::MotionBlur>();
    auto grey = world->Get<engine::GreyScale>();
    EXPECT_EQ(blur->BlurAmount, 0.92f);
    EXPECT_TRUE(blur->Enabled() && blur->ExtraBlur && grey->Enabled());
    RunScript("T.HandleMotionBlur(0) T.HandleGrayscale(2)");
    EXPECT_FALSE(blur->Enabled() || blur->ExtraBlur || grey->Enabled());

    AddRow(CshakeInfo{.Id = 7, .TypeID = 2, .Time = 1, .Frequency = 10, .Swing = 1});
    User->GetShakeManager->InitShakeData();
    auto controller = world->GetOrAdd<CameraController>();
    RunScript("T.GoShakeCamera(2, false)");
    EXPECT_FALSE(controller->CameraIsMove);
    for (bool show : {false, true}) {
        RunScript(fmt::format("T.OnSetMainCameraShow({0}) T.OnSetUICameraShow({0})", show));
        for (bool isOn : {world->Active(), controller->Enabled(), panels->Active()}) EXPECT_EQ(isOn, show);
    }

    auto login = engine::SceneObject::Create("Login")->Add<LoginCameraController>();
    CallLua("take", {engine::Ref(&login->Host())});
    RunScript(R"(
        T.SetCameraControlMaxY(login, 4)
        T.SetCameraControlState(login, false, "Unknown")
        T.SetCameraControlState(login, false, "LoginCameraController"))");
    EXPECT_EQ(login->MaxYDistance, 4);
    EXPECT_FALSE(login->Enabled());
}
