#include "engine/objects/scene_object.h"

#include "engine/log/log.h"
#include "engine/members/class_info.h"
#include "engine/objects/app.h"
#include "engine/scenes/scene.h"

namespace engine {

SceneObject::SceneObject() {
    m_Transform = static_cast<Transform*>(Attach(ComponentClassOf<Transform>()).get());
}

SceneObject::~SceneObject() = default;

Ref<SceneObject> SceneObject::Create(const std::string& name, const Ref<Transform>& parent) {
    auto* object = new SceneObject;
    object->Name = name;
    if (parent) {
        object->m_Layer = parent->Host().m_Layer;
        object->m_Transform->SetParent(parent, Attaching::KeepLocal);
    } else {
        object->m_Transform->MoveTo(nullptr, &App::Get().ActiveScene(), Attaching::KeepLocal);
        object->m_Transform->Settle();
    }
    return object;
}

std::string SceneObject::Describe() const {
    return Name + " (SceneObject)";
}

bool SceneObject::CheckLayer(int layer) {
    // Shifts take the -1 of an unknown layer for 31, so no object may be in that layer.
    bool isLayer = layer >= 0 && layer < 31;
    if (!isLayer) LogWarning("Expected a layer between 0 and 30, found " + std::to_string(layer), this);
    return isLayer;
}

void SceneObject::SetLayer(int layer) {
    if (CheckLayer(layer)) m_Layer = layer;
}

void SceneObject::SetLayerOfAll(int layer) {
    if (!CheckLayer(layer)) return;
    Walk(true, [&](const SceneObject& object) {
        const_cast<SceneObject&>(object).m_Layer = layer;
        return false;
    });
}

const SceneObject* SceneObject::ParentObject() const {
    return m_Transform->m_Parent ? &m_Transform->m_Parent->Host() : nullptr;
}

void SceneObject::EnterScene(Scene* scene) {
    m_Scene = scene;
    for (Transform* child : m_Transform->m_Children) child->Host().EnterScene(scene);
}

void SceneObject::SetActive(bool active) {
    m_Active = active;
    Refresh();
}

void SceneObject::Refresh() {
    std::vector<Ref<Component>> affected;
    RefreshFlags(affected);
    // Before the callbacks, which may activate the tree again: its routines end all the same.
    for (const Ref<Component>& component : affected) {
        if (component && !m_ActiveInTree) component->StopRoutines();
    }
    RefreshAll(affected);
}

void SceneObject::RefreshFlags(std::vector<Ref<Component>>& affected) {
    const SceneObject* parent = ParentObject();
    bool active = m_Active && m_Scene && !m_Dismantled && (!parent || parent->m_ActiveInTree);
    if (active == m_ActiveInTree) return;
    m_ActiveInTree = active;
    ++m_Activations;
    for (const auto& component : m_Components) affected.push_back(component.get());
    for (Transform* child : m_Transform->m_Children) child->Host().RefreshFlags(affected);
}

void SceneObject::RefreshAll(const std::vector<Ref<Component>>& components) {
    // Any callback may change the tree or the flags again: components that it has settled are not told twice.
    for (const Ref<Component>& component : components) {
        if (component) component->Refresh();
    }
}

void SceneObject::Survive() {
    m_Survives = true;
}

Ref<Component> SceneObject::Attach(const ComponentClass& componentClass) {
    if (componentClass.OnePerObject) {
        for (const auto& component : m_Components) {
            if (component->m_Class != &componentClass) continue;
            LogWarning("A second " + ClassName(typeid(*component)) + " cannot be added to " + Describe(), this);
            return nullptr;
        }
    }
    Component* component = componentClass.Make ? componentClass.Make() : nullptr;
    if (!component) return nullptr;
    component->m_Host = this;
    component->m_Class = &componentClass;
    m_Components.emplace_back(component);
    Ref<Component> added = component;
    component->Refresh();
    return added;
}

Ref<Component> SceneObject::Add(const std::string& className) {
    const ClassInfo* info = ClassInfo::Find(className);
    return info && info->Component ? Attach(*info->Component) : nullptr;
}

Ref<Component> SceneObject::Get(const std::string& className) const {
    const ClassInfo* wanted = ClassInfo::Find(className);
    if (!wanted) return nullptr;
    for (const auto& component : m_Components) {
        const ClassInfo* info = ClassInfo::Find(typeid(*component));
        if (info && info->IsA(*wanted)) return component.get();
    }
    return nullptr;
}

Ref<SceneObject> SceneObject::Find(std::string_view path) const {
    if (path.empty()) return const_cast<SceneObject*>(this);
    size_t slash = std::min(path.find('/'), path.size());
    std::string_view rest = path.substr(std::min(slash + 1, path.size()));
    for (Transform* child : m_Transform->m_Children) {
        if (child->Name() != path.substr(0, slash)) continue;
        if (Ref<SceneObject> found = child->Host().Find(rest)) return found;
    }
    return nullptr;
}

Ref<SceneObject> SceneObject::FindDescendant(std::string_view name) const {
    const SceneObject* found = nullptr;
    Walk(true, [&](const SceneObject& object) { return object.Name == name && (found = &object); });
    return const_cast<SceneObject*>(found);
}

void SceneObject::Dismantle() {
    if (m_Dismantled) return;
    m_Dismantled = true;
    Ref<SceneObject> self = this;
    Refresh();
    // All of the tree can still be read while it is told of its end. Objects that the callbacks bring into it are told
    // too.
    while (TellDestroyed()) {
    }
    if (!self) return;
    std::erase(m_Transform->Siblings(), m_Transform);
    Bury();
}

bool SceneObject::TellDestroyed() {
    m_Dismantled = true;
    // An object that has only just come into an inactive tree still counts as active.
    m_ActiveInTree = false;
    bool isNews = false;
    for (size_t i = 0; i < m_Components.size(); ++i) isNews |= m_Components[i]->TellDestroyed();
    const auto& children = m_Transform->m_Children;
    for (size_t i = 0; i < children.size(); ++i) isNews |= children[i]->Host().TellDestroyed();
    return isNews;
}

void SceneObject::Bury() {
    for (const auto& component : m_Components) component->CutReferences();
    for (Transform* child : m_Transform->m_Children) child->Host().Bury();
    CutReferences();
    App::Get().m_Graveyard.emplace_back(this);
}

namespace {

template <class Test>
Ref<SceneObject> FindFirst(bool inactive, const Test& test) {
    const SceneObject* found = nullptr;
    for (const auto& scene : App::Get().Scenes()) {
        if (scene->Walk(inactive, [&](const SceneObject& object) { return test(object) && (found = &object); })) break;
    }
    return const_cast<SceneObject*>(found);
}

}  // namespace

Ref<SceneObject> FindByPath(std::string_view path) {
    if (path.starts_with('/')) path.remove_prefix(1);
    size_t slash = path.find('/');
    for (const auto& scene : App::Get().Scenes()) {
        for (Transform* root : scene->Roots()) {
            if (root->Name() != path.substr(0, slash)) continue;
            if (slash == std::string_view::npos) return &root->Host();
            if (Ref<SceneObject> found = root->Host().Find(path.substr(slash + 1))) return found;
        }
    }
    return nullptr;
}

Ref<SceneObject> FindActive(std::string_view name) {
    return FindFirst(false, [&](const SceneObject& object) { return object.Name == name; });
}

Ref<SceneObject> FindTagged(std::string_view tag) {
    return FindFirst(false, [&](const SceneObject& object) { return object.Tag == tag; });
}

std::vector<Ref<SceneObject>> FindAllTagged(std::string_view tag) {
    std::vector<Ref<SceneObject>> found;
    FindFirst(false, [&](const SceneObject& object) {
        if (object.Tag == tag) found.push_back(const_cast<SceneObject*>(&object));
        return false;
    });
    return found;
}

}  // namespace engine
