// The scene behind, the screen's widgets in front, as the client shows them.
#pragma once

#include <cstdlib>

#include <gtest/gtest.h>

#include "engine/input/screen.h"
#include "engine/rendering/renderer.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/widget_root.h"
#include "engine/window/window.h"
#include "tests/support/cameras.h"

namespace engine {

// When the variable PICTURES names a folder, every picture is also saved there to be looked at.
class WholePicture : public ::testing::Test {
 protected:
    static constexpr int Width = 400, Height = 200;

    WholePicture() {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        m_App.SetLayers({"Default", "UI"});
        Single<Screen>().SetSize(Width, Height, false);
        Single<Window>().Open("test", Window::Display::Any);

        m_Camera->Host().Tag = "MainCamera";
        m_Camera->BackgroundColor = Color::Blue;
        m_Camera->SetDraws(1, false);
        m_Root->Tag = "UI(2D)";
        m_Root->SetLayer(1);
        m_Root->Add<WidgetRoot>()->ManualHeight = Height;
        AddWidgetCamera(SceneObject::Create("widget camera", &m_Root->Placement()), 1);
    }

    template <class T>
    Ref<T> AddWidget(const Ref<Transform>& parent, Vector2 place, int width, int height) {
        Ref<SceneObject> object = SceneObject::Create("widget", parent);
        object->Placement().SetLocalPosition(place);
        Ref<T> widget = object->Add<T>();
        widget->SetSize(width, height);
        return widget;
    }
    // Counted from the middle, as the widgets do.
    Color32 At(int x, int y) const { return m_Pixels[size_t(y + Height / 2) * Width + size_t(x + Width / 2)]; }
    // Where the main camera shows a point of the world.
    Color32 At(const Vector3& point) const {
        Vector3 place = m_Camera->WorldToScreen(point);
        return At(int(place.x) - Width / 2, int(place.y) - Height / 2);
    }
    void Draw() {
        m_App.Step();
        m_Pixels = Single<Window>().Pixels();
        const char* folder = getenv("PICTURES");
        if (!folder) return;
        const char* test = testing::UnitTest::GetInstance()->current_test_info()->name();
        Single<Window>().SaveScreenshot(fmt::format("{}/{}{}.png", folder, test, ++m_Drawn));
    }

    App m_App;
    Ref<Camera> m_Camera = SceneObject::Create("scene camera")->Add<Camera>();
    Ref<SceneObject> m_Root = SceneObject::Create("root");
    std::vector<Color32> m_Pixels;
    int m_Drawn = 0;
};

}  // namespace engine
