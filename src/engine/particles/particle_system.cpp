#include "engine/particles/particle_system.h"

#include "engine/log/log.h"
#include "engine/maths/interpolation.h"

namespace engine {

namespace {

constexpr float LargestEmitterNumber = 1e6f;
constexpr float ShortestRound = 0.001f;

float AgeOf(const Particle& particle) {
    return particle.StartLifetime > 0 ? Clamp01(1 - particle.RemainingLifetime / particle.StartLifetime) : 1;
}

}  // namespace

void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    if (PlaysAutomatically && IsForgotten()) Begin();
}

void ParticleSystem::Play() {
    for (const Ref<ParticleSystem>& system : Host().GetAllInChildren<ParticleSystem>()) system->Begin();
}

void ParticleSystem::Stop() {
    for (const Ref<ParticleSystem>& system : Host().GetAllInChildren<ParticleSystem>())
        system->m_State = State::Stopped;
}

bool ParticleSystem::IsPlaying() const {
    return IsBusy() && m_State != State::Stopped;
}

bool ParticleSystem::IsAlive() const {
    if (IsBusy()) return true;
    return std::ranges::any_of(Host().GetAllInChildren<ParticleSystem>(),
                               [](const Ref<ParticleSystem>& system) { return system->IsBusy(); });
}

bool ParticleSystem::IsForgotten() const {
    return !Host().ActiveInTree() || m_Activations != Host().Activations();
}

std::span<const Particle> ParticleSystem::Particles() const {
    return IsForgotten() ? std::span<const Particle>() : m_Particles;
}

int ParticleSystem::GetParticles(std::span<Particle> buffer) const {
    size_t count = std::min(buffer.size(), Particles().size());
    std::copy_n(m_Particles.begin(), count, buffer.begin());
    return int(count);
}

void ParticleSystem::SetParticles(std::span<const Particle> particles) {
    if (!Host().ActiveInTree()) return;
    std::vector<Particle> kept(particles.begin(), particles.end());
    JoinMotion();
    m_Particles = std::move(kept);
}

float ParticleSystem::SizeOf(const Particle& particle) const {
    return particle.StartSize * (SizeOverLife.Keys().empty() ? 1 : SizeOverLife.Evaluate(AgeOf(particle)));
}

Color ParticleSystem::ColorOf(const Particle& particle) const {
    if (ColorOverLife.empty()) return particle.StartColor;
    size_t last = ColorOverLife.size() - 1;
    float place = AgeOf(particle) * float(last);
    size_t before = size_t(place);
    return particle.StartColor *
           Lerp(ColorOverLife[before], ColorOverLife[std::min(before + 1, last)], place - float(before));
}

void ParticleSystem::JoinMotion() {
    if (IsForgotten()) {
        m_Particles.clear();
        m_State = State::Stopped;
        m_Activations = Host().Activations();
    }
    if (!std::exchange(m_Listed, true)) Single<ParticleMotion>().m_Systems.push_back(this);
}

void ParticleSystem::Begin() {
    if (!Host().ActiveInTree()) return;
    JoinMotion();
    if (m_State == State::Emitting) return;
    MendNumbers();
    m_State = State::Emitting;
    m_Time = m_Owed = 0;
}

void ParticleSystem::MendNumbers() {
    std::string found;
    auto mend = [&]<class T>(const char* name, T& number, T least, T most) {
        if (number >= least && number <= most) return;
        found += fmt::format(" {} is {}, expected {} to {}.", name, number, least, most);
        number = number > most ? most : least;
    };
    constexpr float most = LargestEmitterNumber;
    mend("Duration", Duration, 0.0f, most);
    mend("Rate", Rate, 0.0f, most);
    mend("MaxParticles", MaxParticles, 0, MostParticles);
    mend("StartLifetime", StartLifetime, 0.0f, most);
    mend("StartSpeed", StartSpeed, -most, most);
    mend("StartSize", StartSize, 0.0f, most);
    mend("Gravity", Gravity, -most, most);
    mend("Radius", Radius, 0.0f, most);
    for (float* side : {&BoxSize.x, &BoxSize.y, &BoxSize.z}) mend("A side of BoxSize", *side, 0.0f, most);
    mend("Angle", Angle, 0.0f, 180.0f);
    for (ParticleBurst& burst : Bursts) mend("A burst's Count", burst.Count, 0, MostParticles);
    if (!found.empty()) LogWarning(Describe() + " cannot emit as it is set:" + found);
}

void ParticleSystem::Advance(float seconds) {
    MoveParticles(seconds);
    if (m_State != State::Emitting || seconds <= 0) return;
    double from = std::exchange(m_Time, m_Time + seconds);
    double room = std::min(MaxParticles, MostParticles) - double(m_Particles.size());
    for (double due = std::min(room, DueBetween(from, m_Time)); due >= 1; --due) m_Particles.push_back(MakeParticle());
    if (!Loops && m_Time >= Duration) m_State = State::RunOut;
}

void ParticleSystem::MoveParticles(float seconds) {
    Vector3 pull = Vector3::Down * (Gravity * seconds);
    if (Gravity != 0 && !WorldSpace) pull = Placement().DirectionToLocal(pull);
    for (Particle& particle : m_Particles) {
        particle.RemainingLifetime -= seconds;
        particle.Velocity += pull;
        particle.Position += particle.Velocity * seconds;
    }
    std::erase_if(m_Particles, [](const Particle& particle) { return !(particle.RemainingLifetime > 0); });
}

// Particles that are due at the first moment count, those at the last moment don't.
double ParticleSystem::DueBetween(double from, double until) {
    double round = std::max(Duration, ShortestRound);
    if (!Loops) until = std::min(until, round);
    m_Owed += Rate * (until - from);
    double due = std::floor(m_Owed);
    m_Owed -= due;
    for (const ParticleBurst& burst : Bursts) {
        if (!(burst.Time >= 0 && burst.Time < round)) continue;
        due += burst.Count * (std::ceil((until - burst.Time) / round) - std::ceil((from - burst.Time) / round));
    }
    return due;
}

Particle ParticleSystem::MakeParticle() const {
    Random& random = Single<ParticleMotion>().m_Random;
    Vector3 place, way = Vector3::Forward;
    if (Shape == EmitterShape::Box) {
        auto within = [&](float side) { return side * random.Range(-0.5f, 0.5f); };
        place = {within(BoxSize.x), within(BoxSize.y), within(BoxSize.z)};
    } else if (Shape == EmitterShape::Cone) {
        float turn = random.Range(0.0f, 2 * Pi), out = std::sqrt(random.Range(0.0f, 1.0f));
        Vector3 outward(std::cos(turn), std::sin(turn));
        float slant = out * Angle * DegreesToRadians;
        place = outward * (out * Radius);
        way = outward * std::sin(slant) + Vector3::Forward * std::cos(slant);
    } else {
        Vector3 inside = random.InsideUnitSphere();
        if (Shape == EmitterShape::Sphere) place = inside * Radius;
        way = inside.Normalized();
    }
    if (WorldSpace) place = Placement().ToWorld(place), way = Placement().ToWorld(way) - Placement().Position();
    return {place, way * StartSpeed, StartLifetime, StartLifetime, StartSize, StartColor};
}

void ParticleMotion::OnMotion() {
    float seconds = App::Get().Clock.Delta();
    std::erase_if(m_Systems, [&](const Ref<ParticleSystem>& system) {
        if (!system) return true;
        if (system->IsBusy()) system->Advance(seconds);
        system->m_Listed = system->IsBusy();
        return !system->m_Listed;
    });
}

}  // namespace engine
