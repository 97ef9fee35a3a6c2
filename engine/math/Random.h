// Random numbers. A seed always gives the same sequence, on every machine.
#pragma once

#include "engine/math/Vector.h"

#include <cstdint>
#include <random>
#include <utility>

namespace engine {

class Random {
public:
    /// Seeded differently each time.
    Random();
    explicit Random(uint64_t seed) : _source(seed) {}

    /// The main thread's generator.
    static Random& Shared();

    /// In [0, 1).
    double Unit() { return double(_source() >> 11) * 0x1p-53; }
    /// Both bounds are inclusive.
    float Range(float from, float to);
    /// The upper bound is exclusive, unless both are equal.
    int Range(int from, int to);

    Vector2 InCircle();
    Vector3 OnSphere();

    template <class List>
    void Shuffle(List& list) {
        for (int i = int(std::size(list)) - 1; i > 0; --i) std::swap(list[i], list[Range(0, i + 1)]);
    }

private:
    std::mt19937_64 _source;
};

}  // namespace engine
