#include "engine/exposed.h"
#include "engine/members/describe.h"
#include "engine/physics/physics.h"
#include "engine/rendering/mesh.h"

namespace engine {

void ExposePhysics() {
    Describe<Collider>("Collider")
        .Base<Component>()
        .Look(ClassInfo::Look::Yes)
        .AuthoredProperty<&Collider::IsTrigger, &Collider::SetIsTrigger>("IsTrigger")
        .Property<&Collider::WorldBounds>("WorldBounds");
    Describe<BoxCollider>("BoxCollider")
        .Base<Collider>()
        .AuthoredProperty<&BoxCollider::Center, &BoxCollider::SetCenter>("Center")
        .AuthoredProperty<&BoxCollider::Size, &BoxCollider::SetSize>("Size");
    Describe<SphereCollider>("SphereCollider")
        .Base<Collider>()
        .AuthoredProperty<&SphereCollider::Center, &SphereCollider::SetCenter>("Center")
        .AuthoredProperty<&SphereCollider::Radius, &SphereCollider::SetRadius>("Radius");
    Describe<CapsuleCollider>("CapsuleCollider")
        .Base<Collider>()
        .AuthoredProperty<&CapsuleCollider::Center, &CapsuleCollider::SetCenter>("Center")
        .AuthoredProperty<&CapsuleCollider::Radius, &CapsuleCollider::SetRadius>("Radius")
        .AuthoredProperty<&CapsuleCollider::Height, &CapsuleCollider::SetHeight>("Height");
    Describe<CharacterController>("CharacterController").Base<CapsuleCollider>();
    Describe<MeshCollider>("MeshCollider")
        .Base<Collider>()
        .AuthoredProperty<&MeshCollider::Source, &MeshCollider::SetSource>("Mesh");
    Describe<RayHit>("Raycast")
        .MadeByScripts()
        .Field<&RayHit::Collider>("collider")
        .Field<&RayHit::Distance>("distance")
        .Field<&RayHit::Point>("point");
}

}  // namespace engine
