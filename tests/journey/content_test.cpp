// Content that the sample world lacks, and others may have.
#include "actors/agent_player.h"
#include "assets/resource_manager.h"
#include "combat/bullets/air_bullet_pool.h"
#include "combat/bullets/bullet_lib.h"
#include "core/ioo.h"
#include "engine/physics/collider.h"
#include "models/animation/animator_extend.h"
#include "models/animation/animator_extend_manage.h"
#include "sample/server/game.h"
#include "sample/server/subjects.h"
#include "scene/cameras/alter_camera.h"
#include "scene/cameras/camera_rotation.h"
#include "scene/cameras/shown_cameras.h"
#include "scene/touch_input_provider.h"
#include "tables/find.h"
#include "tables/records/panel_name_info.h"
#include "tables/records/shapeshifting_info.h"
#include "tests/journey/journey.h"

namespace {

class OtherContent : public Journey {
 protected:
    void SetUp() override {
        CloseNotice();
        TypeAccount();
        LogIn();
        HideWorldDuring("skill2");
        CreateRole("Mage");
        AwaitWorld();
        Settle(1);
    }
    void TearDown() override { EXPECT_EQ(Failures(), std::vector<std::string>{}); }

    // Figures take the events of a clip when the first of them is made.
    static void HideWorldDuring(const std::string& clip) {
        auto figures = CAnimatorExtendManage::Instance().GetExtension("Figures");
        auto& clips = figures->ExtensionDataList;
        auto& events = std::ranges::find(clips, clip, &CAnimatorExtendData::AnimName)->EventList;
        for (auto [frame, isShown] : {std::pair(2.0f, false), {25.0f, true}}) {
            auto& event = events.emplace_back(std::make_shared<CAnimatorBaseEvent>());
            event->EventType = CAnimatorExecuteType::TypeCameraVisible;
            event->FireTime = frame;
            event->CameraVisible = isShown;
        }
        figures->InitAnimation();
    }
    BulletLib& Bullet(const std::string& name) {
        engine::Ref<BulletLib> found;
        Ioo::ResourceManager()->LoadAssetBullet(
            name, [&](const auto& loaded, const auto&) { found = engine::As<BulletLib>(loaded); }, nullptr);
        Await(name, [&] { return bool(found); });
        return *found;
    }
    static bool SeesWorld() { return ShownCameras::OfWorld()->Active(); }
    void BecomeGiant() {
        World.InGame([](sample::Game& game) { sample::SwitchShape(game, game.Players.front()); });
        Await("the player is a giant", [] { return Me()->IsOtherShape && Me()->LoadFinish && Plays(*Me(), "idle"); });
    }
};

}  // namespace

TEST_F(OtherContent, WhoDiesInASkillThatHidesTheWorldSeesItAgain) {
    Click("Main/Skills/Skill2");
    Await("the skill hides the world", [] { return !SeesWorld(); });
    Kill();
    Await("the player sees it again", SeesWorld);
    GetUp();
    EXPECT_TRUE(SeesWorld());
}

TEST_F(OtherContent, ACharmThatBurstsStrikesEachTime) {
    constexpr int bamboo = 2, vines = 211;
    BulletLib &charm = Bullet("Wind"), &burst = Bullet("Whirl");
    charm.AttackCreateBulletName = "Whirl";
    charm.AttackCreateDamageId = 1;
    burst.BlastOffPoint = ENUM_BULLET_BLAST_OFF_POINT::BULLET_BLAST_OFF_POINT_DEST;
    burst.IsAttackParentObj = true;
    charm.UnitBeHitEffectObj->EffctObjId = 0;
    for (int charms = 0; charms < 5; ++charms) {
        AirBulletPool::CreateBullet(Me(), Actor(bamboo), "Wind", 1, vines);
        Await("the burst strikes", [] { return ShowsEffect("Flash"); });
        Await("that is over", [] { return !ShowsEffect("Flash"); });
    }
}

TEST_F(OtherContent, AGiantWithAViewOfHisOwnIsFreeOfTheCamerasVolume) {
    constexpr int giant = 11;
    auto shape = Row<CShapeshiftingInfo>(giant);
    shape->isSelfView = 1;
    shape->cameraDirection = 90;
    auto box = engine::SceneObject::Create("Volume");
    box->SetActive(false);
    box->Placement().SetPosition(Me()->Position());
    box->Add<engine::BoxCollider>()->SetSize({4, 4, 4});
    box->Add<CCameraRotation>()->m_MainCameraController = Me()->MainCameraController;
    box->SetActive(true);
    auto isCameraFree = [] { return Me()->TouchInput->AlterCamera->WholeUpdateCamera; };
    Await("the volume has the camera", [&] { return !isCameraFree(); });

    BecomeGiant();
    Step(2);
    EXPECT_TRUE(isCameraFree());
    EXPECT_LT(Angle(Me()->Forward(), engine::Vector3::Right), 1);
}

// The panel shows what the player is without the mask. Such a figure has feet, and the village has ground.
TEST_F(OtherContent, AGiantsFigureStandsWhereThePanelSays) {
    constexpr int mage = 102;
    auto place = Row<CUI3dResInfo>(mage);
    place->posX = 50, place->posY = 1, place->posZ = 50;
    BecomeGiant();
    Click("Main/Bag");
    Await("he sees himself", [] { return bool(engine::FindActive("112Mage")); });
    EXPECT_EQ(engine::FindActive("112Mage")->Placement().Position(), place->GetLocalPos());
}
