/*
 * Steps a CGameObjectState through simulated seconds and checks when its object is shown, hidden
 * and destroyed. The tests set flags and times first, then step the app and look at the object.
 */
#include "effects/game_object_state.h"

#include "engine/animation/simple_animation.h"

namespace {

class GameObjectState : public testing::Test {
 protected:
    GameObjectState() {
        App.SetLayers({"Default", "NotRender", "Effect"});
        Object->SetLayer(2);
        State->m_Animation = Object->Add<engine::SimpleAnimation>();
    }
    // Being seen takes both layer 2, "Effect" in the list above, and an enabled animation.
    bool IsSeen() const { return Object->Layer() == 2 && State->m_Animation->Enabled(); }
    void Activate() {
        Object->SetActive(false);
        Object->SetActive(true);
    }

    engine::App App;
    engine::Ref<engine::SceneObject> Object = engine::SceneObject::Create("Smoke");
    engine::Ref<CGameObjectState> State = Object->Add<CGameObjectState>();
};

}  // namespace

TEST_F(GameObjectState, IsShownAndHiddenAtItsTimes) {
    State->m_bStateShow = State->m_bStateHide = true;
    State->m_fShowTime = 2;
    State->m_fHideTime = 4;
    App.Step(1.0f);
    EXPECT_FALSE(IsSeen());
    App.Step(2, 1);
    EXPECT_TRUE(IsSeen());
    App.Step(2, 1);
    EXPECT_FALSE(IsSeen());

    // Each activation begins anew.
    Activate();
    App.Step(1.0f);
    // Two seconds pass in total but one since this activation, so the show time of 2 is not
    // reached yet.
    Activate();
    App.Step(1.0f);
    EXPECT_FALSE(IsSeen());
    App.Step(1.0f);
    EXPECT_TRUE(IsSeen());
}

TEST_F(GameObjectState, IsDestroyedAfterItsTimeWhateverHappensMeanwhile) {
    State->m_bStateDestroy = true;
    State->m_fDestroyTime = 3;
    App.Step(1.0f);
    Activate();
    // Still there at 1 + 2 = 3 seconds, gone after the fourth.
    App.Step(2, 1);
    EXPECT_TRUE(Object);
    App.Step(1.0f);
    EXPECT_FALSE(Object);
}
