#include "engine/exposed.h"

#include "engine/members/describe.h"
#include "engine/particles/particle_system.h"

namespace engine {

void ExposeParticles() {
    DescribeEnum<EmitterShape>("EmitterShape");
    Describe<ParticleBurst>("ParticleBurst").Field<&ParticleBurst::Time>("Time").Field<&ParticleBurst::Count>("Count");
    Describe<ParticleSystem>("ParticleSystem")
        .Base<Renderer>()
        .Look(ClassInfo::Look::Yes)
        .Field<&ParticleSystem::Duration>("Duration")
        .Field<&ParticleSystem::Loops>("Loops")
        .Field<&ParticleSystem::PlaysAutomatically>("PlaysAutomatically")
        .Field<&ParticleSystem::Shape>("Shape")
        .Field<&ParticleSystem::Radius>("Radius")
        .Field<&ParticleSystem::Angle>("Angle")
        .Field<&ParticleSystem::BoxSize>("BoxSize")
        .Field<&ParticleSystem::Rate>("Rate")
        .Field<&ParticleSystem::Bursts>("Bursts")
        .Field<&ParticleSystem::MaxParticles>("MaxParticles")
        .Field<&ParticleSystem::StartLifetime>("StartLifetime")
        .Field<&ParticleSystem::StartSpeed>("StartSpeed")
        .Field<&ParticleSystem::StartSize>("StartSize")
        .Field<&ParticleSystem::StartColor>("StartColor")
        .Field<&ParticleSystem::ColorOverLife>("ColorOverLife")
        .Field<&ParticleSystem::SizeOverLife>("SizeOverLife")
        .Field<&ParticleSystem::Gravity>("Gravity")
        .Field<&ParticleSystem::WorldSpace>("WorldSpace")
        .Property<&ParticleSystem::IsPlaying>("IsPlaying")
        .Property<&ParticleSystem::ParticleCount>("ParticleCount")
        .Method<&ParticleSystem::IsAlive>("IsAlive")
        .Method<&ParticleSystem::Play>("Play")
        .Method<&ParticleSystem::Stop>("Stop");
}

}  // namespace engine
