#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

// Runs a program that the build makes beside the tests. 0 when it succeeds.
inline int RunTool(const std::string& name, const std::string& arguments) {
    std::string tool = std::filesystem::read_symlink("/proc/self/exe").parent_path() / name;
    return std::system(("\"" + tool + "\" " + arguments + " 2>/dev/null").c_str());
}
