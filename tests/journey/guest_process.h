// The test program once more, beside this one: a process holds one client.
#pragma once

#include <optional>
#include <string>

#include "tests/support/temporary_folder.h"

class GuestProcess {
 public:
    // The text that this process was given if it is such a guest, or null.
    static const char* Invitation();

    // Runs the tests of the suite. It may get an input in place of the standard one.
    GuestProcess(const std::string& suite, const std::string& invitation, std::optional<int> input = {});
    GuestProcess(const GuestProcess&) = delete;
    // Ends it.
    ~GuestProcess();

    // The process's status, once it has ended by itself.
    std::optional<int> End();

 private:
    int m_Id = 0;
    // What it leaves there when it is ended goes with this.
    TemporaryFolder m_Temporary;
};
