// The cost of the game server's messages.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "engine/log/log.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tests/support/game_shell.h"
#include "tests/support/tables.h"
#include "tests/support/world_messages.h"
#include "world/update_player_property.h"

namespace {

constexpr int Objects = 500, Properties = 20;

// 20 properties of each object, in two messages: a message holds 255 objects at most.
std::vector<Body> Updates() {
    std::vector<Body> messages;
    // Two rounds, from 0 and from 250. Half of Objects must stay within 255, as the count at the
    // head of a message is a single byte.
    for (int first = 0; first < Objects; first += Objects / 2) {
        auto message = Message(uint8_t(Objects / 2));
        for (int crid = first; crid < first + Objects / 2; ++crid) {
            Body values = Message();
            for (int i = 0; i < Properties; ++i) {
                // The ids come from two runs of ten: i = 7 is NUPL_ICE_HURT_SUM + 7, and i = 12 is
                // NUPL_XUANYUN_QD + 2.
                values->WriteUShort(uint16_t(i < 10 ? NUPL_ICE_HURT_SUM + i : NUPL_XUANYUN_QD + i - 10));
                values->WriteFloat(float(i));
            }
            message->WriteBytes(ObjectUpdate(crid, Properties, values)->Buffer());
        }
        messages.push_back(message);
    }
    return messages;
}

// Walks the messages field by field without applying anything, which gives a base to compare
// ApplyPropertyUpdates with. The reads must follow the layout that Updates writes.
void ReadPropertyUpdates(benchmark::State& state) {
    auto updates = Updates();
    for (auto _ : state) {
        for (const Body& message : updates) {
            // Reading moves the position and the messages are used again in each iteration, so
            // each must be rewound first.
            message->Postion = 0;
            for (int records = message->ReadByte(); records > 0; --records) {
                message->ReadUShort();
                int count = message->ReadUShort();
                // Three numbers stand between the count and the properties; they must be read to
                // reach the pairs of id and value.
                for (int i = 0; i < 3; ++i) benchmark::DoNotOptimize(message->ReadUInt());
                for (; count > 0; --count) {
                    benchmark::DoNotOptimize(message->ReadUShort());
                    benchmark::DoNotOptimize(message->ReadFloat());
                }
            }
        }
    }
}
BENCHMARK(ReadPropertyUpdates)->Unit(benchmark::kMicrosecond);

void ApplyPropertyUpdates(benchmark::State& state) {
    WorldOfActors world;
    // The ids 0 to 499 are the ones that Updates writes, so each record has its monster. All this
    // setup is done before the timed loop.
    for (int crid = 0; crid < Objects; ++crid)
        world.Bind<AgentMonster>(std::make_shared<MonsterAttribute>(), BrObjType::CtMonster, crid);
    world.Step(2);
    auto updates = Updates();
    for (auto _ : state) {
        for (const Body& message : updates) {
            message->Postion = 0;
            world.Scene->AgentManager->ClientReceiveUpDateObj(message);
        }
    }
}
BENCHMARK(ApplyPropertyUpdates)->Unit(benchmark::kMicrosecond);

// 500 monsters come and go; "growth" is the memory that the last hundred rounds have kept, in bytes.
void CreateAndReleaseObjects(benchmark::State& state) {
    GameShell shell;
    shell.App.SetLayers({"Default", "Player", "Monster", "Item", "NavMesh", "NotRender"});
    shell.App.Log().Enabled = false;
    // The rows form a chain: RoleRes 7 matches ModelID 7, whose ResourceName is the last part of
    // the prefab's path installed below.
    AddRow(MonsterInfo{.Id = 7, .RoleRes = 7});
    AddRow(CModelResInfo{.ModelID = 7, .ResourceName = "Wolf", .ModelScale = 1});
    shell.Install({"AllPrefabs/Npc/Wolf"});
    // One round: ask for 500 monsters, step until all are present, then destroy them and step once
    // more. Creation may spread over several frames, hence the loop; it ends only when the count
    // reaches Objects.
    auto comeAndGo = [&] {
        for (int crid = 0; crid < Objects; ++crid) shell.Scene->CreateSceneObj(NewMonster(3, crid, 7));
        while (shell.Scene->Objects.CreateSceneObjs->Count() < Objects) shell.App.Step();
        for (int crid = 0; crid < Objects; ++crid) shell.Scene->Objects.DestroySceneObj(crid);
        shell.App.Step();
    };
    // Two rounds go unmeasured, so that memory taken once and then reused does not appear as
    // growth.
    comeAndGo();
    comeAndGo();
    size_t before = mallinfo2().uordblks;
    for (auto _ : state) comeAndGo();
    // Each side becomes a double before the subtraction: the counts are unsigned, and a fall in
    // memory would otherwise wrap to a huge number.
    state.counters["growth"] = double(mallinfo2().uordblks) - double(before);
}
// The number of rounds is fixed so that "growth" covers the same work in every run.
BENCHMARK(CreateAndReleaseObjects)->Unit(benchmark::kMillisecond)->Iterations(100);

}  // namespace
