// What scene objects are made of.
#pragma once

#include <type_traits>

#include "engine/base/callback.h"
#include "engine/base/value.h"
#include "engine/objects/object.h"
#include "engine/routines/routine.h"

namespace engine {

class Collider;
class SceneObject;
class Transform;
struct ComponentClass;

// One ability of a scene object. A class overrides the callbacks that it needs; each runs guarded. Overrides must be
// public, since the engine looks at compile time which ones there are.
class Component : public Object {
 public:
    // The scene object that carries this, and its placement.
    SceneObject& Host() const { return *m_Host; }
    Transform& Placement() const;
    const std::string& Name() const;
    std::string Describe() const override;

    // Own switch; callbacks run inside the write.
    bool Enabled() const { return m_Enabled; }
    void SetEnabled(bool enabled);
    // Enabled, and on an object that is active in the tree.
    bool Running() const;
    // Whether the switch means anything: the class has a callback that it stops.
    bool Switchable() const;
    // Whether the class has a callback for trigger volumes.
    bool HearsTriggers() const;

    // Once, before anything else.
    virtual void Awake() {}
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    // Once, before the first Update.
    virtual void Start() {}
    virtual void FixedUpdate() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnTriggerEnter(Collider& /*other*/) {}
    virtual void OnTriggerStay(Collider& /*other*/) {}
    virtual void OnTriggerExit(Collider& /*other*/) {}
    virtual void OnPause(bool /*paused*/) {}
    virtual void OnQuit() {}
    // Once, after OnDisable. Fields, object and references can still be read.
    virtual void OnDestroy() {}

    // Routines run at once up to their first wait, and end with this component or when its object stops being
    // active. Null when the object is not active.
    Routine StartRoutine(Routine routine);
    // By its name in the member table.
    Routine StartRoutine(const std::string& method);
    void StopRoutine(const Routine& routine);
    void StopRoutines();

    // Timed calls of a method without arguments, by its name in the member table or by member. A delay of 0 or less
    // means the next time that calls are due. They run on while the object is inactive. Calls add up: one that is
    // asked for while another of the same method is waiting comes beside it.
    void CallAfter(const std::string& method, float seconds, bool realTime = false);
    void CallRepeating(const std::string& method, float first, float period, bool realTime = false);
    void CancelCalls(const std::string& method);
    void CancelCalls();
    bool IsCallPending(const std::string& method) const;

    template <class T>
    void CallAfter(void (T::*method)(), float seconds, bool realTime = false) {
        ScheduleCall(MemberKey(method), Bound(method), seconds, -1, realTime);
    }
    template <class T>
    void CallRepeating(void (T::*method)(), float first, float period, bool realTime = false) {
        ScheduleCall(MemberKey(method), Bound(method), first, period > 0 ? period : 0, realTime);
    }
    // Schedules the call in place of all calls of the method that are still waiting.
    template <class Method>
    void RestartCall(const Method& method, float seconds) {
        CancelCalls(method);
        CallAfter(method, seconds);
    }
    template <class Method>
    void RestartRepeating(const Method& method, float first, float period) {
        CancelCalls(method);
        CallRepeating(method, first, period);
    }
    template <class T>
    void CancelCalls(void (T::*method)()) {
        CancelCalls(MemberKey(method));
    }
    template <class T>
    bool IsCallPending(void (T::*method)()) const {
        return IsCallPending(MemberKey(method));
    }

 protected:
    Component() = default;

 private:
    friend class App;
    friend class SceneObject;
    friend class TemplateBuilder;

    // Calls by member pointer are known by the pointer's bytes, which no name can equal.
    template <class T>
    static std::string MemberKey(void (T::*method)()) {
        std::string key(1 + sizeof method, '\0');
        std::memcpy(key.data() + 1, &method, sizeof method);
        return key;
    }
    template <class T>
    Callback<> Bound(void (T::*method)()) {
        return Callback<>(static_cast<T*>(this), method);
    }
    void ScheduleNamed(const std::string& method, float first, float period, bool realTime);
    void ScheduleCall(const std::string& key, Callback<> call, float first, float period, bool realTime);
    // Brings Awake, OnEnable and OnDisable in line with the switches.
    void Refresh();
    bool TellDestroyed();
    void Dismantle() override;

    SceneObject* m_Host = nullptr;
    const ComponentClass* m_Class = nullptr;
    bool m_Enabled = true;
    bool m_Awake = false;
    bool m_Awaking = false;
    bool m_Running = false;
    bool m_Started = false;
    bool m_DestroyTold = false;
    bool m_HasRoutines = false;
    bool m_HasCalls = false;
};

// What the engine must know of a component class: how to make one and which callbacks it has.
struct ComponentClass {
    Component* (*Make)();
    bool Update, LateUpdate, FixedUpdate, Triggers, Notices, Switch;
    int LateRank;
    bool OnePerObject;
};

namespace detail {
template <class T>
concept NamesSwitch = requires {
    T::HasSwitch;
};
template <class T>
concept NamesOnePerObject = requires {
    T::OnePerObject;
};
template <class T>
constexpr int LateRankOf() {
    if constexpr (requires { T::LateRank; })
        return T::LateRank;
    else
        return 0;
}
template <class Result, class Class, class... Args>
constexpr bool Overridden(Result (Class::*)(Args...)) {
    return !std::is_same_v<Class, Component>;
}
}  // namespace detail

// A class may name the order of its LateUpdate: `static constexpr int LateRank = 10;`, default 0, low first. With
// `static constexpr bool OnePerObject = true;` a second one cannot be added to an object; with `HasSwitch` its own
// switch means something although no callback tells of it.
template <class T>
const ComponentClass& ComponentClassOf() {
    using detail::Overridden;
    static constexpr bool update = Overridden(&T::Update), late = Overridden(&T::LateUpdate),
                          fixed = Overridden(&T::FixedUpdate),
                          triggers = Overridden(&T::OnTriggerEnter) || Overridden(&T::OnTriggerStay) ||
                                     Overridden(&T::OnTriggerExit),
                          notices = Overridden(&T::OnPause) || Overridden(&T::OnQuit),
                          other = Overridden(&T::Start) || Overridden(&T::OnEnable) || Overridden(&T::OnDisable);
    static const ComponentClass info{[] {
                                         if constexpr (std::is_abstract_v<T>)
                                             return static_cast<Component*>(nullptr);
                                         else
                                             return static_cast<Component*>(new T);
                                     },
                                     update,
                                     late,
                                     fixed,
                                     triggers,
                                     notices,
                                     update || late || fixed || other || detail::NamesSwitch<T>,
                                     detail::LateRankOf<T>(),
                                     detail::NamesOnePerObject<T>};
    return info;
}

// Calls the method of this name on every component of the object, disabled ones included, in order and at once.
// Components without it are skipped. False when no component has it.
bool CallByName(const Ref<SceneObject>& object, const std::string& method, const Value& argument = {});

}  // namespace engine
