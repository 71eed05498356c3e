// Random numbers that a test can repeat.
#pragma once

#include <cstdint>
#include <random>

#include "engine/maths/vectors.h"

namespace engine {

// The generator of the main thread; the run owns one.
class Random {
 public:
    Random() : m_Engine(std::random_device()()) {}
    void Seed(uint32_t seed) { m_Engine.seed(seed); }

    // From a (included) to b (excluded); a when both are equal; from a down to b + 1 when a is above b.
    int Range(int a, int b);
    // Both included.
    float Range(float a, float b);
    Vector3 InsideUnitSphere();

 private:
    std::mt19937 m_Engine;
};

}  // namespace engine
