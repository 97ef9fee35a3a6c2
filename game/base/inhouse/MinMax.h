// Ranges that a scene or template sets.
#pragma once

#include "engine/math/Random.h"

template <class T>
struct Range {
    T Min = 0;
    T Max = 0;

    /// Inclusive for floats; excludes the upper bound for integers.
    T Random() const { return engine::Random::Shared().Range(Min, Max); }
    /// Looks at Min first.
    T Clamp(T value) const { return value < Min ? Min : value > Max ? Max : value; }
};

using MinMax = Range<float>;
using MinMaxInt = Range<int>;
