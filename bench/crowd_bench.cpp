// The frame of the whole client, without drawing, while a crowd walks and fights around the player.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <algorithm>
#include <ctime>
#include <random>

#include "actors/agent.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "tests/journey/journey.h"

namespace {

// The time of this thread alone, so that the servers and other programs don't count.
double BusyMilliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// Pairs of a mage and a monster. In turns of a second, each of them runs a few steps and then strikes the other.
class Crowd : public Journey {
 public:
    Crowd() {
        KeepsLog = PrintsStages = false;
        EnterWorld();
    }

    void Gather(int count) {
        World.InGame([&](sample::Game& game) {
            for (int index = 0; index < count; index += 2) {
                sample::Place home{Village, Between(42, 58), Between(38, 48)};
                sample::Role mage{sample::U32(FirstRole + index), "", "路人", Mage, 1, home};
                sample::Inhabitant monster{mage.ObjectId() + 1, sample::Kind::Monster, 201, 2, home, 60, true};
                game.Tell(Village, CreationOf(mage));
                game.Tell(Village, CreationOf(monster));
                m_Fighters.push_back({mage.ObjectId(), MageSkill, home, home});
                m_Fighters.push_back({monster.ObjectId, MonsterSkill, home, home});
            }
        });
        Await("all are there",
              [&] { return std::ranges::all_of(m_Fighters, [](auto& one) { return bool(Actor(one.Id)); }); });
    }

    // The milliseconds of the next frame.
    double Frame() {
        World.InGame([&](sample::Game& game) {
            for (size_t index = 0; index < m_Fighters.size(); ++index) Act(game, index, (m_Frame + index * 7) % 60);
        });
        ++m_Frame;
        Step();
        return m_LastFrame;
    }

 private:
    static constexpr sample::U8 Village = 1, Mage = 2;
    static constexpr sample::U16 MageSkill = 201, MonsterSkill = 301;
    static constexpr int FirstRole = 10000;

    struct Fighter {
        sample::I32 Id;
        sample::U16 Skill;
        sample::Place Home, Where;
    };

    void TestBody() override {}
    void StepClient() override {
        double begin = BusyMilliseconds();
        App.Step();
        m_LastFrame = BusyMilliseconds() - begin;
    }
    float Between(float low, float high) { return std::uniform_real_distribution(low, high)(m_Dice); }

    void Act(sample::Game& game, size_t index, size_t moment) {
        Fighter &one = m_Fighters[index], &foe = m_Fighters[index ^ 1];
        if (moment == 0) {
            sample::Place goal{Village, one.Home.X + Between(-1.5f, 1.5f), one.Home.Z + Between(-1.5f, 1.5f)};
            game.Tell(Village, Walk(one.Id, std::exchange(one.Where, goal), goal));
        } else if (moment == 30) {
            sample::Cast cast{foe.Where, one.Where, Direction(one.Where, foe.Where), foe.Id, one.Skill};
            game.Tell(Village, SkillUse(one.Id, cast));
        } else if (moment == 45) {
            game.Tell(Village, sample::HealthChange(foe.Id, one.Id, -10, false));
            game.Tell(Village, Change(foe.Id, sample::Property::Health, Between(20, 60)));
        }
    }

    std::vector<Fighter> m_Fighters;
    std::mt19937 m_Dice;
    size_t m_Frame = 0;
    double m_LastFrame = 0;
};

void FrameWithCrowd(benchmark::State& state) {
    const int actors = int(state.range(0));
    Crowd crowd;
    size_t memory = mallinfo2().uordblks;
    crowd.Gather(actors);
    // The first frames fill the pools.
    for (int frame = 0; frame < 120; ++frame) crowd.Frame();

    std::vector<double> frames;
    for (auto _ : state) state.SetIterationTime(frames.emplace_back(crowd.Frame()) / 1e3);
    std::ranges::sort(frames);
    double median = frames[frames.size() / 2];
    state.counters["median_ms"] = median;
    state.counters["worst_ms"] = frames.back();
    state.counters["us_per_actor"] = median * 1e3 / actors;
    state.counters["KB_per_actor"] = double(mallinfo2().uordblks - memory) / 1024 / actors;
}
BENCHMARK(FrameWithCrowd)->Arg(50)->Arg(500)->Iterations(600)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
