// Chance. A seed always gives the same row, on every machine.
#pragma once

#include "engine/math/Vector.h"

#include <cstdint>
#include <random>
#include <utility>

namespace engine {

class Random {
public:
    /// Starts differently each time.
    Random();
    explicit Random(uint64_t seed) : _source(seed) {}

    /// The one of the main thread.
    static Random& Shared();

    /// From 0 to 1, without 1.
    double Unit() { return double(_source() >> 11) * 0x1p-53; }
    /// Both ends can come.
    float Range(float from, float to);
    /// The upper end cannot come, unless both are the same.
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
