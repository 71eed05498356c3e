// Lets the disk run full and the process die at a chosen moment.
#pragma once

#include <atomic>
#include <cstdint>

// Watches all that this program writes to files, renames and deletes.
struct FaultyDisk {
    // So many bytes fit on the disk.
    static inline std::atomic<int64_t> Room = INT64_MAX;
    // How many blocks were written, and how many files renamed or deleted. The process is killed in place of the change
    // that reaches the limit.
    struct Changes {
        std::atomic<int> Count, Deadline;

        void Add();
    };
    static inline Changes Writes{0, INT32_MAX}, Moves{0, INT32_MAX};
    // How often a file was made to reach the disk.
    static inline std::atomic<int> Syncs = 0;
};
