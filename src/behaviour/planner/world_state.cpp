#include "behaviour/planner/world_state.h"

#include "actors/agent.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/objects/app.h"

std::string WorldStateProp::PropertyValue() const {
    auto text = []<class T>(const T& value) -> std::string {
        if constexpr (std::is_same_v<T, engine::Ref<Agent>>)
            return value ? value->Name() : "";
        else
            return engine::Format("{0}", value);
    };
    return std::visit(text, PropValue);
}

std::shared_ptr<WorldStateProp> WorldStatePropFactory::Create(PropKey key, const WorldStateProp::Content& value) {
    auto& unused = engine::Single<WorldStatePropFactory>().UnusedProps;
    auto prop = unused.empty() ? std::make_shared<WorldStateProp>() : std::move(unused.front());
    if (!unused.empty()) unused.pop_front();
    prop->PropKey = key;
    prop->PropValue = value;
    prop->Time = engine::App::Get().Clock.SceneTime();
    return prop;
}

void WorldStatePropFactory::Return(std::shared_ptr<WorldStateProp> prop) {
    prop->PropKey = PropKey::Invalid;
    engine::Single<WorldStatePropFactory>().UnusedProps.push_back(std::move(prop));
}

WorldState::WorldState(Agent& agent) : CurrentAgent(&agent) {}

void WorldState::Initialize() {
    for (PropKey key : Keys)
        if (key != PropKey::Follow) SetWsProperty(key, key == PropKey::AtTargetPos);
    SetWsProperty(PropKey::OrderType, CDynamicObjectMove::EOrderType::TypeNone);
    SetWsProperty(PropKey::EventType, GoapEventType::None);
}

bool WorldState::GetBool(PropKey key) const {
    auto* prop = Find(key);
    return prop && prop->GetBool();
}

GoapEventType WorldState::GetEvent() const {
    auto* prop = Find(PropKey::EventType);
    return prop ? prop->GetEvent() : GoapEventType::None;
}

std::shared_ptr<WorldStateProp> WorldState::GetWsProperty(PropKey key) const {
    return IsKey(key) ? _propState[key] : nullptr;
}

void WorldState::SetWsProperty(PropKey key, const WorldStateProp::Content& value) {
    if (!IsKey(key)) return Logger::LogError("Error in SetWSProperty " + engine::EnumName(key));
    ResetWsProperty(key);
    _propState[key] = WorldStatePropFactory::Create(key, value);
}

void WorldState::SetWsProperty(const std::shared_ptr<WorldStateProp>& other) {
    if (other) SetWsProperty(other->PropKey, other->PropValue);
}

void WorldState::SetWsProperties(const WorldState& other) {
    for (PropKey key : Keys) SetWsProperty(other.GetWsProperty(key));
}

void WorldState::ResetWsProperty(PropKey key) {
    if (IsWsPropertySet(key)) WorldStatePropFactory::Return(std::move(_propState[key]));
}

void WorldState::Reset() {
    for (PropKey key : Keys) ResetWsProperty(key);
}

void WorldState::CopyWorldState(const WorldState& other) {
    if (&other == this) return;
    Reset();
    CurrentAgent = other.CurrentAgent;
    SetWsProperties(other);
}

bool WorldState::Contradicts(const WorldState& other, PropKey key) const {
    auto *ours = Find(key), *theirs = other.Find(key);
    return ours && theirs && *ours != *theirs;
}

int WorldState::GetNumWorldStateDifferences(const WorldState& other) const {
    int count = 0;
    for (PropKey key : Keys) count += IsWsPropertySet(key) != other.IsWsPropertySet(key) || Contradicts(other, key);
    return count;
}

int WorldState::GetNumUnsatisfiedWorldStateProps(const WorldState& other) const {
    int count = 0;
    // A fact that the other lacks is both missing and unequal.
    for (PropKey key : Keys)
        if (IsWsPropertySet(key)) count += other.IsWsPropertySet(key) ? Contradicts(other, key) : 2;
    return count;
}
