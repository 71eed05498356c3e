#include "engine/assets/instantiate.h"

#include "engine/animation/state_machine.h"
#include "engine/assets/template_builder.h"
#include "engine/objects/app.h"

namespace engine {

namespace {

SceneObject& MakeCopy(const Ref<SceneObject>& original) {
    SceneObject& copy = *TemplateBuilder::Copy(*original, TemplateBuilder::Extent::All);
    copy.Name += "(Clone)";
    return copy;
}

// The callbacks of the copy begin here.
Ref<SceneObject> Place(SceneObject& copy, const Ref<Transform>& parent) {
    Ref<SceneObject> placed = &copy;
    if (parent)
        copy.Placement().SetParent(parent, Attaching::KeepLocal);
    else
        TemplateBuilder::Place({placed}, App::Get().ActiveScene());
    return placed;
}

}  // namespace

Ref<SceneObject> Instantiate(const Ref<SceneObject>& original) {
    return Place(MakeCopy(original), nullptr);
}

Ref<SceneObject> Instantiate(const Ref<SceneObject>& original, const Vector3& position, const Quaternion& rotation) {
    SceneObject& copy = MakeCopy(original);
    copy.Placement().SetLocalPosition(position);
    copy.Placement().SetLocalRotation(rotation);
    return Place(copy, nullptr);
}

Ref<SceneObject> Instantiate(const Ref<SceneObject>& original, const Ref<Transform>& parent) {
    return Place(MakeCopy(original), parent);
}

Ref<SceneObject> AddChild(const Ref<Transform>& parent, const Ref<SceneObject>& original) {
    if (!original) return nullptr;
    SceneObject& copy = MakeCopy(original);
    Transform& placement = copy.Placement();
    placement.SetLocalPosition({});
    placement.SetLocalRotation({});
    placement.SetLocalScale(Vector3::One);
    if (parent) copy.SetLayer(parent->Host().Layer());
    return Place(copy, parent);
}

Ref<SceneObject> CopyModel(const Ref<SceneObject>& actor, const Ref<Transform>& parent) {
    SceneObject* copy = TemplateBuilder::Copy(*actor, TemplateBuilder::Extent::Look);
    if (!copy) return nullptr;
    copy->Name += "(Clone)";
    // The actor's pace is that of the clip that it is playing.
    if (auto machine = copy->Get<StateMachine>()) machine->SetSpeed(1);
    return Place(*copy, parent);
}

}  // namespace engine
