/*
 * Plays the cameras frame by frame in a small scene and checks where they stand and which of them
 * are shown. The first tests act on the rig behind the player: fingers, walls, shapes, volumes and
 * scripts change its angle, direction and distance, and Play lets it follow. The CameraMoves tests
 * hand the view to an animation, an effect or a boss's entrance and check that rig and widgets
 * come back, also when something cuts in. Frame counts rest on 30 frames a second, so Play(15) is
 * half a second.
 */
#include "effects/shake_manager.h"
#include "engine/input/screen.h"
#include "engine/rendering/renderer.h"
#include "scene/cameras/camera_rotation.h"
#include "scene/cameras/fashion_camera.h"
#include "scene/cameras/login_camera_controller.h"
#include "scene/cameras/move_camera_manager.h"
#include "scene/cameras/shown_cameras.h"
#include "scene/map_manager.h"
#include "tables/find.h"
#include "tables/records/dungeon_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/scene_camera.h"
#include "tables/records/shapeshifting_info.h"
#include "tables/records/table_define.h"
#include "tests/scene/field.h"
#include "tests/support/animation.h"
#include "ui/3d_scene_ui_manager.h"

namespace {

using Cameras = Field;

TEST_F(Cameras, LookAtThePlayerFromTheScenesView) {
    Vector3 focus = Me->Position() + Rig->defaultLocal;
    // Distance 10 at a pitch of 35 degrees: 10 * sin 35 is 5.736 up and 10 * cos 35 is 8.192 back.
    EXPECT_LT(Distance(View->Placement().Position(), focus + Vector3(0, 5.736f, -8.192f)), 0.01f);
    EXPECT_NEAR(View->Placement().EulerAngles().x, 35, 0.01);
}

TEST_F(Cameras, ComeInBeforeAWallAndGoOutAgain) {
    // Spans -6 to -5 behind the player, between him and the camera at -8.192. Only the tag makes
    // it count as a wall.
    auto wall = AddBox(Middle + Vector3(0, 5, -5.5f), {20, 10, 1});
    Play(2);
    EXPECT_EQ(Rig->currentDistance, 10) << "a wall without the tag is passed through";

    wall->Tag = "SceneOcclusion";
    Play();
    EXPECT_GT(View->Placement().Position().z, Middle.z - 5);
    float near = Rig->currentDistance;

    wall->SetActive(false);
    Play();
    EXPECT_GT(Rig->currentDistance, near);
    EXPECT_LT(Rig->currentDistance, 9);
    Play(40);
    EXPECT_NEAR(Rig->currentDistance, 10, 1e-3);
}

TEST_F(Cameras, StillMindWallsForAShapeTakenWhileAPanelHidTheWorld) {
    View->Host().SetActive(false);
    // The shape is set up while the camera's object is inactive, and the wall still has to hold
    // the camera once it is shown again.
    Me->TouchInput->Init(Me, Row<CSceneCamera>(1));
    View->Host().SetActive(true);
    AddBox(Middle + Vector3(0, 5, -5.5f), {20, 10, 1})->Tag = "SceneOcclusion";
    Play(2);
    EXPECT_GT(View->Placement().Position().z, Middle.z - 5);
}

TEST_F(Cameras, StayAtTheDistanceAtWhichAnybodyPutsThem) {
    AddRow(CShapeshiftingInfo{.Id = 3, .isSelfView = 1, .cameraDistance = 5, .cameraAngle = 35});
    auto take = [&](int shape) {
        Me->BaseAttribute()->ChangeID = shape;
        Me->TouchInput->Init(Me, nullptr);
    };
    // The cases build on each other: shape 3 has to be on before its end means anything, and the 4
    // is what the end of the flight replaces with the default 10. The 30 frames after each show
    // that nothing pulls the distance elsewhere.
    const std::tuple<const char*, float, std::function<void()>> cases[] = {
        {"a volume or a script", 7, [&] { Rig->currentDistance = 7; }},
        {"a shape with its own view", 5, [&] { take(3); }},
        {"its end", 10, [&] { take(0); }},
        {"a smaller one", 4, [&] { Rig->setDistance(4, 0); }},
        {"the end of a flight", 10, [&] { Me->TouchInput->AlterCamera->SetDefaultCamera(); }},
    };
    for (const auto& [who, distance, put] : cases) {
        put();
        Play(30);
        EXPECT_NEAR(Rig->currentDistance, distance, 1e-3) << who;
    }

    AddBox(Middle + Vector3(0, 5, -5.5f), {20, 10, 1})->Tag = "SceneOcclusion";
    Play(2);
    EXPECT_LT(Rig->currentDistance, 9);
    Rig->SetEnabled(false);
    // A reference, so it shows what each switching off hands over: the 10 that the rig would have
    // without the wall, then again without the shape's 5.
    const float& carried = Scene->GetMapManager()->SceneCameraDistance;
    EXPECT_NEAR(carried, 10, 1e-3) << "the next scene may have no wall there";
    Rig->SetEnabled(true);
    take(3);
    Rig->SetEnabled(false);
    EXPECT_NEAR(carried, 10, 1e-3) << "nor the shape";
}

TEST_F(Cameras, LookThroughSceneryOnlyWhileItHidesThePlayer) {
    // Stands between player and camera, so its material is swapped for one with another shader. A
    // direction of 180 puts the camera on the other side, and the old shader has to return.
    auto renderer = AddBox(Middle + Vector3(0, 5, -4), {20, 10, 1}, "Scene_Thing")->Add<engine::MeshRenderer>();
    renderer->SetMaterial(new engine::Material(engine::Shader::Find("Engine/Surface")));
    Play(20);
    EXPECT_EQ(renderer->SharedMaterial()->ShaderName(), "Custom/Alpha");
    Rig->currentDirection = 180;
    Play(22);
    EXPECT_EQ(renderer->SharedMaterial()->ShaderName(), "Engine/Surface");
}

TEST_F(Cameras, ComeNearerWhenPulledBelowTheLowestPitchAndGiveItBack) {
    Down(0, {900, 300});
    Move(0, {900, 500});
    // Carried through both loops: four steps from 500 to 540, then six back to 480, so the way
    // back also undoes part of the first long drag.
    float y = 500;
    for (int frame = 0; frame < 4; ++frame) Move(0, {900, y += 10});
    EXPECT_EQ(std::pair(Rig->currentAngle, Rig->currentDistance), std::pair(5.0f, 8.0f));
    for (int frame = 0; frame < 6; ++frame) Move(0, {900, y -= 10});
    EXPECT_NEAR(Rig->currentDistance, 10, 0.5);
}

TEST_F(Cameras, GlideToTheDefaultViewTheShortWayAndIgnoreFingersMeanwhile) {
    Rig->currentDirection = 340;
    // From 340 the short way is 20 degrees up, and the end stays written as 360, not 0.
    Me->TouchInput->AlterCamera->SetCameraDefaultAngle();
    Down(0, {900, 500});
    // By the rate of the next test, 20 degrees for 100 pixels, this drag would add 120; only the
    // glide's 8 show.
    Move(0, {1500, 500});
    EXPECT_NEAR(Rig->currentDirection, 348, 0.1);
    Play(10);
    EXPECT_NEAR(Rig->currentDirection, 360, 1e-3);
}

TEST_F(Cameras, TurnAsFarOnACoarsePicture) {
    auto& screen = engine::Single<engine::Screen>();
    for (int height : {1080, 540}) {
        screen.SetSize(height * 16 / 9, height, true);
        // At a height of 540 the finger goes half as many pixels, 50 instead of 100, and the
        // camera must still turn 20 degrees.
        float pixel = float(height) / 1080;
        Rig->currentDirection = 0;
        Down(0, Vector2(900, 500) * pixel);
        Move(0, Vector2(1000, 500) * pixel);
        EXPECT_NEAR(Rig->currentDirection, 20, 0.01f);
        Up(0);
        Play(20);
    }
}

TEST_F(Cameras, TurnBehindThePlayerUntilAFingerComes) {
    auto camera = Me->TouchInput->AlterCamera;
    Me->SetRotation(engine::Quaternion::Euler(0, 270, 0));
    camera->SetCameraBackToPlayerStart();
    // 270 is the same as -90, so half of the way from 0 is -45. There the finger stops the turn,
    // and 15 further frames change nothing.
    Play(15);
    EXPECT_NEAR(Rig->currentDirection, -45, 0.1);
    Down(0, StickPlace);
    Play(15);
    EXPECT_NEAR(Rig->currentDirection, -45, 0.1);
}

TEST_F(Cameras, AreLockedByAShapeWithItsOwnView) {
    AddRow(
        CShapeshiftingInfo{.Id = 3, .isSelfView = 1, .cameraDistance = 20, .cameraAngle = 50, .cameraDirection = 90});
    Me->BaseAttribute()->ChangeID = 3;
    Me->TouchInput->Init(Me, nullptr);
    Down(0, {900, 500});
    Move(0, {1000, 400});
    EXPECT_EQ(Vector3(Rig->currentAngle, Rig->currentDirection, Rig->currentDistance), Vector3(50, 90, 20));
}

TEST_F(Cameras, ShakeRowByRowAndComeToRest) {
    AddRow(CshakeInfo{1, 4, 0, 20, 10});
    AddRow(CshakeInfo{2, 4, 0.5f, 20, 30});
    Scene->UserInfo()->GetShakeManager->InitShakeData();
    Rig->SetShakeCameraData(4);
    float highest = 0;
    for (int frame = 0; frame < 20; ++frame) {
        Play();
        // Only GetCurrentPosition has the shake in it, so the difference is the shake alone.
        float lift = (Rig->GetCurrentPosition() - Rig->currentPosition).y;
        EXPECT_GE(lift, 0);
        highest = std::max(highest, lift);
    }
    EXPECT_GT(highest, 0);
    EXPECT_LE(highest, 0.301f);
    EXPECT_EQ(Rig->GetCurrentPosition(), Rig->currentPosition);
}

TEST_F(Cameras, CarryTheirDistanceToTheNextRig) {
    EXPECT_EQ(Scene->GetMapManager()->SceneCameraDistance, -1);
    Rig->currentDistance = 6;
    engine::DestroyNow(Rig);
    auto next = SceneObject::Create("Next")->Add<CameraController>();
    Play();
    EXPECT_EQ(next->currentDistance, 6);
}

TEST(CameraRig, TurnsToTheSideThatItIsTold) {
    engine::App app;
    auto rig = SceneObject::Create("Rig")->Add<CameraController>();
    // From 350 to 10 it is 20 degrees up or 340 down. Counting up passes 360 half way and ends at
    // 370, which is kept as it is; counting down passes 180.
    for (auto [clockwise, halfway, end] : {std::tuple(false, 360, 370), std::tuple(true, 180, 10)}) {
        rig->setDirection(350, 0.0f, false, false);
        rig->setDirection(10, 1.0f, true, clockwise);
        app.Step(15);
        EXPECT_NEAR(rig->mCurrentDirection, halfway, 0.1);
        app.Step(17);
        EXPECT_EQ(rig->mCurrentDirection, end);
    }
}

TEST(CameraRig, VibratesToEitherSideAndSlidesBack) {
    engine::App app;
    auto rig = SceneObject::Create("Rig")->Add<CameraController>();
    // The first vibration starts towards the negative side, the next towards the positive.
    for (float side : {-2.0f, 2.0f}) {
        rig->horizontalVibrate(2, 0);
        EXPECT_EQ(rig->GetCurrentPosition(), Vector3(side, 0, side));
        app.Step();
        EXPECT_NEAR(rig->GetCurrentPosition().x, side * 2 / 3, 1e-3);
        app.Step(30);
    }
    rig->verticalVibreateRepeatedly(1, 0);
    rig->verticalVibrate(5, 0);
    EXPECT_EQ(rig->GetCurrentPosition(), Vector3::Down) << "a repeated one lets no other through";
    rig->setFocusPosition(Vector3::Right, false, 0, false);
    app.Step(35);
    // With the position set by hand, an offset left over would show as a difference from it.
    rig->currentPosition = Vector3::Up;
    app.Step();
    EXPECT_EQ(rig->GetCurrentPosition(), Vector3::Up) << "it has ended";
}

TEST_F(Cameras, AreSteeredByScriptsThroughTheMainPlayer) {
    // WholeUpdateCamera is switched off first, so that the player's own camera logic does not set
    // the rig again. The pitch then climbs at 30 degrees a second: 35 + 0.5 * 30 is 50, still
    // short of 65.
    RunScript(R"(
        me = Ioo.SceneManager.UserInfo:GetCurPlayer()
        me.TouchInput.AlterCamera.WholeUpdateCamera = false
        me.MainCameraController:setDistance(20, 0)
        me.MainCameraController:setAngle(65, true, 30, true))");
    Play(15);
    EXPECT_EQ(Rig->mCurrentDistance, 20);
    EXPECT_NEAR(Rig->mCurrentAngle, 50, 0.01);

    RunScript("me.MainCameraController:resetFocus()");
    Play(60);
    // The rig's own defaults, unlike the scene's pitch of 35 and distance of 10.
    EXPECT_EQ(Vector3(Rig->mCurrentAngle, Rig->mCurrentDirection, Rig->mCurrentDistance), Vector3(30, -45, 25));
}

TEST_F(Cameras, FollowAVolumeWhileThePlayerIsInsideIt) {
    // Reaches from -7.5 to 2.5 around the player at 0, who is therefore 2.5 of its 10 units in. A
    // quarter of the turn from 350, which counts as -10, to 10 gives -5.
    auto volume = AddBox(Middle + Vector3(0, 0, -2.5f), {4, 6, 10})->Add<CCameraRotation>();
    volume->m_MainCameraController = Rig;
    volume->m_bRandomValue = volume->m_bCameraDirection = true;
    volume->m_vecCameraDirection = {0, 10};
    Rig->currentDirection = 350;
    Down(0, {900, 500});
    Move(0, {1000, 500});
    EXPECT_NEAR(Rig->currentDirection, -5, 0.1) << "a quarter of the way from -10 to 10";

    volume->Placement().SetPosition({});
    Play(2);
    Move(0, {1100, 500});
    EXPECT_GT(Rig->currentDirection, 10) << "the finger has its say again";
}

TEST_F(Cameras, AreThePlayersAgainWhenAVolumeLosesHim) {
    Me->BaseAttribute()->IsChangeModelBack = true;
    const std::pair<const char*, std::function<void(CCameraRotation&)>> losses[] = {
        {"it is switched off", [](CCameraRotation& volume) { volume.Host().SetActive(false); }},
        {"he has another shape, which is no player's",
         [this](CCameraRotation&) {
             // The new hero is made before the old one goes, so Me never points at nothing.
             auto last = std::exchange(Me, Hero(Middle));
             engine::DestroyNow(&last->Host());
         }},
    };
    for (const auto& [name, loses] : losses) {
        auto volume = AddBox(Middle, {4, 6, 10})->Add<CCameraRotation>();
        volume->m_MainCameraController = Rig;
        Play(2);
        EXPECT_FALSE(Me->TouchInput->AlterCamera->WholeUpdateCamera) << name;
        loses(*volume);
        Play(2);
        EXPECT_TRUE(Me->TouchInput->AlterCamera->WholeUpdateCamera) << name;
    }
}

// Sets up moves for the world's camera. Row 1 names the clip Sweep, which is 2 seconds long though
// the row says 0.5; row 2 names no clip and lasts its 1 second.
struct CameraMoves : Field {
    CameraMoves() {
        AddRow(CMoveDateInfo{.Id = 1, .CameraName = "Sweep", .CameraTime = 0.5f});
        AddRow(CMoveDateInfo{.Id = 2, .CameraTime = 1});
        // Members are made before this body runs, so the animator exists already. It starts
        // switched off, as it is again after a move.
        Animator->SetEnabled(false);
    }
    // The row goes into the table first, as the monster refers to it by its id. Its BossCamera
    // names row 2 as the entrance.
    Ref<AgentMonster> AddBoss() {
        MonsterInfo row{.Id = 1};
        row.BornEffect = MonsterInfo::EPlayEffectType::TypePlay;
        row.BossCamera = 2;
        AddRow(row);
        Scene->SetIsInGame(true);
        return Monster(Middle, BrObjType::CtMonster, 1);
    }

    Ref<CMoveCameraManager> Moves = Scene->UserInfo()->GetMoveCameraManager;
    Ref<engine::StateMachine> Animator = AddMachine(&View->Host(), {new engine::Clip("Sweep", 2)});
};

TEST_F(CameraMoves, OpenADungeonAndGiveTheCameraBack) {
    AddRow(CDungeonInfo{.Id = 9, .CameraId = 1});
    Moves->SetMoveCameraData(9, CMoveCameraManager::CAMERA_MOVE_TYPE::DUNGEON_CAMERA_MOVE);
    // The clip decides the length: 60 frames for its 2 seconds, so it still plays at 55 and is
    // over at 65.
    Play(55);
    EXPECT_TRUE(Moves->IsPlayCameraAni && Animator->Enabled() && !Rig->Enabled());
    Play(10);
    EXPECT_TRUE(!Moves->IsPlayCameraAni && !Animator->Enabled() && Rig->Enabled() && View->Host().Active());
}

TEST_F(CameraMoves, LetAWaitingBossEnterAfterTheAnimation) {
    // The boss is announced before the move begins and waits. The move takes 60 frames, then the
    // entrance takes the 30 of row 2.
    Moves->SetBoosAnimationInfo(2);
    RunScript("Ioo.SceneManager.UserInfo.GetMoveCameraManager:SetMoveCameraData(1, 3)");
    Play(65);
    EXPECT_TRUE(Moves->IsPlayBoosAnimationState && !View->Host().Active());
    Play(35);
    EXPECT_TRUE(!Moves->IsPlayCameraAni && Rig->Running() && !Animator->Enabled());
}

TEST_F(CameraMoves, PutTheCamerasBackAsTheyWereBeforeADoor) {
    // The world is hidden beforehand, so putting the cameras back means hiding it again.
    View->Host().SetActive(false);
    Moves->SetMoveCameraData(1, CMoveCameraManager::CAMERA_MOVE_TYPE::OPEN_DOOR_CAMERA_MOVE);
    EXPECT_TRUE(View->Host().Active() && !Screen->Running());
    Moves->OnAnimationComplete();
    EXPECT_FALSE(View->Host().Active());
    EXPECT_TRUE(Rig->Enabled() && Screen->Running());
}

TEST_F(CameraMoves, PutTheCamerasBackWhateverComesDuringADoor) {
    using Type = CMoveCameraManager::CAMERA_MOVE_TYPE;
    auto models = Panels->M_3dSceneUIManager->Camera3D = SceneObject::Create("Models")->Add<engine::Camera>();
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"a second door", [&] { Moves->SetMoveCameraData(1, Type::OPEN_DOOR_CAMERA_MOVE); }},
        {"another move", [&] { Moves->SetMoveCameraData(1, Type::PLOT_CAMERA_MOVE); }},
        {"a boss", [&] { Moves->SetBoosAnimationInfo(2); }},
    };
    for (const auto& [name, meanwhile] : cases) {
        // The cases share one scene, so each relies on the one before to have put everything back.
        // 90 frames are 3 seconds, longer than the clip or the entrance.
        Moves->SetMoveCameraData(1, Type::OPEN_DOOR_CAMERA_MOVE);
        meanwhile();
        EXPECT_FALSE(models->Running()) << name;
        Play(90);
        EXPECT_TRUE(models->Running() && Screen->Running() && Rig->Running()) << name;
    }
}

TEST_F(CameraMoves, NeverShowWhatAnotherStillHides) {
    auto views = Panels->M_3dSceneUIManager;
    auto& cameras = ShownCameras::Get();
    auto world = [&] { return View->Host().Active(); };
    // Panels that cover the world close while a door opens, and while a boss enters.
    cameras.HideWorld(CameraUser::Panels);
    Moves->SetMoveCameraData(1, CMoveCameraManager::CAMERA_MOVE_TYPE::OPEN_DOOR_CAMERA_MOVE);
    views->DontShowAnything();
    Moves->OnAnimationComplete();
    EXPECT_TRUE(world());
    Moves->SetBoosAnimationInfo(2);
    Moves->OnPlaySpecialCameraAniamtion();
    views->DontShowAnything();
    EXPECT_FALSE(world());
    Moves->OnBossAnimationPlayComplete();
    EXPECT_TRUE(world() && Rig->Running());

    RunScript("CCommonTool.OnSetMainCameraShow(false)");
    // The clip comes and goes while the script still hides the world, so its release must not show
    // it.
    cameras.HideWorld(CameraUser::Clip);
    cameras.HideWorld(CameraUser::Clip, false);
    EXPECT_FALSE(world());
    RunScript("CCommonTool.OnSetMainCameraShow(true)");
    EXPECT_TRUE(world() && Rig->Running());

    // A script may show the world behind its panels, but not behind what the client itself plays.
    cameras.HideWorld(CameraUser::Panels);
    RunScript("CCommonTool.OnSetMainCameraShow(true)");
    EXPECT_TRUE(world());
    cameras.HideWorld(CameraUser::Clip);
    RunScript("CCommonTool.OnSetMainCameraShow(true)");
    EXPECT_FALSE(world());
}

TEST_F(CameraMoves, OfThePlotBringTheWidgetsBackAlsoWhenTheyAreCutShort) {
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"nothing", [] {}},
        {"a door", [&] { Moves->SetMoveCameraData(1, CMoveCameraManager::CAMERA_MOVE_TYPE::OPEN_DOOR_CAMERA_MOVE); }},
        {"a boss", [&] { Moves->SetBoosAnimationInfo(2), Moves->OnPlaySpecialCameraAniamtion(); }},
    };
    for (const auto& [name, meanwhile] : cases) {
        // The script hides the widgets itself before the move, yet the end of the move shows them
        // again.
        RunScript(R"(CCommonTool.OnSetUICameraShow(false)
                     Ioo.SceneManager.UserInfo.GetMoveCameraManager:SetMoveCameraData(1, 3))");
        meanwhile();
        EXPECT_FALSE(Screen->Running()) << name;
        EXPECT_TRUE(PlayUntil([&] { return Screen->Running(); })) << name;
        Moves->BreakOff();
    }
}

TEST_F(CameraMoves, OfASceneThatIsLeftHideNothingInTheNext) {
    Moves->SetBoosAnimationInfo(2);
    Moves->OnPlaySpecialCameraAniamtion();
    RunScript("CCommonTool.OnSetUICameraShow(false)");
    Moves->BreakOff();
    EXPECT_TRUE(Screen->Running() && Rig->Running());

    Moves->SetBoosAnimationInfo(2);
    // The boss is still announced when the scene and its camera go. Its entrance has no view to
    // play in and must not stay pending; the next one must leave the widgets shown after 35
    // frames, past the 30 of row 2.
    Scene->ReleaseSceneData();
    engine::DestroyNow(&View->Host());
    LogRecorder log{engine::LogKind::Exception};
    Moves->OnPlaySpecialCameraAniamtion();
    EXPECT_FALSE(Moves->IsPlayBoosAnimationState) << "it waits for nobody";
    Moves->SetBoosAnimationInfo(2);
    Moves->OnPlaySpecialCameraAniamtion();
    Play(35);
    EXPECT_TRUE(Screen->Running());
    EXPECT_EQ(log.Texts, std::vector<std::string>{});
}

TEST_F(CameraMoves, ShakeWhereTheyStandWhenTheDoorOpensAndEndWhenItGoes) {
    AddRow(CshakeInfo{1, 4, 0.4f, 20, 30});
    Scene->UserInfo()->GetShakeManager->InitShakeData();
    auto door = Monster(Middle, BrObjType::Ct_MonsterDoor);
    Moves->OnSetCurrentAgentAndAnimation(door, "open", 4);
    Moves->SetMoveCameraData(1, CMoveCameraManager::CAMERA_MOVE_TYPE::OPEN_DOOR_CAMERA_MOVE);
    // A place chosen for the test, so the shake is seen to start from where the camera stands and
    // not from the rig's position.
    Vector3 beforeDoor(5, 5, 5);
    View->Placement().SetPosition(beforeDoor);
    Play(25);
    EXPECT_GT(View->Placement().Position().y, beforeDoor.y);
    EXPECT_LE(Distance(View->Placement().Position(), beforeDoor), 0.301f);
    Play(20);
    EXPECT_LE(Distance(View->Placement().Position(), beforeDoor), 0.301f) << "the door is still to be seen";
    EXPECT_FALSE(Screen->Running() || Rig->Enabled());

    // The widgets are still hidden after 45 frames; it is the door's release that ends the move.
    door->OnRelease();
    Play(2);
    EXPECT_TRUE(Screen->Running());
}

TEST_F(CameraMoves, ThatAnEffectLeadsBeginWithItAndEndIt) {
    // Row 3 bears the name defined here, which ties its move to the effect.
    AddGlow(CTableDefine::TypeCreateEffect_3);
    Define(CTableDefine::TypeCreateAnimationName_4, "Rise");
    AddRow(CMoveDateInfo{.Id = 3, .CameraName = "Rise", .CameraTime = 1});
    // The lengths differ, so that a 7 proves that Rise plays and not Sweep.
    Animator->SetAsset(new engine::StateMachineAsset({new engine::Clip("Sweep", 2), new engine::Clip("Rise", 7)}));
    Moves->SetMoveCameraData(3, CMoveCameraManager::CAMERA_MOVE_TYPE::PLOT_CAMERA_MOVE);
    Play(20);
    EXPECT_TRUE(Glow() && !Rig->Enabled());
    EXPECT_EQ(Animator->CurrentState().Length, 7);
    EXPECT_TRUE(PlayUntil([&] { return Rig->Enabled(); })) << "it ends with its clip";
    Play(2);
    EXPECT_FALSE(Glow());

    // There is no row 99. Row 3's second is still running after 20 frames and over after 35.
    Moves->SetMoveCameraData(99, CMoveCameraManager::CAMERA_MOVE_TYPE::PLOT_CAMERA_MOVE_PLAYER);
    Play(20);
    EXPECT_TRUE(Glow() && Moves->IsPlayAnimation) << "the last row plays again";
    Play(15);
    EXPECT_TRUE(!Glow() && !Moves->IsPlayAnimation && Rig->Enabled());

    Moves->SetMoveCameraData(3, CMoveCameraManager::CAMERA_MOVE_TYPE::PLOT_CAMERA_MOVE);
    Moves->SetBoosAnimationInfo(2);
    Moves->OnPlaySpecialCameraAniamtion();
    EXPECT_TRUE(PlayUntil([&] { return Rig->Enabled(); })) << "a boss enters meanwhile";
}

TEST_F(CameraMoves, ThatAnEffectLeadsWaitForItButNotForEver) {
    int frames = 60;
    // Reads frames by reference, so the later change to 200 holds for the next load.
    engine::Single<engine::LoadQueue>().FramesUntilAnswer = [&](const std::string&) { return frames; };
    AddGlow(CTableDefine::TypeCreateEffect_3);
    Define(CTableDefine::TypeCreateAnimationName_4, "Rise");
    AddRow(CMoveDateInfo{.Id = 3, .CameraName = "Rise", .CameraTime = 1});
    Animator->SetAsset(new engine::StateMachineAsset({new engine::Clip("Sweep", 2), new engine::Clip("Rise", 7)}));
    auto begin = [&] {
        Moves->SetMoveCameraData(3, CMoveCameraManager::CAMERA_MOVE_TYPE::PLOT_CAMERA_MOVE);
        Moves->SetMoveCameraData(3, CMoveCameraManager::CAMERA_MOVE_TYPE::PLOT_CAMERA_MOVE_PLAYER);
    };
    begin();
    Play(50);
    EXPECT_FALSE(Glow() || Rig->Enabled() || Animator->Enabled());
    EXPECT_TRUE(PlayUntil([&] { return bool(Glow()); }));
    // 25 and then 35 frames lie on either side of the 30 that the row's second takes, counted from
    // the effect and not from the call long before it.
    Play(25);
    EXPECT_TRUE(Glow() && Moves->IsPlayAnimation) << "its second begins with the effect";
    EXPECT_EQ(Animator->CurrentState().Length, 7);
    Play(10);
    EXPECT_TRUE(!Glow() && Rig->Enabled());

    // The effect has to be loaded anew, which takes longer than the move waits.
    Scene->PoolMng->Particle->Destroy(true);
    frames = 200;
    begin();
    // By 155 frames the move has given up, before the effect arrives at 200. Another 100 frames
    // pass that point: the late effect must neither show nor take the camera again.
    Play(155);
    EXPECT_TRUE(Rig->Enabled());
    Play(100);
    EXPECT_FALSE(Glow());
    EXPECT_TRUE(Rig->Enabled() && !Animator->Enabled());
}

TEST_F(CameraMoves, ShowADoorBeforeItLetsThePlayerThrough) {
    AddRow(MonsterInfo{.Id = 1, .DeadNavMesh = 3});
    auto door = Monster(Middle, BrObjType::Ct_MonsterDoor, 1);
    // The door's DeadNavMesh of 3 is bit 3 of the player's area mask; shifting binds before &, so
    // the mask is tested against 8.
    auto isOpen = [&] { return (Me->NavMeshAgent->AreaMask & 1 << 3) != 0; };
    door->OnSetOpenOrCloseState(Message(uint8_t(1), uint8_t(0), 1));
    Play(3);
    EXPECT_FALSE(isOpen() || Screen->Running());
    EXPECT_TRUE(PlayUntil(isOpen));
    EXPECT_TRUE(Rig->Enabled() && Screen->Running());
}

TEST_F(CameraMoves, AreNoConditionForADoorToOpen) {
    // Each door gets an area of its own, so the returned check sees that door alone. It keeps the
    // bit by value, while area itself moves on.
    uint8_t area = 3;
    auto open = [&](int animation) {
        AddRow(MonsterInfo{.Id = area, .DeadNavMesh = area});
        auto door = Monster(Middle, BrObjType::Ct_MonsterDoor, area);
        door->OnSetOpenOrCloseState(Message(uint8_t(1), uint8_t(0), animation));
        return [this, bit = 1 << area++] { return (Me->NavMeshAgent->AreaMask & bit) != 0; };
    };
    auto first = open(1), second = open(1), third = open(77);
    EXPECT_TRUE(PlayUntil(first) && PlayUntil(second) && PlayUntil(third));
    EXPECT_TRUE(Screen->Running() && Rig->Running()) << "all at once";
    EXPECT_TRUE(PlayUntil(open(77))) << "without a row";
    Moves->IsTestState = false;
    EXPECT_TRUE(PlayUntil(open(1))) << "without animations";
    Moves->IsTestState = true;
    engine::DestroyNow(Animator);
    EXPECT_TRUE(PlayUntil(open(1))) << "without an animator";
    EXPECT_TRUE(Screen->Running() && Rig->Running());
}

TEST_F(CameraMoves, EndWhenTheirDoorIsShutAgain) {
    AddRow(MonsterInfo{.Id = 1, .DeadNavMesh = 3});
    auto door = Monster(Middle, BrObjType::Ct_MonsterDoor, 1);
    // Shut while the move is just beginning, and again after 16 frames, one past the row's 0.5
    // seconds.
    for (int frames : {3, 16}) {
        door->OnSetOpenOrCloseState(Message(uint8_t(1), uint8_t(0), 1));
        Play(frames);
        door->OnSetOpenOrCloseState(Message(uint8_t(2), uint8_t(0), 0));
        Play(60);
        EXPECT_TRUE(Screen->Running() && Rig->Running()) << frames;
    }
}

TEST_F(CameraMoves, LetABossEnterAfterTheDungeonsOpening) {
    AddRow(CDungeonInfo{.Id = 9, .CameraId = 1});
    auto boss = AddBoss();
    Moves->SetMoveCameraData(9, CMoveCameraManager::CAMERA_MOVE_TYPE::DUNGEON_CAMERA_MOVE);
    // The birth falls within the opening, so the entrance has to wait for its end.
    Play(5);
    boss->BaseAttribute()->IsBirthAnimPlay = 1;
    boss->OnBronAnimationStar();
    EXPECT_FALSE(Moves->IsPlayBoosAnimationState);
    // A common monster has no entrance, and takes nobody's.
    Row<MonsterInfo>(1)->BossCamera = 0;
    boss->OnBronAnimationStar();
    EXPECT_TRUE(PlayUntil([&] { return Moves->IsPlayBoosAnimationState; }));
}

TEST_F(CameraMoves, ShowABossAtItsFirstBirthOnly) {
    auto boss = AddBoss();
    for (bool isFirst : {false, true}) {
        boss->BaseAttribute()->IsBirthAnimPlay = isFirst;
        boss->OnBronAnimationStar();
        EXPECT_EQ(Moves->IsPlayBoosAnimationState, isFirst);
    }
}

TEST(FashionCamera, StaysOnTheLineBetweenItsLimits) {
    engine::App app;
    auto camera = SceneObject::Create("Camera")->Add<CFashionCamera>();
    camera->SetCameraDistance({1, 2, 2}, {-1, 4, 6});
    // z leads: 0 lies before the near limit and 9 beyond the far one, so both are clamped. 3 is a
    // quarter of the way from 2 to 6, hence x = 1 - 0.5 and y = 2 + 0.5.
    for (auto [z, place] : {std::pair(0.0f, Vector3(1, 2, 2)), {3.0f, {0.5f, 2.5f, 3}}, {9.0f, {-1, 4, 6}}}) {
        camera->Placement().SetLocalPosition({0, 0, z});
        app.Step();
        EXPECT_EQ(camera->Placement().LocalPosition(), place);
    }
}

TEST(LoginCamera, GlidesOnAfterAPinchOrATurnOfTheWheelUntilItsLimit) {
    engine::App app;
    auto camera = SceneObject::Create("Camera")->Add<LoginCameraController>();
    camera->Placement().SetLocalPosition({1, 0, 4.5f});
    auto& fingers = engine::Single<engine::Input>();
    fingers.TouchDown(0, {100, 100});
    fingers.TouchDown(1, {200, 100});
    app.Step();
    // Height follows z: 2 at the far limit of 4.5, and 1.5 at the near one of 1.5.
    EXPECT_EQ(camera->Placement().LocalPosition(), Vector3(1, 2, 4.5f));
    // Each move gets its own frame. Spreading the fingers by 20 pixels brings z from 4.5 to 4.2,
    // and after one is lifted it glides on to the limit.
    for (float x : {210.0f, 220.0f}) fingers.TouchMove(1, {x, 100}), app.Step();
    EXPECT_NEAR(camera->Placement().LocalPosition().z, 4.2f, 1e-4);
    fingers.TouchUp(1);
    app.Step(20);
    EXPECT_EQ(camera->Placement().LocalPosition(), Vector3(1, 1.5f, 1.5f));
    fingers.TurnWheel(-2);
    app.Step(60);
    EXPECT_EQ(camera->Placement().LocalPosition(), Vector3(1, 2, 4.5f));
}

}  // namespace
