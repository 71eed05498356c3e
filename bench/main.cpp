// Prints the figures alone: the client's log, which goes to the error stream, would stand between them.
#include <benchmark/benchmark.h>

#include <cstdio>
#include <cstdlib>

int main(int argc, char** argv) {
    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 2;
    if (!std::getenv("SHOW_LOG") && !std::freopen("/dev/null", "w", stderr)) return 1;
    benchmark::RunSpecifiedBenchmarks();
    benchmark::Shutdown();
}
