// A screen of 1920 x 1080 with a camera, on which tests touch widgets.
#pragma once

#include <gtest/gtest.h>

#include "engine/physics/collider.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/touch_events.h"
#include "engine/widgets/widget.h"
#include "engine/widgets/widget_root.h"

namespace engine {

class WidgetStage : public testing::Test {
 protected:
    App app;
    TouchEvents& events = Single<TouchEvents>();
    Input& input = Single<Input>();
    Ref<WidgetRoot> root = SceneObject::Create("root")->Add<WidgetRoot>();
    Ref<EventCamera> camera = AddCamera(1);
    Ref<Panel> panel = AddPanel("panel", 0);

    Ref<EventCamera> AddCamera(float depth) {
        Ref<SceneObject> object = SceneObject::Create("camera", &root->Placement());
        object->Placement().SetPosition({0, 0, -10});
        Ref<Camera> view = object->Add<Camera>();
        view->Orthographic = true;
        view->OrthographicSize = 1;
        view->Depth = depth;
        return object->Add<EventCamera>();
    }
    Ref<Panel> AddPanel(const std::string& name, int depth) {
        Ref<Panel> added = SceneObject::Create(name, &root->Placement())->Add<Panel>();
        added->SetDepth(depth);
        return added;
    }
    // A widget that takes touches.
    template <class T = Widget>
    Ref<T> AddWidget(const std::string& name, Vector3 position, int width, int height,
                     const Ref<Component>& parent = nullptr) {
        Ref<SceneObject> object = SceneObject::Create(name, parent ? &parent->Placement() : &panel->Placement());
        object->Placement().SetLocalPosition(position);
        object->Add<BoxCollider>()->SetSize({float(width), float(height), 0});
        Ref<T> widget = object->Add<T>();
        widget->SetSize(width, height);
        return widget;
    }

    // The points are units from the middle of the screen. Each step takes a frame.
    void Press(Vector2 point) {
        input.TouchDown(1, point + Middle);
        app.Step();
    }
    void MoveTo(Vector2 point) {
        input.TouchMove(1, point + Middle);
        app.Step();
    }
    void Release() {
        input.TouchUp(1);
        app.Step();
    }
    void Click(Vector2 point) {
        Press(point);
        Release();
    }
    static constexpr Vector2 Middle{960, 540};
};

}  // namespace engine
