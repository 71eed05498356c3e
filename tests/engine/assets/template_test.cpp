#include <gtest/gtest.h>

#include "engine/assets/data_asset.h"
#include "engine/assets/instantiate.h"
#include "engine/assets/text_asset.h"
#include "engine/members/describe.h"
#include "tests/support/content.h"
#include "tests/support/events.h"
#include "tests/support/log_recorder.h"

namespace engine {
namespace {

using Texts = std::vector<std::string>;

struct Reward {
    int Item = 0;
    std::vector<int> Counts;
};

class Badge : public Component {
 public:
    std::string Text;
    int Size = 3;
    std::vector<std::shared_ptr<Reward>> Rewards;
    Ref<SceneObject> Target;
    Ref<Badge> Next;
    Ref<Component> Any;
    Ref<TextAsset> Help;

    void Awake() override {
        s_Events.push_back(Name() + " awakes " + std::to_string(Size) + (Next ? " before " + Next->Name() : ""));
    }
    void OnEnable() override { s_Events.push_back(Name() + " enabled"); }
};
class Frame : public Badge {};    // part of the look
class Bar : public Component {};  // no part of it

struct Bullet : Asset {
    float Speed = 1;
    std::vector<std::shared_ptr<Reward>> Rewards;
};

class Templates : public ::testing::Test {
 protected:
    Templates() {
        s_Events.clear();
        Describe<Reward>("Reward").Fields<&Reward::Item, &Reward::Counts>();
        Describe<Badge>("Badge")
            .Base<Component>()
            .Field<&Badge::Text>()
            .Field<&Badge::Size>("Size", AbsoluteValue)
            .Fields<&Badge::Rewards, &Badge::Target, &Badge::Next, &Badge::Any, &Badge::Help>();
        Describe<Frame>("Frame").Base<Badge>().Look(ClassInfo::Look::Yes);
        Describe<Bar>("Bar").Base<Component>().Look(ClassInfo::Look::No);
        Describe<Bullet>("Bullet").Base<Asset>().Fields<&Bullet::Speed, &Bullet::Rewards>();
        m_App.SetLayers({"Default", "UI"});
    }

    App m_App;
    LogRecorder m_Log;
};

TEST_F(Templates, HoldWhatTheirFileSays) {
    Ref<SceneObject> bag = MakeBundle({{"ui/help.txt", "help"}, {"ui/Bag.prefab", R"({
        "layer": "UI", "tag": "Player", "position": [1, 2, 3], "rotation": [0, 90, 0], "scale": [2, 2, 2],
        "components": [{"class": "Badge", "Text": "bag", "Size": -7, "Next": "Bag/Title", "Target": "Bag/Title/Icon",
                        "Any": "Bag/Title#Bar", "Help": "help.txt", "Rewards": [{"Item": 5, "Counts": [1, 2]}]}],
        "children": [{"name": "Title", "active": false, "components": [
                          {"class": "Badge", "enabled": false, "Any": "Bag#Transform"}, {"class": "Bar"}],
                      "children": [{"name": "Icon", "layer": "Default"}]}]
    })"}}).Load<SceneObject>("bag");
    ASSERT_TRUE(bag);
    EXPECT_EQ(m_Log.Texts, Texts{});
    EXPECT_EQ(s_Events, Texts{});
    Ref<SceneObject> title = bag->Find("Title"), icon = bag->Find("Title/Icon");
    EXPECT_EQ(std::tuple(bag->Name, bag->Tag, bag->Layer(), title->Layer(), icon->Layer()),
              std::tuple("Bag", "Player", 1, 1, 0));
    EXPECT_EQ(bag->Placement().LocalPosition(), Vector3(1, 2, 3));
    EXPECT_NEAR(bag->Placement().Forward().x, 1, 1e-6);
    EXPECT_FALSE(title->Active() || title->Get<Badge>()->Enabled());
    Ref<Badge> badge = bag->Get<Badge>();
    EXPECT_EQ(std::tuple(badge->Text, badge->Size, badge->Rewards.at(0)->Counts),
              std::tuple("bag", 7, std::vector{1, 2}));
    EXPECT_EQ(badge->Next, title->Get<Badge>());
    EXPECT_EQ(badge->Any, title->Get<Bar>());
    EXPECT_EQ(title->Get<Badge>()->Any, &bag->Placement());
    EXPECT_EQ(badge->Target, icon);
    EXPECT_EQ(badge->Help->Text(), "help");
}

TEST_F(Templates, FaultsAreNamedAndTheRestIsRead) {
    Ref<SceneObject> bag = MakeTemplate(R"({
        "layr": 1, "layer": "Sky", "position": [1, 2],
        "components": [{"class": "Bagde"}, {"class": "Badge", "Colour": 1, "Size": "big", "Next": "Bag/None", "Text": "x"}],
        "children": [7, {"name": "Title", "active": "no"}]
    })",
                                        "Bag");
    EXPECT_EQ(bag->Get<Badge>()->Text, "x");
    EXPECT_TRUE(bag->Find("Title"));
    EXPECT_EQ(m_Log.Texts,
              (Texts{"Bag.prefab: Bag: layr: expected name, layer, tag, active, survives, position, rotation, scale, "
                     "model, components or children",
                     "Bag.prefab: Bag: layer: expected the name of a layer, found \"Sky\"",
                     "Bag.prefab: Bag: position: expected three numbers [x, y, z], found [1,2]",
                     "Bag.prefab: Bag: expected the class of a component, found \"Bagde\"",
                     "Bag.prefab: Bag/children: expected an object {...}, found 7",
                     "Bag.prefab: Bag/Title: active: expected true or false, found \"no\"",
                     "Bag.prefab: Bag: Badge.Colour: expected a field of the class",
                     "Bag.prefab: Bag: Badge.Size: expected a number, found \"big\"",
                     "Bag.prefab: Bag: Badge.Next: expected a reference to Badge, found \"Bag/None\""}));
}

TEST_F(Templates, ASetterThatThrowsLosesItsFieldOnly) {
    Describe<Bar>("Bar")
        .Base<Component>()
        .AuthoredProperty<[](Bar&) { return 1; }, [](Bar&, int) { throw std::runtime_error("too long"); }>("Length");
    Ref<SceneObject> bag = MakeTemplate(R"({
        "components": [{"class": "Bar", "Length": 3}, {"class": "Badge", "Text": "x"}]
    })",
                                        "Bag");
    ASSERT_TRUE(bag);
    EXPECT_EQ(Instantiate(bag)->Get<Badge>()->Text, "x");
    EXPECT_EQ(m_Log.Texts, (Texts{"Bag.prefab: Bag: Bar.Length: too long", "too long"}));
}

TEST_F(Templates, AnInstanceIsACopyOfItsOwn) {
    Ref<SceneObject> other = SceneObject::Create("Other");
    Ref<SceneObject> bag = MakeTemplate(R"({
        "name": "Bag", "position": [1, 2, 3], "layer": "UI",
        "components": [{"class": "Badge", "Next": "Bag/Title", "Rewards": [{"Item": 5}]}],
        "children": [{"name": "Title", "components": [{"class": "Badge", "Size": 4}]}]
    })");
    bag->Get<Badge>()->Target = other;
    Ref<SceneObject> copy = Instantiate(bag);
    EXPECT_EQ(s_Events,
              (Texts{"Bag(Clone) awakes 3 before Title", "Bag(Clone) enabled", "Title awakes 4", "Title enabled"}));
    EXPECT_EQ(copy->Get<Badge>()->Next, copy->Find("Title")->Get<Badge>());
    EXPECT_EQ(copy->Get<Badge>()->Target, other);
    copy->Get<Badge>()->Rewards[0]->Item = 6;
    EXPECT_EQ(bag->Get<Badge>()->Rewards[0]->Item, 5);
    UnloadAsset(bag->Get<Badge>());
    EXPECT_FALSE(bag);
    EXPECT_EQ(copy->Get<Badge>()->Rewards[0]->Item, 6);
}

TEST_F(Templates, InstancesComeToTheirPlace) {
    Ref<SceneObject> bag = MakeTemplate(R"({"name": "Bag", "position": [1, 2, 3], "scale": [2, 2, 2], "layer": "UI"})");
    Ref<SceneObject> parent = SceneObject::Create("Parent");
    parent->Placement().SetPosition({10, 0, 0});
    const struct {
        Ref<SceneObject> copy;
        Ref<SceneObject> parent;
        Vector3 position, scale;
        int layer;
    } cases[] = {
        {Instantiate(bag), nullptr, {1, 2, 3}, {2, 2, 2}, 1},
        {Instantiate(bag, {4, 5, 6}), nullptr, {4, 5, 6}, {2, 2, 2}, 1},
        {Instantiate(bag, &parent->Placement()), parent, {11, 2, 3}, {2, 2, 2}, 1},
        {AddChild(&parent->Placement(), bag), parent, {10, 0, 0}, {1, 1, 1}, 0},
    };
    for (const auto& c : cases) {
        const Transform& placement = c.copy->Placement();
        EXPECT_EQ(placement.Parent(), c.parent ? &c.parent->Placement() : nullptr);
        EXPECT_EQ(std::tuple(placement.Position(), placement.LocalScale(), c.copy->Layer()),
                  std::tuple(c.position, c.scale, c.layer));
        EXPECT_EQ(c.copy->InScene(), &m_App.ActiveScene());
    }
    EXPECT_EQ(AddChild(&parent->Placement(), nullptr), nullptr);
}

TEST_F(Templates, LiveObjectsAreCopiedAsTheyAre) {
    Ref<SceneObject> live = SceneObject::Create("Live");
    live->Add<Badge>()->Text = "now";
    live->Survive();
    live->SetActive(false);
    Ref<SceneObject> copy = Instantiate(live);
    EXPECT_EQ(std::tuple(copy->Name, copy->Active(), copy->Survives(), copy->Get<Badge>()->Text),
              std::tuple("Live(Clone)", false, false, "now"));
}

TEST_F(Templates, AModelIsCopiedWithItsLookOnly) {
    Ref<SceneObject> actor = SceneObject::Create("Actor"), body = SceneObject::Create("Body", &actor->Placement());
    actor->Add<Badge>();
    body->Add<Frame>()->Size = 8;
    SceneObject::Create("Hud", &body->Placement())->Add<Bar>();
    s_Events.clear();
    Ref<SceneObject> copy = CopyModel(actor, &SceneObject::Create("Stage")->Placement());
    EXPECT_EQ(s_Events, (Texts{"Body awakes 8", "Body enabled"}));
    EXPECT_EQ(copy->Components().size(), 1u);
    EXPECT_TRUE(copy->Find("Body") && !copy->Find("Body/Hud") && body->Find("Hud"));
}

TEST_F(Templates, DataAssetsAreSharedUntilTheyAreCopied) {
    Bundle& bundle = MakeBundle({{"Arrow.asset", R"({"class": "Bullet", "Speed": 7, "Rewards": [{"Item": 5}]})"}});
    Ref<Bullet> arrow = bundle.Load<Bullet>("Arrow");
    EXPECT_EQ(arrow, bundle.Load<Object>("Arrow"));
    EXPECT_EQ(bundle.Load<SceneObject>("Arrow"), nullptr);
    Ref<Bullet> copy = CopyAsset(arrow);
    copy->Rewards[0]->Item = 6;
    EXPECT_EQ(arrow->Rewards[0]->Item, 5);
    bundle.Unload(true);
    EXPECT_FALSE(arrow);
    EXPECT_EQ(std::tuple(copy->Name, copy->Speed), std::tuple("Arrow", 7.0f));
}

}  // namespace
}  // namespace engine
