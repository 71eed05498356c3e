// Objects that the tables have created ahead of time serve one scene after the other.
#include "core/ioo.h"
#include "engine/widgets/sprite.h"
#include "tables/records/load_order_info.h"
#include "tests/journey/journey.h"
#include "tests/support/tables.h"
#include "world/creation/load_order_manager.h"
#include "world/scene_manager.h"

namespace {

class Preload : public Journey {
 protected:
    // How many sprites of the main screen have a picture.
    static int Pictures() {
        int count = 0;
        for (const auto& sprite :
             Shown("Main/Joystick")->Placement().Parent()->Host().GetAllInChildren<engine::Sprite>(true))
            count += bool(sprite->Atlas());
        return count;
    }
};

}  // namespace

TEST_F(Preload, AMainScreenThatLayReadyKeepsItsPicturesInTheNextScene) {
    CloseNotice();
    AddRow(CLoadOrderInfo{.Id = 99,
                          .Mapdate = 65000,
                          .Type = RESOURCES_TYPE_PANELNAME,
                          .Num = 109,
                          .Occupation = 10000,
                          .Platform = 100});
    Ioo::SceneManager()->LoadOrderMng()->ClearData();
    TypeAccount();
    LogIn();
    CreateRole();
    AwaitWorld();
    int pictures = Pictures();
    EXPECT_GT(pictures, 10);
    for (uint8_t scene : {2, 1}) {
        GoTo(scene);
        EXPECT_EQ(Pictures(), pictures);
    }
}
