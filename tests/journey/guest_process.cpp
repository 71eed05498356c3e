#include "tests/journey/guest_process.h"

#include <fmt/format.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <stdexcept>
#include <vector>

static constexpr const char* s_Variable = "JOURNEY_INVITATION";

const char* GuestProcess::Invitation() {
    return std::getenv(s_Variable);
}

GuestProcess::GuestProcess(const std::string& suite, const std::string& invitation, std::optional<int> input) {
    std::string program = "/proc/self/exe", filter = fmt::format("--gtest_filter={}.*", suite);
    std::string variable = fmt::format("{}={}", s_Variable, invitation);
    char* arguments[] = {program.data(), filter.data(), nullptr};
    std::string temporary = "TMPDIR=" + m_Temporary.Path;
    std::vector<char*> variables = {variable.data(), temporary.data()};
    for (char** other = environ; *other; ++other) {
        if (!std::string_view(*other).starts_with("GTEST_")) variables.push_back(*other);
    }
    variables.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    if (input) posix_spawn_file_actions_adddup2(&files, *input, STDIN_FILENO);
    int error = posix_spawn(&m_Id, program.c_str(), &files, nullptr, arguments, variables.data());
    posix_spawn_file_actions_destroy(&files);
    if (error != 0) throw std::runtime_error("the guest can't be started");
}

GuestProcess::~GuestProcess() {
    if (m_Id == 0) return;
    kill(m_Id, SIGKILL);
    waitpid(m_Id, nullptr, 0);
}

std::optional<int> GuestProcess::End() {
    int status = 0;
    if (waitpid(m_Id, &status, WNOHANG) != m_Id) return {};
    m_Id = 0;
    return status;
}
