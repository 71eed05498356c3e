// What a test writes to the error stream, where the client's log goes, is shown only when the test fails or ends the
// program. SHOW_LOG=1 lets it through at once; so does ctest, which itself shows only what has failed, and so do the
// sanitizers' builds, whose reports go the same way.
#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>

namespace {

// The error stream itself, and the file that stands in its place.
int s_Output = -1, s_Log = -1;

// Also called while the program dies.
void ShowLog() {
    dup2(s_Output, STDERR_FILENO);
    char part[4096];
    ssize_t size;
    for (off_t at = 0; (size = pread(s_Log, part, sizeof part, at)) > 0; at += size) {
        if (write(STDERR_FILENO, part, size_t(size)) < 0) return;
    }
}

void DieWithLog(int signal) {
    ShowLog();
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

class HeldLog : public testing::EmptyTestEventListener {
    void OnTestProgramStart(const testing::UnitTest&) override {
        std::FILE* log = std::tmpfile();
        if (!log) return;
        s_Log = fileno(log);
        s_Output = dup(STDERR_FILENO);
    }
    void OnTestStart(const testing::TestInfo&) override {
        if (ftruncate(s_Log, 0) != 0 || lseek(s_Log, 0, SEEK_SET) != 0) return;
        dup2(s_Log, STDERR_FILENO);
        SetHandlers(DieWithLog);
    }
    void OnTestPartResult(const testing::TestPartResult& result) override {
        if (result.failed()) std::fputs("--- The test fails here.\n", stderr);
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        SetHandlers(SIG_DFL);
        if (test.result()->Failed())
            ShowLog();
        else
            dup2(s_Output, STDERR_FILENO);
    }

    static void SetHandlers(void (*handler)(int)) {
        for (int signal : {SIGABRT, SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGINT, SIGTERM}) std::signal(signal, handler);
    }
};

#if !defined(__SANITIZE_ADDRESS__)
const bool s_Held = [] {
    if (!std::getenv("SHOW_LOG")) testing::UnitTest::GetInstance()->listeners().Append(new HeldLog);
    return true;
}();
#endif

}  // namespace
