// Prints the figures alone: the client's log, which goes to the error stream, would stand between them.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <cstdio>
#include <cstdlib>

int main(int argc, char** argv) {
    // Memory given back to the system and taken anew would cost more than what is measured.
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, -1);
    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 2;
    if (!std::getenv("SHOW_LOG") && !std::freopen("/dev/null", "w", stderr)) return 1;
    benchmark::RunSpecifiedBenchmarks();
    benchmark::Shutdown();
}
