// A level field with the main player, his camera and the screen's widgets.
#pragma once

#include <gtest/gtest.h>

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "core/constants.h"
#include "engine/assets/instantiate.h"
#include "engine/navigation/navigation_mesh.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/sprite.h"
#include "scene/cameras/camera_controller.h"
#include "scene/touch_input_provider.h"
#include "scene/ui_joystick.h"
#include "tables/records/effect_info.h"
#include "tables/records/map_info.h"
#include "tables/records/scene_camera.h"
#include "tests/actors/cast.h"
#include "tests/support/cameras.h"
#include "tests/support/content.h"
#include "tests/support/panels.h"
#include "world/creation/pool_manage.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

// Assets come from these files: names and texts.
inline void ShipFiles(std::vector<std::pair<std::string, std::string>> files) {
    Constants::Instance().IsUpdateAsset = false;
    engine::Single<engine::AssetStore>().SetBuiltIn(engine::AssetFiles::OfTexts(std::move(files)));
}

struct Field : ::testing::Test, PanelShell, Cast {
    static constexpr Vector3 Middle{30, 0, 30};
    static constexpr Vector2 StickPlace{260, 240};
    static constexpr int SceneId = 7;

    Field() {
        const std::pair<int, const char*> constants[] = {
            {1150, "0.5"}, {1151, "10"},  {1152, "10"},  {1156, "12"},  {1157, "3"},  {1158, "85"}, {1159, "5"},
            {1160, "1.5"}, {1162, "0.5"}, {1164, "8.5"}, {1165, "120"}, {1166, "60"}, {1167, "90"}, {1171, "1000"}};
        for (auto [id, value] : constants) Define(id, value);
        AddRow(MapInfo{.Id = SceneId, .SceneCamera = 1});
        AddRow(CSceneCamera{.Id = 1, .Distance = 10, .Angle = 35, .FieldOfView = 60, .Far = 500});
        Scene->SceneID = SceneId;
        engine::NavigationMesh::MakeFlat(std::vector<std::string>(15, std::string(15, '.')), {}, 4);

        View->Host().Tag = "MainCamera";
        View->SetDraws(App.LayerNumber("UI(2D)"), false);
        AddScreen();
        Scene->SetMainCamera();
        Me = Hero(Middle);
        Me->Host().Tag = "Player";
        AddBody(Me, "Player");
        Rig = Me->MainCameraController;
        Play(2);
    }

    void AddScreen() {
        Root->SetLayer(App.LayerNumber("UI(2D)"));
        Root->Get<engine::WidgetRoot>()->ManualHeight = 1080;
        Root->Placement().SetPosition({0, -500, 0});
        Root->Add<engine::Panel>();
        Screen = AddWidgetCamera(SceneObject::Create("Camera", &Root->Placement()), Root->Layer());
        std::swap(Screen->Host().Tag, Root->Tag);
        Screen->Host().Add<engine::EventCamera>();

        auto area = AddWidget<engine::Sprite>(Root, StickPlace - Vector2(960, 540), 300);
        area->Host().Add<engine::BoxCollider>()->SetSize({300, 300, 1});
        Stick = area->Host().Add<CUIJoystick>();
        Stick->m_sprite = area;
        Stick->cursor = &SceneObject::Create("Knob", &area->Placement())->Placement();
        Stick->cursorBG = &SceneObject::Create("Base", &area->Placement())->Placement();
        Stick->m_radius = 80;
    }
    template <class T>
    static Ref<T> AddWidget(const Ref<SceneObject>& parent, Vector2 place, int side) {
        auto widget = SceneObject::Create("Widget", &parent->Placement())->Add<T>();
        widget->Placement().SetLocalPosition(place);
        widget->SetSize(side, side);
        return widget;
    }
    void AddBody(const Ref<Agent>& actor, const char* layer) {
        actor->Host().SetLayer(App.LayerNumber(layer));
        actor->Host().GetOrAdd<engine::CapsuleCollider>()->SetCenter(Vector3::Up);
    }
    Ref<SceneObject> AddBox(const Vector3& place, const Vector3& size, const char* layer = "Default") {
        auto box = SceneObject::Create("Box");
        box->SetLayer(App.LayerNumber(layer));
        box->Placement().SetPosition(place);
        box->Add<engine::BoxCollider>()->SetSize(size);
        return box;
    }
    // Makes the constant name an effect "Glow" that lasts.
    void AddGlow(int constant) {
        Define(constant, "44");
        AddRow(EffectInfo{.Id = 44, .EffectName = "Glow", .Expansion = 1});
        ExposeGame();
        InstallFiles({{Scene->PoolMng->Particle->AssetPath + "Glow.prefab",
                       R"({"tag": "Effect", "components": [{"class": "ParticleSystem", "Duration": 9}]})"}});
    }
    // The effect "Glow"; null while it is not shown.
    static Ref<SceneObject> Glow() { return engine::FindTagged("Effect"); }

    Vector2 OnScreen(const Vector3& point) const { return Vector2(View->WorldToScreen(point)); }
    // Each of these takes a frame, and a tap three.
    void Down(int finger, Vector2 place) { Fingers.TouchDown(finger, place), Play(); }
    void Move(int finger, Vector2 place) { Fingers.TouchMove(finger, place), Play(); }
    void Up(int finger) { Fingers.TouchUp(finger), Play(); }
    void Tap(Vector2 place) { Down(0, place), Up(0), Play(); }

    engine::Input& Fingers = engine::Single<engine::Input>();
    Ref<engine::Camera> View = SceneObject::Create("Camera")->Add<engine::Camera>(), Screen;
    Ref<SceneObject> Root = engine::FindTagged("UI(2D)");
    Ref<CUIJoystick> Stick;
    Ref<AgentPlayer> Me;
    Ref<CameraController> Rig;
};
