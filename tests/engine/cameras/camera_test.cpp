#include <gtest/gtest.h>

#include "engine/cameras/camera.h"

namespace engine {
namespace {

class Cameras : public ::testing::Test {
 protected:
    Cameras() { m_App.SetLayers({"Default", "NotRender", "UI(2D)"}); }
    static Ref<Camera> Make(const std::string& tag) {
        Ref<SceneObject> object = SceneObject::Create(tag);
        object->Tag = tag;
        return object->Add<Camera>();
    }
    App m_App;
};

TEST_F(Cameras, ProjectPointsOfTheWorldOntoTheScreenAndBack) {
    Ref<Camera> camera = Make("MainCamera");
    camera->Placement().SetPosition({10, 5, 0});
    camera->Placement().SetEulerAngles({0, 90, 0});  // looks along +x
    camera->FieldOfView = 90;
    camera->SetAspect(2);

    const struct {
        Vector3 World, Viewport;
    } cases[] = {
        {{20, 5, 0}, {0.5f, 0.5f, 10}},
        {{20, 10, 0}, {0.5f, 0.75f, 10}},
        {{20, 5, -10}, {0.75f, 0.5f, 10}},
        {{0, 5, 0}, {0.5f, 0.5f, -10}},
    };
    for (const auto& c : cases) {
        EXPECT_LT(Distance(camera->WorldToViewport(c.World), c.Viewport), 1e-4f) << c.World.x << " " << c.World.y;
        EXPECT_LT(Distance(camera->ViewportToWorld(c.Viewport), c.World), 1e-4f);
        // The matrices that the window draws with show the same picture.
        glm::vec4 drawn =
            camera->ProjectionMatrix() * camera->ViewMatrix() * glm::vec4(c.World.x, c.World.y, c.World.z, 1);
        EXPECT_NEAR(drawn.x / drawn.w, c.Viewport.x * 2 - 1, 1e-4f);
        EXPECT_NEAR(drawn.y / drawn.w, c.Viewport.y * 2 - 1, 1e-4f);
    }
    EXPECT_LT(Distance(camera->WorldToScreen({20, 10, 0}), {960, 810, 10}), 1e-2f);
    Ray ray = camera->ScreenRay({960, 810});
    EXPECT_LT(Distance(ray.At((Vector3(20, 10, 0) - ray.Origin).Length()), {20, 10, 0}), 1e-3f);

    camera->Orthographic = true;
    camera->OrthographicSize = 10;
    EXPECT_LT(Distance(camera->WorldToViewport({500, 10, -10}), {0.75f, 0.75f, 490}), 1e-4f);
}

TEST_F(Cameras, AreFoundByTagAndByLayer) {
    EXPECT_EQ(Camera::Main(), nullptr);
    EXPECT_EQ(Camera::ForLayer(0), nullptr);
    Ref<Camera> late = Make("Camera3D"), early = Make("UI(2D)"), main = Make("MainCamera");
    late->Depth = 5;
    EXPECT_EQ(Camera::Main(), main);
    EXPECT_EQ(Camera::ForLayer(2), main);
    main->SetDraws(2, false);
    EXPECT_EQ(Camera::ForLayer(2), early);
    EXPECT_EQ(Camera::ForLayer(1), nullptr) << "No camera draws NotRender";
    main->SetEnabled(false);
    EXPECT_EQ(Camera::Main(), nullptr);
    EXPECT_EQ(Camera::ForLayer(0), early);
}

}  // namespace
}  // namespace engine
