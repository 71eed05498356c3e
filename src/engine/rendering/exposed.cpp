#include "engine/exposed.h"
#include "engine/members/describe.h"
#include "engine/rendering/blob_shadow.h"
#include "engine/rendering/light.h"
#include "engine/rendering/render_settings.h"
#include "engine/rendering/renderer.h"
#include "engine/rendering/texture.h"

namespace engine {

static void ExposeSurfaces() {
    Describe<Texture>("Texture").Base<Asset>().Properties<&Texture::Width, &Texture::Height>();
    Describe<Mesh>("Mesh").Base<Asset>();
    Describe<Shader>("Shader").Base<Asset>().Method<&Shader::Find>();
    Describe<Material>("Material")
        .Base<Asset>()
        .Property<&Material::ShaderName>()
        .Field<&Material::RenderQueue>()
        .Methods<&Material::HasProperty, &Material::GetFloat, &Material::SetFloat, &Material::GetInteger,
                 &Material::SetInteger, &Material::GetVector, &Material::SetVector, &Material::GetColor,
                 &Material::SetColor, &Material::GetTexture, &Material::SetTexture, &Material::SetTextureOffset,
                 &Material::SetTextureTiling, &Material::SetKeyword>();
}

static void ExposeRenderers() {
    using Look = ClassInfo::Look;
    Describe<Renderer>("Renderer")
        .Base<Component>()
        .Look(Look::Yes)
        .Fields<&Renderer::SortingOrder, &Renderer::CastsShadows, &Renderer::ReceivesShadows, &Renderer::LightmapIndex,
                &Renderer::LightmapScaleOffset>()
        .AuthoredProperty<&Renderer::SharedMaterials, &Renderer::SetMaterials>("Materials")
        .Property<&Renderer::SharedMaterial, &Renderer::SetMaterial>()
        .Property<&Renderer::OwnMaterial, &Renderer::SetMaterial>("Material");
    Describe<MeshRenderer>("MeshRenderer").Base<Renderer>().Field<&MeshRenderer::Mesh>();
    Describe<SkinnedRenderer>("SkinnedRenderer")
        .Base<Renderer>()
        .Fields<&SkinnedRenderer::Mesh, &SkinnedRenderer::Bones, &SkinnedRenderer::RootBone, &SkinnedRenderer::Quality,
                &SkinnedRenderer::UpdateWhenUnseen>();
    Describe<LineRenderer>("LineRenderer")
        .Base<Renderer>()
        .Fields<&LineRenderer::Points, &LineRenderer::StartWidth, &LineRenderer::EndWidth, &LineRenderer::StartColor,
                &LineRenderer::EndColor>();
    Describe<Light>("Light").Base<Component>().Field<&Light::Color>();
    Describe<BlobShadow>("BlobShadow").Base<Component>().Field<&BlobShadow::Girth>();
}

void ExposeRendering() {
    ExposeSurfaces();
    ExposeRenderers();
    Describe<RenderSettings>("RenderSettings")
        .Fields<&RenderSettings::AmbientSky, &RenderSettings::AmbientEquator, &RenderSettings::AmbientGround,
                &RenderSettings::Fog, &RenderSettings::FogColor, &RenderSettings::FogMode, &RenderSettings::FogStart,
                &RenderSettings::FogEnd, &RenderSettings::FogDensity, &RenderSettings::Skybox,
                &RenderSettings::Lightmaps>()
        .Method<[]() -> RenderSettings& { return Single<RenderSettings>(); }>("Current");
    DescribeEnum<FogMode>("FogMode");
}

}  // namespace engine
