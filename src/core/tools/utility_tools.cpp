#include "core/tools/utility_tools.h"

#include <ranges>
#include <span>
#include <stdexcept>
#include <vector>

#include "engine/assets/instantiate.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/members/class_info.h"
#include "engine/objects/app.h"

using engine::Ref;
using engine::SceneObject;
using engine::Transform;

// Carries the routines.
class UtilityTools::ToolBehaviour final : public engine::Component {};

namespace {

// The first in the tree's order below the transform that matches all names.
Ref<Transform> FindNames(const Transform& transform, std::span<const std::string> names) {
    for (int i = 0; i < transform.ChildCount(); ++i) {
        Ref<Transform> child = transform.Child(i);
        bool matches = child->Name() == names[0];
        if (matches && names.size() == 1) return child;
        if (auto found = FindNames(*child, matches ? names.subspan(1) : names)) return found;
    }
    return nullptr;
}

}  // namespace

Ref<UtilityTools::ToolBehaviour> UtilityTools::Tool() {
    if (engine::App::Quitting()) return nullptr;
    struct Slot {
        Ref<ToolBehaviour> Tool;
        Slot() {
            auto object = SceneObject::Create("_UtilityTools");
            object->Marks = SceneObject::Hidden | SceneObject::NotEditable;
            object->Survive();
            Tool = object->Add<ToolBehaviour>();
        }
    };
    return engine::Single<Slot>().Tool;
}

Ref<SceneObject> UtilityTools::ToolObject() {
    auto tool = Tool();
    return tool ? &tool->Host() : nullptr;
}

Ref<engine::Component> UtilityTools::AddComponent(const std::string& className) {
    auto object = ToolObject();
    return object ? object->Add(className) : nullptr;
}

void UtilityTools::RemoveComponent(const std::string& className, const Ref<SceneObject>& object) {
    const engine::ClassInfo* wanted = engine::ClassInfo::Find(className);
    if (!object || !wanted) return;
    const auto components = object->GetAll<engine::Component>();
    for (const auto& component : std::views::reverse(components)) {
        const engine::ClassInfo* info = engine::ClassInfo::Find(typeid(*component));
        if (info && info->IsA(*wanted)) engine::Destroy(component);
    }
}

engine::Routine UtilityTools::StartCoroutine(const engine::Routine& routine) {
    auto tool = Tool();
    return tool ? tool->StartRoutine(routine) : nullptr;
}

void UtilityTools::StopCoroutine(const engine::Routine& routine) {
    if (auto tool = Tool()) tool->StopRoutine(routine);
}

Ref<SceneObject> UtilityTools::AddChild(const Ref<SceneObject>& parent) {
    return SceneObject::Create("GameObject", parent ? &parent->Placement() : nullptr);
}

Ref<SceneObject> UtilityTools::AddChild(const Ref<SceneObject>& parent, const Ref<SceneObject>& prefab) {
    if (!parent) return engine::Instantiate(prefab);
    auto child = engine::Instantiate(prefab, &parent->Placement());
    child->SetLayer(parent->Layer());
    return child;
}

void UtilityTools::RemoveChildren(const Ref<Transform>& parent) {
    for (int i = parent->ChildCount(); i-- > 0;) engine::Destroy(&parent->Child(i)->Host());
}

bool UtilityTools::IsChild(const Ref<Transform>& parent, const Ref<Transform>& child) {
    if (!parent || !child) return false;
    return parent == child || child->IsChildOf(parent);
}

Ref<Transform> UtilityTools::Find(const Ref<Transform>& parent, std::string_view path) {
    if (!parent || path.ends_with('/')) return nullptr;
    auto names = engine::Split(path, '/', engine::EmptyParts::Drop);
    return names.empty() ? nullptr : FindNames(*parent, names);
}

Ref<SceneObject> UtilityTools::Find(const Ref<SceneObject>& parent, std::string_view path) {
    auto found = parent ? Find(Ref<Transform>(&parent->Placement()), path) : nullptr;
    return found ? &found->Host() : nullptr;
}

Ref<engine::Component> UtilityTools::FindProperty(const std::string& className, const Ref<Transform>& root,
                                                  std::string_view path, PathCache& cache, const Aliases* aliases) {
    auto transform = FindCached(root, path, cache, aliases);
    return transform ? transform->Host().Get(className) : nullptr;
}

Ref<Transform> UtilityTools::FindCached(const Ref<Transform>& root, std::string_view path, PathCache& cache,
                                        const Aliases* aliases) {
    std::vector<std::string> names = engine::Split(path, '/');
    std::string key = fmt::format("{}:", root->InstanceId());
    Ref<Transform> current = root;
    size_t i = 0;
    // The last step is always searched.
    for (; i + 1 < names.size(); ++i) {
        auto found = cache.find(key + names[i] + "/");
        if (found == cache.end() || !found->second) break;
        key = found->first;
        current = found->second;
    }
    for (; i < names.size(); ++i) {
        Ref<Transform> child;
        for (int j = 0; j < current->ChildCount() && !child; ++j) {
            if (current->Child(j)->Name() == names[i]) child = current->Child(j);
        }
        if (!child) return nullptr;
        key += names[i] + "/";
        cache[key] = child;
        if (aliases && aliases->contains(names[i])) child->Host().Name = aliases->at(names[i]);
        current = child;
    }
    return current;
}

std::string UtilityTools::NameOf(const std::type_info& type) {
    std::string name = engine::ClassName(type);
    return name.substr(name.rfind('.') + 1);
}

static engine::Reachability Network() {
    return engine::Single<engine::Device>().Reachability;
}

bool UtilityTools::NetAvailable() {
    return Network() != engine::Reachability::None;
}

bool UtilityTools::IsWifi() {
    return Network() == engine::Reachability::LocalNetwork;
}

bool UtilityTools::Is4GNet() {
    return Network() == engine::Reachability::Carrier;
}

void UtilityTools::Assert(const std::string& text) {
    throw std::logic_error(text);
}
