// The small components of the panels' templates.
#include <gtest/gtest.h>

#include "core/constants.h"
#include "engine/assets/instantiate.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/particles/particle_system.h"
#include "engine/widgets/atlas.h"
#include "engine/widgets/label.h"
#include "engine/widgets/panel.h"
#include "tests/support/content.h"
#include "tests/support/panels.h"
#include "ui/screen_ratio.h"
#include "ui/ui_anchor_adaptive.h"
#include "ui/ui_atlas_manager.h"
#include "ui/ui_loading_sprite.h"
#include "ui/ui_localiztion.h"
#include "ui/ui_tooltip.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

static void SetScreen(int width, int height) {
    engine::Single<engine::Screen>().SetSize(width, height, false);
}

TEST(ScreenRatio, CoversWhatLiesBesideTheDesign) {
    const struct {
        int width, height;
        bool isWide;
        int border;
        float edge;
    } screens[] = {{1920, 1080, true, 2, -960}, {1024, 768, false, 362, 720}, {2400, 1080, true, 482, -1200}};
    for (const auto& [width, height, isWide, border, edge] : screens) {
        engine::App app;
        SetScreen(width, height);
        auto component = SceneObject::Create("Borders")->Add<CUIAnchorAdaptive>();
        component->m_UIRoot = SceneObject::Create("Root")->Add<engine::WidgetRoot>();
        component->m_UISpriteAdaptiveRight = SceneObject::Create("Right")->Add<engine::Sprite>();
        component->m_UISpriteAdaptiveTop = SceneObject::Create("Top")->Add<engine::Sprite>();
        app.Step();
        const engine::Sprite& shown = isWide ? *component->m_UISpriteAdaptiveRight : *component->m_UISpriteAdaptiveTop;
        const engine::Sprite& other = isWide ? *component->m_UISpriteAdaptiveTop : *component->m_UISpriteAdaptiveRight;
        EXPECT_TRUE(shown.Enabled() && !other.Enabled()) << width;
        EXPECT_EQ(isWide ? shown.Width() : shown.Height(), border);
        Vector3 position = shown.Placement().LocalPosition();
        EXPECT_NEAR(isWide ? position.x : position.y, edge, 0.01f);

        component->ShowScreenBorder(false);
        EXPECT_FALSE(shown.Enabled());
        Constants::Instance().IsS8Resolution = true;
        component->ShowScreenBorder(true);
        EXPECT_FALSE(shown.Enabled());
    }
}

TEST(ScreenRatio, FitsObjectsToTheScreen) {
    const struct {
        int width, height;
        MyStrech::Agin agin;
        float scale, effectScale;
        Vector3 position;
    } screens[] = {{1920, 1080, MyStrech::Agin::Center, 2, 1, {1, 0, 0}},
                   {2400, 1080, MyStrech::Agin::Center, 2, 1, {}},
                   {2400, 1080, MyStrech::Agin::Width, 2.5f, 1, {}},
                   {1440, 1080, MyStrech::Agin::Center, 1.5f, 0.75f, {2, 0, 0}},
                   {1440, 1080, MyStrech::Agin::Height, 2, 0.75f, {2, 0, 0}}};
    for (const auto& [width, height, agin, scale, effectScale, position] : screens) {
        engine::App app;
        auto object = SceneObject::Create("Stretched");
        auto stretch = object->Add<MyStrech>();
        stretch->agin = agin;
        stretch->scale_base = 2;
        object->Add<CUIFixedPos>()->aspectRatio1LocalPos = {{1, 0, 0}, {2, 0, 0}};
        auto effect =
            SceneObject::Create("Effect", &SceneObject::Create("Root")->Add<engine::WidgetRoot>()->Placement());
        effect->Add<engine::ParticleSystem>();
        effect->Add<UIParticleResolutionAdaptive>();
        SetScreen(width, height);
        app.Step();
        EXPECT_FLOAT_EQ(object->Placement().LocalScale().y, scale) << width;
        EXPECT_FLOAT_EQ(effect->Placement().LocalScale().x, effectScale) << width;
        EXPECT_EQ(object->Placement().LocalPosition(), position) << width;
    }
}

TEST(ScreenRatio, KeepsTheWindowOfAPanelInPlace) {
    engine::App app;
    auto object = SceneObject::Create("Scrolled");
    auto panel = object->Add<engine::Panel>();
    object->Add<CUIKeepOffset>();
    object->Placement().SetLocalPosition({0, 30, 0});
    app.Step();
    EXPECT_EQ(panel->ClipOffset(), engine::Vector2(0, -38));
}

TEST(Localization, FillsLabelsFromTheTextTable) {
    engine::App app;
    AddText(5, "bag");
    RunScript("");
    auto object = engine::Instantiate(MakeTemplate(R"({"name": "Title", "components": [
        {"class": "Label", "Text": "old"}, {"class": "CUILocaliztion", "m_iLabelID": 5}]})"));
    auto label = object->Get<engine::Label>();
    EXPECT_EQ(label->Text(), "bag");
    object->Get<CUILocaliztion>()->m_iLabelID = 6;
    object->Get<CUILocaliztion>()->SetLabelContent();
    EXPECT_EQ(label->Text(), "");
}

TEST(LoadingSprite, LightsADotForEveryTwentieth) {
    engine::App app;
    auto ring = SceneObject::Create("Ring");
    for (int i = 0; i < 20; ++i) SceneObject::Create(std::to_string(i), &ring->Placement());
    auto sprite = ring->Add<CUILoadingSprite>();
    sprite->m_spriteProgress = ring->Add<engine::ProgressBar>();
    app.Step();
    for (auto [value, lit] : {std::pair(0.0f, 0), {0.01f, 1}, {0.5f, 10}, {0.52f, 11}, {1.0f, 20}}) {
        sprite->m_spriteProgress->SetValue(value);
        sprite->InitShow();
        int active = 0;
        for (const auto& dot : ring->Placement().Children()) active += dot->Host().Active();
        EXPECT_EQ(active, lit) << value;
    }
}

TEST(LoadingSprite, ShowsThePercentOfABarThatAnotherOneFollows) {
    engine::App app;
    RunScript("");
    auto object = engine::Instantiate(MakeTemplate(R"({"components": [{"class": "ProgressBar", "Changed": {"Methods": [
            {"Target": "T/Text", "Method": "GetProgressValue"}, {"Target": "T/Twin", "Method": "SetProgressBarValueSame"}]}}],
        "children": [{"name": "Text", "components": [{"class": "CUILoadingSprite", "m_Label": "T/Text"}, {"class": "Label"}]},
                     {"name": "Twin", "components": [{"class": "CUIKeepLoadValue"}, {"class": "ProgressBar"}]}]})",
                                                   "T"));
    app.Step();
    object->Get<engine::ProgressBar>()->SetValue(0.426f);
    EXPECT_EQ(object->GetInChildren<engine::Label>()->Text(), "43");
    EXPECT_EQ(object->Find("Twin")->Get<engine::ProgressBar>()->Value(), 0.426f);
}

class Tooltips : public testing::Test, protected PanelShell {};

TEST_F(Tooltips, AreShownByTheScriptsOneAtATime) {
    RunScript(R"(
        a, b = CUITooltip.Get(SceneObject.New('A')), CUITooltip.Get(SceneObject.New('B'))
        a.data, b.data = 'a', 'b'
        CUITooltip.onTooltip = function(tooltip, visible)
            calls[#calls + 1] = tooltip.data .. (visible and '+' or '-')
        end)");
    auto tooltip = [](const char* name) { return engine::FindActive(name)->Get<CUITooltip>(); };
    engine::Single<engine::Input>().MouseMove({5, 5});
    tooltip("A")->OnClick();
    tooltip("B")->OnClick();
    EXPECT_EQ(TakeCalls(), "a+ a- b+");
    tooltip("A")->Host().SetActive(false);
    EXPECT_EQ(TakeCalls(), "");
    tooltip("B")->Host().SetActive(false);
    EXPECT_EQ(TakeCalls(), "b-");
    EXPECT_FALSE(CUITooltip::current());
}

TEST_F(Tooltips, CloseTheirPanelWhenItIsNotWantedAnyMore) {
    AddPanels({{200, "Tip"}, {201, "Other"}});
    auto tooltip = CUITooltip::Get(SceneObject::Create("A"));
    tooltip->panelId = 201;
    CUITooltip::ShowTooltip(tooltip);
    for (int panel : {200, 201}) {
        Create(panel);
        Panels->GetPanel(panel)->Add<CUITooltipPanel>();
    }
    App.Step();
    EXPECT_EQ(Open(), std::vector{201});
}

class Atlases : public testing::Test, protected PanelShell {};

TEST_F(Atlases, AreLoadedOnceUntilTheSceneChanges) {
    std::string bundle = AssetPath::GetAssetBundleName("AllPrefabs/Atlases/Items");
    WriteBundle(bundle, "Items.prefab", R"({"name": "Items", "components": [{"class": "Atlas"}]})");
    auto manifest = std::make_shared<CAssetManifest>();
    AddEntry(*manifest, bundle);
    Assets->SaveAssetData(manifest, nullptr);
    auto atlases = Panels->GetUIAtlasManager();
    Ref<engine::Atlas> first = atlases->GetAssetAltas("Items");
    ASSERT_TRUE(first);
    EXPECT_EQ(atlases->GetAssetAltas("Items"), first);
    EXPECT_FALSE(atlases->GetAssetUIFont("Items"));
    EXPECT_FALSE(atlases->GetAssetAltas("Missing"));
    atlases->ClearData();
    EXPECT_FALSE(first);
    EXPECT_TRUE(atlases->GetAssetAltas("Items"));
}
