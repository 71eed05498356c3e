#include "engine/exposed.h"

#include "engine/cameras/camera.h"
#include "engine/cameras/screen_effects.h"
#include "engine/members/describe.h"

namespace engine {

void ExposeCameras() {
    Describe<Camera>("Camera")
        .Base<Component>()
        .Method<&Camera::Main>("Main")
        .Method<&Camera::ForLayer>("ForLayer")
        .Field<&Camera::Depth>("Depth")
        .Field<&Camera::FieldOfView>("FieldOfView")
        .Field<&Camera::Near>("Near")
        .Field<&Camera::Far>("Far")
        .Field<&Camera::Orthographic>("Orthographic")
        .Field<&Camera::OrthographicSize>("OrthographicSize")
        .Field<&Camera::BackgroundColor>("BackgroundColor")
        .Field<&Camera::LayerCullDistances>("LayerCullDistances")
        .Property<&Camera::Aspect, &Camera::SetAspect>("Aspect")
        .AuthoredProperty<&Camera::LayerMask, &Camera::SetLayerMask>("LayerMask")
        .Method<&Camera::Draws>("Draws")
        .Method<&Camera::SetDraws>("SetDraws")
        .Method<&Camera::WorldToViewport>("WorldToViewport")
        .Method<&Camera::ViewportToWorld>("ViewportToWorld")
        .Method<&Camera::WorldToScreen>("WorldToScreen")
        .Method<&Camera::ScreenToWorld>("ScreenToWorld")
        .Method<&Camera::ScreenRay>("ScreenRay");

    Describe<ScreenEffect>("ScreenEffect").Base<Component>().Field<&ScreenEffect::Shader>("Shader");
    Describe<MotionBlur>("MotionBlur")
        .Base<ScreenEffect>()
        .Field<&MotionBlur::BlurAmount>("BlurAmount")
        .Field<&MotionBlur::ExtraBlur>("ExtraBlur");
    Describe<GreyScale>("GreyScale").Base<ScreenEffect>();
    Describe<Sharpening>("Sharpening").Base<ScreenEffect>();
    Describe<Bloom>("Bloom").Base<ScreenEffect>();
}

}  // namespace engine
