// Scripts destroy, hide, move and copy things in the midst of each other's callbacks.
#include <gtest/gtest.h>

#include <set>

#include "engine/animation/simple_animation.h"
#include "engine/assets/instantiate.h"
#include "engine/physics/collider.h"
#include "engine/scenes/scene.h"
#include "engine/scenes/scene_loader.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/label.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/widget_tools.h"
#include "tests/support/content.h"

namespace engine {
namespace {

// A world of random trees, with so many acts in each frame.
struct Mess {
    // Drops dead references first, so the result is null only when nothing is left. The upper
    // bound of Range is exclusive.
    Ref<SceneObject> Draw() {
        std::erase(Objects, nullptr);
        return Objects.empty() ? nullptr : Objects[size_t(Lot.Range(0, int(Objects.size())))];
    }
    void Grow(const Ref<SceneObject>& parent);
    void Meddle();

    Random Lot;
    std::vector<Ref<SceneObject>> Objects;
    Ref<Clip> Walk;
    int Acts = 0;
};
// Lets the callbacks reach the current world without capturing it. It has to be set before
// anything can call Meddle.
Mess* s_Mess;

// Meddles with others whenever it is called, and knows what it may hear next.
class Meddler : public Component {
 public:
    void Awake() override { Hear(New, Off); }
    void OnEnable() override { Hear(Off, On); }
    void Start() override { Hear(On, On); }
    void Update() override { Hear(On, On); }
    // A trigger may be heard while on or off, but not before Awake or after OnDestroy, and it
    // leaves the stage as it was.
    void OnTriggerEnter(Collider&) override { Hear(m_Stage == On ? On : Off, m_Stage); }
    void OnDisable() override { Hear(On, Off); }
    void OnDestroy() override { Hear(Off, Gone); }

 private:
    enum Stage { New, Off, On, Gone };
    // Sets the new stage before meddling, because the act may call this same component again.
    // OnDestroy expects Off, so a running component must hear OnDisable first, and one that never
    // woke must hear nothing at all.
    void Hear(Stage before, Stage now) {
        EXPECT_EQ(std::exchange(m_Stage, now), before);
        s_Mess->Meddle();
    }
    Stage m_Stage = New;
};

void Mess::Grow(const Ref<SceneObject>& parent) {
    Ref<SceneObject> object = SceneObject::Create("Object", parent ? &parent->Placement() : nullptr);
    Objects.push_back(object);
    // Stays inactive while it is put together, so that no callback can destroy it halfway.
    // Switching it on is the last step, and one object in four is left off.
    object->SetActive(false);
    object->Add<BoxCollider>()->SetIsTrigger(true);
    object->Add<Meddler>();
    object->Add<Label>();
    if (Lot.Range(0, 2) > 0)
        object->Add<Panel>()->ClipMoved = Callback<Ref<Panel>>([](const Ref<Panel>&) { s_Mess->Meddle(); });
    object->Add<SimpleAnimation>()->Clip = Walk;
    // 0.1 s is two frames of 0.05 s, so tweens end, and meddle, within a run.
    BeginTween<PositionTween>(object, 0.1f, {}, Vector3::One)->Finished.Add(Callback<>([] { s_Mess->Meddle(); }));
    if (Lot.Range(0, 4) > 0) object->SetActive(true);
}

void Mess::Meddle() {
    Ref<SceneObject> object = Draw(), other = Draw();
    if (!object || Acts <= 0) return;
    // Counted before the act, since most acts set off callbacks that come back here. This limit is
    // what ends the recursion.
    --Acts;
    switch (Lot.Range(0, 10)) {
        case 0:
            return Destroy(object);
        case 1:
            return DestroyNow(object);
        case 2:
            // The component may be gone already, and DestroyNow takes a null.
            return DestroyNow(object->Get<Meddler>());
        case 3:
            return object->SetActive(!object->Active());
        case 4:
            // Keeps an object from being put below one of its own descendants, which would close
            // the tree into a ring.
            if (!other->Placement().IsChildOf(&object->Placement())) object->Placement().SetParent(&other->Placement());
            return;
        case 5:
            return object->Survive();
        case 6:
            return LoadScene("Next");
        case 7:
            for (const Ref<Transform>& child : object->Placement().Children())
                DestroyNow(child ? &child->Host() : nullptr);
            return;
        case 8:
            if (Ref<Panel> panel = object->Get<Panel>()) panel->SetEnabled(!panel->Enabled());
            return;
        case 9:
            // The limit keeps copies of copies from swelling the world.
            if (Objects.size() < 40) Objects.push_back(AddChild(&other->Placement(), object));
    }
}

using Components = std::set<const Component*>;

// The lists of the engine hold what runs, and nothing else.
template <class T>
void CheckList(const Components& running) {
    // Equal counts, together with each listed component being among the running ones, mean that
    // the list misses nothing and holds nothing extra.
    size_t count = 0;
    for (const Component* component : running) count += dynamic_cast<const T*>(component) != nullptr;
    EXPECT_EQ(Single<Live<T>>().List().size(), count);
    for (const auto& [id, component] : Single<Live<T>>().List()) EXPECT_TRUE(running.contains(component));
}

void LookAround() {
    Components running;
    for (const auto& scene : App::Get().Scenes()) {
        scene->Walk(true, [&](const SceneObject& object) {
            Ref<Transform> parent = object.Placement().Parent();
            // Compares each object only with its parent; over the whole walk that covers the chain
            // up to the root.
            EXPECT_EQ(object.ActiveInTree(), object.Active() && (!parent || parent->Host().ActiveInTree()));
            for (const auto& component : object.Components()) {
                EXPECT_EQ(component->Running(), component->Enabled() && object.ActiveInTree());
                if (component->Running()) running.insert(component.get());
            }
            // What is seen in a panel is touched there.
            Ref<Label> label = object.Get<Label>();
            EXPECT_TRUE(!label || !label->Running() || label->Panel() == PanelOf(object));
            return false;
        });
    }
    CheckList<Tween>(running);
    CheckList<ClipPlayer>(running);
    for (const Ref<Panel>& panel : Panel::All()) EXPECT_TRUE(panel);
}

TEST(Meddling, LeavesNothingDeadBehind) {
    // Stops at the first seed that fails. The trace names it, and the same seed draws the same
    // numbers again.
    for (uint32_t seed = 1; seed <= 100 && !testing::Test::HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        // Declared before the App and so destroyed after it: the callbacks of the App's end still
        // find a world to meddle with.
        Mess mess;
        s_Mess = &mess;
        mess.Lot.Seed(seed);
        App app;
        // 0.2 s is four frames, so the animation also runs out within the twelve.
        mess.Walk = new Clip("walk", 0.2f);
        mess.Walk->Tracks = {{"", {Curve(), Curve(), Curve()}}};
        MakeBundle({{"Next.scene", R"({"objects": []})"}});
        for (int frame = 0; frame < 12; ++frame) {
            while (mess.Objects.size() < 12) mess.Grow(mess.Draw());
            mess.Acts = 8;
            app.Step(0.05f);
            LookAround();
        }
        // Gives fresh acts to the callbacks that run while the App is destroyed at the end of this
        // round.
        mess.Acts = 8;
    }
}

}  // namespace
}  // namespace engine
