#pragma once

#include <malloc.h>
#include <sys/resource.h>

// The most memory that this process has had at any time.
inline long PeakKilobytes() {
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss;
}

// The memory that is allocated now.
inline size_t HeapBytes() {
    return mallinfo2().uordblks + mallinfo2().hblkhd;
}
