#include "engine/exposed.h"

#include "engine/members/describe.h"
#include "engine/particles/particle_system.h"

namespace engine {

void ExposeParticles() {
    DescribeEnum<EmitterShape>("EmitterShape");
    Describe<ParticleBurst>("ParticleBurst").Fields<&ParticleBurst::Time, &ParticleBurst::Count>();
    Describe<ParticleSystem>("ParticleSystem")
        .Base<Renderer>()
        .Look(ClassInfo::Look::Yes)
        .Fields<&ParticleSystem::Duration, &ParticleSystem::Loops, &ParticleSystem::PlaysAutomatically,
                &ParticleSystem::Shape, &ParticleSystem::Radius, &ParticleSystem::Angle, &ParticleSystem::BoxSize,
                &ParticleSystem::Rate, &ParticleSystem::Bursts, &ParticleSystem::MaxParticles,
                &ParticleSystem::StartLifetime, &ParticleSystem::StartSpeed, &ParticleSystem::StartSize,
                &ParticleSystem::StartColor, &ParticleSystem::ColorOverLife, &ParticleSystem::SizeOverLife,
                &ParticleSystem::Gravity, &ParticleSystem::WorldSpace>()
        .Properties<&ParticleSystem::IsPlaying, &ParticleSystem::ParticleCount>()
        .Methods<&ParticleSystem::IsAlive, &ParticleSystem::Play, &ParticleSystem::Stop>();
}

}  // namespace engine
