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
        .Fields<&SceneObject::Name, &SceneObject::Tag>()
        .Property<&SceneObject::Layer, &SceneObject::SetLayer>()
        .Property<&SceneObject::Placement>("Transform")
        .Property<&SceneObject::Active, &SceneObject::SetActive>()
        .Property<&SceneObject::ActiveInTree>()
        .Methods<&SceneObject::SetActive, &SceneObject::SetLayerOfAll, &SceneObject::Survive, &SceneObject::Find,
                 &SceneObject::FindDescendant, &FindByPath, &FindActive, &FindTagged, &FindAllTagged>()
        .Method<[](SceneObject& self, const Ref<Transform>& parent) { return Instantiate(&self, parent); }>(
            "Instantiate", {nullptr})
        .Method<[](SceneObject& self, const std::string& name) { return self.Add(name); }>("AddComponent")
        .Method<[](SceneObject& self, const std::string& name) { return self.Get(name); }>("GetComponent");
}

static void ExposeTransform() {
    using Space = Transform::Space;
    Describe<Transform>("Transform")
        .Base<Component>()
        .Property<&Transform::Position, &Transform::SetPosition>()
        .Property<&Transform::Rotation, &Transform::SetRotation>()
        .Property<&Transform::EulerAngles, &Transform::SetEulerAngles>()
        .Property<&Transform::LocalPosition, &Transform::SetLocalPosition>()
        .Property<&Transform::LocalRotation, &Transform::SetLocalRotation>()
        .Property<&Transform::LocalEulerAngles, &Transform::SetLocalEulerAngles>()
        .Property<&Transform::LocalScale, &Transform::SetLocalScale>()
        .Properties<&Transform::Scale, &Transform::Right, &Transform::Up, &Transform::ChildCount, &Transform::Root>()
        .Property<&Transform::Forward, &Transform::SetForward>()
        .Property<&Transform::Parent, [](Transform& self, Ref<Transform> parent) { self.SetParent(parent); }>()
        .Property<&Transform::SiblingIndex, &Transform::SetSiblingIndex>()
        .Method<&Transform::SetParent>("SetParent", {Attaching::KeepWorld})
        .Methods<&Transform::Child, &Transform::Find, &Transform::IsChildOf, &Transform::RotateAbout,
                 &Transform::ToWorld, &Transform::ToLocal, &Transform::DirectionToWorld, &Transform::DirectionToLocal>()
        .Method<&Transform::Move>("Move", {Space::Own})
        .Method<&Transform::Rotate>("Rotate", {Space::Own})
        .Method<&Transform::LookAt>("LookAt", {Vector3::Up});
}

static void ExposeComponent() {
    using Text = const std::string&;
    Describe<Component>("Component")
        .Base<Object>()
        .Properties<&Component::Name, &Component::Host, &Component::Running>()
        .Property<&Component::Placement>("Transform")
        .Property<&Component::Enabled, &Component::SetEnabled>()
        .Methods<Takes<Text>(&Component::StartRoutine), Takes<Routine>(&Component::StartRoutine),
                 &Component::StopRoutine, &Component::StopRoutines>()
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
    Describe<App>("Application").Property<&App::Quitting>().Method<[] { App::Get().Quit(); }>("Quit");
    Describe<EngineLog>("Log")
        .Method<[](const Value& text) { LogText(text.ToText()); }>("Write")
        .Method<[](const Value& text) { LogWarning(text.ToText()); }>("Warn")
        .Method<[](const Value& text) { LogError(text.ToText()); }>("Error");
}

void ExposeObjects() {
    Describe<Object>("Object")
        .Property<&Object::InstanceId>()
        .Methods<&Object::Describe, &Destroy, &DestroyAfter, &DestroyNow>();
    ExposeSceneObject();
    ExposeComponent();
    ExposeTransform();
    ExposeRun();
}

}  // namespace engine
