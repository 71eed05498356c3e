/*
 * Registers the camera and the screen effects under the names by which they are reached from
 * outside C++. The aspect and the layer mask go through their getters, so a reader gets the
 * screen's aspect while none is set, and a mask without the hidden layer.
 */
#include "engine/exposed.h"

#include "engine/cameras/camera.h"
#include "engine/cameras/screen_effects.h"
#include "engine/members/describe.h"

namespace engine {

void ExposeCameras() {
    Describe<Camera>("Camera")
        .Base<Component>()
        .Fields<&Camera::Depth, &Camera::FieldOfView, &Camera::Near, &Camera::Far, &Camera::Orthographic,
                &Camera::OrthographicSize, &Camera::BackgroundColor, &Camera::LayerCullDistances>()
        .Property<&Camera::Aspect, &Camera::SetAspect>()
        .AuthoredProperty<&Camera::LayerMask, &Camera::SetLayerMask>()
        .Methods<&Camera::Main, &Camera::ForLayer, &Camera::Draws, &Camera::SetDraws, &Camera::WorldToViewport,
                 &Camera::ViewportToWorld, &Camera::WorldToScreen, &Camera::ScreenToWorld, &Camera::ScreenRay>();

    // The shader is described once, on the base; MotionBlur adds two fields of its own, the other
    // effects none.
    Describe<ScreenEffect>("ScreenEffect").Base<Component>().Field<&ScreenEffect::Shader>();
    Describe<MotionBlur>("MotionBlur").Base<ScreenEffect>().Fields<&MotionBlur::BlurAmount, &MotionBlur::ExtraBlur>();
    Describe<GreyScale>("GreyScale").Base<ScreenEffect>();
    Describe<Sharpening>("Sharpening").Base<ScreenEffect>();
    Describe<Bloom>("Bloom").Base<ScreenEffect>();
}

}  // namespace engine
