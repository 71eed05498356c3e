#include "engine/exposed.h"
#include "engine/assets/instantiate.h"
#include "engine/log/log.h"
#include "engine/members/describe.h"
#include "engine/objects/app.h"

namespace engine {

static void ExposeSceneObject() {
    Describe<SceneObject>("SceneObject")
        .Base<Object>()
        .Method<&SceneObject::Create>("New", {nullptr})
        .Field<&SceneObject::Name>("Name")
        .Field<&SceneObject::Tag>("Tag")
        .Property<&SceneObject::Layer, &SceneObject::SetLayer>("Layer")
        .Property<&SceneObject::Placement>("Transform")
        .Property<&SceneObject::Active, &SceneObject::SetActive>("Active")
        .Property<&SceneObject::ActiveInTree>("ActiveInTree")
        .Method<&SceneObject::SetActive>("SetActive")
        .Method<&SceneObject::SetLayerOfAll>("SetLayerOfAll")
        .Method<&SceneObject::Survive>("Survive")
        .Method<[](SceneObject& self, const Ref<Transform>& parent) { return Instantiate(&self, parent); }>(
            "Instantiate", {nullptr})
        .Method<[](SceneObject& self, const std::string& name) { return self.Add(name); }>("AddComponent")
        .Method<[](SceneObject& self, const std::string& name) { return self.Get(name); }>("GetComponent")
        .Method<&SceneObject::Find>("Find")
        .Method<&SceneObject::FindDescendant>("FindDescendant")
        .Method<&FindByPath>("FindByPath")
        .Method<&FindActive>("FindActive")
        .Method<&FindTagged>("FindTagged")
        .Method<&FindAllTagged>("FindAllTagged");
}

static void ExposeTransform() {
    using Space = Transform::Space;
    Describe<Transform>("Transform")
        .Base<Component>()
        .Property<&Transform::Position, &Transform::SetPosition>("Position")
        .Property<&Transform::Rotation, &Transform::SetRotation>("Rotation")
        .Property<&Transform::EulerAngles, &Transform::SetEulerAngles>("EulerAngles")
        .Property<&Transform::LocalPosition, &Transform::SetLocalPosition>("LocalPosition")
        .Property<&Transform::LocalRotation, &Transform::SetLocalRotation>("LocalRotation")
        .Property<&Transform::LocalEulerAngles, &Transform::SetLocalEulerAngles>("LocalEulerAngles")
        .Property<&Transform::LocalScale, &Transform::SetLocalScale>("LocalScale")
        .Property<&Transform::Scale>("Scale")
        .Property<&Transform::Forward, &Transform::SetForward>("Forward")
        .Property<&Transform::Right>("Right")
        .Property<&Transform::Up>("Up")
        .Property<&Transform::Parent, [](Transform& self, Ref<Transform> parent) { self.SetParent(parent); }>("Parent")
        .Property<&Transform::ChildCount>("ChildCount")
        .Property<&Transform::Root>("Root")
        .Property<&Transform::SiblingIndex, &Transform::SetSiblingIndex>("SiblingIndex")
        .Method<&Transform::SetParent>("SetParent", {Attaching::KeepWorld})
        .Method<&Transform::Child>("Child")
        .Method<&Transform::Find>("Find")
        .Method<&Transform::IsChildOf>("IsChildOf")
        .Method<&Transform::Move>("Move", {Space::Own})
        .Method<&Transform::Rotate>("Rotate", {Space::Own})
        .Method<&Transform::RotateAbout>("RotateAbout")
        .Method<&Transform::LookAt>("LookAt", {Vector3::Up})
        .Method<&Transform::ToWorld>("ToWorld")
        .Method<&Transform::ToLocal>("ToLocal")
        .Method<&Transform::DirectionToWorld>("DirectionToWorld")
        .Method<&Transform::DirectionToLocal>("DirectionToLocal");
}

static void ExposeComponent() {
    using Text = const std::string&;
    Describe<Component>("Component")
        .Base<Object>()
        .Property<&Component::Name>("Name")
        .Property<&Component::Host>("Host")
        .Property<&Component::Placement>("Transform")
        .Property<&Component::Enabled, &Component::SetEnabled>("Enabled")
        .Property<&Component::Running>("Running")
        .Method<Takes<Text>(&Component::StartRoutine)>("StartRoutine")
        .Method<Takes<Routine>(&Component::StartRoutine)>("StartRoutine")
        .Method<&Component::StopRoutine>("StopRoutine")
        .Method<&Component::StopRoutines>("StopRoutines")
        .Method<[](Component& self, Text method, float seconds) { self.CallAfter(method, seconds); }>("CallAfter")
        .Method<[](Component& self, Text method, float first, float period) {
            self.CallRepeating(method, first, period);
        }>("CallRepeating")
        .Method<[](Component& self, Text method) { self.CancelCalls(method); }>("CancelCalls")
        .Method<[](Component& self, Text method) { return self.IsCallPending(method); }>("IsCallPending");
}

// Scripts read the run's clock without holding it: Clock.Now
template <auto Method>
static auto OfClock() {
    return (App::Get().Clock.*Method)();
}
template <auto Member>
static auto ReadClock() {
    return App::Get().Clock.*Member;
}
template <auto Member, class T>
static void WriteClock(T value) {
    App::Get().Clock.*Member = value;
}

static void ExposeRun() {
    Describe<Clock>("Clock")
        .Property<&OfClock<&Clock::Delta>>("Delta")
        .Property<&OfClock<&Clock::UnscaledDelta>>("UnscaledDelta")
        .Property<&ReadClock<&Clock::FixedDelta>>("FixedDelta")
        .Property<&OfClock<&Clock::Now>>("Now")
        .Property<&OfClock<&Clock::SceneTime>>("SceneTime")
        .Property<&OfClock<&Clock::FrameTime>>("FrameTime")
        .Property<&OfClock<&Clock::RealTime>>("RealTime")
        .Property<&OfClock<&Clock::TickCount>>("TickCount")
        .Property<&OfClock<&Clock::FrameCount>>("FrameCount")
        .Property<&ReadClock<&Clock::TimeScale>, &WriteClock<&Clock::TimeScale, float>>("TimeScale")
        .Property<&ReadClock<&Clock::TargetFrameRate>, &WriteClock<&Clock::TargetFrameRate, int>>("TargetFrameRate");
    Describe<App>("Application").Property<&App::Quitting>("Quitting").Method<[] { App::Get().Quit(); }>("Quit");
    Describe<EngineLog>("Log")
        .Method<[](const Value& text) { LogText(text.ToText()); }>("Write")
        .Method<[](const Value& text) { LogWarning(text.ToText()); }>("Warn")
        .Method<[](const Value& text) { LogError(text.ToText()); }>("Error");
}

void ExposeObjects() {
    Describe<Object>("Object")
        .Property<&Object::InstanceId>("InstanceId")
        .Method<&Object::Describe>("Describe")
        .Method<&Destroy>("Destroy")
        .Method<&DestroyAfter>("DestroyAfter")
        .Method<&DestroyNow>("DestroyNow");
    ExposeSceneObject();
    ExposeComponent();
    ExposeTransform();
    ExposeRun();
}

}  // namespace engine
