#include "engine/objects/component.h"

#include "engine/log/log.h"
#include "engine/members/class_info.h"
#include "engine/objects/app.h"
#include "engine/routines/routines.h"
#include "engine/routines/timed_calls.h"

namespace engine {

namespace {

// A described method of a component, for calls by name.
struct NamedMethod {
    NamedMethod(Component& component, const std::string& name) : Target(&component) {
        DescribedObject described = Identify(component);
        Object = described.Pointer;
        if (described.Class) Method = described.Class->FindMethod(name, Object);
    }
    explicit operator bool() const { return Method != nullptr; }
    void Call(const Value& argument = {}) const {
        if (Method->IsRoutine())
            Target->StartRoutine(Method->MakeRoutine(Object));
        else
            Method->Call(Object, argument);
    }

    Ref<Component> Target;
    void* Object;
    const MethodInfo* Method = nullptr;
};

}  // namespace

Transform& Component::Placement() const {
    return m_Host->Placement();
}

const std::string& Component::Name() const {
    return m_Host->Name;
}

std::string Component::Describe() const {
    return Name() + " (" + ClassName(typeid(*this)) + ")";
}

bool Component::Running() const {
    return m_Running;
}

bool Component::Switchable() const {
    return m_Class->Switch;
}

bool Component::HearsTriggers() const {
    return m_Class->Triggers;
}

void Component::SetEnabled(bool enabled) {
    m_Enabled = enabled;
    Refresh();
}

void Component::Refresh() {
    // Switches that Awake writes count when it is over.
    if (m_Awaking) return;
    Ref<Component> self = this;
    if (!m_Awake && m_Host->m_ActiveInTree && !m_Dismantled) {
        m_Awake = m_Awaking = true;
        App::Get().Enlist(*this);
        Guarded([&] { Awake(); });
        m_Awaking = false;
        if (!self) return;
    }
    bool run = m_Awake && m_Enabled && m_Host->m_ActiveInTree && !m_Dismantled;
    if (run != m_Running) {
        m_Running = run;
        if (run && !m_Started) App::Get().m_Starting.push_back(this);
        Guarded([&] { run ? OnEnable() : OnDisable(); });
    }
}

bool Component::TellDestroyed() {
    if (m_DestroyTold) return false;
    m_DestroyTold = true;
    m_Dismantled = true;
    // An object above may be telling its tree that it is off, and has not come to this component yet.
    Refresh();
    if (m_Awake) Guarded([&] { OnDestroy(); });
    StopRoutines();
    CancelCalls();
    return true;
}

void Component::Dismantle() {
    if (m_Dismantled) return;
    if (this == m_Host->m_Transform) {
        LogWarning(Describe() + " cannot be destroyed without its object", this);
        return;
    }
    Ref<Component> self = this;
    TellDestroyed();
    if (!self) return;
    CutReferences();
    auto& siblings = m_Host->m_Components;
    auto place = std::find_if(siblings.begin(), siblings.end(), [&](const auto& one) { return one.get() == this; });
    App::Get().m_Graveyard.push_back(std::move(*place));
    siblings.erase(place);
}

Routine Component::StartRoutine(Routine routine) {
    m_HasRoutines = true;
    return Single<Routines>().Start(this, routine);
}

Routine Component::StartRoutine(const std::string& method) {
    NamedMethod found(*this, method);
    if (found && found.Method->IsRoutine()) return StartRoutine(found.Method->MakeRoutine(found.Object));
    LogError(Describe() + " has no routine \"" + method + "\"", this);
    return nullptr;
}

void Component::StopRoutine(const Routine& routine) {
    Single<Routines>().Stop(routine);
}

void Component::StopRoutines() {
    if (m_HasRoutines) Single<Routines>().StopAll(*this);
    m_HasRoutines = false;
}

void Component::ScheduleCall(const std::string& key, Callback<> call, float first, float period, bool realTime) {
    m_HasCalls = true;
    Single<TimedCalls>().Schedule(this, key, std::move(call), first, period, realTime);
}

void Component::ScheduleNamed(const std::string& method, float first, float period, bool realTime) {
    NamedMethod found(*this, method);
    if (!found) {
        LogError(Describe() + " has no method \"" + method + "\" for a timed call", this);
        return;
    }
    ScheduleCall(method, Callback<>(Ref<Component>(this), [found] { found.Call(); }), first, period, realTime);
}

void Component::CallAfter(const std::string& method, float seconds, bool realTime) {
    ScheduleNamed(method, seconds, -1, realTime);
}

void Component::CallRepeating(const std::string& method, float first, float period, bool realTime) {
    ScheduleNamed(method, first, std::max(0.0f, period), realTime);
}

void Component::CancelCalls(const std::string& method) {
    if (m_HasCalls) Single<TimedCalls>().Cancel(*this, method);
}

void Component::CancelCalls() {
    if (m_HasCalls) Single<TimedCalls>().CancelAll(*this);
    m_HasCalls = false;
}

bool Component::IsCallPending(const std::string& method) const {
    return m_HasCalls && Single<TimedCalls>().IsPending(*this, method);
}

bool CallByName(const Ref<SceneObject>& object, const std::string& method, const Value& argument) {
    if (!object) return false;
    bool called = false;
    for (const Ref<Component>& component : object->GetAll<Component>()) {
        if (!component) continue;
        NamedMethod found(*component, method);
        if (!found) continue;
        called = true;
        Guarded([&] { found.Call(argument); });
    }
    return called;
}

}  // namespace engine
