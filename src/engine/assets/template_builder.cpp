#include "engine/assets/template_builder.h"

#include "engine/objects/app.h"
#include "engine/scenes/scene.h"

namespace engine {

namespace {

ClassInfo::Look LookOf(const Component& component) {
    for (const ClassInfo* info = ClassInfo::Find(typeid(component)); info; info = info->Base) {
        if (info->PartOfLook != ClassInfo::Look::Unsaid) return info->PartOfLook;
    }
    return ClassInfo::Look::Unsaid;
}

bool IsNoPartOfLook(const SceneObject& object) {
    const auto& components = object.Components();
    return std::any_of(components.begin(), components.end(),
                       [](const auto& component) { return LookOf(*component) == ClassInfo::Look::No; });
}

}  // namespace

SceneObject& TemplateBuilder::Make(SceneObject* parent) {
    auto* object = new SceneObject;
    if (parent) {
        object->m_Transform->m_Parent = parent->m_Transform;
        parent->m_Transform->m_Children.push_back(object->m_Transform);
    }
    return *object;
}

SceneObject* TemplateBuilder::Copy(const SceneObject& original, Extent extent, SceneObject* parent) {
    Copying copying{extent, {}, {}};
    SceneObject* copy = CopyTree(original, parent, copying);
    for (const auto& [component, from] : copying.Components) {
        DescribedObject to = Identify(*component);
        if (!to.Class) continue;
        // A setter that throws spoils its component only.
        void* source = Identify(*from).Pointer;
        Guarded([&] { CopyFields(*to.Class, to.Pointer, source, copying.Copies); });
    }
    return copy;
}

SceneObject* TemplateBuilder::CopyTree(const SceneObject& original, SceneObject* parent, Copying& copying) {
    if (copying.Taken == Extent::Look && IsNoPartOfLook(original)) return nullptr;
    SceneObject& copy = Make(parent);
    copying.Copies[const_cast<SceneObject*>(&original)] = &copy;
    copy.Name = original.Name;
    copy.Tag = original.Tag;
    copy.Marks = original.Marks;
    copy.m_Layer = original.m_Layer;
    copy.m_Active = original.m_Active;
    // On a live object the mark is the object's own, and not a trait of its copies.
    copy.m_Survives = original.m_Survives && !original.m_Scene;

    Transform& placement = *copy.m_Transform;
    placement.m_Position = original.m_Transform->m_Position;
    placement.m_Rotation = original.m_Transform->m_Rotation;
    placement.m_Scale = original.m_Transform->m_Scale;
    CopyComponents(original, copy, copying);
    for (Transform* child : original.m_Transform->m_Children) CopyTree(child->Host(), &copy, copying);
    return &copy;
}

void TemplateBuilder::CopyComponents(const SceneObject& original, SceneObject& copy, Copying& copying) {
    copying.Copies[original.m_Transform] = copy.m_Transform;
    for (const auto& component : original.m_Components) {
        if (component.get() == original.m_Transform) continue;
        if (copying.Taken == Extent::Look && LookOf(*component) != ClassInfo::Look::Yes) continue;
        Component* made = copy.Attach(*component->m_Class).get();
        made->m_Enabled = component->m_Enabled;
        copying.Copies[component.get()] = made;
        copying.Components.emplace_back(made, component.get());
    }
}

void TemplateBuilder::Place(const std::vector<Ref<SceneObject>>& roots, Scene& scene) {
    for (const Ref<SceneObject>& root : roots) root->m_Transform->MoveTo(nullptr, &scene, Attaching::KeepLocal);
    std::vector<Ref<Component>> affected;
    for (const Ref<SceneObject>& root : roots) root->RefreshFlags(affected);
    SceneObject::RefreshAll(affected);
}

}  // namespace engine
