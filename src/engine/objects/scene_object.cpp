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
        object->PlaceAtRoot(App::Get().ActiveScene());
    }
    return object;
}

void SceneObject::PlaceAtRoot(Scene& scene) {
    EnterScene(&scene);
    scene.m_Roots.push_back(m_Transform);
    Refresh();
}

std::string SceneObject::Describe() const {
    return Name + " (SceneObject)";
}

void SceneObject::SetLayer(int layer) {
    if (layer < 0 || layer > 31) {
        LogWarning("Layer " + std::to_string(layer) + " is not between 0 and 31", this);
        return;
    }
    m_Layer = layer;
}

void SceneObject::SetLayerOfAll(int layer) {
    SetLayer(layer);
    for (Transform* child : m_Transform->m_Children) child->Host().SetLayerOfAll(layer);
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
    RefreshAll(affected);
}

void SceneObject::RefreshFlags(std::vector<Ref<Component>>& affected) {
    const SceneObject* parent = ParentObject();
    bool active = m_Active && m_Scene && !m_Dismantled && (!parent || parent->m_ActiveInTree);
    if (active == m_ActiveInTree) return;
    m_ActiveInTree = active;
    for (const auto& component : m_Components) affected.push_back(component.get());
    for (Transform* child : m_Transform->m_Children) child->Host().RefreshFlags(affected);
}

void SceneObject::RefreshAll(const std::vector<Ref<Component>>& components) {
    // Any callback may change the tree or the flags again: what it settled is not done twice.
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
    const SceneObject* object = this;
    while (!path.empty()) {
        size_t slash = path.find('/');
        std::string_view step = path.substr(0, slash);
        path = slash == std::string_view::npos ? std::string_view() : path.substr(slash + 1);
        const auto& children = object->m_Transform->m_Children;
        auto found =
            std::find_if(children.begin(), children.end(), [&](Transform* child) { return child->Name() == step; });
        if (found == children.end()) return nullptr;
        object = &(*found)->Host();
    }
    return const_cast<SceneObject*>(object);
}

Ref<SceneObject> SceneObject::FindDescendant(std::string_view name) const {
    const SceneObject* found = nullptr;
    Walk(true, [&](const SceneObject& object) { return object.Name == name && (found = &object); });
    return const_cast<SceneObject*>(found);
}

void SceneObject::Dismantle() {
    if (m_Dismantled) return;
    m_Dismantled = true;
    Refresh();
    // All of the tree can still be read while it is told of its end.
    TellDestroyed();
    std::erase(m_Transform->Siblings(), m_Transform);
    Bury();
}

void SceneObject::TellDestroyed() {
    m_Dismantled = true;
    for (size_t i = 0; i < m_Components.size(); ++i) m_Components[i]->TellDestroyed();
    for (size_t i = 0; i < m_Transform->m_Children.size(); ++i) m_Transform->m_Children[i]->Host().TellDestroyed();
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
