#include "engine/exposed.h"
#include "engine/members/describe.h"
#include "engine/physics/physics.h"
#include "engine/rendering/mesh.h"

namespace engine {

void ExposePhysics() {
    Describe<Collider>("Collider")
        .Base<Component>()
        .Look(ClassInfo::Look::Yes)
        .AuthoredProperty<&Collider::IsTrigger, &Collider::SetIsTrigger>()
        .Property<&Collider::WorldBounds>();
    Describe<BoxCollider>("BoxCollider")
        .Base<Collider>()
        .AuthoredProperty<&BoxCollider::Center, &BoxCollider::SetCenter>()
        .AuthoredProperty<&BoxCollider::Size, &BoxCollider::SetSize>();
    Describe<SphereCollider>("SphereCollider")
        .Base<Collider>()
        .AuthoredProperty<&SphereCollider::Center, &SphereCollider::SetCenter>()
        .AuthoredProperty<&SphereCollider::Radius, &SphereCollider::SetRadius>();
    Describe<CapsuleCollider>("CapsuleCollider")
        .Base<Collider>()
        .AuthoredProperty<&CapsuleCollider::Center, &CapsuleCollider::SetCenter>()
        .AuthoredProperty<&CapsuleCollider::Radius, &CapsuleCollider::SetRadius>()
        .AuthoredProperty<&CapsuleCollider::Height, &CapsuleCollider::SetHeight>();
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
