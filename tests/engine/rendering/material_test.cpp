#include <gtest/gtest.h>

#include "engine/rendering/renderer.h"
#include "engine/rendering/texture.h"

namespace engine {
namespace {

class Materials : public ::testing::Test {
 protected:
    App m_App;
    Ref<Material> m_Shared = new Material(Shader::Find("Engine/Surface"));
};

TEST_F(Materials, AnswerFromTheirShaderUntilTheyAreWritten) {
    EXPECT_EQ(Shader::Find("Custom/Missing"), nullptr);
    new Shader("Custom/Player", {{"_BumpMap", TextureSlot()}, {"_Cutoff", 0.25f}}, 2450);
    Ref<Material> material = new Material(Shader::Find("Custom/Player"));
    EXPECT_EQ(material->ShaderName(), "Custom/Player");
    EXPECT_EQ(material->RenderQueue, 2450);
    EXPECT_TRUE(material->HasProperty("_BumpMap"));
    EXPECT_EQ(material->GetFloat("_Cutoff"), 0.25f);

    Ref<Texture> texture = new Texture(4, 4);
    material->SetTextureOffset("_BumpMap", {0.5f, 0});
    material->SetTexture("_BumpMap", texture);
    material->SetInteger("_ZWrite", 1);
    material->SetKeyword("_EMISSION", true);
    material->SetTag("RenderType", "TransparentCutout");
    EXPECT_FALSE(material->HasProperty("_ZWrite"));

    Ref<Material> copy = new Material(material);
    material->SetInteger("_ZWrite", 0);
    EXPECT_EQ(copy->GetTexture("_BumpMap"), texture);
    EXPECT_EQ(copy->GetTextureOffset("_BumpMap"), Vector2(0.5f, 0));
    EXPECT_EQ(copy->GetTextureTiling("_BumpMap"), Vector2(1, 1));
    EXPECT_EQ(copy->GetInteger("_ZWrite"), 1);
    EXPECT_TRUE(copy->HasKeyword("_EMISSION"));
    EXPECT_EQ(copy->GetTag("RenderType"), "TransparentCutout");
}

TEST_F(Materials, AreSharedUntilARendererAsksForItsOwn) {
    Ref<MeshRenderer> a = SceneObject::Create("a")->Add<MeshRenderer>(),
                      b = SceneObject::Create("b")->Add<MeshRenderer>();
    a->SetMaterials({m_Shared, nullptr});
    b->SetMaterial(m_Shared);
    a->SharedMaterial()->SetColor("_Color", Color::Red);
    EXPECT_EQ(b->SharedMaterial()->GetColor("_Color"), Color::Red);

    Ref<Material> own = a->OwnMaterial();
    EXPECT_NE(own->InstanceId(), m_Shared->InstanceId());
    EXPECT_EQ(a->OwnMaterials(), (std::vector<Ref<Material>>{own, nullptr}));
    own->SetColor("_Color", Color::Blue);
    EXPECT_EQ(b->SharedMaterial()->GetColor("_Color"), Color::Red);

    // What one renderer hands to another is not shared by accident.
    b->SetMaterial(own);
    EXPECT_EQ(b->SharedMaterial(), own);
    EXPECT_NE(b->OwnMaterial(), own);

    DestroyNow(own);
    EXPECT_EQ(a->OwnMaterial(), nullptr);
}

TEST_F(Materials, ASecondSkinIsRefusedAndARemovedOneMakesRoom) {
    Ref<SceneObject> object = SceneObject::Create("body");
    Ref<SkinnedRenderer> skin = object->Add<SkinnedRenderer>();
    EXPECT_TRUE(skin->Switchable());
    EXPECT_EQ(object->Add<SkinnedRenderer>(), nullptr);
    DestroyNow(skin);
    EXPECT_TRUE(object->Add<SkinnedRenderer>());
}

}  // namespace
}  // namespace engine
