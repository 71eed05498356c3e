#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/objects/scene_object.h"

// An object that lives for the whole run, for code that has none of its own but needs routines and components; and
// helpers for trees of objects.
class UtilityTools {
 public:
    // Null once the application quits.
    template <class T>
    static engine::Ref<T> AddComponent() {
        auto object = ToolObject();
        return object ? object->Add<T>() : nullptr;
    }
    static engine::Ref<engine::Component> AddComponent(const std::string& className);

    // Every component of the class, the last one first. Without an object, those of the tool object.
    template <class T>
    static void RemoveComponent() {
        RemoveComponent<T>(ToolObject());
    }
    template <class T>
    static void RemoveComponent(const engine::Ref<engine::SceneObject>& object) {
        if (!object) return;
        auto components = object->GetAll<T>();
        for (size_t i = components.size(); i-- > 0;) engine::Destroy(components[i]);
    }
    static void RemoveComponent(const std::string& className) { RemoveComponent(className, ToolObject()); }
    static void RemoveComponent(const std::string& className, const engine::Ref<engine::SceneObject>& object);

    // Null, and nothing runs, once the application quits.
    static engine::Routine StartCoroutine(const engine::Routine& routine);
    static void StopCoroutine(const engine::Routine& routine);

    static engine::Ref<engine::SceneObject> AddChild(const engine::Ref<engine::SceneObject>& parent);
    static engine::Ref<engine::SceneObject> AddChild(const engine::Ref<engine::SceneObject>& parent,
                                                     const engine::Ref<engine::SceneObject>& prefab);
    // Named after the component that it gets.
    template <class T>
    static engine::Ref<T> AddChild(const engine::Ref<engine::SceneObject>& parent) {
        auto child = AddChild(parent);
        child->Name = NameOf(typeid(T));
        return child->Add<T>();
    }
    static void RemoveChildren(const engine::Ref<engine::Transform>& parent);
    static void RemoveChildren(const engine::Ref<engine::SceneObject>& parent) { RemoveChildren(&parent->Placement()); }
    static void Destroy(const engine::Ref<engine::Object>& object) { engine::Destroy(object); }

    static void SetActive(const engine::Ref<engine::SceneObject>& object, bool active) { object->SetActive(active); }
    // Whether the object and all above it are active.
    static bool GetActive(const engine::Ref<engine::SceneObject>& object) { return object->ActiveInTree(); }
    static void SetLayer(const engine::Ref<engine::SceneObject>& object, int layer) { object->SetLayerOfAll(layer); }

    // True also when both are the same.
    static bool IsChild(const engine::Ref<engine::Transform>& parent, const engine::Ref<engine::Transform>& child);
    // Each name of "a/b" may stand at any depth below the one before. The first match in the tree's order.
    static engine::Ref<engine::Transform> Find(const engine::Ref<engine::Transform>& parent, std::string_view path);
    static engine::Ref<engine::SceneObject> Find(const engine::Ref<engine::SceneObject>& parent, std::string_view path);
    // The component of the object or of its nearest ancestor that has one.
    template <class T>
    static engine::Ref<T> FindInParents(const engine::Ref<engine::Transform>& transform) {
        return transform ? transform->Host().GetInParents<T>() : nullptr;
    }
    template <class T>
    static engine::Ref<T> FindInParents(const engine::Ref<engine::SceneObject>& object) {
        return object ? object->GetInParents<T>() : nullptr;
    }

    // The component at a path of direct children. The cache keeps what was found on the way; what the aliases rename
    // can only be found through it afterwards.
    using PathCache = std::unordered_map<std::string, engine::Ref<engine::Transform>>;
    using Aliases = std::unordered_map<std::string, std::string>;
    template <class T>
    static engine::Ref<T> FindProperty(const engine::Ref<engine::Transform>& root, std::string_view path,
                                       PathCache& cache, const Aliases* aliases = nullptr) {
        auto transform = FindCached(root, path, cache, aliases);
        return transform ? transform->Host().Get<T>() : nullptr;
    }
    static engine::Ref<engine::Component> FindProperty(const std::string& className,
                                                       const engine::Ref<engine::Transform>& root,
                                                       std::string_view path, PathCache& cache,
                                                       const Aliases* aliases = nullptr);

    static bool NetAvailable();
    // A local network.
    static bool IsWifi();
    // The network of a carrier.
    static bool Is4GNet();

    [[noreturn]] static void Assert(const std::string& text);
    static void Assert(bool condition, const std::string& text) {
        if (!condition) Assert(text);
    }

 private:
    class ToolBehaviour;
    static engine::Ref<ToolBehaviour> Tool();
    static engine::Ref<engine::SceneObject> ToolObject();
    static std::string NameOf(const std::type_info& type);
    static engine::Ref<engine::Transform> FindCached(const engine::Ref<engine::Transform>& root, std::string_view path,
                                                     PathCache& cache, const Aliases* aliases);
};
