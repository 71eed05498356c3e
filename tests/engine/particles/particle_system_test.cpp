/*
 * Steps particle systems by fixed times and checks how many particles there are, where they fly,
 * how they look and how they end. Each system is built from a piece of JSON, so the tests also
 * cover the reading of its fields. The counts are exact because emission depends only on the time
 * stepped, and a particle begins to age and fly in the step after the one that emitted it.
 */
#include "engine/particles/particle_system.h"

#include <gtest/gtest.h>

#include "engine/assets/instantiate.h"
#include "engine/maths/shapes.h"
#include "tests/support/content.h"
#include "tests/support/log_recorder.h"

namespace engine {
namespace {

// The fields are set behind a comma, so at least one must be given; the children may be left out.
Ref<ParticleSystem> Emitter(const std::string& fields, const std::string& children = "") {
    std::string json =
        R"({"components": [{"class": "ParticleSystem", )" + fields + R"(}], "children": [)" + children + "]}";
    return Instantiate(MakeTemplate(json))->Get<ParticleSystem>();
}

TEST(Particles, ComeByRateAndBurstsAndGoWithTheirLifetime) {
    // In the first case 4 a second gives 2 particles each half second. The first 2 reach the end
    // of their 1 s in the third step, when nothing new comes any more, and the rest go in the
    // fourth. In the looping burst case, the burst at 0.5 falls into the second step: 1, then 11,
    // then 12 as the next round begins.
    const struct {
        const char* fields;
        std::vector<int> counts;  // every half second
    } cases[] = {
        {R"("Duration": 1, "Rate": 4)", {2, 4, 2, 0, 0}},
        {R"("Duration": 1, "Rate": 4, "Loops": true)", {2, 4, 4, 4, 4}},
        {R"("Rate": 1, "StartLifetime": 9)", {0, 1, 1, 2, 2}},
        {R"("Rate": 100, "MaxParticles": 7)", {7, 7, 7, 7, 7}},
        {R"("Duration": 0, "Rate": 0, "Bursts": [[0, 5]])", {5, 5, 0, 0, 0}},
        {R"("Duration": 1, "Rate": 0, "Loops": true, "StartLifetime": 9, "Bursts": [[0, 1], [0.5, 10]])",
         {1, 11, 12, 22, 23}},
        {R"("PlaysAutomatically": false)", {0, 0, 0, 0, 0}},
    };
    for (const auto& c : cases) {
        App app;
        Ref<ParticleSystem> system = Emitter(c.fields);
        std::vector<int> counts;
        for (size_t i = 0; i < c.counts.size(); ++i) {
            app.Step(0.5f);
            counts.push_back(system->ParticleCount());
        }
        EXPECT_EQ(counts, c.counts) << c.fields;
    }
}

TEST(Particles, PlayAndStopWithTheSystemsBelowAndVanishWithTheirObject) {
    App app;
    Ref<ParticleSystem> system = Emitter(
        R"("PlaysAutomatically": false, "StartLifetime": 0.5)",
        R"({"name": "Smoke", "components": [{"class": "ParticleSystem", "PlaysAutomatically": false, "StartLifetime": 2}]})");
    Ref<ParticleSystem> smoke = system->Placement().Child(0)->Host().Get<ParticleSystem>();
    EXPECT_FALSE(system->IsAlive());
    system->Play();
    EXPECT_TRUE(system->IsAlive()) << "before its first particle";
    app.Step(0.5f);
    system->Stop();
    app.Step(1.0f);
    // Both systems emitted 5 particles in the first half second. One more second outlasts the 0.5
    // s lives above but not the 2 s lives below, and those still keep the upper system alive.
    EXPECT_EQ(std::tuple(system->IsPlaying(), system->ParticleCount(), smoke->ParticleCount()),
              std::tuple(false, 0, 5));
    EXPECT_TRUE(system->IsAlive());

    // Switching the object off clears the particles of both systems, so nothing is alive when it
    // comes back.
    system->Host().SetActive(false);
    system->Host().SetActive(true);
    EXPECT_FALSE(system->IsAlive());
    system->Play();
    smoke->SetEnabled(false);
    app.Step(0.1f);
    EXPECT_EQ(smoke->ParticleCount(), 1) << "none of its last life, and also while it is not shown";
}

TEST(Particles, FlyAndFallInTheirSpaceAndCanBeRewritten) {
    App app;
    Ref<ParticleSystem> system =
        Emitter(R"("PlaysAutomatically": false, "Shape": "Cone", "Angle": 0, "Radius": 0, "Rate": 0, "Bursts": [[0, 2]],
        "StartSpeed": 4, "Gravity": 4, "WorldSpace": true, "StartSize": 3, "StartColor": [1, 1, 0, 1],
        "ColorOverLife": [[1, 1, 1, 1], [1, 0, 1, 0]], "SizeOverLife": {"Keys": [[0, 0, 1, 1], [1, 1, 1, 1]]})");
    system->Placement().SetPosition({0, 5, 0});
    system->Placement().SetEulerAngles({0, 90, 0});
    system->Play();
    app.Step(0.5f);
    // In world space, particles already in the air must not follow the system when it moves.
    system->Placement().SetPosition({100, 0, 0});
    app.Step(0.5f);
    // Room for one of the two particles; GetParticles fills what fits and returns that number.
    Particle buffer[1];
    ASSERT_EQ(system->GetParticles(buffer), 1);
    // After half a second of flight: 4 * 0.5 = 2 along x, where the turn of 90 degrees points the
    // cone. Gravity brings the fall to a speed of 2, which takes 2 * 0.5 = 1 off the height of 5.
    // At half its life the size is 3 * 0.5, and the colour is multiplied by the middle of the
    // gradient.
    EXPECT_EQ(buffer[0].Position, Vector3(2, 4, 0));
    EXPECT_FLOAT_EQ(system->SizeOf(buffer[0]), 1.5f);
    EXPECT_EQ(system->ColorOf(buffer[0]), Color(1, 0.5f, 0, 0.5f));

    buffer[0].RemainingLifetime = 5;
    // Leaves only the rewritten particle, whose 5 s outlast the next step.
    system->SetParticles(buffer);
    app.Step(1.0f);
    EXPECT_EQ(system->ParticleCount(), 1);
}

TEST(Particles, FillTheirShapeAndNoMore) {
    // Half the extent expected on each axis: the radius for a sphere, a flat disc for the cone's
    // base, and half of BoxSize for the box. 900 particles come close enough to the edges for a
    // tolerance of 0.4.
    const std::pair<std::string, Vector3> cases[] = {
        {"Point", {}}, {"Sphere", {2, 2, 2}}, {"Cone", {2, 2, 0}}, {"Box", {1, 3, 4}}};
    for (const auto& [shape, reach] : cases) {
        App app;
        auto system = Emitter(R"("Radius": 2, "BoxSize": [2, 6, 8], "Bursts": [[0, 900]], "Shape": ")" + shape + '"');
        app.Step();
        Bounds box({}, {});
        for (const Particle& particle : system->Particles()) box.Enclose(particle.Position);
        EXPECT_LT(Distance(box.Extents, reach), 0.4f) << shape;
    }
}

TEST(Particles, AbsurdNumbersGiveOneLineAndTheRunGoesOn) {
    App app;
    LogRecorder log;
    Ref<ParticleSystem> system = Emitter(
        R"("Rate": 1e30, "MaxParticles": 2000000000, "Duration": -1, "Loops": true, "StartSpeed": 1e300, "Bursts": [[0, 2000000000]])");
    // Several fields are out of range, but only one line may be logged, however many frames run
    // and even after a new start. The count stops at the system's own limit, not at the two
    // thousand million asked for.
    app.Step(3);
    system->Stop();
    system->Play();
    EXPECT_EQ(system->ParticleCount(), ParticleSystem::MostParticles);
    ASSERT_EQ(log.Texts.size(), 1u);
    EXPECT_TRUE(log.Has("Rate is 1e+30"));
}

TEST(Particles, BelongToTheLookOfAModel) {
    App app;
    // The copy must bring its particle system along in working order: 60 a second for half a
    // second gives 30, and the sorting order from the JSON has to arrive too.
    Ref<SceneObject> copy = CopyModel(&Emitter(R"("Rate": 60, "SortingOrder": 3)")->Host(), nullptr);
    app.Step(0.5f);
    EXPECT_EQ(copy->Get<ParticleSystem>()->ParticleCount(), 30);
    EXPECT_EQ(copy->Get<Renderer>()->SortingOrder, 3);
}

}  // namespace
}  // namespace engine
