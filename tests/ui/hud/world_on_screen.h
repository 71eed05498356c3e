// Actors in front of a camera, and widgets over them that take touches.
#pragma once

#include <gtest/gtest.h>

#include "core/time_manager.h"
#include "engine/assets/instantiate.h"
#include "engine/input/input.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/label.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/sprite.h"
#include "engine/widgets/widget_root.h"
#include "exposed.h"
#include "tests/support/cameras.h"
#include "tests/support/content.h"
#include "tests/support/scripts.h"
#include "tests/support/tables.h"
#include "tests/support/world.h"
#include "ui/root_ui.h"

// The camera stands at (0, 2, -10) and looks along z. One unit of the widgets is one pixel, from the screen's middle.
struct WorldOnScreen : testing::Test, WorldOfActors {
    using Object = engine::Ref<engine::SceneObject>;

    WorldOnScreen() {
        ExposeGame();
        App.SetLayers({"Default", "Player", "Monster", "Item", "NavMesh", "NotRender", "UI(2D)"});
        int widgets = App.LayerNumber("UI(2D)");
        View->Host().Tag = "MainCamera";
        View->SetDraws(widgets, false);
        View->Placement().SetPosition({0, 2, -10});

        Object root = engine::SceneObject::Create("UIRoot(2D)");
        root->Tag = "UI(2D)";
        root->SetLayer(widgets);
        root->Survive();
        root->Add<engine::WidgetRoot>();
        AddWidgetCamera(root, widgets);
        root->Add<engine::EventCamera>();
        Layer = engine::SceneObject::Create("Displays", &root->Placement());
        Layer->Add<engine::Panel>();
        Layer->Add<RootUIHUD>();
        Scene->SetMainCamera();
        Shell->Add<CTimeManager>()->SetCurrentTime(1000);
        LetScriptsRecord();
    }

    Object Show(const std::string& json) { return engine::AddChild(&Layer->Placement(), MakeTemplate(json, "T")); }

    // Each of these takes a frame.
    void TouchDown(engine::Vector2 place, int finger = 0) {
        engine::Single<engine::Input>().TouchDown(finger, place + Middle);
        Step();
    }
    void TouchMove(engine::Vector2 place, int finger = 0) {
        engine::Single<engine::Input>().TouchMove(finger, place + Middle);
        Step();
    }
    void TouchUp(int finger = 0) {
        engine::Single<engine::Input>().TouchUp(finger);
        Step();
    }
    void Tap(engine::Vector2 place) {
        TouchDown(place);
        TouchUp();
    }

    static constexpr engine::Vector2 Middle{960, 540};
    engine::Ref<engine::Camera> View = engine::SceneObject::Create("Main Camera")->Add<engine::Camera>();
    Object Layer;
};
