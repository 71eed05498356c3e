/*
 * Checks how materials answer, are shared, are copied and are read from files. The tests run
 * against an App and a material held by the fixture, which gtest builds anew for each test.
 * Shaders are found by name, materials take their starting values from them, and renderers hand
 * out either the material they share or a copy of their own.
 */
#include <gtest/gtest.h>

#include "engine/rendering/renderer.h"
#include "engine/rendering/texture.h"
#include "tests/support/content.h"
#include "tests/support/log_recorder.h"

namespace engine {
namespace {

class Materials : public ::testing::Test {
 protected:
    App m_App;
    // Declared after m_App because members are built in order and released in reverse: the
    // material needs a running App at both ends.
    Ref<Material> m_Shared = new Material(Shader::Find("Engine/Surface"));
};

TEST_F(Materials, AnswerFromTheirShaderUntilTheyAreWritten) {
    EXPECT_EQ(Shader::Find("Custom/Missing"), nullptr);
    // The pointer is not kept: constructing a shader is enough for Find to give it by name on the
    // next line.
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
    // HasProperty goes by what the shader declares. The value written to _ZWrite is still stored,
    // as the copy below gives back 1.
    EXPECT_FALSE(material->HasProperty("_ZWrite"));

    Ref<Material> copy = new Material(material);
    // Written after the copy was made, so the 1 read from the copy shows that its values are
    // separate.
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

    // The first request puts a copy in the renderer's slot and later ones return that same copy.
    // The empty second slot stays null.
    Ref<Material> own = a->OwnMaterial();
    EXPECT_NE(own->InstanceId(), m_Shared->InstanceId());
    EXPECT_EQ(a->OwnMaterials(), (std::vector<Ref<Material>>{own, nullptr}));
    own->SetColor("_Color", Color::Blue);
    EXPECT_EQ(b->SharedMaterial()->GetColor("_Color"), Color::Red);

    // A material that one renderer hands to another is not shared by accident.
    b->SetMaterial(own);
    EXPECT_EQ(b->SharedMaterial(), own);
    // Although own is itself a copy, it was made for a, so b makes another when asked.
    EXPECT_NE(b->OwnMaterial(), own);

    DestroyNow(own);
    // A destroyed material reads as null; the renderer does not make a new copy in its place.
    EXPECT_EQ(a->OwnMaterial(), nullptr);
}

TEST_F(Materials, AreReadFromFilesWithAStandInForWhatIsMissing) {
    LogRecorder log;
    Bundle& bundle = MakeBundle({
        {"wall.shader", R"({"name": "Custom/Wall", "queue": 2450, "properties": {"_MainTex": "", "_Cutoff": 0.25}})"},
        {"wall.mat", R"({"shader": "Custom/Wall", "keywords": ["_EMISSION"], "tags": {"RenderType": "Opaque"},
            "properties": {"_Color": [1, 0, 0], "_MainTex": {"texture": "gone.png", "tiling": [2, 3]}}})"},
        {"plain.mat", R"({"shader": "Engine/Cutout"})"},
    });
    ASSERT_TRUE(bundle.Load<Shader>("wall"));
    Ref<Material> wall = bundle.Load<Material>("wall");
    ASSERT_TRUE(wall);
    // The queue and _Cutoff are not in wall.mat; they come from its shader.
    EXPECT_EQ(wall->RenderQueue, 2450);
    EXPECT_EQ(wall->GetFloat("_Cutoff"), 0.25f);
    EXPECT_EQ(wall->GetColor("_Color"), Color::Red);
    EXPECT_EQ(wall->GetTextureTiling("_MainTex"), Vector2(2, 3));
    EXPECT_TRUE(wall->HasKeyword("_EMISSION"));
    EXPECT_TRUE(wall->GetTexture("_MainTex"));
    // The one message is for gone.png, which the bundle lacks. The material still loads, keeps its
    // tiling and gets a texture to stand in.
    EXPECT_EQ(log.Texts.size(), 1u);

    // The built-in shaders belong to no bundle.
    Ref<Material> other = new Material(bundle.Load<Material>("plain"));
    bundle.Unload(true);
    EXPECT_EQ(other->ShaderName(), "Engine/Cutout");
}

TEST_F(Materials, ASecondSkinIsRefusedAndARemovedOneMakesRoom) {
    Ref<SceneObject> object = SceneObject::Create("body");
    Ref<SkinnedRenderer> skin = object->Add<SkinnedRenderer>();
    EXPECT_TRUE(skin->Switchable());
    EXPECT_EQ(object->Add<SkinnedRenderer>(), nullptr);
    // DestroyNow takes effect at once, so the next Add succeeds without a frame in between.
    DestroyNow(skin);
    EXPECT_TRUE(object->Add<SkinnedRenderer>());
}

}  // namespace
}  // namespace engine
