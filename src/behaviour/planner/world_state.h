#pragma once

#include <array>
#include <deque>
#include <memory>
#include <string>
#include <variant>

#include "behaviour/move_order.h"
#include "behaviour/planner/prop_key.h"
#include "engine/base/ref.h"
#include "engine/maths/vectors.h"

class Agent;

NAMED_ENUM(PropType, Invalid = -1, Bool, Int, Float, Vector, Agent, Event, Order);

// One fact. Don't keep it: its world state may replace it, and the pool then makes another fact of it.
class WorldStateProp {
 public:
    // The types stand in the order of PropType; Get checks that.
    using Content = std::variant<bool, int, float, engine::Vector3, engine::Ref<Agent>, GoapEventType,
                                 CDynamicObjectMove::EOrderType>;

    ::PropType PropType() const { return ::PropType(PropValue.index()); }
    // A fact of another kind reads as false, 0 or none.
    bool GetBool() const { return Get<bool, ::PropType::Bool>(); }
    int GetInt() const { return Get<int, ::PropType::Int>(); }
    float GetFloat() const { return Get<float, ::PropType::Float>(); }
    engine::Vector3 GetVector() const { return Get<engine::Vector3, ::PropType::Vector>(); }
    engine::Ref<Agent> GetAgent() const { return Get<engine::Ref<Agent>, ::PropType::Agent>(); }
    GoapEventType GetEvent() const { return Get<GoapEventType, ::PropType::Event>(); }
    CDynamicObjectMove::EOrderType GetOrder() const { return Get<CDynamicObjectMove::EOrderType, ::PropType::Order>(); }

    std::string PropertyName() const { return engine::EnumName(PropKey); }
    std::string PropertyValue() const;

    // Compares kind and value, whatever the keys.
    friend bool operator==(const WorldStateProp& a, const WorldStateProp& b) { return a.PropValue == b.PropValue; }

    ::PropKey PropKey = ::PropKey::Invalid;
    Content PropValue;
    // When the fact was made, in the scene's time.
    float Time = 0;

 private:
    template <class T, ::PropType Type>
    T Get() const {
        static_assert(std::is_same_v<T, std::variant_alternative_t<Type, Content>>);
        auto* value = std::get_if<T>(&PropValue);
        return value ? *value : T();
    }
};

// The pool of facts that all world states share.
struct WorldStatePropFactory {
    static std::shared_ptr<WorldStateProp> Create(PropKey key, const WorldStateProp::Content& value);
    static void Return(std::shared_ptr<WorldStateProp> prop);

    std::deque<std::shared_ptr<WorldStateProp>> UnusedProps;
};

// A set of facts: what an actor's planner knows about it, or what a goal, an action or a step of the search asks for.
class WorldState {
 public:
    WorldState() = default;
    explicit WorldState(Agent& agent);
    WorldState(const WorldState&) = delete;
    WorldState& operator=(const WorldState&) = delete;

    // The facts of an actor that stands and wants nothing.
    void Initialize();

    // An unset fact is false, and no event.
    bool GetBool(PropKey key) const;
    GoapEventType GetEvent() const;
    // Null for an unset fact.
    std::shared_ptr<WorldStateProp> GetWsProperty(PropKey key) const;
    bool IsWsPropertySet(PropKey key) const { return Find(key) != nullptr; }

    void SetWsProperty(PropKey key, const WorldStateProp::Content& value);
    // Copies the fact, if there is one.
    void SetWsProperty(const std::shared_ptr<WorldStateProp>& other);
    // Copies all facts of the other, and keeps the rest.
    void SetWsProperties(const WorldState& other);
    void ResetWsProperty(PropKey key);
    void Reset();
    void CopyWorldState(const WorldState& other);

    // Both have the fact, with unequal values.
    bool Contradicts(const WorldState& other, PropKey key) const;
    int GetNumWorldStateDifferences(const WorldState& other) const;
    // 0 when the other has all these facts.
    int GetNumUnsatisfiedWorldStateProps(const WorldState& other) const;

    static constexpr auto Keys = [] {
        std::array<PropKey, PropKey::Count> keys{};
        for (int key = 0; key < PropKey::Count; ++key) keys[key] = PropKey(key);
        return keys;
    }();

    engine::Ref<Agent> CurrentAgent;

 private:
    static bool IsKey(PropKey key) { return key >= 0 && key < PropKey::Count; }
    const WorldStateProp* Find(PropKey key) const { return IsKey(key) ? _propState[key].get() : nullptr; }

    std::array<std::shared_ptr<WorldStateProp>, PropKey::Count> _propState;
};
