// The road of messages from the socket to their handler.
#include <benchmark/benchmark.h>

#include "core/event_dispatcher.h"
#include "core/events.h"
#include "tests/support/message_server.h"
#include "tests/support/network.h"

namespace {

constexpr int Count = 100'000;

// Messages of 64 bytes, as fast as the reader takes them.
std::jthread SendMessages(MessageServer& server) {
    static const std::string stream = [] {
        std::string frames, frame = MessageServer::FrameOf(25000, std::string(64, 'x'));
        for (int i = 0; i < Count; ++i) frames += frame;
        return frames;
    }();
    return std::jthread([&server] { server.Write(stream); });
}

void APlainLoopReadsMessages(benchmark::State& state) {
    MessageServer server;
    int client = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{AF_INET, htons(uint16_t(server.Port)), {htonl(INADDR_LOOPBACK)}, {}};
    connect(client, reinterpret_cast<sockaddr*>(&address), sizeof address);
    server.Accept();
    for (auto _ : state) {
        auto sender = SendMessages(server);
        char frame[14 + 64];
        for (int i = 0; i < Count; ++i) benchmark::DoNotOptimize(recv(client, frame, sizeof frame, MSG_WAITALL));
    }
    close(client);
}
BENCHMARK(APlainLoopReadsMessages)->Unit(benchmark::kMillisecond)->UseRealTime();

void TheClientHandlesMessages(benchmark::State& state) {
    NetworkShell shell;
    MessageServer server;
    ConnectTo(server.Port);
    server.Accept();
    struct {
        int Count = 0;
        void OnSocket(uint16_t id, std::shared_ptr<ByteBuffer>) { Count += id == 25000; }
    } handler;
    using Body = std::shared_ptr<ByteBuffer>;
    EventDispatcher::RemoveEventListener<uint16_t, Body>(Events::NetWorkEvent::Socket,
                                                         {&shell, &NetworkShell::OnSocket});
    EventDispatcher::AddEventListener<uint16_t, Body>(Events::NetWorkEvent::Socket,
                                                      {&handler, &decltype(handler)::OnSocket});
    for (auto _ : state) {
        auto sender = SendMessages(server);
        for (handler.Count = 0; handler.Count < Count;) shell.App.Step();
    }
}
BENCHMARK(TheClientHandlesMessages)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
