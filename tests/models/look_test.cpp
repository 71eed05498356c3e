/*
 * Dresses figures in clothes, hair, wings, weapons and glowing effects in a small test world, then
 * compares what is shown and how many models are still lent out. A test sets load delays first,
 * asks for parts next and then advances time with Step, since delayed loads arrive during steps.
 * Dressing repeats its cases for several load orders, Outfit looks at fitting and merging, Suit
 * extends Outfit to monsters, and Glow follows effects on weapons and wings. Actors are looked up
 * by the shared Crid, so tests that reuse it for a second actor destroy the first one before.
 */
#include <cstdlib>

#include "combat/buffer_property_effect.h"
#include "engine/assets/instantiate.h"
#include "engine/cameras/camera.h"
#include "engine/input/screen.h"
#include "engine/rendering/blob_shadow.h"
#include "engine/window/window.h"
#include "features/fashion_manager.h"
#include "features/player_setting_manager.h"
#include "models/look/equip_effect_manager.h"
#include "models/player_wing.h"
#include "scene/map_manager.h"
#include "tables/all_records.h"
#include "tables/records/buff_info.h"
#include "tables/records/equip_force.h"
#include "tests/models/model_world.h"
#include "tests/support/animation.h"
#include "world/command_records.h"

using engine::SceneObject;
using engine::SkinnedRenderer;
using MeshState = CCombineSkinnedMeshRender::EMeshState;

namespace {

// What Shown reports for a skin made by merging. A merge may cover only some of the parts: where
// body and hair cannot join, the sword alone still gets this name.
constexpr const char* Merged = "Player::::2|Engine/Character";

// Each test below runs once per load order, so its result must not depend on which group of models
// arrives first or whether one arrives at all.
struct Dressing : AnyLoadOrder {};
INSTANTIATE_TEST_SUITE_P(Loads, Dressing, LoadOrders());

TEST_P(Dressing, EndsWithThePartsThatWereAskedForLast) {
    auto player = Spawn(false);
    Delay({"Mail", "Curls", "Crow"}, {"Robe", "Helm", "Swan"});
    // Each slot is asked for twice without a step in between, so both loads of a slot are under
    // way together and the later request has to win whatever the order of arrival.
    for (int model : {Mail, Hair, Crow, Robe, Helmet, Swan}) Look().SetChangeEquip(model);
    Step(12);
    EXPECT_EQ(Shown(player->Host()), (Names{"Robe", "Helm"}));
    // The helmet's skin must follow the player's own head bone, not a bone that came with the
    // helmet's model.
    EXPECT_EQ(player->Host().Find("hair")->Get<SkinnedRenderer>()->Bones.at(1),
              &player->Host().Find("Bip001/Bip001 Head")->Placement());
    EXPECT_EQ(player->PlayerWingOpen->ModelResInfo->ModelID, Swan);
    // A single child means that Crow does not hang on the back beside Swan.
    EXPECT_EQ(player->Host().Find("Bip001/CB_gen")->Placement().ChildCount(), 1);
    // Parts that lost against a later request must be returned even if they arrived after it.
    EXPECT_EQ(InUse("Mail") + InUse("Curls") + InUse("Crow"), 0);

    Scene->Objects.DestroySceneObj(Crid);
    EXPECT_EQ(AllInUse(), 0);
}

TEST_P(Dressing, GivesEverythingBackWhenTheActorIsReleasedMeanwhile) {
    Spawn(false);
    Delay({"Mail", "Kite"}, {"Swan", "Helm"});
    for (int model : {Mail, Swan, Helmet}) Look().SetChangeEquip(model);
    Look().AddFlyItem(Kite);
    // No step has run since the requests, so the delayed parts arrive in the following steps for
    // an actor that is already gone.
    Scene->Objects.DestroySceneObj(Crid);
    Step(12);
    EXPECT_EQ(AllInUse(), 0);

    // The next player on this model does not count as wearing the parts that never came.
    auto next = Spawn(false);
    Look().SetChangeEquip(Helmet);
    Step(6);
    EXPECT_EQ(Shown(next->Host()).at(1), "Helm");
    EXPECT_FALSE(next->PlayerWingOpen);
}

// The figure here is built by hand with only a wing bone and the dressing component. No player is
// spawned, so nothing but the end of the model itself can trigger the return of its parts.
TEST_P(Dressing, OfAModelInAPanelGivesEverythingBackAtItsEnd) {
    Publish();
    auto model = SceneObject::Create("Model");
    SceneObject::Create("CB_gen", &model->Placement());
    auto look = model->Add<CPlayerChangeEquip>();
    Delay({"Crow", "Mail"}, {"Swan"});
    Scene->UserInfo()->RoleAttribute->WingModelID = Swan;
    look->SetUIFashion(FT_Wing, Crow, true);
    // Taking off the fashion wing with 0 falls back to the wing in the role's attributes, which is
    // Swan. Crow may still be loading at this point and must not replace it later.
    look->SetUIFashion(FT_Wing, 0, true);
    Step(12);
    auto wing = model->GetInChildren<CPlayerWing>();
    EXPECT_EQ(wing->ModelResInfo->ModelID, Swan);
    EXPECT_EQ(wing->Placement().LocalPosition().x, 10000);
    EXPECT_EQ(wing->Host().Layer(), App.LayerNumber("UI(3D)"));

    look->SetChangeEquip(Mail);
    // Mail was asked for just before, so this also covers a part whose load is still open when the
    // model ends.
    engine::DestroyNow(model);
    Step(12);
    // The wing hung below the destroyed model but must survive it, because it goes back for reuse
    // instead of dying with its parent.
    EXPECT_TRUE(wing);
    EXPECT_EQ(AllInUse(), 0);
}

TEST_P(Dressing, ColoursTheHairThatWasAskedForBeforeTheColour) {
    AddHairColours();
    auto player = Spawn(false);
    Delay({"Red"}, {"Blue"});
    // The hair itself has to arrive in every run or there would be nothing to colour, so Never is
    // replaced by a delay of 1. The colour may still come before the hair.
    Delays["Curls"] = GetParam().First == Never ? 1 : GetParam().First;
    for (int model : {Hair, Red, Blue}) Look().SetChangeEquip(model);
    Step(14);
    auto hair = player->Host().Find("hair")->Get<SkinnedRenderer>();
    EXPECT_EQ(hair->Mesh->Name, "Curls");
    EXPECT_EQ(hair->SharedMaterial()->Name, "Blue");
}

// A player with clothes, helmet and sword, the three parts that the merging tests join and take
// apart again.
struct Outfit : ModelWorld {
    Ref<AgentPlayer> DressUp() {
        auto player = Spawn(false);
        for (int model : {Mail, Helmet, Sword}) Look().SetChangeEquip(model);
        Step(2);
        return player;
    }
    // The hair colours have no texture.
    static void MakeMergeable(engine::Material& colour) {
        // The merged atlas is built from the _MainTex textures of the parts. The material is
        // changed in place, so whatever shares it gets the texture too.
        colour.SetTexture("_MainTex", TestSkin::MaterialOf("Red")->GetTexture("_MainTex"));
    }
    Ref<SkinnedRenderer> SkinOf(const std::string& path) { return Player()->Host().Find(path)->Get<SkinnedRenderer>(); }
    // The mesh that a new player shows in clothes with this skin.
    const engine::Mesh& PutOn(const std::string& skin) {
        constexpr int clothes = 100;
        AddModel(clothes, "Clothes", PartOf(skin), EChangeType::TypeClothes, "body");
        Spawn(false);
        Look().SetChangeEquip(clothes);
        Step(2);
        // This refers to the worn mesh itself and is no copy, so use it while the player still
        // wears the clothes.
        return *SkinOf("body")->Mesh;
    }
};

// Modelling programs choose a bone's axes by themselves.
TEST_F(Outfit, FitsBonesThatHaveOtherAxesThanInItsFile) {
    // On the figure's own bones the rest matrices must leave the point (1, 2, 3) where it is. A
    // turn carried over from the file of the clothes would move it.
    for (const glm::mat4& atRest : PutOn(Skin("body", "Turned", "/WQ_gen")).BindPoses)
        EXPECT_EQ(engine::TransformPoint(atRest, {1, 2, 3}), engine::Vector3(1, 2, 3));
}

TEST_F(Outfit, HangsOnABoneThatTheFigureItselfDoesNotUseAsInItsFile) {
    Publish();
    // Another unit is no size. A figure that is larger than its kind has larger clothes.
    for (auto [scale, size] : {std::pair(100.0f, 1.0f), {1.5f, 1.5f}, {150.0f, 1.5f}}) {
        // In the third case a hand scaled by 150 counts as a unit of 100 times a size of 1.5, so
        // the point (1, 2, 3) of the sword must land at (1.5, 3, 4.5). The quarter turn of the
        // hand has to cancel out in the bind pose as well.
        auto figure = SceneObject::Create("Figure");
        engine::Transform& hand = SceneObject::Create("WQ_gen", &figure->Placement())->Placement();
        hand.SetLocalEulerAngles({0, 0, 90});
        hand.SetLocalScale({scale, scale, scale});
        figure->Add<CPlayerChangeEquip>()->SetChangeEquip(Sword);
        Step(2);
        const glm::mat4 held = hand.ToWorldMatrix() * figure->GetInChildren<SkinnedRenderer>()->Mesh->BindPoses[1];
        EXPECT_LT(Distance(engine::TransformPoint(held, {1, 2, 3}), engine::Vector3(1, 2, 3) * size), 1e-5f);
    }
    EXPECT_FALSE(Log.Has("do not find part")) << "the figure had no weapon before";
}

TEST_F(Outfit, ShowsWhatHangsOnBonesWithoutDepthAsItsFileDoes) {
    // A matrix that flattens depth has no inverse, so the fit cannot rely on inverting it. The
    // point keeps x and y, and its z becomes 0 as in the file.
    const engine::Mesh& cape = PutOn(Skin("body", "Flat", ""));
    EXPECT_EQ(engine::TransformPoint(cape.BindPoses.at(0), {1, 2, 3}), engine::Vector3(1, 2, 0));
}

TEST_F(Outfit, MergedLooksAsItsPartsDoInAPoseOfAClip) {
    // SDL reads this variable when its video part starts, so it must be set before the window
    // opens. The offscreen driver then draws without a display.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    engine::Single<engine::Screen>().SetSize(200, 200, false);
    auto& window = engine::Single<engine::Window>();
    ASSERT_TRUE(window.Open("test", engine::Window::Display::Any));
    auto player = DressUp();
    auto camera = SceneObject::Create("camera")->Add<engine::Camera>();
    camera->Placement().SetPosition(player->Position() + engine::Vector3(0, 0, -5));
    camera->BackgroundColor = engine::Color::Black;
    // The comma runs a step first, so the pixels are those of a frame drawn after the latest
    // change.
    auto picture = [&] { return Step(), window.Pixels(); };
    // Counts pixels whose three channel differences add up to more than 12, which ignores slight
    // rounding: a grey of 10 against 14 gives exactly 12 and does not count. Both pictures must
    // have the same size, as the loop runs over the first only.
    auto differing = [](const std::vector<engine::Color32>& a, const std::vector<engine::Color32>& b) {
        int count = 0;
        for (size_t i = 0; i < a.size(); ++i)
            count += std::abs(a[i].r - b[i].r) + std::abs(a[i].g - b[i].g) + std::abs(a[i].b - b[i].b) > 12;
        return count;
    };
    auto atRest = picture();

    Ref<engine::Clip> swing = new engine::Clip("swing", 0.1f);
    // A curve with one key has the same value at all times, so the pose stands still and two
    // pictures of it can be compared.
    auto hold = [](float value) { return engine::Curve({{0, value, 0, 0}}); };
    // Moving the weapon bone and turning the head bone separates the parts from their rest pose. A
    // merged skin with wrong bone indices or bind poses would then look different.
    swing->Tracks = {{.Path = "Bip001/WQ_gen", .Position = {hold(-1.3f), hold(-0.4f), hold(0)}},
                     {.Path = "Bip001/Bip001 Head", .Rotation = {hold(0), hold(0), hold(30)}}};
    AddMachine(&player->Host(), {swing});
    Step(2);
    auto separate = picture();
    EXPECT_EQ(Shown(player->Host()), (Names{"Mail", "Helm", "Sword"}));
    // Of 200 x 200 = 40000 pixels at least 5 percent must change. Without this check, a pose that
    // did not take effect would make the comparison after the merge prove little.
    EXPECT_GT(differing(atRest, separate), 2000);

    Look().CombineMesh();
    EXPECT_EQ(Shown(player->Host()), Names{Merged});
    // Fewer than 20 of 40000 pixels may differ, which leaves room for small differences at edges.
    EXPECT_LT(differing(separate, picture()), 20);
}

TEST_F(Outfit, IsMergedAfterTheLastDelayAndComesApartForAChange) {
    auto player = DressUp();
    Look().SetChangeEquip(0, true, 0.2f);
    // The later delay must replace the earlier one. If a step is a tenth of a second, four steps
    // are past 0.2 but short of 0.6, and seven steps are past both.
    Look().SetChangeEquip(0, true, 0.6f);
    Step(4);
    EXPECT_EQ(Shown(player->Host()).size(), 3u);
    Step(3);
    EXPECT_EQ(Shown(player->Host()), Names{Merged});
    // The merge must write into a mesh of its own. The body's mesh keeps its texture coordinates
    // and gets no vertex colours, so the part can be shown alone again.
    EXPECT_TRUE(SkinOf("body")->Mesh->Colors.empty());
    EXPECT_EQ(SkinOf("body")->Mesh->Uv[0], engine::Vector2(0.1f, 0.1f));

    Look().SetSkinnedMeshState(MeshState::TypeRecover);
    EXPECT_EQ(Shown(player->Host()), (Names{"Mail", "Helm", "Sword"}));
    // Merges once more, so that the change to Robe starts from a merged figure and has to take it
    // apart.
    Look().SetSkinnedMeshState(MeshState::TypeCombine);
    Look().SetChangeEquip(Robe);
    Step(2);
    EXPECT_EQ(Shown(player->Host()), (Names{"Robe", "Helm", "Sword"}));
}

// The merge is asked for while the host is inactive and is checked right after it is shown again,
// with no step between that could make up for a lost request.
TEST_F(Outfit, IsMergedAlsoIfItsTimeComesWhileThePlayerIsHidden) {
    auto player = DressUp();
    player->Host().SetActive(false);
    Look().CombineMesh();
    player->Host().SetActive(true);
    EXPECT_EQ(Shown(player->Host()), Names{Merged});
}

TEST_F(Outfit, OfACopyOutlastsTheCharactersNextAndGetsThePartsThatWereLoading) {
    auto player = DressUp();
    Look().CombineMesh();
    // The delay keeps the robe under way while the copy is made. The player stays merged until the
    // robe arrives, whereas the copy starts with separate parts.
    Delays["Robe"] = 4;
    Look().SetChangeEquip(Robe);
    auto copy = CPlayerChangeEquip::CopyFigure(*player, nullptr);
    EXPECT_EQ(Shown(player->Host()), Names{Merged});
    EXPECT_EQ(Shown(*copy), (Names{"Mail", "Helm", "Sword"}));
    Step(10);
    EXPECT_EQ(Shown(player->Host()), (Names{"Robe", "Helm", "Sword"}));
    // The copy has to receive the pending robe too, although the request was made on the player
    // before the copy existed.
    EXPECT_EQ(Shown(*copy), (Names{"Robe", "Helm", "Sword"}));
}

TEST_F(Outfit, IsMergedAsItIsWhenALoadNeverComes) {
    auto player = DressUp();
    Delays["Robe"] = Never;
    Look().SetChangeEquip(Robe, true, 0);
    // A merge with delay 0 still waits for open loads, but not without end: it gives up after step
    // 499 and by step 503, logs an error and merges the parts that are there.
    Step(499);
    EXPECT_EQ(Shown(player->Host()).size(), 3u);
    Step(4);
    EXPECT_EQ(Shown(player->Host()), Names{Merged});
    EXPECT_TRUE(Log.Has("ERROR:::::UpdateSkinMeshRender::end:::gameObject:::"));
}

TEST_F(Outfit, KeepsThePlaceOfAMissingBone) {
    auto player = DressUp();
    // The missing bone must keep its slot in the merged bone list. If it were dropped, the indices
    // of the bones after it would shift by one and the parts merged later would follow wrong
    // bones.
    SkinOf("body")->Bones[0] = nullptr;
    Look().CombineMesh();
    EXPECT_TRUE(Log.Has("smr.bones[j].name:::::"));
    auto merged = player->Host().Find("CombineObject")->GetInChildren<SkinnedRenderer>();
    // The last vertex belongs to the sword, so its bone index must still lead to the weapon bone.
    EXPECT_EQ(merged->Bones.at(merged->Mesh->Weights.back().Bones[0])->Name(), "WQ_gen");
}

TEST_F(Outfit, ShowsPartsThatCannotBeMergedAsTheyAre) {
    auto player = DressUp();
    const engine::ShaderProperties bumpy = {{"_BumpMap", engine::TextureSlot()}, {"_MainTex", engine::TextureSlot()}};
    SkinOf("body")->SetMaterial(new engine::Material(engine::Shader::Find("Engine/Surface")));
    // As the log line below shows, a merge looks for a shader with _Combine added to the name.
    // There is none for Rare, so the hair has to stay a separate part.
    SkinOf("hair")->SetMaterial(new engine::Material(engine::Ref(new engine::Shader("Rare", bumpy))));
    Look().CombineMesh();
    EXPECT_TRUE(Log.Has("CPlayerChangeEquip:未能找到shader:::Rare_Combine"));
    // Going back and forth once more checks that the parts left out of the merge are neither
    // hidden nor lost on the second pass.
    Look().SetSkinnedMeshState(MeshState::TypeRecover);
    Look().SetSkinnedMeshState(MeshState::TypeCombine);
    EXPECT_EQ(Shown(player->Host()), (Names{"Mail", "Helm", Merged}));
}

TEST_F(Outfit, SharesItsAtlasWithOutfitsOfTheSameTexturesUntilTheSceneEnds) {
    auto& map = *Scene->GetMapManager();
    auto of = [&](const char* first, const char* second) {
        return map.GetCurrentMaterial({TestSkin::MaterialOf(first), TestSkin::MaterialOf(second)})->MatCurrentNew;
    };
    auto material = of("Mail", "Helm");
    EXPECT_EQ(material->GetTexture("_MainTex")->Name, "CombineTexture::Mail|Helm|");
    EXPECT_EQ(of("Mail", "Helm"), material);
    // The order of the parts belongs to the key, as it does in the atlas name, so Helm with Mail
    // is another material than Mail with Helm.
    EXPECT_NE(of("Helm", "Mail"), material);
    auto atlas = material->GetTexture("_MainTex");
    map.ClearData();
    // A Ref turns false once its object is destroyed, even if it is still held here. The condition
    // is false only if both the material and its atlas are gone.
    EXPECT_FALSE(material || atlas);
}

TEST_F(Outfit, StaysWhenAPartOrItsMeshIsMissing) {
    AddModel(40, "Empty", R"("children": [])", EChangeType::TypeClothes, "body");
    AddFile("AllPrefabs/Npc/Lost.txt", "");
    AddRow(CModelResInfo{.ModelID = Lost, .ResourceName = "Lost", .ChangeType = EChangeType::TypeHead});
    auto player = DressUp();
    // Three ways to fail: a model without the part, one whose file is empty, and an ID without a
    // row. The cast gives the list a single element type, which the loop needs.
    for (int model : {40, int(Lost), 999}) Look().SetChangeEquip(model);
    Step(3);
    EXPECT_TRUE(Log.Has(":::: do not find part Name is :::body"));
    EXPECT_TRUE(Log.Has("资源创建失败"));
    EXPECT_EQ(Shown(player->Host()), (Names{"Mail", "Helm", "Sword"}));
    // Failed changes must leave the count as well, or the outfit would go on looking as if a load
    // were open.
    EXPECT_EQ(Look().ChangingCount, 0);
}

TEST_F(Outfit, ShowsFashionOverEquipmentUntilItIsTakenOff) {
    auto player = Spawn(false);
    Role->FashionClothesId = 1;
    Look().SetScenePlayerFashion(FT_Clothes, Robe, false, 0);
    // Mail goes on beneath the robe: it must not show yet, but has to be remembered for when the
    // fashion is taken off.
    Look().SetScenePlayerEquipOrFashion(EquipType::ET_Cuirass, Mail, true);
    Step(2);
    EXPECT_EQ(Shown(player->Host()).at(0), "Robe");
    Look().SetScenePlayerFashion(FT_Clothes, 0, false, 0);
    Step(2);
    EXPECT_EQ(Shown(player->Host()).at(0), "Mail");
}

TEST_F(Outfit, AWigComesWithItsColourAndCoversTheHelmetUntilTheOwnHairIsBack) {
    AddHairColours();
    AddModel(40, "Wig", PartOf(Skin("hair", "Wig", "/Bip001 Head")), EChangeType::TypeHead, "hair");
    AddRow(CFashion{.Id = 1, .ModelresId = 40, .MaterialId = Blue});
    AddRow(CFashion{.Id = 2, .ModelresId = Robe});
    AddRow(CIndividuationInfo{1011, 1, Hair, Red, 1});
    DataTableManager::Instance().OnFinishLoadTable();
    auto player = Spawn(false, [](RoleAttribute& role) { role.BodyModelID = Mail; });
    // The own hair in Red must be able to join the merge, because a single shown part is expected
    // below.
    MakeMergeable(*SkinOf("hair")->SharedMaterial());
    constexpr int putOn = 1, takeOff = 3;
    auto change = [&](int slot, int fashion, int mode) {
        Scene->UserInfo()->FashionManager->UpdateFashion(player, ::Message(slot, fashion, 0, mode));
    };
    change(FT_Clothes, 2, putOn);
    Step(54);
    EXPECT_EQ(Shown(player->Host()).size(), 1u) << "merged within five seconds";
    change(FT_Hair, 1, putOn);
    // The helmet is put on while the wig is worn and must not push it aside.
    Look().SetScenePlayerEquipOrFashion(EquipType::ET_Helmet, Helmet, true);
    Step(4);
    EXPECT_EQ(Shown(player->Host()), (Names{"Robe", "Wig"}));
    EXPECT_EQ(SkinOf("hair")->SharedMaterial()->Name, "Blue");

    change(FT_Hair, 1, takeOff);
    change(FT_Clothes, 2, takeOff);
    Step(4);
    EXPECT_EQ(Shown(player->Host()), (Names{"Mail", "Curls"}));
    EXPECT_EQ(SkinOf("hair")->SharedMaterial()->Name, "Red");
}

TEST_F(Outfit, HasOnePropForAFlightAndGivesItBack) {
    auto player = Spawn(false);
    for (int flight = 0; flight < 2; ++flight) {
        // The second flight starts without removing the first prop, so adding one must replace the
        // one before.
        Look().AddFlyItem(Kite);
        Step(2);
        EXPECT_EQ(player->Host().Find("Bip001/ROOT")->Placement().ChildCount(), 1);
    }
    Look().RemoveFlyItem();
    EXPECT_EQ(InUse("Kite"), 0);
}

TEST_F(Outfit, OfAPlayerCanBePutOnAFigureThatAStrangerHasWorn) {
    AddRow(CIndividuationInfo{1011, 1, Hair, Red, 1});
    DataTableManager::Instance().OnFinishLoadTable();
    DressUp();
    Scene->Objects.DestroySceneObj(Crid);
    Ref<SceneObject> figure;
    Scene->PoolMng->Player->BuildObj(
        "Hero",
        [&](const Ref<engine::Object>& model, const engine::Value&) { figure = engine::As<SceneObject>(model); },
        nullptr);
    // The model comes back from the pool at once, without a step, and still wears what the
    // stranger had on.
    ASSERT_EQ(Shown(*figure), (Names{"Mail", "Helm", "Sword"}));
    engine::DestroyNow(figure->Get<Agent>());
    RoleAttribute role;
    role.ProID = 1;
    role.BodyModelID = Robe;
    // Both 0 and -1 mean no helmet and show the own hair. The 0 comes first to clear the
    // stranger's helmet, and -1 follows a real helmet to take that off again. The sword stays, as
    // the role names no weapon.
    for (int helmet : {0, int(Helmet), -1}) {
        role.HeadModelID = helmet;
        role.DressUp(*figure->Get<CPlayerChangeEquip>());
        Step(3);
        EXPECT_EQ(Shown(*figure), (Names{"Robe", helmet > 0 ? "Helm" : "Curls", "Sword"}));
    }
    EXPECT_FALSE(Log.Has("ID:-1")) << "a helmet that is taken off has no row";
}

struct Suit : Outfit {
    Ref<AgentMonster> SpawnGuard();
    Ref<AgentMonster> Enter(int row);
};

// Adds the rows for monster 7 and its suit, publishes them and only then lets it enter. Its own
// body and hair, Bare and Bald, show which parts a suit leaves uncovered.
engine::Ref<AgentMonster> Suit::SpawnGuard() {
    AddHairColours();
    AddModel(
        40, "Guard",
        R"("components": [{"class": "CPlayerChangeEquip"}, {"class": "CharacterController", "Height": 3, "Radius": 0.5}], )" +
            PartOf(Skin("body", "Bare", "") + "," + Skin("hair", "Bald", "/Bip001 Head")));
    AddRow(MonsterInfo{.Id = 7, .RoleRes = 40, .RoleSuitId = 2});
    AddRow(CMonsterSuit{.Id = 2, .Hair = Hair, .HairColor = Red, .Equip = Mail, .Arms = Sword, .Wing = Crow});
    Publish();
    return Enter(7);
}

engine::Ref<AgentMonster> Suit::Enter(int row) {
    auto record = std::make_shared<MonsterAttribute>();
    record->CRID = Crid, record->ExcelID = row, record->BrObjType = BrObjType::CtMonster;
    record->Health = record->MaxHealth = 100;
    Scene->GetCreateBrObjectManager()->CreateBrObject(BrObjType::CtMonster, 40, record);
    // With steps of a tenth of a second this ends at 5.8 seconds, just before the earliest merge
    // at six, so callers still find separate parts. Fifty more steps reach 10.8 seconds, past the
    // latest merge.
    Step(58);
    return engine::As<AgentMonster>(Scene->Objects.GetSceneObj(Crid));
}

TEST_F(Suit, IsWornByItsMonster) {
    auto guard = SpawnGuard();
    EXPECT_EQ(Shown(guard->Host()), (Names{"Mail", "Curls", "Sword"}));
    auto colour = guard->Host().Find("hair")->Get<SkinnedRenderer>()->SharedMaterial();
    EXPECT_EQ(colour->Name, "Red");
    MakeMergeable(*colour);
    EXPECT_EQ(guard->PlayerWingOpen->ModelResInfo->ModelID, Crow);
    EXPECT_EQ(std::pair(guard->BoundHeight, guard->SoftRadiusSq), std::pair(3.0f, 2.0f));
    Step(50);
    EXPECT_LT(Shown(guard->Host()).size(), 3u) << "merged after six to ten seconds";
    Scene->Objects.DestroySceneObj(Crid);
    EXPECT_EQ(AllInUse(), 0);
}

TEST_F(Suit, IsTakenOffBeforeAnotherMonsterGetsTheBody) {
    Ref<SceneObject> body = &SpawnGuard()->Host();
    AddRow(MonsterInfo{.Id = 8, .RoleRes = 40});
    AddRow(MonsterInfo{.Id = 9, .RoleRes = 40, .RoleSuitId = 3});
    AddRow(CMonsterSuit{.Id = 3, .Equip = Robe});
    // Row 8 has no suit and must show the bare body, also after suited monsters. Suit 3 has
    // clothes only, so Bald must return instead of the Curls left by row 7.
    const std::pair<int, Names> lives[] = {
        {8, {"Bare", "Bald"}}, {7, {"Mail", "Curls", "Sword"}}, {9, {"Robe", "Bald"}}, {8, {"Bare", "Bald"}}};
    for (const auto& [row, shown] : lives) {
        Scene->Objects.DestroySceneObj(Crid);
        auto monster = Enter(row);
        // The test makes sense only if the pool hands out the same body again.
        ASSERT_EQ(&monster->Host(), body);
        EXPECT_EQ(Shown(*body), shown) << row;
        monster->SetOutLineState(Agent::EOutLineState::TypeSelecting);
        EXPECT_TRUE(body->Find("body")->Get<SkinnedRenderer>()->SharedMaterial()->GetColor("_EmissionColor") ==
                    engine::Color::White);
        Step(6);
    }
}

TEST_F(Suit, OutlastsTheFlashOfAHitAndIsNotMergedWithIt) {
    auto guard = SpawnGuard();
    auto materialOf = [&](const char* part) {
        return guard->Host().Find(part)->Get<SkinnedRenderer>()->SharedMaterial();
    };
    MakeMergeable(*materialOf("hair"));
    guard->SetOutLineState(Agent::EOutLineState::TypeSelecting);
    Step(6);
    // Six steps are enough for the flash to end, and the suit's own material has to be back rather
    // than that of the bare body.
    EXPECT_EQ(materialOf("body")->GetTexture("_MainTex")->Name, "Mail");

    guard->SetOutLineState(Agent::EOutLineState::TypeSelecting);
    EXPECT_TRUE(materialOf("body")->GetColor("_EmissionColor") == engine::Color::White);
    // The merge falls in the middle of the second flash and must not take the white look into the
    // merged mesh.
    guard->PlayerChangerEquip->CombineMesh();
    EXPECT_EQ(guard->Host().Find("CombineObject")->GetInChildren<SkinnedRenderer>()->Mesh->Uv2.at(0).x, 0);
}

// Provides an effect row for a blade and one for wings, each with two tiers: effect 7 from level
// 3, and the same effect in another colour from level 6.
struct Glow : ModelWorld {
    static constexpr int Blade = 1000001, Feathers = 3000001;

    Glow() {
        AddEffect(7, "Shine", R"(, {"class": "CParticleUpdateColor", "m_ListAllColor": [[1, 0, 0, 1], [0, 1, 0, 1]]})");
        CTableEquipForceEffect row{.Id = Blade, .EffectBinding = 27, .EffectBinding2 = 255};
        std::tie(row.ForceLv1, row.Effect1, row.ForceLv2, row.Effect2, row.EffectColor2) = std::tuple(3, 7, 6, 7, 1);
        // The other tiers start at 99, beyond the levels used in these tests, so they do not
        // interfere.
        row.ForceLv3 = row.ForceLv4 = row.ForceLv5 = row.ForceLv6 = row.ForceLv7 = row.ForceLv8 = row.ForceLv9 =
            row.ForceLv10 = 99;
        AddRow(row);
        row.Id = Feathers;
        row.EffectBinding = ENUM_SING_PLACE::SING_PLACE_LHandWing_BIND;
        AddRow(row);
        Hero = &Spawn(false)->Host();
    }
    // Returns the particle indices after two steps. Equal results from two calls mean that the
    // running effect was kept, and different ones that it was replaced.
    std::vector<uint32_t> Set(int item, int level, int slot = EquipType::ET_Arm) {
        Scene->EquipEffectMng->SetEquipEffect(slot, item, level, Hero, "Effect");
        Step(2);
        return Scene->EquipEffectMng->GetParticlesIndex(Hero);
    }

    Ref<SceneObject> Hero;
};

TEST_F(Glow, ChangesOnlyWithTheTier) {
    EXPECT_TRUE(Set(Blade, 2).empty());
    auto first = Set(Blade, 3);
    ASSERT_EQ(first.size(), 1u);
    EXPECT_EQ(Hero->Find("Bip001/WQ_gen")->Placement().Child(0)->Host().Layer(), App.LayerNumber("Effect"));
    // Level 5 still lies in the tier from 3 to 5, so the effect must not restart. Level 6 opens
    // the next tier and does replace it.
    EXPECT_EQ(Set(Blade, 5), first);
    EXPECT_NE(Set(Blade, 6), first);
    EXPECT_EQ(EffectsInUse(), 1);
    Set(Blade, 6, EquipType::ET_Helmet);
    EXPECT_TRUE(Log.Has("EquipEffectManager:::equipType error. equipType:4"));
    EXPECT_TRUE(Set(0, 0).empty());
    EXPECT_EQ(EffectsInUse(), 0);
}

TEST_F(Glow, HasItsOwnLayerAgainAfterAFilm) {
    Set(Blade, 3);
    const SceneObject& glow = Hero->Find("Bip001/WQ_gen")->Placement().Child(0)->Host();
    // The glow follows the hero onto a special layer, but when the hero returns to Player it goes
    // back to Effect instead of taking the hero's layer.
    for (auto [ofHero, ofGlow] : {std::pair("Monster", "Monster"), {"NotRender", "NotRender"}, {"Player", "Effect"}}) {
        Player()->MoveToLayer(ofHero);
        EXPECT_EQ(glow.Layer(), App.LayerNumber(ofGlow));
    }
}

TEST_F(Glow, AndBuffsAndShadowComeBackWithTheRevival) {
    AddRow(CBuffInfo{.Id = 5, .EffectId = 7, .EffectPlace = 502, .EffectRelevance = 3});
    Scene->UserInfo()->PlayerSettingManager->GameQuality = 1;
    Player()->SetShadowState(true);
    Role->EquipWeaponID = Blade, Role->EquipWeaponForceLevel = 3;
    Role->ShowGlow(Hero, "Effect");
    Player()->AttributeEffect->AddEffect(5, 1, 100);
    // The first round revives a player who is alive, which must not double the effects. Death then
    // ends both the glow and the buff's effect, and the revival brings back exactly these two.
    for (float health : {100.0f, 0.0f, 100.0f}) {
        Role->Health = health;
        if (health == 0) Player()->SetRoleDeath(0);
        if (health == 100) Scene->ClientReceiveUpDateCmd(::Message(Crid, uint8_t(NUCL_RELIVE)));
        Step(8);
        EXPECT_EQ(EffectsInUse(), health == 0 ? 0 : 2);
        EXPECT_EQ(Player()->m_ShadowSimple->Enabled(), health != 0);
    }
}

TEST_F(Glow, AndOtherEffectsOfAHiddenActorAreNotSeen) {
    // The actor is hidden before the effects exist, so they have to take over its layer when they
    // appear.
    Scene->AgentManager->SetAgentLayer(Player(), false);
    Set(Blade, 3);
    Player()->ObjectPlayEffectByID(7);
    Step(2);
    // Makes sure that both effects really run, since none in sight would also be true if none had
    // started.
    EXPECT_EQ(EffectsInUse(), 2);
    EXPECT_EQ(EffectsInSight(), 0);
}

TEST_F(Glow, ThatIsTakenOffWhileItLoadsEndsWhenItComes) {
    Delays["Shine"] = 4;
    Set(Blade, 3);
    // Set makes two steps, so the glow is taken off at step 2 of a load with delay 4. The effect
    // arrives later and must end at once.
    Set(0, 0);
    Step(6);
    EXPECT_EQ(EffectsInUse(), 0);
}

TEST_F(Glow, OfWingsFollowsThemHoweverLateTheyCome) {
    for (auto [wing, name] : {std::pair(Crow, "Crow"), {Swan, "Swan"}}) {
        Delays[name] = 4;
        Look().SetChangeEquip(wing);
        // The wings are still loading when their glow is asked for, so it has to wait for them. In
        // the second round it must also leave Crow and move to Swan without leaving a second
        // effect.
        Set(Feathers, 3, EquipType::ET_Wing);
        Step(8);
        EXPECT_EQ(Player()->PlayerWingOpen->Placement().Child(0)->ChildCount(), 1) << name;
        EXPECT_EQ(EffectsInUse(), 1);
    }
}

TEST_F(Glow, OfWingsInAPanelMovesToNewOnesAndNeverIntoThePool) {
    Look().SetChangeEquip(Crow);
    Step(2);
    auto copy = engine::CopyModel(Hero, nullptr);
    Scene->EquipEffectMng->SetEquipEffect(EquipType::ET_Wing, Feathers, 3, copy, "");
    // The glow was set while the copy wore Crow, so the change of wings has to carry it over to
    // the new bone.
    copy->GetOrAdd<CPlayerChangeEquip>()->SetChangeEquip(Swan);
    Step(3);
    auto bone = copy->GetInChildren<CPlayerWing>()->Placement().Child(0);
    EXPECT_EQ(bone->ChildCount(), 1);
    engine::DestroyNow(copy);
    // The wing goes back to the pool and its bone lives on. A glow left there would show up on the
    // next wearer.
    EXPECT_EQ(bone->ChildCount(), 0);
    EXPECT_EQ(EffectsInUse(), 0);
}

}  // namespace
