// The things that scenes are made of.
#pragma once

#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/objects/component.h"
#include "engine/objects/transform.h"

namespace engine {

class Scene;

// A named node of a scene's tree that carries components. Always has a Transform.
class SceneObject final : public Object {
 public:
    // At the root of the active scene, or as a child at the parent's origin in the parent's layer.
    static Ref<SceneObject> Create(const std::string& name, const Ref<Transform>& parent = nullptr);
    ~SceneObject() override;

    std::string Name;
    std::string Tag = "Untagged";
    // For an editor: stored, and nothing else.
    enum Mark { Hidden = 1, NotEditable = 2 };
    int Marks = 0;

    int Layer() const { return m_Layer; }
    // 0 to 30; -1, the number of an unknown layer, and all others are logged and ignored.
    void SetLayer(int layer);
    // On the whole tree below and including this object.
    void SetLayerOfAll(int layer);

    Transform& Placement() const { return *m_Transform; }
    // The scene that holds the object; null for templates.
    Scene* InScene() const { return m_Scene; }
    std::string Describe() const override;

    // Own flag; activating and deactivating run their callbacks inside the call.
    bool Active() const { return m_Active; }
    void SetActive(bool active);
    bool ActiveInTree() const { return m_ActiveInTree; }
    // How often ActiveInTree has changed. A component that is switched off itself tells by it whether this is still the
    // same life.
    int Activations() const { return m_Activations; }

    // The object and its descendants outlive single scene loads.
    void Survive();
    bool Survives() const { return m_Survives; }

    template <class T>
    Ref<T> Add() {
        return static_cast<T*>(Attach(ComponentClassOf<T>()).get());
    }
    // By class name; null for an unknown one.
    Ref<Component> Add(const std::string& className);
    Ref<Component> Attach(const ComponentClass& componentClass);
    template <class T>
    Ref<T> GetOrAdd() {
        Ref<T> found = Get<T>();
        return found ? found : Add<T>();
    }

    // Components on this object; derived classes count.
    template <class T>
    Ref<T> Get() const {
        for (const auto& component : m_Components) {
            if (T* found = Cast<T>(component.get())) return found;
        }
        return nullptr;
    }
    Ref<Component> Get(const std::string& className) const;
    template <class T>
    std::vector<Ref<T>> GetAll() const {
        std::vector<Ref<T>> found;
        Collect(found);
        return found;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return m_Components; }

    // Nearest on self and ancestors.
    template <class T>
    Ref<T> GetInParents() const {
        for (const SceneObject* object = this; object; object = object->ParentObject()) {
            if (Ref<T> found = object->Get<T>()) return found;
        }
        return nullptr;
    }
    // On self and descendants: self first, depth-first, children in order. Inactive objects by argument.
    template <class T>
    Ref<T> GetInChildren(bool inactive = false) const {
        Ref<T> found;
        Walk(inactive, [&](const SceneObject& object) { return bool(found = object.Get<T>()); });
        return found;
    }
    template <class T>
    std::vector<Ref<T>> GetAllInChildren(bool inactive = false) const {
        std::vector<Ref<T>> found;
        Walk(inactive, [&](const SceneObject& object) { return object.Collect(found), false; });
        return found;
    }
    // Calls visit(object) on self and descendants until it answers true.
    template <class Visit>
    bool Walk(bool inactive, const Visit& visit) const {
        if (!inactive && !m_ActiveInTree) return false;
        if (visit(*this)) return true;
        for (size_t i = 0; i < size_t(m_Transform->ChildCount()); ++i) {
            if (m_Transform->Child(int(i))->Host().Walk(inactive, visit)) return true;
        }
        return false;
    }

    // A child by path "a/b": each step a direct child of exactly that name, inactive ones included.
    Ref<SceneObject> Find(std::string_view path) const;
    // Self or a descendant by exact name, inactive ones included.
    Ref<SceneObject> FindDescendant(std::string_view name) const;

 private:
    friend class App;
    friend class Component;
    friend class Transform;
    friend class TemplateBuilder;

    SceneObject();
    template <class T>
    static T* Cast(Component* component) {
        if constexpr (std::is_same_v<T, Component>)
            return component;
        else if constexpr (std::is_final_v<T>)
            return typeid(*component) == typeid(T) ? static_cast<T*>(component) : nullptr;
        else
            return dynamic_cast<T*>(component);
    }
    template <class T>
    void Collect(std::vector<Ref<T>>& found) const {
        for (const auto& component : m_Components) {
            if (T* one = Cast<T>(component.get())) found.push_back(one);
        }
    }
    const SceneObject* ParentObject() const;
    // Brings the tree's activation in line with its flags, parents before children. All of the tree has changed before
    // the first callback, which may look for any part of it.
    void Refresh();
    void RefreshFlags(std::vector<Ref<Component>>& affected);
    static void RefreshAll(const std::vector<Ref<Component>>& components);
    bool CheckLayer(int layer);
    void EnterScene(Scene* scene);
    // False when all of the tree had been told already.
    bool TellDestroyed();
    void Bury();
    void Dismantle() override;

    Transform* m_Transform = nullptr;
    Scene* m_Scene = nullptr;
    std::vector<std::unique_ptr<Component>> m_Components;
    int m_Layer = 0;
    bool m_Active = true;
    bool m_ActiveInTree = false;
    int m_Activations = 0;
    bool m_Survives = false;
};

// Searches over all loaded scenes, the surviving objects included.
Ref<SceneObject> FindByPath(std::string_view path);  // inactive ones included
Ref<SceneObject> FindActive(std::string_view name);  // by name, active ones only
Ref<SceneObject> FindTagged(std::string_view tag);   // active ones only
std::vector<Ref<SceneObject>> FindAllTagged(std::string_view tag);
}  // namespace engine
