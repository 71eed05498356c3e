#include "tests/support/faulty_disk.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>

void FaultyDisk::Changes::Add() {
    if (++Count >= Deadline) raise(SIGKILL);
}

// These functions take the place of the C library's own.
extern "C" {

ssize_t write(int handle, const void* data, size_t size) {
    struct stat status;
    if (fstat(handle, &status) == 0 && S_ISREG(status.st_mode)) {
        FaultyDisk::Writes.Add();
        if ((FaultyDisk::Room -= int64_t(size)) < 0) {
            errno = ENOSPC;
            return -1;
        }
    }
    return syscall(SYS_write, handle, data, size);
}

int fsync(int handle) {
    ++FaultyDisk::Syncs;
    return int(syscall(SYS_fsync, handle));
}

int rename(const char* from, const char* to) noexcept {
    FaultyDisk::Moves.Add();
    return int(syscall(SYS_renameat2, AT_FDCWD, from, AT_FDCWD, to, 0));
}

int remove(const char* path) noexcept {
    FaultyDisk::Moves.Add();
    int result = int(syscall(SYS_unlinkat, AT_FDCWD, path, 0));
    if (result == -1 && errno == EISDIR) result = int(syscall(SYS_unlinkat, AT_FDCWD, path, AT_REMOVEDIR));
    return result;
}
}
