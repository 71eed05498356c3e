/*
 * Plays effects frame by frame and reads the results from their materials and particle systems. A
 * test describes a component as JSON; Make puts it into a template beside a particle system,
 * creates the object and keeps it in the fixture. Stepping the application then moves the
 * animation, and Reuse hides and shows the object to begin another life. The central distinction
 * is between the shared material, which the template hands to its copies, and the effect's own,
 * which most components animate.
 */
#include "effects/effect_helpers.h"
#include "effects/particle_effect.h"
#include "effects/particle_effect_ex.h"
#include "effects/particle_resolution.h"
#include "effects/particle_update_color.h"
#include "effects/particle_update_order.h"
#include "effects/particle_update_ui_position.h"
#include "effects/particle_update_uv.h"
#include "engine/assets/instantiate.h"
#include "engine/input/screen.h"
#include "engine/particles/particle_system.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/widget_root.h"
#include "exposed.h"
#include "tests/support/animation.h"
#include "tests/support/cameras.h"
#include "tests/support/content.h"
#include "tests/support/log_recorder.h"
#include "tests/support/scripts.h"

using engine::Ref;
using engine::SceneObject;

namespace {

class Animators : public testing::Test {
 protected:
    Animators() {
        ExposeGame();
        // The clock is already at 5 when an effect is made, so one that counted from zero instead
        // of from its own start would be found out.
        App.Step(5.0f);
    }
    // An effect with one component, authored as in a template.
    template <class T>
    Ref<T> Make(const std::string& component) {
        // The text goes in right after the "class" key: it begins with the quoted class name, and
        // further fields may follow. It can also close its object and open another, which gives
        // the effect two components.
        auto made =
            MakeTemplate(R"({"name": "Glow", "components": [{"class": "ParticleSystem", "StartSize": 2}, {"class": )" +
                         component + "}]}");
        // Set on the template before the copy is made, so the copy starts out with the shared
        // material.
        made->Get<engine::ParticleSystem>()->SetMaterial(Shared);
        Object = engine::Instantiate(made);
        Particles = Object->Get<engine::ParticleSystem>();
        return Object->Get<T>();
    }
    engine::Material& Own() { return *Particles->OwnMaterial(); }
    void Reuse() {
        Object->SetActive(false);
        Object->SetActive(true);
    }

    engine::App App;
    LogRecorder Errors{engine::LogKind::Error};
    Ref<engine::Material> Shared = new engine::Material(engine::Shader::Find("Engine/Particle"));
    Ref<SceneObject> Object;
    Ref<engine::ParticleSystem> Particles;
};

}  // namespace

TEST_F(Animators, ACurveRunsAgainAndAgainAfterItsDelayOnTheEffectsOwnMaterial) {
    Make<CParticleEffect>(R"("CParticleEffect", "m_fDelayLastTime": 1, "m_TypeEffectAlpha": true, "m_TimeAlpha": 2,
        "m_vecAlphaRange": [0, 1], "m_TypeEffectUV": true, "m_EMoveEffect": "TypeY", "m_vecUVSpeed": [3, 2])");
    // The first three frames cover the delay and the start. Then half a second of a 2 second
    // period adds 0.25. The seventh frame completes the period and only begins the next one, so
    // 0.75 stands still once before 0.25 comes again.
    for (float alpha : {1.0f, 1.0f, 1.0f, 0.25f, 0.5f, 0.75f, 0.75f, 0.25f}) {
        App.Step(0.5f);
        EXPECT_NEAR(Own().GetColor("_TintColor").a, alpha, 1e-4f) << App.Clock.Now();
    }
    EXPECT_EQ(Own().GetTextureOffset("_MainTex"), engine::Vector2(0, 18));
    // Had the curve written to the shared material, other effects that use it would fade too.
    EXPECT_EQ(Shared->GetColor("_TintColor").a, 1);
    EXPECT_TRUE(Errors.Texts.empty());

    Make<CParticleEffect>(R"("CParticleEffect", "m_IndexMaterial": 1, "m_TypeEffectRoration": true)");
    App.Step();
    EXPECT_TRUE(Errors.Has("当前材质没有索引::::1"));
    // With no second material to work on, the rotation is not switched on.
    EXPECT_EQ(Own().GetFloat("_IsOpenSpeed"), 0);
}

TEST_F(Animators, EachTrackHasItsOwnPeriodAndRange) {
    // The y of 7 must survive, since the curve moves x alone.
    Shared->SetTextureOffset("_MainTex", {0, 7});
    Make<CParticleEffect>(R"("CParticleEffect", "m_TypeEffectRoration": true, "m_vecUVRotationSpeed": 3,
        "m_TypeEffectScale": true, "m_vecScaleRange": [1, 5],
        "m_TypeEffectColor": true, "m_TimeColor": 2, "m_ColorFrom": [1, 0, 0, 1], "m_ColorTo": [0, 0, 1, 1],
        "m_TypeEffectAlpha": true, "m_TimeAlpha": 4, "m_vecAlphaRange": [1, 0],
        "m_TypeEffectAmount": true, "m_TimeAmount": 8, "m_vecAmountRange": [8, 0],
        "m_TypeEffectCurveUV": true, "m_EMoveEffectCurveUV": "TypeX", "m_vecSpeedCurveUV": [10, 10])");
    // The first frame begins the periods; those of a second begin again in the fifth.
    const struct {
        int frames;
        float seconds, scale, offset;
    } moments[] = {{3, 0.5f, 3, 5}, {2, 1, 4, 7.5f}, {1, 1.25f, 2, 2.5f}};
    for (const auto& at : moments) {
        SCOPED_TRACE(at.seconds);
        App.Step(at.frames, 0.25f);
        EXPECT_FLOAT_EQ(Own().GetFloat("_Scale"), at.scale);
        EXPECT_FLOAT_EQ(Own().GetFloat("_Amount"), 8 - at.seconds);
        // Red turns into blue within 2 seconds. The alpha comes from its own track of 4 seconds,
        // not from the two colours, whose alpha is 1 throughout.
        EXPECT_EQ(Own().GetColor("_TintColor"),
                  engine::Color(1 - at.seconds / 2, 0, at.seconds / 2, 1 - at.seconds / 4));
        EXPECT_EQ(Own().GetTextureOffset("_MainTex"), engine::Vector2(at.offset, 7));
    }
    EXPECT_EQ(std::tuple(Own().GetFloat("_Speed"), Own().GetFloat("_IsOpenSpeed"), Own().GetFloat("_IsOpenScale")),
              std::tuple(3.0f, 1.5f, 1.5f));
}

TEST_F(Animators, AnEffectFacesTheCameraAndPlaysItsStateInEveryLife) {
    auto camera = AddMainCamera();
    auto player =
        Make<CEffectPlayAnim>(R"("CEffectLookAtCamera"}, {"class": "CEffectPlayAnim", "AnimationName": "Burst")");
    player->AnimatorComp = AddMachine(Object, {new engine::Clip("Rest", 1), new engine::Clip("Burst", 1)});
    // Both places are 5 away from the effect, so dividing by 5 gives the unit direction. The
    // second lies straight below, where the view runs along the usual up axis.
    for (engine::Vector3 place : {engine::Vector3(3, 0, 4), {0, -5, 0.0f}}) {
        camera->Placement().SetPosition(place);
        App.Step(2, 0.1f);
        EXPECT_EQ(Object->Placement().Forward(), place / 5);
        EXPECT_EQ(player->AnimatorComp->CurrentState().NameHash, engine::StateHash("Burst"));
        // Two frames of 0.1 seconds have passed in this life. A state that ran on from the life
        // before would be further along.
        EXPECT_LT(player->AnimatorComp->CurrentState().NormalizedTime, 0.25f);
        Reuse();
    }
}

TEST_F(Animators, AnEffectThatBeganWhileTheCameraWasOffFacesItLater) {
    // No camera exists during the first frames, so the component has to look for one again later.
    Make<CEffectLookAtCamera>(R"("CEffectLookAtCamera")");
    App.Step(2, 0.1f);
    AddMainCamera()->Placement().SetPosition({5, 0, 0});
    App.Step(2, 0.1f);
    EXPECT_EQ(Object->Placement().Forward(), engine::Vector3(1, 0, 0));
}

TEST_F(Animators, ASingleRunMovesTheNamedPropertyEachTimeThatTheEffectIsShown) {
    const struct {
        std::string name;
        float amount;
        engine::Vector2 offset;
    } cases[] = {{"_Amount", 3, {}}, {"_Mask|UV|Y", 0, {0, 3}}, {"_Mask|UV|XY", 0, {3, 3}}, {"_Mask|UV", 0, {}}};
    for (const auto& c : cases) {
        Make<CParticleEffectEx>(R"("CParticleEffectEx", "m_isLoop": false, "m_fDelayLastTime": 0.5,
            "m_vecScaleRange": [0, 4], "m_valueName": ")" +
                                c.name + "\"");
        for (int life = 1; life <= 2; ++life, Reuse()) {
            // After three frames, two of them spent on the delay, a third of the final value is
            // reached, here 1. Four more frames finish the run, and another four must change
            // nothing, because it does not loop.
            for (auto [frames, share] : {std::pair(3, 1 / 3.0f), {4, 1}, {4, 1}}) {
                App.Step(frames, 0.25f);
                // Both properties are checked in every case, so a run that moves the wrong one is
                // noticed too.
                EXPECT_NEAR(Own().GetFloat("_Amount"), c.amount * share, 1e-4f) << c.name << life;
                EXPECT_LT((Own().GetTextureOffset("_Mask") - c.offset * share).Length(), 1e-4f) << c.name << life;
            }
        }
    }
}

TEST_F(Animators, AScriptCanStartASingleRunAgain) {
    auto animator = Make<CParticleEffectEx>(
        R"("CParticleEffectEx", "m_isLoop": false, "m_vecScaleRange": [0, 4], "m_valueName": "_Amount")");
    Give("run", animator);
    for (const char* start : {"run.Enabled = true", "run:InitMaterial()"}) {
        App.Step(8, 0.25f);
        // A finished single run switches its component off. Enabling it again is therefore one way
        // to start over, and InitMaterial is the other.
        EXPECT_FALSE(animator->Enabled());
        float last = Own().GetFloat("_Amount");
        EXPECT_GT(last, 2);
        RunScript(start);
        App.Step(1, 0.25f);
        // Lower than the resting value after one frame: the run has begun again from the start
        // instead of staying at its end.
        EXPECT_LT(Own().GetFloat("_Amount"), last) << start;
    }
}

// Wings dissolve in such a run.
TEST_F(Animators, ARunThatTheTemplateHasSwitchedOffDoesNotBeginByItself) {
    auto animator = Make<CParticleEffectEx>(
        R"("CParticleEffectEx", "enabled": false, "m_isLoop": false, "m_vecScaleRange": [0, 4], "m_valueName": "_Amount")");
    // The comma lets the frames pass first; the value returned is the one read afterwards.
    auto amountLater = [&] { return App.Step(8, 0.25f), Own().GetFloat("_Amount"); };
    EXPECT_EQ(amountLater(), 0);
    for (int death = 0; death < 2; ++death) {
        // PlayAgain starts the run even though the template has the component switched off.
        animator->PlayAgain();
        EXPECT_GT(amountLater(), 2);
        Reuse();
        // Puts the amount back to zero without starting a run, unlike in the test above, where the
        // template leaves the component on. The second round shows that PlayAgain still works
        // after this.
        animator->InitMaterial();
        EXPECT_EQ(amountLater(), 0);
    }
}

TEST_F(Animators, AProgressGlidesToItsTarget) {
    auto progress = Make<CParticleUpdateUV>(R"("CParticleUpdateUV", "m_ListProgress": [
        {"m_ETextureType": "TypeMaskAlpha", "m_TPosOffsetType": "TypeX", "m_VecRange": [1, 2]}])");
    progress->m_RenderObject = Particles;
    App.Step();
    progress->UpdateUVProgress(0.5f);
    App.Step(300);
    // Half of the range from 1 to 2 is 1.5, and the offset is still on its way there.
    EXPECT_NEAR(Own().GetTextureOffset("_Mask").x, 1.3f, 0.01f);
    App.Step(100, 1.0f);
    // Even after 100 long frames it may rest just short of 1.5. Long frames must not carry it past
    // the target.
    EXPECT_NEAR(Own().GetTextureOffset("_Mask").x, 1.4995f, 0.0005f);
    EXPECT_TRUE(Errors.Texts.empty());
}

TEST_F(Animators, APaletteColoursParticlesAtOnceAndMeshesAtTheNextUse) {
    auto palette = Make<CParticleUpdateColor>(R"("CParticleUpdateColor", "m_CurrentIndex": 0,
        "m_ListAllColor": [[1, 0, 0, 1], [0, 1, 0, 1]])");
    // The empty entry must be passed over without harm.
    palette->m_ListAllParticleSystem = {nullptr, Particles};
    palette->m_ListRenderModel = {Particles};
    Particles->StartColor.a = 0.5f;
    App.Step();
    // Only 0 and 1 exist. The call is reported and the first colour stays.
    palette->UpdateColor(2);
    EXPECT_TRUE(Errors.Has(":::m_CurrentIndex:::2:::::Is ERROR::::"));
    // The particles take the palette's colour but keep their own alpha of 0.5.
    EXPECT_EQ(Particles->StartColor, (engine::Color{1, 0, 0, 0.5f}));
    palette->UpdateColor(1);
    // The mesh list reaches the shared material, which is still red: the new colour is written
    // only when the object is shown again.
    EXPECT_EQ(Shared->GetColor("_TintColor").r, 1);
    Reuse();
    EXPECT_EQ(Shared->GetColor("_TintColor"), (engine::Color{0, 1, 0, 1}));
}

TEST_F(Animators, OrdersAndSizesCountFromTheFirstOnes) {
    auto part = Make<CParticleResolution>(R"("CParticleResolution")");
    part->m_particleObjectList = {Particles};
    Particles->SortingOrder = 2;
    auto order = Object->Add<CParticleUpdateOrder>();
    order->m_AddOrderValue = 1;
    const struct {
        int order, width;
        float size;
    } cases[] = {{10, 2160, 1.7778f}, {20, 1440, 2.6667f}};
    for (const auto& c : cases) {
        engine::Single<engine::Screen>().Width = c.width;
        order->SetStartSortingOrder(c.order);
        Reuse();
        App.Step();
        // The given order is added to the first one, 2. The second round must therefore give 22
        // and not build on the 12 of the first.
        EXPECT_EQ(Particles->SortingOrder, c.order + 2);
        // The size is the first one, 2, times 1920 over the width: 3840 / 2160 and 3840 / 1440.
        // Starting from the size already changed would give another result in the second round.
        EXPECT_NEAR(Particles->StartSize, c.size, 1e-3f);
    }
}

TEST_F(Animators, AnEffectIsCutOffByTheListThatItStandsIn) {
    auto root = SceneObject::Create("Root");
    root->Add<engine::WidgetRoot>();
    auto list = SceneObject::Create("List", &root->Placement())->Add<engine::Panel>();
    list->SetClipping(engine::Clipping::Soft);
    list->SetBaseRegion({0, 0, 400, 300});
    // A panel without clipping between the effect and the list. The search for the area has to go
    // past it.
    auto row = SceneObject::Create("Row", &list->Placement())->Add<engine::Panel>();
    auto part = Make<CParticleUpdateUIPosition>(R"("CParticleUpdateUIPosition")");
    part->m_ListParticleSystem = {Object};
    Object->Placement().SetParent(&row->Placement());
    App.Step();
    // The state is 0 while a list cuts the effect off and 1.5 once nothing does, as the last check
    // shows.
    EXPECT_EQ(Own().GetFloat("_bClipState"), 0);
    // The region of 400 by 300 is centred, so its left edge is at -200 and its top at 150. Divided
    // by 540 these are -0.3704 and 0.2778.
    EXPECT_NEAR(Own().GetVector("_Area").x, -0.3704f, 1e-4f);
    EXPECT_NEAR(Own().GetVector("_Area").w, 0.2778f, 1e-4f);

    list->SetClipOffset({200, 0});
    // Moving the clip by 200 brings the left edge to 0, and the material follows without a step.
    EXPECT_NEAR(Own().GetVector("_Area").x, 0, 1e-4f);
    Object->SetActive(false);
    list->SetClipOffset({});
    // A hidden effect no longer follows its list, so the area stays as it was.
    EXPECT_NEAR(Own().GetVector("_Area").x, 0, 1e-4f);
    Object->Placement().SetParent(&root->Placement());
    Object->SetActive(true);
    // Showing the effect makes it look for its list anew. Below the root there is none, so the
    // clipping is switched off.
    EXPECT_EQ(Own().GetFloat("_bClipState"), 1.5f);
}
