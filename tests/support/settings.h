// Settings of runs that are longer or other than usual, from the environment.
#pragma once

#include <cstdlib>

inline int Setting(const char* name, int usual) {
    const char* text = std::getenv(name);
    return text ? std::atoi(text) : usual;
}
