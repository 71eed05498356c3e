#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/rendering/material.h"
#include "engine/widgets/atlas.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/sprite.h"
#include "tables/records/alta_info.h"
#include "tests/engine/window/whole_picture.h"
#include "tests/support/tables.h"
#include "ui/widgets/emoji_component.h"
#include "ui/widgets/ui_button_ex.h"
#include "ui/widgets/ui_erase_texture.h"

namespace {

struct WidgetPictures : engine::WholePicture {
    using Color32 = engine::Color32;

    WidgetPictures() {
        m_Root->Add<engine::Panel>();
        m_Root->GetInChildren<engine::Camera>()->Host().Add<engine::EventCamera>();
        m_App.Step();
    }
    static engine::Ref<engine::Texture> Plain(int width, int height, Color32 color) {
        engine::Ref<engine::Texture> texture = new engine::Texture(width, height);
        texture->SetPixels(std::vector(size_t(width * height), color));
        texture->Upload();
        return texture;
    }
    engine::Ref<engine::Picture> AddPicture(Color32 color) {
        auto picture = AddWidget<engine::Picture>(&m_Root->Placement(), {}, 200, 100);
        picture->SetTexture(Plain(200, 100, color));
        return picture;
    }
    void Stroke(engine::Vector2 from, engine::Vector2 to) {
        Fingers.TouchDown(0, from + Middle);
        m_App.Step();
        Fingers.TouchMove(0, to + Middle);
        m_App.Step();
        Fingers.TouchUp(0);
        m_App.Step(2);
    }

    static constexpr engine::Vector2 Middle{Width / 2, Height / 2};
    static constexpr Color32 Red{255, 0, 0}, Behind{0, 0, 255};
    engine::Input& Fingers = engine::Single<engine::Input>();
};

}  // namespace

TEST_F(WidgetPictures, AFingerScratchesACardUntilItIsPutAway) {
    auto picture = AddPicture(Red);
    auto card = picture->Host().Add<CUIEraseTexture>();
    card->m_UITextureMain = picture;
    card->OnEnable();
    card->TargetProgess = 0.5f;
    int reports = 0;
    card->EraseMoveProgress = [&] { ++reports; };

    Stroke({150, 25}, {-150, 25});
    Draw();
    EXPECT_EQ(At(0, 25), Behind);
    EXPECT_EQ(At(0, -25), Red);
    EXPECT_NEAR(card->GetProgress(), 0.4f, 0.01f);
    EXPECT_EQ(reports, 0);
    Stroke({-90, -25}, {90, -25});
    EXPECT_EQ(reports, 1);

    card->EraseMoveProgress = [&] { card->SetEnabled(false); };
    Stroke({}, {5, 0});
    Draw();
    EXPECT_EQ(At(0, 25), Red);
    EXPECT_EQ(card->GetProgress(), 0);
}

TEST_F(WidgetPictures, ABrushMayBeGreaterThanTheScreen) {
    auto picture = AddPicture(Red);
    auto card = picture->Host().Add<CUIEraseTexture>();
    card->m_UITextureMain = picture;
    card->m_iBrushSize = std::numeric_limits<int>::max();
    card->OnEnable();
    Stroke({}, {5, 0});
    EXPECT_GT(card->GetProgress(), 0.9f);
}

TEST_F(WidgetPictures, ASlicedCardIsScratchedThroughItsMaterial) {
    auto picture = AddPicture(Red);
    picture->SetType(engine::SpriteType::Sliced);
    picture->SetBorder({10, 10, 20, 20});
    picture->SetMaterial(new engine::Material(engine::Shader::Find("Engine/Scratch")));
    auto card = picture->Host().Add<CUIEraseTexture>();
    card->m_UITextureMain = picture;
    card->OnEnable();
    Stroke({-50, 25}, {50, 25});
    Draw();
    EXPECT_EQ(picture->Material()->GetVector("_Pos"), engine::Vector4(0.05f, 0.1f, 0.1f, 0.2f));
    EXPECT_EQ(At(0, 25), Behind);
    EXPECT_EQ(At(0, -25), Red);
    card->SetEnabled(false);
    Draw();
    EXPECT_EQ(At(0, 25), Red);
}

TEST_F(WidgetPictures, APressedButtonIsDarker) {
    auto& button = AddPicture(Red)->Host();
    button.Add<engine::BoxCollider>()->SetSize({200, 100, 0});
    button.Add<CUIButtonEx>();
    Fingers.TouchDown(0, Middle);
    m_App.Step(10);
    Draw();
    EXPECT_NEAR(At(0, 0).r, 204, 1);
    Fingers.TouchUp(0);
    m_App.Step(10);
    Draw();
    EXPECT_EQ(At(0, 0), Red);
}

TEST_F(WidgetPictures, AnEmojiStandsBetweenTheWords) {
    AddText(1, "#0001");
    AddRow(CFace{.Id = 1, .MemberNum = 1, .PictureStart = 5});
    auto label = AddWidget<engine::Label>(&m_Root->Placement(), {}, 400, 60);
    label->SetFontSize(50);
    label->Host().Add<EmojiComponent>()->SetText("oo#0001oo");

    auto atlas = engine::SceneObject::Create("Faces")->Add<engine::Atlas>();
    atlas->Texture = Plain(8, 8, Red);
    atlas->Sprites.push_back({"smile", 0, 0, 8, 8, {}, {}});
    auto sprite = label->Host().GetInChildren<engine::Sprite>();
    sprite->SetAtlas(atlas);
    sprite->SetSpriteName("smile");
    Draw();
    auto count = [&](int left, int right, Color32 color) {
        int found = 0;
        for (int x = left; x < right; ++x) found += At(x, -5) == color;
        return found;
    };
    EXPECT_EQ(count(-20, 20, Red), 40);
    EXPECT_GT(count(-100, -25, {255, 255, 255}), 0);
    EXPECT_GT(count(25, 100, {255, 255, 255}), 0);
}
