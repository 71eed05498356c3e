// Many small pictures that fly about.
#pragma once

#include <span>
#include <vector>

#include "engine/maths/curve.h"
#include "engine/rendering/renderer.h"

namespace engine {

struct Particle {
    // In the space in which the system moves its particles: its own, or the world's.
    Vector3 Position, Velocity;
    // In seconds. A particle whose time is used up goes in the next frame.
    float RemainingLifetime = 0, StartLifetime = 0;
    float StartSize = 1;
    Color StartColor;
};

// Where particles appear and which way they fly. Point and sphere send them in all directions, cone and box along the
// object's forward.
NAMED_ENUM(EmitterShape, Point, Sphere, Cone, Box);

// So many particles at once, so many seconds into each round.
struct ParticleBurst {
    float Time = 0;
    int Count = 0;
};

// Emits particles and moves them on game time. The system is their renderer too: particles show as squares that face
// the camera, with its first material. Disabled it shows nothing, but goes on; deactivating its object makes all
// particles vanish.
class ParticleSystem final : public Renderer {
 public:
    static constexpr bool OnePerObject = true;
    static constexpr int MostParticles = 10000;

    // The length of one round of emission, in seconds.
    float Duration = 5;
    bool Loops = false;
    // The system plays whenever its object becomes active.
    bool PlaysAutomatically = true;

    EmitterShape Shape = EmitterShape::Point;
    float Radius = 1;  // of the sphere, and of the cone's foot
    float Angle = 25;  // between the cone's side and its axis
    Vector3 BoxSize = Vector3::One;
    float Rate = 10;  // particles in a second
    std::vector<ParticleBurst> Bursts;
    int MaxParticles = 1000;

    // What new particles begin with.
    float StartLifetime = 1, StartSpeed = 1, StartSize = 1;
    Color StartColor;
    // Factors from the beginning to the end of a life: colours at even distances, and a curve from 0 to 1. Empty lists
    // change nothing.
    std::vector<Color> ColorOverLife;
    Curve SizeOverLife{std::vector<Curve::Key>()};
    // Downward, in units per second squared.
    float Gravity = 0;
    // Particles stay behind when the object moves.
    bool WorldSpace = false;

    // Begins a new round, also in the systems below this one. Harmless while the system emits; on an inactive object
    // nothing happens.
    void Play();
    // Ends the emission, here and in the systems below; particles that are there live on.
    void Stop();
    // The system emits, or its round has run out by itself and particles are left.
    bool IsPlaying() const;
    // The system, or one below it, has particles or will emit more.
    bool IsAlive() const;

    std::span<const Particle> Particles() const;
    int ParticleCount() const { return int(Particles().size()); }
    // Copies as many as fit, and tells how many.
    int GetParticles(std::span<Particle> buffer) const;
    // Puts the given particles in the place of all that there are.
    void SetParticles(std::span<const Particle> particles);
    // At the particle's present age.
    float SizeOf(const Particle& particle) const;
    Color ColorOf(const Particle& particle) const;

    void OnEnable() override;

 private:
    friend class ParticleMotion;
    enum class State { Stopped, Emitting, RunOut };

    // Whether the state below is from before the object was last deactivated.
    bool IsForgotten() const;
    bool IsBusy() const { return !IsForgotten() && (m_State == State::Emitting || !m_Particles.empty()); }
    void JoinMotion();
    void Begin();
    void MendNumbers();
    void Advance(float seconds);
    void MoveParticles(float seconds);
    double DueBetween(double from, double until);
    Particle MakeParticle() const;

    std::vector<Particle> m_Particles;
    State m_State = State::Stopped;
    double m_Time = 0;       // since it began
    double m_Owed = 0;       // the part of a particle that the rate has gathered
    int m_Activations = -1;  // of its object, when the state above was taken
    bool m_Listed = false;
};

// Moves the particles of all systems that have any.
class ParticleMotion final : public FrameService {
 public:
    void OnMotion() override;

 private:
    friend class ParticleSystem;
    std::vector<Ref<ParticleSystem>> m_Systems;
    // The particles' own random numbers: how many sparks fly must not change what the game draws by lot.
    Random m_Random;
};

}  // namespace engine
