#include "engine/exposed.h"
#include "engine/members/describe.h"
#include "engine/rendering/blob_shadow.h"
#include "engine/rendering/light.h"
#include "engine/rendering/render_settings.h"
#include "engine/rendering/renderer.h"
#include "engine/rendering/texture.h"

namespace engine {

static void ExposeSurfaces() {
    Describe<Texture>("Texture").Base<Asset>().Property<&Texture::Width>("Width").Property<&Texture::Height>("Height");
    Describe<Mesh>("Mesh").Base<Asset>();
    Describe<Shader>("Shader").Base<Asset>().Method<&Shader::Find>("Find");
    Describe<Material>("Material")
        .Base<Asset>()
        .Property<&Material::ShaderName>("ShaderName")
        .Field<&Material::RenderQueue>("RenderQueue")
        .Method<&Material::HasProperty>("HasProperty")
        .Method<&Material::GetFloat>("GetFloat")
        .Method<&Material::SetFloat>("SetFloat")
        .Method<&Material::GetInteger>("GetInteger")
        .Method<&Material::SetInteger>("SetInteger")
        .Method<&Material::GetVector>("GetVector")
        .Method<&Material::SetVector>("SetVector")
        .Method<&Material::GetColor>("GetColor")
        .Method<&Material::SetColor>("SetColor")
        .Method<&Material::GetTexture>("GetTexture")
        .Method<&Material::SetTexture>("SetTexture")
        .Method<&Material::SetTextureOffset>("SetTextureOffset")
        .Method<&Material::SetTextureTiling>("SetTextureTiling")
        .Method<&Material::SetKeyword>("SetKeyword");
}

static void ExposeRenderers() {
    using Look = ClassInfo::Look;
    Describe<Renderer>("Renderer")
        .Base<Component>()
        .Look(Look::Yes)
        .Field<&Renderer::SortingOrder>("SortingOrder")
        .Field<&Renderer::CastsShadows>("CastsShadows")
        .Field<&Renderer::ReceivesShadows>("ReceivesShadows")
        .Field<&Renderer::LightmapIndex>("LightmapIndex")
        .Field<&Renderer::LightmapScaleOffset>("LightmapScaleOffset")
        .AuthoredProperty<&Renderer::SharedMaterials, &Renderer::SetMaterials>("Materials")
        .Property<&Renderer::SharedMaterial, &Renderer::SetMaterial>("SharedMaterial")
        .Property<&Renderer::OwnMaterial, &Renderer::SetMaterial>("Material");
    Describe<MeshRenderer>("MeshRenderer").Base<Renderer>().Field<&MeshRenderer::Mesh>("Mesh");
    Describe<SkinnedRenderer>("SkinnedRenderer")
        .Base<Renderer>()
        .Field<&SkinnedRenderer::Mesh>("Mesh")
        .Field<&SkinnedRenderer::Bones>("Bones")
        .Field<&SkinnedRenderer::RootBone>("RootBone")
        .Field<&SkinnedRenderer::Quality>("Quality")
        .Field<&SkinnedRenderer::UpdateWhenUnseen>("UpdateWhenUnseen");
    Describe<LineRenderer>("LineRenderer")
        .Base<Renderer>()
        .Field<&LineRenderer::Points>("Points")
        .Field<&LineRenderer::StartWidth>("StartWidth")
        .Field<&LineRenderer::EndWidth>("EndWidth")
        .Field<&LineRenderer::StartColor>("StartColor")
        .Field<&LineRenderer::EndColor>("EndColor");
    Describe<Light>("Light").Base<Component>().Field<&Light::Color>("Color");
    Describe<BlobShadow>("BlobShadow").Base<Component>().Field<&BlobShadow::Girth>("Girth");
}

void ExposeRendering() {
    ExposeSurfaces();
    ExposeRenderers();
    Describe<RenderSettings>("RenderSettings")
        .Field<&RenderSettings::AmbientSky>("AmbientSky")
        .Field<&RenderSettings::AmbientEquator>("AmbientEquator")
        .Field<&RenderSettings::AmbientGround>("AmbientGround")
        .Field<&RenderSettings::Fog>("Fog")
        .Field<&RenderSettings::FogColor>("FogColor")
        .Field<&RenderSettings::FogMode>("FogMode")
        .Field<&RenderSettings::FogStart>("FogStart")
        .Field<&RenderSettings::FogEnd>("FogEnd")
        .Field<&RenderSettings::FogDensity>("FogDensity")
        .Field<&RenderSettings::Skybox>("Skybox")
        .Field<&RenderSettings::Lightmaps>("Lightmaps")
        .Method<[]() -> RenderSettings& { return Single<RenderSettings>(); }>("Current");
    DescribeEnum<FogMode>("FogMode");
}

}  // namespace engine
